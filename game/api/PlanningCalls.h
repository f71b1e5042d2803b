/*
 * Describes the calls that read and change the flights planned for aircraft. Each constant ties
 * typed parameters to an address and form, where the number in braces is the parameter's position
 * from zero. Lines also runs RememberPlannedAircraft on its reply.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/records/Planning.h"

// The week of an aircraft. Take-offs are in seconds from Monday 00:00.
namespace Api::PlanningCalls {

namespace PLANNING = APIJSON::PLANNING;
using APIJSON::GLOBAL::BaseMessage;

// Gets the reply and then the arguments of the call. It is declared ahead of Lines, which takes
// its address.
void RememberPlannedAircraft(const PLANNING::AircraftPlanning& reply, const std::string& aircraftID);

// clang-format off
inline constexpr ServerCall<PLANNING::AircraftPlanning(std::string aircraftID)>
    Lines{"PLANNING_AircraftPlanning", "GET /planning/lines/{0}", "", Standard, &RememberPlannedAircraft};
// loaderWhen is the position of withLoading, counted from zero, and must move with it when
// parameters change. A take-off on Tuesday at 06:30 is 86400 + 23400 = 109800.
inline constexpr ServerCall<PLANNING::PlanningAdd(std::string aircraftID, int takeOffTime, int lineID,
                                                  bool withLoading)>
    AddPlanning{"PLANNING_AircraftPlanningSaved", "POST /planning/add/{0}", "takeOffTime={1}&lineId={2}",
        {.loaderWhen = 3}};
// Posts to the same address as AddPlanning, but with a list of take-offs for the one route.
inline constexpr ServerCall<PLANNING::PlanningAddAuto(std::string aircraftID, std::vector<int> takeOffTime, int lineID,
                                                      bool withLoading)>
    PlanningAuto{"PLANNING_AircraftPlanningSavedAuto", "POST /planning/add/{0}", "takeOffTime[]={1}&lineId={2}",
        {.loaderWhen = 3}};
// The aircraft's id is sent twice, in the address and in the form.
inline constexpr ServerCall<PLANNING::PlanningMoveResult(std::string aircraftID, int takeOffTime,
                                                         std::int64_t planningID, bool withLoading)>
    MoveAircraft{"PLANNING_AircraftPlanningMoved", "POST /planning/move/{0}",
        "takeOffTime={1}&planning_id={2}&aircraftID={0}", {.loaderWhen = 3}};
// With one parameter fewer, withLoading stands at position 2 here.
inline constexpr ServerCall<BaseMessage(std::string aircraftID, std::int64_t flightID, bool withLoading)>
    DeleteFlight{"PLANNING_AircraftPlanningDeleteSingle", "POST /planning/flight/delete/{0}", "planning_id={1}",
        {.loaderWhen = 2}};
inline constexpr ServerCall<BaseMessage(std::string aircraftID)>
    DeleteAllFlights{"PLANNING_AircraftPlanningDeleteAll", "GET /planning/delete/{0}"};
// The weeks that these aircraft had are gone.
inline constexpr ServerCall<BaseMessage(PLANNING::SET_MANY::Planning planning)>
    SetManyAircraftPlanning{"PLANNING_AircraftPlanningSetMany", "POST /planning/setMany", "data={0}"};

// The airline's flights of today. The type: "all", "cc", "mc", "lc" (short, medium and long haul) or "cg" (cargo).
inline constexpr ServerCall<PLANNING::PlanningTypePage(std::string type, int page)>
    Planning{"PLANNING_Planning", "GET /planning/{0}/{1}"};
// clang-format on

}  // namespace Api::PlanningCalls
