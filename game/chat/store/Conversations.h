#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "game/chat/store/ChatDatabase.h"
#include "game/chat/store/History.h"
#include "game/chat/store/Messages.h"
#include "game/chat/store/Rows.h"

namespace Murmurat {

enum class ConversationType { Direct = 0, Character = 1, Alliance = 2 };
ENUM_NAMES(ConversationType, Direct, Character, Alliance)

// How far a conversation has been loaded and read. Its clock is the server's.
class Cursor {
 public:
  Cursor(const DatabaseData::ReadCursor& cursor, const std::optional<DateTime>& lastStoredDate);

  const std::optional<MessagePosition>& OldestLoadedMessageCursor() const { return _oldestLoaded; }
  const std::optional<MessagePosition>& LatestLoadedMessageCursor() const { return _latestLoaded; }
  const MessagePosition& LiveTimeCursor() const { return _liveTime; }  // newer messages come live
  // The creation time of the newest message that the player has read; the earliest of all when he has read none.
  const ReadOnlyProperty<DateTime>& LastReadMessageCursor() const { return _lastRead; }
  const ReadOnlyProperty<bool>& HasReachedLive() const { return _hasReachedLive; }

  void UpdateOldestLoadedMessageCursor(std::optional<MessagePosition> cursor) { _oldestLoaded = std::move(cursor); }
  void UpdateLatestLoadedMessageCursor(std::optional<MessagePosition> cursor) { _latestLoaded = std::move(cursor); }
  void SetHasReachedLive(bool hasReachedLive) { _hasReachedLive.SetValue(hasReachedLive); }
  void UpdateLastReadCursor(const std::optional<DateTime>& lastRead);  // it only moves forward
  void CatchUpToNow(const std::optional<DateTime>& newestMessage);

 private:
  std::optional<MessagePosition> _oldestLoaded;
  std::optional<MessagePosition> _latestLoaded;
  MessagePosition _liveTime;
  Property<DateTime> _lastRead;
  Property<bool> _hasReachedLive;
};

// One channel as the player sees it: its history, loaded in pages around what he has read last, then what comes live.
// What it answers are streams that do their work when they are subscribed to. A failure of the database is a page that
// never comes.
class BaseConversation : public std::enable_shared_from_this<BaseConversation> {
 public:
  static constexpr int PageSize = 100;

  // The player's user name in the chat, as far as it is known by now.
  using GetMe = std::function<CVUser()>;

  BaseConversation(GetMe me, const Ptr<SQLHerald::Database>& database, const DatabaseData::ReadCursor& cursor,
                   const DatabaseData::StoredEnd& storedEnd);
  virtual ~BaseConversation() = default;

  virtual ConversationType Type() const = 0;
  const std::string& ChannelId() const { return _channelId; }
  Murmurat::Cursor& Cursor() { return _cursor; }
  const Murmurat::Cursor& Cursor() const { return _cursor; }

  // What is loaded, one by one, then each that comes. Once the history has reached the live messages it begins again,
  // with those too: a message may come several times, and the newest of equal ones counts.
  Observable<Ptr<IMessage>> Messages() const;
  const ReadOnlyCollection<Ptr<IMessage>>& History() const { return _history; }
  const ReadOnlyCollection<Ptr<IMessage>>& LiveMessages() const { return _liveMessages; }
  virtual Observable<Ptr<IMessage>> LiveMessagesToDisplay() const;
  Observable<Ptr<IMessage>> Arrivals() const;  // of live messages that are shown, from now on
  Observable<Unit> OnMessagesCleared() const { return _history.ObserveReset(); }
  Observable<Unit> OnCaughtUpToNow() const { return _caughtUpToNow; }
  Observable<bool> CatchUpToNowAvailable() const;

  const ReadOnlyProperty<int>& UnreadMessageCount() const { return _unreadMessageCount; }
  const ReadOnlyProperty<int>& UnreadImportantMessageCount() const { return _unreadImportantMessageCount; }
  const ReadOnlyProperty<int>& UnreadPlayerMentionCount() const { return _unreadPlayerMentionCount; }
  // None when the conversation has no messages.
  std::optional<DateTime> GetLastMessageDate() const;

  // The player may not write here.
  const ReadOnlyProperty<bool>& IsReadOnly() const { return _isReadOnly; }
  void SetIsReadOnly(bool isReadOnly) { _isReadOnly.SetValue(isReadOnly); }

  Observable<Unit> LoadMessagesFromCursor();  // the first load
  Observable<bool> LoadOlderMessages();       // whether there are more
  Observable<bool> LoadLaterMessages();
  Observable<Unit> CatchUpToNow();  // unless it has
  Observable<Unit> ForceCatchUpToNow();
  Observable<Unit> SaveReadCursor();
  std::optional<DatabaseData::ReadCursor> ReadCursor() const;  // to be saved; none while he has read nothing
  Observable<Unit> UpdateUnreadCounts();

  bool AddLiveMessage(const Ptr<IMessage>& message);  // false when the conversation has it already
  void AddUnreadPlayerMention(const DateTime& playerMention);
  void InitUnreadPlayerMentions(const std::vector<DateTime>& playerMentions);

  void Dispose() { _lifetime.End(); }

 protected:
  using UnreadCounts = DatabaseData::UnreadCount;
  virtual Observable<DatabaseData::HistoryPage> LoadLaterMessageFromDatabase() const = 0;
  virtual Observable<DatabaseData::HistoryPage> LoadOlderMessageFromDatabase() const = 0;
  virtual Observable<UnreadCounts> ReadUnreadCounts(const std::optional<std::string>& cursor) const = 0;

