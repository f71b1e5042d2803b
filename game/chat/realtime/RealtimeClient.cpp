/*
 * Talks to the chat server in JSON frames over a WebSocket and turns the answers into observables.
 * Line numbers the requests and hands each answer to the observer that waits for its number; other
 * frames go to its events. FrameClient keeps one Line for the lasting connection and opens a
 * short-lived one for each login. Connect presents the session once the socket opens, and until
 * the server accepts it the other requests fail at once. When the socket closes, Line first fails
 * whoever still waits and then tells FrameClient, which lets go of it.
 */
#include "game/chat/realtime/RealtimeClient.h"

#include <functional>
#include <map>
#include <utility>

#include "engine/reflect/Json.h"
#include "engine/scene/Sockets.h"

namespace Realtime {
namespace {

using Engine::SocketEvent;

constexpr double LongestAnswer = 18;  // seconds

SocketException InvalidState(const std::string& message) { return {SocketException::Code::InvalidState, message}; }

SocketException HasClosed() { return InvalidState("The connection has closed"); }

// A socket on which each request gets its answer.
class Line : public std::enable_shared_from_this<Line> {
 public:
  struct Events {
    std::function<void()> opened;
    std::function<void(const ServerFrame&)> said;  // what is no answer
    std::function<void(const SocketException&)> failed;
    std::function<void()> closed;
  };

  // The line owns the socket, while the socket's callback holds the line only weakly, so they
  // don't keep each other alive and an event that comes after the line is gone is dropped. Gives
  // nullptr when there are no sockets; callers must check for it.
  static std::shared_ptr<Line> Open(const std::string& url, double timeout, Events events) {
    const auto line = std::make_shared<Line>();
    line->_events = std::move(events);
    Engine::WebSocketClient* const sockets = Engine::Doors::Sockets();
    if (!sockets) return nullptr;
    line->_socket = sockets->Open({url, timeout}, [line = std::weak_ptr(line)](const SocketEvent& event) {
      if (const auto here = line.lock()) here->Hear(event);
    });
    return line;
  }

  // Nothing is sent until somebody subscribes, and each subscription sends a request of its own.
  // When the subscription ends, Forget drops its entry, so a late answer finds nobody. The line is
  // held weakly: a stored observable doesn't keep the socket open.
  Observable<ServerFrame> Ask(const RequestFrame& request) {
    return Create<ServerFrame>(
               [line = weak_from_this(), request](const Observer<ServerFrame>& observer, Lifetime& lifetime) {
                 const auto here = line.lock();
                 if (!here || here->_isOver) return observer.Fail(std::make_exception_ptr(HasClosed()));
                 const int number = here->Send(request, observer);
                 lifetime.OnEnd([line, number] {
                   if (const auto here = line.lock()) here->Forget(number);
                 });
               }) |
           Timeout(RealSeconds(LongestAnswer)) | Catch<Engine::TimeoutException>([](const Engine::TimeoutException&) {
             return Fail<ServerFrame>(InvalidState("The server doesn't answer"));
           });
  }
  void Close() { _socket->Close(); }

 private:
  // Numbers start at 1, because 0 in a frame's answer field marks one that answers nothing (see
  // Read). The observer is entered before the frame goes out, so even an immediate answer would
  // find it.
  int Send(RequestFrame request, const Observer<ServerFrame>& observer) {
    request.request = ++_lastRequest;
    _waiting.emplace(request.request, observer);
    _socket->SetAwaited(static_cast<int>(_waiting.size()));
    _socket->Send(Engine::ToJson(request));
    return request.request;
  }
  void Forget(int request) {
    _waiting.erase(request);
    _socket->SetAwaited(static_cast<int>(_waiting.size()));
  }

