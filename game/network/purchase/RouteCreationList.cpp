// The airports of a country to which a hub can open a route.
#include "engine/ui/InputField.h"
#include "game/api/AuditCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/LineCalls.h"
#include "game/network/purchase/AirportOffers.h"
#include "game/network/purchase/RoutePurchase.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/network/AirportViews.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/shared/ResetFiltersButton.h"
#include "game/ui/views/Samples.h"
#include "game/world/DUVContainer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"

// By what the list knows its rows.
static std::string StableIdOf(const RouteCreationModel& route) { return WriteNumber(route.ID); }

namespace {

using APIJSON::LINE::LineOpenResult;

// ---------------------------------------------------------------- What there is, and what becomes of it

class RouteCreationData : public Component, public IRoutePurchaseRequester, public IExternalAuditForNewRouteRequester {
 public:
  const ReadOnlyCollection<Ptr<RouteCreationModel>>& RouteCreationCollection() const { return _routes.All(); }
  // Tells the size of the whole list, before filters. It speaks after a load and not when a load
  // fails, so listeners keep their last state then.
  Observable<int> RouteListCountChangedObservable() const { return _routeListCountChangedObservable; }
  // Static, like the country and the hub's code, so that views can read the selection without
  // finding this component.
  static int HubId() { return Single<DataFlowManager>().SelectedHubId; }
  static const Ptr<DUVContainer::Territory>& SelectedCountry() {
    return Single<DataFlowManager>().CountrySelectionTerritory;
  }
  static std::string HubCode() {
    const auto hub = Single<DUVContainer>().GetHubWithId(HubId());
    // A hub that isn't found gives a null airport, for which OrUnknown supplies a substitute, so
    // IATA() always has an object to work on.
    return OrUnknown(hub ? hub->Airport() : nullptr)->IATA();
  }

  void RequestRoutePurchase(int departureHubId, const std::string& arrivalIATA) override {
    Api::LineCalls::OpenLine(departureHubId, arrivalIATA) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(),
            [=, this](const LineOpenResult& reply) { OnRoutePurchased(reply, departureHubId, arrivalIATA); },
            &Api::WebRequest::HandleDefaultError, [this] { TellCount(); });
  }
  // Mind the order: this method takes the hub first and the airport second, while the call below
  // takes the airport first. Both are int, so the compiler won't notice a swap. The airport's id
  // is also kept to find the route when the audit arrives.
  void SendAuditRequest(int originalHubId, int airportId) override {
    Api::AuditCalls::RequestExternalAuditForNewRoute(airportId, originalHubId) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Lifetime(), [this, airportId](const ExternalAuditModel& audit) { OnAuditCompleted(airportId, audit); });
  }

  FIELDS(RouteCreationData, Component, _stack)

 private:
  void OnCreated() override {
    RequestAvailableAirports();
    Doors::ShopPurchases() | Subscribe(Lifetime(), [this] { RequestAvailableAirports(); });
  }

  void RequestAvailableAirports() {
    // Read anew for each request, so a reload after a shop purchase uses the reference aircraft
    // chosen by then.
    const auto reference = Single<DUVContainer>().GetModelWithId(Single<DataFlowManager>().ReferenceAircraftModelId);
    Api::LineCalls::AvailableAirportsForOpenRoute(HubId(), SelectedCountry(), reference) | RetryWithDefaultPopup() |
        Subscribe(
            Lifetime(), [this](const RouteCreationListModel& reply) { OnAirportsLoaded(reply); },
            [this](const std::exception_ptr& error) {
              Api::WebRequest::HandleDefaultError(error);
              // Closes the screen only if no routes were ever loaded; after a failed reload the
              // old list remains usable.
              if (_routes.All().Empty()) VezududUIScreenOpenUtils::CloseAfterDialogs(*_stack, *this);
            });
  }

  void OnAirportsLoaded(const RouteCreationListModel& reply) {
    // Must precede TellCount, which reads the size from the list.
    _routes.Fill(reply.Routes);
    TellCount();
  }

  void OnAuditCompleted(int airportId, const ExternalAuditModel& audit) {
    Single<ResourcesContainer>().ActualizeResources();
    // The short circuit matters: the free audit is used up only if the audit was taken over by a
    // route of the list, and the count is told only if both steps return true.
    if (_routes.TakeAudit(airportId, audit) && _routes.UseFreeAudit()) TellCount();
  }

  // This screen is among those that are closed.
  void OnRoutePurchased(const LineOpenResult& reply, int departureHubId, std::string arrivalIATA) {
    // Reward and stack are copied before the closing, since this component may not outlive it. For
    // the same reason arrivalIATA is passed by value: the string it came from lives in the closure
    // of the subscription.
    const RoutePurchaseReward reward = Object()->Require<RoutePurchaseRewardDisplayer>().Reward();
    const Ref stack = _stack;
    CVPopupManager::CloseAllPopup();
    VirazazExtensions::PopAll(*stack);
    reward.DisplayReward(reply, departureHubId, arrivalIATA);
  }

  // With 12 routes loaded of which the filters let 3 through, this tells 12.
  void TellCount() { _routeListCountChangedObservable.Next(static_cast<int>(_routes.All().Count())); }

  Ref<ScreenStack> _stack;
  AirportOffers::List<RouteCreationModel> _routes;
  Subject<int> _routeListCountChangedObservable;
};
COMPONENT(RouteCreationData)

