/*
 * Carries the votes of an alliance from opening to outcome. OpenVote stores a vote without an end;
 * the first CastBallot sets the end and, like each later one, the time of the next rival's ballot,
 * so LetRivalVote and CastBallot keep each other going. When the end is due, DecideVote picks the
 * leading choice, has CloseVote freeze the result, applies it and raises VoteEnded. Until then
 * choices and voters are worked out anew from the present members at each call. The answers at the
 * end list the votes, open them and take the players' ballots through the same functions.
 */
#include "localserver/alliances/Votes.h"

#include "game/world/records/BadgeNotifications.h"
#include "localserver/Pages.h"
#include "localserver/Recipes.h"
#include "localserver/alliances/Fellows.h"
#include "localserver/alliances/Territories.h"
#include "localserver/ground/Dues.h"

namespace Local {

namespace VOTES = APIJSON::VOTES;

FIELDS_DEFINED(Ballot, void, voter, value)
FIELDS_DEFINED(AllianceVote, Row, kind, entity, cost, ballots, endsAt, isOver, canceledBy, finalChoices, finalVoters)

// ---------------------------------------------------------------- How it stands

namespace {

constexpr Time VotingTime = Day;
// A day has room for 57 such gaps.
constexpr Time BetweenBallotsOfRivals = 25 * Minute;  // in time for a full alliance
// Must stay below every other choice and above the -1 of LeadingValue, since DecideVote takes a
// greater value for a win.
constexpr int Against = 0;

// A vote about an airport is favoured by choosing the airport's own number, one without an entity
// (-1) by choosing 1. Neither can be mistaken for Against.
int InFavorValue(const AllianceVote& vote) { return vote.entity > 0 ? vote.entity : 1; }

// The pointer leads into the vote's list of ballots, so don't use it after a ballot has been added
// or removed. It is null for someone who hasn't voted.
const Ballot* FindBallot(const AllianceVote& vote, int voter) {
  const auto found = std::ranges::find(vote.ballots, voter, &Ballot::voter);
  return found == vote.ballots.end() ? nullptr : &*found;
}

std::vector<int> VotersOf(const State& state, const AllianceVote& vote) {
  std::vector<int> voters;
  for (const Membership& member : state.Where(&Membership::alliance, vote.airline)) {
    // Someone who lost the right after voting still counts, so there are never more ballots than
    // voters.
    if (HasRight(state, member, Right::CAST_VOTE) || FindBallot(vote, member.id)) voters.push_back(member.id);
  }
  return voters;
}

// In a tie the first wins: against, or the member of longest standing.
std::vector<VOTES::ChoiceRaw> ChoicesOf(const State& state, const AllianceVote& vote) {
  if (vote.isOver) return vote.finalChoices;
  std::vector<VOTES::ChoiceRaw> choices;
  if (vote.kind == VoteKind::Director) {
    for (const Membership& member : state.Where(&Membership::alliance, vote.airline)) {
      // The choice's value is the member's id, which DecideVote later hands to MakeDirector.
      if (member.role != AlliancesConstants::LeaderId) choices.push_back({CarrierOf(state, member.id).name, member.id});
    }
  } else {
    choices = {{"Against", Against}, {"In favour", InFavorValue(vote)}};
  }
  for (auto& choice : choices)
    choice.count = static_cast<int>(std::ranges::count(vote.ballots, choice.value, &Ballot::value));
  return choices;
}

// -1 while nobody has chosen any.
int LeadingValue(const std::vector<VOTES::ChoiceRaw>& choices) {
  const auto best = std::ranges::max_element(choices, {}, &VOTES::ChoiceRaw::count);
  // The list is empty when a leader without other members is asked about a new director, so the
  // end is tested before the count is read.
  return best == choices.end() || best->count == 0 ? -1 : best->value;
}

bool MayVote(const State& state, const AllianceVote& vote, int airline) {
  return !vote.isOver && !FindBallot(vote, airline) && std::ranges::count(VotersOf(state, vote), airline) != 0;
}

}  // namespace

VOTES::VoteRaw Describe(const State& state, const AllianceVote& vote, int viewer) {
  const Ballot* own = FindBallot(vote, viewer);
  const std::vector<VOTES::ChoiceRaw> choices = ChoicesOf(state, vote);
  // isValidated tells that the vote ran its course, not that it was won: a majority against leaves
  // canceledBy empty too. For expireIn, -1 means that the day hasn't begun, and for selfVote that
  // the viewer has no ballot.
  return {.id = vote.id,
          .typeKey = vote.kind,
          .isValidated = vote.isOver && vote.canceledBy.empty(),
          .canceledBy = vote.canceledBy,
          .expireIn = vote.endsAt == 0 ? -1 : state.SecondsUntil(vote.endsAt),
          .entityId = vote.entity,
          .currentBest = LeadingValue(choices),
          .selfVote = own ? own->value : -1,
          .choices = choices,
          .maxVoters = vote.isOver ? vote.finalVoters : static_cast<int>(VotersOf(state, vote).size()),
          .countVoters = static_cast<int>(vote.ballots.size()),
          .cost = vote.cost,
          .airlineCanVote = MayVote(state, vote, viewer)};
}

// A vote that still waits for its first ballot counts as running, so it blocks a second one of its
// kind.
bool IsVoteRunning(const State& state, const Alliance& alliance, std::string_view kind) {
  return std::ranges::any_of(state.AllOf<AllianceVote>(alliance),
                             [&](const AllianceVote& vote) { return vote.kind == kind && !vote.isOver; });
}

// ---------------------------------------------------------------- Its day

namespace {

void LetRivalVote(State& state, const Due& due);
void DecideVote(State& state, const Due& due);
// Both kinds need their functions declared beforehand, because these lead back to the kinds:
// LetRivalVote through CastBallot, DecideVote through CloseVote.
const DueKind BallotsOfRivals{"allianceBallot", &LetRivalVote};
const DueKind VoteEnds{"allianceVoteEnd", &DecideVote};

// Doesn't check whether the voter may vote or whether the value is among the choices; callers do
// that first.
void CastBallot(State& state, const AllianceVote& vote, Ballot ballot) {
  const Alliance& alliance = state.Get<Alliance>(vote.airline);
  state.Change(vote, [&](AllianceVote& cast) {
    cast.ballots.push_back(ballot);
    // Later ballots don't prolong the vote.
    if (cast.endsAt == 0) cast.endsAt = state.Now() + VotingTime;
  });
  // Relies on vote referring to the stored row, whose end may just have been set above.
  VoteEnds.At(state, alliance, vote.id, vote.endsAt);
  BallotsOfRivals.At(state, alliance, vote.id, state.Now() + BetweenBallotsOfRivals);
}

// They go with the leading choice, but for every fourth ballot.
void LetRivalVote(State& state, const Due& due) {
  const AllianceVote& vote = state.Get<AllianceVote>(due.subject);
  const std::vector<int> rivals = RivalMembersOf(state, state.Get<Alliance>(vote.airline));
  const auto voter = std::ranges::find_if(rivals, [&](int rival) { return MayVote(state, vote, rival); });
  const std::vector<VOTES::ChoiceRaw> choices = ChoicesOf(state, vote);
  // No new date is set here, so the rivals' ballots stop once none of them may vote. It also
  // protects front() and back() below from an empty list.
  if (voter == rivals.end() || choices.empty()) return;
  // Without any ballot the rivals start with the last choice: in favour, or the candidate listed
  // last.
  const int leading = LeadingValue(choices) < 0 ? choices.back().value : LeadingValue(choices);
  const int other = (leading == choices.front().value ? choices.back() : choices.front()).value;
  // With 3 ballots for and none against, the next rival votes against; with 4 there he follows the
  // lead again. Ballots of players count in this as well.
  CastBallot(state, vote, {*voter, vote.ballots.size() % 4 == 3 ? other : leading});
}

void CloseVote(State& state, const AllianceVote& vote, const std::string& canceledBy) {
  // Collected while the vote is still open, for the members' records and for finalVoters alike.
  const std::vector<int> voters = VotersOf(state, vote);
  for (const int voter : voters) {
    state.Change(state.Get<Membership>(voter), [&](Membership& member) {
      // Each voter had the chance, but only those with a ballot get votesCast too, so the two
      // numbers give a turnout.
      ++member.votesHeld;
      member.votesCast += FindBallot(vote, voter) ? 1 : 0;
    });
  }
  state.Change(vote, [&](AllianceVote& closed) {
    // Has to come before isOver is set: from then on ChoicesOf returns finalChoices instead of
    // counting the ballots.
    closed.finalChoices = ChoicesOf(state, vote);
    closed.finalVoters = static_cast<int>(voters.size());
    closed.canceledBy = canceledBy;
    closed.endsAt = state.Now();
    closed.isOver = true;
  });
  // Without this, a rival's ballot or a second decision could still come due for a closed vote.
  BallotsOfRivals.Cancel(state, vote.id);
  VoteEnds.Cancel(state, vote.id);
}

void DecideVote(State& state, const Due& due) {
  const AllianceVote& vote = state.Get<AllianceVote>(due.subject);
  const Alliance& alliance = state.Get<Alliance>(vote.airline);
  const int best = LeadingValue(ChoicesOf(state, vote));
  // Money matters only if the vote would be won. A cost of 22,500,000 fails with 20,000,000 in the
  // treasury, but passes with exactly 22,500,000.
  const bool lacksMoney = best > Against && vote.cost > Treasury(state, alliance);
  // "no_ballot" is possible although the day begins with a ballot, because TakeBackBallots may
  // have removed them all since.
  CloseVote(state, vote, best < 0 ? "no_ballot" : lacksMoney ? "no_money" : "");

  const bool isWon = best > Against && !lacksMoney;
  if (isWon && vote.kind == VoteKind::Director) MakeDirector(state, alliance, best);
  if (isWon && vote.kind == VoteKind::Headquarters) {
    BookTreasury(state, alliance, TreasuryCategory::Relocation, -vote.cost, TheWorld().At(vote.entity).airport->i);
    state.Change(alliance, [&](Alliance& moved) {
      moved.airport = vote.entity;
      // DraftVote multiplies the price by this number, so each move makes the next one dearer.
      ++moved.relocations;
    });
  }
  // Raised for lost votes as well, and after the outcome has been applied, so that listeners find
  // the new state.
  VoteEnded(state, alliance, vote, isWon);
}

void TakeBackBallots(State& state, const Alliance& alliance, const Membership& leaver) {
  for (const AllianceVote& vote : state.AllOf<AllianceVote>(alliance)) {
    if (vote.isOver) continue;
    state.Change(vote, [&](AllianceVote& changed) {
      std::erase_if(changed.ballots, [&](const Ballot& ballot) {
        // Ballots for a candidate who leaves go too, and their voters may choose again. The end of
        // the vote stays where it was.
        return ballot.voter == leaver.id || (vote.kind == VoteKind::Director && ballot.value == leaver.id);
      });
    });
  }
}
HOOK(MemberLeaving, TakeBackBallots)

}  // namespace

// Rivals spend nothing on a campaign before a player has said something.
const AllianceVote& OpenVote(State& state, const Alliance& alliance, const AllianceVote& vote) {
  const AllianceVote& opened = state.Add(alliance, vote);
  if (vote.kind != VoteKind::CampaignStep) BallotsOfRivals.At(state, alliance, opened.id, state.Now() + Hour);
  return opened;
}

void RemoveVote(State& state, const AllianceVote& vote) {
  // Both dates carry the vote's id and would otherwise come due for a row that is gone.
  BallotsOfRivals.Cancel(state, vote.id);
  VoteEnds.Cancel(state, vote.id);
  state.Remove(vote);
}

// ---------------------------------------------------------------- Answers

namespace {

std::vector<VOTES::VoteTypeRaw> VoteTypesOf(const State& state, const Alliance& alliance) {
  // The leader is no candidate, so it takes a second member.
  const bool hasCandidates = MembersOf(state, alliance).size() > 1;
  return {{VoteKind::Director, "New director", hasCandidates && !IsVoteRunning(state, alliance, VoteKind::Director)},
          {VoteKind::Headquarters, "New headquarters", !IsVoteRunning(state, alliance, VoteKind::Headquarters)},
          {VoteKind::NewPool, "New campaigns", MayVoteOnNewPool(state, alliance)}};
}

void AddVoteTypes(Visit& visit, APIJSON::LOADING::BadgeNotification& reply) {
  if (const Alliance* own = FindAllianceOf(visit.state, visit.caller)) reply.voteTypes = VoteTypesOf(visit.state, *own);
}
HOOK(Replying<APIJSON::LOADING::BadgeNotification>, AddVoteTypes)

// The running ones first, then the latest.
VOTES::VoteListBase TellVotes(Visit& visit) {
  const Alliance& alliance = OwnAlliance(visit);
  Rows<AllianceVote> votes = visit.state.AllOf<AllianceVote>(alliance);
  // Taken out before the paging, so that the pages are filled with votes that are shown.
  std::erase_if(votes, [](const AllianceVote& vote) { return vote.kind == VoteKind::CampaignStep; });
  std::ranges::sort(votes, {}, [](const AllianceVote& vote) { return std::pair(vote.isOver, -vote.id); });
  VOTES::VoteListBase reply;
  for (const AllianceVote& vote :
       PageOf(votes, visit.NumberOr("page", 1, {.min = 1}), AllianceRules::ItemsAPage, reply)) {
    reply.votes.push_back(Describe(visit.state, vote, visit.caller));
  }
  reply.voteTypes = VoteTypesOf(visit.state, alliance);
  return reply;
}
ANSWER("GET /alliance/votes/list", TellVotes)

// The first move of the headquarters is free.
AllianceVote DraftVote(const Alliance& alliance, const std::string& kind, int airport) {
  if (kind != VoteKind::Headquarters) return {.kind = kind, .cost = kind == VoteKind::NewPool ? NewPoolCost : 0};
  if (airport == alliance.airport) throw Refusal("The headquarters are there already");
  const int territory = TheWorld().At(airport).airport->TerritoryId();
  // At level 9 the base is 22,500,000: nothing with 0 relocations, 22,500,000 after one,
  // 45,000,000 after two. The price is fixed in the vote and isn't worked out again at its end.
  return {
      .kind = kind, .entity = airport, .cost = FiguresOfTerritory(territory).preRelocationPrice * alliance.relocations};
}

VOTES::VoteNewBase OpenNewVote(Visit& visit) {
  State& state = visit.state;
  const std::string kind = visit.Text("typeKey");
  const bool isMove = kind == VoteKind::Headquarters;
  const Alliance& alliance = isMove ? DirectedAlliance(visit) : OwnAlliance(visit, Right::CAST_VOTE);
  if (!SwitchesOf(state).votes) throw Refusal("This is switched off at the moment");
  // This also turns away unknown kinds and campaign steps, which VoteTypesOf doesn't list.
  if (std::ranges::none_of(VoteTypesOf(state, alliance),
                           [&](const auto& type) { return type.key == kind && type.isAvailable; })) {
    throw Refusal("Such a vote can't be opened now");
  }
  VOTES::VoteNewBase reply;
  const AllianceVote draft = DraftVote(alliance, kind, isMove ? visit.Number("entityId") : -1);
  reply.vote = Describe(state, OpenVote(state, alliance, draft), visit.caller);
  // Asked again after the opening, so that a new director or headquarters vote shows its kind as
  // taken.
  reply.voteTypes = VoteTypesOf(state, alliance);
  return reply;
}
ANSWER("POST /alliance/votes/new", OpenNewVote)

VOTES::VoteChooseBase ChooseInVote(Visit& visit) {
  State& state = visit.state;
  const Alliance& alliance = OwnAlliance(visit, Right::CAST_VOTE);
  const AllianceVote* vote = state.Find<AllianceVote>(visit.Number("voteId"));
  // An id that isn't found and a vote of another alliance get the same answer as one that has
  // ended.
  if (!vote || vote->airline != alliance.id || vote->isOver) throw Refusal("This vote is over");
  const int value = visit.Number("choiceValue");
  if (std::ranges::count(ChoicesOf(state, *vote), value, &VOTES::ChoiceRaw::value) == 0)
    throw Refusal("This can't be chosen");
  // The same ballot again comes from a client whose reply was lost.
  const Ballot* earlier = FindBallot(*vote, visit.caller);
  if (earlier && earlier->value != value) throw Refusal("You have voted already");
  // A repeated ballot skips this and gets the present state of the vote as its reply.
  if (!earlier) CastBallot(state, *vote, {visit.caller, value});
  VOTES::VoteChooseBase reply;
  reply.vote = Describe(state, *vote, visit.caller);
  return reply;
}
ANSWER("POST /alliance/votes/choose", ChooseInVote)

// ---------------------------------------------------------------- Recipes

// One that is over has changed nothing. One without ballots waits for the player's.
struct AllianceVoteRecipe {
  std::string kind;
  std::string headquarters;
  std::vector<int> ballots;  // of the rivals: the number of the choice, "against" being the first
  bool isOver = false;
  std::string canceledBy;
  FIELDS(AllianceVoteRecipe, void, kind, headquarters, ballots, isOver, canceledBy)
};

void AddWrittenVotes(State& state, const Airline& airline, const std::vector<AllianceVoteRecipe>& recipes) {
  const Alliance& alliance = AllianceOf(state, airline.id);
  const std::vector<int> rivals = RivalMembersOf(state, alliance);
  for (const AllianceVoteRecipe& recipe : recipes) {
    // Each ballot needs a rival of its own, because they are handed out by position below.
    if (rivals.size() < recipe.ballots.size()) throw Refusal("There aren't so many rivals");
    const int airport = recipe.headquarters.empty() ? -1 : TheWorld().At(recipe.headquarters).airport->id;
    const AllianceVote& vote = OpenVote(state, alliance, DraftVote(alliance, recipe.kind, airport));
    for (std::size_t i = 0; i < recipe.ballots.size(); ++i) {
      // at() throws when a recipe names a choice that doesn't exist.
      CastBallot(state, vote,
                 {rivals[i], ChoicesOf(state, vote).at(static_cast<std::size_t>(recipe.ballots[i])).value});
    }
    // Takes back the date that OpenVote has set, so no rival begins. With ballots, the dates from
    // CastBallot stay and the vote runs on.
    if (recipe.ballots.empty()) BallotsOfRivals.Cancel(state, vote.id);
    // Goes past DecideVote, so nothing is paid or moved and VoteEnded isn't raised.
    if (recipe.isOver) CloseVote(state, vote, recipe.canceledBy);
  }
}
RECIPE("allianceVotes", Stage::Present, AddWrittenVotes)

}  // namespace
}  // namespace Local
