/*
 * Converts the replies of the mass pricing calls into the client's models, entry by entry and in
 * the order received. An empty reply gives an empty list.
 */
#include "game/world/models/MassPricing.h"

using namespace APIJSON::MASSPRICING;

// By position: economy, business, first, cargo.
SeatsModel ToSeatsModel(const Seats& seats) { return {seats.eco, seats.bus, seats.first, seats.cargo}; }

MassPricingCarriedPax::MassPricingCarriedPax(const RemainingDemandBaseRaw& data) {
  for (const auto& line : data.lines) Routes.push_back({line.lineId, ToSeatsModel(line.carriedPax)});
}

MassPricingAudit::MassPricingAudit(const MultipleAuditsRaw& data) {
  for (const auto& audit : data.audits) Audits.push_back({audit.lineId, audit.reliability, ToSeatsModel(audit.price)});
}

MassPricingSimulation::MassPricingSimulation(const MultipleSimulationRaw& data) {
  for (const auto& simulation : data.simulations)
    Simulations.push_back({simulation.lineId, ToSeatsModel(simulation.pax)});
}

// Price, demand and carried passengers have the same type, so a wrong order here would compile
// unnoticed.
MassPricingSuperSimulation::MassPricingSuperSimulation(const MultipleSuperSimulationRaw& data) {
  for (const auto& found : data.superSimulation) {
    SuperSimulations.push_back(
        {found.lineId, ToSeatsModel(found.price), ToSeatsModel(found.demand), ToSeatsModel(found.carriedPax)});
  }
}
