// "My network": the player's hubs, and the routes of one of them.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/DuvCalls.h"
#include "game/api/HubCalls.h"
#include "game/api/LineCalls.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/MaintenanceColors.h"
#include "game/ui/filters/CVPopupWithBigList.h"
#include "game/ui/filters/NetworkFilters.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/network/RouteViews.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"

namespace {

using APIJSON::DUV_HUBS::Hub;
using APIJSON::DUV_HUBS::HubStatus;
using APIJSON::DUV_LINE::Route;

// Both lists begin with what earns most.
template <class Row, class Record, class Item, class Handler>
class NetworkList : public CVPopupWithBigList<Row, Ptr<Record>, Item> {
  using Base = CVPopupWithBigList<Row, Ptr<Record>, Item>;

 public:
  FIELDS(NetworkList, Base)

 protected:
  // For a list that is about to be filled: the order is set directly on the handler, and the menus
  // call this before InitializeFilterData so that the first rows already come sorted.
  void StartFilterAnew() {
    _filter.Reset();
    _filter.typeFilter = Handler::BENEF_DESC;
  }

 private:
  FilterHandler<Item>& GetFilter() override { return _filter; }
  void ResetFilters() override {
    Base::ResetFilters();
    // Follows the reset of the base, so that the order by earnings is what remains. Here the list
    // is already in use, so the change goes through the handler's own method and not straight into
    // its field.
    _filter.OnFilterTypeChange(Handler::BENEF_DESC);
  }

  // Held by its concrete type, while the base class works with it through the reference from
  // GetFilter.
  Handler _filter;
};

// ---------------------------------------------------------------- Hubs

class NetworkHubListEntry : public ListElement {
 public:
  const Ptr<APIJSON::DUV_HUBS::Hub>& Hub() const { return _hub; }
  bool IsFrozen() const { return SubsidiaryDisplay::IsSubsidiary(_hub->Status()); }

  void SetHubProfile(const Ptr<APIJSON::DUV_HUBS::Hub>& hub) {
    _hub = hub;
    _airportView->Init(*OrUnknown(hub->Airport()));
    _favoriteToggle->Init(*hub);
    ShowFigures();
    // Has to follow ShowFigures, which fills the same view.
    if (IsFrozen()) _performances->HideTurnover();
    _subsidiaryDisplay->Init(hub->Status());

    // Only the two transitions have words of their own. For any other status the key is null,
    // which empties the label and hides it.
    const char* key = hub->Status() == HubStatus::BeingFrozen     ? "Popup/PopupNetworkHubList/HubIsFreezing"
                      : hub->Status() == HubStatus::BeingUnfrozen ? "Popup/PopupNetworkHubList/HubIsUnfreezing"
                                                                  : nullptr;
    _status->SetText(key ? Translation(key) : "");
    _status->Object()->SetActive(key);
  }

  // Apart from SetHubProfile so that a row can renew its numbers without being built again. It
  // doesn't hide the turnover, so a frozen row that calls it has to do that afterwards.
  void ShowFigures() const {
    _performances->Init(*_hub);
    _kilometres->SetText(Wording::Count(_hub->Distance()));
  }

  // A subsidiary has a popup of its own, so the same tap leads to one of two places depending on
  // the status.
  void Open() { IsFrozen() ? GoToSubsidiaryDetails() : OpenHubDetails(); }
  void OpenHubDetails() { PopupOpener::HashOpenHubDetailsPopup({{"hubId", _hub->id}}); }
  void GoToSubsidiaryDetails() { PopupOpener::HashOpenSubsidiaryDetailsPopup({{"hubId", _hub->id}}); }

  FIELDS(NetworkHubListEntry, ListElement, _airportView, _favoriteToggle, _performances, _kilometres, _status,
         _subsidiaryDisplay)
  OPERATIONS(NetworkHubListEntry, Open, OpenHubDetails, GoToSubsidiaryDetails)

 private:
  Ref<HubAirportInfoView> _airportView;
  Ref<HubFavoriteToggle> _favoriteToggle;
  Ref<RoutePerformancesView> _performances;
  Ref<Engine::Label> _kilometres;
  Ref<Engine::Label> _status;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;
  Ptr<APIJSON::DUV_HUBS::Hub> _hub;
};
COMPONENT(NetworkHubListEntry)

class NetworkHubListSelectedHubButton : public BasicButton {
  void OnButtonClicked() override {
    // The button sits somewhere inside a row and finds its hub by looking up the hierarchy.
    Single<DataFlowManager>().SelectedHubId = Object()->RequireUpward<NetworkHubListEntry>().Hub()->id;
  }
};
COMPONENT(NetworkHubListSelectedHubButton)

using ListOfHubs = NetworkList<NetworkHubListEntry, Hub, SortableNetworkHubItem, NetworkHubsListFilterHandler>;

class NetworkHubListMenu : public ListOfHubs {
  FIELDS(NetworkHubListMenu, ListOfHubs)
  OPERATIONS(NetworkHubListMenu, GoToHubPurchase)

