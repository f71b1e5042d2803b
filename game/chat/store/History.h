#pragma once

#include <functional>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

#include "game/chat/store/Messages.h"
#include "game/foundation/storage/SQLHerald.h"

// Reads the stored messages of a channel page by page, in both directions from a position.
namespace Murmurat::DatabaseData {

struct HistoryPage {
  std::vector<Ptr<IMessage>> messages;       // in the direction of the reading
  std::optional<MessagePosition> newCursor;  // from which the next page goes on
  bool hasReachedEnd = false;
};

// What is known of the newest messages of a channel without reading them all.
struct StoredEnd {
  std::optional<DateTime> lastDate;
  // Some of them may also come live, when they were sent while the history was being downloaded.
  std::unordered_set<std::string> newestIds;
};

// A failure of the database gives no page at all.
namespace Messages {

struct Filter {
  Selector selector = Selector::All;
  std::string usernameOfMentions;
};

// Those behind `readCursor`, up to `liveCursor`, the oldest first.
Observable<HistoryPage> LoadLaterMessages(const Ptr<SQLHerald::Database>& database, const std::string& channelId,
                                          const std::optional<MessagePosition>& readCursor,
                                          const MessagePosition& liveCursor, const Filter& filter, int limit);
// Those before `readCursor`, the newest first. Without a cursor there are none.
Observable<HistoryPage> LoadOlderMessages(const Ptr<SQLHerald::Database>& database, const std::string& channelId,
                                          const std::optional<MessagePosition>& readCursor, const Filter& filter,
                                          int limit);
Observable<StoredEnd> GetStoredEnd(const Ptr<SQLHerald::Database>& database, const std::string& channelId);

}  // namespace Messages

namespace CharacterMessages {

Observable<HistoryPage> LoadLaterMessages(const Ptr<SQLHerald::Database>& database, const std::string& characterId,
                                          const std::optional<MessagePosition>& readCursor,
                                          const MessagePosition& liveCursor, int limit);
Observable<HistoryPage> LoadOlderMessages(const Ptr<SQLHerald::Database>& database, const std::string& characterId,
                                          const std::optional<MessagePosition>& readCursor, int limit);

}  // namespace CharacterMessages

}  // namespace Murmurat::DatabaseData
