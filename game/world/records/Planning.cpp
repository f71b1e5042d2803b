/*
 * Lists the fields of the planning records, each with its base record or void, and turns the seven
 * named days of a route's remaining demand into an array. The lists stand apart from the structs
 * in the header, so a member renamed there must be renamed here too.
 */
#include "game/world/records/Planning.h"

namespace APIJSON::PLANNING {

FIELDS_DEFINED(LineAircraftPlanning, void, id, name, takeOffTime, duration, lineId, dailyTakeOffTime, dayKey)
FIELDS_DEFINED(LineAircraft, void, plannings)
FIELDS_DEFINED(City, void, start, end)
FIELDS_DEFINED(Country, void, id, name, flagPath)
FIELDS_DEFINED(RemainingDemand, void, day1, day2, day3, day4, day5, day6, day7)
FIELDS_DEFINED(PlanningLine, void, id, name, purchasedate, city, country, destinationAirportName, flightDuration, color,
               available, reachable, isFreezable, category, distance, demand, remainingDemand)
FIELDS_DEFINED(AircraftPlanning, GLOBAL::BaseMessage, aircraft, lines)
FIELDS_DEFINED(Line, void, name, color)
FIELDS_DEFINED(Planning, void, dailyTakeOffTime, dailyDuration, line)
FIELDS_DEFINED(Aircrafts, void, name, model, plannings)
FIELDS_DEFINED(Plannings, void, aircrafts)
FIELDS_DEFINED(PlanningTypePage, GLOBAL::BaseMessage, planning)
FIELDS_DEFINED(AddPlanning, void, id, takeOffTime)
FIELDS_DEFINED(PlanningAdd, GLOBAL::BaseMessage, planning)
FIELDS_DEFINED(PlanningAddAuto, GLOBAL::BaseMessage, planning)

std::array<AUDIT::Classes, 7> PlanningLine::RemainingDemand() const {
  // The type needs its namespace, because inside PlanningLine the plain name RemainingDemand means
  // this method. A dayKey of 3 is found at index 2.
  const PLANNING::RemainingDemand& left = remainingDemand;
  return {left.day1, left.day2, left.day3, left.day4, left.day5, left.day6, left.day7};
}

}  // namespace APIJSON::PLANNING

namespace APIJSON::PLANNING::SET_MANY {

// A Planning here holds aircraft, while PLANNING::Planning is a single flight.
FIELDS_DEFINED(Route, void, id, tots)
FIELDS_DEFINED(Aircraft, void, id, routes)
FIELDS_DEFINED(Planning, void, aircrafts)

}  // namespace APIJSON::PLANNING::SET_MANY