  void Init() override {
    ListOfHubs::Init();
    // Between the two, as the base has to be ready before its filter is changed, and the filter
    // has to be set before the hubs go through it.
    StartFilterAnew();
    InitializeFilterData(Single<DUVContainer>().Hubs().Value());
  }
  // The subsidiary panel may have closed routes.
  void StartAfterReset() override {
    ListOfHubs::StartAfterReset();
    for (const auto* row : Items()) {
      // A row may not have been given a hub yet. Frozen hubs are left out, since ShowFigures alone
      // would bring back the turnover that SetHubProfile has hidden.
      if (row->Hub() && row->Hub()->Status() == HubStatus::Normal) row->ShowFigures();
    }
  }
  void InitNewFilteredItem(NetworkHubListEntry& row, const Sortable& item) override {
    row.SetHubProfile(item->HubProfile);
  }
  void GoToHubPurchase() { PopupOpener::OpenHubPurchaseContinentSelection(); }
};
COMPONENT(NetworkHubListMenu)

// ---------------------------------------------------------------- Routes

class NetworkRouteListEntry : public ListElement {
 public:
  int RouteId() const { return _route->id; }
  bool IsFrozen() const { return SubsidiaryDisplay::IsSubsidiary(_hubStatus); }
  // Only the card of a subsidiary's route has a separate label for the distance. A line in the
  // vertical list uses the common one whether frozen or not.
  Engine::Label& RangeLabel() const { return !_isVerticalList && IsFrozen() ? *_subsidiaryRange : *_distance; }

  void Init(const Ptr<Route>& route, int hubId, bool isVerticalList, HubStatus hubStatus) {
    // These four come first, because IsFrozen, RangeLabel and the action of the button below read
    // them.
    _route = route;
    _hubId = hubId;
    _isVerticalList = isVerticalList;
    _hubStatus = hubStatus;
    // The two objects exist only on cards, where one takes the place of the other.
    if (!isVerticalList) {
      _subsidiaryObject->SetActive(IsFrozen());
      _normalObject->SetActive(!IsFrozen());
    }
    const auto destination = OrUnknown(route->Destination());
    ShowFlagOf(*destination, *_flag);
    _destination->SetText(destination->IATA() + " - " + destination->City());
    _airportName->SetText(destination->Name());
    ShowIncidents(route->Incidents());
    RangeLabel().SetText(DomainFormatter::FormatDistance(route->Distance()));
    AddSelectButtonAction([this] {
      // The hub is looked up when the button is pressed, so the details get it as the world has it
      // at that moment.
      PopupOpener::HashOpenLineDetails({{"route", _route}, {"hub", Single<DUVContainer>().GetHubWithId(_hubId)}});
    });
    if (isVerticalList) SetAirportIllustration(destination->Category());
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, hubStatus);
    // The rest shows earnings and demand, which a subsidiary's route doesn't display.
    if (IsFrozen()) return;
    _performances->Init(*route);
    _demand->Init(route->RemainingDemand());
  }

  void RefreshPaxInfo(int eco, int bus, int first, int cargo) {
    // Written into the route itself, which the row only points to, so whoever else holds that
    // route sees the new demand too. For a frozen route it is stored but not shown.
    _route->rd.SetDemand(eco, bus, first, cargo);
    if (!IsFrozen()) _demand->Init(_route->RemainingDemand());
  }
  void AddSelectButtonAction(Action action) { _selectButton->Clicked().Add(Lifetime(), std::move(action)); }
  void SetAirportIllustration(int category) { _category->SetCategoryTexture(category); }

  FIELDS(NetworkRouteListEntry, ListElement, _flag, _destination, _airportName, _incidents, _distance, _performances,
         _demand, _selectButton, _subsidiaryDisplays, _normalObject, _subsidiaryObject, _subsidiaryRange, _category)

 private:
  void ShowIncidents(const APIJSON::DUV_LINE::Incidents& incidents) const {
    using enum Helper::MaintenanceColors::IncidentState;
    // Fno outranks no: 1 and 3 give Heavy, 0 and 3 give Minor, and two zeros give None.
    Helper::MaintenanceColors::SetIncidentLevelOnSprite(*_incidents, incidents.Fno != 0  ? Heavy
                                                                     : incidents.no != 0 ? Minor
                                                                                         : None);
  }

  Ref<Engine::RawImage> _flag;
  Ref<Engine::Label> _destination;
  Ref<Engine::Label> _airportName;
  Ref<Engine::Image> _incidents;
  Ref<Engine::Label> _distance;
  Ref<RoutePerformancesView> _performances;
  Ref<RouteDemandView> _demand;
  Ref<Engine::Button> _selectButton;
  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  Ref<Engine::Object> _normalObject;  // these three on cards
  Ref<Engine::Object> _subsidiaryObject;
  Ref<Engine::Label> _subsidiaryRange;
  Ref<HubAndLineCategoryTextureAdapter> _category;  // on lines

  Ptr<Route> _route;
  int _hubId = 0;
  bool _isVerticalList = false;
  HubStatus _hubStatus = HubStatus::Normal;
};
COMPONENT(NetworkRouteListEntry)

