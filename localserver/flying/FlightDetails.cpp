// A route in detail: its profile, how full its week is, and its flights day by day.
#include "localserver/flying/FlightDetails.h"

#include <algorithm>
#include <map>

#include "game/foundation/text/FlightConstants.h"
#include "localserver/Answers.h"
#include "localserver/Pages.h"
#include "localserver/flying/Prices.h"
#include "localserver/network/Sales.h"

namespace Local {

namespace FlightDetail = APIJSON::FLIGHT::FlightDetail;

namespace {

FlightDetail::Airport EndOfRoute(const Place& place) {
  return {place.airport->i, place.airport->ct, FlagPath(place.country)};
}

// It boards, flies, lets out, takes fuel, and does the first three again.
FlightDetail::StepsDateTime StepsOf(const Flight& flight) {
  const auto boarding = static_cast<Time>(FlightConstants::BoardingDurationSec);
  const auto leaving = static_cast<Time>(FlightConstants::DisembarkingDurationSec);
  // What remains after all the time on the ground is split evenly between the two legs.
  const Time inTheAir = (flight.duration - FlightConstants::TotalNotFlyingDurationRoundTrip) / 2;
  const Time there = flight.takeOff;
  // The way back is counted from the end of the flight, so its last step falls exactly on take-off
  // plus duration, and the stop for fuel takes up what is left between the legs. Were boarding 10,
  // leaving 5, all time on the ground 50 and the duration 250, each leg would take 100: the first
  // half ends at 115 and the second begins at 135.
  const Time back = flight.takeOff + flight.duration - leaving - inTheAir - boarding;
  return {Date(there),
          Date(there + boarding),
          Date(there + boarding + inTheAir),
          Date(there + boarding + inTheAir + leaving),
          Date(back),
          Date(back + boarding),
          Date(back + boarding + inTheAir),
          Date(back + boarding + inTheAir + leaving)};
}

}  // namespace

// Works from the flight's own figures wherever it can, and adds details of the aircraft and the
// route only if they still exist.
FlightDetail::ComplexFlightDetail DescribeFlight(const State& state, const Flight& flight) {
  FlightDetail::ComplexFlightDetail told;
  told.id = flight.id;
  told.isInFuture = flight.takeOff > state.GameNow(state.Get<Airline>(flight.airline));
  told.takeOffTime = Date(flight.takeOff);
  told.endTime = Date(flight.takeOff + flight.duration);
  told.stepsDateTime = StepsOf(flight);
  // Set ahead of the lookup, so that a flight whose aircraft is gone still tells its id. The block
  // below replaces the whole record when the aircraft is found.
  told.aircraft.id = flight.aircraft;
  if (const Aircraft* aircraft = state.Find<Aircraft>(flight.aircraft)) {
    const AircraftModel& model = aircraft->Model();
    told.aircraft = {.id = aircraft->id,
                     .skinId = aircraft->livery,
                     .name = aircraft->name,
                     .model = {model.n, model.Category(), model.r},
                     .utilization = Utilization(state, *aircraft),
                     .wear = static_cast<int>(aircraft->wear),
                     .seats = {aircraft->cabin.eco, aircraft->cabin.bus, aircraft->cabin.first},
                     .payload = aircraft->cabin.cargo};
  }
  // Without its route the flight keeps an empty line, while its money and times are still told.
  if (const Route* route = state.Find<Route>(flight.route)) {
    told.line = {route->id, EndOfRoute(route->From()), EndOfRoute(route->To())};
  }

  // Turnover includes the income on board, as Reckon adds it there, so the tickets are what
  // remains without it.
  const auto tickets = static_cast<int>(flight.turnover - flight.ancillary);
  const Classes& prices = flight.prices;
  const Classes& carried = flight.carried;
  told.financialDetails = {.turnover = {.ca = static_cast<int>(flight.turnover),
                                        .carriedCa = {tickets,
                                                      {prices.eco, prices.bus, prices.first, prices.cargo},
                                                      {carried.eco, carried.bus, carried.first, carried.cargo}},
                                        .additionalIncome = static_cast<int>(flight.ancillary)},
                           .flightCost = {.totalCost = static_cast<int>(flight.Costs()),
                                          .kerozeneCost = static_cast<int>(flight.fuel),
                                          .taxCost = static_cast<int>(flight.tax),
                                          .paxCost = static_cast<int>(flight.otherCosts)},
                           .benefits = static_cast<int>(flight.Result())};
  // Runs last, so whatever is hooked in finds the record filled and can add to it or change it.
  DescribingFlight(state, flight, told);
  return told;
}

std::vector<Flight> FlightsOfRouteOn(const State& state, const Route& route, Time midnight) {
  const Time now = state.GameNow(state.Get<Airline>(route.airline));
  std::vector<Flight> flights;
  // Flights already flown count for the day on which they took off, even if they landed on the
  // next.
  for (const Flight& flight : state.Where(&Flight::route, route.id)) {
    if (Midnight(flight.takeOff) == midnight) flights.push_back(flight);
  }
  for (const PlannedFlight& planned : state.Where(&PlannedFlight::route, route.id)) {
    const Time takeOff = midnight + planned.takeOff % Day;
    // Keeps the plans for this weekday whose time is still to come. Those due up to now are left
    // to the stored flights above, so that a flight doesn't appear both as flown and as planned.
    if (planned.takeOff / Day != Weekday(midnight) || takeOff <= now) continue;
    // The id 0 marks a flight that is only planned; the loop below reckons just these.
    flights.push_back({{0, route.airline}, planned.aircraft, route.id, planned.id, takeOff});
  }
  std::ranges::stable_sort(flights, {}, &Flight::takeOff);

  // The day's demand is dealt out in the order of take-off, which is why the flights are sorted
  // first. A flown flight takes off what it really carried, and a planned one is reckoned with
  // what is left by then.
  Classes left = RouteDemand(state, route);
  for (Flight& flight : flights) {
    if (flight.id == 0) {
      const Time takeOff = flight.takeOff;
      // Reckon builds a new flight without airline or take-off, so both are put back afterwards.
      // The take-off is saved beforehand because the assignment overwrites it.
      flight = Reckon(state, state.Get<Aircraft>(flight.aircraft), route, left);
      flight.airline = route.airline;
      flight.takeOff = takeOff;
    }
    left -= flight.carried;
  }
  return flights;
}

Time DayAskedFor(const Visit& visit) {
  constexpr Time endOfCalendar = 250'000'000'000;
  // The day comes as seconds in 64 bits. Text that is no number, a negative time and one beyond
  // some 7,900 years' worth of seconds are all refused before the midnight is worked out.
  const auto time = Engine::ParseInt64(visit.words.at(1));
  if (!time || *time < 0 || *time > endOfCalendar) throw Refusal("There is no such day");
  return Midnight(*time);
}

namespace {

// ---------------------------------------------------------------- Its profile

APIJSON::LINE::LineProfileResult TellProfileOfRoute(Visit& visit) {
  APIJSON::LINE::LineProfileResult reply;
  reply.line = ProfileOf(visit.state, visit.Own<Route>(visit.Number(0)));
  return reply;
}
ANSWER("GET /line/*", TellProfileOfRoute)

void AddSalePriceToProfile(const State&, const Route& route, APIJSON::LINE::LineProfile& profile) {
  // SalePrice is added by a hook, so whoever describes a route through DescribingRoute gets it as
  // well.
  profile.sellingPrice = static_cast<int>(SalePrice(route));
}
HOOK(DescribingRoute, AddSalePriceToProfile)

// ---------------------------------------------------------------- Its week

APIJSON::LINE::Aircraft AircraftOnRoute(const Aircraft& aircraft) {
  APIJSON::AIRCRAFTS::FlightInfo skin;
  skin.picturePath = LiveryPath(aircraft.livery);
  APIJSON::LINE::Aircraft told;
  told.id = aircraft.id;
  told.name = aircraft.name;
  told.model = APIJSON::AIRCRAFTS::Model(aircraft.Model());
  told.skin = skin;
  // One entry for each of the seven weekdays has to exist here, because TellEfficiency sets them
  // by index.
  told.flightByDay.resize(Week / Day);
  told.seats = {aircraft.cabin.eco, aircraft.cabin.bus, aircraft.cabin.first};
  told.payload = aircraft.cabin.cargo;
  return told;
}

APIJSON::LINE::LineEfficiencyResult TellEfficiency(Visit& visit) {
  const Route& route = visit.Own<Route>(visit.Number(0));
  // The same daily demand is the measure for each weekday; only the seats on offer differ from day
  // to day.
  const Classes demand = RouteDemand(visit.state, route);
  APIJSON::LINE::LineEfficiencyResult reply;
  // Not rounded: the client works the remaining demand out of them.
  const auto percent = [](int seats, int wanted) {
    // Without demand the share is 0, which avoids a division by zero. It isn't capped: 300 seats
    // for 200 passengers give 150.
    return wanted > 0 ? static_cast<float>(100.0 * seats / wanted) : 0;
  };
  for (const Classes& seats : SeatsOffered(visit.state, route)) {
    APIJSON::LINE::Pax& filled = reply.fillingByDay.emplace_back().percentages;
    filled.eco = percent(seats.eco, demand.eco);
    filled.bus = percent(seats.bus, demand.bus);
    filled.first = percent(seats.first, demand.first);
    filled.cargo = percent(seats.cargo, demand.cargo);
  }

  // Keyed by aircraft, so one that flies the route several times a week is listed once, and the
  // list comes out in the order of ids.
  std::map<int, APIJSON::LINE::Aircraft> fleet;
  for (const PlannedFlight& flight : visit.state.Where(&PlannedFlight::route, route.id)) {
    const auto [place, isNew] = fleet.try_emplace(flight.aircraft);
    // Only the first flight of an aircraft fills in its description; later ones would otherwise
    // wipe the days marked so far.
    if (isNew) place->second = AircraftOnRoute(visit.state.Get<Aircraft>(flight.aircraft));
    // Marks the weekday of take-off alone, also when the flight lasts past midnight.
    place->second.flightByDay[static_cast<std::size_t>(flight.takeOff / Day)].hasFlight = true;
  }
  for (const auto& [id, aircraft] : fleet) reply.aircrafts.push_back(aircraft);
  return reply;
}
ANSWER("GET /line/*/efficiency", TellEfficiency)

void AddWeeklySeatsToHub(const State& state, const Hub& hub, APIJSON::DUV_HUBS::Hub& described) {
  // Adds up the seats of all seven days over all routes of the hub, so the figures are weekly
  // totals.
  for (const Route& route : state.Where(&Route::hub, hub.id)) {
    for (const Classes& day : SeatsOffered(state, route)) {
      described.spe += day.eco;
      described.spb += day.bus;
      described.spf += day.first;
      described.sp += day.cargo;
    }
  }
}
HOOK(DescribingHub, AddWeeklySeatsToHub)

// ---------------------------------------------------------------- Its days

FlightDetail::Line_ShowFlightsResult ListFlightsOfRoute(Visit& visit) {
  constexpr int flightsAPage = 20;
  const Route& route = visit.Own<Route>(visit.Number(0));
  // The whole day is reckoned before the page is cut, since the load of a later flight depends on
  // what the earlier ones carried.
  const std::vector<Flight> flights = FlightsOfRouteOn(visit.state, route, DayAskedFor(visit));
  FlightDetail::Line_ShowFlightsResult reply;
  for (const Flight& flight : PageOf(flights, visit.Number(2, {.min = 1}), flightsAPage, reply)) {
    reply.flights.push_back(DescribeFlight(visit.state, flight));
  }
  return reply;
}
ANSWER("GET /line/*/showFlights/*/*", ListFlightsOfRoute)

}  // namespace
}  // namespace Local
