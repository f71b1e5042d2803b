#pragma once

#include "game/world/records/FlightDetails.h"
#include "localserver/flying/Flights.h"

namespace Local {

struct Visit;

// Also one that is only reckoned, and one whose aircraft or route is gone.
APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail DescribeFlight(const State& state, const Flight& flight);
inline constinit Hook<const State&, const Flight&, APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail&>
    DescribingFlight;

// Those that were flown as they were, then those to come as they would be, which have no id.
std::vector<Flight> FlightsOfRouteOn(const State& state, const Route& route, Time midnight);

// The midnight of the day that the path's second word lies in, by the game's clock, which soon outruns an int.
Time DayAskedFor(const Visit& visit);

}  // namespace Local
