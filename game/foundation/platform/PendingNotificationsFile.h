#pragma once

#include <vector>

#include "engine/base/Files.h"
#include "game/foundation/platform/MobileNotification.h"

namespace DirozirizoroRizavuva::PendingNotificationsFile {

void Serialize(const Engine::Path& file, const std::vector<IMobileNotification>& notifications);
// None without a file. One that is broken is logged and counts as missing.
std::vector<IMobileNotification> Deserialize(const Engine::Path& file);

}  // namespace DirozirizoroRizavuva::PendingNotificationsFile
