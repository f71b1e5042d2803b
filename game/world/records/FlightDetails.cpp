/*
 * Lists the members that make up a flight's details, from the aircraft model up to the answers
 * that carry whole flights. Each list belongs to the FIELDS_DECLARED of the same record in the
 * header and names the members in the order in which they are declared there.
 */
#include "game/world/records/FlightDetails.h"

namespace APIJSON::FLIGHT::FlightDetail {

// The second argument is the record's base: void for one that stands alone, GLOBAL::BaseMessage
// for an answer. It has to agree with the inheritance in the header.
FIELDS_DEFINED(Model, void, name, category, range)
FIELDS_DEFINED(Seats, void, eco, business, first)
FIELDS_DEFINED(Aircraft, void, id, skinId, name, model, utilization, wear, seats, payload)
FIELDS_DEFINED(Airport, void, iata, city, flagPath)
FIELDS_DEFINED(Line, void, id, airportOne, airportTwo)
FIELDS_DEFINED(StepsDateTime, void, boarding1, takeOff1, landing1, endOfLanding1, boarding2, takeOff2, landing2,
               endOfLanding2)
FIELDS_DEFINED(Prices, void, priceEco, priceBus, priceFirst, pricePayload)
FIELDS_DEFINED(Carried, void, eco, bus, first, payload)
FIELDS_DEFINED(CarriedCA, void, total, prices, carried)
FIELDS_DEFINED(Turnover, void, ca, carriedCa, additionalIncome)
FIELDS_DEFINED(FlightCost, void, totalCost, kerozeneCost, taxCost, paxCost)
FIELDS_DEFINED(FinancialDetails, void, turnover, flightCost, benefits)
FIELDS_DEFINED(ComplexFlightDetail, void, id, aircraft, isInFuture, line, takeOffTime, endTime, stepsDateTime,
               financialDetails, incidentModel)
FIELDS_DEFINED(Line_ShowFlightsResult, GLOBAL::BaseMessage, flights)
FIELDS_DEFINED(AircraftFlightsData, void, flights)
FIELDS_DEFINED(Aircraft_ShowFlightsResult, GLOBAL::BaseMessage, aircraftFlightsData)
FIELDS_DEFINED(FlightFromAccounting, GLOBAL::BaseMessage, flightList)

}  // namespace APIJSON::FLIGHT::FlightDetail
