/*
 * Lists the members of the route records, from opening a route to closing it, and holds two
 * conversions to and from neighbouring records. Pax takes over the classes of an audit as floats,
 * and a route's Aircraft turns into an AircraftProfile.
 */
#include "game/world/records/Lines.h"

namespace APIJSON::LINE {

// C++ treats `final` as a keyword only in certain places, so it can name a member and stand in
// this list.
FIELDS_DEFINED(Price, void, raw, subvention, priceBeforePromo, promoPercentage, final)
FIELDS_DEFINED(Pax, void, eco, bus, first, cargo)
FIELDS_DEFINED(Reliability, void, index)
FIELDS_DEFINED(Audit, void, pax, reliability, date, priceWFB, countFree)
FIELDS_DEFINED(OpenHubLineAirport, void, id, iata, name, city, activity, distance, tax, category, price, audit)
FIELDS_DEFINED(OpenHubLine, GLOBAL::BaseMessage, list)
FIELDS_DEFINED(LineAudit, void, cost, countFree, profile)
FIELDS_DEFINED(LineSimulation, void, cost)
FIELDS_DEFINED(LineProfile, void, id, name, flagPath, distance, category, price, demand, remainingDemand, audit,
               lockedUntil, simulation, sellingPrice, hubStatus)
FIELDS_DEFINED(LineProfileResult, GLOBAL::BaseMessage, line)
FIELDS_DEFINED(LinesProfileResult, GLOBAL::BaseMessage, lines)
FIELDS_DEFINED(LineDemandOfDay, void, day, remainingDemand)
FIELDS_DEFINED(LineDemandResult, GLOBAL::BaseMessage, demandByDay)
FIELDS_DEFINED(LineDistance, void, airlineTotal)
FIELDS_DEFINED(LineOpenResult, GLOBAL::BaseMessage, line, lineDistance)
FIELDS_DEFINED(Simulation, void, pax)
FIELDS_DEFINED(SimulationResult, GLOBAL::BaseMessage, simulation)
FIELDS_DEFINED(SuperSimulation, void, demand, price)
FIELDS_DEFINED(SuperSimulationResult, GLOBAL::BaseMessage, simulation)
FIELDS_DEFINED(FillingByDay, void, percentages)
FIELDS_DEFINED(FlightByDay, void, hasFlight)
FIELDS_DEFINED(Seats, void, eco, business, first)
FIELDS_DEFINED(Aircraft, void, id, name, model, skin, flightByDay, seats, payload)
FIELDS_DEFINED(LineEfficiencyResult, GLOBAL::BaseMessage, fillingByDay, aircrafts)
FIELDS_DEFINED(LineClose, GLOBAL::BaseMessage, iata, lineDistance)
FIELDS_DEFINED(UpdateLineProfile, void, id, rd)
FIELDS_DEFINED(UpdateProfileResult, GLOBAL::BaseMessage, line)

Pax::Pax(const AUDIT::Classes& classes)
    : eco(static_cast<float>(classes.eco)),
      bus(static_cast<float>(classes.bus)),
      first(static_cast<float>(classes.first)),
      cargo(static_cast<float>(classes.cargo)) {}

// Carries over id, name, payload and seats. The model, skin and flightByDay stay behind, and the
// profile's other members keep their defaults. Business seats change their name on the way: eco
// 100, business 20 and first 8 arrive as eco 100, bus 20 and first 8.
Aircraft::operator AIRCRAFTS::AircraftProfile() const {
  AIRCRAFTS::AircraftProfile profile;
  profile.id = id;
  profile.name = name;
  profile.payload = payload;
  profile.seats.eco = seats.eco;
  profile.seats.bus = seats.business;
  profile.seats.first = seats.first;
  return profile;
}

}  // namespace APIJSON::LINE
