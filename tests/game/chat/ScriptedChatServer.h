#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/device/ScriptedSocketClient.h"
#include "game/world/records/Realtime.h"
#include "tests/support/GameTest.h"

// A chat server inside a test, at the other end of the game's sockets. Whoever logs in is its one user; the others are
// what the test says they are. It answers in the frame after the question.
//
//   ScriptedChatServer chat;
//   chat.AddFriend("#7", 0);
//   chat.Say(chat.DirectChannel("#7"), "#7", R"({"message":"Hello","important":"False"})");
class ScriptedChatServer {
 public:
  explicit ScriptedChatServer(std::string username = "#42");

  const std::string& Username() const { return _username; }
  static std::string UserId(std::string_view username) { return "user" + std::string(username.substr(1)); }
  std::string DirectChannel(std::string_view username) const;  // "4.user42.user7."
  static std::string Wall(int alliance) { return "2..." + Engine::WriteNumber(alliance); }

  void AddFriend(const std::string& username, int state);  // or changes his state
  void RemoveFriend(const std::string& username);
  // Stored before anybody came: "2026-06-01T12:00:00Z".
  const Realtime::ChannelMessage& AddHistory(const std::string& channelId, const std::string& username,
                                             const std::string& content, const std::string& time);
  // Stored, and sent to the socket when the user is in the channel.
  void Say(const std::string& channelId, const std::string& username, const std::string& content,
           const std::string& time = {});
  void Notify(int code, const std::string& content, bool persistent = true, const std::string& time = {});
  void Come(const std::string& channelId, const std::string& username);
  void Go(const std::string& channelId, const std::string& username);

  // The next request with that field ("joinChat", "writeMessage"...) is refused; "" is any of them.
  void RefuseNext(std::string request, int status, std::string message);
  // Requests with that field get no answer.
  void Ignore(std::string request) { _ignored.push_back(std::move(request)); }
  void Answer() { _ignored.clear(); }
  void AnswerLate();                                        // those, too
  void Drop();                                              // closes the socket
  void Down() { _sockets.refusal = "Connection refused"; }  // nobody comes in
  void Up() { _sockets.refusal.clear(); }

  std::vector<std::string> persistentUsers;  // empty: everybody may write; else only these
  std::string now = "2026-06-01T12:00:00Z";  // of what is said without a time

  int Count(std::string_view request) const;  // how often that was asked
  const std::vector<Realtime::RequestFrame>& Asked() const { return _asked; }
  const std::vector<Realtime::ChannelMessage>& MessagesOf(const std::string& channelId) { return _channels[channelId]; }
  Engine::ScriptedSocketClient& Sockets() { return _sockets; }

 private:
  struct Refusal {
    std::string request;
    int status;
    std::string message;
  };
  using Peer = Engine::ScriptedSocketClient::Peer;

  void Hear(Peer& peer, const std::string& text);
  void Fill(const Realtime::RequestFrame& asked, Realtime::ServerFrame& answer, Peer& peer);
  Realtime::UserPresence Presence(const std::string& username) const;
  void Send(const Realtime::ServerFrame& frame);
  Realtime::ChannelMessage Store(const std::string& channelId, const std::string& username, const std::string& content,
                                 const std::string& time);

  std::string _username;
  Engine::ScriptedSocketClient _sockets;
  Engine::ScriptedSocketClient::PeerPtr _current;
  std::map<std::string, std::vector<Realtime::ChannelMessage>> _channels;
  std::map<std::string, std::vector<Realtime::UserPresence>> _present;
  std::vector<std::string> _joined;
  std::vector<Realtime::Friend> _friends;
  std::vector<Realtime::Notification> _notifications;
  std::vector<Realtime::StorageObject> _storage;
  std::vector<Realtime::RequestFrame> _asked;
  std::vector<Refusal> _refusals;
  std::vector<std::string> _ignored;
  std::vector<std::string> _unanswered;
  int _lastId = 0;
  Lifetime _lifetime;
};
