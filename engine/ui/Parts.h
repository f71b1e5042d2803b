#pragma once

#include <string_view>

#include "engine/ui/Graphic.h"

// What screens are put together from, ready to be looked at. Layouts name the same things by short elements; README.md
// lists them.
namespace Engine {

Label& AddLabel(Object& parent, std::string_view text, std::string_view style = "body");
// An icon of the icon font, or any sprite.
Image& AddIcon(Object& parent, std::string_view name, float size = 48);

// A text that is meant for the object goes to its own label or the first one below; without any it gets one. The label
// of a button with an icon is switched off while it has nothing to say.
void SetTextOf(Object& object, std::string_view text);

}  // namespace Engine
