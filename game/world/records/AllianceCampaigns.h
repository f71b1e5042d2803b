/*
 * Holds an alliance's marketing campaigns in two replies. The first combines the rules, with the
 * price and card chances of each step, and the pool of territories with their progress. The second
 * brings the rewards as cards, along with the pictures for each rarity. Rarity is the number that
 * ties chances, cards and pictures together.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/AllianceVotes.h"
#include "game/world/records/Liveries.h"

// Marketing campaigns: an alliance climbs them step by step and wins cards.
namespace APIJSON::ALLIANCE::CV_JSON_Alliance {

struct MarketingCampaignConfigElementReward {
  int rarity = 0;
  // A whole percentage, so 25 means one chance in four. Divide by 100.0, since integer division
  // would make it 0.
  int probaPct = 0;  // chance in percent

  FIELDS_DECLARED(MarketingCampaignConfigElementReward)
};

struct MarketingCampaignConfigElementStep {
  int step = 0;
  std::vector<MarketingCampaignConfigElementReward> rewards;
  int reducLinePricePct = 0;  // percent
  std::int64_t price = 0;

  FIELDS_DECLARED(MarketingCampaignConfigElementStep)
};

struct MarketingCampaignConfig {
  std::int64_t rollCost = 0;  // of a new pool
  bool rollIsAvailable = false;
  int maxStep = 0;
  // Entries carry their own step number, so match on that field, not on the position in the list.
  std::vector<MarketingCampaignConfigElementStep> steps;

  FIELDS_DECLARED(MarketingCampaignConfig)
};

struct MarketingCampaignMiles {
  int current = 0;
  int next = 0;

  FIELDS_DECLARED(MarketingCampaignMiles)
};

struct MarketingCampaignService {
  std::string stat;
  int current = 0;
  int next = 0;

  FIELDS_DECLARED(MarketingCampaignService)
};

struct MarketingCampaignElementPool {
  int territoryId = 0;
  bool isHQ = false;
  int step = 0;
  GLOBAL::DateTime expireAt;
  VOTES::VoteRaw mcVote;  // without an id: none
  MarketingCampaignMiles mcMiles;
  std::vector<MarketingCampaignService> mcStats;

  FIELDS_DECLARED(MarketingCampaignElementPool)
};

struct MarketingCampaignBase {
  MarketingCampaignConfig config;
  std::vector<MarketingCampaignElementPool> pool;

  FIELDS_DECLARED(MarketingCampaignBase)
};

struct MarketingCampaignBaseRaw : GLOBAL::BaseMessage {
  MarketingCampaignBase mcPool;

  FIELDS_DECLARED(MarketingCampaignBaseRaw)
};

struct MarketingCampaignCardEffect {
  int id = 0;
  std::string effectType;  // "loose": nothing was won; "aircraft": a livery
  bool isInstantEffect = false;
  bool isRealTime = false;
  std::string label;
  std::string labelShort;
  std::string imagePath;
  std::string haul;
  std::string aircraftPath;
  // Held by value, so it exists for other effects as well and is then merely a default. Look at
  // effectType first.
  DUV_SKINS::Skin skin;

  FIELDS_DECLARED(MarketingCampaignCardEffect)
};

struct MarketingCampaignRewardCard {
  int rarity = 0;
  MarketingCampaignCardEffect cardEffect;

  FIELDS_DECLARED(MarketingCampaignRewardCard)
};

struct MarketingCampaignReward {
  // Together with step, the same pair of fields as in MarketingCampaignElementPool.
  int territoryId = 0;
  int step = 0;
  std::vector<MarketingCampaignRewardCard> cards;

  FIELDS_DECLARED(MarketingCampaignReward)
};

struct MarketingCampaignCardImagePath {
  // Compare with the rarity of a card to find the pictures for it.
  int rarity = 0;
  std::string imageBack;
  std::string imageFront;
  std::string imageBroken;

  FIELDS_DECLARED(MarketingCampaignCardImagePath)
};

struct MarketingCampaignRewardsBaseRaw : GLOBAL::BaseMessage {
  std::vector<MarketingCampaignReward> rewards;
  std::vector<MarketingCampaignCardImagePath> imagesByRarity;

  FIELDS_DECLARED(MarketingCampaignRewardsBaseRaw)
};

}  // namespace APIJSON::ALLIANCE::CV_JSON_Alliance
