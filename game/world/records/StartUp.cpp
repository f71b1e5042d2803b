/*
 * Lists the members of both start-up payloads and of the records inside them. Loading1, Loading2
 * and AdsResult extend GLOBAL::BaseMessage, and the rest pass void. AdsResult belongs to the
 * BUSINESS namespace, but its one member is the Ads record of LOADING, whose list stands above.
 */
#include "game/world/records/StartUp.h"

namespace APIJSON::LOADING {

FIELDS_DEFINED(CardHolderStatus, void, enabled)
FIELDS_DEFINED(SpecialEvents, void, label, day, start, end)
FIELDS_DEFINED(LineDistance, void, airlineTotal, alertThreshold, limit, freezeEnabled, canFreezeHubs)
FIELDS_DEFINED(AllianceFeaturesEnabled, void, isAllianceDonationEnabled, isAllianceMarketingCampaignEnabled,
               isAllianceVoteEnabled)
FIELDS_DEFINED(Pastilles, void, id, label, image)
FIELDS_DEFINED(Loading1, GLOBAL::BaseMessage, stepTuto, profile, list, rankingMagnate, cardHolderStatus, specialEvents,
               lineDistance, auctionRules, isAllianceEnabled, allianceFeaturesEnabled, isChatEnabled, pastilles,
               hasAlreadyPaid)
FIELDS_DEFINED(VideoInfo, void, used, reduceTime)
FIELDS_DEFINED(SpeedUp, void, isActive, threshold, sessionTime, adsList, renewTime)
FIELDS_DEFINED(Ads, void, speedUp)
FIELDS_DEFINED(Loading2, GLOBAL::BaseMessage, agenda, premium, ads, hasFunnel, playerCountryCode)

}  // namespace APIJSON::LOADING

namespace APIJSON::BUSINESS {

FIELDS_DEFINED(AdsResult, GLOBAL::BaseMessage, ads)

}  // namespace APIJSON::BUSINESS
