#pragma once

#include <string_view>

#include "localserver/fleet/Aircraft.h"

// Changes to an aircraft that is in the fleet.
namespace Local {

bool BelongsToSubsidiary(const State& state, const Aircraft& aircraft);
// Refuses one that isn't the caller's, or whose hub is a subsidiary or becomes one: that pays what its aircraft earned.
const Aircraft& AircraftToChange(const Visit& visit, int id);
// What clients send for no name keeps the old one.
void RenameAircraft(State& state, const Aircraft& aircraft, std::string_view name);

}  // namespace Local
