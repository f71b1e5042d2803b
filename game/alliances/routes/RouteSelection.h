#pragma once

#include <utility>
#include <vector>

#include "game/map/clusters/ClusterEngineController.h"
#include "game/world/AlliancesRoutesData.h"

// What the player has picked on the map of his alliance's routes. The map and its panels share it.

using AirportAndRoutes = AlliancesRoutesData::AirportAndRoutes;
using AirportsAndRoutes = AlliancesRoutesData::AirportList;

// The model of a marker of airports, with these by their territories in the order in which they come.
struct AlliancesMainClusterData : Clusters::ClusterData {
  using TerritoryMap = std::vector<std::pair<Ptr<APIJSON::DUV_WORLD::Territory>, AirportsAndRoutes>>;

  explicit AlliancesMainClusterData(const Clusters::ClusterData& marker);

  TerritoryMap TerritoriesAndAirportsRoutesMap;
};

// The airports of the marker that was tapped: the first airport is one of them.
class AlliancesMainTerritoriesAirportsRoutesScriptable : public Engine::Asset {
 public:
  using TerritoryMap = AlliancesMainClusterData::TerritoryMap;

  const ReadOnlyProperty<TerritoryMap>& TerritoriesAndAirportsRoutesMapProperty() const { return _map; }
  // Each once, by the name of its territory.
  const ReadOnlyProperty<AirportsAndRoutes>& UniqueAirportAndRoutesProperty() const { return _unique; }
  void SetTerritoriesAndAirportsRoutesMap(TerritoryMap map);

  FIELDS(AlliancesMainTerritoriesAirportsRoutesScriptable, Engine::Asset)

 private:
  void OnEnabled() override;

  Property<TerritoryMap> _map;
  Property<AirportsAndRoutes> _unique;
  Lifetime _lifetime;
};

// Some of the airports that the first one is linked to.
class AlliancesMainRoutesOnMapSecondAirportSelectedDataScriptable : public Engine::Asset {
 public:
  using Selection = Ptr<const AirportsAndRoutes>;

  const ReadOnlyProperty<Selection>& SelectedClusterProperty() const { return _selectedClusterProperty; }
  bool IsClusterSelected() const { return static_cast<bool>(_selectedClusterProperty.Value()); }
  void SetSelectedCluster(const Selection& list) { _selectedClusterProperty.SetValue(list); }
  void Clear() { SetSelectedCluster({}); }

  FIELDS(AlliancesMainRoutesOnMapSecondAirportSelectedDataScriptable, Engine::Asset)

 private:
  void OnEnabled() override;

  Property<Selection> _selectedClusterProperty;
  Lifetime _lifetime;
};
using SecondAirportsSelection = AlliancesMainRoutesOnMapSecondAirportSelectedDataScriptable;

class AlliancesMainRoutesOnMapFirstAirportSelectedDataScriptable : public Engine::Asset {
 public:
  const ReadOnlyProperty<Ptr<AirportAndRoutes>>& SelectedAirportProperty() const { return _selectedAirportProperty; }
  bool IsAirportSelected() const { return static_cast<bool>(_selectedAirportProperty.Value()); }
  void SetSelectedAirport(const Ptr<AirportAndRoutes>& airportAndRoutes);  // the second selection goes
  void Clear() { _selectedAirportProperty.SetValue({}); }

  FIELDS(AlliancesMainRoutesOnMapFirstAirportSelectedDataScriptable, Engine::Asset, _secondAirportSelectedData)

 private:
  void OnEnabled() override;

  Ref<SecondAirportsSelection> _secondAirportSelectedData;
  Property<Ptr<AirportAndRoutes>> _selectedAirportProperty;
  Lifetime _lifetime;
};
using FirstAirportSelection = AlliancesMainRoutesOnMapFirstAirportSelectedDataScriptable;

// Empty for an airport whose territory the world lacks.
std::string TerritoryNameOf(const AirportAndRoutes& entry);
std::string FlagPathOf(const AirportAndRoutes& entry);
