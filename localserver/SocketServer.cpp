#include "localserver/SocketServer.h"

#include <httplib.h>

#include <atomic>
#include <condition_variable>
#include <cstdlib>
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/base/Url.h"
#include "localserver/chat/ChatListener.h"

namespace {

using Engine::Format;
using Engine::WebReply;
using Engine::WebResult;

constexpr const char* ThisMachine = "127.0.0.1";
constexpr const char* TimeHeader = "X-Road-Time";
// A client keeps its connections, and those that hang must not block the others.
constexpr std::size_t Threads = 48;

LocalServer::Request Read(const httplib::Request& request, Engine::WebForm form) {
  LocalServer::Request read;
  read.method = request.method == "POST" ? Engine::HttpMethod::Post : Engine::HttpMethod::Get;
  read.url = request.target;
  read.path = request.target.substr(0, request.target.find('?'));
  read.query = Engine::QueryOf(request.target);
  read.form = std::move(form);
  for (const auto& [name, value] : request.headers) read.headers.push_back({name, value});
  return read;
}

// The library compresses what it knows as plain "application/json": a second of work for the world's airports, which
// then go no further than this machine.
std::string ContentType(const std::string& path) {
  if (path.ends_with(".jpg")) return "image/jpeg";
  return path.ends_with(".png") ? "image/png" : "application/json; charset=utf-8";
}

Engine::WebForm ReadForm(const httplib::ContentReader& read) {
  std::string body;
  read([&](const char* data, std::size_t length) {
    body.append(data, length);
    return true;
  });
  return {Engine::ReadUrlFields(body), {}};
}

Engine::WebForm ReadFormWithFiles(const httplib::ContentReader& read) {
  std::vector<Engine::WebForm::File> parts;
  read(
      [&](const httplib::MultipartFormData& part) {
        parts.push_back({part.name, part.filename, part.content_type, ""});
        return true;
      },
      [&](const char* data, std::size_t length) {
        parts.back().content.append(data, length);
        return true;
      });
  Engine::WebForm form;
  for (Engine::WebForm::File& part : parts) {
    part.name.empty() ? form.Add(part.field, part.content) : form.AddFile(std::move(part));
  }
  return form;
}

void Drop(httplib::Response& response) {
  response.set_content_provider(1, "application/json",
                                [](std::size_t, std::size_t, httplib::DataSink&) { return false; });
}

int SecondsToHold(const WebReply& reply) {
  for (const auto& [name, value] : reply.headers) {
    if (name == LocalServer::HoldHeader) return Engine::ParseInt32(value).value();
  }
  return 0;
}

}  // namespace

struct SocketServer::Sockets {
  httplib::Server listener;
  std::string address;
  ChatListener chat;
  std::unique_ptr<LocalServer> server;
  std::mutex mutex;
  std::condition_variable stopped;
  bool isStopping = false;
  bool takesOrders = false;
  std::atomic<std::int64_t> roadTime = 0;  // milliseconds since 1970; 0: no road has told it

  // What was asked before a jump may come after it. Taken for a clock that was set back, it would put the server ahead.
  void TakeRoadTime(std::int64_t milliseconds) {
    std::int64_t latest = roadTime;
    while (latest < milliseconds && !roadTime.compare_exchange_weak(latest, milliseconds)) continue;
  }

  // False when the request is none of a road.
  bool TakeRoadTime(const httplib::Request& request) {
    const auto time = takesOrders ? Engine::ParseInt64(request.get_header_value(TimeHeader)) : std::nullopt;
    if (time) TakeRoadTime(*time);
    return time.has_value();
  }

