/*
 * Answers the requests that read, analyse and change the prices of several routes in one go, on
 * top of the single-route functions from Prices.h. The reading handlers only look at the state,
 * whereas the analysing ones also charge the airline, and the pricing one puts new prices on the
 * routes. Simulations draw on the airline's free ones before they cost money. Where payment runs
 * in a loop of its own, it goes through the routes backwards, while the reply keeps the order of
 * the request. A Refusal thrown for one route ends the whole request.
 */
#include <algorithm>

#include "engine/reflect/Json.h"
#include "game/world/records/MassPricing.h"
#include "localserver/Answers.h"
#include "localserver/Pages.h"
#include "localserver/flying/Prices.h"
#include "localserver/network/Audits.h"

// The prices of many routes at once.
namespace Local {
namespace {

namespace MASSPRICING = APIJSON::MASSPRICING;

constexpr int PricedRoutesAPage = 20;

MASSPRICING::Seats AsSeats(const Classes& classes) { return {classes.eco, classes.bus, classes.first, classes.cargo}; }

// The range matters beyond the form: the number is used directly as an index into the seats of the
// seven weekdays.
int WeekdayAskedFor(const Visit& visit) { return visit.Number("dayOfWeek", {.min = 0, .max = 6}); }

// Keeps the order and any duplicates of the request. Without ids the result is empty, which
// TellCarried takes to mean all the airline's routes, while the analyses then simply do nothing.
Rows<Route> RoutesAskedFor(const Visit& visit) {
  Rows<Route> routes;
  for (const int id : visit.NumbersOrNone("lineIds[]")) routes.emplace_back(visit.Own<Route>(id));
  return routes;
}

template <class Element>
std::vector<Element> PriceListOfForm(const Visit& visit, std::string_view name) {
  // The whole list is read before its first element is used, so a text that doesn't parse is
  // refused before a route is simulated or priced.
  const auto list = Engine::TryFromJson<std::vector<Element>>(visit.Text(name));
  if (!list) throw Refusal(Format("{0} is no list of prices", name));
  return *list;
}

// The free analyses go to the last routes of a list, where the client puts the dearest.
Rows<Route> InOrderOfPayment(Rows<Route> routes) {
  // Works on its own copy, so the caller can still answer in the order that was asked for.
  std::reverse(routes.begin(), routes.end());
  return routes;
}

// Uses up one free simulation, or charges the route's price once none is left. With 2 left and the
// routes A, B and C in payment order C, B, A, the routes C and B are free and A is paid for.
void PaySimulationUnlessFree(State& state, const Airline& airline, const Route& route) {
  if (const auto free = state.About<FreeSimulations>(airline); free.left > 0) {
    state.Change(free, [](FreeSimulations& used) { --used.left; });
  } else {
    PaySimulation(state, route);
  }
}

// A rolling day of real time, not a calendar day: a result that is exactly a day old no longer
// counts. A route that never had one holds 0 and so isn't fresh.
bool HasFreshSuperSimulation(const State& state, const Route& route) {
  return state.About<Pricing>(route).superSimulatedAt > state.Now() - Day;
}

// ---------------------------------------------------------------- Reading

MASSPRICING::Route DescribeForPricing(const State& state, const Route& route, int weekday) {
  const Pricing pricing = state.About<Pricing>(route);
  const auto audit = LastAudit(state, route);
  const Classes carried = SeatsOffered(state, route)[weekday];
  MASSPRICING::Route described{.id = route.id,
                               .simulationCost = SimulationPrice(state, route),
                               .purchaseDate = Date(route.openedAt).date,
                               .aOneName = route.From().airport->i,
                               .aTwoName = route.To().airport->i,
                               .lockedUntil = Date(pricing.lockedUntil).date,
                               .price = AsSeats(route.prices),
                               .demand = AsSeats(RouteDemand(state, route)),
                               .carriedPax = AsSeats(carried),
                               .audit = {AuditPrice(state, state.Get<Airline>(route.airline), route.To()),
                                         audit.reliability, AsSeats(audit.price)},
                               .superSimulation = {.cost = SimulationPrice(state, route)}};
  // Or every route would pass the filter for demand that is left.
  if (!state.Get<Airline>(route.airline).hasCargo) described.demand.cargo = carried.cargo;
  // A fresh result is shown again at a cost of 0, coins aside. Its second field tells whether the
  // seats it was made for equal those of the weekday now asked for, since the stored result may
  // belong to another day or to an older week.
  if (HasFreshSuperSimulation(state, route)) {
    const SuperSimulated& last = pricing.superSimulation;
    described.superSimulation = {0, last.carried == carried, AsSeats(last.prices), AsSeats(last.demand),
                                 AsSeats(last.carried)};
  }
  return described;
}

MASSPRICING::MassPricingHubLinesBaseRaw ListPricesOfHub(Visit& visit) {
  // Sorted before the page is cut out, as otherwise a route could turn up on two pages or on none.
  Rows<Route> routes = visit.state.Where(&Route::hub, visit.Own<Hub>(visit.Number(0)).id);
  // The client sorts only within a page, by name unless it is told otherwise.
  std::ranges::sort(routes, {}, [](const Route& route) { return route.To().airport->i; });
  const int weekday = WeekdayAskedFor(visit);
  MASSPRICING::MassPricingHubLinesBaseRaw reply;
  reply.freeAudits = visit.state.About<Audits>(visit.Airline()).free;
  reply.freeSimulations = visit.state.About<FreeSimulations>(visit.Airline()).left;
  reply.superSimulationCvcPrice = SuperSimulationCoins;
  for (const Route& route : PageOf(routes, visit.Number("page", {.min = 1}), PricedRoutesAPage, reply)) {
    reply.lines.push_back(DescribeForPricing(visit.state, route, weekday));
  }
  return reply;
}
ANSWER("GET /hub/*/lines/pricing", ListPricesOfHub)

MASSPRICING::RemainingDemandBaseRaw TellCarried(Visit& visit) {
  const int weekday = WeekdayAskedFor(visit);
  Rows<Route> routes = RoutesAskedFor(visit);
  if (routes.empty()) routes = visit.state.AllOf<Route>(visit.Airline());
  MASSPRICING::RemainingDemandBaseRaw reply;
  for (const Route& route : routes)
    reply.lines.push_back({route.id, AsSeats(SeatsOffered(visit.state, route)[weekday])});
  return reply;
}
ANSWER("GET /lines/paxCarried", TellCarried)

// ---------------------------------------------------------------- Analyses

MASSPRICING::MultipleAuditsRaw AuditMany(Visit& visit) {
  const Rows<Route> routes = RoutesAskedFor(visit);
  MASSPRICING::MultipleAuditsRaw reply;
  for (const Route& route : routes) {
    // LastAudit reads the time that MakeAudit has just stored, so it has to come second. The new
    // audit is then 0 days old, and its reliability is 0, the best value.
    MakeAudit(visit.state, route);
    const auto audit = LastAudit(visit.state, route);
    reply.audits.push_back({route.id, audit.date, audit.reliability, AsSeats(audit.price)});
  }
  // Payment waits until each route has been audited, so a route that MakeAudit refuses stops the
  // request before anything is charged.
  for (const Route& route : InOrderOfPayment(routes)) PayAudit(visit.state, visit.Airline(), route.To());
  return reply;
}
ANSWER("POST /audit/internal/many", AuditMany)

MASSPRICING::MultipleSimulationRaw SimulateMany(Visit& visit) {
  Rows<Route> routes;
  MASSPRICING::MultipleSimulationRaw reply;
  for (const auto& asked : PriceListOfForm<MASSPRICING::SimulationPayloadElement>(visit, "linesPrices")) {
    // Both references point into lists that grow with the next element, so they may be used only
    // within this turn of the loop.
    const Route& route = routes.emplace_back(visit.Own<Route>(asked.lineId));
    auto& simulation = reply.simulations.emplace_back();
    simulation.lineId = route.id;
    simulation.pax =
        AsSeats(Simulate(visit.state, route, {asked.priceEco, asked.priceBus, asked.priceFirst, asked.priceCargo}));
  }
  for (const Route& route : InOrderOfPayment(routes)) PaySimulationUnlessFree(visit.state, visit.Airline(), route);
  return reply;
}
ANSWER("POST /line/price/simulation/many", SimulateMany)

// Another one for the same route within a day costs only its coins, as the client then says.
MASSPRICING::MultipleSuperSimulationRaw SuperSimulateMany(Visit& visit) {
  const Rows<Route> routes = RoutesAskedFor(visit);
  const int weekday = WeekdayAskedFor(visit);
  for (const Route& route : InOrderOfPayment(routes)) {
    // Has to run before SuperSimulate, which stamps the route with the present time. Afterwards
    // the route would count as fresh, and its simulation would never be charged.
    if (!HasFreshSuperSimulation(visit.state, route)) PaySimulationUnlessFree(visit.state, visit.Airline(), route);
    PaySuperSimulationCoins(visit.state, route);
  }
  MASSPRICING::MultipleSuperSimulationRaw reply;
  for (const Route& route : routes) {
    const SuperSimulated result = SuperSimulate(visit.state, route, weekday);
    reply.superSimulation.push_back(
        {route.id, AsSeats(result.prices), AsSeats(result.demand), AsSeats(result.carried)});
  }
  return reply;
}
ANSWER("POST /pricing/supersimulation/masstool", SuperSimulateMany)

// ---------------------------------------------------------------- New prices

MASSPRICING::PriceApplicationResultRaw PriceMany(Visit& visit) {
  using Asked = MASSPRICING::PricesPayloadElement;
  // The client marks a class that it leaves alone with Unchanged, and that class keeps its present
  // price. SetPrices still locks the route, even when all four are unchanged.
  const auto orKept = [](int price, int present) { return price == Asked::Unchanged ? present : price; };
  MASSPRICING::PriceApplicationResultRaw reply;
  for (const Asked& asked : PriceListOfForm<Asked>(visit, "linePrices")) {
    const Route& route = visit.Own<Route>(asked.lineId);
    // A copy, because the reply needs the prices from before SetPrices replaces the route's row.
    const Classes old = route.prices;
    // The same route twice in one list is refused the second time, as the first change has locked
    // it.
    SetPrices(visit.state, route,
              {orKept(asked.priceEco, old.eco), orKept(asked.priceBus, old.bus), orKept(asked.priceFirst, old.first),
               orKept(asked.priceCargo, old.cargo)});
    // Looks the route up again, so that the profile is made from the row that SetPrices has just
    // put.
    const auto now = ProfileOf(visit.state, visit.Own<Route>(asked.lineId));
    reply.lines.push_back({now.id, now.name, AsSeats(old), AsSeats(now.price), AsSeats(now.demand),
                           AsSeats(now.remainingDemand), now.lockedUntil});
  }
  return reply;
}
ANSWER("POST /line/prices", PriceMany)

}  // namespace
}  // namespace Local
