// The aircraft of a hub that is sold move to another one. Those in the air land there.
#include "game/world/records/HubTrade.h"
#include "localserver/Answers.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/network/Sales.h"

namespace Local {
namespace {

// Hangs on SellingHub, so it takes part in whatever sale fires that hook, not just the one
// answered below. The receiver's status matters here only once there is an aircraft to move.
void MoveAircraftOfSoldHub(State& state, const Hub& sold, const Hub& receiver) {
  for (const Aircraft& aircraft : state.Where(&Aircraft::hub, sold.id)) {
    if (receiver.status != HubStatus::Normal) {
      throw Refusal(Format("{0} is a subsidiary and takes no aircraft", receiver.Place().airport->i));
    }
    state.Change(aircraft, [&](Aircraft& moved) { moved.hub = receiver.id; });
  }
}
HOOK(SellingHub, MoveAircraftOfSoldHub)

APIJSON::HUBS::HubSell SellHubOfCaller(Visit& visit) {
  const Hub& hub = OwnNormalHub(visit, visit.Number("hubId"));
  // Subsidiaries don't count: if one normal hub is left, it is the one being sold.
  if (NormalHubs(visit.state, visit.Airline()).size() == 1) throw Refusal("Your only hub can't be sold");
  const Hub& receiver = visit.Own<Hub>(visit.Number("assignAircraftToHubId"));

  APIJSON::HUBS::HubSell reply;
  // Listed before the sale, while the routes still belong to this hub. The network's length is
  // measured after it, so that it reflects the sale.
  for (const Route& route : visit.state.Where(&Route::hub, hub.id)) reply.lineClosed.push_back({route.id});
  SellHub(visit.state, hub, receiver);
  reply.lineDistance = APIJSON::LINE::LineDistance{NetworkLength(visit.state, visit.Airline())};
  return reply;
}
ANSWER("POST /hub/sell", SellHubOfCaller)

}  // namespace
}  // namespace Local
