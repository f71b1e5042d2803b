#pragma once

#include <functional>
#include <mutex>
#include <span>
#include <string>
#include <string_view>

#include "engine/base/Date.h"
#include "engine/base/Files.h"
#include "localserver/Answers.h"
#include "localserver/Faults.h"
#include "localserver/Recipes.h"

class ChatServer;

struct LocalServerOptions {
  Engine::Path file;                       // where its state is kept; empty: nowhere
  Engine::Path pictures;                   // what it serves below "/images"
  std::string address = "127.0.0.1:8780";  // where clients reach it
  std::function<DateTime()> now = &DateTime::SystemUtcNow;
  std::string firstState;  // what it starts from when it has kept nothing; empty: a world without players
  std::uint64_t seed = 1;  // of a state that it begins
  int chatPort = 0;        // where the chat listens; 0: nowhere
};

// A game server for one player's own machine: accounts, both games, the real world's airports and aircraft. It answers
// in the process, so a test can talk to it without a network:
//
//   LocalServer server;
//   server.LoadState("established");
//   game.Server().AnswerWith("", [&](const auto& request) { return server.Answer(request); });
//
// Any thread may ask it.
class LocalServer {
 public:
  using Request = Local::Request;
  static constexpr int Always = Local::Faults::Always;
  // A header of a reply that is to be kept back for so many seconds.
  static constexpr const char* HoldHeader = "X-Road-Hold";

  explicit LocalServer(LocalServerOptions options = {});
  ~LocalServer();

  // A dropped connection is a ConnectionFailure, one that hangs stays InProgress.
  Engine::WebReply Answer(const Request& request);

  // The next `times` answers to that call, or to those below it, go wrong. False when there is no such fault.
  bool Fail(std::string path, std::string_view with, int times = Always);

  // It goes on from a state of localserver/states/, or from such a text. Both throw std::runtime_error for one that is
  // wrong, and nothing changes then.
  void LoadState(std::string_view name);
  void SetState(std::string_view json);

  // The state as a request would find it now. What `work` changes stays, unless it throws.
  void WithState(const std::function<void(Local::State&)>& work);

  ChatServer& Chat() { return *_chat; }

  // A road's words, as README.md lists them. Throws std::runtime_error for others.
  std::string Obey(std::span<const std::string> words);

 private:
  struct Address;

  void Load(const Local::WrittenState& written);
  void Settle();
  void Transact(const std::function<void()>& work);
  Engine::WebReply Act(const Local::Answer* answer, const Address& address, const Request& request);
  std::string Balance(std::string_view currency, std::string_view airlineId) const;

  LocalServerOptions _options;
  Local::Site _site;
  std::recursive_mutex _mutex;
  Local::State _state;
  Local::Faults _faults;
  Local::Tally _tally;
  std::unique_ptr<ChatServer> _chat;
  int _lastBookings = 0;
  std::string _lastRefusal;
};
