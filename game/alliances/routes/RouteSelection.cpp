/*
 * Holds what the route screens share: the airports grouped by territory, the first airport chosen
 * and the second selection, along with the controls that set and clear them. Observers follow the
 * properties of these stores, so the order of writes matters. Choosing a first airport clears the
 * second selection, logging out empties the stores, and a selection is also cleared when its
 * screen leaves the stack. The toggle at the end selects the reversed routes of the first airport
 * as a list of its own.
 */
#include "game/alliances/routes/RouteSelection.h"

#include <algorithm>
#include <set>

#include "game/alliances/map/Points.h"
#include "game/foundation/reactive/ModelHolder.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"
#include "game/world/DUVContainer.h"

ASSET(AlliancesMainTerritoriesAirportsRoutesScriptable)
ASSET(AlliancesMainRoutesOnMapFirstAirportSelectedDataScriptable)
ASSET(AlliancesMainRoutesOnMapSecondAirportSelectedDataScriptable)

std::string TerritoryNameOf(const AirportAndRoutes& entry) {
  // An airport may have no territory, hence the check before it is used.
  const auto territory = entry.Airport->Territory();
  return territory ? territory->Name() : "";
}

std::string FlagPathOf(const AirportAndRoutes& entry) {
  const auto territory = entry.Airport->Territory();
  return territory ? territory->FlagPath() : "";
}

// Groups the marker's airports by territory in the order in which the territories are first met.
// Airports of X, Y and X again give two groups, X with two entries and Y with one.
AlliancesMainClusterData::AlliancesMainClusterData(const Clusters::ClusterData& marker) : ClusterData(marker) {
  TerritoryMap& map = TerritoriesAndAirportsRoutesMap;
  for (const auto& entry : AlliancesMapPoints::Of<AirportAndRoutes>(Cluster)) {
    const auto territory = Single<DUVContainer>().GetTerritoryWithId(entry->Airport->TerritoryId());
    const auto known = std::ranges::find(map, territory, &TerritoryMap::value_type::first);
    (known != map.end() ? *known : map.emplace_back(territory, AirportsAndRoutes())).second.push_back(entry);
  }
}

// ---------------------------------------------------------------- The stores

void AlliancesMainTerritoriesAirportsRoutesScriptable::OnEnabled() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { SetTerritoriesAndAirportsRoutesMap({}); });
}

// Flattens the groups into one list as well. An airport found under two territories is kept once,
// from the first of them.
void AlliancesMainTerritoriesAirportsRoutesScriptable::SetTerritoriesAndAirportsRoutesMap(TerritoryMap map) {
  AirportsAndRoutes unique;
  std::set<int> met;
  for (const auto& [territory, entries] : map) {
    for (const auto& entry : entries) {
      if (met.insert(entry->Airport->id).second) unique.push_back(entry);
    }
  }
  // Sorted by territory name in the order of the user's language. Being stable, the sort leaves
  // airports of one territory as the groups had them.
  std::ranges::stable_sort(unique, TextOrder(LocalizationHelper::GetUserLanguagePreference()),
                           [](const auto& entry) { return TerritoryNameOf(*entry); });
  // The move empties map, so this has to stay below the loop that reads it.
  _map.ForceSet(std::move(map));
  _unique.ForceSet(std::move(unique));
}

void SecondAirportsSelection::OnEnabled() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { Clear(); });
}

void FirstAirportSelection::OnEnabled() {
  Connection::OnLogout() | Subscribe(_lifetime, [this] { Clear(); });
}

void FirstAirportSelection::SetSelectedAirport(const Ptr<AirportAndRoutes>& airportAndRoutes) {
  // Cleared first, so that no observer sees the new airport together with the list of the former
  // one.
  _secondAirportSelectedData->Clear();
  _selectedAirportProperty.SetValue(airportAndRoutes);
}

// ---------------------------------------------------------------- Who sets and clears them

