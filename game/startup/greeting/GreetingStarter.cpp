#include "game/foundation/settings/Connection.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/startup/ReturnToGame.h"
#include "game/startup/greeting/WordOfTheDayReconnectionPopup.h"
#include "game/ui/Doors.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/AirlineInfo.h"

namespace {

// Greets the player once he is in the game, and again when fresh figures come after a long absence.
class WordOfTheDayPopupStarter : public Component {
  Ref<LoadingManager> _loadingManager;
  Ref<WordOfTheDayReconnectionPopup> _reconnectionPopup;
  Ref<ReturnToGameAfterInactivityChecker> _activityChecker;
  FIELDS(WordOfTheDayPopupStarter, Component, _loadingManager, _reconnectionPopup, _activityChecker)

  void OnCreated() override {
    _loadingManager->IsLoadingFinished() | Subscribe(Lifetime(), [this](bool isFinished) {
      _isInGame = isFinished;
      _wasAway = false;
      _funnelEnding.Clear();  // that of the player before
      if (isFinished) OnGameLoaded();
    });
    Connection::OnLogout() | Subscribe(Lifetime(), [this] { _badges.Clear(); });  // else he is greeted as he leaves
    _activityChecker->OnReturnToGame().Add(
        Lifetime(), [this](double seconds) { _wasAway |= seconds >= ReturnToGameAfterInactivityChecker::LongAbsence; });
    Single<AirlineInfo>().AirlineInfoProperty() | Skip(1) | Subscribe(Lifetime(), [this] { OnAirlineInfoUpdated(); });
  }

  void OnGameLoaded() {
    if (Doors::AnyFunnelUnfinished()) return ShowWordOfTheDayPopupAfterFunnelCompletion();
    _reconnectionPopup->DisplayIfPossible();
  }

  // Others ask for the airline, too: after a lost reply, for one. The greeting tells of the wheel, which may be turned
  // again since.
  void OnAirlineInfoUpdated() {
    if (!_isInGame || !std::exchange(_wasAway, false)) return;
    _funnelEnding.Clear();  // what it would tell is part of this
    _badges.Set(Ref(GameNotificationHandler::Instance())->RefreshQuietly({.forceCall = true}) | Subscribe(Greet()));
  }

  void ShowWordOfTheDayPopupAfterFunnelCompletion() {
    _funnelEnding.Set(Doors::FunnelEndings() | First() | Subscribe(Greet()));
  }

  // With what is known now: later figures don't tell what happened meanwhile.
  Action Greet() {
    return [this, airline = Single<AirlineInfo>().GetAirlineResume()] {
      _reconnectionPopup->DisplayWhenPossible(airline);
    };
  }

  LifetimeSlot _funnelEnding;
  LifetimeSlot _badges;
  bool _isInGame = false;
  bool _wasAway = false;
};
COMPONENT(WordOfTheDayPopupStarter)

}  // namespace
