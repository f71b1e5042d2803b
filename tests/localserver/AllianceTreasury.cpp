// What an alliance does with its money: donations, help with aircraft, votes and campaigns.
#include <gtest/gtest.h>

#include "game/world/records/Aircrafts.h"
#include "game/world/records/AllianceCampaigns.h"
#include "game/world/records/AllianceMoney.h"
#include "game/world/records/HubTrade.h"
#include "game/world/records/Lines.h"
#include "localserver/alliances/Territories.h"
#include "localserver/alliances/Votes.h"
#include "localserver/company/Characteristics.h"
#include "localserver/fleet/Catalogue.h"
#include "localserver/network/Hubs.h"
#include "tests/localserver/Visitor.h"

namespace {

using namespace APIJSON::ALLIANCE::CV_JSON_Alliance;
using namespace APIJSON::VOTES;
using Engine::WebForm;
using Local::Day;
using Local::Hour;
using Local::Money;

// Being a Visitor itself lets the tests call Get, Post and Wait directly. The constructor logs in,
// so every test starts from the director's state.
struct AllianceTreasury : testing::Test, Visitor {
  AllianceTreasury() { Play("alliance-director"); }

  MyAllianceRaw Mine() { return Get<MyAllianceRaw>("/alliance/myAlliance"); }
  // The player's own dollars. Those of the alliance are in allianceProfile.money, and a donation
  // moves them from one to the other.
  Money Dollars() { return Mine().ressources.dollar; }
  AllianceFinanceHistoryRaw History(const std::string& query) {
    return Get<AllianceFinanceHistoryRaw>("/alliance/accounting/transactiondollars?" + query);
  }
  AllianceDonationBaseRaw Donate(Money dollars) {
    return Post<AllianceDonationBaseRaw>("/alliance/donate", WebForm().Add("donation", WriteNumber(dollars)));
  }

  std::vector<PurchaseAssistanceElementRaw> Orders() {
    return Get<PurchaseAssistanceBaseRaw>("/alliance/purchaseassistance").purchaseAssistanceList;
  }
  PurchaseAssistanceBaseRaw Give(const std::string& gifts) {
    return Post<PurchaseAssistanceBaseRaw>("/alliance/purchaseassistancedonate",
                                           WebForm().Add("purchaseAssistanceList", gifts));
  }
  int FirstHub() {
    int hub = 0;
    WithAirline(
        [&](Local::State& state, const Local::Airline& own) { hub = state.AllOf<Local::Hub>(own).front().get().id; });
    return hub;
  }
  APIJSON::AIRCRAFTS::BoughtAircraft BuyWithAlliance() {
    WebForm form;
    for (const auto& [name, value] :
         std::map<std::string, int>{{"aircraftId", Local::TheWorld().Model("ATR 42-600").id},
                                    {"hubId", FirstHub()},
                                    {"quantity", 1},
                                    {"seatsEco", 30},
                                    {"seatsBus", 0},
                                    {"seatsFirst", 0},
                                    {"payload", 0}}) {
      form.Add(name, WriteNumber(value));
    }
    return Post<APIJSON::AIRCRAFTS::BoughtAircraft>("/aircraft/buy", form.Add("purchaseAssistance", "True"));
  }
  // Purchases are booked as negative amounts, so they are subtracted to get a positive sum. Lines
  // in other currencies are left out.
  Money SpentOnAircraft() {
    Money spent = 0;
    WithAirline([&](Local::State& state, const Local::Airline& own) {
      for (const Local::Line& line : state.AllOf<Local::Line>(own)) {
        if (line.category == "aircraft.buy" && line.currency == CurrencyType::Dollars) spent -= line.amount;
      }
    });
    return spent;
  }

