#pragma once

#include <memory>
#include <string>

#include "localserver/LocalServer.h"

// A LocalServer behind a port of this machine, which nobody else can reach.
class SocketServer {
 public:
  static constexpr int AnyFreePort = 0;

  // Throws std::runtime_error when the port is taken. With `takesOrders` a road can tell it what to do: a POST to
  // "/_control" with the road's words, each as a field "word" ("fail", "/hub/buy", "with", "500").
  // And the time that a request gives in its header "X-Road-Time" is the server's from then on.
  SocketServer(LocalServerOptions options, int port, bool takesOrders);
  ~SocketServer();

  const std::string& Address() const;  // 127.0.0.1:8780
  LocalServer& Server();

  void Run();  // until somebody calls Stop from another thread
  void Stop();

 private:
  struct Sockets;
  std::unique_ptr<Sockets> _sockets;
};
