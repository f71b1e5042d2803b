#pragma once

#include <cstdint>
#include <optional>
#include <string_view>
#include <vector>

#include "engine/device/WebSocket.h"

namespace Engine {

// Keeps the other end of a road's sockets on the game's clock: it is told the time before each text, and every second.
class RoadSockets : public WebSocketClient {
 public:
  explicit RoadSockets(WebSocketClient& network) : _network(network) {}

  std::unique_ptr<WebSocket> Open(const SocketCall& call, Listener listener) override;
  void Poll() override;
  int InProgress() const override { return _network.InProgress(); }

 private:
  class Socket;

  WebSocketClient& _network;
  std::vector<Socket*> _sockets;
  double _toldAt = 0;
};

// Unix milliseconds, when the text tells them and is nothing else.
std::optional<std::int64_t> ReadRoadTime(std::string_view text);

}  // namespace Engine
