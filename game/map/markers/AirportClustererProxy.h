#pragma once

#include "game/map/clusters/ClusteringDriver.h"
#include "game/map/markers/ClusterSelectionHolder.h"

// Clusters the airports in view while its mode runs. Selected clusters take no part, and come back unchanged at the end
// of every result: they outlast zooming and dragging. A mode adds its own kind to the markers' layout:
//
//   <object template="map/markers/airports">
//     <AirportClustererProxy parameters="map/markers/parameters" clusterSelection="..." mapEvents="map/finder"/>
//   </object>
class AirportClustererProxy : public PlanisphereClustererProxy<APIJSON::DUV_WORLD::Airport> {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;

  ClusterSelectionHolder& ClusterSelection() const { return *_clusterSelection; }

  FIELDS(AirportClustererProxy, ClusteringDriver, _clusterSelection)

 protected:
  void OnCreated() override;
  Pools GetEarthCoordinatesPools() override;  // own hubs, frozen hubs, all others
  void OnClustersComputed(ClusterList clusters) override;
  void Init() override;
  void Stop() override;

  virtual Pool FilterPool(Pool pool) { return pool; }
  // Hubs in a pool of their own never share a marker with other airports.
  virtual bool ComputeOwnedHubsSeparately() const { return false; }
  virtual bool ComputeFrozenHubsSeparately() const { return false; }

 private:
  void SaveAirports(const Pool& airports);
  void RemoveSavedAirports(const Pool& airports);

  Pool GetDefaultAirportPool() const;
  void RemoveAirportsFromDefaultPoolAndAddToPool(Pool airports, Pool& defaultPool, Pools& pools);

  Ref<ClusterSelectionHolder> _clusterSelection;
  ClusterList _preComputedClusters;
};
