/*
 * Runs the campaigns tab of an alliance's treasury against a scripted server and checks voting,
 * loading, new pools and the rewards. The fixture keeps what the server tells in two members, and
 * tests change these between loads. A change shows up only once the tab has loaded again, so many
 * tests let time pass and reopen it.
 */
#include "game/alliances/campaigns/Campaigns.h"

#include "game/alliances/state/AllianceScenes.h"
#include "tests/game/alliances/money/TreasuryTabs.h"

namespace {

struct CampaignsTab : TreasuryTabs {
  static constexpr const char* Pool = "/mc/pool";

  CampaignsTab() {
    // The prices 1000 and 1001 lie on either side of what the treasury can pay: the first step can
    // be voted on, the second can't.
    told.mcPool.config = {.rollCost = 55,
                          .rollIsAvailable = true,
                          .maxStep = 2,
                          .steps = {{.step = 1, .reducLinePricePct = 12, .price = 1000}, {.step = 2, .price = 1001}}};
    told.mcPool.pool = {CampaignIn(France, 0)};
    // Reads the member at every call, so a test may change it after the tab is open. The answers
    // to votes are fixed and empty.
    AnswerWith(Pool, [this] { return told; });
    AnswerWith("/mc/rewards", [this] { return won; });
    Answer("/votes/choose", APIJSON::VOTES::VoteChooseBase());
    Answer("/votes/new", APIJSON::VOTES::VoteNewBase());
  }

  static CV_JSON_Alliance::MarketingCampaignElementPool CampaignIn(int territory, int step) {
    return {.territoryId = territory,
            .step = step,
            .expireAt = {"2025-01-06 00:00:00"},
            .mcVote = {
                .id = territory, .expireIn = -1, .entityId = territory, .choices = {{"", 0, 2}, {"", territory, 3}}}};
  }
  void Win(int territory, int step, std::vector<const char*> prizes) {
    won.rewards.push_back({territory, step, {}});
    for (const char* prize : prizes) won.rewards.back().cards.push_back({0, {.effectType = prize, .label = prize}});
  }
  void Open() {
    TreasuryTabs::Open("campaigns", "campaigns/tab", R"(
      <object at="fill"><AlliancesTabPage element="alliances/campaigns/detailsScreen" layout="alliances/campaigns/details"/></object>
      <object template="alliances/campaigns/rewards"/>)");
  }
  void OpenAgain() {
    Tab("campaigns").Close();
    game.Frames(2);
    Tab("campaigns").Open(ScreenLayer::LeftPanel);
    game.Frames(10);
  }

