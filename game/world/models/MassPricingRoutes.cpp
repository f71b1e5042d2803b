/*
 * Builds the routes of the mass pricing screen from their records, updates their figures and keeps
 * the list that holds them. Whatever changes the carried passengers or the super simulation must
 * judge again whether the two still match. A locked route runs a countdown, which the list stops
 * when the route is replaced or cleared.
 */
#include "game/world/models/MassPricingRoutes.h"

#include <algorithm>

#include "game/foundation/reactive/Collections.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/Dates.h"
#include "game/world/DUVContainer.h"

// ---------------------------------------------------------------- A route

namespace {

// Never returns null, so that the route can dereference both of its airports.
Ptr<MassPricingRoutes::Airport> AirportOrItsCode(const std::string& iata) {
  if (auto known = Single<DUVContainer>().GetAirportWithIATA(iata)) return known;
  const auto unknown = Make<MassPricingRoutes::Airport>();
  unknown->i = iata;
  return unknown;
}

FlagPath FlagOfTerritory(const MassPricingRoutes::Airport& airport) {
  // An airport made from its code alone may have no territory; its flag path is then empty.
  const auto territory = airport.Territory();
  return {territory ? territory->f : ""};
}

}  // namespace

MassPricingRoutes::Route::Route(const APIJSON::MASSPRICING::Route& route) {
  ID = route.id;
  PurchaseDate = CVTools::GetDateTime(route.purchaseDate);
  LockedUntilDate = CVTools::GetDateTime(route.lockedUntil);
  StartAirport = AirportOrItsCode(route.aOneName);
  EndAirport = AirportOrItsCode(route.aTwoName);
  DepartureFlagPath = FlagOfTerritory(*StartAirport);
  ArrivalFlagPath = FlagOfTerritory(*EndAirport);
  Price = ToSeatsModel(route.price);
  Demand = ToSeatsModel(route.demand);
  CarriedPax = ToSeatsModel(route.carriedPax);

  // Only a hub at the departure airport counts, and there may be none. Its event makes audit and
  // simulation free: a cost of 500 becomes 0.
  const auto hub = Single<DUVContainer>().GetHubAt(*StartAirport);
  const bool isFree = hub && hub->HubEvent().FreeSimulationAndAudit();
  SimulationCost = isFree ? 0 : route.simulationCost;
  Audit = {isFree ? 0 : route.audit.cost, route.audit.reliability, ToSeatsModel(route.audit.price)};
  SuperSimulation = {.Cost = SimulationCost,
                     .Price = ToSeatsModel(route.superSimulation.price),
                     .Demand = ToSeatsModel(route.superSimulation.demand),
                     .CarriedPax = ToSeatsModel(route.superSimulation.carriedPax)};
  // Needs both sets of carried passengers, so it comes after they are filled.
  JudgeSuperSimulation();
  LaunchCountdown();
}

// Copies the figures only. The lock and the countdown start anew from the date, so a copy made
// after the lock has ended is unlocked.
MassPricingRoutes::Route::Route(const Route& other) : RouteFigures(other) { LaunchCountdown(); }

void MassPricingRoutes::Route::LaunchCountdown() {
  if (LockedUntilDate <= Single<ServerTime>().Time()) return;
  // Set before the countdown starts, so that its expiry has the last word.
  _isTimeLocked.SetValue(true);
  CountdownUtils::StartCountdown(*this, LockedUntilDate);
}

void MassPricingRoutes::Route::ApplyNewCarriedPAX(const SeatsModel& carried) {
  CarriedPax = carried;
  JudgeSuperSimulation();
}

void MassPricingRoutes::Route::ApplyAudit(const MassPricingAudit::Audit& audit) {
  // The cost isn't named and so falls back to 0.
  Audit = {.Reliability = audit.Reliability, .Price = audit.Price};
}

void MassPricingRoutes::Route::ApplySuperSimulation(const MassPricingSuperSimulation::SuperSimulation& simulation) {
  // Replaces the whole value, which resets the cost to 0 and the reliability to false until it is
  // judged again.
  SuperSimulation = {.Price = simulation.Price, .Demand = simulation.Demand, .CarriedPax = simulation.CarriedPax};
  JudgeSuperSimulation();
}

// ---------------------------------------------------------------- The list

MassPricingRoutes::MassPricingRoutes() : _routeList(ObserveCollectionChanges(_routes) | Skip(1) | Share()) {}

void MassPricingRoutes::Clear() {
  // Comes first, as the list is what leads to the countdowns.
  StopCountdowns();
  _routes.Clear();
}

void MassPricingRoutes::ReplaceRoute(Ptr<Route> route) {
  const auto old = std::ranges::find_if(_routes, [&](const Ptr<Route>& listed) { return Same(listed, route); });
  if (old == _routes.end()) return Add(std::move(route));
  // If the same object is put back, its countdown must go on.
  if (*old != route) (*old)->CountdownDisposable().Clear();
  _routes.Set(static_cast<std::size_t>(old - _routes.begin()), std::move(route));
}

void MassPricingRoutes::StopCountdowns() {
  for (const Ptr<Route>& route : _routes) route->CountdownDisposable().Clear();
}
