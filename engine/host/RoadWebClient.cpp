/*
 * Pairs each call's request to the network with a second one that the game holds. Polling copies
 * the reply from one to the other once it is there and its hold has passed on the game's clock.
 */
#include "engine/host/RoadWebClient.h"

#include "engine/base/Numbers.h"
#include "engine/scene/Game.h"
#include "engine/scene/Rest.h"

namespace Engine {

std::shared_ptr<WebRequest> RoadWebClient::Send(WebCall call) {
  const Clock& clock = Game::Current().Clock();
  call.headers.push_back({TimeHeader, WriteNumber(clock.UtcNow().UnixMilliseconds())});
  _calls.push_back({std::make_shared<WebRequest>(call), _network.Send(call), clock.RealTime()});
  return _calls.back().ofGame;
}

void RoadWebClient::Poll() {
  _network.Poll();
  std::erase_if(_calls, &Deliver);
}

// True when the call is over.
bool RoadWebClient::Deliver(const Call& call) {
  // A request that the game's side has ended needs no reply.
  if (call.ofGame->IsDone()) {
    call.ofNetwork->Cancel();
    return true;
  }
  if (!call.ofNetwork->IsDone()) return false;
  const double hold = ParseDouble(call.ofNetwork->Header(HoldHeader)).value_or(0);
  // Sent at 10 with a hold of 3, it is delivered from 13 on.
  if (Game::Current().Clock().RealTime() < call.sentAt + hold) return false;
  *call.ofGame = *call.ofNetwork;
  Single<Rest>().Stir();
  return true;
}

}  // namespace Engine
