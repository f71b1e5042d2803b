#pragma once

#include <chrono>
#include <span>
#include <string>

#include "engine/base/Files.h"

// The game server that stands beside this program, for a player without a real one. It ends with this process, but not
// when the process begins anew through exec.
class LocalServerProcess {
 public:
  // Throws std::runtime_error when it doesn't start. `state` is what it starts from while its folder holds nothing.
  LocalServerProcess(Engine::Path data, bool takesOrders, std::string state = "");
  ~LocalServerProcess();
  LocalServerProcess(const LocalServerProcess&) = delete;
  LocalServerProcess& operator=(const LocalServerProcess&) = delete;

  // Throws std::runtime_error when a server is running on that folder.
  static void RequireFree(const Engine::Path& data);

  std::string Url() const { return "http://" + _address; }
  // A client that knows no login yet gets that of the state's first account.
  void RememberLogin() const;

  // One that has died is started again at its old address, so the player's next try reaches it.
  void KeepAlive();

 private:
  bool Start(const std::string& port);

  Engine::Path _data;
  bool _takesOrders;
  std::string _state;
  int _process = -1;
  std::string _address;
  std::string _email;
  std::string _password;
  std::chrono::steady_clock::time_point _nextTry;
};

// Where this program lies.
Engine::Path ProgramFolder();

// Hands a road's words to a server that takes orders, with the time of the running game, and gives its answer. Throws
// std::runtime_error when it refuses.
std::string OrderServer(const std::string& url, std::span<const std::string> words);
