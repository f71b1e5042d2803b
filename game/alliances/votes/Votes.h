#pragma once

#include <string_view>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"
#include "game/world/models/AllianceVotes.h"

namespace AlliancesVoteTypeConstants {
inline constexpr std::string_view Leader = "leader";
inline constexpr std::string_view ChooseCampaignCountry = "campaign_invest";
inline constexpr std::string_view NewCampaignPool = "campaign_rerollpool";
inline constexpr std::string_view SISO = "headquarter";
}  // namespace AlliancesVoteTypeConstants

namespace AlliancesVoteConstants {
inline constexpr Color HasVotedColor = Color::FromRgba(0xFFD400FF);  // the player's own choice, and a result
}

// A page of the votes, after whoever else is reading one: the calls share their name.
Observable<std::pair<std::vector<Models::Alliance::Vote>, APIJSON::GLOBAL::Pagination>> VotesListInTurn(int page);
