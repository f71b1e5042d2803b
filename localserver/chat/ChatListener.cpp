/*
 * Runs the WebSocket side of the chat on a thread of its own and passes what arrives to a
 * ChatServer. The constructor opens a port on the local machine, Serve starts the loop, and Stop
 * ends it before the context is destroyed. Whole messages go from the library's callback to the
 * chat, except road times, which go to a function given to Serve. Answers wait in a queue for each
 * connection; queueing one wakes the loop, which asks the library for a moment to write and then
 * sends one text at a time.
 */
#include "localserver/chat/ChatListener.h"

#include <libwebsockets.h>

#include <atomic>
#include <deque>
#include <map>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "engine/host/RoadSockets.h"
#include "localserver/chat/ChatServer.h"

namespace {

// Holds for a whole message, added up over its fragments.
constexpr std::size_t LongestFrame = 64 << 10;
constexpr lws_retry_bo_t Patience{nullptr, 0, 0, 15, 25, 0};  // seconds of silence before a ping, and before the end

// Send and Close may come from any thread: they only touch the queue and the flag, then wake the
// loop. The connection and the received text belong to the loop alone.
class Socket : public ChatServer::Wire {
 public:
  Socket(lws* connection, std::function<void()> wake) : connection(connection), _wake(std::move(wake)) {}

  void Send(std::string text) override {
    {
      const std::lock_guard lock(_mutex);
      _toSend.push_back(std::move(text));
    }
    _wake();
  }
  // What is still queued goes out first; SendNext asks for the end only once the queue is empty.
  void Close() override {
    _isClosing = true;
    _wake();
  }

  bool HasWork() {
    const std::lock_guard lock(_mutex);
    return !_toSend.empty() || _isClosing;
  }
  // Of the loop. False: it is to be closed.
  bool SendNext() {
    std::string text;
    bool isLast = false;
    {
      const std::lock_guard lock(_mutex);
      if (_toSend.empty()) return !_isClosing;
      text = std::move(_toSend.front());
      _toSend.pop_front();
      // While closing, even the last text doesn't count as last. That brings one more call, which
      // finds the queue empty and ends the connection.
      isLast = _toSend.empty() && !_isClosing;
    }
    const std::size_t length = text.size();
    text.insert(0, LWS_PRE, '\0');  // the library writes its header there
    auto* const bytes = reinterpret_cast<unsigned char*>(text.data()) + LWS_PRE;
    // The library wants one write for each writable callback, so the next text waits for another
    // callback.
    if (lws_write(connection, bytes, length, LWS_WRITE_TEXT) < 0) return false;
    if (!isLast) lws_callback_on_writable(connection);
    return true;
  }

  lws* connection;
  std::string received;

 private:
  std::function<void()> _wake;
  std::mutex _mutex;
  std::deque<std::string> _toSend;
  std::atomic<bool> _isClosing = false;
};

}  // namespace

struct ChatListener::Sockets {
  static int OnEvent(lws* connection, lws_callback_reasons reason, void*, void* bytes, std::size_t length) {
    auto* const here = static_cast<Sockets*>(lws_context_user(lws_get_context(connection)));
    // The library also calls while the context is being made and while it is destroyed. There is
    // no chat then, and nothing to do.
    if (!here || !here->chat) return 0;
    // Stays -1 if the work throws, which closes this connection and leaves the others alone.
    int result = -1;
    Guard([&] { result = here->On(connection, reason, static_cast<const char*>(bytes), length); });
    return result;
  }

  // The library can't pass on what is thrown, such as a full disk.
  template <class F>
  static void Guard(F work) {
    try {
      work();
    } catch (const std::exception& error) {
      Engine::LogError(Engine::Format("The chat failed: {0}", error.what()));
    }
  }

  int On(lws* connection, lws_callback_reasons reason, const char* bytes, std::size_t length) {
    if (reason == LWS_CALLBACK_ESTABLISHED) {
      const auto socket = std::make_shared<Socket>(connection, [this] { lws_cancel_service(context); });
      // A connection the chat turns away is never entered in the map, so its later events are
      // ignored below.
      if (!chat->Open(socket)) return -1;
      sockets[connection] = socket;
      return 0;
    }
    const auto found = sockets.find(connection);
    if (found == sockets.end()) return 0;
    const std::shared_ptr<Socket> socket = found->second;
    switch (reason) {
      case LWS_CALLBACK_RECEIVE:
        socket->received.append(bytes, length);
        if (socket->received.size() > LongestFrame) return -1;
        // Empties the buffer before the chat hears the text, so the next message starts afresh.
        if (lws_is_final_fragment(connection)) Hear(socket, std::exchange(socket->received, {}));
        return 0;
      case LWS_CALLBACK_SERVER_WRITEABLE: return socket->SendNext() ? 0 : -1;
      case LWS_CALLBACK_CLOSED:
        // The iterator is invalid from here on. The shared pointer copied above keeps the socket
        // alive for the chat's farewell.
        sockets.erase(connection);
        chat->Close(socket);
        return 0;
      default: return 0;
    }
  }

