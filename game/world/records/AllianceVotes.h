#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// What the members of an alliance decide together.
namespace APIJSON::VOTES {

// A kind of vote that an alliance can open.
struct VoteTypeRaw {
  std::string key;
  std::string title;
  bool isAvailable = false;

  FIELDS_DECLARED(VoteTypeRaw)
};

struct ChoiceRaw {
  std::string label;
  int value = 0;
  int count = 0;

  FIELDS_DECLARED(ChoiceRaw)
};

struct VoteRaw {
  std::int64_t id = 0;
  std::string typeKey;  // "leader", "campaign_invest", "campaign_rerollpool", "headquarter"
  bool isValidated = false;
  std::string canceledBy;  // why; empty: it isn't
  int expireIn = 0;        // seconds
  int entityId = 0;        // what it is about: of a headquarters, the airport
  int currentBest = 0;     // the value of the leading choice
  int selfVote = -1;       // the player's own, -1 while he hasn't voted
  std::vector<ChoiceRaw> choices;
  int maxVoters = 0;
  int countVoters = 0;
  std::int64_t cost = 0;
  bool airlineCanVote = false;

  bool HasVoted() const { return selfVote != -1; }

  FIELDS_DECLARED(VoteRaw)
};

struct VoteListBase : GLOBAL::BaseMessage {
  std::vector<VoteRaw> votes;
  std::vector<VoteTypeRaw> voteTypes;

  FIELDS_DECLARED(VoteListBase)
};

struct VoteNewBase : GLOBAL::BaseMessage {
  VoteRaw vote;
  std::vector<VoteTypeRaw> voteTypes;

  FIELDS_DECLARED(VoteNewBase)
};

struct VoteChooseBase : GLOBAL::BaseMessage {
  VoteRaw vote;

  FIELDS_DECLARED(VoteChooseBase)
};

}  // namespace APIJSON::VOTES
