/*
 * Connects the function slots in the several Doors headers to the crash reporter, the push tags
 * and the tracking, so that code holding only a door reaches these services without including
 * them. It all happens once, in OnCreated, and the handlers are opened with the component's own
 * Lifetime().
 */
#include "game/foundation/Doors.h"
#include "game/foundation/Engine.h"
#include "game/foundation/storage/Doors.h"
#include "game/foundation/utils/CustomException.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/OneSignalHelper.h"
#include "game/services/Records.h"
#include "game/services/TrackingTools.h"
#include "game/world/Doors.h"

namespace {

// The floors below reach what they can't see from the first moment of every game on.
class ServiceDoors : public Component {
  void OnCreated() override {
    Doors::ReportException.Open(
        Lifetime(), [](const CustomException& exception) { Single<CrashReporter>().LogException(exception.what()); });
    Doors::SetCrashKey.Open(Lifetime(), CrashlyticsCustomKeys::SetCustomKeySafe);
    Doors::LogToCrashReporter.Open(Lifetime(),
                                   [](std::string_view line) { Single<CrashReporter>().Log(std::string(line)); });
    Doors::SendPushTag.Open(Lifetime(),
                            [](std::string_view key, std::string_view value) { OneSignalHelper::SendTag(key, value); });
    Doors::DeletePushTag.Open(Lifetime(), OneSignalHelper::DeleteTag);
    // The value picks the overload for a single value, which sends it as the parameter "value".
    Doors::TrackEvent.Open(Lifetime(), [](std::string_view eventName, std::string_view value) {
      TrackingTools::TrackEvent(eventName, std::string(value));
    });
  }
};
COMPONENT(ServiceDoors)

}  // namespace
