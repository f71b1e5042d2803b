#include "game/alliances/state/AllianceStore.h"
#include "game/api/ConsumeCalls.h"
#include "game/chat/manager/ChatManager.h"
#include "game/foundation/logging/Logs.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/LoadingContainer.h"

namespace {

class ProfanityFilterLoadingStep : public LoadingStep {
 public:
  ProfanityFilterLoadingStep() : LoadingStep("Launch/Loading/ProfanityFilterLoading") {}

 protected:
  Observable<Unit> StartObservable() override {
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
    const auto& start = Single<LoadingContainer>().Loading1();
    if (!start || !start->IsChatVisible()) return;
    _initialization.Set(
        TheStore<ChatManager>().ForceInitialize() |
        Subscribe([] { Logs::LoadingStep.Write("Chat : Force Initialize from loading step finished."); },
                  [](const std::exception_ptr& error) { Logs::LoadingStep.Exception(error).Write(); }));
  }

 private:
  LifetimeSlot _initialization;
};
ASSET(ChatManagerLoadingStep)

}  // namespace
