#pragma once

#include <vector>

#include "game/world/records/Rankings.h"
#include "localserver/accounts/Accounts.h"

namespace Local {

// By valuation, the rivals and the players of that airline's game.
std::vector<APIJSON::RANKING::RankedPlayer> RankedAirlines(const State& state, const Airline& viewer);

}  // namespace Local
