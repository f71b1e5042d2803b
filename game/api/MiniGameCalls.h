#pragma once

#include <optional>

#include "game/api/ServerCall.h"
#include "game/world/records/MiniGames.h"

// The slot machine. The server draws.
namespace Api::SlotCockpitCalls {

namespace SlotCockpitGame = APIJSON::SlotCockpitGame;

// clang-format off
inline constexpr ServerCall<SlotCockpitGame::RulesResult()>
    Rules{"COCKPITASOUS_Rules", "GET /cockpitASous/rules"};
inline constexpr ServerCall<SlotCockpitGame::PlayResults(bool shouldDisplayLoading)>
    Play{"COCKPITASOUS_Result", "POST /cockpitASous/play", "", {.loaderWhen = 0}};
// Coins for tickets.
inline constexpr ServerCall<SlotCockpitGame::Exchange(std::optional<int> exchangeOption)>
    Exchange{"COCKPITASOUS_Exchange", "POST /cockpitASous/exchange", "exchangeOption={0}"};
// clang-format on
// The tickets for a watched video.
Observable<SlotCockpitGame::ValidateAds> ValidateAds();

}  // namespace Api::SlotCockpitCalls

// The wheel of travel cards. A watched video may give a further turn.
namespace Api::WheelTCGamesCalls {

namespace WHEELTCGAME = APIJSON::WHEELTCGAME;

// clang-format off
inline constexpr ServerCall<WHEELTCGAME::RulesResult()>
    Rules{"WHEELTCGAME_Rules", "GET /wheelTCGame/rules"};
// clang-format on
Observable<WHEELTCGAME::PlayResult> Play(bool hadAd);
Observable<WHEELTCGAME::PlayResult> Replay(bool hadAd);

}  // namespace Api::WheelTCGamesCalls
