/*
 * Keeps the weekly round trips of each aircraft and sets them going on time. Every change to the
 * flights ends in WeekHasChanged, which rebuilds the Timetable of the aircraft and its one due
 * date. When that date comes, TakeOff asks for the next one and hands the flight to the hook
 * TakeOffIsDue. The seats of the same flights, summed by the day of take-off, are set against the
 * demand for a route to give what remains.
 */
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

// About an aircraft: its week in short, which is read at each of its take-offs.
struct Timetable : Row {
  // Parallel to flights: a time here belongs to the flight id at the same place. The row itself
  // bears the id of its aircraft.
  std::vector<Time> takeOffs;
  std::vector<int> flights;

  FIELDS(Timetable, Row, takeOffs, flights)
};

void TakeOff(State& state, const Due& due);
// One date an aircraft: that of its next.
const DueKind TakeOffs{"takeOff", &TakeOff};

void AwaitTakeOff(State& state, const Timetable& timetable, Time after) {
  Time wait = Week;
  // Counting starts one past the given time, so a take-off at that very time isn't found again at
  // once. With take-offs at 100 and 500 and after at 100, the waits are Week - 1 and 399, and the
  // date becomes 100 + 1 + 399 = 500.
  for (const Time takeOff : timetable.takeOffs) wait = std::min(wait, Ahead(SinceMonday(after + 1), takeOff));
  TakeOffs.AtGameTime(state, state.Get<Airline>(timetable.airline), timetable.id, after + 1 + wait);
}

void TakeOff(State& state, const Due& due) {
  const Timetable& timetable = state.Get<Timetable>(due.subject);
  // Comes before the early return below, so the series goes on even if the aircraft is still busy
  // now. Such a take-off is skipped, not made up for.
  AwaitTakeOff(state, timetable, due.date);
  if (state.Get<Aircraft>(due.subject).busyUntil > due.date) return;
  const auto& takeOffs = timetable.takeOffs;
  // The date was computed from one of these times, so an exact match is expected. Without one,
  // place equals the size and at() throws.
  const auto place = std::find(takeOffs.begin(), takeOffs.end(), SinceMonday(due.date)) - takeOffs.begin();
  TakeOffIsDue(state, state.Get<PlannedFlight>(timetable.flights.at(place)), due.date);
}

void WeekHasChanged(State& state, const Aircraft& aircraft) {
  Timetable timetable{{aircraft.id, aircraft.airline}};
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::aircraft, aircraft.id)) {
    timetable.takeOffs.push_back(flight.takeOff);
    timetable.flights.push_back(flight.id);
  }
  // With no take-offs, AwaitTakeOff would still ask for a date a week ahead, so the date is
  // cancelled instead and the timetable goes with it.
  if (timetable.flights.empty()) {
    state.Remove(timetable);
    TakeOffs.Cancel(state, aircraft.id);
  } else {
    AwaitTakeOff(state, state.Put(timetable), state.GameNow(state.Get<Airline>(aircraft.airline)));
  }
}

void CheckRoom(const State& state, const Aircraft& aircraft, const PlannedFlight& flight) {
  const Time takeOff = flight.takeOff;
  if (takeOff < 0 || takeOff >= Week) throw Refusal(Format("{0} is no time of the week", takeOff));
  for (const PlannedFlight& other : state.Where(&PlannedFlight::aircraft, aircraft.id)) {
    // A flight that is moved may overlap its own old time.
    if (other.id == flight.id) continue;
    // Both directions are needed, as either flight may be the one still in the air. A flight on
    // Sunday at 22:00 that takes 4 hours collides with one on Monday at 01:00, since Ahead wraps
    // round and gives 3 hours. Taking off just as the other returns is allowed.
    if (Ahead(takeOff, other.takeOff) < flight.duration || Ahead(other.takeOff, takeOff) < other.duration) {
      throw Refusal(Format("This flight of {0} overlaps another one", aircraft.name));
    }
  }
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
  const Time duration = RoundTrip(model, route);
  CheckRoom(state, aircraft, {.takeOff = takeOff, .duration = duration});
  const PlannedFlight& planned =
      state.Add({aircraft.airline},
                PlannedFlight{.aircraft = aircraft.id, .route = route.id, .takeOff = takeOff, .duration = duration});
  WeekHasChanged(state, aircraft);
  return planned;
}

void Replan(State& state, const PlannedFlight& flight, Time takeOff) {
  const Aircraft& aircraft = state.Get<Aircraft>(flight.aircraft);
  // The change is made to a copy, so a refusal by CheckRoom leaves the stored flight as it was.
  PlannedFlight moved = flight;
  moved.takeOff = takeOff;
  CheckRoom(state, aircraft, moved);
  state.Put(moved);
  WeekHasChanged(state, aircraft);
}

void Unplan(State& state, const PlannedFlight& flight) {
  state.Remove(flight);
  WeekHasChanged(state, state.Get<Aircraft>(flight.aircraft));
}

void ClearWeek(State& state, const Aircraft& aircraft) {
  // Removed directly and not through Unplan, so the timetable is rebuilt once and not after each
  // flight.
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::aircraft, aircraft.id)) state.Remove(flight);
  WeekHasChanged(state, aircraft);
}

int Utilization(const State& state, const Aircraft& aircraft) {
  Time planned = 0;
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::aircraft, aircraft.id)) planned += flight.duration;
  // Multiplied first, as the division drops the fraction: 50 hours of 168 give 29.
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
    // Whole days since Monday give the index: Tuesday 06:00 is a day and a quarter, thus 1.
    // CheckRoom refuses times outside the week, which keeps the index below 7.
    days[flight.takeOff / Day] += Offered(state.Get<Aircraft>(flight.aircraft));
  }
  return days;
}

WeekOfClasses RemainingDemand(const State& state, const Route& route) {
  const Classes demand = RouteDemand(state, route);
  // Starts as the seats offered and is turned in place into what is left. The same demand holds
  // for each day: 100 wanted and 120 offered leave -20.
  WeekOfClasses days = SeatsOffered(state, route);
  for (Classes& day : days) {
    for (const auto travelClass : TravelClasses) day.*travelClass = demand.*travelClass - day.*travelClass;
  }
  return days;
}

}  // namespace Local