namespace {

class AlliancesMainFirstAirportChoiceButton : public BaseButton {
  Ref<FirstAirportSelection> _firstAirportSelectedData;
  Ref<ScreenElement> _routesFirstAirports;
  FIELDS(AlliancesMainFirstAirportChoiceButton, BaseButton, _firstAirportSelectedData, _routesFirstAirports)

  void OnClick() override {
    // Read before the screen closes and selected after it. The other way round, anything that
    // clears the selection on closing would wipe the new choice.
    const auto entry = GetModelHolder(this).Cast<AirportAndRoutes>().Model();
    _routesFirstAirports->Close();
    _firstAirportSelectedData->SetSelectedAirport(entry);
  }
};
COMPONENT(AlliancesMainFirstAirportChoiceButton)

// A selection lasts no longer than its screen, however that goes.
template <class Selection>
class SelectionReset : public Component {
 public:
  FIELDS(SelectionReset, Component, _selectedData, _routeOnMapScreen)

 private:
  void OnCreated() override {
    _routeOnMapScreen->IsInStack().Changes() | WhereFalse() | Subscribe(Lifetime(), [this] { _selectedData->Clear(); });
  }
  // Covers a screen that is destroyed without first leaving the stack.
  void OnDestroyed() override { _selectedData->Clear(); }

  Ref<Selection> _selectedData;
  Ref<ScreenElement> _routeOnMapScreen;
};
class AlliancesMainRoutesOnMapFirstAirportResetData : public SelectionReset<FirstAirportSelection> {};
COMPONENT(AlliancesMainRoutesOnMapFirstAirportResetData)
class AlliancesMainRoutesOnMapSecondAirportResetData : public SelectionReset<SecondAirportsSelection> {};
COMPONENT(AlliancesMainRoutesOnMapSecondAirportResetData)

// On while the panel lists all that the first airport is linked to.
class AlliancesMainRoutesOnMapShowAllRoutesToggle : public BaseToggle {
  Ref<FirstAirportSelection> _firstAirportSelectedData;
  Ref<SecondAirportsSelection> _secondAirportSelectedData;
  Ref<ScreenElement> _screenElement;
  Ref<ScreenElement> _fullscreenRoutesMapElement;
  FIELDS(AlliancesMainRoutesOnMapShowAllRoutesToggle, BaseToggle, _firstAirportSelectedData, _secondAirportSelectedData,
         _screenElement, _fullscreenRoutesMapElement)

  void OnCreated() override {
    BaseToggle::OnCreated();
    // The reversed list is made once for each airport selected and kept, because the toggle later
    // tells its own selection from others by comparing with _data.
    _firstAirportSelectedData->SelectedAirportProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AirportAndRoutes>& first) {
          _data = Make<const AirportsAndRoutes>(first->Reversed());
        });
    const auto switchOff = [this] { SetOn(false, true); };
    // Another list, such as that of a tapped marker, turns the toggle off; its own list is
    // filtered out, or switching on would at once switch off again.
    _secondAirportSelectedData->SelectedClusterProperty() | NotNull() |
        Where([this](const SecondAirportsSelection::Selection& list) { return list != _data; }) |
        Subscribe(Lifetime(), switchOff);
    Merge(_fullscreenRoutesMapElement->IsInStack().Changes(), _screenElement->IsInStack().Changes()) | WhereFalse() |
        Subscribe(Lifetime(), switchOff);
  }

  // Switching off closes the panel only while the toggle's own list is still selected. If another
  // list has replaced it, the panel stays open to show that one.
  void OnValueChanged(bool isOn) override {
    if (isOn) {
      _screenElement->Open(ScreenLayer::LeftPanel);
      _secondAirportSelectedData->SetSelectedCluster(_data);
    } else if (_secondAirportSelectedData->SelectedClusterProperty().Value() == _data) {
      _screenElement->Close();
    }
  }

  SecondAirportsSelection::Selection _data;
};
COMPONENT(AlliancesMainRoutesOnMapShowAllRoutesToggle)

}  // namespace
