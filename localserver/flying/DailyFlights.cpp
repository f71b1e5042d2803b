/*
 * Lists an airline's aircraft of one kind, page by page, each with the parts of its planned
 * flights that fall on the present day of the game. The request filters the fleet and picks the
 * page, then FlightsWithin cuts each aircraft's weekly plan down to that day.
 */
#include <algorithm>

#include "game/world/records/Planning.h"
#include "localserver/Answers.h"
#include "localserver/Pages.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/flying/Planning.h"

namespace Local {
namespace {

constexpr int DailyAircraftAPage = 20;

// The pieces of its flights that lie within that day, of those too that took off on the days before.
std::vector<APIJSON::PLANNING::Planning> FlightsWithin(const State& state, const Aircraft& aircraft, int weekday) {
  std::vector<APIJSON::PLANNING::Planning> pieces;
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::aircraft, aircraft.id)) {
    // The plan repeats each week, so a flight is also tried one week earlier. Seen on a Monday, a
    // flight of 10 hours that leaves on Sunday at 20:00 starts at -4 hours in the second try,
    // which leaves a piece from 0 to 6 hours.
    for (const Time takeOff : {flight.takeOff - weekday * Day, flight.takeOff - weekday * Day - Week}) {
      const Time start = std::max<Time>(takeOff, 0);
      const Time end = std::min(takeOff + flight.duration, Day);
      if (end <= start) continue;
      const Route& route = state.Get<Route>(flight.route);
      pieces.push_back(
          {static_cast<double>(start), static_cast<double>(end - start), {route.Name(), RouteColor(route)}});
    }
  }
  std::ranges::sort(pieces, {}, &APIJSON::PLANNING::Planning::dailyTakeOffTime);
  return pieces;
}

APIJSON::PLANNING::PlanningTypePage ListDailyFlights(Visit& visit) {
  // The path may say "cg" for cargo; the other kinds are compared as they come.
  const std::string type = visit.words.at(0) == "cg" ? "cargo" : visit.words.at(0);
  if (type != "all" && type != "cc" && type != "mc" && type != "lc" && type != "cargo") {
    throw Refusal("There is no such kind of aircraft");
  }
  Rows<Aircraft> fleet = visit.state.AllOf<Aircraft>(visit.Airline());
  std::erase_if(fleet,
                [&](const Aircraft& aircraft) { return type != "all" && TypeOfModel(aircraft.Model()) != type; });

  const int today = Weekday(visit.state.GameNow(visit.Airline()));
  APIJSON::PLANNING::PlanningTypePage reply;
  // Pages are cut after filtering, so they count only aircraft of the chosen kind, and plans are
  // read just for those shown.
  for (const Aircraft& aircraft : PageOf(fleet, visit.Number(1, {.min = 1}), DailyAircraftAPage, reply)) {
    auto& line = reply.planning.aircrafts.emplace_back();
    line.name = aircraft.name;
    line.model.id = aircraft.model;
    line.model.name = aircraft.Model().n;
    line.plannings = FlightsWithin(visit.state, aircraft, today);
  }
  return reply;
}
ANSWER("GET /planning/*/*", ListDailyFlights)

}  // namespace
}  // namespace Local
