/*
 * Reckons what a flight carries, earns and costs, flies the planned flights when they are due, and
 * sums up earnings. Reckon changes nothing in the state, so forecasts and real flights can share
 * it. Fly gives it the demand left that day, stores the result, books the money and ages the
 * aircraft; a record for each route keeps what was carried between flights of one day. Stored
 * flights are dropped after about a week, and earnings look back over that same week.
 */
#include "localserver/flying/Flights.h"
#include "localserver/research/Research.h"

#include <algorithm>

namespace Local {

FIELDS_DEFINED(Appeal, Row, pleasing, expenses, demand)
FIELDS_DEFINED(Flight, Row, aircraft, route, planned, takeOff, duration, carried, prices, turnover, ancillary, fuel,
               tax, otherCosts)

Flight Reckon(const State& state, const Aircraft& aircraft, const Route& route, const Classes& demandLeft) {
  const AircraftModel& model = aircraft.Model();
  // Airline and take-off aren't set here; whoever needs them fills them in afterwards.
  Flight flight{
      .aircraft = aircraft.id, .route = route.id, .duration = RoundTrip(model, route), .prices = route.prices};
  const Classes seats = Offered(aircraft);
  for (const auto travelClass : TravelClasses) {
    // Carries what is wanted, up to the seats: 120 wanted and 100 seats make 100. If demand has
    // fallen below zero, nobody is carried.
    flight.carried.*travelClass = std::clamp(demandLeft.*travelClass, 0, seats.*travelClass);
    flight.turnover += Money{flight.carried.*travelClass} * route.prices.*travelClass;
  }
  // An airline that nobody knows yet earns as much on board as it spends there.
  constexpr double usual = 50;  // thousandths of the tickets, of which a point is one
  const Appeal appeal = AppealOf(state, route);
  // The tickets are copied now, before the income on board joins the turnover, so both shares are
  // taken from ticket sales alone. Tickets of 200,000 and expenses of 10 points make 60
  // thousandths, or 12,000. A share below zero counts as zero.
  const auto thousandths = [tickets = static_cast<double>(flight.turnover)](double share) {
    return static_cast<Money>(tickets * std::max(share, 0.0) / 1000);
  };
  flight.otherCosts = thousandths(usual + appeal.expenses);
  flight.ancillary = thousandths(usual + appeal.pleasing);
  flight.turnover += flight.ancillary;
  // Both go by the size of the aircraft, full or empty.
  constexpr Money centsAKm = 50, centsAKmAndTonne = 20, tonnesThatPayTheTax = 20;
  // Doubled for the way there and back, and divided by 100 to turn cents into dollars: a distance
  // of 1000 with a model.p of 20 costs 2 * 1000 * (50 + 400) / 100 = 9000.
  flight.fuel = 2 * route.distance * (centsAKm + centsAKmAndTonne * model.p) / 100;
  flight.tax = Money{route.From().airport->t + route.To().airport->t} * model.p / tonnesThatPayTheTax;
  return flight;
}

std::array<std::pair<const Category*, Money>, 5> BookingsOf(const Flight& flight) {
  // Costs are booked as negative amounts. Income on board is taken out of the turnover here, or it
  // would be booked twice.
  return {{{&Tickets, flight.turnover - flight.ancillary},
           {&AncillaryIncome, flight.ancillary},
           {&Fuel, -flight.fuel},
           {&AirportTaxes, -flight.tax},
           {&OtherFlightCosts, -flight.otherCosts}}};
}

// ---------------------------------------------------------------- Flying

double WearAnHour(const State& state, const Aircraft& aircraft) {
  constexpr double hours = 100;  // for which a model tells its wear
  // The researched effect is in percent: -20 would make the factor 0.8.
  const double care = 1 + ResearchedEffect(state, state.Get<Airline>(aircraft.airline), "WearSpeed") / 100;
  return aircraft.Model().ws / hours * care;
}

namespace {

// About a route: who has got a seat on the day of its latest flight.
struct DayOfRoute : Row {
  Time midnight = 0;
  Classes carried;

