// The founder types a part of a country's name; the map shows what matches, and flies to the one that he picks.
#include <algorithm>

#include "game/alliances/map/Panels.h"
#include "game/alliances/map/Points.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/pickers/AutoCompleteList.h"

namespace {

using AlliancesMapPoints::Country;
using CountrySuggestion = LocalizedDataOf<Ptr<Country>>;
using CountrySuggestions = std::vector<CountrySuggestion>;

// The element carries its data untyped. The pointer form of any_cast gives null for another type
// instead of throwing. A country is returned only if it has a territory, so callers need to check
// nothing but the result.
Ptr<Country> SuggestedCountry(const AutoCompleteElement& element) {
  const auto* suggestion = std::any_cast<CountrySuggestion>(&element.Data);
  return suggestion && suggestion->Data && suggestion->Data->Territory ? suggestion->Data : nullptr;
}

// Joins the text field to the map. Each search puts its matches into _matchingCountries, from
// which the filter at the end makes the markers. A pick flies to a marker that stands alone, or
// first narrows the map until the country has one. What waits for the map hangs on _flight, so
// that clearing it calls off the pending steps.
class AllianceAutoCompleteCountriesDataHandler : public AutoCompleteInputDataHandler<CountrySuggestion> {
  using ClusterList = std::vector<Clusters::ClusterPoint>;

  Ref<AlliancesAutoCompleteMatchingCountries> _matchingCountries;
  Ref<AlliancesClusterCountryScriptable> _clusterCountry;
  Ref<ClustererParameters> _parameters;
  Ref<ObjectHolderScriptable> _planisphereRoot;
  Ref<ObjectHolderScriptable> _clusterRoot;
  Ref<AnimationParametersAssetVariable> _zoomOutAnimation;
  Ref<ScreenElement> _targetScreen;
  FIELDS(AllianceAutoCompleteCountriesDataHandler, AutoCompleteInputDataHandler<CountrySuggestion>, _matchingCountries,
         _clusterCountry, _parameters, _planisphereRoot, _clusterRoot, _zoomOutAnimation, _targetScreen)

  void OnCreated() override {
    AutoCompleteInputDataHandler::OnCreated();
    EventHolder().OnElementSelected() |
        Subscribe(Lifetime(), [this](const AutoCompleteElement& element) { Pick(SuggestedCountry(element)); });
  }
  // The next search begins with the whole world.
  void OnDisabled() override {
    // Without this, an arrival after the screen has been left could still select a country and
    // open a panel.
    _flight.Clear();
    Input().SetText("", false);
  }

  CountrySuggestions SelectItemsFromInput(const std::string& input) const override {
    // Works on a copy, so the full list remains for the next search. Though const, the method also
    // publishes the matches to the map, and Pick calls it for that effect alone.
    CountrySuggestions matches = PotentialElementsList();
    std::erase_if(matches, [&](const auto& one) { return !Zeduzoda::CaseInsensitiveContains(one.Text, input); });
    return ShownOnMap(std::move(matches));
  }

  void OnInputEmpty() override {
    // Drops an unfinished pick first. The full set of countries returns only when the map has
    // zoomed out.
    _flight.Clear();
    ZoomOut(_zoomOutAnimation->Value(), _zoomOutAnimation->Value()) |
        Subscribe(_flight, [this] { ShownOnMap(PotentialElementsList()); });
  }

  // By their names.
  CountrySuggestions ShownOnMap(CountrySuggestions suggestions) const {
    // Compares by the rules of the player's language; equal names keep the order in which they
    // came.
    std::ranges::stable_sort(suggestions, TextOrder(LocalizationHelper::GetUserLanguagePreference()),
                             &CountrySuggestion::Text);
    AlliancesAutoCompleteMatchingCountries::Territories territories;
    // Each suggestion must have a territory here. Offer sees to that by leaving out countries
    // without one.
    for (const CountrySuggestion& suggestion : suggestions) territories.push_back(suggestion.Data->Territory);
    _matchingCountries->SetMatchingCountries(std::move(territories));
    return suggestions;
  }

  // One that shares its marker gets its own once the map shows only those of its name.
  void Pick(const Ptr<Country>& country) {
    _flight.Clear();
    _targetScreen->Close();
    // The list is closed even if the element held no country; there is just nothing to fly to.
    if (!country) return;
    // The short way: the country already has a marker of its own, and the map needn't be narrowed.
    if (FocusIfAlone(country, Controller().ClustersProperty().Value())) return;

    const BigClusterParameters& big = _parameters->BigClusterParameters;
    ZoomOut(big.DragAnimation, big.ZoomAnimation) | SwitchMap([this, country] {
      // Searches for the full name, which can still leave several countries: "Niger" is also
      // contained in "Nigeria".
      SelectItemsFromInput(country->Territory->Name());
      // Waits for the next change, since the present clusters still describe the map before the
      // search. Empty lists on the way are passed over.
      return Controller().ClustersProperty().Changes() | Where([](const ClusterList& list) { return !list.empty(); }) |
             First();
    }) | Subscribe(_flight, [this, country](const ClusterList& clusters) {
      // Selected before the second attempt, so that the choice holds even if the country still
      // shares its marker and FocusIfAlone does nothing.
      _clusterCountry->SelectCountry(country);
      FocusIfAlone(country, clusters);
    });
  }

