/*
 * Takes one map mode through its states: at Starting it makes sure the routes are there and then
 * resumes the mode, and afterwards popups, full screens and the side overlay pause and resume it.
 * The listeners on popups and on the screen stack sit in _disposable, which is filled at each
 * start and emptied at each stop, while those made in OnCreated last as long as the component.
 */
#include "game/map/state/MapResumer.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/DUVContainer.h"

COMPONENT(MapResumer)

void MapResumer::OnCreated() {
  using MapStateExtensions::AsBooleanWithTrueWhenStateIs;
  using MapStateExtensions::Filter;
  // Also one that still waits for the mode before it to close.
  Connection::OnLogout() | Subscribe(Lifetime(), [this] {
    if (_mapEvents->State().Value() != MapState::Inactive) _mapEvents->StopMap();
  });
  // Resumed and Paused are filtered out, so going back and forth between them during a run doesn't
  // start or stop the mode again.
  _mapEvents->State() | Filter({MapState::Starting, MapState::Stopping}) |
      AsBooleanWithTrueWhenStateIs({MapState::Starting}) |
      Subscribe(Lifetime(), [this](bool starts) { starts ? OnStartMap() : OnStopMap(); });
  _sideOverlayEvents->State() | Subscribe(Lifetime(), [this](SideOverlayState state) {
    state == SideOverlayState::Opened ? OnPopupOpened() : OnAllPopupsClosed();
  });
}

void MapResumer::OnStartMap() {
  _disposable.Clear();
  CVPopupManager::OnAllPopupsClosed().Add(_disposable, [this] { OnAllPopupsClosed(); });
  CVPopupManager::OnPopupOpened().Add(_disposable, [this] { OnPopupOpened(); });
  // Several screens can come and go within one frame; only the stack that is left at its end is
  // judged.
  _screenStack->Elements().ObserveCountChanged() | LastOfFrame() |
      Subscribe(_disposable, [this] { RefreshMapPauseOrResumeStatus(); });
  StartMapAction();
}

void MapResumer::OnStopMap() {
  _disposable.Clear();
  StopMapAction();
}

void MapResumer::StartRequests() {
  if (!Single<DUVContainer>().MinimalRoutes().Value().empty()) return _mapEvents->ResumeMap();
  // Without routes the mode makes no sense: the radar shows at least the world.
  const auto giveUp = [this](const std::exception_ptr&) {
    _mapEvents->CancelMapStarting();
    _flightRadarMapEvents->StartMap();
  };
  // Tied to _disposable, so a reply that arrives after the mode has stopped can't resume it.
  Api::DuvCalls::AllRoutes() | SubscribeWithDefaultErrorAndRetryPopup(
                                   _disposable, [this] { _mapEvents->ResumeMap(); }, giveUp);
}

// ---------------------------------------------------------------- What covers it

bool MapResumer::ShouldMapBePaused() const {
  return ScreenStackExtensions::IsAnyFullScreenOpened(*_screenStack) || CVPopupManager::IsPopupOpen() ||
         _sideOverlayEvents->State().Value() == SideOverlayState::Opened;
}

void MapResumer::RefreshMapPauseOrResumeStatus() { ShouldMapBePaused() ? OnPopupOpened() : OnAllPopupsClosed(); }

void MapResumer::OnPopupOpened() {
  if (_mapEvents->IsMapRunning()) _mapEvents->PauseMap();
}
void MapResumer::OnAllPopupsClosed() {
  // Only a Paused mode is resumed: a popup that closes while the mode is still Starting must not
  // show it before its routes are there.
  if (_mapEvents->State().Value() == MapState::Paused) _mapEvents->ResumeMap();
}
