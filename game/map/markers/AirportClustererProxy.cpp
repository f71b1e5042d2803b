/*
 * Splits the airports into pools for clustering and keeps the selected clusters whole across
 * results. Selected clusters are copied into _preComputedClusters, through the selection's add and
 * remove events and once more in Init. Their airports are left out of the pools, and
 * OnClustersComputed appends the saved clusters to what comes back. Stop empties the saved list,
 * so a later run depends on Init to fill it again.
 */
#include "game/map/markers/AirportClustererProxy.h"

#include <unordered_set>

#include "game/world/DUVContainer.h"

COMPONENT(AirportClustererProxy)

namespace {

using AirportPool = AirportClustererProxy::Pool;

// Compares ids, not pointers, so two objects for the same airport count as one.
void TakeOut(AirportPool& pool, const AirportPool& airports) {
  std::unordered_set<int> ids;
  for (const auto& airport : airports) ids.insert(airport->id);
  std::erase_if(pool, [&](const auto& airport) { return ids.contains(airport->id); });
}

// In the order of the world's list.
template <class F>
AirportPool GetHubs(F hubCondition) {
  // Collects the ids of the matching hubs first, then walks the airport list once. Without a
  // loaded list the result is empty.
  const auto& world = Single<DUVContainer>();
  if (!world.Airports().Value()) return {};
  std::unordered_set<int> ids;
  for (const auto& hub : world.Hubs().Value()) {
    if (hubCondition(*hub)) ids.insert(hub->a1);
  }
  AirportPool airports;
  for (const auto& airport : world.Airports().Value()->airportList) {
    if (ids.contains(airport->id)) airports.push_back(airport);
  }
  return airports;
}

// The exact opposite of the condition for frozen airports, so a hub falls into one of the two
// groups and never into both.
AirportPool GetOwnedAirports() {
  return GetHubs([](const DUVContainer::Hub& hub) {
    return !hub.IsFrozen({.beingFrozenIncluded = true, .beingUnfrozenIncluded = true});
  });
}
AirportPool GetFrozenAirports() {
  return GetHubs([](const DUVContainer::Hub& hub) {
    return hub.IsFrozen({.beingFrozenIncluded = true, .beingUnfrozenIncluded = true});
  });
}

}  // namespace

void AirportClustererProxy::OnCreated() {
  using namespace MapStateExtensions;
  PlanisphereClustererProxy::OnCreated();
  // States outside these three are dropped and change nothing. Resumed enables the clustering,
  // Paused and Stopping disable it.
  Mode().State() | Filter({MapState::Resumed, MapState::Paused, MapState::Stopping}) |
      AsBooleanWithTrueWhenStateIs({MapState::Resumed}) |
      Subscribe(Lifetime(), [this](bool enabled) { OnMapEnabledChanged(enabled); });

  const auto& selected = _clusterSelection->SelectedClusters();
  selected.ObserveAdd() |
      Subscribe(Lifetime(), [this](const auto& added) { SaveAirports(added.value.DataCoordinates()); });
  selected.ObserveRemove() |
      Subscribe(Lifetime(), [this](const auto& removed) { RemoveSavedAirports(removed.value.DataCoordinates()); });
}

void AirportClustererProxy::Init() {
  PlanisphereClustererProxy::Init();
  // The add event reports only new selections, so those made before this run are picked up here.
  for (const AirportCluster& cluster : _clusterSelection->SelectedClusters()) SaveAirports(cluster.DataCoordinates());
}

void AirportClustererProxy::Stop() {
  PlanisphereClustererProxy::Stop();
  _preComputedClusters.clear();
}

// ---------------------------------------------------------------- Selected clusters

void AirportClustererProxy::SaveAirports(const Pool& airports) {
  // The same cluster can arrive both from Init and from the add event; saved twice, it would get
  // two markers.
  if (Zeduzoda::None(_preComputedClusters, [&](const AirportCluster& saved) { return saved.Equals(airports); })) {
    _preComputedClusters.emplace_back(airports);
  }
}

void AirportClustererProxy::RemoveSavedAirports(const Pool& airports) {
  std::erase_if(_preComputedClusters, [&](const AirportCluster& saved) { return saved.Equals(airports); });
}

// What was selected while the request waited was still in its pools.
void AirportClustererProxy::OnClustersComputed(ClusterList clusters) {
  // Selected airports leave the fresh clusters before the saved ones are appended, or the saved
  // ones would be emptied as well. With B and C selected as a pair, a result of {A, B, C} and {D}
  // becomes {A}, {D} and {B, C}.
  for (const AirportCluster& saved : _preComputedClusters) {
    for (const Ptr<Airport>& airport : saved) {
      for (AirportCluster& cluster : clusters) cluster.Remove(airport);
    }
  }
  Zeduzoda::AddRange(clusters, _preComputedClusters);
  PlanisphereClustererProxy::OnClustersComputed(std::move(clusters));
}

// ---------------------------------------------------------------- Pools

AirportClustererProxy::Pools AirportClustererProxy::GetEarthCoordinatesPools() {
  Pools pools;
  Pool defaultPool = FilterPool(GetDefaultAirportPool());
  if (ComputeOwnedHubsSeparately()) RemoveAirportsFromDefaultPoolAndAddToPool(GetOwnedAirports(), defaultPool, pools);
  if (ComputeFrozenHubsSeparately()) RemoveAirportsFromDefaultPoolAndAddToPool(GetFrozenAirports(), defaultPool, pools);
  // The default pool goes last, after the hub pools have taken their airports out of it, and is
  // added even when empty.
  pools.push_back(std::move(defaultPool));
  return pools;
}

AirportClustererProxy::Pool AirportClustererProxy::GetDefaultAirportPool() const {
  const auto& world = Single<DUVContainer>();
  if (!world.Airports().Value()) return {};
  Pool pool = world.GetOnlyActiveOrOwnedAirports();
  for (const AirportCluster& saved : _preComputedClusters) TakeOut(pool, saved.DataCoordinates());
  return FilterClustersInComputingArea(pool);
}

void AirportClustererProxy::RemoveAirportsFromDefaultPoolAndAddToPool(Pool airports, Pool& defaultPool, Pools& pools) {
  // The default pool loses all these hubs, selected or not, before the selected ones leave the
  // separate pool. With hubs A and B and B selected, the new pool holds only A, and neither stays
  // among the others.
  TakeOut(defaultPool, airports);
  TakeOut(airports, _clusterSelection->GetSelectedAirports());
  if (!airports.empty()) pools.push_back(FilterPool(std::move(airports)));
}
