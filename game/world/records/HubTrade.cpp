/*
 * Lists the members of the records for viewing hubs on offer, buying one and selling one. Hubs and
 * HubBuyHub have the same four members but are distinct types, so each has its own list, and the
 * header converts the one into the other.
 */
#include "game/world/records/HubTrade.h"

namespace APIJSON::HUBS {

FIELDS_DEFINED(AuditHub, void, ecoPaxEstimated, busPaxEstimated, firstPaxEstimated, cargoEstimated)
FIELDS_DEFINED(AuditPercentiles, void, eco, bus, first, cargo)
FIELDS_DEFINED(HubToBuyHub, void, id, iata, name, city, activity, paxByLine, countryCode2, flagPath, category, price,
               subvention, priceToPay, externalAuditCostWFB, tax, auditEcoPassenger, auditBusPassenger,
               auditFirstPassenger, auditCargo, countFreeAudit, auditHub, auditPercentiles, promoPercentage)
FIELDS_DEFINED(HubToBuy, GLOBAL::BaseMessage, hubs)
FIELDS_DEFINED(HubBuy, GLOBAL::BaseMessage, hub)
FIELDS_DEFINED(Hubs, void, id, name, flagPath, airportId)
FIELDS_DEFINED(HubBuyHub, void, id, name, flagPath, airportId)
FIELDS_DEFINED(Prices, void, totalSellPrice)
FIELDS_DEFINED(HubSellPrices, GLOBAL::BaseMessage, prices)
FIELDS_DEFINED(LineClosed, void, id)
FIELDS_DEFINED(HubSell, GLOBAL::BaseMessage, aircraftWeShouldWaitProfile, iata, lineDistance, lineClosed)

}  // namespace APIJSON::HUBS
