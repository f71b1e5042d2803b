#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/chat/library/Controllers.h"
#include "game/chat/realtime/ChatNakama.h"
#include "game/chat/store/ChatDatabase.h"
#include "game/chat/store/Conversations.h"
#include "game/chat/text/Mentions.h"
#include "game/chat/text/ProfanityFilter.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/utils/CustomException.h"

namespace Murmurat {

class ChatNotInitializedException : public CustomException {
 public:
  explicit ChatNotInitializedException(std::source_location madeAt = std::source_location::current());
};

// The chat as the game sees it. It is ready while its database is open and its socket connected; what is asked for
// before waits for that, unless it says otherwise. Everything is observed on the main thread.
class Chat {
 public:
  static constexpr int LoadingMessageCount = 100;
  static constexpr double TimeInSecondsBetweenProfileUpdates = 5;
  static constexpr const char* SystemMessageChannelId = "system_messages";

  // Asks the game who these users are; without names, only for its characters.
  using ProfilesRoute =
      std::function<Observable<ChatProfiles>(const std::vector<std::string>& usernames, bool withAlliance)>;
  using FriendState = DatabaseData::Friends::State;

  Chat(ProfilesRoute loadProfilesFromUsernamesRoute, const ProfanityFilter& profanityFilter);
  Chat(const Chat&) = delete;
  Chat& operator=(const Chat&) = delete;
  void Dispose();

  // ---------------------------------------------------------------- Connection

  Observable<Unit> InitDatabase(const std::string& identifier);
  Observable<Unit> InitNakama(const ChatNakama::AuthenticationParameters& parameters);
  Observable<Unit> CheckDatabaseIntegrity();  // a file that has failed is deleted: the server has it all
  Observable<Unit> OnSQLiteException() const { return _database.OnError(); }
  Observable<Unit> Reset();  // at a logout: nothing of this player stays
  Observable<Unit> ClearNakama();
  const ReadOnlyProperty<bool>& IsConnected() const { return _isConnected; }
  // Fails at once without a socket; waits for the database.
  Observable<Unit> TryConnectionOrThrowException() const;

  // `next` is called once, when the chat is ready. A logout ends it.
  template <class F>
  auto WhenReady(F next) const {
    return _isConnected | WhereTrue() | First() | FlatMap([next] { return next(); }) | TakeUntil(_forgotten);
  }
  // Again each time that it becomes ready; what runs is ended when it is ready no more.
  template <class F>
  auto WhileReady(F next) const {
    using T = Engine::Rx::ElementOf<decltype(next())>;
    return _isConnected | SwitchMap([next](bool isReady) { return isReady ? Observable<T>(next()) : Never<T>(); });
  }

  // ---------------------------------------------------------------- Players

  std::optional<CVUser> Me() const;  // at first only his user name is known, before the first session nothing
  Observable<std::vector<CVUser>> ObserveUsers() const;
  Observable<std::vector<CVUser>> ObserveAllianceUsers() const;
  Observable<std::optional<CVUser>> ObservablePlayer() const;
  Observable<std::vector<CVUser>> SearchUser(const std::string& username);
  Observable<Unit> FillIncompleteUsers();
  Observable<Unit> UpdateProfiles();
  Observable<Unit> UpdateCVProfilesIfNeeded();
  Observable<Unit> UpdateCVProfiles();
  Observable<ChatProfiles> LoadProfilesFromUsernames(const std::vector<std::string>& usernames, bool withAlliance,
                                                     bool triggerRefresh);

  Observable<std::vector<CVCharacter>> ObserveCharacters() const;

  Observable<Unit> RefreshFriends();
  Observable<std::vector<FriendView>> ObserveFriends(FriendState state) const;
  // These fail with a ChatNotInitializedException when there is no connection.
  Observable<Unit> AddFriend(const std::string& username);
  Observable<Unit> BlockFriend(const std::string& username);
  Observable<Unit> DeleteFriend(const std::string& username);

  // ---------------------------------------------------------------- The alliance's wall

  Observable<std::optional<Room>> ObserveAllianceRoom() const;
  Observable<Unit> JoinAllianceRoom(std::int64_t id, const std::string& name, const std::string& acronym);
  Observable<Unit> LeaveAllianceRoom();
  static bool AllianceChatIsReadOnly(const Realtime::Channel& channel) { return !channel.self.persistence; }
  Observable<int> ObservePresenceCountForChannel(const std::string& channelId) const;

  // ---------------------------------------------------------------- Conversations

