#include "engine/device/Device.h"
#include "game/foundation/logging/Logs.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/Records.h"

namespace {

// On the first scene: from here on, crash keys and analytics events are kept.
class CrashlyticsInit : public Component {
 public:
  FIELDS(CrashlyticsInit, Component)

 protected:
  void OnCreated() override {
    // Records on this machine need nothing that could be missing.
    Single<FirebaseCurrentDependencyStatus>().SetStatus(DependencyStatus::Available);
    Logs::Firebase.Write("Init is done: Available");

    const std::string& deviceId = Game::Current().Platform().device.facts.uniqueId;
    Logs::Firebase.Write("Initializing. Device id " + deviceId);
    Single<AnalyticsService>().SetCollectionEnabled(true);
    Logs::Firebase.Write("SetAnalyticsCollectionEnabled ok.");
    Single<AnalyticsService>().SetUserId(deviceId);
    Logs::Firebase.Write("SetUser id " + deviceId + " ok.");
  }
};
COMPONENT(CrashlyticsInit)

}  // namespace
