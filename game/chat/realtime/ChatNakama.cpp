/*
 * Connects the chat to its realtime server. ChatNakama wraps one authenticated session: it turns
 * the socket's events into collections and a connected flag, and sends requests. Those for
 * writing, joining and leaving go through Socket(), which first connects or waits; lists, friends
 * and cursors go straight to the client. NakamaController replaces one such transport with the
 * next: SetParameters authenticates, Publish swaps, and one shared subject tells all who wait.
 */
#include "game/chat/realtime/ChatNakama.h"

#include <algorithm>

#include "game/foundation/utils/Strings.h"

namespace Murmurat {
namespace {

// Within this namespace the name hides the operator Timeout, which is therefore written
// Engine::Timeout below.
constexpr double Timeout = 13;  // seconds that somebody waits for a connection that is on its way
constexpr int NotificationLimit = 100;
constexpr int FriendLimit = 1000;
constexpr const char* CursorCollection = "cursors";

std::string NamesOf(const std::vector<Realtime::UserPresence>& presences) {
  std::vector<std::string> names;
  for (const Realtime::UserPresence& presence : presences) names.push_back(presence.username);
  return Join(names, ",");
}

}  // namespace

const std::string& LogPrefix() {
  static const std::string prefix = Zeduzoda::WithColor("[Chat]", Color{0.54f, 0.17f, 0.89f, 1});
  return prefix;
}

// ---------------------------------------------------------------- One transport

Observable<ChatNakama::ClientAndSession> ChatNakama::InitializeNakama(const AuthenticationParameters& parameters) {
  // Deferred, so each subscription makes a client of its own and authenticates anew.
  return Defer([parameters] {
    const auto client = Realtime::MakeClient(
        {parameters.Ssl ? "https" : "http", parameters.Host, parameters.Port, parameters.ServerKey});
    return client->AuthenticateCustom(parameters.Token, true) |
           Map([client](const Realtime::Session& session) { return ClientAndSession(client, session); });
  });
}

ChatNakama::ChatNakama(std::shared_ptr<Realtime::Client> client, Realtime::Session session,
                       std::function<void()> doOnSocketClosed)
    : _client(std::move(client)), _doOnSocketClosed(std::move(doOnSocketClosed)), _session(std::move(session)) {
  InitSocket();
}

void ChatNakama::Dispose() {
  // The subscriptions end before the socket is closed, so closing it from here doesn't call
  // _doOnSocketClosed. Only a socket that closes by itself, or through CloseSocket alone, does.
  _lifetime.End();
  CloseSocket();
}

// All listeners are in place before ConnectSocket is subscribed to at the end; otherwise an early
// Connected or Closed event could be missed.
void ChatNakama::InitSocket() {
  _client->ReceivedError() |
      Subscribe(_lifetime, [](const Realtime::SocketException& error) { LogError(LogPrefix() + " " + error.what()); });
  _client->Connected() | Subscribe(_lifetime, [this] {
    _socketIsConnected.SetValue(true);
    LogInformation(LogPrefix() + " Connected");
  });
  _client->Closed() | Subscribe(_lifetime, [this] {
    _socketIsConnected.SetValue(false);
    // The function is copied to a local first, and nothing after the call reads a member, because
    // this object may be gone by then.
    if (const auto doOnSocketClosed = _doOnSocketClosed) doOnSocketClosed();  // which may end this
    LogInformation(LogPrefix() + " Closed");
  });
  _client->ReceivedNotification() |
      Subscribe(_lifetime, [this](const Realtime::Notification& notification) { OnReceiveNotification(notification); });
  _client->ReceivedChannelPresence() |
      Subscribe(_lifetime, [this](const Realtime::ChannelPresence& event) { OnChannelPresence(event); });
  _client->ReceivedStatusPresence() | Subscribe(_lifetime, [](const Realtime::StatusPresence& event) {
    LogInformation(Format("{0} ReceivedStatusPresence\nJoins:{1}\nLeaves:{2}", LogPrefix(), NamesOf(event.joins),
                          NamesOf(event.leaves)));
  });
  _client->ReceivedChannelMessage() | Subscribe(_lifetime, [this](const Realtime::ChannelMessage& message) {
    _liveMessages.Add(Message::FromNakama(message));
    LogInformation(Format("{0} ReceivedChannelMessage\nCode:{1}\nPersistent:{2}\nUsername:{3}\nSenderId:{4}\n",
                          LogPrefix(), message.code, message.persistent, message.username, message.senderId));
  });
  ConnectSocket() | Subscribe(
                        _lifetime, [] {}, [](const std::exception_ptr&) {});  // the closed event follows
}

Observable<Unit> ChatNakama::ConnectSocket() { return _client->Connect(_session, {}); }

void ChatNakama::OnReceiveNotification(const Realtime::Notification& notification) {
  LogInformation(Format("{0} ReceivedNotification\nSubject:{1}\nCode:{2}\nPersistent:{3}\nId:{4}\nSenderId:{5}",
                        LogPrefix(), notification.subject, notification.code, notification.persistent, notification.id,
                        notification.senderId));
  _apiNotifications.Add(notification);
}

void ChatNakama::OnChannelPresence(const Realtime::ChannelPresence& event) {
  // The first event of a channel creates its dictionary here and enters it once in
  // _presencePerChannels; later events change only the one held here.
  Dictionary<std::string, Realtime::UserPresence>& present = _presences[event.channelId];
  if (!_presencePerChannels.Contains(event.channelId)) _presencePerChannels.Add(event.channelId, present);
  for (const Realtime::UserPresence& presence : event.joins) {
    // A name that is already present keeps its earlier presence. Joins are handled before leaves,
    // so a name in both lists of one event ends up absent.
    if (!present.Contains(presence.username)) present.Add(presence.username, presence);
  }
  for (const Realtime::UserPresence& presence : event.leaves) present.Remove(presence.username);
  LogInformation(Format("{0} ReceivedChannelPresence\nGroupId:{1}\nRoomName:{2}\nJoins:{3}\nLeave:{4}\nChannelId:{5}",
                        LogPrefix(), event.groupId, event.roomName, NamesOf(event.joins), NamesOf(event.leaves),
                        event.channelId));
}

void ChatNakama::RemoveRealtimeMessages(std::size_t count) {
  // The count is capped by what is there: asked for 5 with 3 messages left, it removes 3. Removing
  // at index 0 each time takes the oldest first.
  for (std::size_t i = std::min(count, _liveMessages.Count()); i > 0; --i) _liveMessages.RemoveAt(0);
}

Observable<Unit> ChatNakama::Socket() {
  // The state of the socket is read on subscription, not when the method is called. A connected
  // one answers at once, an idle one is connected, and one that is connecting is checked at every
  // fixed step for up to 13 real seconds. If that fails, the socket is closed.
  return Defer([this]() -> Observable<Unit> {
    if (_client->IsConnected()) return Just(Unit());
    if (!_client->IsConnecting()) return ConnectSocket();
    return Engine::EveryFixedStep() | Where([this] { return _client->IsConnected(); }) | First() |
           Engine::Timeout(RealSeconds(Timeout)) |
           Engine::DoOnError([this](const std::exception_ptr&) { CloseSocket(); });
  });
}

Subscription ChatNakama::CloseSocket() {
  if (!_client->IsConnected() && !_client->IsConnecting()) return {};
  return _client->Close() | Subscribe([] {}, [](const std::exception_ptr&) {});
}

Observable<Realtime::ChannelMessageList> ChatNakama::ListMessages(const std::string& channelId,
                                                                  const std::string& cursor, bool inChronologicalOrder,
                                                                  int limit) {
  return _client->ListChannelMessages(channelId, limit, inChronologicalOrder, cursor);
}
Observable<Realtime::NotificationList> ChatNakama::ListNotifications(const std::string& cursor) {
  return _client->ListNotifications(NotificationLimit, cursor);
}
Observable<std::vector<Realtime::Friend>> ChatNakama::ListFriends() { return _client->ListFriends(FriendLimit); }
Observable<Unit> ChatNakama::AddFriend(const std::string& username) { return _client->AddFriends({username}); }
Observable<Unit> ChatNakama::BlockFriend(const std::string& username) { return _client->BlockFriends({username}); }
Observable<Unit> ChatNakama::DeleteFriend(const std::string& username) { return _client->DeleteFriends({username}); }

Observable<Unit> ChatNakama::WriteMessage(const std::string& channelId, const std::string& message) {
  // The lambda may run long after this call, so it holds copies of the strings and its own share
  // of the client rather than reaching through this object. The three methods below do the same.
  return Socket() | FlatMap([=, client = _client] { return client->WriteChatMessage(channelId, message); });
}
Observable<Realtime::Channel> ChatNakama::OpenDirectMessageChat(const std::string& nakamaId) {
  return Socket() | FlatMap([=, client = _client] {
           return client->JoinChat(nakamaId, Realtime::ChannelType::DirectMessage, true, false);
         });
}
Observable<Realtime::Channel> ChatNakama::OpenAllianceChat(const std::string& allianceId) {
  return Socket() | FlatMap([=, client = _client] {
           return client->JoinChat(allianceId, Realtime::ChannelType::Room, true, false);
         });
}
Observable<Unit> ChatNakama::CloseChat(const std::string& channelId) {
  return Socket() | FlatMap([=, client = _client] { return client->LeaveChat(channelId); });
}

bool ChatNakama::IsThisChannelDirectMessageWithUser(const std::string& channelId, const std::string& nakamaUserId) {
  // The dots make it match whole parts only: for the user "ab", "x.ab.cd." matches and "x.cab.cd."
  // doesn't.
  return Contains(channelId, "." + nakamaUserId + ".");
}

Observable<std::vector<Realtime::StorageObject>> ChatNakama::LoadChannelCursor(const std::string& channelId) {
  // Collection, channel id and user must be the same here as in SaveChannelCursor, or a saved
  // cursor isn't found.
  return _client->ReadStorageObjects({{CursorCollection, channelId, _session.userId, ""}});
}
Observable<Unit> ChatNakama::SaveChannelCursor(const std::string& channelId, const std::string& cursorJson) {
  return _client->WriteStorageObjects({{CursorCollection, channelId, _session.userId, cursorJson}});
}

// ---------------------------------------------------------------- The current one

NakamaController::NakamaController(std::function<void()> onSocketClosed) : _onSocketClosed(std::move(onSocketClosed)) {}

// Nothing happens until somebody subscribes. Callers whose authentication is dropped for newer
// parameters stay on the same subject and get the newer outcome. A failed authentication is told
// to those waiting, and doesn't itself publish a transport.
Observable<Unit> NakamaController::SetParameters(
    const std::optional<ChatNakama::AuthenticationParameters>& parameters) {
  return Create<Unit>([this, parameters](const Observer<Unit>& observer, Lifetime& lifetime) {
    // This has to come first: without parameters, Publish below signals within this very call, and
    // a later subscriber would miss it.
    _next | Subscribe(lifetime, observer);
    if (!parameters) {
      // Drops an authentication still on its way, which could otherwise put a transport in place
      // after it was asked to be none.
      _authentication.Clear();
      return Publish(nullptr);
    }
    // One that is still connecting would take the next one along when it gives up.
    if (Current() && !_isConnected.Value()) Current()->Dispose();
    // It goes on when nobody listens any more: only newer parameters drop it.
    _authentication.Set(
        ChatNakama::InitializeNakama(*parameters) |
        Subscribe(
            [this](const std::shared_ptr<Realtime::Client>& client, const Realtime::Session& session) {
              Publish(Make<ChatNakama>(client, session, _onSocketClosed));
            },
            [this](const std::exception_ptr& error) { std::exchange(_next, Subject<Unit>()).Fail(error); }));
  });
}

void NakamaController::Publish(Ptr<ChatNakama> transport) {
  const Subject<Unit> waiting = std::exchange(_next, Subject<Unit>());  // not for what this brings about
  const Ptr<ChatNakama> previous = _current;                            // until everybody has let go of it
  // The flag lets go of the old transport before that is disposed, so its end can't change
  // _isConnected for the new one.
  _connectedFlag.Clear();
  if (!transport) _isConnected.SetValue(false);
  // Set before _current: whoever reacts to the new user at once still finds the previous transport
  // in Current(). Without a transport the last user is kept, until ForgetCurrentUser.
  if (transport) _currentUser.SetValue(transport->CurrentUserFromSession());
  _current = transport;
  if (previous) previous->Dispose();
  if (transport) {
    _connectedFlag.Set(transport->SocketIsConnected() |
                       Subscribe([this](bool isConnected) { _isConnected.SetValue(isConnected); }));
  }
  // Told last, so those who waited find the new transport, or none, already in Current().
  waiting.Next();
  waiting.Complete();
}

}  // namespace Murmurat
