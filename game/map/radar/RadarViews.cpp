#include "game/foundation/reactive/Operators.h"
#include "game/foundation/settings/Connection.h"
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/views/View.h"
#include "game/world/LoadingContainer.h"

// What runs the flight radar, which is the home page's map.
namespace {

// The radar needs nothing to start, and only a full screen pauses it: it goes on beside a side panel.
class FlightRadarMapResumerView : public Component {
  Ref<MapEvents> _mapEvents;
  Ref<GameScreensManager> _gameScreensManager;
  FIELDS(FlightRadarMapResumerView, Component, _mapEvents, _gameScreensManager)
  OPERATIONS(FlightRadarMapResumerView, OnStartMap)

  void OnCreated() override {
    using namespace MapStateExtensions;
    // Also one that still waits for the mode before it to close.
    Connection::OnLogout() | Subscribe(Lifetime(), [this] {
      if (_mapEvents->State().Value() != MapState::Inactive) _mapEvents->StopMap();
    });
    _mapEvents->State() | Filter({MapState::Starting, MapState::Inactive}) |
        AsBooleanWithTrueWhenStateIs({MapState::Starting}) |
        SwitchWhenTrue<OpenedScreens>(_gameScreensManager->OpenedStatus()) |
        Subscribe(Lifetime(),
                  [this](const OpenedScreens& opened) { opened.FullScreen ? OnScreenOpened() : OnNoScreenOpened(); });
    _mapEvents->State() | Filter({MapState::Starting}) | Subscribe(Lifetime(), [this] { OnStartMap(); });
  }

  void OnStartMap() { _mapEvents->ResumeMap(); }
  void OnScreenOpened() {
    if (_mapEvents->IsMapRunning()) _mapEvents->PauseMap();
  }
  void OnNoScreenOpened() {
    if (_mapEvents->State().Value() == MapState::Paused && !Doors::MaintenanceGameRuns()) _mapEvents->ResumeMap();
  }
};
COMPONENT(FlightRadarMapResumerView)

// Beside the night's graphic: without the option that lies under the ground.
class FlightRadarNightDepthModifierFunctionOfOption : public Component {
  void OnStart() override {
    FlightRadarMapOptions::Instance().NightVisibility() | Engine::DelaySubscription(Frames(1)) |
        Subscribe(Lifetime(), [this](bool isOn) { Object()->Require<Engine::Graphic>().SetDepth(isOn ? 1 : 0); });
  }
};
COMPONENT(FlightRadarNightDepthModifierFunctionOfOption)

// Only a player who can have subsidiaries is asked about them: that is seen anew whenever a panel opens.
class FlightRadarMapFrozenHubOptionsActiverView : public Component {
  Ref<SideOverlayEvents> _sideOverlayEvents;
  FIELDS(FlightRadarMapFrozenHubOptionsActiverView, Component, _sideOverlayEvents)

  void OnStart() override {
    _sideOverlayEvents->State() | Subscribe(Lifetime(), [this] { RefreshDisplay(); });
  }
  void RefreshDisplay() { Object()->SetActive(Single<LoadingContainer>().IsHubFreezingUnlockedAndAvailable()); }
};
COMPONENT(FlightRadarMapFrozenHubOptionsActiverView)

using Radar = FlightRadarMapOptions;
VIEW("RoutesCheckboxView", MapOptionCheckbox<Radar>, &Radar::RoutesVisibilityProperty, &Radar::SetRoutesVisibility)
VIEW("AircraftCheckboxView", MapOptionCheckbox<Radar>, &Radar::AircraftVisibilityProperty,
     &Radar::SetAircraftVisibility)
VIEW("OwnedHubCheckboxView", MapOptionCheckbox<Radar>, &Radar::OwnedHubVisibility, &Radar::SetOwnedHubVisibility)
VIEW("FrozenHubCheckboxView", MapOptionCheckbox<Radar>, &Radar::FrozenHubVisibility, &Radar::SetFrozenHubVisibility)
VIEW("FavoriteHubsOnlyCheckboxOnlyView", MapOptionCheckbox<Radar>, &Radar::FavoriteHubsOnlyVisibility,
     &Radar::SetFavoriteHubsOnlyVisibility)
VIEW("NightCheckboxView", MapOptionCheckbox<Radar>, &Radar::NightVisibility, &Radar::SetNightVisibility)
VIEW("PlanetCheckboxView", MapOptionCheckbox<Radar>, &Radar::PlanetVisibility, &Radar::SetPlanetVisibility)

}  // namespace
