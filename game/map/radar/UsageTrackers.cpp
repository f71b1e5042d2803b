/*
 * Sends analytics events for aircraft chosen on the map, for the switch between globe and flat
 * map, and for the time spent on each. The duration tracker follows map state and globe option
 * together, closing one span and opening the next when either changes.
 */
#include "game/map/radar/FlightRadarMapOptions.h"
#include "game/map/radar/ShownFlights.h"
#include "game/map/state/MapEvents.h"
#include "game/services/TrackingTools.h"
#include "game/ui/controls/OlderButtons.h"

// What analytics learns of how the radar is used.
namespace {

const ReadOnlyProperty<bool>& PlanetOption() { return FlightRadarMapOptions::Instance().PlanetVisibility(); }

class FlightOnTheMapSelectionTracker : public Component {
  Ref<FlightRadarSelectorScriptable> _selector;
  FIELDS(FlightOnTheMapSelectionTracker, Component, _selector)

  void OnStart() override {
    // An empty list is a cleared selection, not a choice.
    _selector->OnFlightsSelected() | LastOfFrame() | Where([](const FlightHandlers& all) { return !all.empty(); }) |
        Subscribe(Lifetime(), [] { TrackingTools::TrackEvent("AircraftSelectedOnMap", PlanetOption().Value()); });
  }
};
COMPONENT(FlightOnTheMapSelectionTracker)

// Beside the globe's check box, which has switched the option a frame later.
class PlanetModeSwitchTracker : public RazezurudButton {
  void ClickAction() override {
    Timer(Frames(1)) |
        Subscribe(Lifetime(), [] { TrackingTools::TrackEvent("TogglePlanetMode", PlanetOption().Value()); });
  }
};
COMPONENT(PlanetModeSwitchTracker)

class FlightRadarUsageDurationTracker : public Component {
  Ref<MapEvents> _mapEvents;
  FIELDS(FlightRadarUsageDurationTracker, Component, _mapEvents)

  void OnStart() override {
    _previousOption = PlanetOption().Value();
    CombineLatest(_mapEvents->State(), PlanetOption()) | LastOfFrame() |
        Subscribe(Lifetime(), [this](MapState state, bool option) { RefreshTracker(state, option); });
  }
  // Reports the span still open when the game quits with the radar running.
  void OnQuit() override {
    if (WasResumed()) StopTracker();
  }

  bool WasResumed() const { return _previousState == MapState::Resumed; }
  // A changed option ends the span even if the radar runs on, because each map has its own event.
  bool ShouldStopTracker(MapState state, bool option) const {
    return option != _previousOption || (WasResumed() && (state == MapState::Paused || state == MapState::Stopping));
  }
  bool ShouldStartTracker(MapState state, bool option) const {
    return option != _previousOption || (state == MapState::Resumed && !WasResumed());
  }

  // Resumed on the flat map at 10 s, switched to the globe at 25 s and paused at 40 s, this sends
  // 15 s for the flat map, then 15 s for the globe. Stop comes before start, which would overwrite
  // the old beginning, and the previous values are updated last because StopTracker names its
  // event by the old option.
  void RefreshTracker(MapState state, bool option) {
    _hasEverResumed = _hasEverResumed || state == MapState::Resumed;
    if (ShouldStopTracker(state, option)) StopTracker();
    if (_hasEverResumed && ShouldStartTracker(state, option)) _usageStart = Game::Current().Clock().Time();
    _previousState = state;
    _previousOption = option;
  }
  void StopTracker() {
    // Emptying the start makes a second stop send nothing.
    const std::optional<double> start = std::exchange(_usageStart, std::nullopt);
    if (!start) return;
    TrackingTools::TrackEvent(_previousOption ? "PlanetUsageDuration" : "PlanisphereUsageDuration",
                              Game::Current().Clock().Time() - *start);
  }

  std::optional<double> _usageStart;
  MapState _previousState = MapState::Preparing;
  bool _previousOption = false;
  bool _hasEverResumed = false;
};
COMPONENT(FlightRadarUsageDurationTracker)

}  // namespace
