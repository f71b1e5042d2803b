/*
 * Runs one flight of the map at a time and reports its beginning and its end. The public methods
 * pass through TryToStartFocus, which sets _isBusy, then hand the movement to the map's own
 * focuser, whose callback leads to OnFocusFinished. Each path after a successful start has to end
 * there, or _isBusy stays set and later flights are refused.
 */
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"

#include "game/foundation/logging/Logs.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"

COMPONENT(PlanisphereClusterAutoFocuser)

void PlanisphereClusterAutoFocuser::FocusOnCluster(const WorldCoordinate& centroid, const Rectangle& boundsRect,
                                                   Animation dragAnimation, Animation zoomAnimation, bool zoomInMax) {
  // A range of no size is shown as closely as the map can.
  const WorldCoordinate zoomRange =
      zoomInMax ? WorldCoordinate{} : WorldCoordinate{boundsRect.height, boundsRect.width};
  // A refused request leaves the running flight alone and raises no event.
  if (TryToStartFocus()) MoveTo(centroid, zoomRange, dragAnimation, zoomAnimation);
}

void PlanisphereClusterAutoFocuser::FocusOnAirport(const IEarthCoordinates& coordinates,
                                                   const WorldCoordinate& zoomRange, Animation focusAnimation) {
  if (TryToStartFocus()) MoveTo(PlaceOf(coordinates), zoomRange, focusAnimation, focusAnimation);
}

// The second leg starts in a callback, after this method has returned. So the lambda holds copies
// of the place, the range and the animation, not the references passed in.
void PlanisphereClusterAutoFocuser::ZoomOutAndFocusOnAirport(const IEarthCoordinates& coordinates,
                                                             const WorldCoordinate& zoomRange,
                                                             Animation zoomOutAnimation, Animation focusAnimation) {
  if (!TryToStartFocus()) return;
  MapFocuser().ZoomOutOnWorld(
      zoomOutAnimation, zoomOutAnimation,
      [self = Ref(this), place = PlaceOf(coordinates), zoomRange, focusAnimation](bool arrived) {
        if (!self) return;
        // If the way out was cut short there is no second leg, and the flight has to be ended
        // here.
        arrived ? self->MoveTo(place, zoomRange, focusAnimation, focusAnimation) : self->OnFocusFinished();
      });
}

bool PlanisphereClusterAutoFocuser::TryToStartFocus() {
  if (_isBusy) {
    Logs::Cluster.Warning().Write("Already during a focus process");
    return false;
  }
  // Set before the event, so that a listener that asks for a flight in answer to it is refused.
  _isBusy = true;
  _focusStarted.Next();
  return true;
}

void PlanisphereClusterAutoFocuser::MoveTo(const WorldCoordinate& center, const WorldCoordinate& zoomRange,
                                           Animation dragAnimation, Animation zoomAnimation) {
  // The result is ignored: arrived or cut short, the flight is over.
  MapFocuser().FocusOnWorldCoordinate(center, zoomRange, dragAnimation, zoomAnimation, [self = Ref(this)](bool) {
    if (self) self->OnFocusFinished();
  });
}

void PlanisphereClusterAutoFocuser::OnFocusFinished() {
  // Cleared before the event, so that a listener may start the next flight right away.
  _isBusy = false;
  _focusFinished.Next();
}

PlanisphereAutoFocuser& PlanisphereClusterAutoFocuser::MapFocuser() const {
  return Object()->RequireUpward<PlanisphereAutoFocuser>(true);
}
