#pragma once

#include <string_view>

#include "game/world/records/Aircrafts.h"

// Where the details of an aircraft and the list of its flights both lead.
namespace AircraftWays {

// `origin` is for the analytics.
void OpenPlanning(const APIJSON::AIRCRAFTS::AircraftProfile& aircraft, std::string_view origin);
void OpenIncidents(const APIJSON::AIRCRAFTS::AircraftProfile& aircraft);

}  // namespace AircraftWays
