#pragma once

#include <vector>

#include "game/map/markers/AirportClusterViews.h"

class AirportClustererProxy;

// Puts a marker on the map for each cluster of the AirportClustererProxy on its object, a few in each frame, and shows
// those that lie inside the display area. Mode, parameters and selection are the proxy's.
class AirportClusterDisplayer final : public Component {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;
  using ClusterList = std::vector<AirportCluster>;

  bool InstantiationIsRunning() const { return _instantiationIsRunning; }
  PlanisphereClusterType GetClusterType(const AirportCluster& cluster) const;

  // An outline of the display area, for whoever sets its margins.
  void ShowDebugDisplayArea();
  void DeleteDebugDisplayArea();

  FIELDS_DECLARED(AirportClusterDisplayer)
  OPERATIONS(AirportClusterDisplayer, ShowDebugDisplayArea, DeleteDebugDisplayArea)

 protected:
  void OnCreated() override;
  void OnStart() override;
  void OnDisabled() override;
  void OnDestroyed() override { DeleteDebugDisplayArea(); }

 private:
  void OnLateUpdate() override;
  AirportClustererProxy& Proxy() const;
  void Init();
  void Stop();

  void OnClustersComputed(const ClusterList& clusters);
  bool InstantiateClusterElements(const ClusterList& clusters);  // false while another result is being put up
  Routine InstantiateClusterRoutine(ClusterList clusters);
  Routine RefreshDisplayWhenReady(ClusterList clusters);
  void CancelInstantiateClusterRoutine();
  bool InstantiateMarkers(const AirportCluster& cluster);  // false when it gets none
  void InstantiateCluster(const AirportCluster& cluster, PlanisphereClusterType kind);
  const Engine::Object& TemplateOf(PlanisphereClusterType kind) const;
  void SplitCluster(const Ptr<Airport>& airport);

  Routine SafeClearRoutine();
  void Clear();

  void RenderClusterElementIfNeeded(AirportClusterVisibilityView& view) const;
  void RefreshVisibleElements() const;

  Ref<Engine::Object> _container;
  Ref<Engine::Object> _bigClusterElement;
  Ref<Engine::Object> _smallClusterElement;
  Ref<Engine::Object> _smallOwnedHubsClusterElement;
  Ref<Engine::Object> _singleAirportClusterElement;
  Ref<Engine::Object> _debugAreaTemplate;

  std::vector<Ref<AirportClusterVisibilityView>> _clusterVisibilityViews;
  Rectangle _displayAreaRect;
  std::vector<int> _ownedAirportsIds;
  bool _instantiationIsRunning = false;
  bool _isDragging = false;
  RoutineHandle _instantiateClusterRoutine;
  RoutineHandle _refreshDisplayWhenReadyRoutine;
  RoutineHandle _safeClearRoutine;
  Engine::Lifetime _running;
  Ref<Engine::Object> _debugAreaContainer;
};
