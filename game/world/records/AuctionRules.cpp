/*
 * Defines the field lists that the header declares for the auction pool and the auction rules;
 * void as second argument marks a record without a base.
 */
#include "game/world/records/AuctionRules.h"

namespace APIJSON::LOADING {

FIELDS_DEFINED(AuctionPool, void, key, minStars, maxStars)
FIELDS_DEFINED(AuctionRules, void, minRaise, maxRaise, minAuctionHourDuration, maxAuctionHourDuration,
               minAuctionPricePercentAllowed, maxAuctionPricePercentAllowed, putUpFeePercent, purchaseFeePercent,
               countMaxAuction, maxSpentInBidSince, maxBidByDay, isAuctionEnabled, isAuctionUnlocked,
               countStarsToUnlock, refreshMinTime, pools, airlinePool)

}  // namespace APIJSON::LOADING
