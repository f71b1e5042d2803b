#pragma once

#include <functional>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Date.h"
#include "engine/base/Files.h"
#include "engine/device/ScriptedWebClient.h"
#include "localserver/State.h"

struct LocalServerOptions {
  Engine::Path file;                       // where its state is kept; empty: nowhere
  Engine::Path pictures;                   // what it serves below "/images"
  std::string address = "127.0.0.1:8780";  // where clients reach it
  std::function<DateTime()> now = &DateTime::SystemUtcNow;
};

// A game server for one player's own machine: accounts, both games, the real world's airports and aircraft. It answers
// in the process, so a test can talk to it without a network:
//
//   LocalServer server;
//   game.Server().AnswerWith("", [&](const auto& request) { return server.Answer(request); });
//
// Any thread may ask it.
class LocalServer {
 public:
  using Request = Engine::ScriptedWebClient::Sent;

  explicit LocalServer(LocalServerOptions options = {});

  // A dropped connection is a ConnectionFailure, one that hangs stays InProgress.
  Engine::WebReply Answer(const Request& request);

  // The next `times` answers to that call, or to those below it, go wrong: "500" and "202" are HTTP statuses, "11" and
  // "12" error codes, besides "drop", "hang" and "garbage". False when there is no such fault.
  bool Fail(std::string path, std::string_view with, int times = Always);
  static constexpr int Always = -1;

  // Goes on from there: the text is a Local::State. Throws Engine::JsonError, also for a misspelt key.
  void SetState(std::string_view json);
  Local::State State() const;

 private:
  struct Fault {
    std::string path;
    std::string with;
    int times;
  };

  std::int64_t Now() const { return _options.now().UnixSeconds(); }
  std::string TakeFault(std::string_view call);
  Engine::WebReply Picture(std::string_view path) const;
  void Store();

  LocalServerOptions _options;
  mutable std::mutex _mutex;
  std::vector<Fault> _faults;
  Local::State _state;
  std::string _stored;  // the state as it was after the latest call that succeeded
};
