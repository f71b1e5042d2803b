/*
 * Prepares the game notifications as a step of the loading.
 */
#include "game/api/ConsumeCalls.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/ui/loading/LoadingPipeline.h"

namespace {

class GameNotificationsLoadingStep : public LoadingStep {
 public:
  GameNotificationsLoadingStep() : LoadingStep("Launch/Loading/GameNotificationsLoading") {}

 protected:
  Observable<Unit> StartObservable() override {
    // Defer makes each retry call Initialize() afresh; without it a retry would subscribe to the
    // result of the first call.
    return Defer([] { return Ref(GameNotificationHandler::Instance())->Initialize(); }) | RetryWithDefaultPopup();
  }
};
ASSET(GameNotificationsLoadingStep)

}  // namespace
