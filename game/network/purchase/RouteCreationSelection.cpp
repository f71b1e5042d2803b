// Where a new route shall go: from which hub, to which continent, to which country.
#include "game/foundation/text/Wording.h"
#include "game/network/purchase/CountrySelection.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"

namespace {

// One row of the hub list. The popup below copies it from a template, fills it once through Init,
// and a press on it carries its hub on to the choice of continent.
class LineCreationHubElement : public Component {
 public:
  int HubId() const { return _hub->id; }

  void Init(const Ptr<DUVContainer::Hub>& hub) {
    _hub = hub;
    // The airport is dereferenced below without a check, so a hub whose airport can't be found has
    // to get the unknown one here.
    const auto airport = OrUnknown(hub->Airport());
    // The city is added only where there is one: "CDG - Paris" with it, plain "CDG" without, so
    // that no dash is left hanging.
    _name->SetText(airport->IATA() + (airport->City().empty() ? "" : " - " + airport->City()));
    _airportName->SetText(airport->Name());
    _category->SetText(WriteNumber(airport->Category()));
    Object()->Require<HubAndLineCategoryTextureAdapter>().SetCategoryTexture(airport->Category());
    ShowFlagOf(*airport, *_flag);
    _taxes->SetText(Wording::Dollars(airport->Tax()));
    _kilometres->SetText(Wording::Count(hub->Distance()));
    _map->Init(*airport);
    _demand->Init(hub->Demand());
    _subsidiaryDisplay->Init(hub->Status());
  }

  // No aircraft is sent along from here, which the continent popup allows for.
  void GoToContinentSelection() { PopupOpener::HashOpenLineCreationContinentSelection({{"hub", _hub}}); }

  FIELDS(LineCreationHubElement, Component, _name, _airportName, _category, _flag, _taxes, _kilometres, _map, _demand,
         _subsidiaryDisplay)
  OPERATIONS(LineCreationHubElement, GoToContinentSelection)

 private:
  Ref<Engine::Label> _name;
  Ref<Engine::Label> _airportName;
  Ref<Engine::Label> _category;
  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _taxes;
  Ref<Engine::Label> _kilometres;
  Ref<NightMapFocus> _map;
  Ref<HubDemandView> _demand;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  Ptr<DUVContainer::Hub> _hub;
};
COMPONENT(LineCreationHubElement)

class LineCreationHubSelection : public CVPopupStandard {
  Helper::Grid _grid;
  Ref<Engine::Object> _hubTemplate;
  Ref<Engine::Object> _noHub;
  FIELDS(LineCreationHubSelection, CVPopupStandard, _grid, _hubTemplate, _noHub)
  OPERATIONS(LineCreationHubSelection, GoToHubPurchase)

  void Init() override {
    CVPopupStandard::Init();
    LoadHubs(Single<DUVContainer>().Hubs().Value());
  }

  void LoadHubs(const DUVContainer::List<DUVContainer::Hub>& hubs) {
    // Without this a second load would append its rows to those of the first.
    _grid.Clear();
    for (const auto& hub : hubs) {
      // Only hubs in normal operation can start a route; one that is still being unfrozen, for
      // instance, gets no row.
      if (hub->Status() != APIJSON::DUV_HUBS::HubStatus::Normal) continue;
      _grid.AddSceneObject(*_hubTemplate)->Require<LineCreationHubElement>().Init(hub);
    }
    // Asked of the grid after the loop and not of the list: a company whose hubs were all skipped
    // above sees the notice too.
    _noHub->SetActive(_grid.IsEmpty());
  }

  void GoToHubPurchase() { PopupOpener::OpenHubPurchaseContinentSelection(); }
};
COMPONENT(LineCreationHubSelection)

class LineCreationContinentSelection : public CVPopupStandard, public IContinentSelection {
  FIELDS(LineCreationContinentSelection, CVPopupStandard)

  void InitWithParams(const Parameters& hash) override {
    CVPopupStandard::InitWithParams(hash);
    // The hub is optional here. Null is kept and passed on as it is.
    _hub = hash.GetOr("hub", Ptr<DUVContainer::Hub>());
    _aircraft = hash.GetOr("aircraft", _aircraft);
  }

  // Called with the chosen continent. Hub and aircraft only pass through this popup, and leaving
  // one out here would lose it for the country popup.
  void GoToCountrySelection(const std::string& continent) override {
    PopupOpener::HashOpenLineCreationCountrySelection(
        {{"hub", _hub}, {"continent", continent}, {"aircraft", _aircraft}});
  }

  Ptr<DUVContainer::Hub> _hub;
  Ptr<CountrySelection::SimpleAircraftProfile> _aircraft;
};
COMPONENT(LineCreationContinentSelection)

class StandardCountrySelection : public CountrySelectionPopup {
  // Adds nothing to its base; it gives the country popup a component that can be registered under
  // this name.
  FIELDS(StandardCountrySelection, CountrySelectionPopup)
};
COMPONENT(StandardCountrySelection)

}  // namespace
