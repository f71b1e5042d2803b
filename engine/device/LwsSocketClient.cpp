/*
 * Runs web sockets on a thread of its own with libwebsockets, while their owner stays on the main
 * thread. Each socket has a Link that both sides hold: Send and Close change it and wake the loop,
 * which connects, writes or closes in Serve and in the library's callback OnEvent. What happens
 * there goes into the Link's queue by Tell, and Poll hands it to the listener on the main thread,
 * so nothing is heard without Poll. The first Open starts the thread, and the end of the client
 * joins it.
 */
#include <libwebsockets.h>
#include <openssl/ssl.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/Text.h"
#include "engine/device/WebSocket.h"

namespace Engine {
namespace {

using Kind = SocketEvent::Kind;
using SteadyClock = std::chrono::steady_clock;

// A peer that is silent for so many seconds is asked whether it is still there, and given up when it doesn't say so.
constexpr lws_retry_bo_t Patience{nullptr, 0, 0, 15, 25, 0};

// What the owner of a socket and the library's loop share.
struct Link {
  std::string url;
  SteadyClock::time_point deadline;

  std::mutex mutex;  // for the next four
  std::deque<std::string> toSend;
  std::deque<SocketEvent> heard;
  bool isClosing = false;
  bool hasOpened = false;

  // Of the main thread; none once the socket has gone.
  std::shared_ptr<const WebSocketClient::Listener> listener;
  int awaited = 0;
  bool hasEnded = false;

  // Of the loop.
  lws* connection = nullptr;
  std::string message;
  bool hasClosed = false;

