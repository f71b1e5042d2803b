#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/reflect/Fields.h"

namespace Engine {

enum class FontWeight { Regular, Medium, SemiBold, Bold };
ENUM_NAMES(FontWeight, Regular, Medium, SemiBold, Bold)

// A text style of the look, as layouts name it: "title", "body", "small"...
struct TextStyle {
  FontWeight weight = FontWeight::Regular;
  float size = 36;        // in units of the design
  float lineSpacing = 1;  // times the font's own line height
  std::string color = "text";
  FIELDS(TextStyle, void, weight, size, lineSpacing, color)
};

// The colours and styles of assets/look/. A colour is a name ("action"), a name with its opacity ("ground 60%") or
// digits ("#FEC00D", "#FEC00D80"). An unknown one is logged once; the colour is white then, and the style "body".
Color FindColor(std::string_view name);
const TextStyle& FindTextStyle(std::string_view name);

bool HasColor(std::string_view name);
std::vector<std::string> TextStyleNames();

}  // namespace Engine
