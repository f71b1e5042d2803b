#include "game/foundation/Doors.h"
#include "game/foundation/storage/Doors.h"
#include "game/foundation/utils/CustomException.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/OneSignalHelper.h"
#include "game/services/Records.h"
#include "game/services/TrackingTools.h"
#include "game/world/Doors.h"

namespace {

// The floors below reach what they can't see from the first moment of every game on.
struct ServiceDoors {
  ServiceDoors() {
    Doors::ReportException.Open(
        always, [](const CustomException& exception) { Single<CrashReporter>().LogException(exception.what()); });
    Doors::SetCrashKey.Open(always, CrashlyticsCustomKeys::SetCustomKeySafe);
    Doors::LogToCrashReporter.Open(always,
                                   [](std::string_view line) { Single<CrashReporter>().Log(std::string(line)); });
    Doors::SendPushTag.Open(always,
                            [](std::string_view key, std::string_view value) { OneSignalHelper::SendTag(key, value); });
    Doors::DeletePushTag.Open(always, OneSignalHelper::DeleteTag);
    Doors::TrackEvent.Open(always, [](std::string_view eventName, std::string_view value) {
      TrackingTools::TrackEvent(eventName, std::string(value));
    });
  }
  Lifetime always;
};
const ServiceDoors serviceDoors;

}  // namespace