  // Closed is told once and as the last event; whatever follows is dropped. So several endings may
  // report the same loss: after Fail, the callbacks for closing and destroying add nothing.
  void Tell(Kind kind, std::string text = {}) {
    if (hasClosed) return;
    hasClosed = kind == Kind::Closed;
    const std::lock_guard lock(mutex);
    hasOpened = hasOpened || kind == Kind::Opened;
    heard.push_back({kind, std::move(text)});
  }
  void Fail(std::string why) {
    Tell(Kind::Error, std::move(why));
    Tell(Kind::Closed);
  }
};

std::string TextOf(const void* bytes, std::size_t length) {
  return bytes ? std::string(static_cast<const char*>(bytes), length) : std::string();
}

// Gathers fragments until the final one, then tells the whole as one Text. The limit applies to
// their sum, not to a single fragment. A result of -1 makes the library close the connection.
int Receive(Link& link, lws* connection, const void* bytes, std::size_t length) {
  link.message.append(static_cast<const char*>(bytes), length);
  if (link.message.size() > WebSocketClient::LongestMessage) {
    link.Tell(Kind::Error, "The server sent too long a message");
    return -1;  // and no reason for the server: given here, it makes the library write past its buffer
  }
  if (lws_is_final_fragment(connection)) link.Tell(Kind::Text, std::exchange(link.message, {}));
  return 0;
}

// Writes one message per writeable callback, as the library wants it. Closing waits until the
// queue is empty: with A and B queued and Close called, the first call sends A, the second B, and
// the third finds nothing left and closes.
int SendNext(Link& link, lws* connection) {
  std::string text;
  bool isLast = true;
  {
    const std::lock_guard lock(link.mutex);
    if (link.toSend.empty()) {
      if (!link.isClosing) return 0;
      lws_close_reason(connection, LWS_CLOSE_STATUS_NORMAL, nullptr, 0);
      return -1;
    }
    text = std::move(link.toSend.front());
    link.toSend.pop_front();
    isLast = link.toSend.empty() && !link.isClosing;
  }
  const std::size_t length = text.size();
  text.insert(0, LWS_PRE, '\0');  // the library writes its header there
  if (lws_write(connection, reinterpret_cast<unsigned char*>(text.data()) + LWS_PRE, length, LWS_WRITE_TEXT) < 0) {
    return -1;
  }
  if (!isLast) lws_callback_on_writable(connection);
  return 0;
}

int OnEvent(lws* connection, lws_callback_reasons reason, void* user, void* bytes, std::size_t length) {
  if (reason == LWS_CALLBACK_OPENSSL_LOAD_EXTRA_CLIENT_VERIFY_CERTS) {
    // Only the folder: there the one that is needed is found by its name, while the file has to be read whole.
    SSL_CTX_set_default_verify_dir(static_cast<SSL_CTX*>(user));
    return 0;
  }
  Link* const link = connection ? static_cast<Link*>(lws_get_opaque_user_data(connection)) : nullptr;
  if (!link) return 0;
  switch (reason) {
    case LWS_CALLBACK_CLIENT_ESTABLISHED:
      link->Tell(Kind::Opened);
      // Messages may have been queued before the connection stood; now they can go.
      lws_callback_on_writable(connection);
      return 0;
    case LWS_CALLBACK_CLIENT_RECEIVE: return Receive(*link, connection, bytes, length);
    case LWS_CALLBACK_CLIENT_WRITEABLE: return SendNext(*link, connection);
    case LWS_CALLBACK_CLIENT_CONNECTION_ERROR: link->Fail(TextOf(bytes, length)); return 0;
    case LWS_CALLBACK_CLIENT_CLOSED: link->Tell(Kind::Closed); return 0;
    case LWS_CALLBACK_WSI_DESTROY:
      link->Tell(Kind::Closed);
      // The library frees the connection after this, so Serve must not find it any more. It also
      // allows Serve to let go of the Link.
      link->connection = nullptr;
      return 0;
    default: return 0;
  }
}

constexpr lws_protocols Protocols[] = {{"", &OnEvent, 0, 4096, 0, nullptr, 0}, {nullptr, nullptr, 0, 0, 0, nullptr, 0}};

void Connect(lws_context* context, Link& link) {
  // lws_parse_uri writes into the text it takes apart, so it gets a copy.
  std::string url = link.url;
  const char *scheme = "", *host = "", *path = "";
  int port = 0;
  if (lws_parse_uri(url.data(), &scheme, &host, &port, &path) != 0 || !*host ||
      (std::string_view(scheme) != "ws" && std::string_view(scheme) != "wss")) {
    return link.Fail("There is no such address");
  }
  // The parser leaves out the first slash of a path: "a/b" has to become "/a/b" again.
  const std::string whole = std::string("/") + path;
  lws_client_connect_info call{};
  call.context = context;
  call.address = std::string_view(host) == "localhost" ? "127.0.0.1" : host;  // nobody needs to be asked for it
  call.host = host;
  call.origin = host;
  call.port = port;
  call.path = whole.c_str();
  call.ssl_connection = std::string_view(scheme) == "wss" ? LCCSCF_USE_SSL : 0;
  call.opaque_user_data = &link;
  call.pwsi = &link.connection;
  call.retry_and_idle_policy = &Patience;
  if (lws_client_connect_via_info(&call)) return;
  link.connection = nullptr;
  link.Fail("The connection failed");
}

}  // namespace

class LwsSocketClient::Loop {
 public:
  Loop() {
    lws_set_log_level(0, nullptr);
    lws_context_creation_info info{};
    info.port = CONTEXT_PORT_NO_LISTEN;
    info.protocols = Protocols;
    info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT | LWS_SERVER_OPTION_VALIDATE_UTF8 |
                   LWS_SERVER_OPTION_DISABLE_OS_CA_CERTS;  // see OnEvent
    info.gid = info.uid = static_cast<unsigned int>(-1);
    _context = lws_create_context(&info);
    if (_context) _thread = std::thread([this] { Run(); });
  }
  ~Loop() {
    _isEnding = true;
    if (!_context) return;
    // The thread is joined before the context goes, since Run uses it. Destroying the context can
    // still call OnEvent, and the Links it needs live on in _connected until this body is done.
    lws_cancel_service(_context);
    _thread.join();
    lws_context_destroy(_context);
  }

  void Open(const std::shared_ptr<Link>& link) {
    links.push_back(link);
    if (!_context) return link->Fail("There is no network");
    Wake(link);
  }
  // There is something to do for that one.
  void Wake(const std::shared_ptr<Link>& link) {
    if (!_context) return;
    {
      const std::lock_guard lock(_mutex);
      _changed.push_back(link);
    }
    lws_cancel_service(_context);
  }

  std::vector<std::shared_ptr<Link>> links;  // of the main thread

 private:
  void Run() {
    while (!_isEnding) {
      Serve();
      lws_service(_context, 0);
    }
  }

  void Serve() {
    std::vector<std::shared_ptr<Link>> changed;
    {
      const std::lock_guard lock(_mutex);
      changed.swap(_changed);
    }
    for (const auto& link : changed) {
      if (link->hasClosed) continue;  // its owner has yet to hear of that
      // A Link can come twice in one batch, as when Send follows Open at once: the first time
      // connects it, the second finds it known but not yet open and leaves the message queued.
      const bool isKnown = std::find(_connected.begin(), _connected.end(), link) != _connected.end();
      bool isClosing = false, hasOpened = false;
      {
        const std::lock_guard lock(link->mutex);
        isClosing = link->isClosing;
        hasOpened = link->hasOpened;
      }
      if (!isKnown) {
        _connected.push_back(link);
        isClosing ? link->Tell(Kind::Closed) : Connect(_context, *link);
      } else if (link->connection && hasOpened) {
        // SendNext then does the writing or the closing.
        lws_callback_on_writable(link->connection);
      } else if (link->connection && isClosing) {
        // A connection that hasn't opened gets no orderly goodbye. Killed asynchronously, it is
        // closed by the library's own loop and not in the midst of this one.
        lws_set_timeout(link->connection, PENDING_TIMEOUT_USER_REASON_BASE, LWS_TO_KILL_ASYNC);
      }
    }
    // The library holds a bare pointer to the Link, so it goes only when its connection has gone
    // too.
    std::erase_if(_connected, [](const auto& link) { return link->hasClosed && !link->connection; });
  }

