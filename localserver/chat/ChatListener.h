#pragma once

#include <cstdint>
#include <functional>
#include <memory>

class ChatServer;

// The chat's port on this machine, which nobody else can reach.
class ChatListener {
 public:
  ChatListener();  // takes a free port; throws std::runtime_error without one
  ~ChatListener();

  int Port() const;
  // `takeRoadTime` gets what a road tells of its clock: unix milliseconds.
  void Serve(ChatServer& chat, std::function<void(std::int64_t)> takeRoadTime);
  void Stop();  // before the chat goes

 private:
  struct Sockets;
  std::unique_ptr<Sockets> _sockets;
};