  void Hear(const SocketEvent& event) {
    switch (event.kind) {
      case SocketEvent::Kind::Opened: return _events.opened();
      case SocketEvent::Kind::Text: return Read(event.text);
      case SocketEvent::Kind::Error: return _events.failed({SocketException::Code::Faulted, event.text});
      case SocketEvent::Kind::Closed: break;
    }
    // Set before the observers run, so that one which asks again on its failure is refused at
    // once.
    _isOver = true;
    const auto here = shared_from_this();
    // Failing an observer can lead to Forget, which erases from _waiting; the loop goes over a map
    // taken out beforehand, so its iterators stay valid.
    for (const auto& [number, observer] : std::exchange(_waiting, {})) {
      observer.Fail(std::make_exception_ptr(HasClosed()));
    }
    _events.closed();
  }

  void Read(const std::string& text) {
    const auto frame = Engine::TryFromJson<ServerFrame>(text);
    if (!frame) return _events.failed({SocketException::Code::Faulted, "The server sent what is no frame"});
    if (frame->answer == 0) return _events.said(*frame);
    const auto found = _waiting.find(frame->answer);
    if (found == _waiting.end()) return;  // nobody waits for it any more
    // A copy, because Next or Complete may lead to Forget, which erases the entry that found
    // points at.
    const Observer<ServerFrame> observer = found->second;
    observer.Next(*frame);
    observer.Complete();
  }

  Events _events;
  std::unique_ptr<Engine::WebSocket> _socket;
  std::map<int, Observer<ServerFrame>> _waiting;
  int _lastRequest = 0;
  bool _isOver = false;
};

auto ToUnit() {
  return Map([](const ServerFrame&) { return Unit(); });
}
// Turns an answer that carries a refusal into a failure and lets the others through. The lambdas
// given to it need their plus sign: E can be deduced from a function pointer, but not from a
// lambda.
template <class E>
auto RefusalsAs(E (*make)(const RefusalFrame&)) {
  return FlatMap([make](const ServerFrame& answer) {
    return answer.refusal ? Fail<ServerFrame>(make(*answer.refusal)) : Just(answer);
  });
}
auto RefusalsAsResponses() {
  return RefusalsAs(+[](const RefusalFrame& refusal) { return ResponseException(refusal.status, refusal.message); });
}
auto RefusalsAsSocketErrors() {
  return RefusalsAs(+[](const RefusalFrame& refusal) { return InvalidState(refusal.message); });
}

class FrameClient : public Client {
 public:
  explicit FrameClient(const ServerAddress& server)
      : _url(Format("{0}://{1}:{2}/chat", server.scheme == "https" ? "wss" : "ws", server.host, server.port)),
        _serverKey(server.serverKey) {}

  // Logs in over a socket of its own, so it needs no Connect and leaves _state and _line alone.
  Observable<Session> AuthenticateCustom(const std::string& id, bool create) override {
    return Create<Session>([url = _url, request = Authenticate{_serverKey, id, create}](
                               const Observer<Session>& observer, Lifetime& lifetime) {
      // A holder, since the callbacks are made before Open returns the line they need. The line's
      // events hold the holder and the holder holds the line; the reset at the end of the lifetime
      // breaks that ring.
      const auto line = std::make_shared<std::shared_ptr<Line>>();
      const auto fail = [observer](const SocketException& error) { observer.Fail(std::make_exception_ptr(error)); };
      lifetime.OnEnd([line] { line->reset(); });
      *line = Line::Open(url, LongestAnswer,
                         {
                             .opened =
                                 [=, &lifetime] {
                                   RequestFrame frame;
                                   frame.authenticate = request;
                                   (*line)->Ask(frame) | RefusalsAsResponses() |
                                       Map([](const ServerFrame& answer) { return *answer.session; }) |
                                       Subscribe(lifetime, observer);
                                 },
                             .said = [](const ServerFrame&) {},
                             .failed = fail,
                             .closed = [=] { fail(HasClosed()); },
                         });
      if (!*line) fail({SocketException::Code::Faulted, "There is no network"});
    });
  }