  // True means that a flight has begun, not that it has arrived.
  bool FocusIfAlone(const Ptr<Country>& country, const ClusterList& clusters) {
    const auto marker = std::ranges::find_if(clusters, [&](const Clusters::ClusterPoint& cluster) {
      return static_cast<bool>(
          AlliancesMapPoints::Find(AlliancesMapPoints::Of<Country>(cluster), country->TerritoryId));
    });
    // Only with a size of 1 is the centroid the country's own position; the centre of a larger
    // cluster lies among its members.
    if (marker == clusters.end() || marker->Size() != 1) return false;

    const BigClusterParameters& big = _parameters->BigClusterParameters;
    // Replays the arrival, so that it isn't lost if the focuser calls back before the subscription
    // below exists.
    const ReplaySubject<Unit> arrived;
    Focuser().FocusOnWorldCoordinate(marker->GetCentroid(), AlliancesMapPoints::CountryView, big.DragAnimation,
                                     big.ZoomAnimation, [arrived](bool) { arrived.Next(); });
    // The panel changes only on arrival. Clearing _flight calls off these steps, not the movement
    // of the map itself.
    arrived | Subscribe(_flight, [this, country] {
      _clusterCountry->SelectCountry(country);
      AlliancesPanels::Replace(*_targetScreen);
    });
    return true;
  }

  Observable<Unit> ZoomOut(const AnimationParameters& drag, const AnimationParameters& zoom) const {
    const ReplaySubject<Unit> arrived;
    // The bool of the callback is ignored: a call counts as arrival whatever it says.
    Focuser().ZoomOutOnWorld(drag, zoom, [arrived](bool) { arrived.Next(); });
    return arrived;
  }

  // The planisphere's object must be in its holder, so this can be used only while the map exists.
  PlanisphereAutoFocuser& Focuser() const {
    return _planisphereRoot->SceneObject().Value()->Require<PlanisphereAutoFocuser>();
  }
  Clusters::ClusterEngineController& Controller() const {
    return _clusterRoot->SceneObject().Value()->Require<Clusters::ClusterEngineController>();
  }

  Engine::Lifetime _flight;  // what waits for the map
};
COMPONENT(AllianceAutoCompleteCountriesDataHandler)

class AlliancesCountryAutoCompleteItemsView : public Component {
  Ref<Clusters::ClusterListsData> _data;
  Ref<AutoCompleteListAdapter> _adapter;
  Ref<AllianceAutoCompleteCountriesDataHandler> _handler;
  FIELDS(AlliancesCountryAutoCompleteItemsView, Component, _data, _adapter, _handler)

  void OnStart() override {
    // Empty lists are passed over, so the suggestions stay until there are others to replace them.
    // The debounce gathers changes that follow closely on one another.
    _data->ModelList() | Map(&AlliancesMapPoints::Of<Country, Clusters::Points>) |
        Where([](const AlliancesMapPoints::Countries& countries) { return !countries.empty(); }) | Debounce(Frames(1)) |
        Subscribe(Lifetime(), [this](const AlliancesMapPoints::Countries& countries) { Offer(countries); });
  }

  void Offer(const AlliancesMapPoints::Countries& countries) const {
    CountrySuggestions suggestions;
    std::vector<AutoCompleteElement> elements;
    for (const Ptr<Country>& country : countries) {
      // A region has no marker that the map could fly to.
      if (!country->Territory || country->Territory->HaveParents()) continue;
      suggestions.push_back({country->Territory->Name(), country});
      // The whole suggestion goes in as untyped data. SuggestedCountry unpacks exactly this type,
      // so the two must change together.
      elements.push_back({country->Territory->Name(), suggestions.back()});
    }
    _adapter->SetItems(std::move(elements));
    _handler->SetListOfPotentialElements(std::move(suggestions));
  }
};
COMPONENT(AlliancesCountryAutoCompleteItemsView)

class AlliancesAutoCompleteCountryViewHolder : public AutoCompleteListElementViewHolder {
  Ref<Engine::RawImage> _flag;
  FIELDS(AlliancesAutoCompleteCountryViewHolder, AutoCompleteListElementViewHolder, _flag)

  void BindData(const AnyModel& data) override {
    AutoCompleteListElementViewHolder::BindData(data);
    const Ptr<Country> country = Data() ? SuggestedCountry(*Data()) : nullptr;
    // Called without a country as well, with an empty path, so that a row used again isn't left
    // with the flag of its former country.
    AlliancesPanels::ShowFlagInRow(*_flag, country ? country->Territory->FlagPath() : "");
  }
};
COMPONENT(AlliancesAutoCompleteCountryViewHolder)

class AllianceCreateClearInputButton : public BaseButton {
  Ref<AutoCompleteInputDataHandlerBase> _input;
  FIELDS(AllianceCreateClearInputButton, BaseButton, _input)

  void OnClick() override { _input->ClearInput(); }
};
COMPONENT(AllianceCreateClearInputButton)

class AlliancesCountryClusterFilter : public Component {
  Ref<Clusters::ClusterListsData> _data;
  Ref<AlliancesAutoCompleteMatchingCountries> _matchingCountries;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesCountryClusterFilter, Component, _data, _matchingCountries, _screenElement)

  void OnCreated() override {
    AlliancesMapPoints::ShowWhileVisible(Lifetime(), *_data, *_screenElement);
    _matchingCountries->MatchingCountries().Changes() |
        Subscribe(Lifetime(), [this](const AlliancesAutoCompleteMatchingCountries::Territories& territories) {
          Clusters::Points points;
          // These are new Country objects and not the suggested ones, which is why FocusIfAlone
          // looks for a TerritoryId and doesn't compare pointers.
          for (const auto& territory : territories) points.push_back(Make<Country>(territory));
          // Set even when nothing matches; the map then gets an empty list in place of the former
          // markers.
          _data->SetViewList(std::move(points));
        });
  }
};
COMPONENT(AlliancesCountryClusterFilter)

}  // namespace
