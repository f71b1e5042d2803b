#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/foundation/Engine.h"

// What the chat's clients and its server know of, and the frames in which they say it: Realtime.md.
namespace Realtime {

struct Session {
  std::string userId;
  std::string username;  // "#42"
  std::string token;     // opens its sockets

  FIELDS_DECLARED(Session)
};

// Somebody in a channel.
struct UserPresence {
  std::string userId;
  std::string username;
  bool persistence = true;  // false: he may only read

  FIELDS_DECLARED(UserPresence)
};

struct Channel {
  std::string id;
  UserPresence self;

  FIELDS_DECLARED(Channel)
};

struct ChannelMessage {
  std::string messageId;
  std::string createTime;  // "2026-06-01T12:00:00Z"
  std::string channelId;
  std::string senderId;
  std::string username;  // empty: the system itself
  std::string content;   // a JSON object
  int code = 0;
  bool persistent = true;

  FIELDS_DECLARED(ChannelMessage)
};

struct ChannelMessageList {
  std::vector<ChannelMessage> messages;
  std::string nextCursor;       // empty: there are no more now
  std::string cacheableCursor;  // where to go on another time

  FIELDS_DECLARED(ChannelMessageList)
};

struct Notification {
  std::string id;
  std::string subject;
  std::string content;  // a JSON object
  int code = 0;
  bool persistent = true;
  std::string senderId;
  std::string createTime;

  FIELDS_DECLARED(Notification)
};

struct NotificationList {
  std::vector<Notification> notifications;
  std::string cacheableCursor;

  FIELDS_DECLARED(NotificationList)
};

struct Friend {
  std::string userId;
  std::string username;
  int state = 0;  // 0 friends, 1 invited by the player, 2 invites him, 3 blocked by him
  std::string updateTime;

  FIELDS_DECLARED(Friend)
};

struct FriendList {
  std::vector<Friend> friends;

  FIELDS_DECLARED(FriendList)
};

// A small text that a user keeps on the server.
struct StorageObject {
  std::string collection;
  std::string key;
  std::string userId;
  std::string value;  // a JSON object

  FIELDS_DECLARED(StorageObject)
};

struct StorageObjects {
  std::vector<StorageObject> objects;

  FIELDS_DECLARED(StorageObjects)
};

// ---------------------------------------------------------------- Events

struct ChannelPresence {
  std::string channelId;
  std::string groupId;
  std::string roomName;
  std::vector<UserPresence> joins;
  std::vector<UserPresence> leaves;

  FIELDS_DECLARED(ChannelPresence)
};

struct StatusPresence {
  std::vector<UserPresence> joins;
  std::vector<UserPresence> leaves;

  FIELDS_DECLARED(StatusPresence)
};

// ---------------------------------------------------------------- Requests

struct Authenticate {
  std::string serverKey;
  std::string id;
  bool create = true;  // the user, when he is new

  FIELDS_DECLARED(Authenticate)
};

struct Connect {
  std::string token;  // of the session
  bool appearOnline = false;
  std::string language;

  FIELDS_DECLARED(Connect)
};

enum class ChannelType { Room = 1, DirectMessage = 2 };

struct JoinChat {
  std::string target;  // the room's name, or the other user's id
  ChannelType type = ChannelType::Room;
  bool persistence = true;
  bool hidden = false;

  FIELDS_DECLARED(JoinChat)
};

struct LeaveChat {
  std::string channelId;

  FIELDS_DECLARED(LeaveChat)
};

struct WriteChatMessage {
  std::string channelId;
  std::string content;

  FIELDS_DECLARED(WriteChatMessage)
};

struct ListChannelMessages {
  std::string channelId;
  int limit = 100;
  bool forward = true;
  std::string cursor;

  FIELDS_DECLARED(ListChannelMessages)
};

struct ListNotifications {
  int limit = 100;
  std::string cursor;

  FIELDS_DECLARED(ListNotifications)
};

struct ListFriends {
  int limit = 1000;

  FIELDS_DECLARED(ListFriends)
};

struct FriendNames {
  std::vector<std::string> usernames;

  FIELDS_DECLARED(FriendNames)
};

// ---------------------------------------------------------------- Frames

// From the client: a number, and one of the others.
struct RequestFrame {
  int request = 0;
  Nested<Authenticate> authenticate;
  Nested<Connect> connect;
  Nested<JoinChat> joinChat;
  Nested<LeaveChat> leaveChat;
  Nested<WriteChatMessage> writeMessage;
  Nested<ListChannelMessages> listMessages;
  Nested<ListNotifications> listNotifications;
  Nested<ListFriends> listFriends;
  Nested<FriendNames> addFriends;
  Nested<FriendNames> blockFriends;
  Nested<FriendNames> deleteFriends;
  Nested<StorageObjects> readStorage;
  Nested<StorageObjects> writeStorage;

  FIELDS_DECLARED(RequestFrame)
};

struct RefusalFrame {
  int status = 0;  // as HTTP has them
  std::string message;

  FIELDS_DECLARED(RefusalFrame)
};

// From the server: the answer to a request, with whatever was asked for, or an event.
struct ServerFrame {
  int answer = 0;  // the request's number; 0: an event
  Nested<RefusalFrame> refusal;
  Nested<Session> session;
  Nested<Channel> channel;
  Nested<ChannelMessageList> messages;
  Nested<NotificationList> notifications;
  Nested<FriendList> friends;
  Nested<StorageObjects> storage;

  Nested<ChannelMessage> message;
  Nested<ChannelPresence> presence;
  Nested<StatusPresence> status;
  Nested<Notification> notification;

  FIELDS_DECLARED(ServerFrame)
};

}  // namespace Realtime
