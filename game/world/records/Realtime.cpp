/*
 * Lists the fields of the chat's records, from sessions and messages up to the two frames that
 * wrap them. A client sets a number in RequestFrame beside one request, and the server repeats it
 * as answer in ServerFrame, with a refusal or a result. Events have 0 there, so a client must
 * number its requests from something else.
 */
#include "game/world/records/Realtime.h"

namespace Realtime {

// None of these records has a base, so each list is complete in itself. FriendNames serves for
// adding, blocking and deleting, and StorageObjects for reading and writing: only the member of
// RequestFrame that holds them tells which is meant.
FIELDS_DEFINED(Session, void, userId, username, token)
FIELDS_DEFINED(UserPresence, void, userId, username, persistence)
FIELDS_DEFINED(Channel, void, id, self)
FIELDS_DEFINED(ChannelMessage, void, messageId, createTime, channelId, senderId, username, content, code, persistent)
FIELDS_DEFINED(ChannelMessageList, void, messages, nextCursor, cacheableCursor)
FIELDS_DEFINED(Notification, void, id, subject, content, code, persistent, senderId, createTime)
FIELDS_DEFINED(NotificationList, void, notifications, cacheableCursor)
FIELDS_DEFINED(Friend, void, userId, username, state, updateTime)
FIELDS_DEFINED(FriendList, void, friends)
FIELDS_DEFINED(StorageObject, void, collection, key, userId, value)
FIELDS_DEFINED(StorageObjects, void, objects)

FIELDS_DEFINED(ChannelPresence, void, channelId, groupId, roomName, joins, leaves)
FIELDS_DEFINED(StatusPresence, void, joins, leaves)

FIELDS_DEFINED(Authenticate, void, serverKey, id, create)
FIELDS_DEFINED(Connect, void, token, appearOnline, language)
FIELDS_DEFINED(JoinChat, void, target, type, persistence, hidden)
FIELDS_DEFINED(LeaveChat, void, channelId)
FIELDS_DEFINED(WriteChatMessage, void, channelId, content)
FIELDS_DEFINED(ListChannelMessages, void, channelId, limit, forward, cursor)
FIELDS_DEFINED(ListNotifications, void, limit, cursor)
FIELDS_DEFINED(ListFriends, void, limit)
FIELDS_DEFINED(FriendNames, void, usernames)

FIELDS_DEFINED(RequestFrame, void, request, authenticate, connect, joinChat, leaveChat, writeMessage, listMessages,
               listNotifications, listFriends, addFriends, blockFriends, deleteFriends, readStorage, writeStorage)
FIELDS_DEFINED(RefusalFrame, void, status, message)
FIELDS_DEFINED(ServerFrame, void, answer, refusal, session, channel, messages, notifications, friends, storage, message,
               presence, status, notification)

}  // namespace Realtime
