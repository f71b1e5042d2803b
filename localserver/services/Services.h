#pragma once

#include "localserver/company/Characteristics.h"

// The airline's standing choices: each service of data/services.csv has a cheap, a neutral and an expensive bonus.
namespace Local {

CaracPoints ServicePoints(const State& state, const Airline& airline);
int ChosenServices(const State& state, const Airline& airline);  // those that the airline has changed at least once

}  // namespace Local
