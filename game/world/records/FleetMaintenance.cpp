/*
 * Names the fields of the maintenance records and merges the aircraft groups of several hubs into
 * one, adding up their counts and costs.
 */
#include "game/world/records/FleetMaintenance.h"

namespace APIJSON::MAINTENANCE {

FIELDS_DEFINED(WearRange, void, min, max)
FIELDS_DEFINED(IncidentsHighPoints, void, key, amount)
FIELDS_DEFINED(MaintenanceBook, void, incidentsLast30Days, avgIncidentsLast30Days, incidentsHighPoints,
               costOfLastRepair, aircraftNumberByWear, aircraftNumberByMark, wearRanges)
FIELDS_DEFINED(MaintenanceBookResult, GLOBAL::BaseMessage, maintenanceBook, hasAircraftToRepair)
FIELDS_DEFINED(IncidentHistoryResult, GLOBAL::BaseMessage, maintenanceIncidents)
FIELDS_DEFINED(MaintenanceCost, void, A, D)
FIELDS_DEFINED(RepairAircraft, void, name, wear, mark, maintenanceCost, model)
FIELDS_DEFINED(AircraftType, void, aircrafts, totalCount, lowWearCount, lowMarkCount, maintenanceCost)
FIELDS_DEFINED(MaintenanceAircraftToRepair, void, longHaul, shortHaul, mediumHaul)
FIELDS_DEFINED(MaintenanceHubToRepair, void, maintenance)
FIELDS_DEFINED(MaintenanceAircraftsResult, GLOBAL::BaseMessage, maintenanceAircraftsToRepair)
FIELDS_DEFINED(HubInfo, void, id, name, aircraftcount, avgwear, avgmark, weekincidents, weekcost)
FIELDS_DEFINED(MaintenanceAircraftHubs, GLOBAL::BaseMessage, hubs)
FIELDS_DEFINED(PostMaintenanceAircraftsDone, GLOBAL::BaseMessage, events)
FIELDS_DEFINED(MaintenanceAuto, void, shortHaulWear, shortHaulActiv, mediumHaulWear, mediumHaulActiv, longHaulWear,
               longHaulActiv, minValueOfWear)
FIELDS_DEFINED(MaintenanceAutoResult, GLOBAL::BaseMessage, maintenanceAuto)

AircraftType::AircraftType(const std::vector<AircraftType>& groups) {
  // The new group starts at zero, so an empty input gives an empty group. Counts come from the
  // groups and not from the length of aircrafts: totals of 3, 0 and 2 give 5.
  for (const AircraftType& group : groups) {
    // totalCount alone decides: a group that reports 0 adds neither aircraft nor costs, whatever
    // else it holds.
    if (group.totalCount == 0) continue;
    aircrafts.insert(aircrafts.end(), group.aircrafts.begin(), group.aircrafts.end());
    totalCount += group.totalCount;
    lowWearCount += group.lowWearCount;
    lowMarkCount += group.lowMarkCount;
    // The two checks are summed apart, so their costs can still be shown separately.
    maintenanceCost.A += group.maintenanceCost.A;
    maintenanceCost.D += group.maintenanceCost.D;
  }
}

}  // namespace APIJSON::MAINTENANCE
