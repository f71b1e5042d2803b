// What the player sees and changes of an aircraft's week.
#include "localserver/flying/Planning.h"

#include <algorithm>

#include "engine/reflect/Json.h"
#include "game/world/records/Fleet.h"
#include "game/world/records/Planning.h"
#include "localserver/Answers.h"
#include "localserver/flying/Flights.h"

namespace Local {

std::string RouteColor(const Route& route) {
  // White letters can be read on all of them, and none is the gold or the red of a dragged flight.
  constexpr const char* colors[] = {"#2F9BFF", "#F2762E", "#1FBF8F", "#B36BFF", "#F0549B", "#6FB52C",
                                    "#17B5D6", "#C98A3D", "#7B83FF", "#D95FD0", "#3DBA5B"};
  // The colour hangs on the id alone, so a route looks the same on each screen without its colour
  // being stored. With eleven colours, id 25 gets index 3, "#B36BFF", and so does id 36. Adding or
  // removing a colour changes those of existing routes.
  return colors[static_cast<std::size_t>(route.id) % std::size(colors)];
}

using APIJSON::DUV_AIRCRAFT::AircraftsListResult;

// Shared by the lists of the whole fleet and of one hub, which differ only in the rows they pass
// in. The earnings and the utilization are worked out anew for each aircraft, so the cost of a
// call grows with the fleet.
AircraftsListResult ListInShort(const State& state, const Rows<Aircraft>& fleet) {
  AircraftsListResult reply;
  for (const Aircraft& aircraft : fleet) {
    auto& described = *reply.aircraftList.emplace_back(Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>());
    described.id = aircraft.id;
    described.n = aircraft.name;
    described.al_id = aircraft.model;
    described.as_id = aircraft.livery;
    described.h_id = aircraft.hub;
    described.w = static_cast<float>(aircraft.wear);
    described.se = aircraft.cabin.eco;
    described.sb = aircraft.cabin.bus;
    described.sf = aircraft.cabin.first;
    described.sp = aircraft.cabin.cargo;
    described.bs = EarningsOf(state, aircraft).result;
    described.up = Utilization(state, aircraft);
  }
  return reply;
}

namespace {

namespace PLANNING = APIJSON::PLANNING;

// ---------------------------------------------------------------- The fleet

AircraftsListResult ListWholeFleet(Visit& visit) {
  return ListInShort(visit.state, visit.state.AllOf<Aircraft>(visit.Airline()));
}
ANSWER("GET /duv/aircraft", ListWholeFleet)

AircraftsListResult ListFleetOfHub(Visit& visit) {
  return ListInShort(visit.state, visit.state.Where(&Aircraft::hub, visit.Own<Hub>(visit.Number(0)).id));
}
ANSWER("GET /duv/aircraft/*", ListFleetOfHub)

// ---------------------------------------------------------------- The week, and the routes for it

// "CDG / JFK": the planning's screens take it apart.
std::string NameInWeek(const Route& route) { return ReplaceAll(route.Name(), "-", "/"); }

// Describes a route as seen from one aircraft: the duration of the round trip depends on its
// model. The flags for available and reachable can be fixed at true because TellWeek passes in
// only routes that the model can fly. The remaining demand is given for all seven weekdays, as the
// player may drop the flight on any of them.
PLANNING::PlanningLine LineToPlan(const State& state, const Aircraft& aircraft, const Route& route,
                                  const APIJSON::DUV_WORLD::AirportList& world) {
  const auto& destination = *route.To().airport;
  const auto& country =
      **std::ranges::find(world.countryList, destination.ctry, [](const auto& one) { return one->id; });
  const WeekOfClasses left = RemainingDemand(state, route);
  return {.id = route.id,
          .name = NameInWeek(route),
          .purchasedate = Date(route.openedAt),
          .city = {route.From().airport->ct, destination.ct},
          .country = {country.id, country.n, country.f},
          .destinationAirportName = destination.n,
          .flightDuration = static_cast<int>(RoundTrip(aircraft.Model(), route)),
          .color = RouteColor(route),
          .available = true,
          .reachable = true,
          .isFreezable = true,
          .category = destination.cat,
          .distance = route.distance,
          .demand = RouteDemand(state, route),
          .remainingDemand = {left[0], left[1], left[2], left[3], left[4], left[5], left[6]}};
}

// Gives the planned flights of one aircraft together with the routes that could be added to its
// week. It doesn't go through AircraftToPlan, so the week of a subsidiary's aircraft can still be
// looked at, though not changed.
PLANNING::AircraftPlanning TellWeek(Visit& visit) {
  const State& state = visit.state;
  const Aircraft& aircraft = visit.Own<Aircraft>(visit.Number(0));
  PLANNING::AircraftPlanning reply;
  for (const PlannedFlight& flight : state.Where(&PlannedFlight::aircraft, aircraft.id)) {
    // A planned take-off counts seconds from the start of Monday, and the client also wants it
    // split into day and time. 200,000 gives 200,000 / 86,400 = 2, so dayKey 3, which is
    // Wednesday, and the remainder 27,200, which is 07:33:20. The days count from 1 here, unlike
    // the weekdays from 0 elsewhere.
    reply.aircraft.plannings.push_back({.id = flight.id,
                                        .name = NameInWeek(state.Get<Route>(flight.route)),
                                        .takeOffTime = static_cast<int>(flight.takeOff),
                                        .duration = static_cast<int>(flight.duration),
                                        .lineId = flight.route,
                                        .dailyTakeOffTime = static_cast<int>(flight.takeOff % Day),
                                        .dayKey = static_cast<int>(flight.takeOff / Day) + 1});
  }
  std::ranges::sort(reply.aircraft.plannings, {}, &PLANNING::LineAircraftPlanning::takeOffTime);

  // Fetched once for all routes, in the language of the account, since LineToPlan searches it for
  // each country.
  const auto world = TheWorld().Airports(visit.Account().locale);
  // Only routes from the aircraft's own hub are offered, and of these only the ones that CanFly
  // accepts for its model.
  for (const Route& route : state.Where(&Route::hub, aircraft.hub)) {
    if (CanFly(aircraft.Model(), route)) reply.lines.push_back(LineToPlan(state, aircraft, route, world));
  }
  return reply;
}
ANSWER("GET /planning/lines/*", TellWeek)

// ---------------------------------------------------------------- Changes

const Aircraft& AircraftToPlan(const Visit& visit, int id) {
  const Aircraft& aircraft = visit.Own<Aircraft>(id);
  if (visit.state.Get<Hub>(aircraft.hub).status != HubStatus::Normal) {
    throw Refusal("The flights of a subsidiary can't be changed");
  }
  return aircraft;
}

const PlannedFlight& FlightToChange(const Visit& visit) {
  const Aircraft& aircraft = AircraftToPlan(visit, visit.Number(0));
  const PlannedFlight& flight = visit.Own<PlannedFlight>(visit.Number("planning_id"));
  // The aircraft comes from the path and the flight from the form. Without this comparison the
  // hub's status would be checked for one aircraft while the flight of another was changed.
  if (flight.aircraft != aircraft.id) throw Refusal(Format("This is no flight of {0}", aircraft.name));
  return flight;
}

// One flight, or a list of them, which may be empty.
Engine::WebReply AddFlights(Visit& visit) {
  const Aircraft& aircraft = AircraftToPlan(visit, visit.Number(0));
  const Route& route = visit.Own<Route>(visit.Number("lineId"));
  // Plans one take-off and pairs the new flight's id with its time, so that the client can match
  // its drawn flights to the stored ones.
  const auto plan = [&](int takeOff) {
    return PLANNING::AddPlanning{Plan(visit.state, aircraft, route, takeOff).id, static_cast<double>(takeOff)};
  };
  // The two forms differ in the field's name, "takeOffTime" or "takeOffTime[]", and in the shape
  // of the reply: one planning or a list of them. That is why this handler returns a finished web
  // reply and names the type itself.
  if (!visit.TextOrEmpty("takeOffTime").empty()) {
    PLANNING::PlanningAdd reply;
    reply.planning = plan(visit.Number("takeOffTime"));
    return Accept(visit, Engine::TypeOf<PLANNING::PlanningAdd>(), reply);
  }
  PLANNING::PlanningAddAuto reply;
  for (const int takeOff : visit.NumbersOrNone("takeOffTime[]")) reply.planning.push_back(plan(takeOff));
  return Accept(visit, Engine::TypeOf<PLANNING::PlanningAddAuto>(), reply);
}
ANSWER("POST /planning/add/*", AddFlights)

void MoveFlight(Visit& visit) { Replan(visit.state, FlightToChange(visit), visit.Number("takeOffTime")); }
ANSWER("POST /planning/move/*", MoveFlight)

void DeleteFlight(Visit& visit) { Unplan(visit.state, FlightToChange(visit)); }
ANSWER("POST /planning/flight/delete/*", DeleteFlight)

void DeleteWeek(Visit& visit) { ClearWeek(visit.state, AircraftToPlan(visit, visit.Number(0))); }
ANSWER("GET /planning/delete/*", DeleteWeek)

void SetWeeks(Visit& visit) {
  const auto weeks = Engine::TryFromJson<PLANNING::SET_MANY::Planning>(visit.Text("data"));
  // Refused before the first week is cleared, so a text that doesn't parse leaves the present
  // weeks as they are.
  if (!weeks) throw Refusal("These weeks can't be read");
  for (const auto& week : weeks->aircrafts) {
    const Aircraft& aircraft = AircraftToPlan(visit, week.id);
    // The weeks sent replace the old ones instead of adding to them. An aircraft that is sent
    // without routes ends up with an empty week, and one that isn't in the list keeps its own.
    ClearWeek(visit.state, aircraft);
    for (const auto& flights : week.routes) {
      for (const int takeOff : flights.tots) Plan(visit.state, aircraft, visit.Own<Route>(flights.id), takeOff);
    }
  }
}
ANSWER("POST /planning/setMany", SetWeeks)

}  // namespace
}  // namespace Local
