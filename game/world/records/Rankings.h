/*
 * Holds two rankings, each a message with a list of ranked players who carry their airline within
 * them. The season's ranking adds gains to each airline and a list of badges to the message. Equal
 * type names in the two namespaces are unrelated types, so code for one ranking doesn't accept the
 * records of the other.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Envelope.h"

// The ranking of all airlines.
namespace APIJSON::RANKING {

struct Airline {
  int id = 0;
  std::string name;

  FIELDS_DECLARED(Airline)
};

struct RankedPlayer {
  int rank = 0;
  RANKING::Airline airline;
  std::int64_t valorization = 0;
  std::int64_t structuralProfit = 0;
  int stars = 0;

  FIELDS_DECLARED(RankedPlayer)
};

struct RankingResult : GLOBAL::BaseMessage {
  std::vector<RankedPlayer> list;

  FIELDS_DECLARED(RankingResult)
};

}  // namespace APIJSON::RANKING

// The ranking of one season of the Magnate mode.
namespace APIJSON::RANKINGMAGNATESEASON {

struct Rewards {
  int dollars = 0;
  int TC = 0;
  int ZuRedod = 0;

  FIELDS_DECLARED(Rewards)
};

// Has only the badge's number; title and picture are in Badge.
struct Gains {
  int badgeId = 0;
  RANKINGMAGNATESEASON::Rewards rewards;

  FIELDS_DECLARED(Gains)
};

struct Airline {
  int id = 0;
  std::string name;
  // Both of these are text in spite of their names, so they can't be tested like a bool.
  std::string isBannedName;
  std::string isFromSameAlliance;
  RANKINGMAGNATESEASON::Gains gains;

  FIELDS_DECLARED(Airline)
};

struct RankedPlayer {
  int rank = 0;
  RANKINGMAGNATESEASON::Airline airline;
  std::int64_t valorization = 0;
  std::int64_t structuralprofit = 0;
  int stars = 0;

  FIELDS_DECLARED(RankedPlayer)
};

struct Badge {
  int id = 0;
  std::string title;
  std::string picture;

  FIELDS_DECLARED(Badge)
};

struct RankingResult : GLOBAL::BaseMessage {
  std::vector<RankedPlayer> list;
  std::vector<Badge> badges;

  FIELDS_DECLARED(RankingResult)
};

}  // namespace APIJSON::RANKINGMAGNATESEASON
