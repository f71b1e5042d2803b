/*
 * Turns raw server records for an alliance into game models and checks the values derived from
 * them: donations, roles, votes, campaigns, reward cards and map routes. A test fills a raw record
 * by hand or parses it from JSON, builds the model and reads the result. Votes and campaigns also
 * depend on the server clock, which the first fixture pins. The route tests push routes into a
 * shared container and flip shared map options, so what they read depends on the airports loaded
 * beforehand and on the options set so far.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/reflect/Json.h"
#include "game/foundation/text/Clocks.h"
#include "game/world/AirlineInfo.h"
#include "game/world/AlliancesRoutesData.h"
#include "game/world/DUVContainer.h"
#include "game/world/models/AllianceCampaigns.h"
#include "game/world/models/AllianceVotes.h"
#include "game/world/models/Alliances.h"
#include "tests/support/GameTest.h"

using namespace APIJSON::ALLIANCE;
using APIJSON::VOTES::VoteRaw;
using Models::ServicesCharacteristics;
using Models::Alliance::Vote;

namespace {

// Pins the server clock at 10:00 on 5 March 2024. Expiry checks compare against it, so dates
// written in the tests must be read relative to that moment.
class AllianceModels : public testing::Test {
 protected:
  AllianceModels() { Single<ServerTime>().SetTime(DateTime(2024, 3, 5, 10)); }

  GameTest game;
};

TEST_F(AllianceModels, AGiftIsWorthMiles) {
  struct Case {
    CV_JSON_Alliance::DonationRaw rules;
    std::int64_t gift;
    std::int64_t miles;
  };
  const auto rules = [](std::int64_t milesMax, int donationMax, float rate, std::int64_t sp, std::int64_t spMin) {
    CV_JSON_Alliance::DonationRaw raw;
    raw.milesMax = milesMax;
    raw.donationMax = donationMax;
    raw.donationRate = rate;
    raw.sp = sp;
    raw.spMin = spMin;
    return raw;
  };
  // Both halves are needed: 2.5 going to 2 rules out rounding up, and 3.5 going to 4 rules out
  // cutting off the fraction. The rows with a zero donationMax, rate or sp expect 0 miles.
  const Case cases[] = {
      {rules(5, 1000, 1, 10, 0), 5, 2},  // half of 5, and a half goes to the even one
      {rules(5, 1000, 1, 10, 0), 7, 4}, {rules(1'000'000, 500, 2, 100, 1000), 1000, 1'000'000},
      {rules(5, 0, 1, 10, 0), 5, 0},    {rules(5, 1000, 0, 10, 0), 5, 0},
      {rules(5, 1000, 1, 0, 0), 0, 0},
  };
  for (const Case& c : cases) {
    EXPECT_EQ(Models::Alliance::Donation(c.rules).GetMilesEquivalent(c.gift).Value, c.miles) << c.gift;
  }
}

// The answer depends on both sides: the editor's role must hold "manage_role", and the member
// being edited must not be the director. A missing editor role counts as having no right.
TEST_F(AllianceModels, OnlyWhoMayEditsTheRolesOfOthers) {
  using Models::Alliance::Member;
  using Models::Alliance::Role;
  const auto manager = Make<Role>(4, "Manager");
  CV_JSON_Alliance::Permission right;
  right.name = "manage_role";
  manager->Permissions.emplace_back(right);
  Member other;
  other.UserID = {7};
  other.Role = Make<Role>(5, "Pilot");
  EXPECT_TRUE(RolesExtensions::CanEditOtherPlayerRole(manager, other));
  EXPECT_FALSE(RolesExtensions::CanEditOtherPlayerRole(other.Role, other));
  EXPECT_FALSE(RolesExtensions::CanEditOtherPlayerRole(nullptr, other));

  // The director's role is protected even from a holder of "manage_role". HasRight looks at named
  // permissions, so IsDirector can be true while HasRight is false, and one can't stand in for the
  // other.
  other.Role = DirectorRole::Instance();
  EXPECT_FALSE(RolesExtensions::CanEditOtherPlayerRole(manager, other));
  EXPECT_FALSE(RolesExtensions::HasRight(other.Role, AlliancesRight::Rights::KICK)) << "the server has named none yet";
  EXPECT_TRUE(other.Role->IsDirector());

  // A permission name that isn't recognised becomes UNKNOWN instead of failing, and "Kick" doesn't
  // match KICK in this spelling.
  right.name = "Kick";
  EXPECT_EQ(AlliancesRight(Models::Alliance::Permission(right)).Right, AlliancesRight::Rights::UNKNOWN);
}

// Builds a raw vote from choices given as label, value and number of votes. An expireIn of -1
// stands for a vote without an end; other values are seconds from now.
VoteRaw VoteOf(std::vector<APIJSON::VOTES::ChoiceRaw> choices, int expireIn = -1) {
  VoteRaw raw;
  raw.id = 3;
  raw.choices = std::move(choices);
  raw.expireIn = expireIn;
  return raw;
}

// Choices are sorted by votes, highest first. With b and c at 7 and a at 3 the order is b, c, a; b
// stays before c as in the reply.
TEST_F(AllianceModels, TheMostWantedChoiceComesFirst) {
  VoteRaw raw = VoteOf({{"a", 1, 3}, {"b", 2, 7}, {"c", 0, 7}});
  // selfVote and currentBest hold a choice's value, not its position: 0 finds c and 2 finds b.
  // Zero is therefore a real vote, and code that treats it as "not voted" would lose the player's
  // choice.
  raw.selfVote = 0;
  raw.currentBest = 2;
  const Vote vote(raw);
  std::string order;
  for (const auto& choice : vote.Choices) order += choice.Label.ToString();
  EXPECT_EQ(order, "bca");
  EXPECT_TRUE(vote.HasVoted);
  EXPECT_EQ(vote.SelfChoice->Label.ToString(), "c");
  EXPECT_EQ(vote.BestChoice->Value, 2);
  EXPECT_FALSE(vote.InFavorChoice) << "it isn't between yes and no";
  // With just two choices, valued 0 and 1, the vote is a yes-or-no one and the model fills
  // InFavorChoice and AgainstChoice from those values. This reply leaves selfVote unset, so
  // HasVoted is false.
  const Vote dual(VoteOf({{"no", 0, 3}, {"yes", 1, 1}}));
  EXPECT_EQ(dual.InFavorChoice->Label.ToString(), "yes");
  EXPECT_EQ(dual.AgainstChoice->Label.ToString(), "no");
  EXPECT_FALSE(dual.HasVoted);
}

TEST_F(AllianceModels, AVoteRunsOutByTheServersClock) {
  const Vote open(VoteOf({}));
  const Vote running(VoteOf({}, 30));
  int ended = 0;
  Lifetime lifetime;
  // The last callback counts countdowns that complete. The lifetime is declared outside the loop
  // so that both subscriptions last for the whole test.
  for (const Vote* vote : {&open, &running}) {
    vote->Countdown() | Subscribe(
                            lifetime, [] {}, [](const std::exception_ptr&) {}, [&] { ++ended; });
  }
  EXPECT_FALSE(open.HasAtLeastOneVote());
  // The steps fall on either side of the 30 seconds: at 29 nothing has ended, at 31 one countdown
  // has. The vote without an end still hasn't expired then.
  game.Seconds(29);
  EXPECT_FALSE(running.HasExpired());
  EXPECT_EQ(ended, 0);
  game.Seconds(2);
  EXPECT_TRUE(running.HasExpired());
  EXPECT_FALSE(open.HasExpired());
  EXPECT_EQ(ended, 1);
}

// Builds a pool with one campaign of two steps, priced 500 and 900. The campaign expired one
// second before the fixture's clock. Step and vote id are patched in after parsing, so a test can
// place the campaign anywhere with the same JSON.
CV_JSON_Alliance::MarketingCampaignBaseRaw Campaigns(int step, int voteId) {
  auto reply = Engine::FromJson<CV_JSON_Alliance::MarketingCampaignBaseRaw>(
      R"({"mcPool":{"config":{"maxStep":2,"steps":[
            {"step":1,"price":500,"rewards":[{"rarity":0,"probaPct":40}]}, {"step":2,"price":900}]},
          "pool":[{"territoryId":33,"expireAt":{"date":"2024-03-05 09:59:59"},
                   "mcStats":[{"stat":"eco","current":3,"next":4},{"stat":"eco","current":9},{"stat":"x"}]}]}})");
  reply.mcPool.pool[0].step = step;
  reply.mcPool.pool[0].mcVote.id = voteId;
  return reply;
}

// At step 0 nothing has been bought, so current values are 0 and the next ones come from step 1: a
// cost of 500 and a 40 percent chance for rarity 0. A rarity that the step doesn't list gives 0.
TEST_F(AllianceModels, ACampaignKnowsItsNextStep) {
  const Models::Alliance::MarketingCampaigns pool(Campaigns(0, 5));
  const auto& campaign = pool.Pools.at(0);
  EXPECT_EQ(campaign.Step->ReductionRoutePercentage, 0);
  EXPECT_EQ(campaign.Cost()->Value(), 500);
  EXPECT_EQ(campaign.GetCurrentCardProbabilityPercentage(0), 0);
  EXPECT_EQ(campaign.GetNextCardProbabilityPercentage(0), 40);
  EXPECT_EQ(campaign.GetNextCardProbabilityPercentage(3), 0);
  // "eco" occurs twice in the reply and the first entry wins, giving 3 and not 9. Comfort has no
  // entry at all and reads as 0.
  EXPECT_EQ(campaign.GetCurrentStat(ServicesCharacteristics::Punctuality), 3);
  EXPECT_EQ(campaign.GetNextStat(ServicesCharacteristics::Comfort), 0);
  EXPECT_TRUE(campaign.Vote);
  EXPECT_TRUE(campaign.HasExpired());
  // A vote id of 0 means that no vote is attached.
  EXPECT_FALSE(Models::Alliance::MarketingCampaigns(Campaigns(0, 0)).Pools[0].Vote);

  // Step 2 equals maxStep, so there is no next step: Cost is empty and must be checked before it
  // is read. The vote is dropped too, although its id is 5.
  const Models::Alliance::MarketingCampaigns last(Campaigns(2, 5));
  EXPECT_TRUE(last.Pools[0].MaxStepReached());
  EXPECT_FALSE(last.Pools[0].Vote);
  EXPECT_FALSE(last.Pools[0].Cost());
}

// The cards arrive with rarities 3, 0, 2 and are expected as 0, 2, 3. Card fronts are looked up by
// rarity in imagesByRarity.
TEST_F(AllianceModels, CardsComeByTheirRarity) {
  const Models::Alliance::MarketingCampaignRewards rewards(
      Engine::FromJson<CV_JSON_Alliance::MarketingCampaignRewardsBaseRaw>(R"({
        "imagesByRarity":[{"rarity":0,"imageFront":"f0","imageBroken":"b0"},{"rarity":3,"imageFront":"f3"}],
        "rewards":[{"step":1}, {"step":2,"cards":[
            {"rarity":3,"cardEffect":{"effectType":"dollars","imagePath":"money","label":"5 :dollar: 6 :rdollar:"}},
            {"rarity":0,"cardEffect":{"effectType":"loose","imagePath":"money"}},
            {"rarity":2,"cardEffect":{"effectType":"aircraft",
                                      "skin":{"picturePath":{"big":"wing","medium":"wing"}}}}]}]})"));
  // Asserted, not just expected, because the lines below index into the list.
  ASSERT_EQ(rewards.Rewards.size(), 1u) << "one has no cards";
  const auto& cards = rewards.Rewards[0].Rewards;
  ASSERT_EQ(cards.size(), 3u);
  EXPECT_FALSE(cards[0].Win);
  // A "loose" card shows the broken image of its rarity and ignores its own imagePath. Joining
  // both paths into "b0" also proves that RewardPath is empty.
  EXPECT_EQ(cards[0].FrontPath + cards[0].RewardPath, "b0");
  // An aircraft card takes its picture from the skin, as its effect has no imagePath.
  EXPECT_EQ(cards[1].RewardPath, "wing");
  EXPECT_EQ(cards[2].FrontPath + cards[2].RewardPath, "f3money");
  EXPECT_EQ(cards[2].TooltipText.ToString(),
            R"(5 <sprite name="Emoji_Dollars"> 6 <sprite name="Emoji_ResearchDollars">)");
}

// ---------------------------------------------------------------- Routes

class AllianceRoutes : public testing::Test {
 protected:
  // Routes name airports by id, so airports 1 to 3 are loaded before a test sets routes. A route
  // to an id outside this list can't be shown.
  AllianceRoutes() {
    APIJSON::DUV_WORLD::AirportList world;
    for (const int id : {1, 2, 3}) {
      world.airportList.push_back(Make<APIJSON::DUV_WORLD::Airport>());
      world.airportList.back()->id = id;
    }
    Single<DUVContainer>().UpdateAirports(world);
  }

  // Writes what the map shows as "airport:destinations ", so {1, 2, 3, true} alone gives "1:2 2:1
  // ". It returns "none" while no routes were set and an empty text when the options hide them
  // all; the tests rely on that difference.
  std::string Shown() const {
    const auto& airports = routes.AllianceRoutes().Value();
    if (!airports) return "none";
    std::string text;
    for (const auto& airport : *airports) {
      text += WriteNumber(airport->Airport->id) + ":";
      for (const auto& route : airport->Routes) text += WriteNumber(route.Airport->id);
      text += " ";
    }
    return text;
  }

  GameTest game;
  AlliancesRoutesData& routes = Single<AlliancesRoutesData>();
  AlliancesMapOptions& options = Single<AlliancesMapOptions>();
};

// A route is given as two airport ids, the number of airlines flying it and whether the player is
// one of them. The one with a count of 3 is common, those with 1 are unique. Hiding the unique
// ones removes airport 3 altogether, since no route is left there.
TEST_F(AllianceRoutes, AreSeenFromBothEnds) {
  EXPECT_EQ(Shown(), "none");
  routes.SetAllianceRoutes({{1, 2, 3, true}, {1, 3, 1, false}, {1, 99, 1, false}});
  EXPECT_EQ(Shown(), "1:23 2:1 3:1 ");
  options.ShowAllianceUniqueRoutes.Set(false);
  EXPECT_EQ(Shown(), "1:2 2:1 ");
  options.ShowAllianceCommonRoutes.Set(false);
  EXPECT_EQ(Shown(), "");
  EXPECT_FALSE(SettingsPlayerPrefs::ShowAllianceCommonRoutes.Value()) << "the device remembers it";
}

// The player's routes have switches of their own. With the alliance's switches off,
// ShowMyUniqueRoutes brings back 1-3, while 2-3 stays hidden because the player doesn't fly it.
TEST_F(AllianceRoutes, OfThePlayerAreShownAlsoWithoutTheOthers) {
  routes.SetAllianceRoutes({{1, 2, 3, true}, {1, 3, 1, true}, {2, 3, 1, false}});
  options.ShowAllianceUniqueRoutes.Set(false);
  options.ShowAllianceCommonRoutes.Set(false);
  EXPECT_EQ(Shown(), "");
  options.ShowMyUniqueRoutes.Set(true);
  EXPECT_EQ(Shown(), "1:3 3:1 ");
  options.ShowMyCommonRoutes.Set(true);
  EXPECT_EQ(Shown(), "1:23 2:1 3:1 ");
  // The entries are airports, not routes: the player's two routes touch all three.
  EXPECT_EQ(routes.MyRoutes().Value()->size(), 3u);
}

// At airport 1 the common route counts 3 and the two unique ones 1 each, so the sum is 5, with 3
// common against 2 unique. The route given as 3 to 1 counts here as well, whatever its direction.
TEST_F(AllianceRoutes, CountACommonOneForEachWhoFliesIt) {
  routes.SetAllianceRoutes({{1, 2, 3, true}, {1, 3, 1, false}, {3, 1, 1, false}});
  const auto& first = *routes.AllianceRoutes().Value()->at(0);
  EXPECT_EQ(first.GetNSum(), 5);
  EXPECT_EQ(first.GetUniquesCount(), 2);
  EXPECT_EQ(first.GetCommonsCount(), 3);
  EXPECT_FALSE(first.IsRoutesAreMajorityUnique());
  EXPECT_FALSE(first.IsRoutesAreMajorityOwnedByPlayer());
  const auto& second = *routes.AllianceRoutes().Value()->at(1);
  EXPECT_TRUE(second.IsRoutesAreMajorityOwnedByPlayer());
  // An airport without routes has 0 against 0, and that tie counts as mostly unique.
  EXPECT_TRUE(AlliancesRoutesData::AirportAndRoutes(second.Airport).IsRoutesAreMajorityUnique());
}

}  // namespace
