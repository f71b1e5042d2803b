/*
 * Loads the routes of a hub page by page, asks for audits, simulations and super simulations, and
 * keeps what the replies tell about prices and demand. A reply does not alter a shown route in
 * place: a copy is stored in the shared dictionary, changed, and put into the list instead of the
 * old one. Proposed prices wait in the payload, known demands go to the store of simulations, and
 * the free analyses are counted down in the general data of the page. That data must have arrived
 * before the day can change.
 */
#include "game/planning/pricing/MassPricingData.h"

#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/MassPricingCalls.h"
#include "game/planning/pricing/PricingLists.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"
#include "game/ui/navigation/ScreenDisplayer.h"
#include "game/world/DataFlowManager.h"
#include "game/world/ResourcesContainer.h"

FIELDS_DEFINED(MassPricingData, Component, _payloadRef, _routesInfoRef, _adapter)
COMPONENT(MassPricingData)

void MassPricingData::OnCreated() {
  SceneSingle<MassPricingData>::Register(this, Wins::Latest);
  _payloadRef->SetValue(_payload);
  _routesInfoRef->SetValue(_allRouteInfoDict);
  FollowShownRoutes();
  // A purchase may bring free analyses, so the counts are fetched again. Before the first page
  // there are none to correct, and RequestFreeAnalyses would read an empty value.
  Doors::ShopPurchases() | Where([this] { return _general.Value().has_value(); }) |
      Subscribe(Lifetime(), [this] { RequestFreeAnalyses(); });
}

MassPricingRoutesAdapter& MassPricingData::Adapter() const { return *_adapter; }

// ---------------------------------------------------------------- Pages and days

void MassPricingData::AskNewPage(int page, int dayOfWeekID) {
  // The page that is already shown is not loaded again, even for another day. A change of day goes
  // through AskCarriedPaxForCurrentPageAndDay, which keeps the routes.
  if (_general.Value() && _general.Value()->Pagination.current == page) return;
  Api::MassPricingCalls::RequestHubsPageForRoutesAtDay(Single<DataFlowManager>().SelectedHubId, page, dayOfWeekID) |
      SubscribeWithDefaultErrorAndRetryPopup(
          Lifetime(),
          [this](const Api::MassPricingCalls::HubPage& reply) { OnPageReceived(reply.first, reply.second); },
          [this](const std::exception_ptr&) { OnLoadingFailed(); });
}

void MassPricingData::OnPageReceived(const MassPricingGeneral& general,
                                     const std::vector<APIJSON::MASSPRICING::Route>& routes) {
  _general.SetValue(general);
  _dayOfRoutes = DayOfWeekID.Value();
  // Only the list starts afresh. The dictionary keeps the routes of earlier pages, and a route
  // that comes again replaces its old entry.
  _dataRoutes.Clear();
  for (const auto& described : routes) {
    const auto route = Make<Route>(described);
    _allRouteInfoDict->Set(route->ID, route);
    _dataRoutes.Add(route);
    StoreKnownDemand(*route);
  }
}

void MassPricingData::AskCarriedPaxForCurrentPageAndDay(int dayOfWeekID) {
  if (!_general.Value()) return;
  const auto onReply = [this, dayOfWeekID](const MassPricingCarriedPax& reply) {
    // Changes only with the reply. If the request fails, this is still the day whose figures are
    // on the screen, and OnLoadingFailed passes it on.
    _dayOfRoutes = dayOfWeekID;
    for (const auto& [routeID, carried] : reply.Routes) {
      const Ptr<Route> route = GetRouteById(routeID);
      // The page may have changed while the request was under way, so a route that is no longer in
      // the list is skipped.
      if (!route) continue;
      const Ptr<Route> copy = GetCopyAndSaveInfo(*route);
      // Applied before StoreKnownDemand, which reads the remaining demand from the copy.
      copy->ApplyNewCarriedPAX(carried);
      StoreKnownDemand(*copy);
      _dataRoutes.ReplaceRoute(copy);
    }
  };
  Api::MassPricingCalls::RequestCarriedPAXForRoutesAtDay(GetArrayOfAllRoutesID(), dayOfWeekID) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), onReply,
                                             [this](const std::exception_ptr&) { OnLoadingFailed(); });
}

// Without a first page nothing on the screen could ask for it again: it goes with the dialog that is about to open.
void MassPricingData::OnLoadingFailed() {
  // With a page on the screen, listeners learn which page and day still stand, so that they can
  // return to them.
  if (_general.Value()) return _setbacks.Next({_general.Value()->Pagination.current, _dayOfRoutes});
  Timer(Frames(1)) | Subscribe(Lifetime(), [this] {
    const auto& displayer = Object()->Require<Virazaz::Navigation::IScreenDisplayer>();
    VezududUIScreenOpenUtils::CloseAfterDialogs(*displayer.Element()->Stack(), *this);
  });
}

