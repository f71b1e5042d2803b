#pragma once

#include "engine/draw/Picture.h"
#include "engine/scene/Door.h"

namespace Engine::Doors {

// What the player sees, in the frame's own size. Ask after EndOfFrame(): only then stands everything where this frame
// puts it. Empty without a window.
inline Door<Picture()> PictureOfFrame;

}  // namespace Engine::Doors
