/*
 * Runs the finances tab against a scripted server whose history has as many pages as a test asks
 * for. The fixture adds donation limits and two categories to the data that KnownAlliance serves,
 * and its history handler builds every reply at call time from pageCount and unknownOn. A test
 * therefore sets those fields before Open, then reads rows, calls and popups. Each title carries
 * the page and the category that was asked for, which tells the replies apart.
 */
#include "engine/ui/InputField.h"
#include "game/world/records/AllianceMoney.h"
#include "tests/game/alliances/money/TreasuryTabs.h"

namespace {

struct AllianceFinances : TreasuryTabs {
  static constexpr const char* History = "/transactiondollars";

  AllianceFinances() {
    own.donationProfile = {
        .donationMax = 50'000'000, .donationThreshold = 2'500'000, .dollarTax = 0.025f, .airlineDonations = 12'000'000};
    config.transactionDollarsCategory = {{2, "", "Alliances/Finances/Donations"}, {3, "", "Alliances/Finances/Taxes"}};
    game.Server().AnswerWith(History, [this](const auto& call) {
      CV_JSON_Alliance::AllianceFinanceHistoryRaw reply;
      const int page = Engine::ParseInt32(call.Query("page")).value();
      reply.paging.pageCount = pageCount;
      reply.paging.numItemsPerPage = 1;
      // Past pageCount the list stays empty, so with the default of 0 even page 1 brings no
      // movement.
      if (page <= pageCount) {
        reply.transactionDollars = {{.id = page,
                                     .categoryId = page == unknownOn ? 99 : 2,
                                     .createdAt = own.irlDateTime,
                                     .title = Format("Page {0} {1}", page, call.Query("category")),
                                     .amount = 2000}};
      }
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
  }
  void Open() { TreasuryTabs::Open("finances", "money/financestab"); }
  bool HasSkeletons() { return CanRead("Waiting"); }

  int pageCount = 0;
  int unknownOn = 0;
};

TEST_F(AllianceFinances, PagesFollowOneAnotherToTheLastAlsoPastAnEmptyOne) {
  pageCount = 3;
  // Category 99 isn't in the configuration, so page 2 has nothing to show, yet page 3 must still
  // be fetched.
  unknownOn = 2;
  Open();
  game.WaitFor("Page 3 0").Seconds(2);
  EXPECT_EQ(game.Server().Last(History).Query("orderBy"), "datePlus");
  EXPECT_EQ(game.Server().Count(History), 3);
  EXPECT_TRUE(CanRead("+2,000"));
  EXPECT_FALSE(HasSkeletons());
}

TEST_F(AllianceFinances, ANewFilterTakesThePlaceOfTheRunningPage) {
  pageCount = 1;
  game.Server().Hold(History);
  Open();
  EXPECT_TRUE(HasSkeletons());
  game.Tap("Category").Tap("Taxes").Frames(5);
  // The reply for category 0 is let go only after the filter has become 3, and its row must not
  // appear.
  game.Server().Release();
  game.WaitFor("Page 1 3");
  EXPECT_FALSE(CanRead("Page 1 0"));
}

TEST_F(AllianceFinances, AFailedLoadLeavesNoSkeletons) {
  Refuse(History, 20);
  game.ExpectError("No way");
  Open();
  game.Tap("OK").WaitFor("The treasury has no such movement.");
  EXPECT_FALSE(HasSkeletons());
  EXPECT_EQ(game.Server().Count(History), 1);
}

TEST_F(AllianceFinances, ADonationStaysBetweenItsLimits) {
  Open();
  game.Tap("Donate").WaitFor("Transfer fee (-2%)");
  auto& field = Engine::FindTarget("DonationAmount").object->Require<Engine::InputField>();
  EXPECT_EQ(field.Text(), "2");
  // 50,000,000 less the 12,000,000 already given leaves 38, which caps 500. 0 rises to 2, the
  // whole millions in the threshold of 2,500,000.
  for (const auto& [typed, shown] : {std::pair("0", "2"), {"7", "7"}, {"500", "38"}, {"", ""}}) {
    field.SetText(typed);
    EXPECT_EQ(field.Text(), shown);
  }

  CV_JSON_Alliance::AllianceDonationBaseRaw reply;
  reply.allianceMoney = 777;
  reply.donationProfile = own.donationProfile;
  // The reply reports the whole limit as used, which is why Donate no longer works below.
  reply.donationProfile.airlineDonations = 50'000'000;
  Answer("/alliance/donate", reply);
  game.Tap("Most").Tap("Send").Tap("OK").WaitFor("777");
  EXPECT_EQ(Sent("/alliance/donate", "donation"), "38000000");
  EXPECT_FALSE(Works("Donate"));
}

TEST_F(AllianceFinances, TooFewDollarsSendNothing) {
  Dollars().SetValueWithoutNotifyNorAnimation(Million / 2);
  Open();
  game.Tap("Donate").Tap("Send").WaitFor("*short of*1,500,000*");
  EXPECT_EQ(game.Server().Count("/alliance/donate"), 0);
}

TEST_F(AllianceFinances, TheNewYearRenewsTheLimit) {
  own.donationProfile.airlineDonations = 50'000'000;
  own.irlDateTime.date = "2024-12-31 23:59:55";
  Open();
  EXPECT_FALSE(Works("Donate"));
  // Set after Open, so only a later call can bring it. The six seconds cross midnight, which is
  // five seconds away.
  own.donationProfile.airlineDonations = 0;
  own.irlDateTime.date = "2025-01-01 00:00:02";
  game.Seconds(6).Tap("Donate").WaitFor("2,000,000 / 50,000,000");
}

}  // namespace
