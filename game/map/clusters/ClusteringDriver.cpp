/*
 * Turns drags, zooms and focus flights of the map into requests for new clusters, and removes
 * clusters that no longer fit. ReactToMovements ties the events of the controller and the focuser
 * to the reactions below, which run only while _isLive is set. BeginComputation makes the current
 * view the one that later movements are compared with.
 */
#include "game/map/clusters/ClusteringDriver.h"

#include "game/foundation/logging/Logs.h"
#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"
#include "game/map/clusters/PlanisphereClustersController.h"

PlanisphereClusterComputingAreaHandler& ClusteringDriver::ComputingArea() const {
  return Object()->Require<PlanisphereClusterComputingAreaHandler>();
}

void ClusteringDriver::StartListeningToCamera() {
  // A second start while live must not subscribe to the results again, or each of them would be
  // handled twice.
  if (!std::exchange(_isLive, true)) ListenToResults(_results);
  Object()->Require<PlanisphereClustersController>().StartListeningToCameraMove();
  ComputingArea().Init();
}

void ClusteringDriver::StopListeningToCamera() {
  // The results are let go before the clusters are deleted, so a computation that ends late can't
  // bring them back.
  _isLive = false;
  _forceRefreshClusterOnDragEnd = false;
  _results.Clear();
  DeleteCurrentClusters();
  Object()->Require<PlanisphereClustersController>().StopListeningToCameraMove();
  ComputingArea().Stop();
}

void ClusteringDriver::BeginComputation() {
  Logs::Cluster.Write("Compute");
  ComputingArea().Refresh();  // the map may have jumped in this very frame
  // Reinit remembers the map's rectangle as the area last saw it, so it has to come after Refresh.
  Object()->Require<PlanisphereClustersController>().Reinit();
}

void ClusteringDriver::ReactToMovements(Engine::Lifetime& lifetime) {
  const auto react = [&](const Observable<Unit>& event, void (ClusteringDriver::*reaction)()) {
    event | Where([this] { return _isLive; }) | Subscribe(lifetime, [this, reaction] { (this->*reaction)(); });
  };
  const auto& focuser = Object()->Require<PlanisphereClusterAutoFocuser>();
  const auto& movements = Object()->Require<PlanisphereClustersController>();
  react(focuser.FocusStarted(), &ClusteringDriver::OnFocusStarted);
  react(focuser.FocusFinished(), &ClusteringDriver::OnFocusFinished);
  react(movements.ZoomEndedAndEnough(), &ClusteringDriver::ComputeClusters);
  react(movements.PlanisphereDragEnough(), &ClusteringDriver::OnDragEnough);
  react(movements.PlanisphereDragFinished(), &ClusteringDriver::OnDragFinished);
}

void ClusteringDriver::OnFocusStarted() {
  // The flight itself moves the map. Without the pause it could count as a drag or zoom and start
  // computations on the way.
  Object()->Require<PlanisphereClustersController>().Pause();
  DeleteCurrentClusters();
  _mapEvents->HidePanel();
}

void ClusteringDriver::OnFocusFinished() {
  Object()->Require<PlanisphereClustersController>().Resume();
  ComputeClusters();
  _mapEvents->ShowPanel();
}

void ClusteringDriver::OnDragEnough() {
  if (!_parameters->RefreshOnlyOnEndOfDrag) return ComputeClusters();
  // The controller repeats this event in each frame until Reinit, which doesn't happen here before
  // the drag ends. The flag lets only the first of them delete the clusters.
  if (!std::exchange(_forceRefreshClusterOnDragEnd, true)) DeleteCurrentClusters();
}

void ClusteringDriver::OnDragFinished() {
  // After a drag that stayed too short the flag is still false, and the clusters stay as they are.
  if (std::exchange(_forceRefreshClusterOnDragEnd, false)) ComputeClusters();
}