// They come with a page. Its routes stay as they are, and so does what was typed.
void MassPricingData::RequestFreeAnalyses() {
  Api::MassPricingCalls::RequestHubsPageForRoutesAtDay(Single<DataFlowManager>().SelectedHubId,
                                                       _general.Value()->Pagination.current, DayOfWeekID.Value()) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this](const Api::MassPricingCalls::HubPage& reply) {
        // Starts from the data as they are when the reply comes and takes over the two counts
        // alone. Setting the whole value again is what lets observers see the change.
        MassPricingGeneral general = *_general.Value();
        general.FreeAudits = reply.first.FreeAudits;
        general.FreeSimulations = reply.first.FreeSimulations;
        _general.SetValue(general);
      });
}

MassPricingData::Ids MassPricingData::GetArrayOfAllRoutesID() const {
  Ids ids;
  for (const Ptr<Route>& route : _dataRoutes.RoutesCollection()) ids.push_back(route->ID);
  return ids;
}

// Looks only among the routes of the current page. A null result is normal for a reply that comes
// late, and callers have to expect it.
Ptr<MassPricingData::Route> MassPricingData::GetRouteById(int routeID) const {
  const Routes& routes = _dataRoutes.RoutesCollection();
  const auto found = std::ranges::find_if(routes, [routeID](const Ptr<Route>& route) { return route->ID == routeID; });
  return found == routes.end() ? nullptr : *found;
}

// The dictionary points to the copy at once, before the caller has changed it. The caller then has
// to pass the copy to ReplaceRoute, or the list would go on showing the old route.
Ptr<MassPricingData::Route> MassPricingData::GetCopyAndSaveInfo(const Route& route) {
  const auto copy = Make<Route>(route);
  _allRouteInfoDict->Set(copy->ID, copy);
  return copy;
}

// ---------------------------------------------------------------- The stores

int MassPricingData::GetPriceForRouteAndSeat(int routeID, Seats seat) const {
  // A price that waits in the payload goes before the route's own. A route that has neither,
  // because it is not on this page, yields 0.
  if (const auto pending = _payload->PendingPrice(routeID, seat)) return *pending;
  const Ptr<Route> route = GetRouteById(routeID);
  return route ? route->Price.GetValue(seat) : 0;
}

void MassPricingData::StorePayloadsForAllSeatsFor(int routeID, const SeatsModel& newPrice, const SeatsModel& oldPrice,
                                                  bool forceUpdate) {
  for (const Seats seat : PricedSeats) {
    _payload->Process(routeID, seat, newPrice.GetValue(seat), oldPrice.GetValue(seat), forceUpdate);
  }
}

void MassPricingData::StoreSimulationsForAllSeatsFor(int routeID, const SeatsModel& price, const SeatsModel& demand) {
  for (const Seats seat : PricedSeats) {
    _storedSimulations.Process(routeID, seat, price.GetValue(seat), demand.GetValue(seat), DayOfWeekID.Value());
  }
}

// A route can tell two things: the demand that remains at its present price and, if it has a super
// simulation, the demand that remains at the simulated one.
void MassPricingData::StoreKnownDemand(const Route& route) {
  StoreSimulationsForAllSeatsFor(route.ID, route.Price, route.RemainingDemand());
  if (const auto& simulation = route.SuperSimulation; simulation.IsThereASuperSimulation()) {
    StoreSimulationsForAllSeatsFor(route.ID, simulation.Price, simulation.RemainingDemand());
  }
}

// ---------------------------------------------------------------- Analyses

void MassPricingData::AskAuditsForAllRoutes(const Ids& routeIDs) {
  Api::MassPricingCalls::RequestMultipleAudits(routeIDs) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(),
                                             [this](const MassPricingAudit& reply) { OnAuditsReceived(reply); });
}

void MassPricingData::OnAuditsReceived(const MassPricingAudit& reply) {
  int paid = 0;
  for (const MassPricingAudit::Audit& audit : reply.Audits) {
    const Ptr<Route> route = GetRouteById(audit.RouteID);
    if (!route) continue;
    // Read from the old route, before the audit is applied to the copy. An audit that cost nothing
    // does not use up a free one.
    if (route->Audit.Cost > 0) ++paid;
    const Ptr<Route> copy = GetCopyAndSaveInfo(*route);
    Propose(*copy, audit.Price);
    copy->ApplyAudit(audit);
    _dataRoutes.ReplaceRoute(copy);
  }
  OnPaid(&MassPricingGeneral::FreeAudits, paid);
  _atLeastOneAuditUnapplied.SetValue(false);
}

