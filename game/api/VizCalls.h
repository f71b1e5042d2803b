/*
 * Offers the rules as a constant call, while Play and EndGame are functions because they must fill
 * and encipher a record before they can send.
 */
#pragma once

#include "game/api/ServerCall.h"
#include "game/world/records/Viz.h"

// The mini-game that repairs aircraft.
namespace Api::VizCalls {

namespace MAINTENANCE = APIJSON::MAINTENANCE;

// clang-format off
inline constexpr ServerCall<MAINTENANCE::VizRulesResult()>
    Rules{"MAINTENANCE_VizRules", "GET /maintenance/viz/2.0.1/rules"};
// clang-format on

Observable<MAINTENANCE::VizPlayResult> Play(bool hasSeenAds);
Observable<MAINTENANCE::VizEndGameResult> EndGame(int billets, int objects, int finalMultiplier, int cvcoins,
                                                  bool withPiston);

}  // namespace Api::VizCalls
