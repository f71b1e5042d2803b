#pragma once

#include "game/world/records/FlightDetails.h"
#include "localserver/flying/Flights.h"

namespace Local {

// Also one that is only reckoned, and one whose aircraft or route is gone.
APIJSON::FLIGHT::FlightDetail::ComplexFlightDetail DescribeFlight(const State& state, const Flight& flight);

}  // namespace Local
