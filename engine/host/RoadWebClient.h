#pragma once

#include <memory>
#include <vector>

#include "engine/device/WebRequest.h"

namespace Engine {

// Keeps a road's server on the game's clock. Each call tells the time, and a reply that says it is slow is held back
// for so many of the game's seconds: nobody waits for real ones.
class RoadWebClient : public WebClient {
 public:
  static constexpr const char* TimeHeader = "X-Road-Time";  // unix milliseconds
  static constexpr const char* HoldHeader = "X-Road-Hold";  // seconds

  explicit RoadWebClient(WebClient& network) : _network(network) {}

  std::shared_ptr<WebRequest> Send(WebCall call) override;
  void Poll() override;
  int InProgress() const override { return static_cast<int>(_calls.size()); }

 private:
  struct Call {
    std::shared_ptr<WebRequest> ofGame;
    std::shared_ptr<WebRequest> ofNetwork;
    double sentAt;
  };
  static bool Deliver(const Call& call);

  WebClient& _network;
  std::vector<Call> _calls;
};

}  // namespace Engine
