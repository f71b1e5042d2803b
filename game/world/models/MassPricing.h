/*
 * Declares one model for each mass pricing reply, most of them a list of entries that carry the id
 * of their route. The entries hold copies, so the reply can go once the constructor has run. These
 * constructors are explicit, and a model that has one can't be made without its reply.
 */
#pragma once

#include <vector>

#include "game/world/models/Seats.h"
#include "game/world/records/MassPricing.h"

// What the mass pricing screen gets of each of its calls.

SeatsModel ToSeatsModel(const APIJSON::MASSPRICING::Seats& seats);

// Has no constructor from a reply: whoever makes it sets the fields.
struct MassPricingGeneral {
  int FreeAudits = 0;
  int FreeSimulations = 0;
  int SuperSimulationCVCPrice = 0;
  APIJSON::GLOBAL::Pagination Pagination;
};

struct MassPricingCarriedPax {
  struct Route {
    int RouteID = 0;
    SeatsModel CarriedPax;
  };
  std::vector<Route> Routes;

  explicit MassPricingCarriedPax(const APIJSON::MASSPRICING::RemainingDemandBaseRaw& data);
};

struct MassPricingAudit {
  struct Audit {
    int RouteID = 0;
    int Reliability = 0;
    SeatsModel Price;
  };
  std::vector<Audit> Audits;

  explicit MassPricingAudit(const APIJSON::MASSPRICING::MultipleAuditsRaw& data);
};

struct MassPricingSimulation {
  struct Simulation {
    int RouteID = 0;
    // Comes from the field that the reply calls pax.
    SeatsModel Demand;
  };
  std::vector<Simulation> Simulations;

  explicit MassPricingSimulation(const APIJSON::MASSPRICING::MultipleSimulationRaw& data);
};

struct MassPricingSuperSimulation {
  struct SuperSimulation {
    int RouteID = 0;
    SeatsModel Price;
    SeatsModel Demand;
    SeatsModel CarriedPax;
  };
  std::vector<SuperSimulation> SuperSimulations;

  explicit MassPricingSuperSimulation(const APIJSON::MASSPRICING::MultipleSuperSimulationRaw& data);
};

// Keeps only how many lines the reply lists, not which.
struct MassPricingPriceApplication {
  int NRoutes = 0;

  explicit MassPricingPriceApplication(const APIJSON::MASSPRICING::PriceApplicationResultRaw& data)
      : NRoutes(static_cast<int>(data.lines.size())) {}
};
