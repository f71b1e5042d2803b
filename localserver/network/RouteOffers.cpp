// Where a hub can open a route to, and for how much.
#include <algorithm>

#include "game/foundation/text/FlightConstants.h"
#include "game/world/records/Lines.h"
#include "localserver/Answers.h"
#include "localserver/network/Audits.h"
#include "localserver/network/Sales.h"

namespace Local {
namespace {

constexpr int NoRouteFromThisHub = 321;

const Category RoutePurchases{"line.purchase", "buy_line", "Purchase of routes"};

// Checks the same as OwnNormalHub, but its refusal carries a code of its own.
const Hub& HubThatMayGrow(const Visit& visit, int id) {
  const Hub& hub = visit.Own<Hub>(id);
  if (hub.status != HubStatus::Normal) {
    throw Refusal(NoRouteFromThisHub, Format("{0} is a subsidiary and opens no routes", hub.Place().airport->i));
  }
  return hub;
}

// Takes the subsidy off the list price first and the promotion off the rest. A list price of
// 100,000 to an airport of category 2 whose id is divisible by 11 becomes 80,000 and then 72,000,
// if no handler changes the reduction.
APIJSON::LINE::Price PriceOfOpening(const Visit& visit, const Route& route) {
  const int subsidies = route.To().airport->cat <= 2 ? 20 : 0;
  int reduction = route.to % 11 == 0 ? 10 : 0;
  ReducingRoutePrice(visit.state, visit.Airline(), route.To(), reduction);
  const Money subsidised = route.price * (100 - subsidies) / 100;
  return {.raw = route.price,
          .subvention = static_cast<float>(subsidies),
          .priceBeforePromo = static_cast<float>(subsidised),
          .promoPercentage = -reduction,
          .final = subsidised * (100 - reduction) / 100};
}

APIJSON::LINE::OpenHubLine OfferRoutes(Visit& visit) {
  const Hub& hub = HubThatMayGrow(visit, visit.Number(0));
  const int territory = visit.Number(1);
  const int freeAudits = visit.state.About<Audits>(visit.Airline()).free;
  const std::vector<int> audited = visit.state.About<AuditedDestinations>(hub).airports;

  APIJSON::LINE::OpenHubLine reply;
  bool isKnown = false;
  for (const Place& place : TheWorld().Places()) {
    const APIJSON::DUV_WORLD::Airport& airport = *place.airport;
    if (airport.ctry != territory && airport.TerritoryId() != territory) continue;
    // Set before the filter below, so a known country with nothing left to offer gives an empty
    // list and no refusal.
    isKnown = true;
    const Route route = RouteFrom(hub, place);
    // Leaves out what OpenRoute would refuse: closed airports, routes that are too short and those
    // that the hub has already.
    if (!airport.av || route.distance < FlightConstants::MinRouteDistanceKM || FindRoute(visit.state, hub, place)) {
      continue;
    }
    APIJSON::LINE::OpenHubLineAirport& offer = reply.list.emplace_back();
    offer.id = airport.id;
    offer.iata = airport.i;
    offer.name = airport.n;
    offer.city = airport.ct;
    offer.activity = Activity(place);
    offer.distance = route.distance;
    offer.tax = airport.t;
    offer.category = airport.cat;
    offer.price = PriceOfOpening(visit, route);
    offer.audit.priceWFB = AuditPrice(visit.state, visit.Airline(), place);
    offer.audit.countFree = freeAudits;
    // Demand is told only for destinations audited from this hub, and at the audit's prices, which
    // RouteFrom has set.
    if (std::ranges::count(audited, airport.id) > 0)
      offer.audit.pax = APIJSON::LINE::Pax(RouteDemand(visit.state, route));
  }
  if (!isKnown) throw Refusal("There is no such country");
  return reply;
}
ANSWER("GET /line/open/*/*", OfferRoutes)

const Route& OpenPaidRoute(const Visit& visit) {
  if (const Route* first = BoughtInTutorial<Route>(visit)) return *first;
  Route wanted = RouteFrom(HubThatMayGrow(visit, visit.Number("hubId")), TheWorld().At(visit.Text("iata")));
  wanted.prices = PercentOf(wanted.prices, 90);  // so that the first audit pays
  // Up to here the price is the list price, which PriceOfOpening reads. From here on it is what
  // the player pays, and a sale gives back a part of that.
  wanted.price = PriceOfOpening(visit, wanted).final;
  // Opening comes first: it may refuse the route, and the payment needs the route's id.
  const Route& route = OpenRoute(visit.state, wanted);
  Pay(visit.state, visit.Airline(), RoutePurchases, route.price, {.label = route.Name(), .subject = route.id});
  return route;
}

APIJSON::LINE::LineOpenResult BuyRoute(Visit& visit) {
  const Route& route = OpenPaidRoute(visit);
  APIJSON::LINE::LineOpenResult reply;
  reply.line.id = route.id;
  reply.line.name = route.Name();
  reply.line.distance = route.distance;
  // Measured after the opening, so the new route counts.
  reply.lineDistance = APIJSON::LINE::LineDistance{NetworkLength(visit.state, visit.Airline())};
  return reply;
}
ANSWER("POST /line/open", BuyRoute)

void ForgetAuditsOfSoldHub(State& state, const Hub& sold, const Hub&) {
  // The record belongs to the hub, so it is removed while the hub is still in the state: SellHub
  // removes the hub only after this hook.
  state.Remove(state.About<AuditedDestinations>(sold));
}
HOOK(SellingHub, ForgetAuditsOfSoldHub)

}  // namespace
}  // namespace Local
