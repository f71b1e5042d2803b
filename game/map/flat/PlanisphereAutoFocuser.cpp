/*
 * Starts a zoom and a drag together and treats them as one focus with one end. The public ways to
 * focus differ in how they work out a centre and a range, and the flights all pass through
 * FocusOnWorldCoordinate. WaitForEnd watches until both motions rest, while ForceFinish cuts them
 * short; both end in Finish, which clears the state and tells the callback and the listeners.
 */
#include "game/map/flat/PlanisphereAutoFocuser.h"

#include "engine/scene/Rest.h"
#include "game/foundation/logging/Logs.h"

ASSET(CurrentLatLongScriptable)
COMPONENT(PlanisphereAutoFocuser)

void PlanisphereAutoFocuser::OnStart() {
  // A flight needs no touch from the player, so the flag keeps the engine from resting until the
  // end has been told.
  Single<Engine::Rest>().NotWhile(Lifetime(), "the map flies", [this] { return _hasFocus; });
  _currentLatLong->LatLongProperty() | Subscribe(Lifetime(), [this](Vector2 latLong) {
    SetFocusOnWorldCoordinate({latLong.x, latLong.y});
  });
}

void PlanisphereAutoFocuser::FocusOnWorldCoordinate(const WorldCoordinate& center, const WorldCoordinate& zoomRange,
                                                    Animation dragAnimation, Animation zoomAnimation,
                                                    EndCallback endCallback, const Rectangle& displayScreenWindow) {
  // The two tests differ: the dragger or zoomer may be moving without a focus, and a focus may
  // have come to rest without having told its end yet.
  if (IsFocusing() || _hasFocus) {
    Logs::Warning.Warning().Write(
        "Planisphere Auto Focuser is already running. Will cancel the current focusing process.");
    // Before the new callback is stored, so that the old one hears of its own end.
    ForceFinish();
  }
  _hasFocus = true;
  _currentEndCallback = std::move(endCallback);
  // The zoom goes first, because the drag needs the zoom it leads to in order to place the centre
  // within the display window.
  const float zoom = _planisphereZoomer->ZoomOnPlanisphere(zoomRange, zoomAnimation, true, displayScreenWindow);
  _planisphereDragger->MoveToWorldCoordinates(center, dragAnimation, true, displayScreenWindow, zoom);
  Start(WaitForEnd());
}

void PlanisphereAutoFocuser::FocusOnWorldCoordinateArea(const WorldCoordinate& min, const WorldCoordinate& max,
                                                        Animation dragAnimation, Animation zoomAnimation,
                                                        EndCallback endCallback, const Rectangle& displayScreenWindow) {
  // Latitudes 40 to 50 and longitudes 0 to 20 give the centre (45, 10) and a range of 10 by 20.
  // The minimum has to be the lower corner, or the range turns negative.
  FocusOnWorldCoordinate({(min.Latitude + max.Latitude) * 0.5f, (min.Longitude + max.Longitude) * 0.5f},
                         {max.Latitude - min.Latitude, max.Longitude - min.Longitude}, dragAnimation, zoomAnimation,
                         std::move(endCallback), displayScreenWindow);
}

void PlanisphereAutoFocuser::ZoomOutOnWorld(Animation dragAnimation, Animation zoomAnimation, EndCallback endCallback) {
  FocusOnWorldCoordinateArea(WorldCoordinate::Min(), WorldCoordinate::Max(), dragAnimation, zoomAnimation,
                             std::move(endCallback));
}

void PlanisphereAutoFocuser::FocusOnAirport(const APIJSON::DUV_WORLD::IEarthCoordinates& coordinates,
                                            const WorldCoordinate& zoomRange, Animation dragAnimation,
                                            Animation zoomAnimation, EndCallback endCallback) {
  FocusOnWorldCoordinate({coordinates.GetLatitude(), coordinates.GetLongitude()}, zoomRange, dragAnimation,
                         zoomAnimation, std::move(endCallback));
}

void PlanisphereAutoFocuser::FocusOnRoute(const APIJSON::DUV_WORLD::Airport& airport1,
                                          const APIJSON::DUV_WORLD::Airport& airport2, Animation dragAnimation,
                                          Animation zoomAnimation, const Rectangle& displayScreenWindow) {
  // The mean of the longitudes would be wrong here: for 170 and -170 it is 0, on the far side of
  // the world from the route.
  if (WorldCoordinateExtensions::IsRouteSplitted({airport1.lt, airport1.lg}, {airport2.lt, airport2.lg})) {
    return ZoomOutOnWorld(dragAnimation, zoomAnimation);
  }
  // Sorted for each axis, so the order of the airports doesn't matter, nor which of them lies
  // further north or west.
  const auto [south, north] = std::minmax(airport1.lt, airport2.lt);
  const auto [west, east] = std::minmax(airport1.lg, airport2.lg);
  FocusOnWorldCoordinateArea({south, west}, {north, east}, dragAnimation, zoomAnimation, {}, displayScreenWindow);
}

void PlanisphereAutoFocuser::ZoomInMaxOnCoordinate(const WorldCoordinate& coordinate, Animation dragAnimation,
                                                   Animation zoomAnimation, EndCallback endCallback,
                                                   const Rectangle& displayScreenWindow) {
  FocusOnWorldCoordinate(coordinate, {0, 0}, dragAnimation, zoomAnimation, std::move(endCallback), displayScreenWindow);
}

void PlanisphereAutoFocuser::SetFocusOnWorldCoordinate(const WorldCoordinate& center) {
  // A motion still running would carry the map away from the place set below. The zoom stays where
  // it was stopped.
  ForceFinish();
  _planisphereDragger->SetPlanispherePosition(center.GetTextureCoordinates());
}

Routine PlanisphereAutoFocuser::WaitForEnd() {
  _onFocusStarted();
  // Waits at least one frame, so even a focus with nothing to move tells its end later and not
  // within the call that began it.
  do {
    co_await Frames(1);
  } while (IsFocusing());
  Finish(true);
}

// With any focus that the end of this one begins.
void PlanisphereAutoFocuser::ForceFinish() {
  // If the callback of focus A begins focus B, the flag is set again after Finish, and a second
  // round ends B as well. The first round runs even without a focus, to stop motions begun
  // elsewhere.
  do {
    // WaitForEnd has to go first, or it would take the stopped motions for an arrival.
    StopRoutines();
    _planisphereZoomer->StopCurrentZoom(false);
    _planisphereDragger->StopCurrentDrag(false);
    Finish(false);
  } while (_hasFocus);
}

void PlanisphereAutoFocuser::Finish(bool arrived) {
  // Cleared before the callback runs, since that may begin the next focus; clearing it afterwards
  // would wipe out the new one's flag.
  _hasFocus = false;
  // Taken out of the field before the call, so it runs once and a callback stored by the next
  // focus is kept.
  if (const EndCallback callback = std::exchange(_currentEndCallback, {})) callback(arrived);
  // Told after the callback, so a listener may find the next focus already under way.
  _onFocusFinished();
}