  VoteNewBase Open(const char* kind, int entity = -1) {
    return Post<VoteNewBase>("/alliance/votes/new",
                             WebForm().Add("typeKey", kind).Add("entityId", WriteNumber(entity)));
  }
  // What a value means depends on the vote: an airport for the headquarters, an airline for the
  // leader, a territory for a campaign.
  VoteChooseBase Choose(const VoteRaw& vote, int value) {
    return Post<VoteChooseBase>("/alliance/votes/choose",
                                WebForm().Add("voteId", WriteNumber(vote.id)).Add("choiceValue", WriteNumber(value)));
  }
  // Only the first page is searched and the result is dereferenced unchecked, so the vote has to
  // stand on that page.
  VoteRaw Listed(const VoteRaw& vote) {
    const auto votes = Get<VoteListBase>("/alliance/votes/list?page=1").votes;
    return *std::ranges::find(votes, vote.id, &VoteRaw::id);
  }
  MarketingCampaignBase Campaigns() { return Get<MarketingCampaignBaseRaw>("/alliance/mc/pool").mcPool; }
  static int Airport(const char* iata) { return Local::TheWorld().At(iata).airport->id; }
};

TEST_F(AllianceTreasury, DonationsEndAtTheDaysLimitAndBeginAgainAtMidnight) {
  const MyAllianceRaw before = Mine();
  EXPECT_EQ(Donate(999'999).status, 0);
  const auto reply = Donate(40'000'000);
  // Five per cent are lost on the way: of 40 million the treasury gets 38. The miles grow by one
  // for each 100,000 dollars given, here by 400.
  EXPECT_EQ(reply.allianceMoney, before.allianceProfile.money + 38'000'000);
  EXPECT_EQ(reply.ressources.dollar, before.ressources.dollar - 40'000'000);
  EXPECT_EQ(Mine().allianceProfile.miles, before.allianceProfile.miles + 400);
  // With 40 million given, 11 more would make 51 and are refused as a whole; 10 more reach the
  // limit of 50 exactly.
  EXPECT_EQ(Donate(11'000'000).status, 0);
  EXPECT_EQ(Donate(10'000'000).donationProfile.airlineDonations, 50'000'000);

  // Ten hours are enough because the limit belongs to the calendar day and not to the 24 hours
  // since the first gift.
  Wait(10 * Hour);
  EXPECT_EQ(Mine().donationProfile.airlineDonations, 0);
  EXPECT_EQ(Donate(50'000'000).status, 1);
}

TEST_F(AllianceTreasury, TheHistoryAddsUpToTheTreasuryAndIsSortedAndFiltered) {
  Wait(Day);
  Donate(20'000'000);
  Money sum = 0;
  for (int page = 1; page <= History("category=0").paging.pageCount; ++page) {
    for (const auto& line : History(Format("category=0&page={0}", page)).transactionDollars) sum += line.amount;
  }
  EXPECT_EQ(sum, Mine().allianceProfile.money);
  // Plus sorts downwards and Minus upwards: datePlus begins with the newest line, amountMinus with
  // the smallest amount. The 19 million are the donation of 20 less five per cent.
  EXPECT_EQ(History("orderBy=datePlus&category=0").transactionDollars[0].details, "Doria");
  EXPECT_EQ(History("orderBy=dateMinus&category=0").transactionDollars[0].title, "Founding capital");
  EXPECT_EQ(History("orderBy=amountMinus&category=0").transactionDollars[0].title, "Daily tax");
  EXPECT_EQ(History("orderBy=amountPlus&category=2").transactionDollars[0].amount, 19'000'000);
}

TEST_F(AllianceTreasury, AGiftTakesNoMoreThanTheOrderLacks) {
  const auto orders = Orders();
  const Money lacking = orders[0].totalMoney - orders[0].givenMoney;
  const Money before = Dollars();
  // The doubled braces are escapes and leave a plain JSON object. The first order is offered 1000
  // too much, and the gifts to the third order and to 77 take nothing, so the dollars fall by
  // exactly what was lacking.
  const auto reply = Give(Format(R"({{"{0}":{1},"{2}":5,"77":5}})", orders[0].id, lacking + 1000, orders[2].id));
  EXPECT_EQ(reply.ressources.dollar, before - lacking);
  EXPECT_TRUE(reply.purchaseAssistanceList[0].fullyPaid);
  EXPECT_EQ(reply.purchaseAssistanceList[0].airlineGivenMoney, lacking);
  for (const std::string& bad : {std::string("[1]"), Format(R"({{"{0}":-5}})", orders[1].id)})
    EXPECT_EQ(Give(bad).status, 0);
}

TEST_F(AllianceTreasury, TheBuyerPaysWhatTheOthersHaveNotGivenInADay) {
  ASSERT_EQ(BuyWithAlliance().status, 1) << lastBody;
  const Money atOnce = SpentOnAircraft();
  const auto order = Orders().back();
  EXPECT_EQ(order.airlineId, airline);
  // Two per cent come off the price, and nine tenths of the rest are paid at once. Of 100 million
  // that is 88.2 now and 9.8 left to the alliance. The second tolerance is wider because nine
  // times the share also multiplies its rounding.
  EXPECT_NEAR(static_cast<double>(atOnce + order.totalMoney), 0.98 * static_cast<double>(order.aircraftArray[0].p), 1);
  EXPECT_NEAR(static_cast<double>(atOnce), 9.0 * static_cast<double>(order.totalMoney), 10);
  EXPECT_EQ(BuyWithAlliance().status, 0);
  WithAirline([&](Local::State& state, const Local::Airline& own) {
    EXPECT_EQ(DiscountsOfAircraft(state, own).purchaseAssistanceEndDate.date, order.endDate.date);
  });

  // The gifts have to be read while the order still exists, as it is gone after the full day. The
  // test counts on no gift arriving in the last hour.
  Wait(23 * Hour);
  const Money given = Orders().back().givenMoney;
  EXPECT_GT(given, 0);
  Wait(Hour);
  EXPECT_TRUE(Orders().empty());
  // Of a share of 9.8 million with 4 given, the buyer is charged the other 5.8.
  EXPECT_EQ(SpentOnAircraft(), atOnce + order.totalMoney - given);
  EXPECT_EQ(BuyWithAlliance().status, 1);
}

TEST_F(AllianceTreasury, AWonVoteMovesTheHeadquartersFreeOfChargeOnlyOnce) {
  EXPECT_EQ(Open("headquarter", Airport("CDG")).status, 0);
  const VoteRaw first = Open("headquarter", Airport("MAD")).vote;
  // Here -1 means that the clock hasn't started. The first valid choice starts it, and a day is
  // left from then on.
  EXPECT_EQ(first.expireIn, -1);
  EXPECT_EQ(first.cost, 0);
  EXPECT_EQ(Open("headquarter", Airport("LIS")).status, 0);
  EXPECT_EQ(Choose(first, 1).status, 0);
  EXPECT_EQ(Choose(first, Airport("MAD")).vote.expireIn, Day);
  // Repeating a choice is accepted without a second voter being counted, but changing it is
  // refused.
  EXPECT_EQ(Choose(first, Airport("MAD")).vote.countVoters, 1);
  EXPECT_EQ(Choose(first, 0).status, 0);
  Wait(Day);
  EXPECT_TRUE(Listed(first).isValidated);
  EXPECT_EQ(Listed(first).countVoters, 7);
  EXPECT_EQ(Mine().allianceProfile.airportId, Airport("MAD"));

  // Unlike the first move this one has a price, which is booked as a negative amount once the vote
  // is won.
  const VoteRaw second = Open("headquarter", Airport("LIS")).vote;
  Choose(second, Airport("LIS"));
  Wait(Day);
  EXPECT_GT(second.cost, 0);
  EXPECT_EQ(History("category=4").transactionDollars.at(0).amount, -second.cost);
}

TEST_F(AllianceTreasury, AnElectionChangesTheDirector) {
  Wait(2 * Day);
  const VoteRaw election = Get<VoteListBase>("/alliance/votes/list?page=1").votes.at(0);
  EXPECT_EQ(election.expireIn, -1);
  EXPECT_EQ(Open("leader").status, 0);
  const int candidate = election.choices.at(2).value;
  EXPECT_EQ(Choose(election, airline).status, 0);
  Choose(election, candidate);
  Wait(Day);
  EXPECT_EQ(Mine().allianceProfile.leaderId, candidate);
  EXPECT_EQ(Choose(election, candidate).status, 0);
  // Having lost the office, the player may no longer propose headquarters but may still call an
  // election.
  EXPECT_EQ(Open("headquarter", Airport("MAD")).status, 0);
  EXPECT_EQ(Open("leader").status, 1);
}

TEST_F(AllianceTreasury, AVoteThatTheTreasuryCannotPayIsCancelled) {
  const auto pool = Campaigns().pool;
  const VoteRaw vote = Open("campaign_rerollpool").vote;
  EXPECT_FALSE(Campaigns().config.rollIsAvailable);
  Choose(vote, 1);
  // Books the whole balance away after the vote has begun, so the money is missing only when the
  // result is to be carried out.
  WithAirline([&](Local::State& state, const Local::Airline&) {
    const Local::Alliance& own = *FindAllianceOf(state, airline);
    BookTreasury(state, own, Local::TreasuryCategory::Tax, -Treasury(state, own), "");
  });
  Wait(Day);
  EXPECT_EQ(Listed(vote).canceledBy, "no_money");
  EXPECT_FALSE(Listed(vote).isValidated);
  EXPECT_EQ(Campaigns().pool[0].step, pool[0].step);
  EXPECT_EQ(Mine().allianceProfile.money, 0);
}

TEST_F(AllianceTreasury, ANewPoolBeginsAtTheBottom) {
  Choose(Open("campaign_rerollpool").vote, 1);
  Wait(Day);
  for (const auto& campaign : Campaigns().pool) EXPECT_EQ(campaign.step, 0);
  EXPECT_EQ(History("category=5").transactionDollars.at(0).amount, -Campaigns().config.rollCost);
}

TEST_F(AllianceTreasury, CampaignsClimbByVoteAndPayTheirCardsOnceOnMonday) {
  const auto pool = Campaigns().pool;
  EXPECT_EQ(pool[2].mcVote.id, 0);
  Choose(pool[1].mcVote, pool[1].territoryId);
  Choose(pool[3].mcVote, 0);
  Wait(Day);
  EXPECT_EQ(Campaigns().pool[1].step, 1);
  EXPECT_EQ(Campaigns().pool[3].step, 1);
  EXPECT_EQ(Campaigns().pool[3].mcVote.expireIn, -1);
  EXPECT_TRUE(Post<MarketingCampaignRewardsBaseRaw>("/alliance/mc/rewards").rewards.empty());

  Wait(3 * Day);
  const Money before = Dollars();
  const auto reply = Post<MarketingCampaignRewardsBaseRaw>("/alliance/mc/rewards");
  ASSERT_EQ(reply.rewards.size(), 4u);
  Money won = 0;
  // A reward pays two million for each step, so 6 at step 3, unless its card is loose. The lower
  // bound afterwards keeps a round of nothing but losses from passing.
  for (const auto& reward : reply.rewards)
    won += reward.cards.at(0).cardEffect.effectType == "loose" ? 0 : reward.step * 2'000'000;
  EXPECT_GE(won, 10'000'000);
  EXPECT_EQ(Dollars(), before + won);
  EXPECT_TRUE(Post<MarketingCampaignRewardsBaseRaw>("/alliance/mc/rewards").rewards.empty());
  EXPECT_EQ(Campaigns().pool[2].step, 0);

  // Pictures lie outside the path of the API, so the address is cut before it. Requests to the API
  // can't follow in this test any more.
  base = base.substr(0, base.find("/api"));
  EXPECT_EQ(Ask(Engine::HttpMethod::Get, reply.imagesByRarity.at(3).imageBroken).status, 200);
  EXPECT_EQ(Ask(Engine::HttpMethod::Get, "/images/campaigncards/4/back.png").status, 404);
}

TEST_F(AllianceTreasury, CampaignsLowerTheRoutesAndRaiseTheFiguresThatTheyPromise) {
  // The territory is captured by value because the pool can't be asked for it once the alliance is
  // disbanded.
  const auto offers = [&, territory = Campaigns().pool[2].territoryId] {
    return Get<APIJSON::LINE::OpenHubLine>(Format("/line/open/{0}/{1}", FirstHub(), territory)).list;
  };
  const auto safety = [&] {
    int points = 0;
    WithAirline(
        [&](Local::State& state, const Local::Airline& own) { points = StatsOf(state, own).passengerStats->security; });
    return points;
  };
  const auto reduced = offers();
  const int promised = Campaigns().config.steps.back().reducLinePricePct, raised = safety();
  const Money before = Dollars();
  const auto bought = Post<APIJSON::LINE::LineOpenResult>(
      "/line/open", WebForm().Add("hubId", WriteNumber(FirstHub())).Add("iata", reduced.back().iata));
  EXPECT_EQ(bought.ressources.dollar, before - reduced.back().price.final);

  // Disbanding takes the help away and so shows the plain figures for comparison. A discount is a
  // negative percentage: with 0 as the plain figure and 10 promised, the reduced one is -10. The
  // first route is compared, since the last has been bought.
  Post<APIJSON::GLOBAL::BaseMessage>("/alliance/disband");
  EXPECT_EQ(reduced.front().price.promoPercentage, offers().front().price.promoPercentage - promised);
  EXPECT_LT(reduced.front().price.final, offers().front().price.final);
  // Ten points of security for each step reached in the four campaigns: 8 steps make 80.
  EXPECT_EQ(raised, safety() + 10 * (2 + 0 + 5 + 1));
}

TEST_F(AllianceTreasury, TheTerritoryOfTheHeadquartersSubsidisesHubs) {
  const Local::Place& quiet = Local::TheWorld().At("TNR");
  const auto offer = [&] { return Get<APIJSON::HUBS::HubToBuy>("/hubtobuy/" + quiet.country).hubs.at(0); };
  const auto before = offer();
  Choose(Open("headquarter", quiet.airport->id).vote, quiet.airport->id);
  Wait(Day);
  const int subsidy = Local::FiguresOfTerritory(quiet.airport->TerritoryId()).hubDiscount;
  EXPECT_EQ(offer().promoPercentage, before.promoPercentage - subsidy);
  EXPECT_LT(offer().priceToPay, before.priceToPay);
}

TEST_F(AllianceTreasury, NothingOfItOutlivesTheAlliance) {
  BuyWithAlliance();
  const Money share = Orders().back().totalMoney, atOnce = SpentOnAircraft();
  ASSERT_EQ(Post<APIJSON::GLOBAL::BaseMessage>("/alliance/disband").status, 1);
  // Without an alliance nobody else can give, so the buyer pays the whole share at once.
  EXPECT_EQ(SpentOnAircraft(), atOnce + share);
  // The end of the order's day and a Monday fall into this time and must pass without the
  // alliance.
  Wait(8 * Day);
  EXPECT_EQ(Mine().status, 1);
  EXPECT_EQ(Donate(1'000'000).message, "You are in no alliance.");
}

}  // namespace