  // The state is checked at subscription, not at the call. Success comes when the server has
  // accepted the session in Present, not when the socket opens.
  Observable<Unit> Connect(const Session& session, const ConnectOptions& options) override {
    return Defer([this, session, options]() -> Observable<Unit> {
      if (_state != State::Closed) return Fail(InvalidState("The connection is open already"));
      _state = State::Connecting;
      const Subject<Unit> done;
      _line = Line::Open(_url, options.timeout,
                         {
                             .opened = [=, this] { Present(session, options, done); },
                             .said = [this](const ServerFrame& frame) { Tell(frame); },
                             .failed = [this](const SocketException& error) { _error.Next(error); },
                             .closed = [=, this] { End(done); },
                         });
      if (!_line) {
        // Without a line no closed event will ever call End, so the state has to go back here, or
        // each later Connect would be refused.
        _state = State::Closed;
        return Fail(SocketException(SocketException::Code::Faulted, "There is no network"));
      }
      return done;
    });
  }

  Observable<Unit> Close() override {
    return Defer([this]() -> Observable<Unit> {
      if (!_line) return Just(Unit());
      // Prepared before the close and kept for replay, since the caller subscribes only after this
      // lambda has returned and the socket might close sooner.
      const auto closed = _closed | First() | Engine::Replay(1);
      _line->Close();
      return closed;
    });
  }
  bool IsConnected() const override { return _state == State::Connected; }
  bool IsConnecting() const override { return _state == State::Connecting; }

  Observable<Unit> Connected() const override { return _connected; }
  Observable<Unit> Closed() const override { return _closed; }
  Observable<SocketException> ReceivedError() const override { return _error; }
  Observable<ChannelMessage> ReceivedChannelMessage() const override { return _message; }
  Observable<ChannelPresence> ReceivedChannelPresence() const override { return _channelPresence; }
  Observable<StatusPresence> ReceivedStatusPresence() const override { return _statusPresence; }
  Observable<Notification> ReceivedNotification() const override { return _notification; }

  Observable<Channel> JoinChat(const std::string& target, ChannelType type, bool persistence, bool hidden) override {
    return OnSocket(&RequestFrame::joinChat, {target, type, persistence, hidden}) |
           Map([](const ServerFrame& answer) { return *answer.channel; });
  }
  Observable<Unit> LeaveChat(const std::string& channelId) override {
    return OnSocket(&RequestFrame::leaveChat, {channelId}) | ToUnit();
  }
  Observable<Unit> WriteChatMessage(const std::string& channelId, const std::string& content) override {
    return OnSocket(&RequestFrame::writeMessage, {channelId, content}) | ToUnit();
  }

  Observable<ChannelMessageList> ListChannelMessages(const std::string& channelId, int limit, bool forward,
                                                     const std::string& cursor) override {
    return OfSession(&RequestFrame::listMessages, {channelId, limit, forward, cursor}) |
           Map([](const ServerFrame& answer) { return *answer.messages; });
  }
  Observable<NotificationList> ListNotifications(int limit, const std::string& cursor) override {
    return OfSession(&RequestFrame::listNotifications, {limit, cursor}) |
           Map([](const ServerFrame& answer) { return *answer.notifications; });
  }
  Observable<std::vector<Friend>> ListFriends(int limit) override {
    return OfSession(&RequestFrame::listFriends, {limit}) |
           Map([](const ServerFrame& answer) { return answer.friends->friends; });
  }
  Observable<Unit> AddFriends(const std::vector<std::string>& usernames) override {
    return OfSession(&RequestFrame::addFriends, {usernames}) | ToUnit();
  }
  Observable<Unit> BlockFriends(const std::vector<std::string>& usernames) override {
    return OfSession(&RequestFrame::blockFriends, {usernames}) | ToUnit();
  }
  Observable<Unit> DeleteFriends(const std::vector<std::string>& usernames) override {
    return OfSession(&RequestFrame::deleteFriends, {usernames}) | ToUnit();
  }
  Observable<std::vector<StorageObject>> ReadStorageObjects(const std::vector<StorageObject>& ids) override {
    return OfSession(&RequestFrame::readStorage, {ids}) |
           Map([](const ServerFrame& answer) { return answer.storage->objects; });
  }
  Observable<Unit> WriteStorageObjects(const std::vector<StorageObject>& objects) override {
    return OfSession(&RequestFrame::writeStorage, {objects}) | ToUnit();
  }

