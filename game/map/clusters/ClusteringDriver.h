#pragma once

#include <utility>
#include <vector>

#include "engine/scene/Rest.h"
#include "game/map/clusters/EarthClusterer.h"
#include "game/map/state/MapEvents.h"

// Keeps the clusters of one mode in step with the map: it computes them anew after a long drag, a large zoom and every
// focus. It stands on the map, on one object with a PlanisphereClusterComputingAreaHandler, a
// PlanisphereClustersController and a PlanisphereClusterAutoFocuser.
class ClusteringDriver : public Component {
 public:
  virtual void OnMapEnabledChanged(bool enabled) = 0;
  virtual void ComputeClusters() = 0;

  MapEvents& Mode() const { return *_mapEvents; }
  const Ref<ClustererParameters>& Parameters() const { return _parameters; }

  // Between these two it is live. Outside, no result and no focus changes anything.
  void StartListeningToCamera();
  void StopListeningToCamera();

  FIELDS(ClusteringDriver, Component, _parameters, _mapEvents)

 protected:
  virtual void DeleteCurrentClusters() = 0;
  virtual void ListenToResults(Engine::Lifetime& lifetime) = 0;

  void ReactToMovements(Engine::Lifetime& lifetime);
  void BeginComputation();  // the view as it is now becomes the one that movements are measured from
  void SetParameters(Ref<ClustererParameters> parameters) { _parameters = std::move(parameters); }
  PlanisphereClusterComputingAreaHandler& ComputingArea() const;

 private:
  void OnFocusStarted();
  void OnFocusFinished();
  void OnDragEnough();
  void OnDragFinished();

  Ref<ClustererParameters> _parameters;
  Ref<MapEvents> _mapEvents;
  bool _isLive = false;
  bool _forceRefreshClusterOnDragEnd = false;
  Engine::Lifetime _results;
};

// With points of class T.
template <class T>
class ClusteringDriverOf : public ClusteringDriver {
 public:
  using Pool = std::vector<Ptr<T>>;
  using Pools = std::vector<Pool>;
  using ClusterList = std::vector<EarthCluster<T>>;

  // The last result, empty clusters included. Each result is told, also one like the one before.
  const ReadOnlyProperty<ClusterList>& ClustersProperty() const { return _clustersProperty; }

  // The area's northern and eastern edges don't belong to it.
  Pool FilterClustersInComputingArea(Pool points) const {
    const WorldCoordinate min = ComputingArea().GetWorldCoordinateMin();
    const WorldCoordinate max = ComputingArea().GetWorldCoordinateMax();
    std::erase_if(points, [&](const Ptr<T>& point) {
      if (!point) return true;
      const auto [latitude, longitude] = PlaceOf(*point);
      return !(latitude >= min.Latitude && latitude < max.Latitude && longitude >= min.Longitude &&
               longitude < max.Longitude);
    });
    return points;
  }

 protected:
  virtual Pools GetEarthCoordinatesPools() = 0;
  virtual void OnClustersComputed(ClusterList clusters) { _clustersProperty.ForceSet(std::move(clusters)); }
  void DeleteCurrentClusters() final { _clustersProperty.ForceSet(ClusterList()); }

  void RequestClusters() {
    BeginComputation();
    _clusterer.ComputeClusters({&ComputingArea(), Parameters(), GetEarthCoordinatesPools()});
    _isComputing = true;
  }

 private:
  void ListenToResults(Engine::Lifetime& lifetime) final {
    _isComputing = false;
    Single<Engine::Rest>().NotWhile(lifetime, "clusters are computed", [this] { return _isComputing; });
    _clusterer.ComputedClusters() | Subscribe(lifetime, [this](const ClusterList& clusters) {
      _isComputing = false;
      if (ActiveAndEnabled()) OnClustersComputed(clusters);
    });
  }

  EarthClusterer<T> _clusterer;
  bool _isComputing = false;
  Property<ClusterList> _clustersProperty;
};

// Publishes its clusters and leaves the markers to whoever listens. A subclass has the points, and says when its map
// runs.
template <class T>
class PlanisphereClustererProxy : public ClusteringDriverOf<T> {
 public:
  void OnMapEnabledChanged(bool enabled) override {
    if (!enabled) return Stop();
    Init();
    ComputeClusters();
  }
  void ComputeClusters() override { this->RequestClusters(); }

 protected:
  void OnEnabled() override { this->ReactToMovements(this->EnabledLifetime()); }
  virtual void Init() { this->StartListeningToCamera(); }
  virtual void Stop() { this->StopListeningToCamera(); }
};
