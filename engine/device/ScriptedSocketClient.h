#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/device/WebSocket.h"

namespace Engine {

// Sockets in the process, whose other end is the test. Each opens at the first poll after it was asked for; what the
// peer says arrives at the next one.
class ScriptedSocketClient : public WebSocketClient {
 public:
  // The other end of a socket. It stays, also when the socket has gone.
  class Peer {
   public:
    const std::string& Url() const { return _url; }
    const std::vector<std::string>& Heard() const { return _heard; }
    bool IsOpen() const { return _isOpen; }

    void Say(std::string text);
    void Close();
    void Fail(std::string error);

   private:
    friend class ScriptedSocketClient;
    friend class ScriptedSocket;

    std::string _url;
    std::vector<std::string> _heard;
    std::vector<std::string> _early;  // said before it had opened
    std::deque<SocketEvent> _toTell;
    std::shared_ptr<const Listener> _listener;
    const std::function<void(Peer&, const std::string&)>* _hears = nullptr;
    bool _isOpen = false;
    bool _isOver = false;
  };
  using PeerPtr = std::shared_ptr<Peer>;

  // Hears all that is sent; may answer at once.
  std::function<void(Peer& peer, const std::string& text)> onText;
  // How the next attempts fail, until it is empty again.
  std::string refusal;

  const std::vector<PeerPtr>& Peers() const { return _peers; }  // the first that was opened first

  std::unique_ptr<WebSocket> Open(const SocketCall& call, Listener listener) override;
  void Poll() override;
  int InProgress() const override { return 0; }

 private:
  std::vector<PeerPtr> _peers;
};

}  // namespace Engine
