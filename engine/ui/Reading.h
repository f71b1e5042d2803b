#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"

// The screen as text: for tests, roads and messages about what went wrong.
namespace Engine {

class Object;

// What can be read or tapped, line by line from the top, each from the left. What lies under something else isn't
// there.
struct VisibleText {
  std::string text;  // empty for a control without letters
  std::string name;  // of the control that it belongs to, else of its own object
  Rectangle place;   // the part that can be seen, on the screen
};
std::vector<VisibleText> VisibleTexts();
// A line each: "Buy" [BuyButton]
std::string DescribeScreen();

// Something on the screen by the text that can be read on it, or by the name of its object. Whole texts come before
// names, names before parts of texts, and what a tap reaches before what it doesn't. A pattern must fit a whole text.
struct Target {
  Ref<Object> object;   // empty when nothing of the kind can be seen
  Vector2 place;        // where to tap
  std::string problem;  // why a tap wouldn't reach it: "covered by Popup", "disabled", "off the screen"; else empty
};
struct TargetOptions {
  std::string_view row = {};  // the one that stands together with this
  bool wholeOnly = false;     // no parts of texts
};
Target FindTarget(std::string_view textOrName, const TargetOptions& options = {});
bool FitsPattern(std::string_view text, std::string_view pattern);  // "*" stands for anything
// Whether a touch in the middle of the screen lands on it, or on something below it.
bool IsInFront(const Object& object);
// What that says: a text field its text, anything else the labels on it.
std::string ReadText(std::string_view textOrName);
std::string ReadText(const Object& object);

}  // namespace Engine
