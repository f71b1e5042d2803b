/*
 * Holds the prices, demand and passengers of a hub's routes, the results of audits and
 * simulations, and the prices to send. Route gathers everything about one route, with its audit
 * and super simulation inside it. The records with lineId carry results or prices apart from the
 * Route, and lineId tells which route they belong to. What is received keeps the four classes
 * together in Seats, while the payload elements spread them over four separate fields.
 */
#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The ticket prices of many routes at once.
namespace APIJSON::MASSPRICING {

// One value for each travel class.
struct Seats {
  int eco = 0;
  int bus = 0;
  int first = 0;
  int cargo = 0;

  FIELDS_DECLARED(Seats)
};

struct Audit {
  int cost = 0;
  // Starts at -1, so an audit that was never filled in differs from one with a reliability of 0.
  // AuditRaw starts at 0 and doesn't make that difference.
  int reliability = -1;
  Seats price;

  FIELDS_DECLARED(Audit)
};

struct SuperSimulation {
  int cost = 0;
  bool isReliable = false;
  Seats price;
  Seats demand;
  Seats carriedPax;

  FIELDS_DECLARED(SuperSimulation)
};

struct Route {
  int id = 0;
  int simulationCost = 0;
  // This date and lockedUntil are kept as text, unlike the GLOBAL::DateTime of PriceLineInfoRaw,
  // so they need converting before they can be compared with a time.
  std::string purchaseDate;
  std::string aOneName;
  std::string aTwoName;
  std::string lockedUntil;  // its prices don't change before
  Seats price;
  Seats demand;
  Seats carriedPax;
  MASSPRICING::Audit audit;
  MASSPRICING::SuperSimulation superSimulation;

  FIELDS_DECLARED(Route)
};

struct MassPricingHubLinesBaseRaw : GLOBAL::BaseMessage {
  int freeAudits = 0;
  int freeSimulations = 0;
  int superSimulationCvcPrice = 0;
  std::vector<Route> lines;

  FIELDS_DECLARED(MassPricingHubLinesBaseRaw)
};

struct RemainingDemandRoute {
  int lineId = 0;
  Seats carriedPax;

  FIELDS_DECLARED(RemainingDemandRoute)
};

struct RemainingDemandBaseRaw : GLOBAL::BaseMessage {
  std::vector<RemainingDemandRoute> lines;

  FIELDS_DECLARED(RemainingDemandBaseRaw)
};

struct AuditRaw {
  int lineId = 0;
  GLOBAL::DateTime date;
  int reliability = 0;
  Seats price;

  FIELDS_DECLARED(AuditRaw)
};

struct MultipleAuditsRaw : GLOBAL::BaseMessage {
  std::vector<AuditRaw> audits;

  FIELDS_DECLARED(MultipleAuditsRaw)
};

// A message of its own as well as an entry of MultipleSimulationRaw, so each simulation in that
// list carries the base's fields too.
struct SimulationRaw : GLOBAL::BaseMessage {
  int lineId = 0;
  Seats pax;

  FIELDS_DECLARED(SimulationRaw)
};

struct MultipleSimulationRaw : GLOBAL::BaseMessage {
  std::vector<SimulationRaw> simulations;

  FIELDS_DECLARED(MultipleSimulationRaw)
};

struct SuperSimulationRaw {
  int lineId = 0;
  Seats price;
  Seats demand;
  Seats carriedPax;

  FIELDS_DECLARED(SuperSimulationRaw)
};

struct MultipleSuperSimulationRaw : GLOBAL::BaseMessage {
  std::vector<SuperSimulationRaw> superSimulation;

  FIELDS_DECLARED(MultipleSuperSimulationRaw)
};

// Prices to try on a route.
struct SimulationPayloadElement {
  int lineId = 0;
  int priceEco = 0;
  int priceBus = 0;
  int priceFirst = 0;
  int priceCargo = 0;

  // Has to be spelled out, because the constructor below would otherwise take the default one
  // away.
  SimulationPayloadElement() = default;
  // Takes the classes apart by name: route 7 with eco 300, bus 600, first 900 and cargo 5 gives
  // lineId 7 and those four prices in their own fields.
  SimulationPayloadElement(int routeId, const Seats& prices)
      : lineId(routeId),
        priceEco(prices.eco),
        priceBus(prices.bus),
        priceFirst(prices.first),
        priceCargo(prices.cargo) {}

  FIELDS_DECLARED(SimulationPayloadElement)
};

// New prices of a route. Those that stay as they are say so.
struct PricesPayloadElement {
  // The starting value of all four prices, so only those that change need setting. With priceEco
  // set to 320 alone, the element holds 320, -1, -1 and -1. A price of 0 is not the same as
  // leaving it unchanged.
  static constexpr int Unchanged = -1;

  int lineId = 0;
  int priceEco = Unchanged;
  int priceBus = Unchanged;
  int priceFirst = Unchanged;
  int priceCargo = Unchanged;

  FIELDS_DECLARED(PricesPayloadElement)
};

struct PriceLineInfoRaw {
  int id = 0;
  std::string name;
  Seats previousPrice;
  Seats price;
  Seats demand;
  Seats remainingDemand;
  GLOBAL::DateTime lockedUntil;

  FIELDS_DECLARED(PriceLineInfoRaw)
};

struct PriceApplicationResultRaw : GLOBAL::BaseMessage {
  std::vector<PriceLineInfoRaw> lines;

  FIELDS_DECLARED(PriceApplicationResultRaw)
};

}  // namespace APIJSON::MASSPRICING