  lws_context* _context = nullptr;
  std::atomic<bool> _isEnding = false;
  std::mutex _mutex;
  std::vector<std::shared_ptr<Link>> _changed;
  std::vector<std::shared_ptr<Link>> _connected;  // of the loop: the library points to them
  std::thread _thread;
};

namespace {

using Wake = std::function<void(const std::shared_ptr<Link>&)>;

class LwsSocket : public WebSocket {
 public:
  LwsSocket(std::shared_ptr<Link> link, Wake wake) : _link(std::move(link)), _wake(std::move(wake)) {}
  ~LwsSocket() override {
    // The owner hears nothing more from here on, but on an open connection the queued messages are
    // still sent before the closing.
    _link->listener = nullptr;
    Close();
  }

  void Send(std::string text) override {
    if (_link->hasEnded) return;
    {
      const std::lock_guard lock(_link->mutex);
      if (_link->isClosing) return;
      _link->toSend.push_back(std::move(text));
    }
    _wake(_link);
  }
  void Close() override {
    if (_link->hasEnded) return;
    {
      const std::lock_guard lock(_link->mutex);
      if (std::exchange(_link->isClosing, true)) return;
    }
    _wake(_link);
  }
  void SetAwaited(int answers) override { _link->awaited = answers; }

 private:
  std::shared_ptr<Link> _link;
  Wake _wake;
};

}  // namespace

LwsSocketClient::LwsSocketClient() = default;
LwsSocketClient::~LwsSocketClient() = default;

std::unique_ptr<WebSocket> LwsSocketClient::Open(const SocketCall& call, Listener listener) {
  if (!_loop) _loop = std::make_unique<Loop>();
  const auto link = std::make_shared<Link>();
  link->url = call.url;
  link->deadline = SteadyClock::now() +
                   std::chrono::duration_cast<SteadyClock::duration>(std::chrono::duration<double>(call.timeout));
  link->listener = std::make_shared<const Listener>(std::move(listener));
  _loop->Open(link);
  // It wakes the loop through this client, so a socket that hasn't ended must go before the client
  // does.
  return std::make_unique<LwsSocket>(link, [this](const std::shared_ptr<Link>& changed) { _loop->Wake(changed); });
}

void LwsSocketClient::Poll() {
  if (!_loop) return;
  const auto now = SteadyClock::now();
  // A copy, since a listener may call Open and so add to the list.
  for (const std::shared_ptr<Link>& link : std::vector(_loop->links)) {
    std::deque<SocketEvent> heard;
    {
      const std::lock_guard lock(link->mutex);
      heard.swap(link->heard);
      // Only the opening has a deadline. Both events are made here, so the owner hears them in
      // this very Poll; a Closed that the loop tells later isn't delivered, as hasEnded is set and
      // the Link leaves the list.
      if (heard.empty() && !link->hasOpened && now > link->deadline && !link->isClosing) {
        link->isClosing = true;
        heard = {{Kind::Error, "The server doesn't answer"}, {Kind::Closed, ""}};
        // Wake locks the loop's mutex while the Link's is held. Serve never holds the two
        // together, so the threads can't block each other.
        _loop->Wake(link);
      }
    }
    for (const SocketEvent& event : heard) {
      if (link->hasEnded) break;
      link->hasEnded = event.kind == Kind::Closed;
      // The copy keeps the listener alive while it runs, even if it destroys its own socket.
      if (const auto listener = link->listener) (*listener)(event);
    }
  }
  std::erase_if(_loop->links, [](const auto& link) { return link->hasEnded || !link->listener; });
}

// Counts sockets that still wait for the server: one connecting, one open with 2 answers awaited
// and one open with 0 make 2. A socket with events that Poll has yet to deliver isn't counted.
int LwsSocketClient::InProgress() const {
  if (!_loop) return 0;
  return static_cast<int>(std::count_if(_loop->links.begin(), _loop->links.end(), [](const auto& link) {
    if (!link->listener) return false;
    const std::lock_guard lock(link->mutex);
    return link->heard.empty() && (!link->hasOpened || link->awaited > 0);
  }));
}

}  // namespace Engine
