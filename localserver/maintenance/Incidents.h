#pragma once

#include "game/world/records/Maintenance.h"
#include "localserver/flying/Flights.h"

namespace Local {

inline constexpr int DaysOfIncidents = 30;  // for which they are kept

inline const Category IncidentRepairs{"maintenance.incident", "maintenance", "Incidents"};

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