// ---------------------------------------------------------------- What of it is shown

enum class RouteCreationSortDropdownValues { Categories, Price, Code, Name, City, Distance };
using RouteCreationSort = std::pair<RouteCreationSortDropdownValues, bool>;

class RouteCreationSortDropdown : public SortDropdown<RouteCreationSortDropdownValues> {
 public:
  FIELDS(RouteCreationSortDropdown, Component)

 protected:
  // The same default as in the list of hubs: by category, with false as the direction, which the
  // items for the distance pair with the arrow down.
  RouteCreationSort DefaultValue() const override { return {RouteCreationSortDropdownValues::Categories, false}; }
  std::vector<Item> GetOrderedItemList() const override {
    std::vector<Item> items = AirportOffers::SortItems<RouteCreationSortDropdownValues>();
    // The shared choices come first; only routes have a distance, so its two directions are added
    // at the end.
    items.push_back(SortItem(RouteCreationSortDropdownValues::Distance, true, "BaseTranslation/Distance", ArrowUp));
    items.push_back(SortItem(RouteCreationSortDropdownValues::Distance, false, "BaseTranslation/Distance", ArrowDown));
    return items;
  }
};
COMPONENT(RouteCreationSortDropdown)

class RouteCreationAircraftModelDropdown : public ReferenceAircraftDropdown, public IResetableFilter {
 public:
  // Goes back to the first entry of the dropdown.
  void ResetFilter() override { Dropdown().SetValue(0); }

  FIELDS(RouteCreationAircraftModelDropdown, ReferenceAircraftDropdown)

 private:
  void OnStart() override {
    // The dropdown is filled again whenever the model lists change, each time with the reference
    // aircraft that is selected at that moment.
    ModelLists() | Subscribe(Lifetime(), [this](const std::vector<Model>& models) {
      Offer(models, Single<DataFlowManager>().ReferenceAircraftModelId);
    });
  }
};
COMPONENT(RouteCreationAircraftModelDropdown)

class RouteCreationAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<RouteCreationModel>> {
 public:
  // FlownBy makes new model objects on every pass, so a row can't be recognised by its object. The
  // route's ID stays the same.
  bool HasStableIds() const override { return true; }
  const ReadOnlyCollection<Ptr<RouteCreationModel>>& VisibleItems() const { return Items(); }

  FIELDS(RouteCreationAdapter, SingleViewTypeAdapter<Ptr<RouteCreationModel>>, _categoriesFilterDropdown, _sortDropdown,
         _searchInputField, _referenceAircraftDropdown)

 private:
  using Routes = std::vector<Ptr<RouteCreationModel>>;
  using Reference = Ptr<APIJSON::AIRCRAFTS::Model>;
  using Wishes = std::tuple<CategoriesFilterValues, RouteCreationSort, std::string>;

  void OnEnabled() override {
    // The flag is set before the debounce, so it survives until the joined pass runs, even if the
    // last change in that frame was of another kind. A new aircraft or a new list doesn't set it
    // and thus doesn't scroll.
    const auto wishes =
        CombineLatest(_categoriesFilterDropdown->Filter(), _sortDropdown->Filter(), _searchInputField->Texts()) |
        Do([this] { _scrollsBack = true; });
    const auto routes =
        ObserveCollectionChanges(Object()->RequireUpward<RouteCreationData>().RouteCreationCollection());
    // Nothing is shown until wishes, aircraft and routes have each given a value. One debounce
    // over all three makes a single pass out of changes that come together.
    CombineLatest(wishes, _referenceAircraftDropdown->SelectedItemObservable(), routes) | Debounce(Frames(1)) |
        Subscribe(EnabledLifetime(), [this](const Wishes& now, const Reference& reference, const auto& all) {
          const auto& [categories, sort, searched] = now;
          // Choose filters and sorts first; FlownBy then drops routes but keeps the order of the
          // rest.
          Replace(FlownBy(reference, AirportOffers::Choose(all.All(), categories, sort, searched)));
          // Reads and clears the flag in one step, so one change of the wishes scrolls back once.
          if (std::exchange(_scrollsBack, false)) AirportOffers::ScrollBackOnceShown(RecyclerView());
        });
  }

