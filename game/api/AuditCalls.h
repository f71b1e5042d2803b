#pragma once

#include <cstdint>

#include "game/api/ServerCall.h"
#include "game/world/models/Purchases.h"
#include "game/world/records/Audits.h"

// What a hub or a route would bring.
namespace Api::AuditCalls {

namespace AUDIT = APIJSON::AUDIT;

// The free audits are the airline's, for all kinds: whoever keeps their count hears how many audits were just made.
Observable<int> MadeAudits();
void TellOfAudits(int count);
inline constexpr auto TellOfOneAudit = [](const auto&, auto...) { TellOfAudits(1); };

// clang-format off
inline constexpr ServerCall<AUDIT::ExternalAuditLineResult(int destinationAirportId, int originHubId)>
    ExternalNewRoute{"AUDIT_NewExternalAudit", "POST /audit/external/new/{0}/{1}", "", Standard, TellOfOneAudit};
// The id is that of the hub for sale.
inline constexpr ServerCall<AUDIT::ExternalAuditHubResult(std::int64_t hubId)>
    ExternalNewHub{"AUDIT_NewHubExternalAudit", "POST /audit/external/new/{0}", "", Standard, TellOfOneAudit};
inline constexpr ServerCall<AUDIT::InternalAuditResult(int lineId)>
    InternalAudit{"AUDIT_NewAudit", "POST /audit/internal/new/{0}", "lineId={0}", Standard, TellOfOneAudit};
// clang-format on

// The same for the purchase screens.
Observable<ExternalAuditModel> RequestExternalAuditForNewRoute(int destinationAirportId, int originHubId);
Observable<ExternalAuditModel> RequestExternalAuditForNewHub(std::int64_t hubId);

}  // namespace Api::AuditCalls
