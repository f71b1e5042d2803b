#pragma once

#include <functional>
#include <vector>

#include "game/map/markers/ClusterSelectionHolder.h"

// Lists the airports of the selected cluster, so that one can be picked. A mode adds its own kind to the list's layout:
//
//   <object template="map/markers/list" at="right tall"><SmallClusterListView clusterSelection="..."/></object>
class SmallClusterListView : public Component {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;

  void PopulateAndShow(const AirportCluster& cluster);
  void Hide();
  void Close();  // unselects the cluster, too

  FIELDS(SmallClusterListView, Component, _clusterSelection)

 protected:
  void OnCreated() override;
  // Those that the player flies to, then the others.
  virtual std::vector<Ptr<Airport>> OrderAirports(const AirportCluster& cluster) const;
  // Two groups, each in the order of its names.
  static std::vector<Ptr<Airport>> OrderByName(const AirportCluster& cluster,
                                               const std::function<bool(const Airport&)>& comesFirst);

  ClusterSelectionHolder& ClusterSelection() const { return *_clusterSelection; }

 private:
  Ref<ClusterSelectionHolder> _clusterSelection;
};
