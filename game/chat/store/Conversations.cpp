/*
 * Builds what a chat shows from two sorted lists: history read from the database in pages, and
 * messages that arrive live. Loading starts at the last read date and goes both ways; live
 * messages join only once the later pages have reached the live end. Catching up skips that: it
 * empties the history, moves the cursors to the live end and loads one older page. The last read
 * date drives the unread counts and mentions, and database answers asked for before a catch-up are
 * dropped. Loaded conversations are kept by channel ID, and callers can wait for one that isn't
 * there yet.
 */
#include "game/chat/store/Conversations.h"

#include <algorithm>
#include <cctype>

#include "game/chat/store/ChatDatabase.h"
#include "game/foundation/reactive/Collections.h"
#include "game/foundation/reactive/Operators.h"

namespace Murmurat {

using DatabaseData::HistoryPage;
using DatabaseData::StoredEnd;
using SQLHerald::ToSqlString;

namespace {

// Stands for "no date". As the least date it loses to a real one in std::max and in the
// comparisons below, so no separate check is needed there.
const DateTime Nothing = DateTime::Min().WithKind(DateKind::Utc);

// A missing date and one that can't be parsed both give nullopt. The result is in UTC, like
// Nothing, so that the two can be compared.
std::optional<DateTime> ReadDate(const DatabaseData::ReadCursor& cursor) {
  const auto date = cursor.LastReadDate ? SQLHerald::ToDateTimeFromSql(*cursor.LastReadDate) : std::nullopt;
  return date ? std::optional(date->ToUtc()) : std::nullopt;
}

// Each that is there, each that comes, and each that takes the place of an older version.
Observable<Ptr<IMessage>> Items(const ReadOnlyCollection<Ptr<IMessage>>& list) {
  return Merge(ObserveAddStartingWithCurrentItems(list) | Map([](const auto& added) { return added.value; }),
               list.ObserveReplace() | Map([](const auto& replaced) { return replaced.newValue; }));
}

// "#42" is mentioned as "@42".
std::string WithoutNumberSigns(std::string_view username) {
  // A name of nothing but number signs gives start = size and end = 0 (npos + 1 wraps around),
  // hence the check of end > start: "##" becomes empty, while "#42#" has start 1 and end 3 and
  // becomes "42".
  const std::size_t start = std::min(username.find_first_not_of('#'), username.size());
  const std::size_t end = username.find_last_not_of('#') + 1;
  return std::string(username.substr(start, end > start ? end - start : 0));
}

// Whole, as the database finds it: "@421" doesn't speak of 42.
bool HasMentionOf(std::string_view text, std::string_view name) {
  // A blank name would leave little more than "@" to search for, which would match text that
  // mentions nobody.
  if (IsBlank(name)) return false;
  const std::string wanted = Engine::ToLower("@" + std::string(name));
  const std::string searched = Engine::ToLower(text);
  // A hit that runs on into a longer name doesn't end the search. In "@421 and @42!" the hit at 0
  // is followed by '1' and refused, the one at 9 is followed by '!' and counts. Case doesn't
  // matter, as both sides are in lower case.
  for (std::size_t at = searched.find(wanted); at != searched.npos; at = searched.find(wanted, at + 1)) {
    const std::size_t end = at + wanted.size();
    // The cast is needed because isalnum is undefined for negative values, which a plain char can
    // have for bytes beyond ASCII.
    if (end == searched.size() || !std::isalnum(static_cast<unsigned char>(searched[end]))) return true;
  }
  return false;
}

}  // namespace

// ---------------------------------------------------------------- Cursor

// The device's idea of the server's clock may be behind what the server has dated already.
Cursor::Cursor(const DatabaseData::ReadCursor& cursor, const std::optional<DateTime>& lastStoredDate)
    : _liveTime(MessagePosition::AfterAllOf(ToSqlString(std::max(Now(), lastStoredDate.value_or(Nothing))))),
      _lastRead(ReadDate(cursor).value_or(Nothing)) {
  // With a read date, both ends of the loaded range start right behind the messages of that date:
  // older pages go back from there, later pages go on from there. Without one, they keep their
  // initial values.
  if (_lastRead.Value() != Nothing) {
    _oldestLoaded = _latestLoaded = MessagePosition::AfterAllOf(*cursor.LastReadDate);
  }
}

// The date only moves forward; an equal, older or missing one is ignored. A change makes the
// conversation recount its live messages and trim its mentions.
void Cursor::UpdateLastReadCursor(const std::optional<DateTime>& lastRead) {
  if (lastRead && *lastRead > _lastRead.Value()) _lastRead.SetValue(*lastRead);
}

// Both ends of the loaded range go to the live end, so the next older page holds the newest stored
// messages. The newest message's date is considered too, since it may be ahead of the device's
// clock and would otherwise stay unread. Reaching the live end is told last, when the cursors
// already fit.
void Cursor::CatchUpToNow(const std::optional<DateTime>& newestMessage) {
  _oldestLoaded = _latestLoaded = _liveTime;
  UpdateLastReadCursor(std::max(Now(), newestMessage.value_or(Nothing)));
  _hasReachedLive.SetValue(true);
}

// ---------------------------------------------------------------- BaseConversation

bool BaseConversation::MessageList::AddOrReplace(const Ptr<IMessage>& message) {
  // Keeps the list in the order of IsBefore and free of duplicate IDs. Returns true for a new
  // message and false for one that replaced an older version.
  const auto& items = All();
  if (!_ids.insert(message->ID()).second) {
    // The ID is known here, so an item for which SameAs holds is expected in the list. The new
    // version takes its place without being sorted again.
    const auto same =
        std::find_if(items.begin(), items.end(), [&](const Ptr<IMessage>& item) { return item->SameAs(*message); });
    Set(static_cast<std::size_t>(same - items.begin()), message);
    return false;
  }
  // upper_bound puts a message behind those of equal rank, so these stay in the order in which
  // they came.
  const auto place = std::upper_bound(items.begin(), items.end(), message,
                                      [](const auto& a, const auto& b) { return IsBefore(*a, *b); });
  Insert(static_cast<std::size_t>(place - items.begin()), message);
  return true;
}

// The IDs have to go together with the items: one left behind would make a message that is loaded
// again pass for a replacement of an item that is no longer there.
void BaseConversation::MessageList::Forget() {
  _ids.clear();
  Clear();
}

// The last stored date goes to the cursor, which fixes the live end with it. From then on a change
// of the last read date updates both the live unread count and the mentions.
BaseConversation::BaseConversation(GetMe me, const Ptr<SQLHerald::Database>& database,
                                   const DatabaseData::ReadCursor& cursor, const StoredEnd& storedEnd)
    : _me(std::move(me)),
      _database(database),
      _channelId(cursor.ChannelId),
      _cursor(cursor, storedEnd.lastDate),
      _storedEnd(storedEnd) {
  _cursor.LastReadMessageCursor() | Subscribe(_lifetime, [this] {
    CountLiveMessages();
    TrimMentions();
  });
}

// Each change of HasReachedLive starts the inner stream again, so the history is told once more
// from its first item, then with the live messages beside it. Subscribers must expect messages
// they have seen before.
Observable<Ptr<IMessage>> BaseConversation::Messages() const {
  return _cursor.HasReachedLive() | SwitchMap([self = shared_from_this()](bool hasReachedLive) {
           const auto history = Items(self->_history);
           return hasReachedLive ? Merge(history, self->LiveMessagesToDisplay()) : history;
         });
}

Observable<Ptr<IMessage>> BaseConversation::LiveMessagesToDisplay() const { return Items(_liveMessages); }

// Only messages that are new while the player is at the live end and that the conversation shows.
// Unlike Messages(), it leaves out those already in the list and replaced versions.
Observable<Ptr<IMessage>> BaseConversation::Arrivals() const {
  return _liveMessages.ObserveAdd() | Map([](const auto& added) { return added.value; }) |
         Where([self = shared_from_this()](const Ptr<IMessage>& message) {
           return self->_cursor.HasReachedLive().Value() && self->IsShown(*message);
         });
}

Observable<bool> BaseConversation::CatchUpToNowAvailable() const { return _cursor.HasReachedLive() | Not(); }

// The live list is sorted, so its last item is the newest. Without live messages, the date of the
// stored end is used.
std::optional<DateTime> BaseConversation::GetLastMessageDate() const {
  return _liveMessages.Empty() ? _storedEnd.lastDate : std::optional(_liveMessages.All().back()->CreateTime());
}

// ---------------------------------------------------------------- Loading

Observable<Unit> BaseConversation::LoadMessagesFromCursor() {
  // Older page, later page and unread counts are asked for side by side; Last reduces their
  // answers to one signal after all three have finished.
  return Merge(LoadOlderMessages() | Map([] { return Unit(); }), LoadLaterMessages() | Map([] { return Unit(); }),
               UpdateUnreadCounts()) |
         Engine::Last();
}

// Deferred, so that the cursor is read on subscription and not when the stream is made. The value
// says whether there is more to load.
Observable<bool> BaseConversation::LoadOlderMessages() {
  return Defer([self = Self()] { return self->AddPage(self->LoadOlderMessageFromDatabase(), true); });
}
Observable<bool> BaseConversation::LoadLaterMessages() {
  return Defer([self = Self()] { return self->AddPage(self->LoadLaterMessageFromDatabase(), false); });
}

// Remembers the number of catch-ups when the page is asked for. If one has happened before the
// page arrives, the page belongs to a range that was given up: it is dropped, and the stream ends
// without a value.
Observable<bool> BaseConversation::AddPage(const Observable<HistoryPage>& page, bool isOlder) {
  return page | Where([self = Self(), catchUps = _catchUps] { return self->_catchUps == catchUps; }) |
         Map([self = Self(), isOlder](const HistoryPage& loaded) {
           if (isOlder) {
             self->_cursor.UpdateOldestLoadedMessageCursor(loaded.newCursor);
           } else {
             self->_cursor.UpdateLatestLoadedMessageCursor(loaded.newCursor);
           }
           for (const Ptr<IMessage>& message : loaded.messages) self->_history.AddOrReplace(message);
           // Comes after the messages have been added, because it can switch Messages() over to
           // the live ones, and the history should be complete by then. The end of the older pages
           // is the beginning of the chat and says nothing about the live end.
           if (!isOlder) self->_cursor.SetHasReachedLive(loaded.hasReachedEnd);
           return !loaded.hasReachedEnd;
         });
}

// Answers at once when the live end has been reached already, and leaves the history as it is.
Observable<Unit> BaseConversation::CatchUpToNow() {
  return Defer(
      [self = Self()] { return self->_cursor.HasReachedLive().Value() ? Just(Unit()) : self->ForceCatchUpToNow(); });
}

// Catches up even at the live end, which a change of the message selector needs.
Observable<Unit> BaseConversation::ForceCatchUpToNow() {
  return Defer([self = Self()] {
    // Makes pages and unread counts that are still on their way outdated. The load below is
    // deferred and takes the new number, so its own page is accepted.
    ++self->_catchUps;
    self->_history.Forget();  // first: whoever shows the messages is told them anew when they reach the live ones
    self->_cursor.CatchUpToNow(self->GetLastMessageDate());
    self->_unreadHistory = {};
    self->ShowCounts();
    return self->LoadOlderMessages() | Map([self] {
             self->_caughtUpToNow.Next();
             return Unit();
           });
  });
}

// ---------------------------------------------------------------- What is read

Observable<Unit> BaseConversation::SaveReadCursor() {
  return Defer([self = Self()] {
    const DateTime lastRead = self->_cursor.LastReadMessageCursor().Value();
    if (lastRead == Nothing) return Just(Unit());
    return DatabaseData::ReadCursors::UpdateCursorAfterRead(self->_database, self->_channelId, lastRead) |
           FlatMap([self] { return self->UpdateUnreadCounts(); });
  });
}

std::optional<DatabaseData::ReadCursor> BaseConversation::ReadCursor() const {
  const DateTime lastRead = _cursor.LastReadMessageCursor().Value();
  if (lastRead == Nothing) return std::nullopt;
  return DatabaseData::ReadCursor{_channelId, ToSqlString(lastRead)};
}

// Counts that a catch-up has outdated are ignored, but the stream still gives its Unit, so whoever
// waits for it goes on.
Observable<Unit> BaseConversation::UpdateUnreadCounts() {
  return Defer([self = Self()] {
    const auto cursor = self->ReadCursor();
    return self->ReadUnreadCounts(cursor ? cursor->LastReadDate : std::nullopt) |
           Map([self, catchUps = self->_catchUps](const UnreadCounts& counts) {
             if (self->_catchUps != catchUps) return Unit();  // all of them have been read meanwhile
             self->_unreadHistory = counts;
             self->ShowCounts();
             return Unit();
           });
  });
}

// A message dated exactly at the last read date is read. The check for an empty name matters for
// system messages: their sender is blank too, and they would pass for the player's own while his
// name isn't known.
bool BaseConversation::IsUnread(const IMessage& message, const std::string& me) const {
  return message.CreateTime() > _cursor.LastReadMessageCursor().Value() &&
         (me.empty() || message.SenderUsername() != me);
}

void BaseConversation::CountLiveMessages() {
  _unreadLive = {};
  const std::string me = Me().Username;
  const auto& live = _liveMessages.All();
  // Goes from the newest back and stops at the first message that is read, as those before it are
  // no newer. Read until 10:05, with live messages of 10:01, 10:06 and the player's own of 10:09:
  // the last is skipped, 10:06 counts, 10:01 ends the loop, so all is 1.
  for (std::size_t i = live.size(); i-- > 0;) {
    if (live[i]->CreateTime() <= _cursor.LastReadMessageCursor().Value()) break;
    if (!IsUnread(*live[i], me)) continue;
    ++_unreadLive.all;
    if (live[i]->IsImportant()) ++_unreadLive.important;
  }
  ShowCounts();
}

// The database counts and the live counts are kept apart and added only here, so each can be
// renewed without the other.
void BaseConversation::ShowCounts() {
  _unreadMessageCount.SetValue(_unreadHistory.all + _unreadLive.all);
  _unreadImportantMessageCount.SetValue(_unreadHistory.important + _unreadLive.important);
}

// Returns true only for a message that is new to the live list. Those among the newest stored IDs
// are left to the history; otherwise they would be shown and counted twice.
bool BaseConversation::AddLiveMessage(const Ptr<IMessage>& message) {
  if (_storedEnd.newestIds.contains(message->ID())) return false;  // it came while the history was being downloaded
  if (!_liveMessages.AddOrReplace(message)) {
    // The new version may differ in what counts, such as being important, so adding one to the old
    // count wouldn't do.
    CountLiveMessages();
    return false;
  }
  const std::string me = Me().Username;
  if (IsUnread(*message, me)) {
    ++_unreadLive.all;
    if (message->IsImportant()) ++_unreadLive.important;
    // Only with nothing unread: moving the date to the player's own message would otherwise mark
    // earlier messages of others as read.
    ShowCounts();
  } else if (message->SenderUsername() == me && _unreadMessageCount.Value() == 0) {
    // Who leaves as soon as he has written would find his own message unread at the next start.
    _cursor.UpdateLastReadCursor(message->CreateTime());
    SaveReadCursor() | Subscribe();
  }
  return true;
}

// Inserts in order, since TrimMentions searches the dates by halves. One that is read already is
// removed again at once.
void BaseConversation::AddUnreadPlayerMention(const DateTime& playerMention) {
  auto& dates = _unreadPlayerMentionDates;
  dates.insert(std::upper_bound(dates.begin(), dates.end(), playerMention), playerMention);
  TrimMentions();
}

void BaseConversation::InitUnreadPlayerMentions(const std::vector<DateTime>& playerMentions) {
  _unreadPlayerMentionDates = playerMentions;
  std::sort(_unreadPlayerMentionDates.begin(), _unreadPlayerMentionDates.end());
  TrimMentions();
}

// Drops the dates up to and including the last read one. With 10:01, 10:05 and 10:09, read until
// 10:05, upper_bound points to 10:09 and the count is 1.
void BaseConversation::TrimMentions() {
  auto& dates = _unreadPlayerMentionDates;
  dates.erase(dates.begin(), std::upper_bound(dates.begin(), dates.end(), _cursor.LastReadMessageCursor().Value()));
  _unreadPlayerMentionCount.SetValue(static_cast<int>(dates.size()));
}

// ---------------------------------------------------------------- Of each kind

Observable<HistoryPage> ConversationWithRealPeople::LoadLaterMessageFromDatabase() const {
  // The live time bounds the later pages; what comes after it is the business of the live list.
  return DatabaseData::Messages::LoadLaterMessages(Database(), ChannelId(), Cursor().LatestLoadedMessageCursor(),
                                                   Cursor().LiveTimeCursor(), Filter(), PageSize);
}
Observable<HistoryPage> ConversationWithRealPeople::LoadOlderMessageFromDatabase() const {
  return DatabaseData::Messages::LoadOlderMessages(Database(), ChannelId(), Cursor().OldestLoadedMessageCursor(),
                                                   Filter(), PageSize);
}
Observable<BaseConversation::UnreadCounts> ConversationWithRealPeople::ReadUnreadCounts(
    const std::optional<std::string>& cursor) const {
  return DatabaseData::Messages::UnreadCounts(Database(), ChannelId(), cursor);
}

Observable<HistoryPage> CharacterConversation::LoadLaterMessageFromDatabase() const {
  return DatabaseData::CharacterMessages::LoadLaterMessages(
      Database(), ChannelId(), Cursor().LatestLoadedMessageCursor(), Cursor().LiveTimeCursor(), PageSize);
}
Observable<HistoryPage> CharacterConversation::LoadOlderMessageFromDatabase() const {
  return DatabaseData::CharacterMessages::LoadOlderMessages(Database(), ChannelId(),
                                                            Cursor().OldestLoadedMessageCursor(), PageSize);
}
// Messages of characters have no important ones among their stored counts, so that part is 0.
Observable<BaseConversation::UnreadCounts> CharacterConversation::ReadUnreadCounts(
    const std::optional<std::string>& cursor) const {
  return DatabaseData::CharacterMessages::UnreadCount(Database(), ChannelId(), cursor) | Map([](int count) {
           return UnreadCounts{count, 0};
         });
}

// The selector is set before the reload, because the query takes its filter from it. The history
// must be loaded anew, as its pages were read with the former filter. An unchanged selector does
// nothing and gives an empty subscription.
Subscription AllianceConversation::SetMessageSelector(Selector selector) {
  if (selector == _messageSelector.Value()) return {};
  _messageSelector.SetValue(selector);
  return ForceCatchUpToNow() | Subscribe();
}

DatabaseData::Messages::Filter AllianceConversation::Filter() const {
  return {_messageSelector.Value(), Me().Username};
}

// A new selector starts the live stream again, so current messages pass through IsShown anew.
// History needs no such filter here, since its query has applied one.
Observable<Ptr<IMessage>> AllianceConversation::LiveMessagesToDisplay() const {
  return _messageSelector | SwitchMap([self = shared_from_this(), this] {
           return BaseConversation::LiveMessagesToDisplay() |
                  Where([self, this](const Ptr<IMessage>& message) { return IsShown(*message); });
         });
}

// Live messages are judged here, stored ones by the query's filter. A mention is either the
// player's name without number signs or his role in the alliance; a missing role becomes blank,
// which never matches.
bool AllianceConversation::IsShown(const IMessage& message) const {
  switch (_messageSelector.Value()) {
    case Selector::All: return true;
    case Selector::ExcludingSystemMessages: return !IsBlank(message.SenderUsername());
    case Selector::Important: return message.IsImportant();
    case Selector::Mentions: break;
  }
  const CVUser me = Me();
  const std::string& text = message.UnformattedContent();
  return HasMentionOf(text, WithoutNumberSigns(me.Username)) || HasMentionOf(text, me.AllianceRoleName.value_or(""));
}

// ---------------------------------------------------------------- LoadedConversations

void LoadedConversations::Add(const Conversation& conversation) {
  _conversations.Set(conversation->ChannelId(), conversation);
}
void LoadedConversations::Remove(const Conversation& conversation) { _conversations.Remove(conversation->ChannelId()); }
void LoadedConversations::Clear() { _conversations.Clear(); }

// The dots on both sides make the user ID match as a whole: in "4.a1.b2." the user "b2" is found,
// but "b" is not.
bool LoadedConversations::IsDirectChannelWith(const std::string& channelId, const std::string& nakamaUserId) {
  return channelId.starts_with("4.") && Engine::Contains(channelId, "." + nakamaUserId + ".");
}

// Gives a fitting conversation that is loaded already, or else waits for the first one that is
// added or replaced, and then completes.
Observable<LoadedConversations::Conversation> LoadedConversations::FirstThat(
    std::function<bool(const std::string& channelId)> fits) const {
  return Merge(_conversations.ObserveReplace() |
                   Map([](const auto& replaced) { return std::pair(replaced.key, replaced.newValue); }),
               ObserveAddStartingWithCurrentItems(_conversations) |
                   Map([](const auto& added) { return std::pair(added.key, added.value); })) |
         Where([fits](const std::string& channelId, const Conversation&) { return fits(channelId); }) |
         Map([](const std::string&, const Conversation& conversation) { return conversation; }) | First();
}

Observable<LoadedConversations::Conversation> LoadedConversations::GetConversation(const std::string& channelId) const {
  return FirstThat([channelId](const std::string& loaded) { return loaded == channelId; });
}
Observable<LoadedConversations::Conversation> LoadedConversations::GetConversation(const FriendView& friendView) const {
  return FirstThat(
      [user = friendView.NakamaId](const std::string& loaded) { return IsDirectChannelWith(loaded, user); });
}
Observable<LoadedConversations::Conversation> LoadedConversations::GetConversation(const CVCharacter& character) const {
  // Conversations with characters are filed under the character's number as text.
  return GetConversation(Engine::WriteNumber(character.Id));
}

LoadedConversations::Conversation LoadedConversations::Find(const std::string& channelId) const {
  const Conversation* found = _conversations.Find(channelId);
  return found ? *found : nullptr;
}
LoadedConversations::Conversation LoadedConversations::Find(const FriendView& friendView) const {
  for (const auto& [channelId, conversation] : _conversations) {
    if (IsDirectChannelWith(channelId, friendView.NakamaId)) return conversation;
  }
  return nullptr;
}
bool LoadedConversations::Contains(const CVCharacter& character) const {
  return static_cast<bool>(Find(Engine::WriteNumber(character.Id)));
}

// Direct channels whose other side matches none of the friends; with an empty list, that is every
// direct channel.
std::vector<LoadedConversations::Conversation> LoadedConversations::GetConversationsNotInFriendList(
    const std::vector<FriendView>& friends) const {
  std::vector<Conversation> unlisted;
  for (const auto& entry : _conversations) {
    const std::string& channelId = entry.first;
    const auto isWith = [&](const FriendView& listed) { return IsDirectChannelWith(channelId, listed.NakamaId); };
    if (channelId.starts_with("4.") && std::none_of(friends.begin(), friends.end(), isWith))
      unlisted.push_back(entry.second);
  }
  return unlisted;
}
// Compares with the one channel that is in use; direct and character conversations are left out by
// the prefix.
std::vector<LoadedConversations::Conversation> LoadedConversations::GetUnusedAllianceConversations(
    const std::string& channelId) const {
  std::vector<Conversation> unused;
  for (const auto& [loaded, conversation] : _conversations) {
    if (loaded.starts_with("2.") && loaded != channelId) unused.push_back(conversation);
  }
  return unused;
}

// Tells the whole list when the number of conversations changes. Replacing one under the same
// channel ID leaves the number as it is and isn't told.
Observable<std::vector<LoadedConversations::Conversation>> LoadedConversations::ObserveAllConversations() const {
  return _conversations.ObserveCountChanged() | Map([conversations = Conversations()] {
           std::vector<Conversation> all;
           for (const auto& entry : conversations) all.push_back(entry.second);
           return all;
         });
}

}  // namespace Murmurat
