/*
 * Tells how much demand is left on one of the caller's routes for each day of the week.
 */
#include "game/world/records/Lines.h"
#include "localserver/flying/Weeks.h"

namespace Local {
namespace {

APIJSON::LINE::LineDemandResult TellDemandByDay(Visit& visit) {
  constexpr const char* days[] = {"monday", "tuesday", "wednesday", "thursday", "friday", "saturday", "sunday"};
  APIJSON::LINE::LineDemandResult reply;
  for (const Classes& left : RemainingDemand(visit.state, visit.Own<Route>(visit.Number(0)))) {
    // The size before the push is the index of the day, so the first entry is monday.
    reply.demandByDay.push_back({days[reply.demandByDay.size()], left});
  }
  return reply;
}
ANSWER("GET /line/*/demand", TellDemandByDay)

}  // namespace
}  // namespace Local
