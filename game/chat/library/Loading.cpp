/*
 * Opens chat channels on the server, brings what is new there into the database page by page, and
 * builds conversation objects over the stored rows. Both paths download first and only then read
 * where the stored messages end, so the new object already counts what has just arrived. Channels
 * with players go through LoadConversation, which is handed the function that makes the right kind
 * of object. Characters have no channel on the server: their messages come out of the
 * notifications, which share one download cursor, and each conversation is keyed by the
 * character's id.
 */
#include "engine/reflect/Json.h"
#include "game/chat/library/Chat.h"
#include "game/chat/library/Sequence.h"

// How a channel becomes a conversation: it is joined, what isn't stored yet is downloaded, and the player finds himself
// where he has read last.
namespace Murmurat {

using namespace DatabaseData;

// Hands out a function and not a user, so a conversation that asks later gets the profile known by
// then. Without a signed-in user it answers a default CVUser. The function holds this, so the Chat
// has to outlive whatever keeps it.
BaseConversation::GetMe Chat::GetMe() const {
  return [this] { return Me().value_or(CVUser()); };
}
Ptr<BaseConversation> Chat::InstantiateDirectConversation(const ReadCursor& readCursor,
                                                          const StoredEnd& storedEnd) const {
  return Make<DirectConversation>(GetMe(), Database(), readCursor, storedEnd);
}
// LoadAllianceConversation passes this as a member pointer, and LoadConversation calls it once the
// read cursor and the stored end are both known. Its parameters therefore have to match those of
// the direct one.
Ptr<BaseConversation> Chat::InstantiateAllianceConversation(const ReadCursor& readCursor,
                                                            const StoredEnd& storedEnd) const {
  return Make<AllianceConversation>(GetMe(), Database(), readCursor, storedEnd);
}

// ---------------------------------------------------------------- Channels

Observable<std::string> Chat::OpenDirectMessageChat(const std::string& nakamaId) {
  return WhenReady([this, nakamaId] { return Nakama()->OpenDirectMessageChat(nakamaId); }) |
         Map([](const Realtime::Channel& channel) { return channel.id; });
}

Observable<Realtime::Channel> Chat::OpenAllianceChat(const std::string& allianceId) {
  return WhenReady([this, allianceId] {
    return Nakama()->OpenAllianceChat(allianceId) |
           Catch<Realtime::SocketException>([this](const Realtime::SocketException& refusal) {
             // He has been banished, or the alliance is no more.
             if (!Engine::ContainsIgnoringCase(refusal.what(), "alliance")) return Fail<Realtime::Channel>(refusal);
             // Once the room has been left this completes without a value, so
             // LoadAllianceConversation ends quietly with no conversation and no error. A refusal
             // that doesn't mention an alliance, in whatever case, is passed on as the failure it
             // is.
             return LeaveAllianceRoom() | FlatMap([] { return Empty<Realtime::Channel>(); });
           });
  });
}

Observable<Unit> Chat::CloseChat(const std::string& channelId) {
  return WhenReady([this, channelId] { return Nakama()->CloseChat(channelId); });
}

// No stored object gives none; of several, the first one counts.
Observable<std::optional<ChannelCursor>> Chat::LoadChannelCursor(const std::string& channelId) {
  return WhenReady([this, channelId] {
    return Nakama()->LoadChannelCursor(channelId) | Map([](const std::vector<Realtime::StorageObject>& objects) {
             return objects.empty() ? std::nullopt : Engine::TryFromJson<ChannelCursor>(objects[0].value);
           });
  });
}
// Stored under the channel id that the cursor itself carries, which is the id LoadChannelCursor
// has to be asked for.
Observable<Unit> Chat::SaveChannelCursor(const ChannelCursor& cursor) {
  return WhenReady([this, cursor] { return Nakama()->SaveChannelCursor(cursor._channelId, Engine::ToJson(cursor)); });
}

// ---------------------------------------------------------------- Conversations with players

Observable<Ptr<BaseConversation>> Chat::LoadAllianceConversation(const std::string& allianceId) {
  return OpenAllianceChat(allianceId) | FlatMap([this](const Realtime::Channel& channel) {
           return LoadConversation(channel.id, &Chat::InstantiateAllianceConversation) |
                  Do([channel](const Ptr<BaseConversation>& conversation) {
                    // Set before the conversation is handed on, so whoever receives it never sees
                    // it writable for a moment. The opened channel decides it, which is why this
                    // can't be done inside LoadConversation, where only the id is known.
                    conversation->SetIsReadOnly(AllianceChatIsReadOnly(channel));
                  });
         });
}

// Runs strictly in order: download, read both ends, instantiate, load the messages. Each step
// waits for a value of the one before, so a download that ends silently yields no conversation,
// and one that fails passes its error on.
Observable<Ptr<BaseConversation>> Chat::LoadConversation(const std::string& channelId, Instantiate instantiate) {
  return Defer([=, this] {
    // Taken once for each subscription and used by the steps below, so reading both ends and
    // building the conversation rely on the same database. The list of mentions is new each time
    // too, and a second subscription doesn't inherit the first one's.
    const auto database = Database();
    const auto mentions = std::make_shared<std::vector<DateTime>>();
    return DownloadCursors::GetByChannelId(database, channelId) | FlatMap([=, this](const DownloadCursor& cursor) {
             return DownloadAllMessagesFromCursor(channelId, cursor.NakamaCursor.value_or(""), mentions);
           }) |
           FlatMap([=] {
             // Must follow the download: it has stored the new messages and seen to the reading
             // cursor by now. Read earlier, the stored end would lie before the messages that have
             // just come.
             return WhenAll(ReadCursors::GetByChannelId(database, channelId),
                            Messages::GetStoredEnd(database, channelId));
           }) |
           FlatMap([=, this](ReadCursor readCursor, const StoredEnd& storedEnd) {
             readCursor.ChannelId = channelId;
             const Ptr<BaseConversation> conversation = (this->*instantiate)(readCursor, storedEnd);
             // The list is complete at this point. It holds the times of mentions in the pages
             // fetched by this very run; messages stored by an earlier one add nothing to it.
             conversation->InitUnreadPlayerMentions(*mentions);
             // The conversation is handed out only when its messages have been loaded, not as soon
             // as it exists.
             return conversation->LoadMessagesFromCursor() | Map([conversation] { return conversation; });
           });
  });
}

// Fetches and stores one page after the other, and adds the time of each message that mentions the
// player to the shared list. The list is an output: the caller may read it once this has given its
// value.
Observable<Unit> Chat::DownloadAllMessagesFromCursor(const std::string& channelId, const std::string& cursor,
                                                     const Mentions& mentions) {
  return Defer([=, this] {
    const auto database = Database();
    const auto nakama = Nakama();
    const auto download = [=, this](const std::string& start) {
      return nakama->ListMessages(channelId, start, true, LoadingMessageCount) |
             FlatMap([=, this](const Realtime::ChannelMessageList& page) {
               std::vector<Ptr<Message>> messages;
               for (const Realtime::ChannelMessage& sent : page.messages) {
                 messages.push_back(Message::FromNakama(sent));
                 if (!_mentionManager.FindMentions(messages.back()->rawInput, true).empty())
                   mentions->push_back(messages.back()->CreateTime());
               }
               // Any of the three ends the paging. The last one guards against asking for the same
               // page forever. From "a", a page with two messages and next cursor "b" leads on to
               // "b"; if the page at "b" names "b" again, it is stored and is the last.
               const bool isLast = messages.empty() || page.nextCursor.empty() || page.nextCursor == start;
               const auto next = isLast ? std::nullopt : std::optional(page.nextCursor);
               // At most starts most channels have nothing new, and nothing is written.
               const std::string reached = page.cacheableCursor == start ? "" : page.cacheableCursor;
               // The next cursor is given out only after the page has been stored, so pages are
               // written in order. If a later request fails, the earlier pages are already in the
               // database.
               return Messages::StorePage(database, messages, channelId, reached) | Map([next] { return next; });
             });
    };
    // EachPage gives a single value at its end, so the reading cursor is seen to once, after the
    // last page.
    return EachPage(cursor, download) |
           FlatMap([=] { return ReadCursors::CreateReadingCursorIfNecessary(database, channelId); }) |
           Map([] { return Unit(); });
  });
}

// ---------------------------------------------------------------- Characters

Observable<Ptr<BaseConversation>> Chat::LoadCharacterConversation(const CVCharacter& character) {
  // The cursor is that of the shared system channel, not of this character. Loading one character
  // therefore stores the notifications of the others as well, and the next one to be loaded goes
  // on from there.
  return WhenReady([this] { return DownloadCursors::GetByChannelId(Database(), SystemMessageChannelId); }) |
         FlatMap([this](const DownloadCursor& cursor) {
           return DownloadAllSystemNotificationsFromCursor(cursor.NakamaCursor.value_or(""));
         }) |
         FlatMap([this, character] { return CreateConversationFromCharacter(character); }) |
         FlatMap([](const Ptr<BaseConversation>& conversation) {
           return conversation->LoadMessagesFromCursor() | Map([conversation] { return conversation; });
         });
}

Observable<Ptr<BaseConversation>> Chat::CreateConversationFromCharacter(const CVCharacter& character) {
  return Defer([=, this] {
    const auto database = Database();
    const std::string channelId = WriteNumber(character.Id);
    // The cursor row is seen to first, so that the read after it can find one. The channel id is
    // just the number as text: character 42 has channel "42".
    return ReadCursors::CreateReadingCursorIfNecessary(database, channelId) | FlatMap([=] {
             return WhenAll(ReadCursors::GetByChannelId(database, channelId),
                            CharacterMessages::GetLastDate(database, channelId));
           }) |
           Map([=, this](ReadCursor readCursor, const std::optional<DateTime>& lastDate) -> Ptr<BaseConversation> {
             readCursor.ChannelId = channelId;
             // The stored end consists of the last message's date alone, or of nothing when the
             // character hasn't written yet.
             return Make<CharacterConversation>(GetMe(), database, readCursor, StoredEnd{lastDate, {}}, character);
           });
  });
}

Observable<Unit> Chat::DownloadAllSystemNotificationsFromCursor(const std::string& cursor) {
  constexpr int CharacterNotificationCode = 1000;
  return WhenReady([=, this] {
    const auto database = Database();
    const auto nakama = Nakama();
    return EachPage(cursor, [=](const std::string& start) {
      return nakama->ListNotifications(start) | FlatMap([=](const Realtime::NotificationList& page) {
               const std::string& next = page.cacheableCursor;
               // An unmoved or missing cursor means nothing new, and nothing is written. The
               // answer is an empty optional and not Empty, because EachPage gives its final value
               // only after a step that has answered; without it no conversation would follow.
               if (next == start || next.empty()) return Just(std::optional<std::string>());
               std::vector<Ptr<CharacterMessage>> messages;
               for (const Realtime::Notification& notification : page.notifications) {
                 // Other notifications are skipped, but the cursor still moves past them, so they
                 // aren't fetched again.
                 if (notification.persistent && notification.code == CharacterNotificationCode)
                   messages.push_back(CharacterMessage::FromNakama(notification));
               }
               // An empty page with a new cursor still has that cursor stored, then ends the
               // paging. A page with notifications goes on, even if none of them was kept.
               const auto following = page.notifications.empty() ? std::nullopt : std::optional(next);
               return CharacterMessages::StorePage(database, messages, SystemMessageChannelId, next) |
                      Map([following] { return following; });
             });
    });
  });
}

}  // namespace Murmurat
