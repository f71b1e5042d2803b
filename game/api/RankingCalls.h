#pragma once

#include "game/api/ServerCall.h"
#include "game/world/records/Rankings.h"

// Pages begin at 1; -1 is the one that the player is on.
namespace Api::RankingCalls {

// clang-format off
inline constexpr ServerCall<APIJSON::RANKING::RankingResult(int page)>
    Ranking{"RANKING_Ranking", "GET /ranking/{0|}"};

}  // namespace Api::RankingCalls

namespace Api::RankingMagnateSeasonCalls {

inline constexpr ServerCall<APIJSON::RANKINGMAGNATESEASON::RankingResult(int page, int season)>
    Ranking{"RANKINGMAGNATESEASON_RankingMagnateSeason", "GET /rankingMagnateSeason/{0|null}/{1}"};
// clang-format on

}  // namespace Api::RankingMagnateSeasonCalls
