// A hub of the player with a destination offers the route between them.
#include <optional>

#include "game/api/LineCalls.h"
#include "game/map/interactive/SelectionRules.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/network/mappanels/OfferData.h"
#include "game/world/ApiExtensions.h"

namespace {

class ExpansionMapBuyRouteProxy : public OfferPanelProxy {
 public:
  Observable<Ptr<Airport>> GetDataIfThereNeedToBeRefreshed() const override {
    return Selections() | Map([](const Ptr<Airport>& origin, const Ptr<Airport>& destination) {
             // The null checks stand first because the later conditions dereference both ends. The
             // direction counts: the origin has to be the player's hub, so a hub picked only as
             // destination offers nothing.
             const bool isForSale = origin && destination && ApiExtensions::IsHub(*origin) &&
                                    !InteractiveMapSelectionErrorHandler::GetErrorIfExists(origin, destination) &&
                                    !OwnRoutes::Find(*origin, *destination);
             // Only the origin is passed on. ExpansionMapBuyRouteData reads the destination from
             // the selection itself.
             return isForSale ? origin : nullptr;
           });
  }

  FIELDS(ExpansionMapBuyRouteProxy, OfferPanelProxy)
};
COMPONENT(ExpansionMapBuyRouteProxy)

class ExpansionMapBuyRouteScreenElement : public OfferPanelScreenElement {
  FIELDS(ExpansionMapBuyRouteScreenElement, OfferPanelScreenElement)

  void OnCreated() override {
    // A verdict has to last for a frame before it counts. When both ends change one after the
    // other, the short "no" in between would otherwise close the panel and open it again.
    Follow(Object()->Require<OfferPanelProxy>().ShouldBeDisplayed() | Debounce(Frames(1)), {MapState::Stopping}, true);
  }
};
COMPONENT(ExpansionMapBuyRouteScreenElement)

// Offers the models that can fly the route.
class ExpansionMapBuyRouteAircraftModelDropdown : public ReferenceAircraftDropdown {
 public:
  FIELDS(ExpansionMapBuyRouteAircraftModelDropdown, ReferenceAircraftDropdown)

 private:
  using Demands = std::tuple<std::vector<Model>, int, int>;

  void OnEnabled() override {
    const auto routes = GetModelObservableNotNull<RouteCreationModel>(this);
    // The map is there before the login: nothing is asked for until it has a route to sell.
    const auto lists = routes | Take(1) | FlatMap([this] { return ModelLists(); });
    // The list depends on the route's category and distance alone. An offer that is held again
    // with another audit or reference speed gives equal Demands, and Distinct keeps it from
    // filling the dropdown anew.
    CombineLatest(lists, routes) | Map([](const std::vector<Model>& models, const Ptr<RouteCreationModel>& route) {
      return Demands(models, route->Category, route->DistanceKM);
    }) | Distinct() |
        Subscribe(EnabledLifetime(), [this](const std::vector<Model>& models, int category, int distance) {
          OnCategoryDistanceChanged(models, category, distance);
        });
    // A selection that becomes empty is ignored, so the last real choice is still known when the
    // next route fills the dropdown.
    SelectedItemObservable() | NotNull() |
        Subscribe(EnabledLifetime(), [this](const Ptr<Model>& model) { _currentSelectedModel = model; });
  }

  void OnCategoryDistanceChanged(std::vector<Model> models, int category, int distance) {
    // Both limits are inclusive: on a route of category 5 and 4000 km, a model of category 5 with
    // a range of 4000 stays, while category 6 or a range of 3999 drops out.
    std::erase_if(models, [=](const Model& model) { return model.category > category || model.range < distance; });
    Dropdown().SetIsInteractable(!models.empty());
    // When no model fits, the dropdown is only locked and its entries stay as they were. An id of
    // -1 stands for no earlier choice.
    if (!models.empty()) Offer(models, _currentSelectedModel ? _currentSelectedModel->id : -1);
  }

  Ptr<Model> _currentSelectedModel;
};
COMPONENT(ExpansionMapBuyRouteAircraftModelDropdown)

class ExpansionMapBuyRouteData : public RouteOfferData {
  using Airport = OfferPanelProxy::Airport;
  using HubAndTerritory = std::pair<int, int>;
  Ref<ExpansionMapBuyRouteAircraftModelDropdown> _dropdown;
  FIELDS(ExpansionMapBuyRouteData, RouteOfferData, _dropdown)

  void OnCreated() override {
    RouteOfferData::OnCreated();
    // Runs at each new reference model as well as at each verdict, so a change of model alone
    // shows the same route again with another speed.
    CombineLatest(_dropdown->SelectedItemObservable(),
                  Object()->Require<OfferPanelProxy>().GetDataIfThereNeedToBeRefreshed()) |
        Subscribe(Lifetime(), [this](const Ptr<APIJSON::AIRCRAFTS::Model>& reference, const Ptr<Airport>& origin) {
          // Without an origin the hub becomes null, and RefreshData then returns before it touches
          // the offer.
          _hub = origin ? ApiExtensions::GetHub(*origin) : nullptr;
          const auto model = reference ? Single<DUVContainer>().GetModelWithId(reference->id) : nullptr;
          RefreshData(model ? model->Speed() : 0);
        });
  }

  // What a territory's reply doesn't hold isn't for sale.
  void RefreshData(int referenceSpeed, std::optional<HubAndTerritory> answered = {}) {
    const Ptr<Airport> destination = _airportLock->Destination();
    if (!_hub || !destination) return;
    if (const auto* route = FindCached([&](const auto& one) { return Joins(one, _hub->id, destination->id); })) {
      // The speed goes into a copy. The cached route stays free of it and can be shown with
      // another model later.
      return Hold(Make<RouteCreationModel>(route->WithReferenceSpeed(referenceSpeed)));
    }
    // Empties the panel while the server is asked, so that the route before isn't taken for this
    // one.
    Hold({});
    const auto territory = destination->Territory();
    // This ends the circle of asking and refreshing. If hub 12 asked about territory 5 and the
    // reply lacks the airport, the second run arrives with (12, 5) and stops here. If the player
    // has meanwhile turned to hub 13, the pair differs and a new request starts.
    if (!territory || answered == HubAndTerritory(_hub->id, territory->id)) return SayThatThereIsNone();
    StartRouteToBuyRequest(_hub->id, territory);
  }

  void StartRouteToBuyRequest(int hubId, const Ptr<DUVContainer::Territory>& territory) {
    const auto unselect = Engine::DoOnError([this](const std::exception_ptr& error) { OnOffersFailed(error); });
    Ask([&] { return Api::LineCalls::AvailableAirportsForOpenRoute(hubId, territory, nullptr) | unselect; },
        [this, asked = HubAndTerritory(hubId, territory->id)](const RouteCreationListModel& reply) {
          AddRoutesToCache(reply.Routes);
          RefreshData(0, asked);
        });
  }

  void AddRoutesToCache(const std::vector<RouteCreationModel>& routes) {
    // A route in the reply replaces the cached one with the same hub and airport. If both stayed,
    // FindCached would keep finding the old one, which stands first.
    std::erase_if(_cache, [&routes](const RouteCreationModel& old) {
      return std::ranges::any_of(routes,
                                 [&old](const auto& route) { return Joins(route, old.DepartureHubId, old.ID); });
    });
    _cache.insert(_cache.end(), routes.begin(), routes.end());
  }

  Ptr<DUVContainer::Hub> _hub;  // that the panel is about now
};
COMPONENT(ExpansionMapBuyRouteData)

}  // namespace
