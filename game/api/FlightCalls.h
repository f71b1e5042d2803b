#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/records/FlightDetails.h"
#include "game/world/records/FlightRadar.h"

// clang-format off
namespace Api::FlightRadarCalls {

// The options are the tags of FlightConstants. Without hubs: those of all hubs.
inline constexpr ServerCall<APIJSON::FLIGHT::FlightRadarResponse(std::string hubOption, std::string aircraftOption,
                                                                 std::vector<int> hubIds)>
    FlightRadar{"FLIGHTS_Flights", "GET /flightradar?hubOption={0}&aircraftOption={1}&hubIds[]={2}"};

}  // namespace Api::FlightRadarCalls

namespace Api::FlightCalls {

// What an entry of the cash account was paid for.
inline constexpr ServerCall<APIJSON::FLIGHT::FlightDetail::FlightFromAccounting(std::int64_t accountingId)>
    FlightsFromAccounting{"FLIGHTS_FlightsFromAccounting", "GET /flight/fromAccounting?accountingId={0}"};

}  // namespace Api::FlightCalls
// clang-format on
