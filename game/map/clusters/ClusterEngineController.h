#pragma once

#include <string>
#include <vector>

#include "game/map/clusters/ClusteringDriver.h"
#include "game/map/flat/PlanisphereAutoFocuser.h"

// The clusters of the alliances' maps: countries, or the airports that an alliance serves. The map has one controller,
// "map/clusters/alliances". A screen has a setter for each of its kinds of map, which hands the controller the points,
// the way they are pooled and the way they look.
namespace Clusters {

class ClusterEngineController;
using Points = std::vector<Ptr<IClusterCoordinates>>;

class ClusterListsData : public Engine::Asset {
 public:
  const ReadOnlyProperty<Points>& ModelList() const { return _modelList; }  // all, as loaded
  // Those that the screen has chosen among them: they are clustered.
  const ReadOnlyCollection<Ptr<IClusterCoordinates>>& ViewList() const { return _viewList; }

  void SetModelList(Points points) { _modelList.ForceSet(std::move(points)); }
  void SetViewList(Points points);  // tells only what has changed
  void ClearViewList() { _viewList.Clear(); }

  FIELDS(ClusterListsData, Engine::Asset)

 private:
  Property<Points> _modelList;
  Collection<Ptr<IClusterCoordinates>> _viewList;
};

// The model of a marker.
struct ClusterData {
  ClusterPoint Cluster;
  Rectangle DisplayAreaRect;  // on the screen; outside it the marker is hidden
  Ref<::ClustererParameters> ClustererParameters;
};

class BaseClusterInstantiator : public Engine::Asset {
 public:
  // Points of different pools never share a marker.
  virtual std::vector<Points> GetEarthCoordinatesPools(const ClusterEngineController& controller) const = 0;

  FIELDS(BaseClusterInstantiator, Engine::Asset)
};

class BaseClusterFactory : public Engine::Asset {
 public:
  // A cluster without a template is logged and gives null.
  Object* InstantiateCluster(const Ptr<ClusterData>& clusterData, Object& parent) const;

  FIELDS(BaseClusterFactory, Engine::Asset)

 protected:
  // Its root has a ModelHolder. ClusterVisibilityView, ClusterFocusButton and FocusOnSingleClusterButton read that.
  virtual const Object* GetClusterTemplate(const ClusterPoint& cluster) const = 0;
  virtual std::string GetDebugClusterName(const ClusterData& clusterData) const = 0;
};

// Idle until it is set. Then it keeps a marker below its object for each cluster.
class ClusterEngineController : public ClusteringDriverOf<IClusterCoordinates> {
 public:
  void Set(Ref<ClustererParameters> parameters, Ref<BaseClusterInstantiator> instantiator,
           Ref<BaseClusterFactory> factory, Ref<ClusterListsData> data);
  void Clear();
  const ClusterListsData& Data() const { return *_data; }

  void OnMapEnabledChanged(bool enabled) override;
  void ComputeClusters() override;

  FIELDS(ClusterEngineController, ClusteringDriver)

 private:
  Pools GetEarthCoordinatesPools() override { return _instantiator->GetEarthCoordinatesPools(*this); }
  void OnClustersComputed(ClusterList clusters) override;
  void Initialize();
  Routine InstantiateClusters(ClusterList clusters);
  void InstantiateCluster(const ClusterPoint& cluster);
  void DestroyClusters();

  Ref<BaseClusterInstantiator> _instantiator;
  Ref<BaseClusterFactory> _factory;
  Ref<ClusterListsData> _data;
  std::vector<Ref<Engine::Object>> _clusters;
  Rectangle _displayAreaRect;
  RoutineHandle _markerRoutine;
  Engine::Lifetime _disposable;
};

class IClustererProxy {
 public:
  virtual ~IClustererProxy() = default;
  virtual void ResetPlanisphereFocus() = 0;  // back to the whole world
};

// The controller works with its assets while it is enabled. Enabled before the map is there, it waits for it.
class ClusterEngineSetter : public Component, public IClustererProxy {
 public:
  void Refresh();
  void ResetPlanisphereFocus() override;

  FIELDS_DECLARED(ClusterEngineSetter)

 protected:
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void OnDisabled() override;

 private:
  Ref<ObjectHolderScriptable> _planisphereRoot;
  Ref<AnimationParametersAssetVariable> _animationParameter;
  Ref<ClustererParameters> _parameters;
  Ref<BaseClusterInstantiator> _instantiator;
  Ref<BaseClusterFactory> _factory;
  Ref<ClusterListsData> _data;
  Ref<ClusterEngineController> _controller;
  Ref<PlanisphereAutoFocuser> _planisphereAutoFocuser;
};

}  // namespace Clusters
