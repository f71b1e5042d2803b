#pragma once

#include <string>

#include "game/world/records/Fleet.h"
#include "localserver/flying/Weeks.h"

namespace Local {

// Of its flights, wherever they are drawn: "#RRGGBB".
std::string RouteColor(const Route& route);

APIJSON::DUV_AIRCRAFT::AircraftsListResult ListInShort(const State& state, const Rows<Aircraft>& fleet);

}  // namespace Local
