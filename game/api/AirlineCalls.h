#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/Airline.h"

// Public profiles of airlines.
namespace Api::AirlineCalls {

namespace AIRLINE = APIJSON::AIRLINE;

void RefreshOwnAirline(const AIRLINE::Airline& reply, int id, const std::string& timestamp);

// clang-format off
// The timestamp, if any, is that of the last such call.
inline constexpr ServerCall<AIRLINE::Airline(int id, std::string timestamp)>
    Airline{"AIRLINE_AirlineInfo", "GET /airline/{1|}", "", {.airline = 0}, &RefreshOwnAirline};
// The server wants the token's name twice in this address.
inline constexpr ServerCall<AIRLINE::ReportResponse(int reportedAirlineId, bool reportName, bool reportLiveries,
                                                    bool reportCommunication)>
    Report{"AIRLINE_Report", "POST /airline/report/{0}?access_token=",
        "reportName={1:1}&reportLiveries={2:1}&reportCommunication={3:1}"};
// clang-format on

}  // namespace Api::AirlineCalls
