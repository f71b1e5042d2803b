/*
 * Fills a region and an airport drop-down for the selected country and keeps the two in step. A
 * chosen region is published in the selected-territory store, where the airport list picks it up
 * and refills itself; a chosen airport goes to SetHub, and the region list follows the hub through
 * SelectedHub. Since a new region normally resets the airport to none, a region that changes
 * because of an airport must raise NeedToBackupTheCurrentHub first. The refill then keeps that
 * airport and lowers the flag.
 */
#include "game/alliances/create/HeadquartersDropdowns.h"

#include <algorithm>
#include <utility>

#include "game/alliances/map/Points.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/world/DUVContainer.h"

namespace {

// -1: it isn't there.
template <class T>
int IndexOfId(const std::vector<Ptr<T>>& entries, int id) {
  // Entries may be null, since the lists start with an empty one for none. In a list of none, 7
  // and 9, id 9 is at index 2 and id 4 gives -1.
  const auto found = std::ranges::find_if(entries, [id](const Ptr<T>& entry) { return entry && entry->id == id; });
  return found == entries.end() ? -1 : static_cast<int>(found - entries.begin());
}

// A territory with children yields their airports, one level down, and not those listed under its
// own id.
DUVContainer::List<DUVContainer::Airport> AirportsByCodeIn(const DUVContainer::Territory& territory) {
  const DUVContainer& world = Single<DUVContainer>();
  DUVContainer::List<DUVContainer::Airport> airports;
  if (!territory.HaveChildren()) airports = world.GetAirportsWithTerritoryId(territory.id);
  for (const auto& region : territory.Children()) {
    std::ranges::copy(world.GetAirportsWithTerritoryId(region->id), std::back_inserter(airports));
  }
  std::ranges::stable_sort(airports, {}, [](const auto& airport) -> const std::string& { return airport->IATA(); });
  return airports;
}

}  // namespace

// ---------------------------------------------------------------- The region

void HeadquartersRegionDropdownBase::OnCreated() {
  BaseDropdown::OnCreated();
  _clusterCountryData->CountryCluster() |
      Subscribe(Lifetime(), [this](const Ptr<AlliancesMapPoints::Country>& country) { Fill(country); });
  // A hub reset to none is ignored, so clearing the airport leaves the region as it is.
  SelectedHub().Changes() | Where([](int id) { return id != NoHeadquartersHub; }) |
      Subscribe(Lifetime(), [this](int id) { SelectRegionOf(id); });
  SelectedItemObservable() | Subscribe(Lifetime(), [this](const Ptr<Territory>& region) { OnSelected(region); });
}

void HeadquartersRegionDropdownBase::Fill(const Ptr<AlliancesMapPoints::Country>& country) {
  _following.Clear();
  if (!country) return;
  ClearOptions();
  // An undivided country leaves the list empty, which SelectRegionOf takes as a sign that there is
  // no region to select.
  if (!AlliancesMapPoints::IsDivided(*country)) return;
  auto regions = Single<DUVContainer>().GetChildrenTerritoriesWithId(country->TerritoryId);
  std::ranges::stable_sort(regions, TextOrder(LocalizationHelper::GetUserLanguagePreference()),
                           [](const Ptr<Territory>& region) -> const std::string& { return region->Name(); });
  // Added after sorting, because the sort reads the name of each entry and this one is null.
  regions.emplace(regions.begin());
  AddOptions(regions, [](const Ptr<Territory>& region) {
    return region ? region->Name() : Translation("Alliances/Create/TerritoriesChoice");
  });
}

void HeadquartersRegionDropdownBase::SelectRegionOf(int airportId) {
  if (DataDropdown().empty()) return;
  // Lowered before the early return below: if the region stays the same no refill follows, and a
  // flag left raised would keep the airport at some later change of region.
  _selectedTerritoryData->NeedToBackupTheCurrentHub = false;
  const Ptr<Territory> region = Single<DUVContainer>().GetCountryContainedAirportWithId(airportId);
  if (!region || Same(region, GetDataFromCurrentId())) return;
  // Must precede SetValue, whose change leads through OnSelected to the refill that reads the
  // flag.
  _selectedTerritoryData->NeedToBackupTheCurrentHub = true;
  Dropdown().SetValue(IndexOfId(DataDropdown(), region->id));
}

void HeadquartersRegionDropdownBase::OnSelected(const Ptr<Territory>& region) {
  using AlliancesMapPoints::Countries;
  // Ends the lookup for the previous region, so that its late result can't replace the new choice.
  _following.Clear();
  const auto& country = _clusterCountryData->CountryCluster().Value();
  if (region) {
    // The store drops its region when the same country is selected once more.
    const auto dropped = _clusterCountryData->RegionCountryCluster() | LastOfFrame();
    CombineLatest(AlliancesMapPoints::FollowCountries(), dropped) |
        SubscribeWithDefaultErrorAndRetryPopup(_following, [this, region](const Countries& all, const auto&) {
          _clusterCountryData->SelectRegion(AlliancesMapPoints::Find(all, region->id));
        });
  } else if (country && AlliancesMapPoints::IsDivided(*country)) {
    _clusterCountryData->ClearRegion();
  }
  // Comes last, as it makes the airport list refill.
  _selectedTerritoryData->SetSelectedTerritory(region);
}

// ---------------------------------------------------------------- The airport

void HeadquartersAirportDropdownBase::OnCreated() {
  BaseDropdown::OnCreated();
  _clusterCountryData->CountryCluster() | Subscribe(Lifetime(), [this] { FillForCountry(); });
  // While Fill swaps the options, passing values are held back; Fill reports the final airport
  // itself, once.
  Dropdown().Value() | Where([this] { return !_isFilling; }) |
      Subscribe(Lifetime(), [this] { SetHub(SelectedAirportId()); });
  _selectedTerritoryData->SelectedTerritoryProperty().Changes() |
      Subscribe(Lifetime(),
                [this](const Ptr<Territory>& region) { region ? FillForRegion(*region) : FillForCountry(); });
}

void HeadquartersAirportDropdownBase::FillForCountry() {
  const auto& country = _clusterCountryData->CountryCluster().Value();
  const auto territory = country ? Single<DUVContainer>().GetTerritoryWithId(country->TerritoryId) : nullptr;
  if (territory) Fill(*territory, NoHeadquartersHub);
}

void HeadquartersAirportDropdownBase::FillForRegion(const Territory& region) {
  // Read and lowered in one go, so the flag counts for a single refill.
  const bool keeps = std::exchange(_selectedTerritoryData->NeedToBackupTheCurrentHub, false);
  // The current airport is read before Fill replaces the options it is looked up in.
  Fill(region, keeps ? SelectedAirportId() : NoHeadquartersHub);
}

void HeadquartersAirportDropdownBase::Fill(const Territory& territory, int keptAirportId) {
  auto airports = AirportsByCodeIn(territory);
  airports.emplace(airports.begin());
  _isFilling = true;
  ClearAndAddOptions(airports, [](const Ptr<DUVContainer::Airport>& airport) {
    return airport ? airport->IATA() + " - " + airport->Name() : Translation("Alliances/Create/HubsChoice");
  });
  // An airport that isn't in the new list gives -1, which becomes 0, the entry for none.
  Dropdown().SetValue(std::max(IndexOfId(airports, keptAirportId), 0));
  _isFilling = false;
  SetHub(SelectedAirportId());
}

int HeadquartersAirportDropdownBase::SelectedAirportId() const {
  const auto airport = GetDataFromCurrentId();
  return airport ? airport->id : NoHeadquartersHub;
}
