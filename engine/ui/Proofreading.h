#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Door.h"

// What an eye would find wrong with the screen. Only what is in front and not clipped counts. Layouts have a say:
//   <text bind="Name" mayBeCut="true"/>              a name from data, which may end in "…"
//   <object exempt="the week's cells are small">     nothing of it or below it is reported, for that reason
namespace Engine {

constexpr float SmallestTextSize = 22;
constexpr float SmallestControlSize = 88;

// A sentence each, which names the object. The screen is left as it was.
std::vector<std::string> Proofread();

// A component that gives the label on or below its object a text in the player's language.
class Translated {
 public:
  virtual std::vector<std::string> InAllLanguages() const = 0;

 protected:
  ~Translated() = default;
};

inline Door<bool(std::string_view text)> IsTextKey{false};

}  // namespace Engine
