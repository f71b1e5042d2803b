#pragma once

#include "game/alliances/state/ScreenStores.h"
#include "game/ui/inputs/DataDropdowns.h"

// Where in the selected country headquarters are to be, for a new alliance or for one that moves. A region narrows the
// airports, and an airport selects its region. The first entry of each is none.

inline constexpr int NoHeadquartersHub = -1;

class HeadquartersRegionDropdownBase : public BaseDropdown<Ptr<APIJSON::DUV_WORLD::Territory>> {
 public:
  FIELDS(HeadquartersRegionDropdownBase, Component, _clusterCountryData, _selectedTerritoryData)

 protected:
  virtual const ReadOnlyProperty<int>& SelectedHub() const = 0;
  void OnCreated() override;

 private:
  using Territory = APIJSON::DUV_WORLD::Territory;

  void Fill(const Ptr<Models::Alliance::AlliancesCountryCluster>& country);
  void SelectRegionOf(int airportId);
  void OnSelected(const Ptr<Territory>& region);

  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
  Ref<AlliancesCreateSelectedTerritoryDataScriptable> _selectedTerritoryData;
  Engine::Lifetime _following;
};

class HeadquartersAirportDropdownBase : public BaseDropdown<Ptr<APIJSON::DUV_WORLD::Airport>> {
 public:
  FIELDS(HeadquartersAirportDropdownBase, Component, _clusterCountryData, _selectedTerritoryData)

 protected:
  virtual void SetHub(int airportId) = 0;
  void OnCreated() override;

 private:
  using Territory = APIJSON::DUV_WORLD::Territory;

  void FillForCountry();
  void FillForRegion(const Territory& region);
  void Fill(const Territory& territory, int keptAirportId);
  int SelectedAirportId() const;

  Ref<AlliancesClusterCountryScriptable> _clusterCountryData;
  Ref<AlliancesCreateSelectedTerritoryDataScriptable> _selectedTerritoryData;
  bool _isFilling = false;
};
