// The finder's panels that sell: the route that was picked, and a hub at an end of one that was refused.
#include "game/network/finder/FinderOffers.h"

#include "game/api/LineCalls.h"
#include "game/map/finder/AircraftSelectionState.h"
#include "game/map/finder/FinderParameters.h"
#include "game/map/routes/OwnRoutes.h"
#include "game/network/mappanels/OfferData.h"
#include "game/world/ApiExtensions.h"

// Decides when the finder's two selling panels appear and what they offer. A triggered airport
// goes through the shared asset to both the hub panel and the hub offer, so that they speak of the
// same one. For routes, FinderMapBuyRouteProxy watches aircraft model, both ends and map state.
// From these it tells the screen element whether to show, and the data component which route to
// price. The data component then asks the server for the hub's open routes and holds the one that
// ends at the chosen destination.
ASSET(FinderMapBuyHubFromErrorTriggerSelectedAirport)

namespace {

using HubWanted = FinderMapBuyHubFromErrorTriggerSelectedAirport;
using OfferedAirport = AirportSelectionHolder::Airport;

// ---------------------------------------------------------------- A hub

class FinderMapBuyHubScreenElement : public OfferPanelScreenElement {
  Ref<HubWanted> _onBuyHubButtonClicked;
  FIELDS(FinderMapBuyHubScreenElement, OfferPanelScreenElement, _onBuyHubButtonClicked)

  void OnCreated() override {
    // Says true as soon as an airport is wanted, and false once a hub was added and this airport
    // has become one. A hub bought elsewhere gives no answer, so the panel's state stays as it is.
    const auto untilItIsBought = [](const Ptr<OfferedAirport>& airport) {
      return Single<DUVContainer>().OnHubAdded() | Where([airport] { return ApiExtensions::IsHub(*airport); }) |
             Map([] { return false; }) | StartWith(true);
    };
    // SwitchMap drops the wait for the former airport when another is wanted. Otherwise buying the
    // first hub later would send false while the second is on offer.
    Follow(_onBuyHubButtonClicked->Observable() | SwitchMap(untilItIsBought), {MapState::Stopping}, false);
  }
};
COMPONENT(FinderMapBuyHubScreenElement)

class FinderMapBuyHubData : public HubOfferData {
  Ref<HubWanted> _onBuyHubButtonClicked;
  FIELDS(FinderMapBuyHubData, HubOfferData, _onBuyHubButtonClicked)

  Observable<Ptr<Airport>> Airports() const override { return _onBuyHubButtonClicked->Observable(); }
};
COMPONENT(FinderMapBuyHubData)

// ---------------------------------------------------------------- A route

class FinderMapBuyRouteProxy : public Component {
 public:
  struct Wanted {
    int speed = 0;
    Ptr<OfferedAirport> origin;  // both or none
    Ptr<OfferedAirport> destination;
  };

  // Never under the panel of models, where it would take the back key.
  Observable<bool> ShouldBeDisplayed() const {
    // The state of the model panel is a source of its own here, because opening or closing it
    // changes the answer without any new occasion.
    return CombineLatest(Occasions(), _aircraftSelectionEvents->State()) |
           Map([this] { return IsForSale() && !_aircraftSelectionEvents->IsOpen(); });
  }
  // An empty Wanted is sent too when nothing is for sale. The receiver needs it to drop the offer
  // before and to replace a request that still waits in its debounce.
  Observable<Wanted> GetDataIfThereNeedToBeRefreshed() const {
    return Occasions() | Map([this] {
             if (!IsForSale()) return Wanted();
             return Wanted{_routesFinderParameters->Value().AircraftModel->speed, _airportSelection->Origin(),
                           _airportSelection->Destination()};
           });
  }

  FIELDS(FinderMapBuyRouteProxy, Component, _airportSelection, _aircraftSelectionEvents, _routesFinderParameters,
         _mapEvents)

