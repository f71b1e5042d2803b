/*
 * Lists the fields of the marketing campaign records. They end in two replies, one with the rules
 * and the pool of campaigns, the other with the cards won and their pictures.
 */
#include "game/world/records/AllianceCampaigns.h"

namespace APIJSON::ALLIANCE::CV_JSON_Alliance {

// The lists name only a record's own fields. The two replies also give GLOBAL::BaseMessage as
// their base, and the parts give void because they have none.
FIELDS_DEFINED(MarketingCampaignConfigElementReward, void, rarity, probaPct)
FIELDS_DEFINED(MarketingCampaignConfigElementStep, void, step, rewards, reducLinePricePct, price)
FIELDS_DEFINED(MarketingCampaignConfig, void, rollCost, rollIsAvailable, maxStep, steps)
FIELDS_DEFINED(MarketingCampaignMiles, void, current, next)
FIELDS_DEFINED(MarketingCampaignService, void, stat, current, next)
FIELDS_DEFINED(MarketingCampaignElementPool, void, territoryId, isHQ, step, expireAt, mcVote, mcMiles, mcStats)
FIELDS_DEFINED(MarketingCampaignBase, void, config, pool)
FIELDS_DEFINED(MarketingCampaignBaseRaw, GLOBAL::BaseMessage, mcPool)
FIELDS_DEFINED(MarketingCampaignCardEffect, void, id, effectType, isInstantEffect, isRealTime, label, labelShort,
               imagePath, haul, aircraftPath, skin)
FIELDS_DEFINED(MarketingCampaignRewardCard, void, rarity, cardEffect)
FIELDS_DEFINED(MarketingCampaignReward, void, territoryId, step, cards)
FIELDS_DEFINED(MarketingCampaignCardImagePath, void, rarity, imageBack, imageFront, imageBroken)
FIELDS_DEFINED(MarketingCampaignRewardsBaseRaw, GLOBAL::BaseMessage, rewards, imagesByRarity)

}  // namespace APIJSON::ALLIANCE::CV_JSON_Alliance