  LoadedConversations& Conversations() { return _conversations; }
  const LoadedConversations& Conversations() const { return _conversations; }
  // Fails with a ChatNotInitializedException when there is no connection. The message comes back as a live one.
  Observable<Unit> WriteMessage(const Ptr<BaseConversation>& conversation, const std::string& message);

  Observable<Ptr<BaseConversation>> LoadAllianceConversation(const std::string& allianceId);
  Observable<Ptr<BaseConversation>> LoadCharacterConversation(const CVCharacter& character);
  Observable<Ptr<BaseConversation>> CreateConversationFromCharacter(const CVCharacter& character);
  using Instantiate = Ptr<BaseConversation> (Chat::*)(const DatabaseData::ReadCursor&,
                                                      const DatabaseData::StoredEnd&) const;
  Observable<Ptr<BaseConversation>> LoadConversation(const std::string& channelId, Instantiate instantiate);
  Ptr<BaseConversation> InstantiateDirectConversation(const DatabaseData::ReadCursor& readCursor,
                                                      const DatabaseData::StoredEnd& storedEnd) const;
  Ptr<BaseConversation> InstantiateAllianceConversation(const DatabaseData::ReadCursor& readCursor,
                                                        const DatabaseData::StoredEnd& storedEnd) const;
  // Gets the times of the messages that mention the player.
  using Mentions = std::shared_ptr<std::vector<DateTime>>;
  Observable<Unit> DownloadAllMessagesFromCursor(const std::string& channelId, const std::string& cursor,
                                                 const Mentions& mentions);
  Observable<Unit> DownloadAllSystemNotificationsFromCursor(const std::string& cursor);
  Observable<std::string> OpenDirectMessageChat(const std::string& nakamaId);
  Observable<Realtime::Channel> OpenAllianceChat(const std::string& allianceId);  // nothing: he isn't in it any more
  Observable<Unit> CloseChat(const std::string& channelId);
  Observable<std::optional<DatabaseData::ChannelCursor>> LoadChannelCursor(const std::string& channelId);
  Observable<Unit> SaveChannelCursor(const DatabaseData::ChannelCursor& cursor);

  // ---------------------------------------------------------------- Texts

  void AddMentionGroup(const Ptr<MentionGroup>& group) { _mentionManager.AddGroup(group); }
  void RemoveMentionGroup(const Ptr<MentionGroup>& group) { _mentionManager.RemoveGroup(group); }
  std::vector<ChatMention> FindMentions(std::string_view text) const {
    return _mentionManager.FindMentions(text, false);
  }
  // For labels that read tags: see ChatMessageFormatter.
  std::string FormatMessageTextWithRichText(std::string_view text, bool mention) const;
  std::string FormatMessageTextDisablingRichText(std::string_view text, bool mention, bool profanityFilter) const;

 private:
  friend class FriendsController;
  friend class RoomsController;
  friend class CharactersController;

  const Ptr<SQLHerald::Database>& Database() const { return _database.Current(); }
  const Ptr<ChatNakama>& Nakama() const { return _nakama.Current(); }
  BaseConversation::GetMe GetMe() const;

  // While the chat is ready:
  void StartLongLivedStreams();
  void PopulateConversations();
  void DistributeLiveMessages();
  void ForgetOldLiveMessages();
  void FollowFriendships();

  void Deliver(const Ptr<Message>& message, BaseConversation& conversation) const;
  void SaveReadCursors() const;
  void UpdateCurrentUserAndRefreshTime(const ChatProfiles& profiles);
  template <class Read>
  auto ReadAtEachReload(Read read) const {
    return WhileReady([this, read] {
      return _reloadProfiles | StartWith(Unit()) | SwitchMap([database = Database(), read] { return read(database); });
    });
  }

  LoadedConversations _conversations;
  MentionManager _mentionManager;
  Subject<Unit> _reloadProfiles;
  Subject<Unit> _forgotten;
  std::optional<CVUser> _me;
  std::optional<DateTime> _cvProfilesRefreshed;
  ProfilesRoute _loadProfilesFromUsernamesRoute;
  const ProfanityFilter& _profanityFilter;
  CharactersController _characters;
  FriendsController _friends;
  RoomsController _rooms;
  DatabaseController _database;
  NakamaController _nakama;
  ReadOnlyProperty<bool> _isConnected;
  Lifetime _disposables;
};

namespace IMessageExtensions {
bool IsFromMe(const IMessage& message, const Chat& chat);
}

}  // namespace Murmurat
