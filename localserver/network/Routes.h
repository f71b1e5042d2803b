#pragma once

#include <string>

#include "game/world/records/Audits.h"
#include "localserver/network/Hubs.h"

namespace Local {

// Seats, passengers or prices of the four travel classes; cargo counts in tonnes.
using APIJSON::AUDIT::Classes;
inline constexpr int Classes::*TravelClasses[] = {&Classes::eco, &Classes::bus, &Classes::first, &Classes::cargo};

inline void operator+=(Classes& sum, const Classes& more) {
  for (const auto travelClass : TravelClasses) sum.*travelClass += more.*travelClass;
}
inline void operator-=(Classes& rest, const Classes& taken) {
  for (const auto travelClass : TravelClasses) rest.*travelClass -= taken.*travelClass;
}

struct Route : Row {
  int hub = 0;
  int from = 0;  // airports
  int to = 0;
  int distance = 0;  // km
  Classes prices;
  Time openedAt = 0;  // real
  Money price = 0;    // of the route itself

  const Place& From() const { return TheWorld().At(from); }
  const Place& To() const { return TheWorld().At(to); }
  int Category() const;  // that of its smaller airport
  std::string Name() const;

  FIELDS_DECLARED(Route)
};

// One that isn't open yet, at the audit's prices and its own list price.
Route RouteFrom(const Hub& hub, const Place& to);
const Route* FindRoute(const State& state, const Hub& hub, const Place& to);
// Refuses one that the hub has, one that is too short, a closed airport. Who calls it pays.
const Route& OpenRoute(State& state, Route route);
void CloseRoute(State& state, const Route& route);
inline constinit Hook<State&, const Route&> ClosingRoute;
inline constinit Hook<const State&, const Airline&, const Place& /*to*/, int& /*percent off*/> ReducingRoutePrice;

// The prices that earn most, which an audit tells.
Classes AuditPrices(int distance);
Classes PercentOf(Classes prices, int percent);
// A day's, both ways together, at the route's prices. A simulation asks with a copy that has other prices.
Classes RouteDemand(const State& state, const Route& route);
inline constinit Hook<const State&, const Route&, Classes&> AdjustingDemand;

int LengthOfRoutes(const State& state, const Hub& hub);         // km
int NetworkLength(const State& state, const Airline& airline);  // without its subsidiaries
inline constexpr int LongestNetwork = 2'000'000;

}  // namespace Local
