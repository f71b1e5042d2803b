/*
 * Lists the fields of the alliance's news, its management message and the count of unread news,
 * with their replies.
 */
#include "game/world/records/AllianceWall.h"

namespace APIJSON::ALLIANCE_WALL {

FIELDS_DEFINED(Message, void, message)
FIELDS_DEFINED(Profile, void, managementMessage)
FIELDS_DEFINED(Alliance, GLOBAL::BaseMessage, profile)
FIELDS_DEFINED(News, void, title, content, publishedAt, type)
FIELDS_DEFINED(AllianceWall, GLOBAL::BaseMessage, news)
FIELDS_DEFINED(UnreadCount, void, count)
FIELDS_DEFINED(UnreadResult, GLOBAL::BaseMessage, news)

}  // namespace APIJSON::ALLIANCE_WALL
