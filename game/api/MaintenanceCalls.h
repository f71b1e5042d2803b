#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/api/ServerCall.h"
#include "game/world/records/FleetMaintenance.h"

// The fleet's incidents and checks.
namespace Api::MaintenanceCalls {

namespace MAINTENANCE = APIJSON::MAINTENANCE;

// clang-format off
inline constexpr ServerCall<MAINTENANCE::MaintenanceBookResult()>
    MaintenanceBook{"MAINTENANCE_MaintenanceBook", "GET /maintenance/book"};
inline constexpr ServerCall<MAINTENANCE::MaintenanceAircraftHubs()>
    AircraftHubs{"MAINTENANCE_MaintenanceHubs", "GET /maintenance/aircrafts/hubs"};
// Without ids: of all hubs.
inline constexpr ServerCall<MAINTENANCE::MaintenanceAircraftsResult(std::string wearMin, std::string markMin,
                                                                    std::optional<std::vector<std::string>> hubIds)>
    AircraftToRepair{"MAINTENANCE_MaintenanceMultipleGET",
        "GET /maintenance/aircrafts?wearMin={0}&markMin={1}&hubIds[]={2}"};
// The check: "A" or "D". The hauls: "short", "medium", "long".
inline constexpr ServerCall<MAINTENANCE::PostMaintenanceAircraftsDone(std::string checkType,
                                                                      std::vector<std::string> hauls)>
    RepairAircraft{"MAINTENANCE_MaintenanceMultiplePOST", "POST /maintenance/aircrafts", "check={0}&haul[]={1}",
        {.funnel = true}};

inline constexpr ServerCall<MAINTENANCE::MaintenanceAutoResult()>
    MaintenanceAutoGet{"MAINTENANCE_MaintenanceAuto", "GET /maintenance/auto"};
inline constexpr ServerCall<MAINTENANCE::PostMaintenanceAutoDone(float shortHaulWear, bool shortHaulActiv,
                                                                 float mediumHaulWear, bool mediumHaulActiv,
                                                                 float longHaulWear, bool longHaulActiv)>
    MaintenanceAutoPost{"MAINTENANCE_MaintenanceAutoPOST", "POST /maintenance/auto",
        "shortHaulWear={0}&shortHaulActiv={1}&mediumHaulWear={2}&mediumHaulActiv={3}"
        "&longHaulWear={4}&longHaulActiv={5}"};
// clang-format on

// Of one route, one day and one aircraft, each if it is given. Ids below 1 are none.
Observable<MAINTENANCE::IncidentHistoryResult> Incidents(int page, int lineId,
                                                         const std::optional<DateTime>& dateHistory, int aircraftId);

}  // namespace Api::MaintenanceCalls
