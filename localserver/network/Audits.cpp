/*
 * Sells audits, which tell an airline the tax, activity and demand of an airport or of a route
 * from one of its hubs. Both requests pay through PayAudit first, then note the place and build
 * the reply. An audited airport is noted for the airline, an audited route for its hub. PayAudit
 * uses up a free audit if there is one and otherwise charges AuditPrice, which starts from the
 * airport's category and takes off research and other reductions.
 */
#include "localserver/network/Audits.h"

#include <algorithm>

#include "localserver/Answers.h"
#include "localserver/Recipes.h"
#include "localserver/network/Routes.h"
#include "localserver/research/Research.h"

namespace Local {

namespace AUDIT = APIJSON::AUDIT;

FIELDS_DEFINED(Audits, Row, free, airports)

namespace {

constexpr int AuditPriceOfACategory = 20'000;

const Category AuditFees{"audit", "network", "Audits"};

AUDIT::ExternalAuditHubResult AuditHub(Visit& visit) {
  const Place& place = TheWorld().At(visit.Number(0));
  PayAudit(visit.state, visit.Airline(), place);
  // Read after PayAudit, which may have used up a free audit in this same row. A copy from before
  // would give it back when stored.
  Audits audits = visit.state.About<Audits>(visit.Airline());
  if (!audits.Knows(place)) audits.airports.push_back(place.airport->id);
  visit.state.Put(audits);

  AUDIT::ExternalAuditHubResult reply;
  reply.audit.date = visit.InGame(visit.state.Now());
  reply.audit.tax = place.airport->t;
  reply.audit.activity = Activity(place);
  reply.audit.reliability = "100";
  reply.audit.demandPercentiles = {DemandPercentile(place, 0), DemandPercentile(place, 1), DemandPercentile(place, 2),
                                   DemandPercentile(place, 3)};
  return reply;
}
ANSWER("POST /audit/external/new/*", AuditHub)

AUDIT::ExternalAuditLineResult AuditRoute(Visit& visit) {
  const Place& destination = TheWorld().At(visit.Number(0));
  const Hub& hub = visit.Own<Hub>(visit.Number(1));
  // Worked out for the reply and not stored, so auditing a route doesn't open it.
  const Route route = RouteFrom(hub, destination);
  PayAudit(visit.state, visit.Airline(), destination);
  visit.state.Change(visit.state.About<AuditedDestinations>(hub), [&](AuditedDestinations& audited) {
    // A repeated audit is paid again but noted once.
    if (std::ranges::count(audited.airports, route.to) == 0) audited.airports.push_back(route.to);
  });

  AUDIT::ExternalAuditLineResult reply;
  reply.audit.date = visit.InGame(visit.state.Now());
  reply.audit.tax = destination.airport->t;
  reply.audit.activity = Activity(destination);
  reply.audit.price = route.prices;
  reply.audit.demand = RouteDemand(visit.state, route);
  reply.audit.reliability = 1;
  return reply;
}
ANSWER("POST /audit/external/new/*/*", AuditRoute)

void SetFreeAudits(State& state, const Airline& airline, const int& count) {
  state.Change(state.About<Audits>(airline), [&](Audits& audits) { audits.free = count; });
}
RECIPE("freeAudits", Stage::Present, SetFreeAudits)

}  // namespace

bool Audits::Knows(const Place& place) const { return std::count(airports.begin(), airports.end(), place.airport->id); }

// The cast cuts and doesn't round: a demand of 0.457 gives 45.
int Activity(const Place& place) { return static_cast<int>(place.demand * 100); }
int AuditPrice(const Place& place) { return AuditPriceOfACategory * place.airport->cat; }

int AuditPrice(const State& state, const Airline& airline, const Place& place) {
  int percentOff = 0;
  // Fills in percentOff, which otherwise stays 0. Category 5 costs 100,000, and 25 percent off
  // makes that 75,000 if research changes nothing.
  ReducingAuditPrice(state, airline, percentOff);
  return static_cast<int>(AfterResearch(state, airline, "AuditPrice", AuditPrice(place)) * (100 - percentOff) / 100);
}

void PayAudit(State& state, const Airline& airline, const Place& place) {
  // One free audit covers one airport, whatever its category.
  if (const Audits audits = state.About<Audits>(airline); audits.free > 0) {
    state.Change(audits, [](Audits& left) { --left.free; });
  } else {
    Pay(state, airline, AuditFees, AuditPrice(state, airline, place), {.label = place.airport->i});
  }
}

}  // namespace Local
