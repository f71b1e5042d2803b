/*
 * Builds a hub from a purchase and answers questions about its state and its airport. HubTrade.h
 * is included here and not in Hubs.h, because it includes Hubs.h itself; the header gets by with
 * forward declarations.
 */
#include "game/world/records/Hubs.h"

#include "game/world/DUVContainer.h"
#include "game/world/FindRecord.h"
#include "game/world/records/HubTrade.h"

namespace APIJSON::DUV_HUBS {

FIELDS_DEFINED(HubEvent, void, mp, ms, pf)
FIELDS_DEFINED(PercentDemand, void, e, b, f, c)
FIELDS_DEFINED(Hub, void, id, pDate, perf, ben, ca, dist, d, a1, e, s, isF, spe, spb, spf, sp)
FIELDS_DEFINED(HubsListResult, GLOBAL::BaseMessage, hubList)

PercentDemand::PercentDemand(const HUBS::AuditPercentiles& audit)
    : e(audit.eco), b(audit.bus), f(audit.first), c(audit.cargo) {}

// Members not named here keep their defaults, so a hub just bought has status 0, which is Normal.
// The audit is copied as it is: if none was made, its -1 values become the demand.
Hub::Hub(const HUBS::AuditPercentiles& audit, const HUBS::HubBuyHub& bought, const GLOBAL::DateTime& purchaseDate)
    : id(bought.id), pDate(purchaseDate), d(audit), a1(bought.airportId) {}

// Frozen itself counts whatever the options say; the two passing states need their option. With
// beingFrozenIncluded alone, status 1 gives true and status 3 gives false.
bool Hub::IsFrozen(FrozenOptions options) const {
  return Status() == HubStatus::Frozen || (options.beingFrozenIncluded && Status() == HubStatus::BeingFrozen) ||
         (options.beingUnfrozenIncluded && Status() == HubStatus::BeingUnfrozen);
}

// The lambda runs inside Or, and only when no remembered airport is still alive. As long as
// someone holds that airport, a changed a1 has no effect here.
Ptr<DUV_WORLD::Airport> Hub::Airport() const {
  return _airport.Or([this] { return Single<DUVContainer>().GetAirportWithId(a1); });
}

Ptr<Hub> HubsListResult::GetHubWithId(int id) const { return FindRecord(hubList, &Hub::id, id); }

}  // namespace APIJSON::DUV_HUBS
