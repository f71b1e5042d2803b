#pragma once

#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

namespace Local {

// Where there is a picture of that icon of the icon font, large and white on a gradient of that hue (0 to 359). It is
// 16:9, and nothing is lost when it is cut to a square.
std::string IconPicturePath(std::string_view icon, int hue);
Engine::Color ColorOfHue(int hue, float saturation, float brightness);

}  // namespace Local
