/*
 * Gives the chat's rows their times: dates are kept as text and read on each call, and the
 * server's clock fills in where a cursor has no date.
 */
#include "game/chat/store/Rows.h"

#include "game/foundation/text/Clocks.h"

namespace Murmurat {

// A reply's date may name no zone.
DateTime Now() { return Single<ServerTime>().Time().WithKind(DateKind::Utc); }

}  // namespace Murmurat

namespace Murmurat::DatabaseData {

DateTime FriendView::LastStateChangeDate() const {
  return DateTime::Parse(LastStateChange).value_or(DateTime::Min()).WithKind(DateKind::Utc);
}

ChannelCursor::ChannelCursor(std::string channelId, std::string cursor, const std::optional<DateTime>& lastSeen)
    : _channelId(std::move(channelId)),
      _lastSeenDate(lastSeen.value_or(Now()).ToRoundTrip()),
      _cursor(std::move(cursor)) {}

// Unlike a friend's date, one that can't be read counts as now, so two calls may then differ.
DateTime ChannelCursor::LastSeenDate() const { return DateTime::Parse(_lastSeenDate).value_or(Now()); }

void ChannelCursor::TemporaryFix(const std::string& cursor, const DateTime& lastSeen) {
  *this = ChannelCursor(_channelId, cursor, lastSeen);
}

}  // namespace Murmurat::DatabaseData
