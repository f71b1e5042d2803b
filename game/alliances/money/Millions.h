#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/ui/Graphic.h"
#include "game/ui/inputs/BaseInputField.h"

inline constexpr std::int64_t DollarsInAMillion = 1'000'000;

// A field that takes dollars in millions: the six zeros stand behind it in grey.
class MillionsInputField : public BaseInputField {
 public:
  FIELDS(MillionsInputField, BaseInputField, _suffixGreyPlaceholder)

 protected:
  void OnCreated() override;
  // In the place of what was typed, without telling anybody; the player types on behind it.
  void Correct(const std::string& text) const;
  // Of its digits alone. None when there are none, or too many.
  static std::optional<int> ReadMillions(const std::string& text);

 private:
  Ref<Engine::Label> _suffixGreyPlaceholder;
};

// Tells how much is missing, and the way to the shop.
void ShowMissingDollars(std::int64_t missing);
