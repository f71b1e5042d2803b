#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "game/world/records/Airports.h"
#include "game/world/records/LinkedRecord.h"
#include "game/world/records/Models.h"

// One hub tidied up at once: routes and aircraft sold, aircraft moved, plannings removed.
namespace APIJSON::MassTools {

struct Country {
  std::string code2;

  FIELDS_DECLARED(Country)
};

struct Airport {
  std::string iata;
  std::string city;
  std::string name;
  MassTools::Country country;

  FIELDS_DECLARED(Airport)
};

struct AircraftModel {
  std::int64_t id = 0;
  std::string name;

  FIELDS_DECLARED(AircraftModel)
};

struct AircraftPlanningWithThisRoute {
  int totalFlightForThisLine = 0;  // a week
  float nbHourForThisLine = 0;

  FIELDS_DECLARED(AircraftPlanningWithThisRoute)
};

struct RouteAircraft {
  std::int64_t id = 0;
  std::string name;
  bool isRental = false;
  int totalFlight = 0;  // a week, on all routes
  float nbHour = 0;
  bool isInMaintenance = false;
  bool isFlying = false;
  AircraftModel model;
  AircraftPlanningWithThisRoute planningWithThisLine;

  FIELDS_DECLARED(RouteAircraft)
};

struct Route {
  std::int64_t id = 0;
  Airport airportOne;
  Airport airportTwo;
  int soldPrice = 0;
  std::vector<RouteAircraft> aircraftList;
  int totalMaintenance = 0;
  int totalFlight = 0;  // a week
  int totalIsFlying = 0;

  std::string ToString() const { return airportOne.iata + "-" + airportTwo.iata; }

  FIELDS_DECLARED(Route)
};

// One without flights.
struct Aircraft {
  std::int64_t id = 0;
  std::string name;
  std::string type;  // the name of its model
  bool isRental = false;
  int sellingPrice = 0;
  bool isInMaintenance = false;

  std::optional<int> Category() const;  // none while the catalogue doesn't know the model

  FIELDS_DECLARED(Aircraft)

 private:
  LinkedRecord<DUV_MODEL::Model> _model;
};

struct InactiveAircraft {
  std::vector<Aircraft> aircraft;
  int totalMaintenance = 0;

  FIELDS_DECLARED(InactiveAircraft)
};

// A hub that aircraft can be moved to.
struct HubInfos {
  std::int64_t id = 0;
  std::string name;
  std::string iata;
  bool isSharing = false;
  std::string city;
  std::string code2;
  int ca = 0;
  int benefits = 0;
  int totalDistance = 0;  // km
  int totalAircraft = 0;
  int totalLines = 0;

  std::optional<int> Category() const;  // none while the world doesn't know its airport

  FIELDS_DECLARED(HubInfos)

 private:
  LinkedRecord<DUV_WORLD::Airport> _airport;
};

struct HubContent {
  std::int64_t hubId = 0;
  std::vector<Route> inactiveLines;
  std::vector<Route> activeLines;
  InactiveAircraft inactiveAircrafts;
  int totalLines = 0;
  int totalAircrafts = 0;
  std::vector<Ptr<HubInfos>> hubList;

  std::string GetHubName() const;  // the code of its airport; empty for a hub that isn't the player's

  FIELDS_DECLARED(HubContent)
};

struct MassToolResponse : GLOBAL::BaseMessage {
  HubContent hub;

  FIELDS_DECLARED(MassToolResponse)
};

struct MoveAircraft {
  std::int64_t aircraftId = 0;
  std::int64_t hubId = 0;

  FIELDS_DECLARED(MoveAircraft)
};

struct DeleteAircraftPlanningsFromLines {
  std::int64_t aircraftId = 0;
  std::vector<std::int64_t> lineIds;

  FIELDS_DECLARED(DeleteAircraftPlanningsFromLines)
};

// What is to be done.
struct DataPayload {
  std::vector<std::int64_t> sellLines;
  std::vector<MoveAircraft> moveAircrafts;
  std::vector<std::int64_t> sellAircrafts;
  std::vector<DeleteAircraftPlanningsFromLines> deleteAircraftPlanningsFromLines;
  std::vector<std::int64_t> deleteAircraftAllPlannings;
  std::int64_t hubId = 0;

  FIELDS_DECLARED(DataPayload)
};

struct SellProfit {
  std::int64_t lines = 0;
  std::int64_t aircraft = 0;
  std::int64_t total = 0;
  int countAircraftSold = 0;
  int countLineSold = 0;

  FIELDS_DECLARED(SellProfit)
};

struct InactiveRemaining {
  int countLine = 0;
  int countAircraft = 0;
  int countAircraftMoved = 0;

  FIELDS_DECLARED(InactiveRemaining)
};

struct Plannings {
  int countModified = 0;
  int countRemoved = 0;

  FIELDS_DECLARED(Plannings)
};

struct IATA {
  int removedPositions = 0;
  int idleWorkers = 0;

  FIELDS_DECLARED(IATA)
};

struct Flying {
  int count = 0;
  int maxTimeRemaining = 0;  // seconds until the last of them lands

  FIELDS_DECLARED(Flying)
};

struct SummaryContent {
  MassTools::SellProfit sellProfit;
  MassTools::InactiveRemaining inactiveRemaining;
  MassTools::Plannings plannings;
  MassTools::IATA iata;
  MassTools::Flying flying;

  FIELDS_DECLARED(SummaryContent)
};

// What was done.
struct Summary : GLOBAL::BaseMessage {
  SummaryContent summary;

  FIELDS_DECLARED(Summary)
};

}  // namespace APIJSON::MassTools

// Entries of the hub lists that are no hubs. They are told from hubs by what they are, not by their ids.
namespace HubInfosExtensions {

using APIJSON::MassTools::HubInfos;

const Ptr<HubInfos>& Empty();     // the aircraft stays
const Ptr<HubInfos>& Multiple();  // several hubs
std::string GetCodeName(const Ptr<HubInfos>& hub);

}  // namespace HubInfosExtensions
