/*
 * Plays both ends of a socket in memory, joined by a shared Peer. What the peer says, and each
 * opening, closing or error, queues in _toTell until Poll hands it to the listener. What the
 * socket sends reaches onText at once when open, and waits in _early before that.
 */
#include "engine/device/ScriptedSocketClient.h"

#include <utility>

namespace Engine {

using Kind = SocketEvent::Kind;

class ScriptedSocket : public WebSocket {
 public:
  explicit ScriptedSocket(ScriptedSocketClient::PeerPtr peer) : _peer(std::move(peer)) {}
  ~ScriptedSocket() override {
    // Events still queued then reach nobody, while the peer stays readable.
    _peer->_listener = nullptr;
    _peer->_isOpen = false;
    _peer->_isOver = true;
  }

  void Send(std::string text) override {
    if (_peer->_isOver) return;
    if (!_peer->_isOpen) return _peer->_early.push_back(std::move(text));
    _peer->_heard.push_back(text);
    if (*_peer->_hears) (*_peer->_hears)(*_peer, text);
  }
  void Close() override { _peer->Close(); }
  void SetAwaited(int) override {}

 private:
  ScriptedSocketClient::PeerPtr _peer;
};

void ScriptedSocketClient::Peer::Say(std::string text) {
  if (!_isOver) _toTell.push_back({Kind::Text, std::move(text)});
}

void ScriptedSocketClient::Peer::Close() {
  // Closing twice, from either end, queues just one Closed event.
  if (std::exchange(_isOver, true)) return;
  _isOpen = false;
  _toTell.push_back({Kind::Closed, ""});
}

void ScriptedSocketClient::Peer::Fail(std::string error) {
  if (!_isOver) _toTell.push_back({Kind::Error, std::move(error)});
  Close();
}

std::unique_ptr<WebSocket> ScriptedSocketClient::Open(const SocketCall& call, Listener listener) {
  const auto peer = std::make_shared<Peer>();
  peer->_url = call.url;
  peer->_listener = std::make_shared<const Listener>(std::move(listener));
  // Points at the client's own handler, so one set after Open is heard too. The client must
  // outlive the sending.
  peer->_hears = &onText;
  if (refusal.empty()) {
    peer->_toTell.push_back({Kind::Opened, ""});
  } else {
    peer->Fail(refusal);
  }
  _peers.push_back(peer);
  return std::make_unique<ScriptedSocket>(peer);
}

void ScriptedSocketClient::Poll() {
  // Works on copies, since a listener may open sockets or make peers speak; that waits for the
  // next poll.
  for (const PeerPtr& peer : std::vector(_peers)) {
    for (const SocketEvent& event : std::exchange(peer->_toTell, {})) {
      if (event.kind == Kind::Opened && !peer->_isOver) peer->_isOpen = true;
      // This copy keeps the listener alive if it destroys its own socket.
      if (const auto listener = peer->_listener) (*listener)(event);
      if (event.kind != Kind::Opened) continue;
      for (const std::string& text : std::exchange(peer->_early, {})) {
        // The handler may have closed the peer on an earlier text.
        if (!peer->_isOpen) break;
        peer->_heard.push_back(text);
        if (onText) onText(*peer, text);
      }
    }
  }
}

}  // namespace Engine
