/*
 * Moves and zooms the flat map on behalf of code. A zoom turns an area into a field of view by
 * measuring what a window of the screen shows now, then tweens Zoom::SetFOV; a move holds the
 * scroll view and tweens the panel's position. Running out and being stopped lead to the same
 * finishing method in each class, which resets the state and fires the events. The field of view
 * that ZoomOnPlanisphere returns suits the expected zoom of MoveToWorldCoordinates, so that both
 * motions can run together.
 */
#include "game/map/flat/PlanisphereMotion.h"

#include "engine/ui/Display.h"
#include "game/map/flat/Zoom.h"

COMPONENT(PlanisphereZoomer)
COMPONENT(PlanisphereDragger)

namespace {

Rectangle WholeScreen() { return Rectangle::Between({}, Single<Engine::Display>().Size()); }

}  // namespace

// ---------------------------------------------------------------- Zoom

void PlanisphereZoomer::SetDisplayWindowRelativeToScreen(const Rectangle& displayScreenWindow, bool isTemporary) {
  (isTemporary ? _temporaryDisplayWindowRelativeToScreen : _displayWindowRelativeToScreen) = displayScreenWindow;
}

// The larger of the two ratios wins, so that both height and width fit. At a field of view of 20,
// a window showing 100 by 50 units and a wish for 50 by 40 give ratios of 0.5 and 0.8, hence 16.
float PlanisphereZoomer::FieldOfViewFor(const WorldCoordinate& zoomRange) const {
  const Rectangle window =
      _temporaryDisplayWindowRelativeToScreen.value_or(_displayWindowRelativeToScreen.value_or(WholeScreen()));
  const Rectangle shown = _worldPlanisphere->GetScreenRectOnPlanisphereCoordinates(window);
  const Vector2 wanted = zoomRange.GetTextureCoordinates();
  const double growth =
      std::max(static_cast<double>(wanted.x) / shown.width, static_cast<double>(wanted.y) / shown.height);
  // Put as a negation so that NaN, as from 0 / 0, ends here too.
  if (!(growth > 0)) return Zoom::MaxZoom();
  return std::clamp(static_cast<float>(Zoom::CurrentZoomValue() * growth), Zoom::MaxZoom(), Zoom::MinZoom());
}

float PlanisphereZoomer::ZoomOnPlanisphere(const WorldCoordinate& zoomRange, const AnimationParameters& animation,
                                           bool fireZoomEvents, const Rectangle& displayScreenWindow) {
  // This must come before FieldOfViewFor, which reads the window. An all-zero argument leaves a
  // temporary window set earlier in force.
  if (displayScreenWindow != Rectangle()) SetDisplayWindowRelativeToScreen(displayScreenWindow, true);
  _tween.Kill();
  // Zoom::IsZoomAllowed reads this, so pinches and the wheel are off until FinishZoom.
  _isZooming = true;
  const float target = FieldOfViewFor(zoomRange);
  _tween = Animate(Lifetime(), Zoom::CurrentZoomValue(), target, animation.Duration,
                   [this](float fov) { _zoom->SetFOV(fov, true); })
               .With(animation.Ease)
               .OnEnd([this, fireZoomEvents] { FinishZoom(fireZoomEvents); });
  return target;
}

void PlanisphereZoomer::StopCurrentZoom(bool fireZoomEvents) {
  if (!_isZooming) return;
  _tween.Kill();
  FinishZoom(fireZoomEvents);
}

void PlanisphereZoomer::SetZoom(float zoomFOV, bool refreshVectoMap) {
  _tween.Kill();
  _zoom->SetFOV(zoomFOV, refreshVectoMap);
  FinishZoom(true);
}

// Whoever hears of the end may begin the next zoom.
void PlanisphereZoomer::FinishZoom(bool fireZoomEvents) {
  // Both resets precede the signal: after it they would wipe the window and the flag of a zoom
  // that a listener has just begun.
  _temporaryDisplayWindowRelativeToScreen.reset();
  _isZooming = false;
  if (fireZoomEvents) Zoom::OnEndedZoom()();
}

// ---------------------------------------------------------------- Drag

void PlanisphereDragger::OnStart() {
  Engine::DragView& view = _worldPlanisphere->ScrollView();
  view.DragStarted().Add(Lifetime(), [this] { _isDraggingProperty->SetValue(true); });
  view.StoppedMoving().Add(Lifetime(), [this] { _isDraggingProperty->SetValue(false); });
}

void PlanisphereDragger::MoveToWorldCoordinates(const WorldCoordinate& worldCoordinate,
                                                const AnimationParameters& animation, bool fireDragEvents,
                                                const Rectangle& displayScreenWindow,
                                                std::optional<float> expectedZoomValue) {
  Vector2 offset;
  if (displayScreenWindow != Rectangle()) {
    offset = _worldPlanisphere->GetScreenRectOnPlanisphereCoordinates(displayScreenWindow).Center() -
             _worldPlanisphere->GetScreenRectOnPlanisphereCoordinates(WholeScreen()).Center();
    // The window's distance from the middle shrinks in map units with the field of view: 30 units
    // at 40 become 15 at 20.
    if (expectedZoomValue) offset *= *expectedZoomValue / Zoom::CurrentZoomValue();
  }
  MoveToPlanispherePosition(worldCoordinate.GetTextureCoordinates() - offset, animation, fireDragEvents);
}

void PlanisphereDragger::MoveToPlanispherePosition(Vector2 destination, const AnimationParameters& animation,
                                                   bool fireDragEvents) {
  BeginDrag(fireDragEvents);
  Animate(_drag, _worldPlanisphere->Panel().LocalPosition().XY(), -destination, animation.Duration,
          [this](Vector2 place) { _worldPlanisphere->Panel().SetLocalPosition(place); })
      .With(animation.Ease)
      .OnEnd([this, fireDragEvents] { FinishDrag(fireDragEvents); });
}

void PlanisphereDragger::SetPlanispherePosition(Vector2 destination) {
  BeginDrag(true);
  _worldPlanisphere->Panel().SetLocalPosition(-destination);
  FinishDrag(true);
}

void PlanisphereDragger::StopCurrentDrag(bool fireDragEvents) {
  if (!IsDragging()) return;
  _worldPlanisphere->ScrollView().Hold(_drag);  // it may be the player's
  FinishDrag(fireDragEvents);
}

void PlanisphereDragger::BeginDrag(bool fireDragEvents) {
  Engine::DragView& view = _worldPlanisphere->ScrollView();
  // Ends the tween and the hold of an earlier move; cleared after Hold, it would drop the new hold
  // as well.
  _drag.Clear();
  view.Hold(_drag);
  _isDraggingProperty->SetValue(true);
  if (fireDragEvents) view.DragStarted()();
}

void PlanisphereDragger::FinishDrag(bool fireDragEvents) {
  Engine::DragView& view = _worldPlanisphere->ScrollView();
  if (fireDragEvents) {
    view.DragFinished()();
    view.StoppedMoving()();
    view.Moved()();
  }
  _drag.Clear();
  // Needed when no events are fired; otherwise the StoppedMoving handler from OnStart has lowered
  // it already.
  _isDraggingProperty->SetValue(false);
}
