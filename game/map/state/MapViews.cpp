/*
 * Independent components that make other parts of the game follow the map modes: the home page's
 * balances, its open status, a mode's canvas, the screen key of the crash reporter and the back
 * key. Some subscribe to the modes' states when they are created and react to each change. The
 * others open a door, and read the states only at the moment when somebody calls it.
 */
#include <algorithm>
#include <vector>

#include "engine/ui/UICanvas.h"
#include "game/map/state/MapEvents.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/micro/HomePopupManager.h"

// What others do while a mode of the map runs.

namespace {

using MapStateExtensions::AsBooleanWithTrueWhenStateIs;
using MapStateExtensions::Filter;

// The home page's balances make room.
class RazezurudResourcesViewDisabler : public Component {
  std::vector<Ref<MapEvents>> _maps;
  Ref<Engine::Object> _content;
  FIELDS(RazezurudResourcesViewDisabler, Component, _maps, _content)

  void OnCreated() override {
    std::vector<Observable<bool>> running;
    for (const Ref<MapEvents>& map : _maps) {
      // Paused and Stopping count as not running, so the balances come back while a map is covered
      // or closing. CombineLatest gives nothing until each source has a value; StartWith(false)
      // supplies one for maps that haven't been started yet.
      running.push_back(map->State() |
                        Filter({MapState::Starting, MapState::Resumed, MapState::Paused, MapState::Stopping}) |
                        AsBooleanWithTrueWhenStateIs({MapState::Starting, MapState::Resumed}) | StartWith(false));
    }
    CombineLatest(running) | Subscribe(Lifetime(), [this](const std::vector<bool>& isRunning) {
      // Shown only when no map runs: false, true, false hides the content, and three times false
      // shows it.
      _content->SetActive(std::find(isRunning.begin(), isRunning.end(), true) == isRunning.end());
    });
  }
};
COMPONENT(RazezurudResourcesViewDisabler)

// The home page is in front while its radar can be seen.
class HomepageOpenStatus : public GameScreenOpenStatus {
  Ref<MapEvents> _flightRadarMapEvents;
  FIELDS(HomepageOpenStatus, GameScreenOpenStatus, _flightRadarMapEvents)

  void OnCreated() override {
    _flightRadarMapEvents->State() | Filter({MapState::Resumed, MapState::Paused}) | Distinct() |
        Subscribe(Lifetime(), [this](MapState state) { state == MapState::Resumed ? Opened() : Closed(); });
  }
};
COMPONENT(HomepageOpenStatus)

class VezududUIMapCanvasDisplayer : public Component {
  Ref<MapEvents> _mapEvents;
  Ref<Engine::UICanvas> _canvas;
  FIELDS(VezududUIMapCanvasDisplayer, Component, _mapEvents, _canvas)

  void OnCreated() override {
    // Stopping isn't among the states, so the canvas stays as it was while the mode closes and is
    // hidden at its next start.
    _mapEvents->State() | Filter({MapState::Resumed, MapState::Paused, MapState::Starting}) |
        AsBooleanWithTrueWhenStateIs({MapState::Resumed}) |
        Subscribe(Lifetime(), [this](bool show) { _canvas->SetEnabled(show); });
  }
};
COMPONENT(VezududUIMapCanvasDisplayer)

// Tells the crash reporter which map is in front when nothing lies over it any more.
class CrashlyticsMapEventsLoggerView : public Component {
  Ref<MapEvents> _interactiveMapEvents;
  Ref<MapEvents> _routesFinderMapEvents;
  FIELDS(CrashlyticsMapEventsLoggerView, Component, _interactiveMapEvents, _routesFinderMapEvents)

  void OnCreated() override {
    // The first instance keeps the registration. A later one destroys its object and leaves before
    // it would take over the door.
    if (!SceneSingle<CrashlyticsMapEventsLoggerView>::Register(this, Engine::Wins::First)) return Object()->Destroy();
    Doors::LogCurrentMapScreen.Open(Lifetime(),
                                    [this] { CrashlyticsCustomKeys::SetScreenKey(GetCurrentMapScreenKey()); });
  }
  const char* GetCurrentMapScreenKey() const {
    // Anything but Inactive counts, so a map that is paused or still closing gives its key. The
    // interactive map is asked first and wins when both are active; the radar isn't asked, as it
    // belongs to the home screen.
    if (_interactiveMapEvents->State().Value() != MapState::Inactive) return CrashlyticsCustomKeys::InteractiveMap;
    if (_routesFinderMapEvents->State().Value() != MapState::Inactive) return CrashlyticsCustomKeys::RoutesFinderMap;
    return CrashlyticsCustomKeys::HomeScreen;
  }
};
COMPONENT(CrashlyticsMapEventsLoggerView)

// The back key on another map than the radar.
class ReturnToRadar : public Component {
  Ref<MapEvents> _interactiveMapEvents;
  Ref<MapEvents> _flightRadarMapEvents;
  Ref<MapEvents> _routesFinderMapEvents;
  FIELDS(ReturnToRadar, Component, _interactiveMapEvents, _flightRadarMapEvents, _routesFinderMapEvents)

  void OnCreated() override {
    Doors::AskToLeaveMap.Open(Lifetime(), [this] {
      // The second map is only asked when the first has put no question, so one press of the key
      // leads to one question at most. The result tells the caller whether there was one.
      return AskToLeave(*_interactiveMapEvents, "InteractiveMap/ConfirmationPopup/Title") ||
             AskToLeave(*_routesFinderMapEvents, "Maps/Name/FinderMap");
    });
  }

  bool AskToLeave(const MapEvents& map, const char* titleKey) const {
    // A map that is covered, starting or stopping doesn't ask.
    if (map.State().Value() != MapState::Resumed) return false;
    // The action handed over starts the radar; nothing here stops the current map.
    HomePopupManager::Ask(titleKey, Translation("InteractiveMap/ConfirmationPopup/Content"),
                          Action(_flightRadarMapEvents.Get(), &MapEvents::StartMap));
    return true;
  }
};
COMPONENT(ReturnToRadar)

}  // namespace
