#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/world/records/AllianceVotes.h"
#include "localserver/alliances/Alliances.h"

// What the members of an alliance decide together. A vote runs for a day from its first ballot.
namespace Local {

namespace VoteKind {
inline constexpr const char* Director = "leader";
inline constexpr const char* Headquarters = "headquarter";
inline constexpr const char* NewPool = "campaign_rerollpool";
inline constexpr const char* CampaignStep = "campaign_invest";  // shown with its campaign, not in the list
}  // namespace VoteKind

struct Ballot {
  int voter = 0;
  int value = 0;  // 0: against

  FIELDS_DECLARED(Ballot)
};

// The alliance is its owner.
struct AllianceVote : Row {
  std::string kind;
  int entity = -1;  // an airport, a territory
  Money cost = 0;   // taken when it is won
  std::vector<Ballot> ballots;
  Time endsAt = 0;  // 0: nobody has voted yet
  bool isOver = false;
  std::string canceledBy;
  // Members come and go: these two are kept as they were at the end.
  std::vector<APIJSON::VOTES::ChoiceRaw> finalChoices;
  int finalVoters = 0;

  FIELDS_DECLARED(AllianceVote)
};

const AllianceVote& OpenVote(State& state, const Alliance& alliance, const AllianceVote& vote);
void RemoveVote(State& state, const AllianceVote& vote);
bool IsVoteRunning(const State& state, const Alliance& alliance, std::string_view kind);
APIJSON::VOTES::VoteRaw Describe(const State& state, const AllianceVote& vote, int viewer);

// The treasury holds the cost of one that is won. Those about campaigns book it here.
inline constinit Hook<State&, const Alliance&, const AllianceVote&, bool /*isWon*/> VoteEnded;

// Of the campaigns.
inline constexpr Money NewPoolCost = 15'000'000;
bool MayVoteOnNewPool(const State& state, const Alliance& alliance);

}  // namespace Local
