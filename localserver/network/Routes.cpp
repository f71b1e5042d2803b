/*
 * Builds, opens, closes and measures routes, and works out the demand on them. RouteFrom makes a
 * draft with default prices, callers may change it, and OpenRoute checks it and adds it to the
 * state; payment is left to the caller. Demand follows from the two airports, the distance and the
 * route's own prices. Hooks put the lengths of routes into the replies about hubs and loading, and
 * the recipe for routes goes through OpenRoute as well.
 */
#include "localserver/network/Routes.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/text/FlightConstants.h"
#include "game/world/records/Routes.h"
#include "game/world/records/StartUp.h"
#include "localserver/Answers.h"
#include "localserver/Recipes.h"

namespace Local {

FIELDS_DEFINED(Route, Row, hub, from, to, distance, prices, openedAt, price)

int Route::Category() const { return std::min(From().airport->cat, To().airport->cat); }
std::string Route::Name() const { return From().airport->i + " - " + To().airport->i; }

Route RouteFrom(const Hub& hub, const Place& to) {
  Route route{{0, hub.airline}, hub.id, hub.airport, to.airport->id, Distance(hub.Place(), to)};
  route.prices = AuditPrices(route.distance);
  // For 1,000 km between airports of categories 5 and 7 this is (200 + 400) * 12 * 100 = 720,000.
  route.price = Money{200 + route.distance * 2 / 5} * (hub.Place().airport->cat + to.airport->cat) * 100;
  return route;
}

// Looks only for routes that start at this hub, so two hubs may each have a route to the other.
// Null when there is none.
const Route* FindRoute(const State& state, const Hub& hub, const Place& to) {
  for (const Route& route : state.Where(&Route::to, to.airport->id)) {
    if (route.hub == hub.id) return &route;
  }
  return nullptr;
}

// Works on its own copy and sets only openedAt, so the caller must have settled prices and price
// before.
const Route& OpenRoute(State& state, Route route) {
  if (!route.To().airport->av) throw Refusal(Format("{0} is closed", route.To().airport->i));
  if (route.distance < FlightConstants::MinRouteDistanceKM) throw Refusal(route.Name() + " is too short");
  if (FindRoute(state, state.Get<Hub>(route.hub), route.To())) throw Refusal(route.Name() + " is yours already");
  route.openedAt = state.Now();
  return state.Add(state.Get<Airline>(route.airline), route);
}

void CloseRoute(State& state, const Route& route) {
  // Comes before the removal, so handlers still find the route in the state.
  ClosingRoute(state, route);
  state.Remove(route);
}

int LengthOfRoutes(const State& state, const Hub& hub) {
  int length = 0;
  for (const Route& route : state.Where(&Route::hub, hub.id)) length += route.distance;
  return length;
}

int NetworkLength(const State& state, const Airline& airline) {
  int total = 0;
  // Subsidiaries count as 0, also while they are being taken back. A hub of another status counts
  // in full.
  for (const Hub& hub : state.AllOf<Hub>(airline)) total += hub.IsFrozen() ? 0 : LengthOfRoutes(state, hub);
  return total;
}

// ---------------------------------------------------------------- Demand

Classes AuditPrices(int distance) {
  // At 3,000 km these are 350, 720, 1,250 and 3,600. Integer division drops fractions.
  return {50 + distance / 10, 120 + distance / 5, 250 + distance / 3, 600 + distance};
}

Classes PercentOf(Classes prices, int percent) {
  for (const auto travelClass : TravelClasses) {
    // Multiplied before it is divided, and the fraction is dropped: 155 at 90 percent is 139.
    prices.*travelClass = static_cast<int>(Money{prices.*travelClass} * percent / 100);
  }
  return prices;
}

Classes RouteDemand(const State& state, const Route& route) {
  // In the order of TravelClasses, since the loop below uses one index for both.
  constexpr double shares[] = {40, 6, 1.8, 6};
  const Place& from = route.From();
  const Place& to = route.To();
  // Halves the demand at 6,000 km and leaves a third of it at 12,000 km.
  const double nearness = 1 / (1 + route.distance / 6000.0);
  const double size = from.airport->cat * to.airport->cat * (0.6 + 0.2 * (from.demand + to.demand)) * nearness;
  const Classes usual = AuditPrices(route.distance);

  Classes demand;
  for (std::size_t i = 0; i < std::size(TravelClasses); ++i) {
    const auto travelClass = TravelClasses[i];
    // Nobody pays twice the usual price.
    const double willing =
        std::clamp(2 - static_cast<double>(route.prices.*travelClass) / usual.*travelClass, 0.0, 2.0);
    // With a size of 20, economy gets 800 at the usual price, 400 at one and a half times that,
    // and none from double on. Price times willingness peaks at the usual price, which is why the
    // audit's prices earn most before any adjustment.
    demand.*travelClass = static_cast<int>(std::ceil(size * shares[i]) * willing);
  }
  // Handlers come last, and nothing limits the result after them.
  AdjustingDemand(state, route, demand);
  return demand;
}

// ---------------------------------------------------------------- Answers

namespace {

ALL_ROUTES::AllRoutesResult ListRoutes(Visit& visit) {
  ALL_ROUTES::AllRoutesResult reply;
  for (const Route& route : visit.state.AllOf<Route>(visit.Airline())) {
    const auto& described = reply.lineList.emplace_back(Make<ALL_ROUTES::MinimalRoute>());
    described->id = route.id;
    described->h = route.hub;
    described->dis = route.distance;
    described->a1 = route.from;
    described->a2 = route.to;
  }
  return reply;
}
ANSWER("GET /duv/route", ListRoutes)

void AddLengthToHub(const State& state, const Hub& hub, APIJSON::DUV_HUBS::Hub& described) {
  described.dist = LengthOfRoutes(state, hub);
}
HOOK(DescribingHub, AddLengthToHub)

void AddLengthToLoading(Visit& visit, APIJSON::LOADING::Loading1& reply) {
  // Set first, as canFreezeHubs below reads the total and the threshold back from the reply.
  reply.lineDistance.airlineTotal = NetworkLength(visit.state, visit.Airline());
  reply.lineDistance.alertThreshold = 100'000;
  reply.lineDistance.limit = LongestNetwork;
  reply.lineDistance.freezeEnabled = true;
  // Whoever has a subsidiary may found more: the first one has shortened his network.
  reply.lineDistance.canFreezeHubs =
      reply.lineDistance.airlineTotal >= reply.lineDistance.alertThreshold ||
      NormalHubs(visit.state, visit.Airline()).size() < visit.state.AllOf<Hub>(visit.Airline()).size();
}
HOOK(Replying<APIJSON::LOADING::Loading1>, AddLengthToLoading)

// ---------------------------------------------------------------- In a state

// From that hub, or from each; to that airport, or to so many.
struct RouteRecipe {
  std::string from;
  std::string to;
  int count = 0;
  int pricePercent = 100;  // of the audit's prices

