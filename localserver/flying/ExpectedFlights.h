#pragma once

#include "localserver/flying/Flights.h"

namespace Local {

// The next take-off of each flight that is planned on the route, as it will be reckoned then.
std::vector<Flight> ExpectedFlights(const State& state, const Route& route);

}  // namespace Local
