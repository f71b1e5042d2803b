/*
 * Sets the prices of a route, and works out and charges the analyses that help to choose them.
 * What it remembers about a route is a Pricing row with the lock, the time of the last audit and
 * the last super simulation. Changes and analyses first pass CheckPriceable, and trial prices are
 * tried on a copy of the route, so the stored one changes only through SetPrices. The analysing
 * functions take no payment themselves: their callers do, here for one route and elsewhere for
 * many. The handlers at the end run the analysis before they charge for it, so a refused one costs
 * nothing.
 */
#include "localserver/flying/Prices.h"

#include <algorithm>

#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/network/Audits.h"
#include "localserver/research/Research.h"

namespace Local {

// SuperSimulated has no base, since it is stored inside a Pricing and is no row of its own.
FIELDS_DEFINED(SuperSimulated, void, prices, demand, carried)
FIELDS_DEFINED(Pricing, Row, lockedUntil, auditedAt, superSimulatedAt, superSimulation)
FIELDS_DEFINED(FreeSimulations, Row, left)

namespace {

// A higher number means a less reliable audit. This one stands both for an audit that was never
// made and for the oldest age that is told.
constexpr int LeastReliable = 100;

const Category SimulationFees{"simulation", "network", "Simulations"};

const Airline& OwnerOf(const State& state, const Route& route) { return state.Get<Airline>(route.airline); }

// Below the audit's price a full cabin earns less than a half empty one does at it.
int PriceThatFills(const State& state, Route route, int Classes::*travelClass, int seats) {
  // Searches by halving for the lowest price, from the audit's upwards, at which demand fits the
  // seats. This relies on demand not rising with the price. The route is a copy, so the trial
  // prices stay out of the state, and the other classes keep their present prices. If the range is
  // down to 100 to 107 and demand fits from 104 on, it tries 103 (too many), 105 and 104 (both
  // fit), and returns 104. If no tried price fits, it ends at HighestTicketPrice.
  int low = AuditPrices(route.distance).*travelClass;
  if (seats == 0) return low;  // only a price that nobody pays leaves no demand then
  int high = HighestTicketPrice;
  while (low < high) {
    // Rounds down, so it is always below high. Both branches therefore narrow the range, and the
    // loop ends.
    const int tried = route.prices.*travelClass = low + (high - low) / 2;
    if (RouteDemand(state, route).*travelClass <= seats) {
      high = tried;
    } else {
      low = tried + 1;
    }
  }
  return low;
}

// The row belongs to the route, so it goes when the route is closed.
void ForgetPricing(State& state, const Route& route) { state.Remove(state.About<Pricing>(route)); }
HOOK(ClosingRoute, ForgetPricing)

}  // namespace

// ---------------------------------------------------------------- Prices

void CheckPriceable(const State& state, const Route& route) {
  if (state.Get<Hub>(route.hub).status != HubStatus::Normal) throw Refusal(route.Name() + " belongs to a subsidiary");
}

Route AtPrices(const State& state, Route route, const Classes& prices) {
  // An airline without cargo can send or reckon any cargo price: it is dropped here, for real
  // changes as well as for simulations.
  const int cargo = OwnerOf(state, route).hasCargo ? prices.cargo : route.prices.cargo;
  route.prices = {prices.eco, prices.bus, prices.first, cargo};
  for (const auto travelClass : TravelClasses) {
    const int price = route.prices.*travelClass;
    // Both ends are allowed: 0 and HighestTicketPrice pass. As each way to a price leads through
    // this function, simulations refuse the same prices that a change would.
    if (price < 0 || price > HighestTicketPrice) throw Refusal(Format("{0} is no price for {1}", price, route.Name()));
  }
  return route;
}

void SetPrices(State& state, const Route& route, const Classes& prices) {
  CheckPriceable(state, route);
  Pricing pricing = state.About<Pricing>(route);
  // A route that was never priced has 0 here and passes. The lock runs in real time and ends at
  // the very second it names. It isn't compared with the old prices, so setting the same ones
  // again locks the route as well.
  if (pricing.lockedUntil > state.Now()) throw Refusal(Format("The prices of {0} are locked", route.Name()));
  pricing.lockedUntil = state.Now() + PriceLock;
  state.Put(pricing);
  state.Put(AtPrices(state, route, prices));
}

// ---------------------------------------------------------------- Analyses

void MakeAudit(State& state, const Route& route) {
  CheckPriceable(state, route);
  // Only the time is stored. LastAudit works out the figures whenever they are read.
  state.Change(state.About<Pricing>(route), [&](Pricing& pricing) { pricing.auditedAt = state.Now(); });
}

// Gives the whole demand at those prices, regardless of the seats on offer, and stores nothing.
Classes Simulate(const State& state, const Route& route, const Classes& prices) {
  CheckPriceable(state, route);
  return RouteDemand(state, AtPrices(state, route, prices));
}

SuperSimulated SuperSimulate(State& state, const Route& route, int weekday) {
  SuperSimulated result{.carried = SeatsOffered(state, route).at(weekday)};
  for (const auto travelClass : TravelClasses) {
    // Each class is searched on its own, against its own seats.
    result.prices.*travelClass = PriceThatFills(state, route, travelClass, result.carried.*travelClass);
  }
  // Puts the route's own cargo price back for an airline without cargo, so that the prices told
  // are those that the demand below is reckoned with.
  result.prices = AtPrices(state, route, result.prices).prices;
  result.demand = Simulate(state, route, result.prices);
  // Kept so that the pricing of a hub can show the result again for a day without a new payment.
  state.Change(state.About<Pricing>(route), [&](Pricing& pricing) {
    pricing.superSimulatedAt = state.Now();
    pricing.superSimulation = result;
  });
  return result;
}

int SimulationPrice(const State& state, const Route& route) {
  // A quarter of the destination's plain audit price, which is then adjusted by the airline's
  // research. The cast drops any fraction.
  return static_cast<int>(AfterResearch(state, OwnerOf(state, route), "SimulationPrice", AuditPrice(route.To()) / 4));
}

void PaySimulation(State& state, const Route& route) {
  Pay(state, OwnerOf(state, route), SimulationFees, SimulationPrice(state, route), {.label = route.Name()});
}

void PaySuperSimulationCoins(State& state, const Route& route) {
  Pay(state, OwnerOf(state, route), SimulationFees, SuperSimulationCoins,
      {.label = route.Name(), .currency = CurrencyType::ZURedod});
}

APIJSON::AUDIT::AuditWithInt LastAudit(const State& state, const Route& route) {
  APIJSON::AUDIT::AuditWithInt audit;
  audit.reliability = LeastReliable;
  const Time auditedAt = state.About<Pricing>(route).auditedAt;
  // Returns without prices and with the worst reliability, for an audit that was never made.
  if (auditedAt == 0) return audit;

  // The figures are those of the present state, not of the moment of the audit: only the date and
  // the reliability tell its age.
  const Route recommended = AtPrices(state, route, AuditPrices(route.distance));
  audit.date = Date(state.GameTime(OwnerOf(state, route), auditedAt));
  audit.tax = route.To().airport->t;
  audit.activity = Activity(route.To());
  audit.price = recommended.prices;
  audit.demand = RouteDemand(state, recommended);
  // The age counts whole real days, although the date above is shown in the game's time. An audit
  // made 36 hours ago gives 1, and one from 250 days ago is held at 100.
  audit.reliability = static_cast<int>(std::min<Time>((state.Now() - auditedAt) / Day, LeastReliable));
  return audit;
}

APIJSON::LINE::LineProfile ProfileOf(const State& state, const Route& route) {
  const Airline& airline = OwnerOf(state, route);
  APIJSON::LINE::LineProfile profile;
  profile.id = route.id;
  profile.name = route.Name();
  profile.flagPath = FlagPath(route.To().country);
  profile.distance = route.distance;
  profile.category = route.Category();
  profile.price = route.prices;
  profile.demand = RouteDemand(state, route);
  // Today is the weekday on the airline's game clock, not the real one.
  profile.remainingDemand = RemainingDemand(state, route)[Weekday(state.GameNow(airline))];
  profile.audit = {AuditPrice(state, airline, route.To()), state.About<Audits>(airline).free, LastAudit(state, route)};
  profile.lockedUntil = Date(state.About<Pricing>(route).lockedUntil);
  profile.simulation.cost = SimulationPrice(state, route);
  profile.hubStatus = static_cast<int>(state.Get<Hub>(route.hub).status);
  // Called last, so whoever hangs on the hook gets a profile that is already filled in and may add
  // to it or overwrite it.
  DescribingRoute(state, route, profile);
  return profile;
}

// ---------------------------------------------------------------- Answers for one route

namespace {

const Route& RouteOfForm(const Visit& visit) { return visit.Own<Route>(visit.Number("lineId")); }

Classes PricesOfForm(const Visit& visit) {
  return {visit.Number("priceEco"), visit.Number("priceBus"), visit.Number("priceFirst"), visit.Number("priceCargo")};
}

APIJSON::LINE::LineProfileResult PriceRoute(Visit& visit) {
  SetPrices(visit.state, RouteOfForm(visit), PricesOfForm(visit));
  APIJSON::LINE::LineProfileResult reply;
  // The route is looked up anew, so that the profile shows the prices and the lock just set.
  reply.line = ProfileOf(visit.state, RouteOfForm(visit));
  return reply;
}
ANSWER("POST /line/price", PriceRoute)

APIJSON::AUDIT::InternalAuditResult AuditOwnRoute(Visit& visit) {
  const Route& route = visit.Own<Route>(visit.Number(0));
  MakeAudit(visit.state, route);
  PayAudit(visit.state, visit.Airline(), route.To());
  APIJSON::AUDIT::InternalAuditResult reply;
  reply.audit = LastAudit(visit.state, route);
  return reply;
}
ANSWER("POST /audit/internal/new/*", AuditOwnRoute)

APIJSON::LINE::SimulationResult SimulateRoute(Visit& visit) {
  const Route& route = RouteOfForm(visit);
  APIJSON::LINE::SimulationResult reply;
  reply.simulation.pax = Simulate(visit.state, route, PricesOfForm(visit));
  // Always paid for here, since the free simulations aren't consulted for a single route.
  PaySimulation(visit.state, route);
  return reply;
}
ANSWER("POST /line/price/simulation", SimulateRoute)

// The form names no day, so it is for today.
APIJSON::LINE::SuperSimulationResult SuperSimulateRoute(Visit& visit) {
  const Route& route = RouteOfForm(visit);
  const SuperSimulated result = SuperSimulate(visit.state, route, Weekday(visit.state.GameNow(visit.Airline())));
  // Charged each time along with the coins, also when the last result is less than a day old,
  // unlike in the pricing of a whole hub.
  PaySimulation(visit.state, route);
  PaySuperSimulationCoins(visit.state, route);
  APIJSON::LINE::SuperSimulationResult reply;
  reply.simulation = {result.demand, result.prices};
  return reply;
}
ANSWER("POST /line/price/supersimulation", SuperSimulateRoute)

void SetFreeSimulations(State& state, const Airline& airline, const int& count) {
  state.Change(state.About<FreeSimulations>(airline), [&](FreeSimulations& free) { free.left = count; });
}
RECIPE("freeSimulations", Stage::Present, SetFreeSimulations)

}  // namespace
}  // namespace Local
