/*
 * Listens to the zoom and to the map's scroll view, and passes their events on, with extra ones
 * when the view has moved far enough from that of the last computation. Reinit stores that view as
 * a zoom value and a corner of the map's rectangle, and HasDraggedEnough and IfHasZoomedEnough
 * compare the present with it. Drags are checked in each frame, zooms when they end.
 */
#include "game/map/clusters/PlanisphereClustersController.h"

#include <algorithm>
#include <cmath>

#include "game/map/flat/Zoom.h"

FIELDS_DEFINED(PlanisphereControllerParameters, Engine::Asset, (ZoomRefreshSensitivity, "zoomRefreshSensitivity"))
ASSET(PlanisphereControllerParameters)

FIELDS_DEFINED(PlanisphereClustersController, Component, _controllerParameters, _clustererParameters)
COMPONENT(PlanisphereClustersController)

void PlanisphereClustersController::StartListeningToCameraMove() {
  _isPaused = false;
  // Drops earlier subscriptions, so that starting twice doesn't double the events.
  _listening.Clear();
  Zoom::OnEndedZoom().Add(_listening, [this] {
    _zoomEnded.Next();
    if (IfHasZoomedEnough()) _zoomEndedAndEnough.Next();
  });
  Engine::DragView& scrollView = Object()->RequireUpward<WorldPlanisphere>(true).ScrollView();
  scrollView.DragStarted().Add(_listening, [this] {
    _dragging = true;
    _planisphereDragStarted.Next();
  });
  scrollView.StoppedMoving().Add(_listening, [this] {
    _dragging = false;
    _planisphereDragFinished.Next();
  });
}

void PlanisphereClustersController::StopListeningToCameraMove() {
  // The end of a running drag won't be heard any more. Left set, the flag would make OnUpdate go
  // on reporting a drag.
  _dragging = false;
  _listening.Clear();
}

void PlanisphereClustersController::Pause() {
  StopListeningToCameraMove();
  _isPaused = true;
}

void PlanisphereClustersController::Resume() {
  // StartListeningToCameraMove clears the pause, so a second Resume does nothing.
  if (_isPaused) StartListeningToCameraMove();
}

void PlanisphereClustersController::Reinit() {
  _lastComputationZoomValue = Zoom::CurrentZoomNormalized();
  // This is the area's remembered rectangle, so the area must be refreshed beforehand if the map
  // has just moved.
  _lastComputationPlanisphereRefPosition = GetPlanisphereRefPosition();
}

void PlanisphereClustersController::OnUpdate() {
  if (!_dragging) return;
  _planisphereDrag.Next();
  if (HasDraggedEnough()) _planisphereDragEnough.Next();
}

bool PlanisphereClustersController::HasDraggedEnough() const {
  const float step = _clustererParameters->RefreshStepOnDragRelativeToComputingAreaSize;
  const Vector2 way = _lastComputationPlanisphereRefPosition - GetPlanisphereRefPosition();
  // One axis is enough. With an area of 1000 by 600 dots and a step of 0.2, the map must have
  // moved by more than 200 dots sideways or 120 up or down.
  return std::abs(way.x) > ComputingArea().Width() * step || std::abs(way.y) > ComputingArea().Height() * step;
}

bool PlanisphereClustersController::IfHasZoomedEnough() const {
  const float last = _lastComputationZoomValue;
  const float current = Zoom::CurrentZoomNormalized();
  // Nothing has been computed yet, and the ratio below would divide by 0.
  if (std::abs(last) < Epsilon) return true;
  // At either end of the zoom range a small change counts too, since the ratio might not be
  // reached there.
  if ((Zoom::IsMin() || Zoom::IsMax()) && std::abs(current - last) > Epsilon) return true;
  // The larger over the smaller treats zooming in and out alike. A sensitivity of 0.5 asks for a
  // ratio above 3: from 0.2 to 0.7 it is 3.5 and counts, to 0.5 it is 2.5 and doesn't.
  return std::max(current, last) / std::min(current, last) - 1 > 1 / _controllerParameters->ZoomRefreshSensitivity;
}

const PlanisphereClusterComputingAreaHandler& PlanisphereClustersController::ComputingArea() const {
  return Object()->Require<PlanisphereClusterComputingAreaHandler>();
}

Vector2 PlanisphereClustersController::GetPlanisphereRefPosition() const {
  return ComputingArea().GetPlanisphereRectRelativeToScreenScreen().Min();
}
