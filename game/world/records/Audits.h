#pragma once

#include <string>

#include "game/world/records/Envelope.h"

// What an audit tells of a hub or a route.
namespace APIJSON::AUDIT {

// One value for each travel class.
struct Classes {
  int eco = 0;
  int bus = 0;
  int first = 0;
  int cargo = 0;

  // 1 business, 2 first, 3 cargo; any other number is economy.
  int operator[](int classNumber) const;

  FIELDS_DECLARED(Classes)
};

struct DemandPercentiles {
  float eco = 0;
  float bus = 0;
  float first = 0;
  float cargo = 0;

  FIELDS_DECLARED(DemandPercentiles)
};

struct Audit {
  GLOBAL::DateTime date;
  double tax = 0;
  int activity = 0;
  Classes price;
  Classes demand;

  FIELDS_DECLARED(Audit)
};

struct AuditWithInt : Audit {
  int reliability = 0;  // done only below 10

  FIELDS_DECLARED(AuditWithInt)
};

struct AuditWithString : Audit {
  std::string reliability;
  DemandPercentiles demandPercentiles;

  FIELDS_DECLARED(AuditWithString)
};

struct InternalAuditResult : GLOBAL::BaseMessage {
  AuditWithInt audit;

  FIELDS_DECLARED(InternalAuditResult)
};

struct ExternalAuditLineResult : GLOBAL::BaseMessage {
  AuditWithInt audit;

  FIELDS_DECLARED(ExternalAuditLineResult)
};

struct ExternalAuditHubResult : GLOBAL::BaseMessage {
  AuditWithString audit;

  FIELDS_DECLARED(ExternalAuditHubResult)
};

}  // namespace APIJSON::AUDIT
