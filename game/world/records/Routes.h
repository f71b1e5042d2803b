/*
 * Keeps routes in two sizes: Route with results, demand and incidents, and MinimalRoute with
 * little more than ids and distance. Both store their airports as ids and find the records through
 * accessors, which prefer a linked record to a lookup. Other code can make a MinimalRoute from a
 * Route, but not the other way round.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "game/world/records/Airports.h"

namespace APIJSON::AUDIT {
// Declared only, which is enough for the reference that Demand's constructor takes. Code that
// reads its members must include Audits.h.
struct Classes;
}

// The routes of one hub, in full.
namespace APIJSON::DUV_LINE {

// Four counts in the fixed order eco, bus, first, cargo. They are all ints, so the compiler won't
// notice two that are swapped.
struct Demand {
  int e = 0;
  int b = 0;
  int f = 0;
  int c = 0;

  Demand() = default;
  Demand(int eco, int bus, int first, int cargo) : e(eco), b(bus), f(first), c(cargo) {}
  // Explicit, so that an audit's classes don't turn into a demand unnoticed.
  explicit Demand(const AUDIT::Classes& classes);

  int Eco() const { return e; }
  int Bus() const { return b; }
  int First() const { return f; }
  int Cargo() const { return c; }
  // Replaces all four counts; a class that should stay has to be passed again.
  void SetDemand(int eco, int bus, int first, int cargo) { *this = Demand(eco, bus, first, cargo); }

  FIELDS_DECLARED(Demand)
};

struct Incidents {
  int no = 0;
  int Fno = 0;

  int IncidentNb() const { return no; }
  int IncidentNoFlightNb() const { return Fno; }

  FIELDS_DECLARED(Incidents)
};

struct BaseRoute {
  int id = 0;
  int dis = 0;
  std::int64_t ca = 0;  // turnover in dollars
  std::int64_t ben = 0;
  int perf = 0;
  Demand rd;

  int Id() const { return id; }
  int Distance() const { return dis; }  // km
  std::int64_t Benefits() const { return ben; }
  int Performance() const { return perf; }
  const Demand& RemainingDemand() const { return rd; }
  // Takes the new remainder itself, not the amount to subtract: with 100 left and 30 used, pass
  // 70.
  void UpdateDemand(const Demand& demand) { rd = demand; }

  FIELDS_DECLARED(BaseRoute)
};

struct Route : BaseRoute {
  int a1 = 0;  // departure
  int a2 = 0;  // destination
  DUV_LINE::Incidents inci;

  Route() = default;
  // One that the player has just opened.
  Route(int routeId, const Ptr<DUV_WORLD::Airport>& departure, const Ptr<DUV_WORLD::Airport>& destination,
        int distance);

  // The return type needs its namespace, since within Route the plain name is this method.
  const DUV_LINE::Incidents& Incidents() const { return inci; }
  Ptr<DUV_WORLD::Airport> Departure() const;
  Ptr<DUV_WORLD::Airport> Destination() const;

  FIELDS_DECLARED(Route)

 private:
  // These are left out of the field list; the ids in a1 and a2 are what is listed.
  LinkedRecord<DUV_WORLD::Airport> _departure;
  LinkedRecord<DUV_WORLD::Airport> _destination;
};

struct RouteListResult : GLOBAL::BaseMessage {
  std::vector<Ptr<Route>> routeList;

  FIELDS_DECLARED(RouteListResult)
};

}  // namespace APIJSON::DUV_LINE

// All routes of the player, in short.
namespace ALL_ROUTES {

struct MinimalRoute {
  int id = 0;
  int h = 0;
  int dis = 0;
  int a1 = 0;
  int a2 = 0;

  MinimalRoute() = default;
  // Takes over the ids and the distance but not the route's airport links, so the airports are
  // looked up by id.
  explicit MinimalRoute(const APIJSON::DUV_LINE::Route& route);

  int Id() const { return id; }
  int HubId() const { return h; }  // 0 when it starts from none of the player's hubs
  int Distance() const { return dis; }
  Ptr<APIJSON::DUV_WORLD::Airport> Airport1() const;
  Ptr<APIJSON::DUV_WORLD::Airport> Airport2() const;

  FIELDS_DECLARED(MinimalRoute)

 private:
  LinkedRecord<APIJSON::DUV_WORLD::Airport> _airport1;
  LinkedRecord<APIJSON::DUV_WORLD::Airport> _airport2;
};

struct AllRoutesResult : APIJSON::GLOBAL::BaseMessage {
  std::vector<Ptr<MinimalRoute>> lineList;

  FIELDS_DECLARED(AllRoutesResult)
};

}  // namespace ALL_ROUTES
