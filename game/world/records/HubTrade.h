/*
 * Carries a hub from offer to sale. HubToBuy lists the hubs on offer with price and audit, HubBuy
 * brings the bought one as a full DUV_HUBS::Hub, and HubSellPrices and HubSell serve the sale. The
 * short forms convert step by step, from HubBuyHub to Hubs and from there to AIRCRAFTS::Hub. The
 * audit figures start at -1, so that a real 0 keeps its meaning.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/Hubs.h"
#include "game/world/records/Lines.h"
#include "game/world/records/Staff.h"

// Buying and selling hubs.
namespace APIJSON::HUBS {

struct AuditHub {
  int ecoPaxEstimated = -1;
  float busPaxEstimated = -1;
  float firstPaxEstimated = -1;
  float cargoEstimated = -1;

  FIELDS_DECLARED(AuditHub)
};

// -1 while no audit was made.
struct AuditPercentiles {
  float eco = -1;
  float bus = -1;
  float first = -1;
  float cargo = -1;

  // Looks at eco alone, so the four values have to be set together. An eco of 0 counts as an audit
  // that was made, the starting -1 does not.
  bool HasBeenMade() const { return eco > -1; }

  FIELDS_DECLARED(AuditPercentiles)
};

struct HubToBuyHub {
  int id = 0;
  std::string iata;
  std::string name;
  std::string city;
  int activity = 0;
  int paxByLine = 0;
  std::string countryCode2;
  std::string flagPath;
  int category = 0;
  std::int64_t price = 0;
  float subvention = 0;  // percent
  std::int64_t priceToPay = 0;
  int externalAuditCostWFB = 0;
  int tax = 0;
  int auditEcoPassenger = -1;
  int auditBusPassenger = -1;
  int auditFirstPassenger = -1;
  int auditCargo = -1;
  int countFreeAudit = 0;
  AuditHub auditHub;
  AuditPercentiles auditPercentiles;
  int promoPercentage = 0;  // with or without a minus

  FIELDS_DECLARED(HubToBuyHub)
};

struct HubToBuy : GLOBAL::BaseMessage {
  std::vector<HubToBuyHub> hubs;

  FIELDS_DECLARED(HubToBuy)
};

struct HubBuy : GLOBAL::BaseMessage {
  Ptr<DUV_HUBS::Hub> hub;

  FIELDS_DECLARED(HubBuy)
};

struct Hubs {
  int id = 0;
  std::string name;
  std::string flagPath;
  int airportId = 0;

  // Fills the target by position. As name and flagPath are both strings, swapping them would still
  // compile and put the path where the name belongs.
  explicit operator AIRCRAFTS::Hub() const { return {id, name, flagPath, airportId}; }

  FIELDS_DECLARED(Hubs)
};

// A bought hub in short.
struct HubBuyHub {
  int id = 0;
  std::string name;
  std::string flagPath;
  int airportId = 0;

  explicit operator Hubs() const { return {id, name, flagPath, airportId}; }

  FIELDS_DECLARED(HubBuyHub)
};

struct Prices {
  std::int64_t totalSellPrice = 0;

  FIELDS_DECLARED(Prices)
};

struct HubSellPrices : GLOBAL::BaseMessage {
  Prices prices;

  FIELDS_DECLARED(HubSellPrices)
};

struct LineClosed {
  int id = 0;

  FIELDS_DECLARED(LineClosed)
};

struct HubSell : GLOBAL::BaseMessage {
  // With an id, it holds up the sale: `message` tells why.
  Nested<AIRCRAFTS::AircraftProfile> aircraftWeShouldWaitProfile;
  IATA::IATAIdleWorker iata;
  Nested<LINE::LineDistance> lineDistance;
  std::vector<LineClosed> lineClosed;

  FIELDS_DECLARED(HubSell)
};

}  // namespace APIJSON::HUBS
