#pragma once

#include "localserver/flying/Weeks.h"

// The flights that have taken off. Each is sold, paid and booked at its take-off.
namespace Local {

inline const Category Tickets{"flight.tickets", "flight", "Tickets"};
inline const Category Fuel{"flight.fuel", "flight", "Fuel"};
inline const Category AirportTaxes{"flight.tax", "flight", "Airport taxes"};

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
  Money fuel = 0;
  Money tax = 0;

  Money Result() const { return turnover - fuel - tax; }

  FIELDS_DECLARED(Flight)
};

// What a flight would carry, earn and cost with that much demand left.
Flight Reckon(const Aircraft& aircraft, const Route& route, const Classes& demandLeft);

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