 private:
  enum class State { Closed, Connecting, Connected };

  // kind names the field of the frame to fill, such as &RequestFrame::joinChat, so one method
  // serves all these requests. While the state is Connecting it still fails with HasClosed,
  // although there is a line.
  template <class T>
  Observable<ServerFrame> Ask(Nested<T> RequestFrame::*kind, T request) {
    return Defer([this, kind, request = std::move(request)]() -> Observable<ServerFrame> {
      if (_state != State::Connected) return Fail<ServerFrame>(HasClosed());
      RequestFrame frame;
      frame.*kind = request;
      return _line->Ask(frame);
    });
  }
  // type_identity_t leaves T to be deduced from kind alone, so callers can pass a braced list such
  // as {channelId, content}.
  template <class T>
  Observable<ServerFrame> OnSocket(Nested<T> RequestFrame::*kind, std::type_identity_t<T> request) {
    return Ask(kind, std::move(request)) | RefusalsAsSocketErrors();
  }
  template <class T>
  Observable<ServerFrame> OfSession(Nested<T> RequestFrame::*kind, std::type_identity_t<T> request) {
    return Ask(kind, std::move(request)) | RefusalsAsResponses();
  }

  // Goes to the line directly, as this class's own Ask would refuse it: the state is still
  // Connecting.
  void Present(const Session& session, const ConnectOptions& options, const Subject<Unit>& done) {
    RequestFrame frame;
    frame.connect = Realtime::Connect{session.token, options.appearOnline, options.language};
    _line->Ask(frame) | RefusalsAsSocketErrors() |
        Subscribe(
            _lifetime,
            [this, done] {
              // Set before the two announcements, so that whoever hears them can send requests at
              // once.
              _state = State::Connected;
              _connected.Next();
              done.Next();
              done.Complete();
            },
            [this, done](const std::exception_ptr& error) {
              // The failure goes out before the close, so that the caller gets the server's reason
              // and not the HasClosed that End passes.
              done.Fail(error);
              if (_line) _line->Close();
            });
  }

  // The line is taken out and the state set before anybody is told, so an observer may call
  // Connect again from its handler. If the connection had been accepted, done is complete already
  // and this failure reaches nobody.
  void End(const Subject<Unit>& done) {
    const auto line = std::move(_line);  // it is still speaking
    _state = State::Closed;
    done.Fail(std::make_exception_ptr(HasClosed()));
    _closed.Next();
  }

  void Tell(const ServerFrame& frame) {
    if (frame.message) _message.Next(*frame.message);
    if (frame.presence) _channelPresence.Next(*frame.presence);
    if (frame.status) _statusPresence.Next(*frame.status);
    if (frame.notification) _notification.Next(*frame.notification);
  }

  std::string _url;
  std::string _serverKey;
  State _state = State::Closed;
  std::shared_ptr<Line> _line;

  Subject<Unit> _connected;
  Subject<Unit> _closed;
  Subject<SocketException> _error;
  Subject<ChannelMessage> _message;
  Subject<ChannelPresence> _channelPresence;
  Subject<StatusPresence> _statusPresence;
  Subject<Notification> _notification;
  // Declared last and so destroyed first: the subscription made in Present ends while the members
  // its handlers use still exist.
  Lifetime _lifetime;
};

}  // namespace

std::shared_ptr<Client> MakeClient(const ServerAddress& server) { return std::make_shared<FrameClient>(server); }

}  // namespace Realtime
