/*
 * Turns the points chosen for an alliances' map into markers on it. A setter hands its assets to
 * the map's controller, which then follows the view list and the camera. ComputeClusters removes
 * the old markers and requests new clusters; these arrive in OnClustersComputed, and a routine has
 * the factory make their markers over several frames. Set has to come before the rest, since it
 * supplies the instantiator, factory and data that the other steps dereference.
 */
#include "game/map/clusters/ClusterEngineController.h"

#include "game/foundation/logging/Logs.h"
#include "game/foundation/reactive/ModelHolder.h"

namespace Clusters {

ASSET(ClusterListsData)
COMPONENT(ClusterEngineController)
FIELDS_DEFINED(ClusterEngineSetter, Component, _planisphereRoot, _animationParameter, _parameters, _instantiator,
               _factory, _data)
COMPONENT(ClusterEngineSetter)

void ClusterListsData::SetViewList(Points points) {
  // The key is the address, so a point is the same only if it is the same object; equal
  // coordinates or ids in another object make it a new one.
  ReplaceByKey(_viewList, std::move(points),
               [](const Ptr<IClusterCoordinates>& point) { return reinterpret_cast<std::intptr_t>(point.Get()); });
}

Object* BaseClusterFactory::InstantiateCluster(const Ptr<ClusterData>& clusterData, Object& parent) const {
  const Object* const markerTemplate = GetClusterTemplate(clusterData->Cluster);
  if (!markerTemplate) {
    Logs::Cluster.Error().Write("No marker template was found for the cluster " + GetDebugClusterName(*clusterData));
    return nullptr;
  }
  Object* const marker = markerTemplate->Copy(&parent);
  marker->Require<ModelHolder>().SetModel(clusterData);
  // The marker is placed in the parent's local space, so the parent has to use the texture
  // coordinates of the map.
  Engine::Rect::Of(*marker).SetLocalPosition(clusterData->Cluster.GetCentroid().GetTextureCoordinates());
  return marker;
}

// ---------------------------------------------------------------- The controller

void ClusterEngineController::Set(Ref<ClustererParameters> parameters, Ref<BaseClusterInstantiator> instantiator,
                                  Ref<BaseClusterFactory> factory, Ref<ClusterListsData> data) {
  // Has to run before the references change: the subscription to the old view list would otherwise
  // go on triggering computations beside the new one.
  Clear();
  SetParameters(std::move(parameters));
  _instantiator = std::move(instantiator);
  _factory = std::move(factory);
  _data = std::move(data);
  Initialize();
}

void ClusterEngineController::Clear() {
  _disposable.Clear();
  StopListeningToCamera();
  DestroyClusters();
}

void ClusterEngineController::Initialize() {
  ReactToMovements(_disposable);
  const auto& viewList = _data->ViewList();
  // StartWith brings a first computation even if the list never changes, and the debounce folds a
  // burst of changes into one.
  viewList.ObserveCountChanged() | StartWith(viewList.Count()) | Debounce(Frames(1)) |
      Subscribe(_disposable, [this] { ComputeClusters(); });
  StartListeningToCamera();
  _displayAreaRect = ClusterUtils::GetDisplayRect(Parameters()->DisplayParameters);
}

void ClusterEngineController::OnMapEnabledChanged(bool enabled) {
  if (!enabled) return StopListeningToCamera();
  StartListeningToCamera();
  ComputeClusters();
}

void ClusterEngineController::ComputeClusters() {
  // The old markers go before the request, so that new ones can't be removed along with them,
  // however soon the result comes.
  DestroyClusters();
  RequestClusters();
}

void ClusterEngineController::OnClustersComputed(ClusterList clusters) {
  // The base class gets the list first, because the next line moves it away.
  ClusteringDriverOf::OnClustersComputed(clusters);
  _markerRoutine = Start(InstantiateClusters(std::move(clusters)));
}

// The list is taken by value because the coroutine lives on across frames, when a reference to the
// caller's list would dangle.
Routine ClusterEngineController::InstantiateClusters(ClusterList clusters) {
  constexpr int MarkersPerFrame = 3;
  const ClusterList ordered = ClusterUtils::InSpawnOrder(clusters, [](const ClusterPoint&) { return false; });
  int made = 0;
  for (const ClusterPoint& cluster : ordered) {
    // An empty cluster has a NaN centroid, so a marker for it would have no place. It doesn't
    // count towards the frame's share either.
    if (cluster.Size() == 0) continue;
    InstantiateCluster(cluster);
    // Seven markers come as 3, 3 and 1 in three successive frames.
    if (++made % MarkersPerFrame == 0) co_await Frames(1);
  }
}

void ClusterEngineController::InstantiateCluster(const ClusterPoint& cluster) {
  const auto data = Make<ClusterData>(ClusterData{cluster, _displayAreaRect, Parameters()});
  if (auto* marker = _factory->InstantiateCluster(data, *Object())) _clusters.emplace_back(marker);
}

// With those that were still to come.
void ClusterEngineController::DestroyClusters() {
  _markerRoutine.Stop();
  // The member is emptied before the first marker is destroyed, so the loop runs over a list that
  // nothing else can change.
  for (const auto& marker : std::exchange(_clusters, {})) {
    if (marker) marker->Destroy();
  }
}

// ---------------------------------------------------------------- The setter

void ClusterEngineSetter::OnCreated() {
  _planisphereRoot->SceneObject() | NotNull() | Subscribe(Lifetime(), [this](const Ref<Engine::Object>& root) {
    _controller = &root->RequireDownward<ClusterEngineController>(true);
    _planisphereAutoFocuser = &root->Require<PlanisphereAutoFocuser>();
    // A map that has only just come isn't whole yet.
    if (ActiveAndEnabled()) Timer(Frames(1)) | Subscribe(EnabledLifetime(), [this] { Refresh(); });
  });
}

void ClusterEngineSetter::OnDisabled() {
  // The map can be destroyed before the setter, and then there is nothing left to clear.
  if (_controller && !_controller->Object()->Destroyed()) _controller->Clear();
}

void ClusterEngineSetter::Refresh() {
  if (!_controller) return;
  _controller->Set(_parameters, _instantiator, _factory, _data);
  _planisphereAutoFocuser->InitDefaultDisplayWindow();
}

void ClusterEngineSetter::ResetPlanisphereFocus() {
  if (!_planisphereAutoFocuser) return;
  _planisphereAutoFocuser->ZoomOutOnWorld(_animationParameter->Value(), _animationParameter->Value());
}

}  // namespace Clusters
