#pragma once

#include <string_view>

#include "game/foundation/Doors.h"

namespace Doors {

// Where a link or a push message wants the game to go. An empty one leads nowhere.
inline Door<void(std::string_view destination)> SetOriginParameter;

}  // namespace Doors
