/*
 * Keeps whether the panel of aircraft models is open as one observable value, closed at first.
 * OpenAircraftSelection and CloseSelectionPanel set it, and the asset itself closes it when the
 * finder's map stops. The helpers at the end make a filter or a stream of booleans from a set of
 * states.
 */
#pragma once

#include <algorithm>
#include <vector>

#include "game/map/state/MapEvents.h"

enum class RoutesFinderAircraftSelectionState { Aircraft = 0, Closed = 1 };

// Whether the panel of aircraft models lies over the finder: "map/finder/aircraftSelection".
class RoutesFinderAircraftSelectionEvents : public Engine::Asset {
 public:
  const ReadOnlyProperty<RoutesFinderAircraftSelectionState>& State() const { return _state; }
  bool IsOpen() const { return _state.Value() == RoutesFinderAircraftSelectionState::Aircraft; }

  void OpenAircraftSelection() { _state.SetValue(RoutesFinderAircraftSelectionState::Aircraft); }
  void CloseSelectionPanel() { _state.SetValue(RoutesFinderAircraftSelectionState::Closed); }

  FIELDS(RoutesFinderAircraftSelectionEvents, Engine::Asset, _routesFinderMapEvents)

 protected:
  void OnEnabled() override;

 private:
  Ref<MapEvents> _routesFinderMapEvents;
  Property<RoutesFinderAircraftSelectionState> _state{RoutesFinderAircraftSelectionState::Closed};
  Lifetime _disposable;
};

namespace AircraftSelectionStateExtensions {

using States = std::vector<RoutesFinderAircraftSelectionState>;

// The test owns its set, so it can outlive the call in a subscription. An empty set matches no
// state.
inline auto IsIn(States set) {
  return
      [set = std::move(set)](RoutesFinderAircraftSelectionState state) { return std::ranges::count(set, state) > 0; };
}
inline auto Filter(States set) { return Where(IsIn(std::move(set))); }
inline auto AsBooleanWithTrueWhenStateIs(States set) { return Map(IsIn(std::move(set))); }

}  // namespace AircraftSelectionStateExtensions
