#pragma once

#include <cstddef>
#include <functional>
#include <memory>
#include <string>

namespace Engine {

struct SocketEvent {
  enum class Kind {
    Opened,
    Text,    // one whole message, in however many pieces it came
    Error,   // the text says what went wrong; Closed follows
    Closed,  // once and last, also when it never opened
  };
  Kind kind;
  std::string text;

  bool operator==(const SocketEvent&) const = default;
};

// One connection that both sides speak on. Once it is destroyed nothing more is heard of it, and it closes.
class WebSocket {
 public:
  virtual ~WebSocket() = default;

  virtual void Send(std::string text) = 0;  // waits until it has opened; nothing happens after the end
  virtual void Close() = 0;
  // How many answers its owner waits for. A road's frames hold until something has come.
  virtual void SetAwaited(int answers) = 0;
};

struct SocketCall {
  std::string url;      // "ws://host:port/path", or "wss://..." with certificate and host name checked
  double timeout = 30;  // seconds in which it has to open
};

// It has to outlive its sockets.
class WebSocketClient {
 public:
  static constexpr std::size_t LongestMessage = 4 << 20;  // bytes; a longer one closes the socket

  using Listener = std::function<void(const SocketEvent&)>;

  virtual ~WebSocketClient() = default;

  // Events come in order, during a later Poll. The listener may destroy the socket.
  virtual std::unique_ptr<WebSocket> Open(const SocketCall& call, Listener listener) = 0;
  // Once a frame. Never waits for the network.
  virtual void Poll() = 0;
  // How many sockets are opening, or owe an answer, and have nothing to tell yet.
  virtual int InProgress() const = 0;
};

// The real one. The library's loop sleeps on a thread of its own, which begins with the first socket.
class LwsSocketClient : public WebSocketClient {
 public:
  LwsSocketClient();
  ~LwsSocketClient() override;

  std::unique_ptr<WebSocket> Open(const SocketCall& call, Listener listener) override;
  void Poll() override;
  int InProgress() const override;

 private:
  class Loop;
  std::unique_ptr<Loop> _loop;
};

}  // namespace Engine