  virtual bool IsShown(const IMessage&) const { return true; }
  CVUser Me() const { return _me(); }
  const Ptr<SQLHerald::Database>& Database() const { return _database; }

 private:
  // In order of time and id, each once.
  class MessageList : public Collection<Ptr<IMessage>> {
   public:
    bool AddOrReplace(const Ptr<IMessage>& message);  // whether it is new
    void Forget();

   private:
    std::unordered_set<std::string> _ids;
  };

  Ptr<BaseConversation> Self() { return shared_from_this(); }
  Observable<bool> AddPage(const Observable<DatabaseData::HistoryPage>& page, bool isOlder);
  bool IsUnread(const IMessage& message, const std::string& me) const;
  void CountLiveMessages();
  void ShowCounts();
  void TrimMentions();

  GetMe _me;
  Ptr<SQLHerald::Database> _database;
  std::string _channelId;
  Murmurat::Cursor _cursor;
  DatabaseData::StoredEnd _storedEnd;
  MessageList _history;
  MessageList _liveMessages;
  int _catchUps = 0;  // a page that was asked for before one belongs to a list that has gone
  UnreadCounts _unreadHistory;
  UnreadCounts _unreadLive;
  Property<int> _unreadMessageCount;
  Property<int> _unreadImportantMessageCount;
  std::vector<DateTime> _unreadPlayerMentionDates;
  Property<int> _unreadPlayerMentionCount;
  Property<bool> _isReadOnly;
  Subject<Unit> _caughtUpToNow;
  Lifetime _lifetime;
};

class ConversationWithRealPeople : public BaseConversation {
 public:
  using BaseConversation::BaseConversation;

 protected:
  virtual DatabaseData::Messages::Filter Filter() const { return {}; }
  Observable<DatabaseData::HistoryPage> LoadLaterMessageFromDatabase() const override;
  Observable<DatabaseData::HistoryPage> LoadOlderMessageFromDatabase() const override;
  Observable<UnreadCounts> ReadUnreadCounts(const std::optional<std::string>& cursor) const override;
};

class DirectConversation : public ConversationWithRealPeople {
 public:
  using ConversationWithRealPeople::ConversationWithRealPeople;
  ConversationType Type() const override { return ConversationType::Direct; }
};

class AllianceConversation : public ConversationWithRealPeople {
 public:
  using Selector = DatabaseData::Messages::Selector;

  using ConversationWithRealPeople::ConversationWithRealPeople;
  ConversationType Type() const override { return ConversationType::Alliance; }

  const ReadOnlyProperty<Selector>& MessageSelector() const { return _messageSelector; }
  // Loads the conversation anew, up to now, unless nothing changes.
  Subscription SetMessageSelector(Selector selector);
  Observable<Ptr<IMessage>> LiveMessagesToDisplay() const override;

 protected:
  DatabaseData::Messages::Filter Filter() const override;
  bool IsShown(const IMessage& message) const override;

 private:
  Property<Selector> _messageSelector;
};

class CharacterConversation : public BaseConversation {
 public:
  CharacterConversation(GetMe me, const Ptr<SQLHerald::Database>& database, const DatabaseData::ReadCursor& cursor,
                        const DatabaseData::StoredEnd& storedEnd, CVCharacter character)
      : BaseConversation(std::move(me), database, cursor, storedEnd), _character(std::move(character)) {}
  ConversationType Type() const override { return ConversationType::Character; }
  const CVCharacter& Character() const { return _character; }

 protected:
  Observable<DatabaseData::HistoryPage> LoadLaterMessageFromDatabase() const override;
  Observable<DatabaseData::HistoryPage> LoadOlderMessageFromDatabase() const override;
  Observable<UnreadCounts> ReadUnreadCounts(const std::optional<std::string>& cursor) const override;

 private:
  CVCharacter _character;
};

// Those that are loaded by now, by their channels.
class LoadedConversations {
 public:
  using Conversation = Ptr<BaseConversation>;

  const ReadOnlyDictionary<std::string, Conversation>& Conversations() const { return _conversations; }

  void Add(const Conversation& conversation);
  void Remove(const Conversation& conversation);
  void Clear();

  // Once: now, or when it has been loaded.
  Observable<Conversation> GetConversation(const std::string& channelId) const;
  Observable<Conversation> GetConversation(const FriendView& friendView) const;
  Observable<Conversation> GetConversation(const CVCharacter& character) const;
  // Now, or none.
  Conversation Find(const std::string& channelId) const;
  Conversation Find(const FriendView& friendView) const;
  bool Contains(const FriendView& friendView) const { return static_cast<bool>(Find(friendView)); }
  bool Contains(const Room& room) const { return static_cast<bool>(Find(room.ChannelId())); }
  bool Contains(const CVCharacter& character) const;

  std::vector<Conversation> GetConversationsNotInFriendList(const std::vector<FriendView>& friends) const;
  std::vector<Conversation> GetUnusedAllianceConversations(const std::string& channelId) const;
  // Whenever their number changes.
  Observable<std::vector<Conversation>> ObserveAllConversations() const;

  static bool IsDirectChannelWith(const std::string& channelId, const std::string& nakamaUserId);

 private:
  Observable<Conversation> FirstThat(std::function<bool(const std::string& channelId)> fits) const;

  Dictionary<std::string, Conversation> _conversations;
};

}  // namespace Murmurat
