/*
 * Passes on how many audits were made and turns the replies of external audits into the one model
 * of the purchase screens. The requests report themselves through TellOfOneAudit, so the functions
 * here must not count them again.
 */
#include "game/api/AuditCalls.h"

namespace Api::AuditCalls {

namespace {

// A subject keeps nothing: whoever subscribes after an audit doesn't hear of it.
struct Audits {
  Subject<int> made;
};

template <class PerClass>
SeatsPercentilesModel ToSeats(const PerClass& demand) {
  return {static_cast<float>(demand.eco), static_cast<float>(demand.bus), static_cast<float>(demand.first),
          static_cast<float>(demand.cargo)};
}

}  // namespace

Observable<int> MadeAudits() { return Single<Audits>().made; }
void TellOfAudits(int count) { Single<Audits>().made.Next(count); }

Observable<ExternalAuditModel> RequestExternalAuditForNewRoute(int destinationAirportId, int originHubId) {
  return ExternalNewRoute(destinationAirportId, originHubId) | Map([](const AUDIT::ExternalAuditLineResult& reply) {
           const auto& audit = reply.audit;
           return ExternalAuditModel(Engine::ToInt64(audit.tax), ToSeats(audit.demand), audit.reliability);
         });
}

// A hub's demand comes as percentiles, and its reliability is set to 0.
Observable<ExternalAuditModel> RequestExternalAuditForNewHub(std::int64_t hubId) {
  return ExternalNewHub(hubId) | Map([](const AUDIT::ExternalAuditHubResult& reply) {
           const auto& audit = reply.audit;
           return ExternalAuditModel(Engine::ToInt64(audit.tax), ToSeats(audit.demandPercentiles), 0);
         });
}

}  // namespace Api::AuditCalls
