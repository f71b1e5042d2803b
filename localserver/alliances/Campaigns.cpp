// Marketing campaigns: each week a pool of territories, whose steps the members pay for by vote, and on Monday cards.
#include "game/world/records/AllianceCampaigns.h"
#include "localserver/Recipes.h"
#include "localserver/alliances/CardPrizes.h"
#include "localserver/alliances/Fellows.h"
#include "localserver/alliances/Votes.h"
#include "localserver/company/Characteristics.h"
#include "localserver/ground/Dues.h"
#include "localserver/network/Routes.h"
#include "localserver/world/IconPictures.h"

namespace Local {
namespace {

// ---------------------------------------------------------------- The rules

constexpr std::size_t CampaignsInAPool = 4;
constexpr int BusyAirports = 80;  // whose territories are drawn
constexpr int LastStep = 5;
// Indexed by the step that is paid for. Step 0 is where a campaign starts and is never bought.
constexpr Money StepPrices[LastStep + 1] = {0, 10'000'000, 25'000'000, 50'000'000, 100'000'000, 200'000'000};
constexpr const char* CampaignStats[] = {"eco", "first"};  // punctuality and safety, a point a step
constexpr int RouteReductionAStep = 2;                     // percent

// In percent: the first rarity starts at 50 and gains 10 a step, so it has 80 at step 3, where the
// last one has only 12.
int ChanceAt(int step, int rarity) { return PrizesByRarity[rarity].chance + step * PrizesByRarity[rarity].chanceAStep; }

// The alliance is its owner.
struct Campaign : Row {
  int territory = 0;
  std::string airport;  // its busiest, by which the treasury's history names it
  bool isOfHeadquarters = false;
  int step = 0;
  // 0 once the last step is reached, as nothing is left to vote on.
  int vote = 0;  // on the next step

  // The whole sum for the step reached, not what the latest step adds: step 3 gives 300, at the
  // headquarters 450.
  int MilesAt(int reached) const { return reached * (isOfHeadquarters ? 150 : 100); }

