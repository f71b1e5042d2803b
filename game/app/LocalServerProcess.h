#pragma once

#include <span>
#include <string>

#include "engine/base/Files.h"

// The game server that stands beside this program, for a player without a real one. It ends with this process, but not
// when the process begins anew through exec.
class LocalServerProcess {
 public:
  // Throws std::runtime_error when it doesn't start.
  explicit LocalServerProcess(const Engine::Path& data, bool takesOrders);
  ~LocalServerProcess();
  LocalServerProcess(const LocalServerProcess&) = delete;
  LocalServerProcess& operator=(const LocalServerProcess&) = delete;

  const std::string& Url() const { return _url; }

 private:
  int _process = -1;
  std::string _url;
};

// Where this program lies.
Engine::Path ProgramFolder();

// Hands a road's words to a server that takes orders. Throws std::runtime_error when it refuses.
void OrderServer(const std::string& url, std::span<const std::string> words);
