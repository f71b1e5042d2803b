/*
 * Sends the requests about the prices of many routes and turns the raw replies into the models
 * that callers work with. Each public function passes its arguments to one of the ServerCall
 * constants and maps the reply, most simply through MapTo. The audits also report their number to
 * AuditCalls on the way.
 */
#include "game/api/MassPricingCalls.h"

#include "game/api/AuditCalls.h"
#include "game/api/ServerCall.h"

namespace Api::MassPricingCalls {

namespace {

using Ids = std::vector<int>;

// Counts the audits in the reply, not the ids asked for: 20 ids answered by 15 audits report 15.
void TellOfAudits(const MASSPRICING::MultipleAuditsRaw& reply, const Ids&) {
  AuditCalls::TellOfAudits(static_cast<int>(reply.audits.size()));
}

// clang-format off
constexpr ServerCall<MASSPRICING::MassPricingHubLinesBaseRaw(int hubID, int page, int dayOfWeekID)>
    HubsPage{"MASS_PRICING_HubsPage", "GET /hub/{0}/lines/pricing?page={1}&dayOfWeek={2}"};
// The address uses the parameters in the opposite order: {1} is the day and {0} the ids.
constexpr ServerCall<MASSPRICING::RemainingDemandBaseRaw(std::optional<Ids> routesID, int dayOfWeekID)>
    CarriedPAX{"MASS_PRICING_CarriedPAX", "GET /lines/paxCarried?dayOfWeek={1}&lineIds[]={0}"};
constexpr ServerCall<MASSPRICING::MultipleAuditsRaw(Ids linesID)>
    AllAudits{"MASS_PRICING_AllAudits", "POST /audit/internal/many", "lineIds[]={0}", Standard, &TellOfAudits};
constexpr ServerCall<MASSPRICING::MultipleSimulationRaw(std::vector<MASSPRICING::SimulationPayloadElement> payload)>
    AllSimulations{"MASS_PRICING_AllSimu", "POST /line/price/simulation/many", "linesPrices={0}"};
// Unlike AllSimulations, this sends no prices, just the routes and the day.
constexpr ServerCall<MASSPRICING::MultipleSuperSimulationRaw(Ids routesID, int dayOfWeek)>
    AllSuperSimulations{"MASS_PRICING_AllSuperSimu", "POST /pricing/supersimulation/masstool",
        "lineIds[]={0}&dayOfWeek={1}"};
constexpr ServerCall<MASSPRICING::PriceApplicationResultRaw(std::vector<MASSPRICING::PricesPayloadElement> payload)>
    Prices{"MASS_PRICING_Prices", "POST /line/prices", "linePrices={0}"};
// clang-format on

template <class Model>
auto MapTo() {
  // The reply type is left open, so one helper serves each call whose model can be built from its
  // raw reply alone.
  return Map([](const auto& reply) { return Model(reply); });
}

}  // namespace

Observable<HubPage> RequestHubsPageForRoutesAtDay(int hubID, int page, int dayOfWeekID) {
  return HubsPage(hubID, page, dayOfWeekID) | Map([](const MASSPRICING::MassPricingHubLinesBaseRaw& reply) {
           // The reply is split in two: what holds for the whole page, such as free audits and
           // paging, comes first, and the routes come second.
           return HubPage({reply.freeAudits, reply.freeSimulations, reply.superSimulationCvcPrice, reply.paging},
                          reply.lines);
         });
}

Observable<MassPricingCarriedPax> RequestCarriedPAXForRoutesAtDay(const std::optional<Ids>& routesID, int dayOfWeekID) {
  return CarriedPAX(routesID, dayOfWeekID) | MapTo<MassPricingCarriedPax>();
}

Observable<MassPricingAudit> RequestMultipleAudits(const Ids& linesID) {
  return AllAudits(linesID) | MapTo<MassPricingAudit>();
}

Observable<MassPricingSimulation> RequestMultipleSimulations(
    const std::vector<MASSPRICING::SimulationPayloadElement>& simulationPayload) {
  return AllSimulations(simulationPayload) | MapTo<MassPricingSimulation>();
}

Observable<MassPricingSuperSimulation> RequestMultipleSuperSimulation(const Ids& routesID, int dayOfWeek) {
  return AllSuperSimulations(routesID, dayOfWeek) | MapTo<MassPricingSuperSimulation>();
}

Observable<MassPricingPriceApplication> ApplyNewPrices(const std::vector<MASSPRICING::PricesPayloadElement>& payload) {
  return Prices(payload) | MapTo<MassPricingPriceApplication>();
}

}  // namespace Api::MassPricingCalls
