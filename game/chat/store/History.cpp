/*
 * Builds and runs the queries that read stored messages in pages, for two tables with different
 * column names. Each load starts from HistorySelect, which fixes table, channel and limit;
 * LoadLaterHistory or LoadOlderHistory then adds the position bounds and the order, and ReadPage
 * turns the rows into a HistoryPage. Nothing is kept here between calls: the caller hands the
 * newCursor of one page back as the readCursor of the next.
 */
#include "game/chat/store/History.h"

#include "game/chat/store/ChatDatabase.h"

namespace Murmurat::DatabaseData {
namespace {

using SQLHerald::Database;
using SQLHerald::Select;

// Both kinds of messages are read alike. A time alone is no place in a list: many messages share a second.
struct Statements {
  std::string_view table;
  SQLHerald::Expression::Text ofChannel;
  // Compares time and id as one pair, so the id decides only between equal times. Behind a cursor
  // of (12:00:05, "b") lies (12:00:05, "c") but not (12:00:05, "a"). The comparison is strict,
  // which keeps the cursor's own message from coming twice.
  SQLHerald::Expression::Text behind;
  SQLHerald::Expression::Text before;
  // The orders must use the same two columns as the bounds; otherwise the last row of a page would
  // not mark where the next begins, and rows would be skipped or repeated.
  SQLHerald::Expression::Text oldestFirst;
  SQLHerald::Expression::Text newestFirst;
};

constexpr Statements OfMessages{
    "messages",
    "\"ChannelId\" = ?",
    "(\"CreateTime\", \"MessageId\") > (?, ?)",
    "(\"CreateTime\", \"MessageId\") < (?, ?)",
    "\"CreateTime\", \"MessageId\"",
    "\"CreateTime\" DESC, \"MessageId\" DESC",
};
// Here a character's id takes the place of the channel id, and the message id column is "Id".
constexpr Statements OfCharacterMessages{
    "character_message",
    "\"CharacterId\" = ?",
    "(\"CreateTime\", \"Id\") > (?, ?)",
    "(\"CreateTime\", \"Id\") < (?, ?)",
    "\"CreateTime\", \"Id\"",
    "\"CreateTime\" DESC, \"Id\" DESC",
};

// Sets the first condition, to which the loaders add theirs with And. The same limit must go to
// ReadPage, which judges the end by it.
template <class Row>
Select HistorySelect(const Statements& statements, const std::string& channelId, int limit) {
  Select select = Database::SelectEntity<Row>();
  select.From(statements.table).Where(statements.ofChannel, channelId).Limit(limit);
  return select;
}

template <class Row>
Observable<HistoryPage> ReadPage(const Ptr<Database>& database, const Select& select, int limit) {
  return DatabaseUtils::ToReadObservableForChat<Row>(select, database) | Map([limit](const std::vector<Row>& rows) {
           HistoryPage page;
           for (const Row& row : rows) page.messages.push_back(Make<Row>(row));
           // The last row is the farthest in the direction of reading: the newest for later pages,
           // the oldest for older ones. Without rows the cursor stays none, and the loaders decide
           // what that means.
           if (!rows.empty()) page.newCursor = MessagePosition{rows.back().createTime, rows.back().id};
           // With a limit of 100, 99 rows mean the end. Exactly 100 leave it open, so one more
           // read may bring an empty page that settles it.
           page.hasReachedEnd = static_cast<int>(rows.size()) < limit;
           return page;
         });
}

template <class Row>
Observable<HistoryPage> LoadLaterHistory(const Ptr<Database>& database, const Statements& statements, Select select,
                                         const std::optional<MessagePosition>& readCursor,
                                         const MessagePosition& liveCursor, int limit) {
  // At or past the live position nothing can lie between the two bounds, so the answer comes
  // without a query and keeps the cursor.
  if (readCursor && *readCursor >= liveCursor) return Just(HistoryPage{{}, readCursor, true});
  // Without a cursor there is no lower bound, and reading starts at the oldest message of the
  // channel.
  if (readCursor) select.And(statements.behind, readCursor->time, readCursor->id);
  select.And(statements.before, liveCursor.time, liveCursor.id).OrderBy(statements.oldestFirst);
  return ReadPage<Row>(database, select, limit) | Map([readCursor](HistoryPage page) {
           // An empty page must not lose the place: with none as cursor, the next call would read
           // the channel from its beginning again.
           if (!page.newCursor) page.newCursor = readCursor;
           return page;
         });
}

template <class Row>
Observable<HistoryPage> LoadOlderHistory(const Ptr<Database>& database, const Statements& statements, Select select,
                                         const std::optional<MessagePosition>& readCursor, int limit) {
  if (!readCursor) return Just(HistoryPage{{}, std::nullopt, true});
  select.And(statements.before, readCursor->time, readCursor->id).OrderBy(statements.newestFirst);
  return ReadPage<Row>(database, select, limit) | Map([](HistoryPage page) {
           // At the end the cursor is dropped even if the page has rows. After 40 rows of a
           // possible 100, the next call finds no cursor and returns an empty last page without a
           // query.
           if (page.hasReachedEnd) page.newCursor.reset();
           return page;
         });
}

}  // namespace

Observable<HistoryPage> Messages::LoadLaterMessages(const Ptr<Database>& database, const std::string& channelId,
                                                    const std::optional<MessagePosition>& readCursor,
                                                    const MessagePosition& liveCursor, const Filter& filter,
                                                    int limit) {
  Select select = HistorySelect<Message>(OfMessages, channelId, limit);
  // The selector goes into the query itself, because dropping rows after the read would make a
  // full page look short and so like the end.
  AlterWithSelector(select, filter.selector, filter.usernameOfMentions);
  return LoadLaterHistory<Message>(database, OfMessages, select, readCursor, liveCursor, limit);
}

Observable<HistoryPage> Messages::LoadOlderMessages(const Ptr<Database>& database, const std::string& channelId,
                                                    const std::optional<MessagePosition>& readCursor,
                                                    const Filter& filter, int limit) {
  Select select = HistorySelect<Message>(OfMessages, channelId, limit);
  AlterWithSelector(select, filter.selector, filter.usernameOfMentions);
  return LoadOlderHistory<Message>(database, OfMessages, select, readCursor, limit);
}

Observable<StoredEnd> Messages::GetStoredEnd(const Ptr<Database>& database, const std::string& channelId) {
  // Limits the ids that are returned: of 1000 stored messages, those of the newest 300.
  constexpr int MostThatComeTwice = 300;
  Select select = Database::Select("CreateTime", "MessageId").From("messages").Where(OfMessages.ofChannel, channelId);
  select.OrderBy(OfMessages.newestFirst).Limit(MostThatComeTwice);
  return DatabaseUtils::ToReadObservableForChat<std::pair<std::string, std::string>>(select, database) |
         Map([](const std::vector<std::pair<std::string, std::string>>& newest) {
           StoredEnd end;
           // The rows come newest first, so the front one holds the last date. An empty channel
           // leaves the date none and the set of ids empty.
           if (!newest.empty()) end.lastDate = DateTime::Parse(newest.front().first);
           for (const auto& [time, id] : newest) end.newestIds.insert(id);
           return end;
         });
}

Observable<HistoryPage> CharacterMessages::LoadLaterMessages(const Ptr<Database>& database,
                                                             const std::string& characterId,
                                                             const std::optional<MessagePosition>& readCursor,
                                                             const MessagePosition& liveCursor, int limit) {
  return LoadLaterHistory<CharacterMessage>(database, OfCharacterMessages,
                                            HistorySelect<CharacterMessage>(OfCharacterMessages, characterId, limit),
                                            readCursor, liveCursor, limit);
}

Observable<HistoryPage> CharacterMessages::LoadOlderMessages(const Ptr<Database>& database,
                                                             const std::string& characterId,
                                                             const std::optional<MessagePosition>& readCursor,
                                                             int limit) {
  return LoadOlderHistory<CharacterMessage>(database, OfCharacterMessages,
                                            HistorySelect<CharacterMessage>(OfCharacterMessages, characterId, limit),
                                            readCursor, limit);
}

}  // namespace Murmurat::DatabaseData
