#pragma once

#include <array>

#include "localserver/fleet/Aircraft.h"

// What each aircraft flies, week after week.
namespace Local {

// A round trip. The week of an aircraft: state.Where(&PlannedFlight::aircraft, id).
struct PlannedFlight : Row {
  int aircraft = 0;
  int route = 0;
  Time takeOff = 0;  // since Monday 00:00 in the game
  Time duration = 0;

  FIELDS_DECLARED(PlannedFlight)
};

Time RoundTrip(const AircraftModel& model, const Route& route);

// Refuses a route that the aircraft can't fly or that starts elsewhere, and a flight that overlaps another one.
const PlannedFlight& Plan(State& state, const Aircraft& aircraft, const Route& route, Time takeOff);
void Replan(State& state, const PlannedFlight& flight, Time takeOff);  // it keeps its id
void Unplan(State& state, const PlannedFlight& flight);
void ClearWeek(State& state, const Aircraft& aircraft);
int Utilization(const State& state, const Aircraft& aircraft);  // percent of the week

// A flight offers its seats both ways.
Classes Offered(const Aircraft& aircraft);
// Monday first, by the day of the take-off.
using WeekOfClasses = std::array<Classes, 7>;
WeekOfClasses SeatsOffered(const State& state, const Route& route);
WeekOfClasses RemainingDemand(const State& state, const Route& route);  // may be negative

// At each take-off that an aircraft is free for, with its date in the game.
inline constinit Hook<State&, const PlannedFlight&, Time> TakeOffIsDue;

}  // namespace Local