  CV_JSON_Alliance::MarketingCampaignBaseRaw told;
  CV_JSON_Alliance::MarketingCampaignRewardsBaseRaw won;
};

TEST_F(CampaignsTab, OnlyWhatTheTreasuryCanPayIsVotedOn) {
  // France is before step 1 and Brazil before the dearer step 2, while Bahia is at the highest
  // step already. The last one has an unknown territory and a negative step, which the tab has to
  // bear.
  told.mcPool.pool = {CampaignIn(France, 0), CampaignIn(Brazil, 1), CampaignIn(Bahia, 2), CampaignIn(404, -5)};
  Open();
  EXPECT_TRUE(Works("VoteInFavor", "France"));
  EXPECT_FALSE(Works("VoteInFavor", "Brazil"));
  for (const char* text : {"Nobody has voted yet", "Not possible", "Last step reached"})
    EXPECT_TRUE(CanRead(text)) << text;

  // Set before the vote is sent, so that a pool loaded after it holds the own vote.
  told.mcPool.pool[0].mcVote.selfVote = France;
  game.Tap("What it brings", "France").WaitFor("-12%").Tap("VoteInFavor").WaitFor("In favour : 3");
  EXPECT_EQ(Sent("/votes/choose", "choiceValue"), "1");
  EXPECT_FALSE(Works("VoteAgainst"));
}

TEST_F(CampaignsTab, LoadsAtMostEveryTenSecondsAlsoForAVoteThatStaysAtZero) {
  Open();
  OpenAgain();
  EXPECT_EQ(game.Server().Count(Pool), 1);
  told.mcPool.pool[0].mcVote.expireIn = 0;
  game.Seconds(10);
  OpenAgain();
  // Reopening after ten seconds loads once, and the vote at zero asks for one load more. After
  // that 9 seconds bring nothing and 11 bring the fourth load.
  EXPECT_EQ(game.Server().Count(Pool), 3);
  game.Seconds(9);
  EXPECT_EQ(game.Server().Count(Pool), 3);
  game.Seconds(2);
  EXPECT_EQ(game.Server().Count(Pool), 4);
}

TEST_F(CampaignsTab, SaysWhyThereAreNone) {
  told.mcPool.pool.clear();
  Open();
  game.WaitFor("*Time left: 05d 13h 59m*");
  EXPECT_FALSE(CanRead("NewPool"));

  told.mcPool.pool = {CampaignIn(France, 0)};
  told.mcPool.pool[0].expireAt = {"2024-12-30 00:00:00"};
  // Lets the ten seconds between two loads go by, or reopening would still show the empty pool.
  game.Seconds(10);
  OpenAgain();
  EXPECT_TRUE(CanRead("are being counted"));
  EXPECT_FALSE(CanRead("France"));
}

TEST_F(CampaignsTab, ANewPoolIsAskedForOnceAndAllIsForgottenOnLeaving) {
  Open();
  game.Tap("NewPool").WaitFor("*pays*55*").Tap("Yes").WaitForRest();
  EXPECT_EQ(Sent("/votes/new", "typeKey"), "campaign_rerollpool");
  EXPECT_FALSE(Works("NewPool"));
  TellAllianceLeft();
  EXPECT_TRUE(TheStore<AlliancesMarketingCampaignsData>().MarketingCampaignsCollection().Empty());
}

TEST_F(CampaignsTab, RewardsAreAnnouncedAndTurnedOverOneAfterTheOther) {
  Win(France, 3, {"gold", "loose", "silk", "tea"});
  Win(404, 1, {"rice"});
  game.Server().Hold("/mc/");  // the two calls share their name
  Open();
  // The announcement needs both answers, so they are held back until it is clear that the pool was
  // asked for once.
  EXPECT_EQ(game.Server().Count(Pool), 1);
  game.Server().Release();
  game.WaitFor("Step 3").WaitFor("FRANCE").Tap("Open").Tap("Card3").WaitFor("silk");
  game.Tap("Flip all cards").Seconds(1.5);
  // The cards turn one after the other: after 1.5 seconds the first is readable and the last isn't
  // yet.
  EXPECT_TRUE(CanRead("gold"));
  EXPECT_FALSE(CanRead("tea"));
  game.WaitFor("tea").Tap("Next campaign").WaitFor("Step 1");
  // The back key leads from the announcement on to the cards. The second campaign has a single
  // one, and nothing of the first may be left.
  Back().WaitFor("Flip all cards");
  EXPECT_FALSE(CanRead("Card2"));
  EXPECT_FALSE(CanRead("gold"));
  game.Tap("Card1").WaitFor("rice").Tap("Back to the alliance").Seconds(1);
  EXPECT_FALSE(CanRead("Cards"));
  EXPECT_FALSE(CanRead("Open"));
}

TEST_F(CampaignsTab, AnAnnouncementThatGoesWithTheVisitOpensNoCards) {
  Win(France, 3, {"gold"});
  Open();
  game.WaitFor("FRANCE");
  Single<AllianceScenes>().Close();
  // The visit has ended while the announcement was open, so closing it now must not lead on to the
  // cards.
  Back().Seconds(1);
  EXPECT_FALSE(CanRead("Flip all cards"));
}

}  // namespace
