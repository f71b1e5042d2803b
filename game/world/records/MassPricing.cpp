/*
 * Lists the fields of the records for pricing many routes at once. Records that derive from
 * GLOBAL::BaseMessage name it as the second argument, and plain entries pass void. That argument
 * and the list have to follow the struct in the header, so a change of base or of a member's name
 * there needs the same change here.
 */
#include "game/world/records/MassPricing.h"

namespace APIJSON::MASSPRICING {

// The four classes are listed once here; records that hold a Seats list only the member itself,
// while the two payload elements list four prices of their own.
FIELDS_DEFINED(Seats, void, eco, bus, first, cargo)
FIELDS_DEFINED(Audit, void, cost, reliability, price)
FIELDS_DEFINED(SuperSimulation, void, cost, isReliable, price, demand, carriedPax)
FIELDS_DEFINED(Route, void, id, simulationCost, purchaseDate, aOneName, aTwoName, lockedUntil, price, demand,
               carriedPax, audit, superSimulation)
FIELDS_DEFINED(MassPricingHubLinesBaseRaw, GLOBAL::BaseMessage, freeAudits, freeSimulations, superSimulationCvcPrice,
               lines)
FIELDS_DEFINED(RemainingDemandRoute, void, lineId, carriedPax)
FIELDS_DEFINED(RemainingDemandBaseRaw, GLOBAL::BaseMessage, lines)
FIELDS_DEFINED(AuditRaw, void, lineId, date, reliability, price)
FIELDS_DEFINED(MultipleAuditsRaw, GLOBAL::BaseMessage, audits)
FIELDS_DEFINED(SimulationRaw, GLOBAL::BaseMessage, lineId, pax)
FIELDS_DEFINED(MultipleSimulationRaw, GLOBAL::BaseMessage, simulations)
FIELDS_DEFINED(SuperSimulationRaw, void, lineId, price, demand, carriedPax)
FIELDS_DEFINED(MultipleSuperSimulationRaw, GLOBAL::BaseMessage, superSimulation)
FIELDS_DEFINED(SimulationPayloadElement, void, lineId, priceEco, priceBus, priceFirst, priceCargo)
FIELDS_DEFINED(PricesPayloadElement, void, lineId, priceEco, priceBus, priceFirst, priceCargo)
FIELDS_DEFINED(PriceLineInfoRaw, void, id, name, previousPrice, price, demand, remainingDemand, lockedUntil)
FIELDS_DEFINED(PriceApplicationResultRaw, GLOBAL::BaseMessage, lines)

}  // namespace APIJSON::MASSPRICING
