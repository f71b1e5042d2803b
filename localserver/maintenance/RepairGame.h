#pragma once

#include "localserver/accounts/Accounts.h"

namespace Local {

// For so long, in real time, what the repair game repairs is multiplied.
void GiveToolBox(State& state, const Airline& airline, Time duration);

}  // namespace Local
