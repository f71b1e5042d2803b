/*
 * Keeps the set of selected clusters in step with the selected airports. One-airport clusters take
 * the way through the airport selection, whose changes come back and update the set; larger
 * clusters are switched here directly. Choosing a new cluster first makes room by dropping an
 * earlier one where needed.
 */
#include "game/map/markers/ClusterSelectionHolder.h"

#include "game/map/clusters/PlanisphereClusterAutoFocuser.h"

FIELDS_DEFINED(ClusterSelectionHolder, Engine::Asset, _airportSelection, _selectionParameters)
ASSET(ClusterSelectionHolder)

void ClusterSelectionHolder::OnEnabled() {
  _airportSelection->Changes() |
      Subscribe(_disposables, [this](const Ptr<Airport>& previous, const Ptr<Airport>& current) {
        SelectOrUnselectClusterFromAirport(previous, current);
      });
}

// SetAutoFocuser must have been called before.
PlanisphereClusterAutoFocuser& ClusterSelectionHolder::AutoFocuser() const { return *_autoFocuser; }
void ClusterSelectionHolder::SetAutoFocuser(PlanisphereClusterAutoFocuser& autoFocuser) { _autoFocuser = &autoFocuser; }

// Returns a copy, so the caller can unselect the cluster without holding on to an entry of the
// list.
std::optional<AirportCluster> ClusterSelectionHolder::GetClusterForAirport(const Ptr<Airport>& airport) const {
  for (const AirportCluster& cluster : _selectedClusters) {
    if (cluster.Contains(airport)) return cluster;
  }
  return std::nullopt;
}

std::vector<Ptr<ClusterSelectionHolder::Airport>> ClusterSelectionHolder::GetSelectedAirports() const {
  std::vector<Ptr<Airport>> airports;
  for (const AirportCluster& cluster : _selectedClusters) Zeduzoda::AddRange(airports, cluster);
  return airports;
}

// Clearing the selection gives a null airport, which is filtered out.
Observable<Ptr<ClusterSelectionHolder::Airport>> ClusterSelectionHolder::AirportsToSplit() const {
  return _airportSelection->Changes() | Map([](const Ptr<Airport>&, const Ptr<Airport>& current) { return current; }) |
         NotNull();
}

void ClusterSelectionHolder::SelectOrUnselect(const AirportCluster& cluster) {
  if (cluster.Size() == 0) return;
  // The set isn't touched here: it follows when the airport selection reports its change.
  if (cluster.Size() == 1) return _airportSelection->SelectOrUnselect(cluster.Get(0));
  IsSelected(cluster) ? Unselect(cluster) : Select(cluster);
}

void ClusterSelectionHolder::Select(const AirportCluster& cluster) {
  UnselectPreviousMultipleAirportClusterIfExists();
  // With two clusters left, the destination is given up before a third is added.
  if (_selectedClusters.Count() == 2) _airportSelection->SetDestination(nullptr);
  _selectedClusters.Add(cluster);
}

void ClusterSelectionHolder::UnselectPreviousMultipleAirportClusterIfExists() {
  for (const AirportCluster& cluster : _selectedClusters) {
    // Returns at once, because unselecting changes the list that the loop walks through.
    if (cluster.Size() > 1) return Unselect(cluster);
  }
}

void ClusterSelectionHolder::SelectOrUnselectClusterFromAirport(const Ptr<Airport>& previous,
                                                                const Ptr<Airport>& current) {
  if (previous) Unselect(AirportCluster(previous));
  if (!current) return;
  // An airport mustn't be in two selected clusters. If {A, B, C} is selected and B is chosen, the
  // three are unselected and {B} takes their place.
  if (const auto around = GetClusterForAirport(current)) Unselect(*around);
  Select(AirportCluster(current));
}