  void Answer(const httplib::Request& request, httplib::Response& response, Engine::WebForm form) {
    const bool isOfRoad = TakeRoadTime(request);
    const LocalServer::Request read = Read(request, std::move(form));
    const WebReply reply = server->Answer(read);
    if (const int seconds = SecondsToHold(reply); seconds > 0 && isOfRoad) {
      // A road keeps it back itself, by the game's clock.
      response.set_header(LocalServer::HoldHeader, std::to_string(seconds));
      if (reply.result == WebResult::InProgress) return void(response.status = 504);
    } else if (seconds > 0) {
      std::unique_lock lock(mutex);
      stopped.wait_for(lock, std::chrono::seconds(std::min(seconds, 600)), [this] { return isStopping; });
    }
    if (reply.result == WebResult::InProgress || reply.result == WebResult::ConnectionFailure) return Drop(response);
    response.status = reply.status;
    response.set_content(reply.body, ContentType(read.path));
  }

  void Order(const httplib::Request& request, httplib::Response& response, Engine::WebForm form) {
    TakeRoadTime(request);
    const std::vector<std::string> words = Read(request, std::move(form)).Fields("word");
    if (words == std::vector<std::string>{"crash"}) std::_Exit(EXIT_FAILURE);
    try {
      response.set_content(server->Obey(words), "text/plain");
    } catch (const std::exception& error) {
      response.status = 400;
      response.set_content(error.what(), "text/plain");
    }
  }

  using Handle = void (Sockets::*)(const httplib::Request&, httplib::Response&, Engine::WebForm);

  // Reads the body itself: the library refuses forms of more than 8 KB.
  httplib::Server::HandlerWithContentReader WithBody(Handle handle) {
    return [this, handle](const httplib::Request& request, httplib::Response& response,
                          const httplib::ContentReader& read) {
      (this->*handle)(request, response, request.is_multipart_form_data() ? ReadFormWithFiles(read) : ReadForm(read));
    };
  }
};

SocketServer::SocketServer(LocalServerOptions options, int port, bool takesOrders)
    : _sockets(std::make_unique<Sockets>()) {
  httplib::Server& listener = _sockets->listener;
  listener.new_task_queue = [] { return new httplib::ThreadPool(Threads); };
  listener.set_payload_max_length(16 << 20);
  listener.set_keep_alive_max_count(10'000);
  listener.set_keep_alive_timeout(60);  // seconds
  listener.set_tcp_nodelay(true);
  if (takesOrders) listener.Post("/_control", _sockets->WithBody(&Sockets::Order));
  listener.Post(".*", _sockets->WithBody(&Sockets::Answer));
  listener.Get(".*", [sockets = _sockets.get()](const httplib::Request& request, httplib::Response& response) {
    sockets->Answer(request, response, {});
  });

  const int bound = port == AnyFreePort                        ? listener.bind_to_any_port(ThisMachine)
                    : listener.bind_to_port(ThisMachine, port) ? port
                                                               : -1;
  if (bound < 0) throw std::runtime_error(Format("Port {0} is taken", port));
  _sockets->address = options.address = Format("{0}:{1}", ThisMachine, bound);
  _sockets->takesOrders = takesOrders;
  options.now = [&roadTime = _sockets->roadTime, own = options.now] {
    return roadTime != 0 ? DateTime::FromUnixMilliseconds(roadTime) : own();
  };
  options.chatPort = _sockets->chat.Port();
  _sockets->server = std::make_unique<LocalServer>(std::move(options));
  _sockets->chat.Serve(_sockets->server->Chat(), [sockets = _sockets.get()](std::int64_t milliseconds) {
    if (sockets->takesOrders) sockets->TakeRoadTime(milliseconds);
  });
}

SocketServer::~SocketServer() { _sockets->chat.Stop(); }

const std::string& SocketServer::Address() const { return _sockets->address; }
LocalServer& SocketServer::Server() { return *_sockets->server; }

void SocketServer::Run() { _sockets->listener.listen_after_bind(); }

void SocketServer::Stop() {
  {
    const std::lock_guard lock(_sockets->mutex);
    _sockets->isStopping = true;
  }
  _sockets->stopped.notify_all();
  _sockets->listener.stop();
}