using ListOfRoutes = NetworkList<NetworkRouteListEntry, Route, SortableRoute, NetworkRouteListFilterHandler>;

// Of the hub "hubId". Those of a subsidiary may come with it, as "frozenRoutes".
class NetworkRouteListMenu : public ListOfRoutes {
  using Routes = std::vector<Ptr<Route>>;
  static constexpr int NoRoute = -1;

  std::vector<Ref<SubsidiaryDisplay>> _subsidiaryDisplays;
  FIELDS(NetworkRouteListMenu, ListOfRoutes, _subsidiaryDisplays)
  OPERATIONS(NetworkRouteListMenu, GoToLinePurchase)

  void InitWithParams(const Parameters& hash) override {
    _hubId = hash.Get<int>("hubId");
    const auto hub = Single<DUVContainer>().GetHubWithId(_hubId);
    const auto airport = OrUnknown(hub ? hub->Airport() : nullptr);
    HeaderInfo().HeaderSubtitleTranslationKey = airport->IATA() + " - " + airport->City();
    ListOfRoutes::InitWithParams(hash);
    StartFilterAnew();
    // Belongs to the hub shown before. If it were kept, coming back to this list could ask for a
    // route that the player hasn't opened from it.
    _lastVisitedRouteId = NoRoute;
    // A hub that the world doesn't have counts as Normal, so its routes are asked for in the
    // ordinary way. FetchRoutes and the rows read this status, so it has to be set before either
    // is used.
    _hubStatus = hub ? hub->Status() : HubStatus::Normal;
    // Routes that came along are only used while the hub is still a subsidiary, and they save the
    // request. Otherwise they are ignored and the list is fetched.
    if (const auto* kept = hash.Find<Routes>("frozenRoutes"); kept && SubsidiaryDisplay::IsSubsidiary(_hubStatus)) {
      InitializeFilterData(*kept);
    } else {
      // Finally runs after a success and after a failure, so the waiting ends either way. It can
      // also run when the list has gone, which is why it holds a Ref and tests it instead of using
      // this.
      FetchRoutes() | Finally([list = Ref(this)] {
        if (list) list->StopWaiting();
      }) | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const Routes& routes) {
        InitializeFilterData(routes);
      });
    }
    SubsidiaryDisplay::InitAll(_subsidiaryDisplays, _hubStatus);
  }

  // A subsidiary's routes come from another call with another reply; both are reduced to the same
  // vector, so the caller needn't know which one was made.
  Observable<Routes> FetchRoutes() const {
    if (SubsidiaryDisplay::IsSubsidiary(_hubStatus)) {
      return Api::HubCalls::FrozenHub(_hubId) |
             Map([](const APIJSON::HUBS::FrozenHubResult& reply) { return reply.frozenhub.lines; });
    }
    return Api::DuvCalls::AllRoutesForHub(_hubId) |
           Map([](const APIJSON::DUV_LINE::RouteListResult& reply) { return reply.routeList; });
  }

  void InitNewFilteredItem(NetworkRouteListEntry& row, const Sortable& item) override {
    row.Init(item->Route, _hubId, !HorizontalListDisplayed(), _hubStatus);
    // Added beside the action from Init that opens the details, so one press does both. It notes
    // the route whose demand is to be renewed when the player returns.
    row.AddSelectButtonAction([this, id = item->Id] { OnGoToLineDetailsPage(id); });
  }

  void OnGoToLineDetailsPage(int routeId) { _lastVisitedRouteId = routeId; }

  // Its prices or its flights may have changed meanwhile.
  void StartAfterReset() override {
    ListOfRoutes::StartAfterReset();
    // Nothing is asked when no route has been visited, since no row has the id NoRoute, nor when
    // the visited one has no row in the list now.
    if (_hubStatus != HubStatus::Normal || !RowOf(_lastVisitedRouteId)) return;
    Api::LineCalls::Line(_lastVisitedRouteId) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const APIJSON::LINE::LineProfileResult& reply) {
          // Bound by position, so the names have to keep the order in which remainingDemand holds
          // its four values.
          const auto& [eco, bus, first, cargo] = reply.line.remainingDemand;
          // Looked up again by the id in the reply, because the rows may have changed while the
          // request was on its way.
          if (auto* row = RowOf(reply.line.id)) row->RefreshPaxInfo(eco, bus, first, cargo);
        });
  }

  // Searches the rows the list holds now and gives null when the route isn't among them, so each
  // caller has to test the result.
  NetworkRouteListEntry* RowOf(int routeId) const {
    const auto rows = Items();
    const auto row = std::ranges::find(rows, routeId, &NetworkRouteListEntry::RouteId);
    return row == rows.end() ? nullptr : *row;
  }

  void GoToLinePurchase() {
    PopupOpener::HashOpenLineCreationContinentSelection({{"hub", Single<DUVContainer>().GetHubWithId(_hubId)}});
  }

  int _hubId = 0;
  HubStatus _hubStatus = HubStatus::Normal;
  int _lastVisitedRouteId = NoRoute;
};
COMPONENT(NetworkRouteListMenu)

}  // namespace
