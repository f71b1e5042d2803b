/*
 * Defines the field lists of the audit records and the lookup of a class value by its number. The
 * two kinds of audit share the fields of Audit and differ in the type of reliability.
 */
#include "game/world/records/Audits.h"

namespace APIJSON::AUDIT {

FIELDS_DEFINED(Classes, void, eco, bus, first, cargo)
FIELDS_DEFINED(DemandPercentiles, void, eco, bus, first, cargo)
FIELDS_DEFINED(Audit, void, date, tax, activity, price, demand)
FIELDS_DEFINED(AuditWithInt, Audit, reliability)
FIELDS_DEFINED(AuditWithString, Audit, reliability, demandPercentiles)
FIELDS_DEFINED(InternalAuditResult, GLOBAL::BaseMessage, audit)
FIELDS_DEFINED(ExternalAuditLineResult, GLOBAL::BaseMessage, audit)
FIELDS_DEFINED(ExternalAuditHubResult, GLOBAL::BaseMessage, audit)

int Classes::operator[](int classNumber) const {
  // Economy is also the fallback, so 0, 4 and -1 all return eco without any report.
  switch (classNumber) {
    case 1: return bus;
    case 2: return first;
    case 3: return cargo;
    default: return eco;
  }
}

}  // namespace APIJSON::AUDIT
