#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "game/chat/realtime/RealtimeClient.h"
#include "game/chat/store/Messages.h"
#include "game/chat/store/Rows.h"

namespace Murmurat {

// "[Chat]", with which every log line of the chat begins.
const std::string& LogPrefix();

// One session with the realtime server and its socket, which connects at once. A socket that has closed stays closed:
// whoever is told makes a new one of these.
class ChatNakama {
 public:
  struct AuthenticationParameters {
    bool Ssl = false;
    std::string Host;
    int Port = 0;
    std::string ServerKey;
    std::string Token;  // the player's access token
  };
  using ClientAndSession = std::pair<std::shared_ptr<Realtime::Client>, Realtime::Session>;
  using PresenceByUsername = ReadOnlyDictionary<std::string, Realtime::UserPresence>;

  static Observable<ClientAndSession> InitializeNakama(const AuthenticationParameters& parameters);

  ChatNakama(std::shared_ptr<Realtime::Client> client, Realtime::Session session,
             std::function<void()> doOnSocketClosed = {});
  ~ChatNakama() { Dispose(); }
  void Dispose();  // whoever still holds it hears nothing more
  ChatNakama(const ChatNakama&) = delete;
  ChatNakama& operator=(const ChatNakama&) = delete;

  const ReadOnlyProperty<bool>& SocketIsConnected() const { return _socketIsConnected; }
  const ReadOnlyDictionary<std::string, PresenceByUsername>& PresencePerChannels() const {
    return _presencePerChannels;
  }
  // What the socket has brought, oldest first.
  const ReadOnlyCollection<Ptr<Message>>& LiveMessages() const { return _liveMessages; }
  const ReadOnlyCollection<Realtime::Notification>& ApiNotifications() const { return _apiNotifications; }
  void RemoveRealtimeMessages(std::size_t count);  // that many of the oldest
  DatabaseData::NakamaUser CurrentUserFromSession() const { return {_session.userId, _session.username}; }

  // Once it is connected: an attempt on its way is waited for, a closed socket is connected again.
  Observable<Unit> Socket();
  Subscription CloseSocket();

  Observable<Realtime::ChannelMessageList> ListMessages(const std::string& channelId, const std::string& cursor,
                                                        bool inChronologicalOrder, int limit);
  Observable<Realtime::NotificationList> ListNotifications(const std::string& cursor);
  Observable<std::vector<Realtime::Friend>> ListFriends();
  Observable<Unit> AddFriend(const std::string& username);
  Observable<Unit> BlockFriend(const std::string& username);
  Observable<Unit> DeleteFriend(const std::string& username);

  Observable<Unit> WriteMessage(const std::string& channelId, const std::string& message);
  Observable<Realtime::Channel> OpenDirectMessageChat(const std::string& nakamaId);
  Observable<Realtime::Channel> OpenAllianceChat(const std::string& allianceId);
  Observable<Unit> CloseChat(const std::string& channelId);
  static bool IsThisChannelDirectMessageWithUser(const std::string& channelId, const std::string& nakamaUserId);

  // How far a channel was read, kept on the server as JSON; none when it has none.
  Observable<std::vector<Realtime::StorageObject>> LoadChannelCursor(const std::string& channelId);
  Observable<Unit> SaveChannelCursor(const std::string& channelId, const std::string& cursorJson);

 private:
  void InitSocket();
  Observable<Unit> ConnectSocket();
  void OnReceiveNotification(const Realtime::Notification& notification);
  void OnChannelPresence(const Realtime::ChannelPresence& event);

  std::shared_ptr<Realtime::Client> _client;
  std::function<void()> _doOnSocketClosed;
  Collection<Ptr<Message>> _liveMessages;
  Dictionary<std::string, PresenceByUsername> _presencePerChannels;
  std::map<std::string, Dictionary<std::string, Realtime::UserPresence>> _presences;  // the owners of those
  Realtime::Session _session;
  Property<bool> _socketIsConnected{false};
  Collection<Realtime::Notification> _apiNotifications;
  Lifetime _lifetime;
};

// Holds the current one, and makes a new one whenever it is given parameters.
class NakamaController {
 public:
  // `onSocketClosed` is told when the socket of the current one has closed.
  explicit NakamaController(std::function<void()> onSocketClosed);

  // None: no transport from now on. Completes when the next one, or none, has taken the place of the current one; fails
  // when the server can't be reached or refuses. Newer parameters drop an authentication that is still on its way.
  Observable<Unit> SetParameters(const std::optional<ChatNakama::AuthenticationParameters>& parameters);

  const Ptr<ChatNakama>& Current() const { return _current; }  // none while there is none
  const ReadOnlyProperty<bool>& IsNakamaConnected() const { return _isConnected; }
  // Of the latest session, also when that has gone; none before the first.
  const ReadOnlyProperty<std::optional<DatabaseData::NakamaUser>>& CurrentUser() const { return _currentUser; }
  void ForgetCurrentUser() { _currentUser.SetValue(std::nullopt); }

 private:
  void Publish(Ptr<ChatNakama> transport);

  std::function<void()> _onSocketClosed;
  Ptr<ChatNakama> _current;
  Property<bool> _isConnected{false};
  Property<std::optional<DatabaseData::NakamaUser>> _currentUser;
  Subject<Unit> _next;  // whether a transport has taken the place of the current one, for all who wait for that
  LifetimeSlot _authentication;
  LifetimeSlot _connectedFlag;
};

}  // namespace Murmurat
