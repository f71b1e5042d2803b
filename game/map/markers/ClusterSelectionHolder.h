#pragma once

#include <optional>
#include <vector>

#include "game/map/clusters/Cluster.h"
#include "game/map/routes/AirportSelection.h"

class PlanisphereClusterAutoFocuser;

// The clusters that the player has picked in one mode: one for the origin, one for the destination, and at most one of
// several airports, whose list is open. Never more than two.
class ClusterSelectionHolder : public Engine::Asset {
 public:
  using Airport = APIJSON::DUV_WORLD::Airport;

  AirportSelectionHolder& AirportSelection() const { return *_airportSelection; }
  const Ref<AirportSelectionParameters>& SelectionParameters() const { return _selectionParameters; }
  PlanisphereClusterAutoFocuser& AutoFocuser() const;  // that of the mode's markers
  void SetAutoFocuser(PlanisphereClusterAutoFocuser& autoFocuser);

  const ReadOnlyCollection<AirportCluster>& SelectedClusters() const { return _selectedClusters; }
  bool IsSelected(const AirportCluster& cluster) const { return _selectedClusters.Contains(cluster); }
  std::optional<AirportCluster> GetClusterForAirport(const Ptr<Airport>& airport) const;
  std::vector<Ptr<Airport>> GetSelectedAirports() const;
  // Each airport that becomes the origin or the destination. Its own cluster is selected by then.
  Observable<Ptr<Airport>> AirportsToSplit() const;

  void SelectOrUnselect(const AirportCluster& cluster);  // a tap on its marker
  void Select(const AirportCluster& cluster);
  void Unselect(const AirportCluster& cluster) { _selectedClusters.Remove(cluster); }
  void UnselectPreviousMultipleAirportClusterIfExists();

  FIELDS_DECLARED(ClusterSelectionHolder)

 protected:
  void OnEnabled() override;

 private:
  void SelectOrUnselectClusterFromAirport(const Ptr<Airport>& previous, const Ptr<Airport>& current);

  Ref<AirportSelectionHolder> _airportSelection;
  Ref<AirportSelectionParameters> _selectionParameters;
  Ref<PlanisphereClusterAutoFocuser> _autoFocuser;
  Collection<AirportCluster> _selectedClusters;
  Lifetime _disposables;
};
