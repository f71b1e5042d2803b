#pragma once

#include <string_view>

#include "game/foundation/Doors.h"
#include "game/world/records/Envelope.h"

class SingleDeliveryData;

namespace Doors {

// What the push-notification service knows of the player, to choose whom it writes to.
inline Door<void(std::string_view key, std::string_view value)> SendPushTag;

// To the crash reporter's log.
inline Door<void(std::string_view line)> LogToCrashReporter;

// A delivery that the player waits for became known, or known anew.
inline Door<void(const SingleDeliveryData& delivery)> ScheduleDeliveryNotification;

// The local position of the flat map in its view, in map units.
inline Door<Vector2()> PlanispherePosition;

}  // namespace Doors
