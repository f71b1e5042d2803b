/*
 * Gives the flight radar's records their field lists and turns an airport of the map into the
 * radar's short form. That constructor is here because the header only forward-declares
 * AirportOnMap, and reading its members needs the full type.
 */
#include "game/world/records/FlightRadar.h"

#include "game/world/AirportOnMap.h"

namespace APIJSON::FLIGHT {

FIELDS_DEFINED(Airport, void, id, iata, latitude, longitude)
FIELDS_DEFINED(Airports, void, start, end)
FIELDS_DEFINED(Flight, void, id, takeOffTime, duration, direction, percentage, planningId)
FIELDS_DEFINED(Aircraft, void, id, skinId, name, model, haul, flight)
FIELDS_DEFINED(Flights, void, id, airports, hubStatus, hubId, aircrafts)
FIELDS_DEFINED(FlightRadarResponse, GLOBAL::BaseMessage, flightRadarLineList)

Airport::Airport(const AirportOnMap& airport)
    : id(airport.id), iata(airport.IATA), latitude(airport.coord.Latitude), longitude(airport.coord.Longitude) {}

}  // namespace APIJSON::FLIGHT
