#include "localserver/flying/Weeks.h"

#include <algorithm>

#include "game/foundation/text/FlightConstants.h"
#include "localserver/ground/Dues.h"

namespace Local {

FIELDS_DEFINED(PlannedFlight, Row, aircraft, route, takeOff, duration)

// ---------------------------------------------------------------- Take-offs

namespace {

// From one time of the week to the next time that the other comes.
Time Ahead(Time from, Time to) { return (to - from + Week) % Week; }

void TakeOff(State& state, const Due& due);
// One date an aircraft: that of its next.
const DueKind TakeOffs{"takeOff", &TakeOff};

void AwaitTakeOff(State& state, const Aircraft& aircraft, const Rows<PlannedFlight>& week, Time after) {
  if (week.empty()) return TakeOffs.Cancel(state, aircraft.id);
  Time wait = Week;
  for (const PlannedFlight& flight : week) wait = std::min(wait, Ahead(SinceMonday(after + 1), flight.takeOff));
  TakeOffs.AtGameTime(state, state.Get<Airline>(aircraft.airline), aircraft.id, after + 1 + wait);
}

void TakeOff(State& state, const Due& due) {
  const Aircraft& aircraft = state.Get<Aircraft>(due.subject);
  const Rows<PlannedFlight> week = state.Where(&PlannedFlight::aircraft, aircraft.id);
  AwaitTakeOff(state, aircraft, week, due.date);
  if (aircraft.busyUntil > due.date) return;
  for (const PlannedFlight& flight : week) {
    if (flight.takeOff == SinceMonday(due.date)) TakeOffIsDue(state, flight, due.date);
  }
}

void WeekHasChanged(State& state, const Aircraft& aircraft) {
  const Time now = state.GameNow(state.Get<Airline>(aircraft.airline));
  AwaitTakeOff(state, aircraft, state.Where(&PlannedFlight::aircraft, aircraft.id), now);
}

void UnplanRoute(State& state, const Route& route) {
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::route, route.id)) Unplan(state, flight);
}
HOOK(ClosingRoute, UnplanRoute)
HOOK(RemovingAircraft, ClearWeek)

}  // namespace

// ---------------------------------------------------------------- Planning

Time RoundTrip(const AircraftModel& model, const Route& route) {
  constexpr float quarterOfAnHour = 15;
  return Minute *
         FlightConstants::GetRoundTripFlightDurationMin(model.sp, static_cast<float>(route.distance), quarterOfAnHour);
}

const PlannedFlight& Plan(State& state, const Aircraft& aircraft, const Route& route, Time takeOff) {
  const AircraftModel& model = aircraft.Model();
  if (route.hub != aircraft.hub)
    throw Refusal(Format("{0} doesn't start at the hub of {1}", route.Name(), aircraft.name));
  if (!CanFly(model, route)) throw Refusal(Format("A {0} can't fly {1}", model.n, route.Name()));
  if (takeOff < 0 || takeOff >= Week) throw Refusal(Format("{0} is no time of the week", takeOff));
  const Time duration = RoundTrip(model, route);
  for (const PlannedFlight& other : state.Where(&PlannedFlight::aircraft, aircraft.id)) {
    if (Ahead(takeOff, other.takeOff) < duration || Ahead(other.takeOff, takeOff) < other.duration) {
      throw Refusal(Format("This flight of {0} overlaps another one", aircraft.name));
    }
  }
  const PlannedFlight& planned =
      state.Add({aircraft.airline},
                PlannedFlight{.aircraft = aircraft.id, .route = route.id, .takeOff = takeOff, .duration = duration});
  WeekHasChanged(state, aircraft);
  return planned;
}

void Unplan(State& state, const PlannedFlight& flight) {
  state.Remove(flight);
  WeekHasChanged(state, state.Get<Aircraft>(flight.aircraft));
}

void ClearWeek(State& state, const Aircraft& aircraft) {
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::aircraft, aircraft.id)) state.Remove(flight);
  WeekHasChanged(state, aircraft);
}

int Utilization(const State& state, const Aircraft& aircraft) {
  Time planned = 0;
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::aircraft, aircraft.id)) planned += flight.duration;
  return static_cast<int>(planned * 100 / Week);
}

// ---------------------------------------------------------------- Seats

Classes Offered(const Aircraft& aircraft) {
  Classes seats = aircraft.cabin;
  for (const auto travelClass : TravelClasses) seats.*travelClass *= 2;
  return seats;
}

WeekOfClasses SeatsOffered(const State& state, const Route& route) {
  WeekOfClasses days{};
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::route, route.id)) {
    const Classes seats = Offered(state.Get<Aircraft>(flight.aircraft));
    for (const auto travelClass : TravelClasses) days[flight.takeOff / Day].*travelClass += seats.*travelClass;
  }
  return days;
}

WeekOfClasses RemainingDemand(const State& state, const Route& route) {
  const Classes demand = RouteDemand(state, route);
  WeekOfClasses days = SeatsOffered(state, route);
  for (Classes& day : days) {
    for (const auto travelClass : TravelClasses) day.*travelClass = demand.*travelClass - day.*travelClass;
  }
  return days;
}

}  // namespace Local
