/*
 * Describes the wear of the fleet at several levels: the book with its statistics, the hubs with
 * their averages, and the aircraft to repair, sorted by hub and haul class. An AircraftType can
 * stand for one hub's class or, through its constructor, for that class across hubs.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Events.h"
#include "game/world/records/Maintenance.h"

// The fleet's wear, its checks and its incidents.
namespace APIJSON::MAINTENANCE {

struct WearRange {
  int min = 0;
  int max = 0;

  FIELDS_DECLARED(WearRange)
};

struct IncidentsHighPoints {
  int key = 0;  // the day on the curve
  double amount = 0;

  FIELDS_DECLARED(IncidentsHighPoints)
};

// aircraftNumberByWear goes with wearRanges by position: entry 2 counts the aircraft within range
// 2. Nothing here makes the lists equally long, so check both sizes before using an index.
struct MaintenanceBook {
  std::vector<int> incidentsLast30Days;
  std::vector<int> avgIncidentsLast30Days;
  std::vector<IncidentsHighPoints> incidentsHighPoints;
  int costOfLastRepair = 0;
  std::vector<int> aircraftNumberByWear;  // one for each of the ranges
  std::vector<int> aircraftNumberByMark;
  std::vector<WearRange> wearRanges;

  FIELDS_DECLARED(MaintenanceBook)
};

struct MaintenanceBookResult : GLOBAL::BaseMessage {
  MAINTENANCE::MaintenanceBook maintenanceBook;
  bool hasAircraftToRepair = false;

  FIELDS_DECLARED(MaintenanceBookResult)
};

struct IncidentHistoryResult : GLOBAL::BaseMessage {
  std::vector<Incident> maintenanceIncidents;

  FIELDS_DECLARED(IncidentHistoryResult)
};

// What the two checks cost.
struct MaintenanceCost {
  std::int64_t A = 0;
  std::int64_t D = 0;

  FIELDS_DECLARED(MaintenanceCost)
};

// mark is text and has to be parsed before it can be compared with a number such as the avgmark of
// HubInfo.
struct RepairAircraft {
  std::string name;
  float wear = 0;    // percent
  std::string mark;  // "3.4/5"
  MAINTENANCE::MaintenanceCost maintenanceCost;
  MAINTENANCE::Model model;

  FIELDS_DECLARED(RepairAircraft)
};

// The aircraft of one haul class, of one hub or of several.
struct AircraftType {
  std::vector<RepairAircraft> aircrafts;
  int totalCount = 0;
  int lowWearCount = 0;
  int lowMarkCount = 0;
  MAINTENANCE::MaintenanceCost maintenanceCost;

  AircraftType() = default;
  // Copies the aircraft of the groups, so the result doesn't depend on them afterwards.
  explicit AircraftType(const std::vector<AircraftType>& groups);

  FIELDS_DECLARED(AircraftType)
};

struct MaintenanceAircraftToRepair {
  AircraftType longHaul;
  AircraftType shortHaul;
  AircraftType mediumHaul;

  FIELDS_DECLARED(MaintenanceAircraftToRepair)
};

// The part of one hub. To get a class for the whole fleet, collect that class from each hub and
// pass the groups to the constructor of AircraftType.
struct MaintenanceHubToRepair {
  MaintenanceAircraftToRepair maintenance;

  FIELDS_DECLARED(MaintenanceHubToRepair)
};

struct MaintenanceAircraftsResult : GLOBAL::BaseMessage {
  std::vector<MaintenanceHubToRepair> maintenanceAircraftsToRepair;

  FIELDS_DECLARED(MaintenanceAircraftsResult)
};

struct HubInfo {
  int id = 0;
  std::string name;
  int aircraftcount = 0;
  float avgwear = 0;  // percent
  float avgmark = 0;
  int weekincidents = 0;
  std::int64_t weekcost = 0;

  FIELDS_DECLARED(HubInfo)
};

struct MaintenanceAircraftHubs : GLOBAL::BaseMessage {
  std::vector<HubInfo> hubs;

  FIELDS_DECLARED(MaintenanceAircraftHubs)
};

// Uses the common event record, so the dates and type of these events read like those in an
// EventList.
struct PostMaintenanceAircraftsDone : GLOBAL::BaseMessage {
  std::vector<EVENT::Event> events;

  FIELDS_DECLARED(PostMaintenanceAircraftsDone)
};

// From which wear on, in percent, aircraft are checked without being asked for.
struct MaintenanceAuto {
  // Each haul class has its own threshold and its own switch. The threshold starts at 0, so look
  // at the switch before taking it as a wish to check everything.
  float shortHaulWear = 0;
  bool shortHaulActiv = false;
  float mediumHaulWear = 0;
  bool mediumHaulActiv = false;
  float longHaulWear = 0;
  bool longHaulActiv = false;
  float minValueOfWear = 0;

  FIELDS_DECLARED(MaintenanceAuto)
};

struct MaintenanceAutoResult : GLOBAL::BaseMessage {
  MAINTENANCE::MaintenanceAuto maintenanceAuto;

  FIELDS_DECLARED(MaintenanceAutoResult)
};

// Has no content beyond the envelope, so only the outcome and the other shared parts can be read
// from it.
struct PostMaintenanceAutoDone : GLOBAL::BaseMessage {};

}  // namespace APIJSON::MAINTENANCE
