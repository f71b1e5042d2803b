/*
 * Gets the chat ready during the loading and brings it back when its connection is lost. The
 * filter's step holds the loading until its refresh is done, while the chat's step only sets the
 * connection going. ChatReconnector then watches the same ChatManager and tries again as long as
 * it isn't connected. Both ways to connect ask Doors::ChatIsThere() first and keep their running
 * attempt in a slot.
 */
#include "game/alliances/Doors.h"
#include "game/alliances/state/AllianceStore.h"
#include "game/api/ConsumeCalls.h"
#include "game/chat/manager/ChatManager.h"
#include "game/foundation/logging/Logs.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/LoadingContainer.h"
#include "game/world/UserInfoContainer.h"

namespace {

class ProfanityFilterLoadingStep : public LoadingStep {
 public:
  ProfanityFilterLoadingStep() : LoadingStep("Launch/Loading/ProfanityFilterLoading") {}

 protected:
  Observable<Unit> StartObservable() override {
    // Without alliances there is nothing to filter: one Unit ends the step at once.
    if (!Single<LoadingContainer>().IsAllianceEnabled()) return Just(Unit());
    return Single<ProfanityFilterManager>().RefreshProfanityFilter() | RetryWithDefaultPopup();
  }
};
ASSET(ProfanityFilterLoadingStep)

// The chat connects in the background: the game doesn't wait for it.
class ChatManagerLoadingStep : public QuickLoadingStep {
 public:
  ChatManagerLoadingStep() : QuickLoadingStep("Launch/Loading/ChatManagerInitialization") {}

 protected:
  void Run() override {
    if (!Doors::ChatIsThere()) return;
    // Run() returns while the attempt is still going on, so the subscription is kept in the step's
    // own slot. A failure is logged and doesn't stop the loading.
    _initialization.Set(
        TheStore<ChatManager>().ForceInitialize() |
        Subscribe([] { Logs::LoadingStep.Write("Chat : Force Initialize from loading step finished."); },
                  [](const std::exception_ptr& error) { Logs::LoadingStep.Exception(error).Write(); }));
  }

 private:
  LifetimeSlot _initialization;
};
ASSET(ChatManagerLoadingStep)

// By itself the chat stays away once its socket has closed, while the player was elsewhere or under his hands.
class ChatReconnector : public Component {
  static constexpr double Patience = 5;  // seconds
  static constexpr double Period = 30;   // while nobody answers

  void OnStart() override {
    // Each change of the connection replaces the timer. Connected means no ticks at all;
    // disconnected means ticks after 5, 35, 65 seconds and so on, until the connection is back.
    TheStore<ChatManager>().Chat().IsConnected() | SwitchMap([](bool isConnected) {
      return isConnected ? Never<std::int64_t>() : Interval(Seconds(Patience), Seconds(Period));
    }) | Subscribe(Lifetime(), [this] { Connect(); });
  }

  void Connect() {
    // A tick is let go without an airline, or while an attempt still occupies the slot: a slow
    // attempt isn't cut off by the next tick.
    if (!Doors::ChatIsThere() || !Single<UserInfoContainer>().Airline().Value() || _connecting.Occupied()) return;
    _connecting.Set(TheStore<ChatManager>().InitializeIfNecessary() |
                    Subscribe([] {},
                              [](const std::exception_ptr& error) {
                                Logs::Chat.Warning().Write("Not connected again yet: " + Engine::Describe(error));
                              }));
  }

  LifetimeSlot _connecting;
};
COMPONENT(ChatReconnector)

}  // namespace
