/*
 * Builds route records and finds the airports at their ends. A route made from two airports keeps
 * links to them, and one that has only ids falls back to a lookup in DUVContainer. MinimalRoute is
 * made from a full route and also searches the player's hubs for the one it starts from.
 */
#include "game/world/records/Routes.h"

#include "game/world/DUVContainer.h"
#include "game/world/records/Audits.h"

namespace APIJSON::DUV_LINE {

FIELDS_DEFINED(Demand, void, e, b, f, c)
FIELDS_DEFINED(Incidents, void, no, Fno)
FIELDS_DEFINED(BaseRoute, void, id, dis, ca, ben, perf, rd)
FIELDS_DEFINED(Route, BaseRoute, a1, a2, inci)
FIELDS_DEFINED(RouteListResult, GLOBAL::BaseMessage, routeList)

Demand::Demand(const AUDIT::Classes& classes) : Demand(classes.eco, classes.bus, classes.first, classes.cargo) {}

Route::Route(int routeId, const Ptr<DUV_WORLD::Airport>& departure, const Ptr<DUV_WORLD::Airport>& destination,
             int distance)
    : _departure(departure), _destination(destination) {
  // The id and distance are members of BaseRoute, so they can't stand in Route's initializer list.
  // A null airport gives the id 0.
  id = routeId;
  dis = distance;
  a1 = departure ? departure->id : 0;
  a2 = destination ? destination->id : 0;
}

Ptr<DUV_WORLD::Airport> Route::Departure() const {
  // The id is read when the fallback runs, not when the route is made.
  return _departure.Or([this] { return Single<DUVContainer>().GetAirportWithId(a1); });
}

Ptr<DUV_WORLD::Airport> Route::Destination() const {
  return _destination.Or([this] { return Single<DUVContainer>().GetAirportWithId(a2); });
}

}  // namespace APIJSON::DUV_LINE

namespace ALL_ROUTES {

FIELDS_DEFINED(MinimalRoute, void, id, h, dis, a1, a2)
FIELDS_DEFINED(AllRoutesResult, APIJSON::GLOBAL::BaseMessage, lineList)

MinimalRoute::MinimalRoute(const APIJSON::DUV_LINE::Route& route)
    : id(route.id), dis(route.dis), a1(route.a1), a2(route.a2) {
  // The first hub with the same a1 wins: with hubs at 10 and 20, a route from 20 gets the second
  // hub's id. Without a match h keeps its initial 0. A hub added later doesn't change it.
  const auto& hubs = Single<DUVContainer>().Hubs().Value();
  const auto hub = std::find_if(hubs.begin(), hubs.end(), [&](const auto& owned) { return owned->a1 == route.a1; });
  if (hub != hubs.end()) h = (*hub)->id;
}

Ptr<APIJSON::DUV_WORLD::Airport> MinimalRoute::Airport1() const {
  return _airport1.Or([this] { return Single<DUVContainer>().GetAirportWithId(a1); });
}

Ptr<APIJSON::DUV_WORLD::Airport> MinimalRoute::Airport2() const {
  return _airport2.Or([this] { return Single<DUVContainer>().GetAirportWithId(a2); });
}

}  // namespace ALL_ROUTES