 private:
  // CombineLatest is silent until each source has spoken once, so nothing is said before the map's
  // first Resumed. The values themselves are thrown away: users read the holders again, which
  // keeps the whole rule in IsForSale.
  Observable<Unit> Occasions() const {
    return CombineLatest(_routesFinderParameters->AircraftModels(), _airportSelection->End(true),
                         _airportSelection->End(false),
                         _mapEvents->State() | MapStateExtensions::Filter({MapState::Resumed})) |
           Map([] { return Unit(); });
  }
  // The checks are in order: the model and both ends must be known to exist before anything is
  // dereferenced, here and in GetDataIfThereNeedToBeRefreshed.
  bool IsForSale() const {
    if (!_mapEvents->IsMapRunning() || !_routesFinderParameters->Value().AircraftModel) return false;
    if (!_airportSelection->HasBoth()) return false;
    const OfferedAirport& origin = *_airportSelection->Origin();
    const OfferedAirport& destination = *_airportSelection->Destination();
    // A route counts as owned in either direction: with B to A in hand, A to B isn't for sale.
    return ApiExtensions::IsHubAndNotFrozen(origin) && destination.IsAvailable() &&
           !OwnRoutes::Find(origin, destination) && !OwnRoutes::Find(destination, origin);
  }

  Ref<AirportSelectionHolder> _airportSelection;
  Ref<RoutesFinderAircraftSelectionEvents> _aircraftSelectionEvents;
  Ref<RoutesFinderParametersPropertyDataHolder> _routesFinderParameters;
  Ref<MapEvents> _mapEvents;
};
COMPONENT(FinderMapBuyRouteProxy)

class FinderMapBuyRouteScreenElement : public OfferPanelScreenElement {
  FIELDS(FinderMapBuyRouteScreenElement, OfferPanelScreenElement)

  void OnCreated() override {
    Follow(Object()->Require<FinderMapBuyRouteProxy>().ShouldBeDisplayed(), {MapState::Paused, MapState::Stopping},
           false);
  }
};
COMPONENT(FinderMapBuyRouteScreenElement)

// It keeps nothing: each route is asked for anew.
class FinderMapBuyRouteData : public RouteOfferData {
  using Wanted = FinderMapBuyRouteProxy::Wanted;
  FIELDS(FinderMapBuyRouteData, RouteOfferData)

  void OnCreated() override {
    RouteOfferData::OnCreated();
    // The old offer is forgotten at once, on each occasion, while the request waits a frame.
    // Several changes in a row, such as both ends being set, thus end in one request for the last
    // of them.
    Object()->Require<FinderMapBuyRouteProxy>().GetDataIfThereNeedToBeRefreshed() | Do([this] { Forget(); }) |
        Debounce(Frames(1)) | Subscribe(Lifetime(), [this](const Wanted& wanted) {
          // Origin and destination come both or not at all, so a hub found here also means that
          // the destination can be dereferenced.
          const auto hub = wanted.origin ? ApiExtensions::GetHub(*wanted.origin) : nullptr;
          if (hub) StartRouteToBuyRequest(wanted.speed, hub->id, wanted.destination);
        });
  }

  void StartRouteToBuyRequest(int aircraftSpeed, int originHubID, const Ptr<OfferedAirport>& destination) {
    const auto territory = destination->Territory();
    if (aircraftSpeed == 0 || !territory) return SayThatThereIsNone();
    LogInformation(Format("StartRouteToBuyRequest: {0}", originHubID));
    Api::LineCalls::AvailableAirportsForOpenLineLegacy(originHubID, territory->id, true) |
        Engine::DoOnError([this](const std::exception_ptr& error) { OnOffersFailed(error); }) |
        SubscribeWithDefaultErrorAndRetryPopup(_request, [=, this](const APIJSON::LINE::OpenHubLine& reply) {
          // The reply covers the hub's open airports in the destination's whole territory, so the
          // one wanted is picked by its IATA code. It is copied into a new object because the list
          // dies with this callback.
          const RouteCreationListModel offers(reply, originHubID, *territory, aircraftSpeed);
          const auto route = std::ranges::find(offers.Routes, destination->IATA(), &RouteCreationModel::IATAArrival);
          route == offers.Routes.end() ? SayThatThereIsNone() : Hold(Make<RouteCreationModel>(*route));
        });
  }
};
COMPONENT(FinderMapBuyRouteData)

}  // namespace
