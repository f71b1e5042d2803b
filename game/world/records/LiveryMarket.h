#pragma once

#include <string>
#include <vector>

#include "game/world/records/LiveryShop.h"

// Liveries to buy, to apply and to sell.
namespace APIJSON::SKINSSHOP {

struct SkinsResult : GLOBAL::BaseMessage {
  std::vector<Skin> skins;
  SKINSSHOP::Vazirudoz vazirudoz;

  FIELDS_DECLARED(SkinsResult)
};

struct SubmittedSkin {
  int id = 0;
  std::string skinPicture;

  FIELDS_DECLARED(SubmittedSkin)
};

struct SkinMarketResult : GLOBAL::BaseMessage {
  SubmittedSkin submitedSkin;

  FIELDS_DECLARED(SkinMarketResult)
};

// A model of aircraft, with its livery of now.
struct Aircraft {
  int id = 0;
  std::string name;
  GLOBAL::FullPicturePath skinPicture;
  std::string type;  // its haul class
  int aircraftsCount = 0;
  std::string manufacturerName;

  FIELDS_DECLARED(Aircraft)
};

struct AircraftsResult : GLOBAL::BaseMessage {
  std::vector<Aircraft> aircrafts;

  FIELDS_DECLARED(AircraftsResult)
};

struct PlayerAircraft {
  int id = 0;
  std::string name;
  GLOBAL::FullPicturePath skinPicture;

  FIELDS_DECLARED(PlayerAircraft)
};

struct AircraftsListResult : GLOBAL::BaseMessage {
  std::vector<PlayerAircraft> playerAircrafts;

  FIELDS_DECLARED(AircraftsListResult)
};

struct RemovedSkin : GLOBAL::BaseMessage {};

// How many sales are left to the next reward.
struct Gate {
  int start = 0;
  int end = 0;
  int current = 0;
  int reward = 0;

  FIELDS_DECLARED(Gate)
};

struct History {
  GLOBAL::FullPicturePath picture;
  std::string name;
  GLOBAL::DateTime date;
  int purchaseCount = 0;

  FIELDS_DECLARED(History)
};

struct HistoryResult : GLOBAL::BaseMessage {
  SKINSSHOP::Gate gate;
  std::vector<History> history;

  FIELDS_DECLARED(HistoryResult)
};

}  // namespace APIJSON::SKINSSHOP
