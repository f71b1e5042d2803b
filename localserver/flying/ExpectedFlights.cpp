/*
 * Forecasts the coming flights of a route. They are reckoned in the order of the week, and those
 * of one weekday share its demand: what one carries is gone for the next.
 */
#include "localserver/flying/ExpectedFlights.h"

#include <algorithm>

namespace Local {

std::vector<Flight> ExpectedFlights(const State& state, const Route& route) {
  const Time soon = state.GameNow(state.Get<Airline>(route.airline)) + 1;
  Rows<PlannedFlight> week = state.Where(&PlannedFlight::route, route.id);
  std::stable_sort(week.begin(), week.end(),
                   [](const PlannedFlight& a, const PlannedFlight& b) { return a.takeOff < b.takeOff; });
  WeekOfClasses left;
  left.fill(RouteDemand(state, route));
  std::vector<Flight> flights;
  for (const PlannedFlight& planned : week) {
    Classes& day = left[planned.takeOff / Day];
    Flight& flight = flights.emplace_back(Reckon(state, state.Get<Aircraft>(planned.aircraft), route, day));
    day -= flight.carried;
    // Seen from a Wednesday at 0:00, a flight on Monday at 0:00 is (0 - 2 + 7) % 7 = 5 days away.
    flight.takeOff = soon + (planned.takeOff - SinceMonday(soon) + Week) % Week;
  }
  return flights;
}

}  // namespace Local
