#include "game/startup/ReturnToGame.h"

#include <cmath>
#include <utility>

#include "game/alliances/state/AllianceScenes.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/api/AirlineCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/DUVContainer.h"
#include "game/world/ResourcesContainer.h"

COMPONENT(ReturnToGameAfterInactivityChecker)

void ReturnToGameAfterInactivityChecker::OnFocusChanged(bool focused) {
  const double now = Game::Current().Clock().RealTime();
  if (!focused) {
    _inactivityStartTime = now;
    return Logs::Focus.Write("OnUnfocusGame");
  }
  const double delay = now - _inactivityStartTime;
  _onReturnToGame(delay);
  Logs::Focus.Write(Format("OnReturnToGame: {0} s", delay));
  _inactivityStartTime = 0;
}

// The server's world goes on while the player is away.

namespace {

// After a long absence the screens get fresh numbers.
class AirlineInfoAutoUpdater : public Component {
 public:
  FIELDS(AirlineInfoAutoUpdater, Component, _activityChecker)

 protected:
  void OnStart() override {
    _activityChecker->OnReturnToGame().Add(Lifetime(), [this](double seconds) {
      _wasAway |= seconds >= ReturnToGameAfterInactivityChecker::LongAbsence;
      RefreshAirlineInfoIfNeeded();
    });
    CVPopupManager::OnAllPopupsClosed().Add(Lifetime(), [this] { RefreshAirlineInfoIfNeeded(); });
  }

 private:
  static constexpr double RefreshThresholdHubsAfterInactivity = 7200;

  // Pages are left alone: it waits until the last of them has closed.
  void RefreshAirlineInfoIfNeeded() {
    const CVPopupManager* popups = CVPopupManager::Instance();
    if (popups && popups->NPopupsOpened() > 0) return;
    if (!std::exchange(_wasAway, false) || !Single<AirlineInfo>().GetAirlineResume()) return;
    _refresh.Clear();  // of an earlier return
    Api::AirlineCalls::Airline(Single<AirlineInfo>().Id(), CVPlayerPrefs::LastAirlineCall()) |
        SubscribeWithDefaultErrorAndRetryPopup(_refresh, [this](const APIJSON::AIRLINE::Airline& reply) {
          if (Single<AirlineInfo>().Id() == 0) return;
          Single<ResourcesContainer>().ActualizeResources();  // what the flights have earned meanwhile
          UpdateDUVHubsIfNeeded(reply.GetIrlDateTime(), reply.GetInGameDateTime());
          UpdateAllianceIfOpen();
        });
  }

  // Each day of the game brings the hubs new passengers.
  void UpdateDUVHubsIfNeeded(const DateTime& irlDateTime, const DateTime& inGameDateTime) {
    const auto& [lastInGame, lastReal] = Single<DUVContainer>().LastHubCall();
    const bool isNewDay = lastInGame.Day() < inGameDateTime.Day();
    if (isNewDay || std::floor((irlDateTime - lastReal).TotalSeconds()) >= RefreshThresholdHubsAfterInactivity) {
      Api::DuvCalls::Hubs() | SubscribeSilently(Lifetime());
    }
  }

  // Else it is fetched when the player opens it.
  void UpdateAllianceIfOpen() {
    if (!Single<AllianceScenes>().IsOpen()) return;
    TheStore<AlliancesMyAllianceDataScriptable>().RefreshAllianceData() | SubscribeSilently(Lifetime());
  }

  Ref<ReturnToGameAfterInactivityChecker> _activityChecker;
  Engine::Lifetime _refresh;
  bool _wasAway = false;
};
COMPONENT(AirlineInfoAutoUpdater)

}  // namespace