  // Keeps the routes the aircraft can fly. For one of category 3 with a range of 5000, a route of
  // category 2 is dropped, and so is one of 5001 km; category 3 at exactly 5000 km stays. Without
  // an aircraft all routes stay.
  static Routes FlownBy(const Reference& aircraft, const Routes& routes) {
    Routes flown;
    for (const Ptr<RouteCreationModel>& route : routes) {
      if (aircraft && (route->Category < aircraft->category || route->DistanceKM > aircraft->range)) continue;
      // A new model is made instead of changing the loaded one, which RouteCreationData still
      // holds and which the next pass may need with another speed. Without an aircraft the speed
      // is 0.
      flown.push_back(Make<RouteCreationModel>(route->WithReferenceSpeed(aircraft ? aircraft->speed : 0)));
    }
    return flown;
  }

  Ref<CategoriesFilterDropdown> _categoriesFilterDropdown;
  Ref<RouteCreationSortDropdown> _sortDropdown;
  Ref<Engine::InputField> _searchInputField;
  Ref<RouteCreationAircraftModelDropdown> _referenceAircraftDropdown;
  bool _scrollsBack = false;
};
COMPONENT(RouteCreationAdapter)

class RouteCreationWayView : public Component {
  void OnCreated() override {
    // Written once, on creation, so hub and country must have been selected before the screen is
    // built.
    Object()->Require<Engine::Label>().SetText(RouteCreationData::HubCode() + " → " +
                                               RouteCreationData::SelectedCountry()->Name());
  }
};
COMPONENT(RouteCreationWayView)

AnyModel MakeRouteSample(std::string_view json) {
  constexpr int speed = 850;
  // The same JSON is read twice, once as the airport on offer and once as its territory, so a
  // sample has to carry the fields of both.
  return Make<RouteCreationModel>(Engine::FromJson<APIJSON::LINE::OpenHubLineAirport>(json),
                                  Engine::FromJson<DUVContainer::Territory>(json), 0, speed);
}
const SampleModel routeSample("RouteCreationModel", &MakeRouteSample);

// ---------------------------------------------------------------- Why there is nothing

class RouteCreationAllRouteOwnedFeedbackDisplayer : public Component {
  Ref<Engine::Label> _text;
  Ref<RouteCreationData> _data;
  FIELDS(RouteCreationAllRouteOwnedFeedbackDisplayer, Component, _text, _data)

  void OnCreated() override {
    // The 1 keeps the message hidden until a load has told the real count.
    _data->RouteListCountChangedObservable() | StartWith(1) |
        Subscribe(Lifetime(), [this](int count) { RefreshView(count); });
  }

  void RefreshView(int count) {
    Object()->SetActive(count == 0);
    // While hidden the text isn't built; hub and country are looked up only when the message is
    // about to show.
    if (count != 0) return;
    _text->SetText(Vudide::LocalizedString::FromKey("Popup/PopupLineCreationLineSelection/AllLinesAlreadyBought/Desc")
                       .Replace({{"#HUB", RouteCreationData::HubCode()},
                                 {"#COUNTRY", RouteCreationData::SelectedCountry()->Name()}})
                       .ToString());
  }
};
COMPONENT(RouteCreationAllRouteOwnedFeedbackDisplayer)

class RouteCreationNoResultFromFilterDisplayer : public Component {
  Ref<RouteCreationAdapter> _adapter;
  Ref<RouteCreationData> _routeCreationData;
  FIELDS(RouteCreationNoResultFromFilterDisplayer, Component, _adapter, _routeCreationData)

  // A reference aircraft may leave nothing of the first list, and the count never changes: so a load counts too, once
  // the adapter has seen it.
  void OnCreated() override {
    // The two sources carry different types. Only the moment counts, so both are reduced to Unit
    // and can be merged.
    const auto happened = Map([] { return Unit(); });
    // The adapter waits one frame before it filters a new list. Three frames leave it time to
    // finish, so the check below doesn't compare a fresh list with rows from before.
    Merge(_adapter->VisibleItems().ObserveCountChanged() | happened,
          _routeCreationData->RouteListCountChangedObservable() | Delay(Frames(3)) | happened) |
        StartWith(Unit()) | Subscribe(Lifetime(), [this] {
          // Before the first load both are empty and the message is hidden. With 12 routes loaded
          // and no visible row it shows; with 5 visible rows it is hidden again.
          Object()->SetActive(_adapter->VisibleItems().Empty() &&
                              !_routeCreationData->RouteCreationCollection().Empty());
        });
  }
};
COMPONENT(RouteCreationNoResultFromFilterDisplayer)

}  // namespace
