/*
 * Runs a small HTTP server on a thread of its own, for tests of real network code. The constructor
 * picks a free port and starts the thread, which takes one caller at a time, reads a request, asks
 * the handler and sends its answer. Handlers therefore run on that thread, not on the test's.
 */
#pragma once

#include <arpa/inet.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <cstdlib>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

// Answers on this machine with the very bytes that a test gives. No answer keeps the caller waiting; an empty one hangs
// up on it.
class LoopbackServer {
 public:
  using Handler = std::function<std::optional<std::string>(const std::string& request)>;

  // Port 0 lets the system choose a free one, which getsockname then reads back for Url. The
  // thread starts last, when the socket already listens and the port is known.
  explicit LoopbackServer(Handler handler) : _handler(std::move(handler)), _socket(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    listen(_socket, 8);
    _port = ntohs(address.sin_port);
    _thread = std::thread([this] { Serve(); });
  }
  // The flag ends every wait within about 10 ms. Sockets are closed only after the join, because
  // until then the thread uses them and the list of callers.
  ~LoopbackServer() {
    _ending = true;
    _thread.join();
    for (const int caller : _callers) close(caller);
    close(_socket);
  }

  std::string Url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(_port) + path; }

  static std::string Reply(const std::string& body, const std::string& status = "200 OK",
                           const std::string& headers = "") {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n" +
           headers + "\r\n" + body;
  }

 private:
  void Serve() {
    while (IsReady(_socket, POLLIN)) Talk(accept(_socket, nullptr, nullptr));
  }

  // Every waiting is done here: a caller who neither reads nor hangs up keeps nobody from ending the server.
  bool IsReady(int socket, short events) const {
    pollfd waiting{socket, events, 0};
    while (!_ending) {
      if (::poll(&waiting, 1, 10) > 0) return true;
    }
    return false;
  }

  // Waits for the caller's next request only after an answer with "Connection: keep-alive".
  void Talk(int caller) {
    for (bool goesOn = true; goesOn;) {
      const auto answer = _handler(ReadRequest(caller));
      if (!answer) {
        // Left open so that the caller goes on waiting; the destructor closes it.
        _callers.push_back(caller);
        return;
      }
      for (std::string_view rest = *answer; !rest.empty() && IsReady(caller, POLLOUT);) {
        const ssize_t sent = send(caller, rest.data(), rest.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
        // A full buffer (EAGAIN) only means waiting again for room; other errors give up on this
        // answer.
        if (sent < 0 && errno != EAGAIN) break;
        if (sent > 0) rest.remove_prefix(static_cast<std::size_t>(sent));
      }
      goesOn = answer->find("Connection: keep-alive") != std::string::npos;
    }
    close(caller);
  }

  std::string ReadRequest(int caller) const {
    std::string request;
    char bytes[65536];
    for (;;) {
      const std::size_t end = request.find("\r\n\r\n");
      if (end != std::string::npos) {
        const std::size_t length = request.find("Content-Length: ");
        // 16 is the length of "Content-Length: ". Without that header the search gives npos, which
        // is above end, so the body counts as 0. With end at 40 and a body of 5, the request is
        // whole at 49 bytes.
        const std::size_t body = length < end ? std::strtoul(request.c_str() + length + 16, nullptr, 10) : 0;
        if (request.size() >= end + 4 + body) return request;
      }
      const ssize_t count = IsReady(caller, POLLIN) ? recv(caller, bytes, sizeof bytes, 0) : 0;
      // The caller hung up or the server is ending. The handler then gets what has come so far,
      // perhaps nothing.
      if (count <= 0) return request;
      request.append(bytes, static_cast<std::size_t>(count));
    }
  }

  Handler _handler;
  int _socket;
  int _port = 0;
  std::atomic<bool> _ending = false;
  std::vector<int> _callers;
  std::thread _thread;
};
