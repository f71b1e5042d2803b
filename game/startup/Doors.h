#pragma once

#include "engine/scene/Door.h"

namespace Doors {

// Of the picture that is drawn; whoever owns the screen stretches it.
inline Engine::Door<void(int width, int height, bool fullScreen)> SetScreenResolution;

}  // namespace Doors
