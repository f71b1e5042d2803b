#pragma once

#include <string_view>

#include "engine/scene/Door.h"

namespace Doors {

// What the push-notification service knows of the player, to choose whom it writes to.
inline Engine::Door<void(std::string_view key)> DeletePushTag;

}  // namespace Doors
