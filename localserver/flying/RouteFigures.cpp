/*
 * Answers the client's questions about routes with demand and earnings that are worked out
 * elsewhere in the server. A request names a hub or a route by number, which is resolved to one
 * the visiting airline owns, and the reply is filled from the state. Earnings of a hub are told by
 * the same helper, through the hook DescribingHub.
 */
#include "game/world/records/Lines.h"
#include "localserver/Answers.h"
#include "localserver/flying/Flights.h"

namespace Local {
namespace {

namespace DUV_LINE = APIJSON::DUV_LINE;

DUV_LINE::Demand RemainingToday(const Visit& visit, const Route& route) {
  // The array begins with Monday, so the weekday on the airline's own game clock picks the entry.
  // The figure is negative when more seats are planned for that day than are asked for.
  return DUV_LINE::Demand(RemainingDemand(visit.state, route)[Weekday(visit.state.GameNow(visit.Airline()))]);
}

template <class Described>
void TellEarnings(const Earnings& earnings, Described& described) {
  described.ca = earnings.turnover;
  described.ben = earnings.result;
  described.perf = earnings.Performance();
}

DUV_LINE::RouteListResult ListRoutesOfHub(Visit& visit) {
  DUV_LINE::RouteListResult reply;
  for (const Route& route : visit.state.Where(&Route::hub, visit.Own<Hub>(visit.Number(0)).id)) {
    DUV_LINE::Route& described = *reply.routeList.emplace_back(Make<DUV_LINE::Route>());
    described.id = route.id;
    described.dis = route.distance;
    described.a1 = route.from;
    described.a2 = route.to;
    described.rd = RemainingToday(visit, route);
    TellEarnings(EarningsOf(visit.state, route), described);
  }
  return reply;
}
ANSWER("GET /duv/route/*", ListRoutesOfHub)

APIJSON::LINE::UpdateProfileResult TellRemainingDemand(Visit& visit) {
  const Route& route = visit.Own<Route>(visit.Number(0));
  APIJSON::LINE::UpdateProfileResult reply;
  reply.line = {route.id, RemainingToday(visit, route)};
  return reply;
}
ANSWER("GET /line/*/updateProfile", TellRemainingDemand)

void AddEarningsToHub(const State& state, const Hub& hub, APIJSON::DUV_HUBS::Hub& described) {
  TellEarnings(EarningsOf(state, hub), described);
}
HOOK(DescribingHub, AddEarningsToHub)

}  // namespace
}  // namespace Local
