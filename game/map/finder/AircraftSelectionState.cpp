/*
 * Closes the aircraft panel when the finder's map is stopping, for as long as `_disposable` lasts.
 */
#include "game/map/finder/AircraftSelectionState.h"

ASSET(RoutesFinderAircraftSelectionEvents)

void RoutesFinderAircraftSelectionEvents::OnEnabled() {
  _routesFinderMapEvents->State() | MapStateExtensions::Filter({MapState::Stopping}) |
      Subscribe(_disposable, [this] { CloseSelectionPanel(); });
}
