#pragma once

#include "engine/base/Files.h"

namespace Local {

// Draws what replies name: the flags of all countries, a livery for each aircraft type.
void DrawPictures(const Engine::Path& folder);

}  // namespace Local
