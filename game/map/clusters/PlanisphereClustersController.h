#pragma once

#include "game/map/clusters/ClustererParameters.h"
#include "game/map/clusters/ComputingArea.h"

class PlanisphereControllerParameters : public Engine::Asset {
 public:
  float ZoomRefreshSensitivity = 0.5f;  // the zoom must change by more than a factor of 1 + 1 / this

  FIELDS_DECLARED(PlanisphereControllerParameters)
};

// Watches the map, and tells when it has moved so far since the last computation that the clusters no longer fit.
class PlanisphereClustersController final : public Component {
 public:
  const Observable<Unit>& PlanisphereDragStarted() const { return _planisphereDragStarted; }
  const Observable<Unit>& PlanisphereDrag() const { return _planisphereDrag; }              // in each frame of a drag
  const Observable<Unit>& PlanisphereDragEnough() const { return _planisphereDragEnough; }  // likewise, until Reinit
  const Observable<Unit>& PlanisphereDragFinished() const { return _planisphereDragFinished; }  // after the glide
  const Observable<Unit>& ZoomEnded() const { return _zoomEnded; }
  const Observable<Unit>& ZoomEndedAndEnough() const { return _zoomEndedAndEnough; }

  void StartListeningToCameraMove();
  void StopListeningToCameraMove();
  void Pause();
  void Resume();  // only after a pause
  void Reinit();  // the clusters are computed for the view as it is now

  bool HasDraggedEnough() const;
  bool IfHasZoomedEnough() const;

  FIELDS_DECLARED(PlanisphereClustersController)

 private:
  static constexpr float Epsilon = 0.0001f;

  void OnUpdate() override;
  const PlanisphereClusterComputingAreaHandler& ComputingArea() const;
  Vector2 GetPlanisphereRefPosition() const;

  Ref<PlanisphereControllerParameters> _controllerParameters;
  Ref<ClustererParameters> _clustererParameters;
  Vector2 _lastComputationPlanisphereRefPosition;
  float _lastComputationZoomValue = 0;  // 0 before the first one
  bool _dragging = false;
  bool _isPaused = false;
  Engine::Lifetime _listening;

  Subject<Unit> _planisphereDrag;
  Subject<Unit> _planisphereDragEnough;
  Subject<Unit> _planisphereDragFinished;
  Subject<Unit> _planisphereDragStarted;
  Subject<Unit> _zoomEnded;
  Subject<Unit> _zoomEndedAndEnough;
};