  // A road time isn't a chat message. The clock is set first, and the tick then handles what has
  // fallen due by it.
  void Hear(const std::shared_ptr<Socket>& socket, const std::string& text) {
    if (const auto time = Engine::ReadRoadTime(text)) {
      takeRoadTime(*time);
      return chat->Tick();
    }
    chat->Hear(socket, text);
  }

  // Whoever is connected hears of what falls due, too.
  static void Tick(lws_sorted_usec_list_t* timer) {
    Sockets& here = *lws_container_of(timer, Sockets, timer);
    if (!here.sockets.empty()) Guard([&] { here.chat->Tick(); });
    // Such a timer fires once, so it sets itself again each second. This stands outside Guard, so
    // a failing tick doesn't stop the clock.
    lws_sul_schedule(here.context, 0, timer, &Tick, LWS_USEC_PER_SEC);
  }

  void Run() {
    lws_sul_schedule(context, 0, &timer, &Tick, LWS_USEC_PER_SEC);
    while (!isEnding) {
      // Only the loop's thread may ask for a writable callback. Other threads therefore just wake
      // lws_service, and the queues are looked through here before it sleeps again.
      for (const auto& [connection, socket] : sockets) {
        if (socket->HasWork()) lws_callback_on_writable(connection);
      }
      lws_service(context, 0);
    }
  }

  lws_sorted_usec_list_t timer{};  // first: the library finds the rest from it
  lws_context* context = nullptr;
  int port = 0;
  ChatServer* chat = nullptr;
  std::function<void(std::int64_t)> takeRoadTime;
  std::map<lws*, std::shared_ptr<Socket>> sockets;
  std::atomic<bool> isEnding = false;
  std::thread thread;
};

ChatListener::ChatListener() : _sockets(std::make_unique<Sockets>()) {
  // Static because the library keeps the pointer; the empty entry ends the list.
  static constexpr lws_protocols protocols[] = {{"", &Sockets::OnEvent, 0, 4096, 0, nullptr, 0},
                                                {nullptr, nullptr, 0, 0, 0, nullptr, 0}};
  lws_set_log_level(0, nullptr);
  lws_context_creation_info info{};
  info.iface = "127.0.0.1";
  info.protocols = protocols;
  info.user = _sockets.get();
  // With IPv6 the library would listen everywhere, whatever `iface` says.
  info.options = LWS_SERVER_OPTION_EXPLICIT_VHOSTS | LWS_SERVER_OPTION_VALIDATE_UTF8 | LWS_SERVER_OPTION_DISABLE_IPV6;
  info.gid = info.uid = static_cast<unsigned int>(-1);
  info.retry_and_idle_policy = &Patience;
  // With explicit vhosts the context listens nowhere by itself, so the host is made separately. No
  // port is set, which lets the system choose a free one, read back below.
  _sockets->context = lws_create_context(&info);
  lws_vhost* const host = _sockets->context ? lws_create_vhost(_sockets->context, &info) : nullptr;
  _sockets->port = host ? lws_get_vhost_listen_port(host) : -1;
  if (_sockets->port <= 0) throw std::runtime_error("There is no free port for the chat");
}

ChatListener::~ChatListener() {
  // The loop uses the context, so its thread has to be gone before the context is.
  Stop();
  lws_context_destroy(_sockets->context);
}

int ChatListener::Port() const { return _sockets->port; }

// The chat is kept by pointer and must live until Stop has returned. Both fields are set before
// the thread starts, so they need no lock.
void ChatListener::Serve(ChatServer& chat, std::function<void(std::int64_t)> takeRoadTime) {
  _sockets->chat = &chat;
  _sockets->takeRoadTime = std::move(takeRoadTime);
  _sockets->thread = std::thread([sockets = _sockets.get()] { sockets->Run(); });
}

void ChatListener::Stop() {
  // Set before the wake-up, or the loop could go back to sleep without seeing it. A second call
  // finds no thread to join, so the destructor may follow an explicit Stop. It can't be called
  // from the loop's own thread, which would wait for itself.
  _sockets->isEnding = true;
  if (_sockets->thread.joinable()) {
    lws_cancel_service(_sockets->context);
    _sockets->thread.join();
  }
  _sockets->chat = nullptr;
}