void MassPricingData::AskSimulationForAllRoutes(const Ids& routeIDs) {
  // Remembers the prices that are sent for each route. The reply names only the route and its
  // demand, and other prices may have been typed by the time it arrives.
  Tickets tickets;
  std::vector<APIJSON::MASSPRICING::SimulationPayloadElement> elements;
  for (const int routeID : routeIDs) {
    // Takes waiting prices before current ones, so that the simulation answers for what has been
    // typed.
    const auto priceOf = [&](Seats seat) { return GetPriceForRouteAndSeat(routeID, seat); };
    const SeatsModel prices{priceOf(Seats::Economic), priceOf(Seats::Business), priceOf(Seats::First),
                            priceOf(Seats::Cargo)};
    tickets.Set(routeID, prices);
    // The prices go by position: economic, business, first, cargo.
    elements.push_back({routeID, {prices.Economic, prices.Business, prices.First, prices.Cargo}});
  }
  Api::MassPricingCalls::RequestMultipleSimulations(elements) |
      SubscribeWithDefaultErrorAndRetryPopup(
          Lifetime(), [this, tickets](const MassPricingSimulation& reply) { OnSimulationsReceived(reply, tickets); });
}

void MassPricingData::OnSimulationsReceived(const MassPricingSimulation& reply, const Tickets& tickets) {
  int paid = 0;
  for (const auto& [routeID, demand] : reply.Simulations) {
    const Ptr<Route> route = GetRouteById(routeID);
    const SeatsModel* prices = tickets.Find(routeID);
    if (!prices) LogWarning(Format("The server has simulated route {0}, which nobody asked for", routeID));
    // Without the prices that were sent, nobody could say what the demand belongs to, so it is
    // dropped. A route that has left the page is passed over without a warning.
    if (!route || !prices) continue;
    if (route->SimulationCost > 0) ++paid;
    // The store holds what remains, so the route first works that out from the simulated demand.
    // Nothing on the route itself changes, and so no copy is made as it is for audits.
    StoreSimulationsForAllSeatsFor(routeID, *prices, route->GetRemainingDemandFromDemand(demand));
  }
  OnPaid(&MassPricingGeneral::FreeSimulations, paid);
}

void MassPricingData::AskSuperSimulationForAllRoutes(const Ids& routeIDs) {
  // Sends the day but no prices, because the reply brings prices of its own.
  Api::MassPricingCalls::RequestMultipleSuperSimulation(routeIDs, DayOfWeekID.Value()) |
      SubscribeWithDefaultErrorAndRetryPopup(
          Lifetime(), [this](const MassPricingSuperSimulation& reply) { OnSuperSimulationsReceived(reply); });
}

void MassPricingData::OnSuperSimulationsReceived(const MassPricingSuperSimulation& reply) {
  int paid = 0;
  for (const MassPricingSuperSimulation::SuperSimulation& simulation : reply.SuperSimulations) {
    const Ptr<Route> route = GetRouteById(simulation.RouteID);
    if (!route) continue;
    if (route->SuperSimulation.Cost > 0) ++paid;
    const Ptr<Route> copy = GetCopyAndSaveInfo(*route);
    Propose(*copy, simulation.Price);
    // What remains at the proposed prices: a demand of 300 with 120 passengers carried leaves 180.
    StoreSimulationsForAllSeatsFor(copy->ID, simulation.Price, simulation.Demand - simulation.CarriedPax);
    copy->ApplySuperSimulation(simulation);
    _dataRoutes.ReplaceRoute(copy);
  }
  // Uses up the same free count as simple simulations, as the button for all routes reckons it.
  OnPaid(&MassPricingGeneral::FreeSimulations, paid);
  _atLeastOneSuperSimulationUnapplied.SetValue(false);
}

// A locked route has no fields in which to take a price back, and the server would refuse all prices for its sake.
void MassPricingData::Propose(const Route& route, const SeatsModel& prices) {
  if (!route.IsTimeLockedProperty().Value()) StorePayloadsForAllSeatsFor(route.ID, prices, route.Price, false);
}

// Refreshes the player's resources after each reply, then takes the analyses that had a price off
// the free count that the member pointer picks. With 3 free ones and 5 such analyses the count
// ends at 0 and not at -2, since the other two were paid for. If none had a price, the general
// data stay untouched and observers hear nothing.
void MassPricingData::OnPaid(int MassPricingGeneral::*freeCount, int analyses) {
  Single<ResourcesContainer>().ActualizeResources();
  std::optional<MassPricingGeneral> general = _general.Value();
  if (!general || analyses == 0) return;
  (*general).*freeCount = std::max((*general).*freeCount - analyses, 0);
  _general.SetValue(general);
}
