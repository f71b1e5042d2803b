#pragma once

#include <string>
#include <vector>

#include "game/foundation/Doors.h"

// What developers' tools ask of the features.
namespace Doors {

// Links: where they can lead, and going where the last one wants to (Doors::SetOriginParameter).
inline Door<std::vector<std::string>()> DeepLinkCodes;
inline Door<void()> OpenReceivedCategory;

}  // namespace Doors
