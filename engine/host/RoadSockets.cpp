/*
 * Passes sockets through to the network and mixes in texts that carry the game's clock, such as
 * "X-Road-Time: 5000". Open wraps each network socket in one that stands in the list of its
 * RoadSockets as long as it lives, and Poll goes through that list to tell the time. ReadRoadTime
 * is the counterpart for the receiving end.
 */
#include "engine/host/RoadSockets.h"

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/scene/Game.h"

namespace Engine {
namespace {

constexpr std::string_view TimeMark = "X-Road-Time: ";

}  // namespace

class RoadSockets::Socket : public WebSocket {
 public:
  Socket(RoadSockets& all, std::unique_ptr<WebSocket> ofNetwork) : _all(all), _ofNetwork(std::move(ofNetwork)) {
    _all._sockets.push_back(this);
  }
  // Reaches into the list, so the RoadSockets must outlive its sockets.
  ~Socket() override { std::erase(_all._sockets, this); }

  void TellTime() {
    _ofNetwork->Send(std::string(TimeMark) + WriteNumber(Game::Current().Clock().UtcNow().UnixMilliseconds()));
  }
  void Send(std::string text) override {
    // Goes first, so the other end can set its clock before it reads the text.
    TellTime();
    _ofNetwork->Send(std::move(text));
  }
  void Close() override { _ofNetwork->Close(); }
  void SetAwaited(int answers) override { _ofNetwork->SetAwaited(answers); }

 private:
  RoadSockets& _all;
  std::unique_ptr<WebSocket> _ofNetwork;
};

std::unique_ptr<WebSocket> RoadSockets::Open(const SocketCall& call, Listener listener) {
  return std::make_unique<Socket>(*this, _network.Open(call, std::move(listener)));
}

void RoadSockets::Poll() {
  _network.Poll();
  const double now = Game::Current().Clock().RealTime();
  // Told at 10.0, the next time is at 11.0 or the first poll after it.
  if (now < _toldAt + 1) return;
  _toldAt = now;
  for (Socket* socket : _sockets) socket->TellTime();
}

std::optional<std::int64_t> ReadRoadTime(std::string_view text) {
  return text.starts_with(TimeMark) ? ParseInt64(text.substr(TimeMark.size())) : std::nullopt;
}

}  // namespace Engine
