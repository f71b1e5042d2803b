#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/Audits.h"

// The week of an aircraft. Take-offs are counted in seconds from Monday 00:00, flights there and back are one.
namespace APIJSON::PLANNING {

struct LineAircraftPlanning {
  std::int64_t id = 0;
  std::string name;
  int takeOffTime = 0;
  int duration = 0;  // seconds
  int lineId = 0;
  int dailyTakeOffTime = 0;  // seconds from midnight
  int dayKey = 0;            // Monday 1 to Sunday 7

  FIELDS_DECLARED(LineAircraftPlanning)
};

struct LineAircraft {
  std::vector<LineAircraftPlanning> plannings;

  FIELDS_DECLARED(LineAircraft)
};

struct City {
  std::string start;
  std::string end;

  FIELDS_DECLARED(City)
};

struct Country {
  int id = 0;
  std::string name;
  std::string flagPath;

  FIELDS_DECLARED(Country)
};

struct RemainingDemand {
  AUDIT::Classes day1;
  AUDIT::Classes day2;
  AUDIT::Classes day3;
  AUDIT::Classes day4;
  AUDIT::Classes day5;
  AUDIT::Classes day6;
  AUDIT::Classes day7;

  FIELDS_DECLARED(RemainingDemand)
};

// A route that the aircraft may fly.
struct PlanningLine {
  int id = 0;
  std::string name;
  GLOBAL::DateTime purchasedate;
  PLANNING::City city;
  PLANNING::Country country;
  std::string destinationAirportName;
  int flightDuration = 0;  // there and back with this aircraft, in seconds
  std::string color;
  bool available = false;
  bool reachable = false;
  bool isFreezable = false;
  int category = 0;
  int distance = 0;  // km
  AUDIT::Classes demand;
  PLANNING::RemainingDemand remainingDemand;

  // Monday first.
  std::array<AUDIT::Classes, 7> RemainingDemand() const;

  FIELDS_DECLARED(PlanningLine)
};

struct AircraftPlanning : GLOBAL::BaseMessage {
  LineAircraft aircraft;
  std::vector<PlanningLine> lines;

  FIELDS_DECLARED(AircraftPlanning)
};

struct Line {
  std::string name;
  std::string color;

  FIELDS_DECLARED(Line)
};

// One flight of a day.
struct Planning {
  double dailyTakeOffTime = 0;  // seconds from midnight
  double dailyDuration = 0;     // seconds
  PLANNING::Line line;

  FIELDS_DECLARED(Planning)
};

struct Aircrafts {
  std::string name;
  AIRCRAFTS::Aircraft model;
  std::vector<Planning> plannings;

  FIELDS_DECLARED(Aircrafts)
};

struct Plannings {
  std::vector<Aircrafts> aircrafts;

  FIELDS_DECLARED(Plannings)
};

struct PlanningTypePage : GLOBAL::BaseMessage {
  Plannings planning;

  FIELDS_DECLARED(PlanningTypePage)
};

struct AddPlanning {
  std::int64_t id = 0;
  double takeOffTime = 0;

  FIELDS_DECLARED(AddPlanning)
};

struct PlanningAdd : GLOBAL::BaseMessage {
  AddPlanning planning;

  FIELDS_DECLARED(PlanningAdd)
};

struct PlanningAddAuto : GLOBAL::BaseMessage {
  std::vector<AddPlanning> planning;

  FIELDS_DECLARED(PlanningAddAuto)
};

struct PlanningMoveResult : GLOBAL::BaseMessage {};

}  // namespace APIJSON::PLANNING

// New weeks for many aircraft at once.
namespace APIJSON::PLANNING::SET_MANY {

struct Route {
  int id = 0;
  std::vector<int> tots;

  const std::vector<int>& TakeOffTimes() const { return tots; }
  void SetTakeOffTimes(std::vector<int> times) { tots = std::move(times); }

  FIELDS_DECLARED(Route)
};

struct Aircraft {
  int id = 0;
  std::vector<Route> routes;

  FIELDS_DECLARED(Aircraft)
};

struct Planning {
  std::vector<Aircraft> aircrafts;

  FIELDS_DECLARED(Planning)
};

}  // namespace APIJSON::PLANNING::SET_MANY
