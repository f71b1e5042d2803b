/*
 * Covers the life of a route in messages. OpenHubLine offers airports with price and audit,
 * LineOpenResult brings the opened route, the demand, simulation and efficiency answers serve its
 * running and pricing, and LineClose ends it. LineProfile is the central record, which several
 * answers wrap, alone or in a vector. Opening and closing both have room for a LineDistance, the
 * airline's total over all routes.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/Audits.h"
#include "game/world/records/Routes.h"
#include "game/world/records/Staff.h"

// Routes, which the server calls lines: to open, to run, to price, to close.
namespace APIJSON::LINE {

struct Price {
  std::int64_t raw = 0;
  float subvention = 0;  // percent
  float priceBeforePromo = 0;
  // Since 20 and -20 stand for the same promotion, take the magnitude before calculating.
  int promoPercentage = 0;  // with or without a minus
  std::int64_t final = 0;

  FIELDS_DECLARED(Price)
};

struct Pax {
  float eco = 0;
  float bus = 0;
  float first = 0;
  float cargo = 0;

  Pax() = default;
  // Each value is cast to float, which holds whole numbers exactly only up to 16,777,216:
  // 16,777,217 would arrive as 16,777,216.
  explicit Pax(const AUDIT::Classes& classes);

  FIELDS_DECLARED(Pax)
};

struct Reliability {
  int index = 0;

  FIELDS_DECLARED(Reliability)
};

struct Audit {
  Pax pax;
  Reliability reliability;
  GLOBAL::DateTime date;
  int priceWFB = 0;
  int countFree = 0;

  FIELDS_DECLARED(Audit)
};

struct OpenHubLineAirport {
  int id = 0;
  std::string iata;
  std::string name;
  std::string city;
  int activity = 0;
  int distance = 0;  // km
  double tax = 0;
  int category = 0;
  Price price;
  Audit audit;

  FIELDS_DECLARED(OpenHubLineAirport)
};

struct OpenHubLine : GLOBAL::BaseMessage {
  std::vector<OpenHubLineAirport> list;

  FIELDS_DECLARED(OpenHubLine)
};

struct LineAudit {
  int cost = 0;
  int countFree = 0;
  AUDIT::AuditWithInt profile;

  FIELDS_DECLARED(LineAudit)
};

struct LineSimulation {
  int cost = 0;

  FIELDS_DECLARED(LineSimulation)
};

struct LineProfile {
  int id = 0;
  std::string name;
  std::string flagPath;
  int distance = 0;  // km
  int category = 0;
  AUDIT::Classes price;
  AUDIT::Classes demand;
  AUDIT::Classes remainingDemand;
  LineAudit audit;
  GLOBAL::DateTime lockedUntil;
  LineSimulation simulation;
  int sellingPrice = 0;
  // Kept as a plain number; cast it to compare it with a HubStatus, as Hub::Status does.
  int hubStatus = 0;  // DUV_HUBS::HubStatus

  FIELDS_DECLARED(LineProfile)
};

struct LineProfileResult : GLOBAL::BaseMessage {
  LineProfile line;

  FIELDS_DECLARED(LineProfileResult)
};

struct LinesProfileResult : GLOBAL::BaseMessage {
  std::vector<LineProfile> lines;

  // Appends without looking for duplicates, so a route given twice is there twice. The argument
  // must not be this record's own `lines`, since vector::insert does not allow a range from the
  // vector itself. References to earlier elements may be invalid afterwards, because the vector
  // can move its storage.
  void AddLines(const std::vector<LineProfile>& profiles) {
    lines.insert(lines.end(), profiles.begin(), profiles.end());
  }

  FIELDS_DECLARED(LinesProfileResult)
};

struct LineDemandOfDay {
  std::string day;
  AUDIT::Classes remainingDemand;

  FIELDS_DECLARED(LineDemandOfDay)
};

struct LineDemandResult : GLOBAL::BaseMessage {
  std::vector<LineDemandOfDay> demandByDay;

  FIELDS_DECLARED(LineDemandResult)
};

struct LineDistance {
  int airlineTotal = 0;  // km of all routes

  FIELDS_DECLARED(LineDistance)
};

struct LineOpenResult : GLOBAL::BaseMessage {
  LineProfile line;
  Nested<LINE::LineDistance> lineDistance;

  FIELDS_DECLARED(LineOpenResult)
};

struct Simulation {
  AUDIT::Classes pax;

  FIELDS_DECLARED(Simulation)
};

struct SimulationResult : GLOBAL::BaseMessage {
  Simulation simulation;

  FIELDS_DECLARED(SimulationResult)
};

struct SuperSimulation {
  AUDIT::Classes demand;
  AUDIT::Classes price;

  FIELDS_DECLARED(SuperSimulation)
};

struct SuperSimulationResult : GLOBAL::BaseMessage {
  SuperSimulation simulation;

  FIELDS_DECLARED(SuperSimulationResult)
};

// Has no date: only the place in the vector tells the days apart, and the same goes for
// FlightByDay. LineDemandOfDay, in contrast, names its day.
struct FillingByDay {
  Pax percentages;

  FIELDS_DECLARED(FillingByDay)
};

struct FlightByDay {
  bool hasFlight = false;

  FIELDS_DECLARED(FlightByDay)
};

struct Seats {
  int eco = 0;
  int business = 0;
  int first = 0;

  FIELDS_DECLARED(Seats)
};

// An aircraft that flies the route.
struct Aircraft {
  int id = 0;
  std::string name;
  AIRCRAFTS::Model model;
  Nested<AIRCRAFTS::FlightInfo> skin;
  std::vector<FlightByDay> flightByDay;
  Seats seats;
  double payload = 0;

  explicit operator AIRCRAFTS::AircraftProfile() const;

  FIELDS_DECLARED(Aircraft)
};

struct LineEfficiencyResult : GLOBAL::BaseMessage {
  std::vector<FillingByDay> fillingByDay;
  std::vector<Aircraft> aircrafts;

  FIELDS_DECLARED(LineEfficiencyResult)
};

struct LineClose : GLOBAL::BaseMessage {
  IATA::IATAIdleWorker iata;
  Nested<LINE::LineDistance> lineDistance;

  FIELDS_DECLARED(LineClose)
};

// Much smaller than LineProfile: with only the id and rd it can update a known route but not
// replace it.
struct UpdateLineProfile {
  int id = 0;
  DUV_LINE::Demand rd;

  FIELDS_DECLARED(UpdateLineProfile)
};

struct UpdateProfileResult : GLOBAL::BaseMessage {
  UpdateLineProfile line;

  FIELDS_DECLARED(UpdateProfileResult)
};

}  // namespace APIJSON::LINE

namespace APIJSON::SHOW_FLIGHTS {

// Adds nothing to the base message and so declares no fields.
struct ShowFlightResult : GLOBAL::BaseMessage {};

}  // namespace APIJSON::SHOW_FLIGHTS