  FIELDS(DayOfRoute, Row, midnight, carried)
};

void Fly(State& state, const PlannedFlight& planned, Time date) {
  const Airline& airline = state.Get<Airline>(planned.airline);
  const Aircraft& aircraft = state.Get<Aircraft>(planned.aircraft);
  const Route& route = state.Get<Route>(planned.route);

  DayOfRoute day = state.About<DayOfRoute>(route);
  // Stores the new day and compares it with the old in one step. The first flight of another day
  // starts again with nobody carried.
  if (std::exchange(day.midnight, Midnight(date)) != Midnight(date)) day.carried = {};
  Classes left = RouteDemand(state, route);
  left -= day.carried;
  Flight reckoned = Reckon(state, aircraft, route, left);
  reckoned.planned = planned.id;
  reckoned.takeOff = date;
  const Flight& flight = state.Add(airline, reckoned);
  day.carried += flight.carried;
  // Saved before the next flight on this route can be due, which would otherwise sell the same
  // demand again.
  state.Put(day);

  BookWithItsDay(state, airline, BookingsOf(flight), date);

  state.Change(aircraft, [&](Aircraft& flown) {
    const double hours = static_cast<double>(flight.duration) / Hour;
    // Wear grows with the hours of the round trip and stops at 100.
    flown.wear = std::min(flown.wear + hours * WearAnHour(state, flown), 100.0);
    flown.earned += flight.Result();
    ++flown.flights;
    flown.timeFlown += flight.duration;
    flown.busyUntil = date + flight.duration;
  });
  // Comes last, so that whatever follows a take-off finds the flight stored, its money booked and
  // the aircraft up to date.
  FlightTookOff(state, flight);
}
HOOK(TakeOffIsDue, Fly)

void ForgetOldFlights(State& state, const Airline& airline, Time midnight) {
  // Looks at a single day's span just over a week back, as it runs each day. The span holds
  // flights of all airlines, hence the check below.
  for (const Flight& flight : state.Between(&Flight::takeOff, midnight - Week - Day, midnight - Week)) {
    if (flight.airline == airline.id) state.Remove(flight);
  }
}
HOOK(DayBegins, ForgetOldFlights)

void ForgetDayOfRoute(State& state, const Route& route) { state.Remove(state.About<DayOfRoute>(route)); }
HOOK(ClosingRoute, ForgetDayOfRoute)

Earnings OfTheLastWeek(const State& state, const Row& thing, int Flight::*field) {
  // The thing is a route or an aircraft, and the field says which of the two ids in a flight has
  // to match its own.
  const Time weekAgo = state.GameNow(state.Get<Airline>(thing.airline)) - Week;
  Earnings earnings;
  for (const Flight& flight : state.Where(field, thing.id)) {
    if (flight.takeOff > weekAgo) earnings += {flight.turnover, flight.Result()};
  }
  return earnings;
}

}  // namespace

// ---------------------------------------------------------------- Earnings

int Earnings::Performance() const {
  constexpr Money goodMargin = 60;  // percent
  if (result < 0) return -1;
  // Multiplied out rather than divided, so a turnover of zero does no harm. Of a turnover of 100,
  // a result of 61 is good, while 60 is still ordinary.
  return result * 100 > turnover * goodMargin ? 1 : 0;
}

void Earnings::operator+=(const Earnings& more) {
  turnover += more.turnover;
  result += more.result;
}

Earnings EarningsOf(const State& state, const Route& route) { return OfTheLastWeek(state, route, &Flight::route); }

Earnings EarningsOf(const State& state, const Aircraft& aircraft) {
  return OfTheLastWeek(state, aircraft, &Flight::aircraft);
}

Earnings EarningsOf(const State& state, const Hub& hub) {
  Earnings earnings;
  // Goes by the routes that the hub has now.
  for (const Route& route : state.Where(&Route::hub, hub.id)) earnings += EarningsOf(state, route);
  return earnings;
}

}  // namespace Local
