#include "game/world/models/MassPricing.h"

using namespace APIJSON::MASSPRICING;

namespace {

SeatsModel ToSeats(const Seats& seats) { return {seats.eco, seats.bus, seats.first, seats.cargo}; }

}  // namespace

MassPricingCarriedPax::MassPricingCarriedPax(const RemainingDemandBaseRaw& data) {
  for (const auto& line : data.lines) Routes.push_back({line.lineId, ToSeats(line.carriedPax)});
}

MassPricingAudit::MassPricingAudit(const MultipleAuditsRaw& data) {
  for (const auto& audit : data.audits) Audits.push_back({audit.lineId, audit.reliability, ToSeats(audit.price)});
}

MassPricingSimulation::MassPricingSimulation(const MultipleSimulationRaw& data) {
  for (const auto& simulation : data.simulations) Simulations.push_back({simulation.lineId, ToSeats(simulation.pax)});
}

MassPricingSuperSimulation::MassPricingSuperSimulation(const MultipleSuperSimulationRaw& data) {
  for (const auto& found : data.superSimulation) {
    SuperSimulations.push_back({found.lineId, ToSeats(found.price), ToSeats(found.demand), ToSeats(found.carriedPax)});
  }
}
