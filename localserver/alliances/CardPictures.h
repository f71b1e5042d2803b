#pragma once

#include "game/world/records/AllianceCampaigns.h"

// The cards that campaigns bring: a back, a front and a broken front in the colour of each rarity.
namespace Local {

inline constexpr int CardRarities = 4;

int HueOfRarity(int rarity);
APIJSON::ALLIANCE::CV_JSON_Alliance::MarketingCampaignCardImagePath CardPicturesOf(int rarity);

}  // namespace Local
