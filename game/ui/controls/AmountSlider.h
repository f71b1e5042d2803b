#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/ui/InputField.h"
#include "game/ui/controls/Sliders.h"

// A slider over whole amounts, which loses none of them to the float of its position: its right end is the maximum
// itself, and a tap on plus or minus is exactly one step. The layout "ui/controls/amountslider" is a whole one.
class AmountSlider : public BetterUISlider {
 public:
  enum class Rounding { Down, ToEven };  // of a position between two amounts
  friend ENUM_NAMES(Rounding, Down, ToEven);

  // It goes to the minimum, and nobody hears of it. A maximum below the minimum is the only amount.
  void SetBounds(std::int64_t minimum, std::int64_t maximum);
  void SetStep(std::int64_t step) { _step = std::max<std::int64_t>(step, 1); }  // of plus and minus
  std::int64_t Clamp(std::int64_t amount) const { return std::clamp(amount, _lowest, _highest); }

  std::int64_t Amount() const { return _amount; }
  void SetAmount(std::int64_t amount);                              // within its bounds; nobody hears of it
  Signal<std::int64_t>& AmountChanged() { return _amountChanged; }  // by a finger, its buttons, or Set

  void MoveBy(float share, bool up) override;
  bool IsAtStart() const override { return _amount == _lowest; }
  bool IsAtEnd() const override { return _amount == _highest; }

  FIELDS(AmountSlider, BetterUISlider, _rounding)

 protected:
  void OnCreated() override;

 private:
  void OnMoved();

  Rounding _rounding = Rounding::Down;
  std::int64_t _lowest = 0;
  std::int64_t _highest = 0;
  std::int64_t _step = 1;
  std::int64_t _amount = 0;
  bool _isPlacing = false;
  Signal<std::int64_t> _amountChanged;
};

// Text fields that hold a whole number with the separators of the player's language.
namespace AmountField {

// None for anything but such a number. Read takes no sign.
std::optional<std::int64_t> Read(std::string_view text);
std::optional<std::int64_t> ReadSigned(std::string_view text);
// Nobody hears of it, and the caret stays before the same digits.
void Write(Engine::InputField& field, std::int64_t amount);

}  // namespace AmountField
