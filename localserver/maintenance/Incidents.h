#pragma once

#include "game/world/records/Maintenance.h"
#include "localserver/flying/Flights.h"

namespace Local {

inline constexpr int DaysOfIncidents = 30;  // for which they are kept

inline const Category IncidentRepairs{"maintenance.incident", "buy_aircraft", "Incidents"};

struct IncidentKind {
  const char* label;
  int level;
  const char* icon;
  int hue;
};
// The worse ones last: they need more wear. Incidents are stored by their place here.
inline constexpr IncidentKind IncidentKinds[] = {
    {"Broken seats", 1, "airline_seat_recline_normal", 200},
    {"Cabin lights out", 1, "lightbulb", 45},
    {"Air conditioning fault", 1, "ac_unit", 190},
    {"Burst tyre", 1, "tire_repair", 220},
    {"Weather radar fault", 2, "radar", 160},
    {"Hydraulic leak", 2, "water_drop", 30},
    {"Jammed landing gear", 2, "flight_land", 270},
    {"Loss of cabin pressure", 3, "air", 330},
    {"Engine fire", 3, "local_fire_department", 5},
};

// About a flight. It outlives that, its route and its aircraft, so it knows them as they were.
struct Incident : Row {
  int kind = 0;
  Money cost = 0;
  Time takeOff = 0;  // in the game
  int route = 0;
  std::string from;
  std::string to;
  int hub = 0;
  int aircraft = 0;
  std::string name;
  int model = 0;
  int livery = 0;
  double wear = 0;

  FIELDS_DECLARED(Incident)
};

// At a take-off. The more it is worn, the more often and the worse.
void RiskIncident(State& state, const Flight& flight, const Aircraft& aircraft);
APIJSON::MAINTENANCE::Incident Describe(const State& state, const Incident& incident);

}  // namespace Local
