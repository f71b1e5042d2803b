#pragma once

#include <utility>

#include "localserver/flying/Weeks.h"

// The flights that have taken off. Each is sold, paid and booked at its take-off.
namespace Local {

inline const Category Tickets{"flight.tickets", "flight", "Tickets"};
inline const Category AncillaryIncome{"flight.ancillary", "flight", "Ancillary income"};
inline const Category Fuel{"flight.fuel", "flight", "Fuel"};
inline const Category AirportTaxes{"flight.tax", "flight", "Airport taxes"};
inline const Category OtherFlightCosts{"flight.other", "flight", "Other flight costs"};

// About an airline: what its characteristics do to its flights. Reckoned at midnight, as it takes a while.
struct Appeal : Row {
  double pleasing = 0;  // points
  double expenses = 0;  // points
  double demand = 0;    // percent more passengers

  FIELDS_DECLARED(Appeal)
};
inline Appeal AppealOf(const State& state, const Route& route) {
  return state.About<Appeal>(state.Get<Airline>(route.airline));
}

// Those of today and of the seven days before are kept, also when their aircraft or route is gone.
struct Flight : Row {
  int aircraft = 0;
  int route = 0;
  int planned = 0;
  Time takeOff = 0;  // in the game
  Time duration = 0;
  Classes carried;
  Classes prices;
  Money turnover = 0;
  Money ancillary = 0;  // of that, what wasn't paid for tickets
  Money fuel = 0;
  Money tax = 0;
  Money otherCosts = 0;

  Money Costs() const { return fuel + tax + otherCosts; }
  Money Result() const { return turnover - Costs(); }

  FIELDS_DECLARED(Flight)
};

// What a flight would carry, earn and cost with that much demand left.
Flight Reckon(const State& state, const Aircraft& aircraft, const Route& route, const Classes& demandLeft);
// What is booked for it.
std::array<std::pair<const Category*, Money>, 5> BookingsOf(const Flight& flight);

double WearAnHour(const State& state, const Aircraft& aircraft);  // percent

// When it has been booked.
inline constinit Hook<State&, const Flight&> FlightTookOff;

// Of the last seven days, to the second.
struct Earnings {
  Money turnover = 0;
  Money result = 0;

  int Performance() const;  // -1, 0 or 1
  void operator+=(const Earnings& more);
};
Earnings EarningsOf(const State& state, const Route& route);
Earnings EarningsOf(const State& state, const Aircraft& aircraft);
Earnings EarningsOf(const State& state, const Hub& hub);

}  // namespace Local
