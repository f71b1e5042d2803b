#pragma once

#include <vector>

#include "localserver/accounts/Accounts.h"
#include "localserver/world/World.h"

namespace Local {

// About an airline.
struct Audits : Row {
  int free = 3;
  std::vector<int> airports;  // those audited as hubs

  bool Knows(const Place& place) const;

  FIELDS_DECLARED(Audits)
};

// About a hub: the airports to which a route was audited before it was opened.
struct AuditedDestinations : Row {
  std::vector<int> airports;

  FIELDS(AuditedDestinations, Row, airports)
};

int Activity(const Place& place);
int AuditPrice(const Place& place);  // before research and bonuses
int AuditPrice(const State& state, const Airline& airline, const Place& place);
inline constinit Hook<const State&, const Airline&, int& /*percent off*/> ReducingAuditPrice;
// With a free one while there is one.
void PayAudit(State& state, const Airline& airline, const Place& place);

}  // namespace Local
