#pragma once

#include <string_view>
#include <vector>

#include "game/world/records/Agenda.h"
#include "localserver/accounts/Accounts.h"

// What an airline works on, page by page. Most steps are counted from its state; a finished one is paid and named in
// exactly one reply.
namespace Local {

// The player has done what no table shows: played a game, seen a screen, taken a gift. `appName` is the objective's. It
// counts when that objective is on the current page, and is paid with the next list or visit.
void NoteDone(State& state, const Airline& airline, std::string_view appName);

std::vector<APIJSON::AGENDA::Agenda> AgendaOf(const State& state, const Airline& airline);

}  // namespace Local
