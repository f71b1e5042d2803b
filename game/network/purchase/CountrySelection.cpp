/*
 * Lets the player pick a country of one continent, shown in either a horizontal or a vertical
 * list. Initialize gathers the countries and chooses the display mode, which starts a routine that
 * fills the matching grid over several frames. A click announces the choice and records it in
 * DataFlowManager, from where the next screen reads it. The popup passes its parameters to the
 * selection and opens the list of offers once a country is chosen. A change of mode must stop the
 * running routine first, because both modes share the elements and the loader.
 */
#include "game/network/purchase/CountrySelection.h"

#include <algorithm>

#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/popups/Footer.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"

COMPONENT(LineCreationCountryElement)
COMPONENT(CountrySelection)

namespace {

constexpr const char* DisplayPreference = "CountrySelection";

// None of a continent that nobody knows.
std::vector<Ptr<APIJSON::DUV_WORLD::Territory>> CountriesOf(const std::string& continentCode) {
  const auto world = Single<DUVContainer>().Airports().Value();
  // Without the world data there is nothing to choose from, and the list stays empty.
  if (!world) return {};
  const auto& continents = world->continentList;
  const auto continent =
      std::find_if(continents.begin(), continents.end(), [&](const auto& one) { return one->Slug() == continentCode; });
  if (continent == continents.end()) return {};

  // A copy, so that erasing and sorting leave the shared world data as it is.
  auto countries = world->countryList;
  // The caller names the continent by its slug, but countries refer to it by id, hence the search
  // above.
  std::erase_if(countries, [&](const auto& country) { return country->ContinentId() != (*continent)->id; });
  std::stable_sort(countries.begin(), countries.end(),
                   [order = TextOrder(LocalizationHelper::GetUserLanguagePreference())](const auto& a, const auto& b) {
                     return order(a->Name(), b->Name());
                   });
  return countries;
}

// Passes the chosen continent to the IContinentSelection above it in the object tree, so the map
// needs no reference to the screen.
class ContinentMap : public Component {
  FIELDS(ContinentMap, Component)
  OPERATIONS(ContinentMap, Choose)

  void Choose(std::string continent) { Object()->RequireUpward<IContinentSelection>().GoToCountrySelection(continent); }
};
COMPONENT(ContinentMap)

}  // namespace

void LineCreationCountryElement::Init(const APIJSON::DUV_WORLD::Territory& territory) {
  ImageStorageExtensions::DisplayImageFromUrl(territory.FlagPath(), *_flag);
  if (_name) _name->SetText(territory.Name());
}

void CountrySelection::Initialize(const Ptr<Hub>& hub, const std::string& continent,
                                  const Ptr<SimpleAircraftProfile>& aircraft) {
  _hub = hub;
  _countries = CountriesOf(continent);
  _aircraft = aircraft;
  Subscribe();
  // Comes last because it starts creating the elements, which reads _countries.
  OnCountryFinished();
}

void CountrySelection::SelectCountry(const Ptr<Territory>& territory) const {
  // Announced before the choice is recorded below, so a listener that reads DataFlowManager has to
  // wait, as CountrySelectionPopup does with LastOfFrame.
  CountrySelected({{"hub", _hub}, {"country", territory}, {"aircraft", _aircraft}});
  auto& selection = Single<DataFlowManager>();
  selection.CountrySelectionTerritory = territory;
  // -1 stands for no reference aircraft and overwrites one left from an earlier choice. Without a
  // hub, by contrast, the recorded hub id is left alone.
  selection.ReferenceAircraftModelId = _aircraft ? _aircraft->ModelId() : -1;
  if (_hub) selection.SelectedHubId = _hub->id;
}

// ---------------------------------------------------------------- Cards or lines

void CountrySelection::Subscribe() {
  _displaySwitch.Set(
      FooterSwitchDisplayButton::OnDisplayChanged().Add([this](bool horizontal) { OnDisplayModeChanged(horizontal); }));
}

void CountrySelection::OnCountryFinished() {
  // The tutorial gets the horizontal list whatever preference is stored.
  if (Single<API_CV_Info>().IsInTuto) return OnDisplayModeChanged(true);
  const ListDisplayMode preference = SettingsPlayerPrefs::GetPopupDisplayPreference(DisplayPreference);
  OnDisplayModeChanged(preference == ListDisplayMode::Horizontal);
  if (auto* displaySwitch = Footer::Find<FooterSwitchDisplayButton>()) {
    displaySwitch->ForceState(preference == ListDisplayMode::Vertical);
  }
}

void CountrySelection::OnDisplayModeChanged(bool horizontal) {
  // A routine still running would go on adding elements to the grid that is about to be hidden and
  // to _elements.
  StopCreation();
  const auto mode = horizontal ? ListDisplayMode::Horizontal : ListDisplayMode::Vertical;
  ListData& shown = ListOf(mode);
  ListData& hidden = horizontal ? _vertical : _horizontal;
  shown.Grid.ScrollView().Object()->SetActive(true);
  hidden.Grid.ScrollView().Object()->SetActive(false);
  // Only the visible grid keeps elements, so switching back builds them anew.
  hidden.Grid.Clear();
  _creation = Start(CreateItems(shown));
  SettingsPlayerPrefs::SavePopupDisplayPreference(DisplayPreference, mode);
}

void CountrySelection::StopCreation() {
  _creation.Stop();
  // A routine stopped halfway doesn't reach its own Close, so the loader is closed here. The
  // references in _elements go too, before the grids are cleared.
  _loaderScreen.CloseAll();
  _elements.clear();
}

// One a frame, so that a long list doesn't hold up the loader. They are seen once all of them have their place.
Routine CountrySelection::CreateItems(ListData& list) {
  _loaderScreen.Open();
  list.Grid.Clear();
  for (const Ptr<Territory>& country : _countries) {
    auto* element = list.Grid.AddSceneObject<LineCreationCountryElement>(*list.ItemPrefab);
    element->Init(*country);
    // The country is captured by value because the loop variable is gone by the time of a click.
    // The subscription is bound to the element's lifetime and ends with it.
    element->Button().Clicked().Add(element->Lifetime(), [this, country] { SelectCountry(country); });
    _elements.emplace_back(element);
    co_await Frames(1);
  }
  for (const Ref<LineCreationCountryElement>& element : _elements) element->EndLoading();
  _loaderScreen.Close();
  co_await Frames(1);
  list.Grid.ResetPosition();
}

// ---------------------------------------------------------------- Its popup

void CountrySelectionPopup::OnCreated() {
  CVPopupStandard::OnCreated();
  // The list asks which country it is, so the choice must have been recorded.
  _countrySelection->OnCountrySelected().Calls() | LastOfFrame() | Engine::Subscribe(Lifetime(), [this] {
    VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(*_offerList, this);
  });
}

void CountrySelectionPopup::InitWithParams(const Parameters& hash) {
  CVPopupStandard::InitWithParams(hash);
  // The continent is required, while the hub and the aircraft may be left out and are then null,
  // which SelectCountry allows for.
  _countrySelection->Initialize(hash.GetOr("hub", Ptr<CountrySelection::Hub>()), hash.Get<std::string>("continent"),
                                hash.GetOr("aircraft", Ptr<CountrySelection::SimpleAircraftProfile>()));
}

void CountrySelectionPopup::StartAfterReset() {
  CVPopupStandard::StartAfterReset();
  _countrySelection->StartAfterReset();
}

void CountrySelectionPopup::Clean() {
  CVPopupStandard::Clean();
  if (_countrySelection) _countrySelection->Unsubscribe();
}
