#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "localserver/chat/Chat.h"

class LocalServer;

// The live side of the chat: who is connected, and what he hears. It speaks the frames of
// game/world/records/Realtime.md over any wire. Any thread may call it.
class ChatServer {
 public:
  // One socket. It may be asked for more after its end.
  class Wire {
   public:
    virtual ~Wire() = default;
    virtual void Send(std::string text) = 0;
    virtual void Close() = 0;
  };

  explicit ChatServer(LocalServer& server, std::string key) : _server(server), _key(std::move(key)) {}

  bool Open(const std::shared_ptr<Wire>& wire);  // false while it is down
  void Hear(const std::shared_ptr<Wire>& wire, const std::string& text);
  void Close(const std::shared_ptr<Wire>& wire);

  std::string OpenSessionOf(int airline);  // its token; for who has proved who he is
  void Tick();                             // what has fallen due since the last call happens

  // For the local server, after each change: tells whoever is concerned, and puts out who has lost his place.
  void Publish(const Local::State& state);
  void StartAgain();  // the state is another one
  // say AIRLINE wall|AIRLINE TEXT [times N], ban AIRLINE, drop, down, up. An airline is named by its id, its name or
  // its director's.
  void Obey(Local::State& state, std::span<const std::string> words);

 private:
  struct Peer {
    std::shared_ptr<Wire> wire;
    int airline = 0;  // 0: he hasn't said who he is
    std::vector<std::string> channels;
    std::vector<int> rivals;  // airlines of the server that he sees on his wall

    bool IsIn(const std::string& channel) const;
  };

  Peer* FindPeer(const std::shared_ptr<Wire>& wire);
  void Answer(Local::State& state, Peer& peer, const Realtime::RequestFrame& asked, Realtime::ServerFrame& answer);
  Realtime::Session OpenSession(const Local::State& state, const Realtime::Authenticate& asked);
  Realtime::Channel Join(Local::State& state, Peer& peer, const Realtime::JoinChat& asked);
  void Leave(const Local::State& state, Peer& peer, const std::string& channel);
  void TellOfRivals(const Local::State& state, Peer& peer, const std::string& wall, int alliance);
  void SendTo(const std::string& channel, const Realtime::ServerFrame& frame, const Peer* butNotTo = nullptr) const;
  int CountIn(const std::string& channel, int airline) const;
  void DropAll();

  LocalServer& _server;
  std::string _key;
  std::vector<Peer> _peers;
  std::map<std::string, int> _sessions;  // tokens and their airlines
  std::int64_t _toldLines = 0;
  std::int64_t _toldNotices = 0;
  bool _isDown = false;
};
