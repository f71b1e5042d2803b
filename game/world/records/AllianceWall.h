/*
 * Holds an alliance's news, the message from its management, and the replies for reading, counting
 * and publishing.
 */
#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The news that an alliance writes for its members.
namespace APIJSON::ALLIANCE_WALL {

struct Message {
  std::string message;

  FIELDS_DECLARED(Message)
};

struct Profile {
  // The text lies three levels down in the reply: profile, managementMessage, message.
  Message managementMessage;

  FIELDS_DECLARED(Profile)
};

struct Alliance : GLOBAL::BaseMessage {
  Profile profile;

  FIELDS_DECLARED(Alliance)
};

struct News {
  std::string title;
  std::string content;
  GLOBAL::DateTime publishedAt;
  std::string type;

  FIELDS_DECLARED(News)
};

struct AllianceWall : GLOBAL::BaseMessage {
  std::vector<News> news;

  FIELDS_DECLARED(AllianceWall)
};

struct UnreadCount {
  int count = 0;

  FIELDS_DECLARED(UnreadCount)
};

struct UnreadResult : GLOBAL::BaseMessage {
  // A counter, although AllianceWall uses the same name for the list of news itself.
  UnreadCount news;

  FIELDS_DECLARED(UnreadResult)
};

struct PublishResult : GLOBAL::BaseMessage {};

}  // namespace APIJSON::ALLIANCE_WALL
