#pragma once

#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// What the game server knows of those who chat.
namespace API_CV::CV_JSON::Chat {

using APIJSON::GLOBAL::BaseMessage;

struct Credentials {
  std::string serverKey;
  std::string domain;
  int port = 0;
  bool ssl = false;

  FIELDS_DECLARED(Credentials)
};

struct ChatAuthenticationParameters : BaseMessage {
  Chat::Credentials credentials;

  FIELDS_DECLARED(ChatAuthenticationParameters)
};

struct Profile {
  int id = 0;  // of his airline
  std::string pseudo;
  std::string companyName;
  std::string username;
  std::string avatar;
  int allianceId = 0;
  bool inAlliance = false;  // in that of the player
  std::string allianceRoleName;
  int currentStars = 0;

  FIELDS_DECLARED(Profile)
};

// One whom the game itself plays.
struct CharacterData {
  int id = 0;
  std::string name;
  std::string image;

  FIELDS_DECLARED(CharacterData)
};

struct Profiles : BaseMessage {
  std::vector<Profile> profiles;
  std::vector<CharacterData> characters;

  FIELDS_DECLARED(Profiles)
};

}  // namespace API_CV::CV_JSON::Chat