  FIELDS(Campaign, Row, territory, airport, isOfHeadquarters, step, vote)
};

// About an alliance.
struct LastCampaignWeek : Row {
  int miles = 0;
  FIELDS(LastCampaignWeek, Row, miles)
};

// A player's, until he has fetched it.
struct CampaignReward : Row {
  int territory = 0;
  int step = 0;
  // Drawn when the week ends, so the time of fetching doesn't change the luck. A card that isn't
  // listed here has lost.
  std::vector<int> wonRarities;
  FIELDS(CampaignReward, Row, territory, step, wonRarities)
};

// ---------------------------------------------------------------- A week

Time NextMonday(Time time) { return time - SinceMonday(time) + Week; }

// Sets the step and replaces the vote, so that a campaign below the last step has one open vote on
// the next. It serves new campaigns and lost votes too, where the step stays and only the vote is
// new. At the last step it must stop early, because StepPrices has no entry beyond it. It books no
// money; that is left to the caller.
void MoveCampaignTo(State& state, const Alliance& alliance, const Campaign& campaign, int step) {
  if (const AllianceVote* former = state.Find<AllianceVote>(campaign.vote)) RemoveVote(state, *former);
  state.Change(campaign, [&](Campaign& moved) {
    moved.step = step;
    moved.vote = 0;
    if (step == LastStep) return;
    moved.vote = OpenVote(state, alliance,
                          {.kind = VoteKind::CampaignStep, .entity = campaign.territory, .cost = StepPrices[step + 1]})
                     .id;
  });
}

// The votes go with their campaigns, or members could go on voting on steps of a pool that is
// gone.
void DropPool(State& state, const Alliance& alliance) {
  for (const Campaign& campaign : state.AllOf<Campaign>(alliance)) {
    if (const AllianceVote* vote = state.Find<AllianceVote>(campaign.vote)) RemoveVote(state, *vote);
    state.Remove(campaign);
  }
}

// With dice of its own, so that joining an alliance changes nobody's luck.
void DrawPool(State& state, const Alliance& alliance) {
  DropPool(state, alliance);
  Random dice(static_cast<std::uint64_t>(state.Now() + alliance.id));
  // The set keeps the territories of a pool distinct. The first place is the alliance's own
  // airport, the others are drawn from the busy ones, and a territory that is already in the set
  // is skipped and drawn again. The loop ends only if the busy airports lie in enough different
  // territories to fill the pool.
  std::set<int> drawn;
  for (const Place* place = &TheWorld().At(alliance.airport); drawn.size() < CampaignsInAPool;
       place = TheWorld().Busiest()[static_cast<std::size_t>(dice.Range(0, BusyAirports))]) {
    const int territory = place->airport->TerritoryId();
    if (!drawn.insert(territory).second) continue;
    const Campaign campaign{
        .territory = territory, .airport = place->airport->i, .isOfHeadquarters = drawn.size() == 1};
    MoveCampaignTo(state, alliance, state.Add(alliance, campaign), 0);
  }
}

// Each rarity has its own throw, so a player can win several cards or none. The reward is added
// even when nothing was won, so that he still gets to see his lost cards.
void DealCards(State& state, const Row& player, const Campaign& campaign) {
  Random dice = state.Dice();
  CampaignReward reward{.territory = campaign.territory, .step = campaign.step};
  for (int rarity = 0; rarity < CardRarities; ++rarity) {
    if (dice.Range(0, 100) < ChanceAt(campaign.step, rarity)) reward.wonRarities.push_back(rarity);
  }
  state.Add(player, reward);
}

void EndCampaignWeek(State& state, const Due& due);
const DueKind CampaignWeeks{"campaignWeek", &EndCampaignWeek};

// Rivals among themselves run no campaigns.
void EndCampaignWeek(State& state, const Due& due) {
  const Alliance& alliance = state.Get<Alliance>(due.subject);
  // This is a copy that the Put below writes back. It holds what each member earned: a
  // headquarters at step 2 and another campaign at step 1 make 300 and 100, so 400 miles.
  LastCampaignWeek week = state.About<LastCampaignWeek>(alliance);
  week.miles = 0;
  for (const Campaign& campaign : state.AllOf<Campaign>(alliance)) {
    if (campaign.step == 0) continue;
    week.miles += campaign.MilesAt(campaign.step);
    for (const Membership& member : MembersOf(state, alliance)) {
      state.Change(member, [&](Membership& paid) { paid.earnedMiles += campaign.MilesAt(campaign.step); });
      // Rivals earn the miles like everybody, but only players get cards.
      if (!FindRival(member.id)) DealCards(state, member, campaign);
    }
  }
  state.Put(week);
  // The week that ended is paid out first. Without a player no further week is planned, and
  // BeginCampaigns starts them again when one joins.
  if (!HasPlayer(state, alliance)) return DropPool(state, alliance);
  DrawPool(state, alliance);
  CampaignWeeks.At(state, alliance, alliance.id, due.date + Week);
}

// A founder waits for Monday. Who joins rivals finds them in the middle of their week.
void BeginCampaigns(State& state, const Alliance& alliance, const Membership& member) {
  if (FindRival(member.id)) return;
  // A pool is drawn at once only if a rival leads and there is none yet, so a second player who
  // joins doesn't wipe out the steps already reached.
  if (FindRival(DirectorOf(state, alliance)) && state.AllOf<Campaign>(alliance).empty()) DrawPool(state, alliance);
  CampaignWeeks.At(state, alliance, alliance.id, NextMonday(state.Now()));
}
HOOK(MemberJoined, BeginCampaigns)

void FollowCampaignVote(State& state, const Alliance& alliance, const AllianceVote& vote, bool isWon) {
  if (vote.kind == VoteKind::NewPool && isWon) {
    BookTreasury(state, alliance, TreasuryCategory::Campaign, -vote.cost, "");
    DrawPool(state, alliance);
  }
  // A vote on a new pool belongs to no campaign and finds nothing here. A won step is booked
  // before the move, which removes the vote that holds the cost: from step 1 it takes 25 million,
  // and the next vote asks for 50. A lost one costs nothing and is opened again for the same step.
  for (const Campaign& campaign : state.Where(&Campaign::vote, vote.id)) {
    if (isWon) BookTreasury(state, alliance, TreasuryCategory::Campaign, -vote.cost, campaign.airport);
    MoveCampaignTo(state, alliance, campaign, campaign.step + (isWon ? 1 : 0));
  }
}
HOOK(VoteEnded, FollowCampaignVote)

// ---------------------------------------------------------------- What the members gain

int StepsReached(const State& state, const Alliance& alliance) {
  int steps = 0;
  for (const Campaign& campaign : state.AllOf<Campaign>(alliance)) steps += campaign.step;
  return steps;
}

void AddCampaignPoints(const State& state, const Airline& airline, CaracPoints& points) {
  const Alliance* own = FindAllianceOf(state, airline.id);
  if (!own) return;
  // Both characteristics gain the full sum of steps, at most 20 points each with four campaigns at
  // step 5.
  for (const char* stat : CampaignStats) points[CharacteristicIndex(stat)] += StepsReached(state, *own);
}
HOOK(AddingPoints, AddCampaignPoints)

void ReduceRouteByCampaign(const State& state, const Airline& airline, const Place& to, int& percent) {
  const Alliance* own = FindAllianceOf(state, airline.id);
  if (!own) return;
  // Adds to the percentage and doesn't set it, so other reductions remain. The territories of a
  // pool are distinct, so at most one campaign counts; at step 3 it takes off 6 percent.
  for (const Campaign& campaign : state.AllOf<Campaign>(*own)) {
    if (campaign.territory == to.airport->TerritoryId()) percent += RouteReductionAStep * campaign.step;
  }
}
HOOK(ReducingRoutePrice, ReduceRouteByCampaign)

// ---------------------------------------------------------------- Answers

void AddCampaignBonuses(const State& state, const Airline&, const Alliance& alliance,
                        CV_JSON_Alliance::MyAllianceRaw& reply) {
  for (const char* stat : CampaignStats) {
    auto& bonus = reply.allianceBonuses.statistics.emplace_back();
    bonus.label = stat;
    bonus.value = StepsReached(state, alliance);
    bonus.max = LastStep * static_cast<int>(CampaignsInAPool);
  }
  reply.allianceBonuses.milesPreviousCycle = state.About<LastCampaignWeek>(alliance).miles;
}
HOOK(DescribingMyAlliance, AddCampaignBonuses)

CV_JSON_Alliance::MarketingCampaignBaseRaw TellCampaigns(Visit& visit) {
  const State& state = visit.state;
  const Alliance& alliance = OwnAlliance(visit);
  CV_JSON_Alliance::MarketingCampaignBaseRaw reply;
  auto& config = reply.mcPool.config;
  config = {.rollCost = NewPoolCost, .rollIsAvailable = MayVoteOnNewPool(state, alliance), .maxStep = LastStep};
  for (int step = 1; step <= LastStep; ++step) {
    config.steps.push_back({.step = step, .reducLinePricePct = RouteReductionAStep * step, .price = StepPrices[step]});
    for (int rarity = 0; rarity < CardRarities; ++rarity)
      config.steps.back().rewards.push_back({rarity, ChanceAt(step, rarity)});
  }
  for (const Campaign& campaign : state.AllOf<Campaign>(alliance)) {
    // After the last step the next is told as 0, which also makes its miles 0.
    const int next = campaign.step == LastStep ? 0 : campaign.step + 1;
    auto& told = reply.mcPool.pool.emplace_back();
    told = {.territoryId = campaign.territory,
            .isHQ = campaign.isOfHeadquarters,
            .step = campaign.step,
            .expireAt = Date(NextMonday(state.Now())),
            .mcMiles = {campaign.MilesAt(campaign.step), campaign.MilesAt(next)}};
    if (const AllianceVote* vote = state.Find<AllianceVote>(campaign.vote))
      told.mcVote = Describe(state, *vote, visit.caller);
    for (const char* stat : CampaignStats) told.mcStats.push_back({stat, campaign.step, next});
  }
  return reply;
}
ANSWER("GET /alliance/mc/pool", TellCampaigns)

CV_JSON_Alliance::MarketingCampaignCardEffect PayOutCard(Visit& visit, const CampaignReward& reward, int rarity) {
  if (std::ranges::count(reward.wonRarities, rarity) == 0) return {.effectType = "loose"};
  const CardPrize& prize = PrizesByRarity[rarity];
  // The prize grows with the step: the first rarity at step 3 counts 6, books 6 million dollars
  // and is labelled with the 6 alone.
  const int count = prize.countAStep * reward.step;
  Book(visit.state, visit.Airline(), AllianceBookings, count * prize.unit,
       {.label = OwnAlliance(visit).name, .currency = prize.currency});
  return {.id = rarity + 1,
          .effectType = prize.effect,
          .isInstantEffect = true,
          .label = Format(prize.label, count),
          .imagePath = IconPicturePath(prize.icon, HueOfRarity(rarity))};
}

CV_JSON_Alliance::MarketingCampaignRewardsBaseRaw HandOutRewards(Visit& visit) {
  CV_JSON_Alliance::MarketingCampaignRewardsBaseRaw reply;
  for (const CampaignReward& reward : visit.state.AllOf<CampaignReward>(visit.Airline())) {
    reply.rewards.push_back({reward.territory, reward.step, {}});
    for (int rarity = 0; rarity < CardRarities; ++rarity)
      reply.rewards.back().cards.push_back({rarity, PayOutCard(visit, reward, rarity)});
    // Describing the cards above has already paid them out, so the reward must go, or the next
    // request would pay it again.
    visit.state.Remove(reward);
  }
  for (int rarity = 0; rarity < CardRarities; ++rarity) reply.imagesByRarity.push_back(CardPicturesOf(rarity));
  return reply;
}
ANSWER("POST /alliance/mc/rewards", HandOutRewards)

// The steps that the campaigns of a new pool have reached, that of the headquarters first.
void AddWrittenCampaigns(State& state, const Airline& airline, const std::vector<int>& steps) {
  const Alliance& alliance = AllianceOf(state, airline.id);
  DrawPool(state, alliance);
  // The steps are matched by position, which relies on the rows coming in the order in which
  // DrawPool added them. Campaigns beyond the end of the list stay at step 0, and the treasury
  // pays for none of this.
  const Rows<Campaign> pool = state.AllOf<Campaign>(alliance);
  for (std::size_t i = 0; i < steps.size(); ++i) {
    if (i >= pool.size() || steps[i] < 0 || steps[i] > LastStep) throw Refusal("No pool has these steps");
    MoveCampaignTo(state, alliance, pool[i], steps[i]);
  }
}
RECIPE("allianceCampaigns", Stage::Present, AddWrittenCampaigns)

}  // namespace

// There must be a pool to replace, so a founder can't ask for a new one before his first Monday.
bool MayVoteOnNewPool(const State& state, const Alliance& alliance) {
  return SwitchesOf(state).campaigns && !state.AllOf<Campaign>(alliance).empty() &&
         !IsVoteRunning(state, alliance, VoteKind::NewPool);
}

}  // namespace Local
