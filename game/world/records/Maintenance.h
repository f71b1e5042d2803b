/*
 * Describes an incident as a tree of plain values: the incident holds its model and its flight,
 * and the flight holds the aircraft and the line flown. Types are declared from the inside out,
 * because a member held by value needs a complete type.
 */
#pragma once

#include <cstdint>
#include <string>

#include "game/world/records/Envelope.h"

// What went wrong in flight.
namespace APIJSON::MAINTENANCE {

struct IncidentCategory {
  std::string picture;

  FIELDS_DECLARED(IncidentCategory)
};

struct IncidentModel {
  int id = 0;
  std::string label;
  int lvl = 0;
  IncidentCategory category;

  FIELDS_DECLARED(IncidentModel)
};

struct Model {
  std::string name;

  FIELDS_DECLARED(Model)
};

struct Skins {
  std::string image;

  FIELDS_DECLARED(Skins)
};

struct Aircraft {
  int id = 0;
  std::string name;
  float wear = 0;
  MAINTENANCE::Model model;
  MAINTENANCE::Skins skins;
  bool isSold = false;
  int hubId = 0;

  FIELDS_DECLARED(Aircraft)
};

struct Airport {
  std::string iata;

  FIELDS_DECLARED(Airport)
};

struct Line {
  Airport airportOne;
  Airport airportTwo;

  FIELDS_DECLARED(Line)
};

struct Flight {
  MAINTENANCE::Aircraft aircraft;
  MAINTENANCE::Line line;
  GLOBAL::DateTime takeOffTime;

  FIELDS_DECLARED(Flight)
};

// The route is reached as flight.line.airportOne.iata. Nothing on that path is a pointer, so an
// unfilled incident gives id 0 and an empty code.
struct Incident {
  std::int64_t id = 0;
  int cost = 0;
  MAINTENANCE::IncidentModel incidentModel;
  MAINTENANCE::Flight flight;

  FIELDS_DECLARED(Incident)
};

}  // namespace APIJSON::MAINTENANCE
