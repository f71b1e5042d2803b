// A hub is sold once its aircraft are on the ground. They move to another one.
#include "game/world/records/HubTrade.h"
#include "localserver/Answers.h"
#include "localserver/fleet/Aircraft.h"
#include "localserver/network/Sales.h"

namespace Local {
namespace {

void MoveAircraftOfSoldHub(State& state, const Hub& sold, const Hub& receiver) {
  for (const Aircraft& aircraft : state.Where(&Aircraft::hub, sold.id)) {
    if (receiver.status != HubStatus::Normal) {
      throw Refusal(Format("{0} is a subsidiary and takes no aircraft", receiver.Place().airport->i));
    }
    state.Change(aircraft, [&](Aircraft& moved) { moved.hub = receiver.id; });
  }
}
HOOK(SellingHub, MoveAircraftOfSoldHub)

// The one that is back last; none when all are there.
const Aircraft* AwaitedAt(const Visit& visit, const Hub& hub) {
  const Aircraft* last = nullptr;
  for (const Aircraft& aircraft : visit.state.Where(&Aircraft::hub, hub.id)) {
    if (aircraft.busyUntil > (last ? last->busyUntil : visit.state.GameNow(visit.Airline()))) last = &aircraft;
  }
  return last;
}

APIJSON::HUBS::HubSell SellHubOfCaller(Visit& visit) {
  const Hub& hub = OwnNormalHub(visit, visit.Number("hubId"));
  if (NormalHubs(visit.state, visit.Airline()).size() == 1) throw Refusal("Your only hub can't be sold");
  const Hub& receiver = visit.Own<Hub>(visit.Number("assignAircraftToHubId"));

  APIJSON::HUBS::HubSell reply;
  if (const Aircraft* awaited = AwaitedAt(visit, hub)) {
    APIJSON::AIRCRAFTS::AircraftProfile profile;
    profile.id = awaited->id;
    profile.name = awaited->name;
    reply.aircraftWeShouldWaitProfile = profile;
    reply.message = Format("{0} is still in the air. The hub can be sold once it is back.", awaited->name);
    return reply;
  }
  for (const Route& route : visit.state.Where(&Route::hub, hub.id)) reply.lineClosed.push_back({route.id});
  SellHub(visit.state, hub, receiver);
  reply.lineDistance = APIJSON::LINE::LineDistance{NetworkLength(visit.state, visit.Airline())};
  return reply;
}
ANSWER("POST /hub/sell", SellHubOfCaller)

}  // namespace
}  // namespace Local
