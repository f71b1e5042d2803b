/*
 * Sells routes and hubs back for half of the price stored with them. Each sale books the money
 * first and removes the rows afterwards, because the price, the label and the id are read from
 * them. A subsidiary is refused before anything is booked.
 */
#include "localserver/network/Sales.h"

#include "game/world/records/HubTrade.h"
#include "localserver/Answers.h"

namespace Local {
namespace {

constexpr Money PercentGivenBack = 50;

const Category RouteSales{"line.sale", "network", "Sale of routes"};
const Category HubSales{"hub.sale", "network", "Sale of hubs"};

APIJSON::LINE::LineClose CloseLine(Visit& visit) {
  SellRoute(visit.state, visit.Own<Route>(visit.Number("lineId")));
  APIJSON::LINE::LineClose reply;
  reply.lineDistance = APIJSON::LINE::LineDistance{NetworkLength(visit.state, visit.Airline())};
  return reply;
}
ANSWER("POST /line/close", CloseLine)

APIJSON::HUBS::HubSellPrices TellPriceOfHub(Visit& visit) {
  APIJSON::HUBS::HubSellPrices reply;
  reply.prices.totalSellPrice = SalePrice(visit.state, visit.Own<Hub>(visit.Number("hubId")));
  return reply;
}
ANSWER("GET /hub/sell/prices", TellPriceOfHub)

}  // namespace

Money SalePrice(const Route& route) { return route.price * PercentGivenBack / 100; }

Money SalePrice(const State& state, const Hub& hub) {
  // A hub of 1,000,000 with routes of 200,000 and 100,000 brings 500,000 + 100,000 + 50,000 =
  // 650,000.
  Money total = hub.price * PercentGivenBack / 100;
  for (const Route& route : state.Where(&Route::hub, hub.id)) total += SalePrice(route);
  return total;
}

void SellRoute(State& state, const Route& route) {
  RefuseSubsidiary(state.Get<Hub>(route.hub));
  Book(state, state.Get<Airline>(route.airline), RouteSales, SalePrice(route),
       {.label = route.Name(), .subject = route.id});
  CloseRoute(state, route);
}

void SellHub(State& state, const Hub& hub, const Hub& receiver) {
  RefuseSubsidiary(hub);
  if (receiver.id == hub.id) throw Refusal("Another hub must receive the aircraft");
  Book(state, state.Get<Airline>(hub.airline), HubSales, SalePrice(state, hub),
       {.label = hub.Place().airport->i, .subject = hub.id});
  // The routes are closed and not sold, as the amount booked above includes them already.
  // SellingHub then runs with the hub still in the state.
  for (const Route& route : state.Where(&Route::hub, hub.id)) CloseRoute(state, route);
  SellingHub(state, hub, receiver);
  state.Remove(hub);
}

}  // namespace Local
