/*
 * Lists the fields of two sets of ranking records that share type names but not their fields. The
 * profit is structuralProfit in the first and structuralprofit in the second, so a list can't be
 * copied between them.
 */
#include "game/world/records/Rankings.h"

namespace APIJSON::RANKING {

FIELDS_DEFINED(Airline, void, id, name)
FIELDS_DEFINED(RankedPlayer, void, rank, airline, valorization, structuralProfit, stars)
FIELDS_DEFINED(RankingResult, GLOBAL::BaseMessage, list)

}  // namespace APIJSON::RANKING

namespace APIJSON::RANKINGMAGNATESEASON {

FIELDS_DEFINED(Rewards, void, dollars, TC, ZuRedod)
FIELDS_DEFINED(Gains, void, badgeId, rewards)
FIELDS_DEFINED(Airline, void, id, name, isBannedName, isFromSameAlliance, gains)
FIELDS_DEFINED(RankedPlayer, void, rank, airline, valorization, structuralprofit, stars)
FIELDS_DEFINED(Badge, void, id, title, picture)
FIELDS_DEFINED(RankingResult, GLOBAL::BaseMessage, list, badges)

}  // namespace APIJSON::RANKINGMAGNATESEASON