  FIELDS(RouteRecipe, void, from, to, count, pricePercent)
};

// In turn the nearest airport of some size, and the next two of the world's busiest.
std::vector<const Place*> Destinations(const State& state, const Hub& hub, int count) {
  constexpr int shortest = 300, longest = 12'000, smallestCategory = 4;
  // Looks into the state on each call, so airports to which an earlier recipe opened a route from
  // this hub are left out.
  const auto suits = [&](const Place& place) {
    if (place.airport->cat < smallestCategory || !place.airport->av || FindRoute(state, hub, place)) return false;
    const int distance = Distance(hub.Place(), place);
    return distance >= shortest && distance <= longest;
  };
  std::vector<std::pair<int, const Place*>> near;
  for (const Place& place : TheWorld().Places()) {
    if (suits(place)) near.emplace_back(Distance(hub.Place(), place), &place);
  }
  std::sort(near.begin(), near.end());
  // near holds every suitable airport, so this check also keeps the loop below inside near: once
  // its entries are used up, at least count airports have been chosen.
  if (count < 0 || count > std::ssize(near)) throw Refusal(Format("There are no {0} airports for routes", count));

  std::vector<const Place*> chosen;
  const auto choose = [&](const Place* place) {
    if (std::ssize(chosen) < count && !std::count(chosen.begin(), chosen.end(), place)) chosen.push_back(place);
  };
  const std::vector<const Place*>& busiest = TheWorld().Busiest();
  // A count of 5 gives the nearest, the two busiest, the second nearest and the third busiest, as
  // long as all of them suit and none comes twice.
  for (std::size_t i = 0; std::ssize(chosen) < count; ++i) {
    choose(near[i].second);
    for (std::size_t k = 2 * i; k < 2 * i + 2 && k < busiest.size(); ++k) {
      if (suits(*busiest[k])) choose(busiest[k]);
    }
  }
  return chosen;
}

// Hubs must be in the state first, as HubsOfRecipe refuses an airline without any. A count applies
// to each hub, not to all together.
void AddRoutes(State& state, const Airline& airline, const std::vector<RouteRecipe>& recipes) {
  for (const RouteRecipe& recipe : recipes) {
    for (const Hub& hub : HubsOfRecipe(state, airline, recipe.from)) {
      for (const Place* to :
           recipe.count == 0 ? std::vector{&TheWorld().At(recipe.to)} : Destinations(state, hub, recipe.count)) {
        Route route = RouteFrom(hub, *to);
        route.prices = PercentOf(route.prices, recipe.pricePercent);
        OpenRoute(state, route);
      }
    }
  }
}
RECIPE("routes", Stage::Routes, AddRoutes)

}  // namespace
}  // namespace Local
