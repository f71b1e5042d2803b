#pragma once

#include "game/world/records/FlightDetails.h"
#include "localserver/flying/Flights.h"

namespace Local {

// Also one that is only reckoned, and one whose aircraft or route is gone.
APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail DescribeFlight(const State& state, const Flight& flight);
inline constinit Hook<const State&, const Flight&, APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail&>
    DescribingFlight;

// Those that were flown as they were, then those to come as they would be, which have no id.
std::vector<Flight> FlightsOfRouteOn(const State& state, const Route& route, Time midnight);

}  // namespace Local
