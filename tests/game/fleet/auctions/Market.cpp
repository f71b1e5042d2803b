/*
 * Tests the auction market from the button that leads in, through the three views with their
 * filters and growing lists, to how an item shows the state of its auction. A typical test fills
 * `list`, brings its auctions into the wanted state, opens a view with Visit and reads parts of
 * the items by auction id, moving time on with game.Seconds. Requests are checked by their number
 * and query at the scripted server. The last test needs no market and tries the price field alone.
 */
#include "engine/ui/ScrollView.h"
#include "game/fleet/auctions/market/MarketEntry.h"
#include "game/fleet/auctions/market/Millions.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/Texts.h"
#include "tests/game/fleet/auctions/AuctionScreens.h"

namespace {

struct AuctionMarket : AuctionScreens {
  // Gives the query of the last request to that path without its access token. The fields keep the
  // order in which they were sent, so the comparisons depend on it.
  std::string Asked(std::string_view path) {
    std::vector<std::string> fields;
    for (const auto& [name, value] : game.Server().Last(path).query) {
      if (name != "access_token") fields.push_back(name + "=" + value);
    }
    return Join(fields, "&");
  }
  // The rules have to be set before this, so that the button appears in the state under test.
  void ShowEntry() {
    game.ShowWritten(R"(<object at="fill"><ModelHolder/><AuctionRulesData/>
      <button name="Entry" text="Enter"><ButtonToggler icon="#Label"/><AuctionEntryPointToggler/><AuctionMarketButton/></button></object>)");
  }
  static int Children(std::string_view grid) { return Engine::FindTarget(grid).object->ChildCount(); }
  // Starts from a copy of the present notifications, so that only the two auction lists differ.
  // The rules are put back after the call, so whatever the summary does to them does not reach the
  // test.
  static void TellFinished(std::vector<std::uint64_t> biddings, std::vector<std::uint64_t> sales) {
    auto summary = GameNotificationHandler::Instance()->Notifications();
    summary.AuctionNotifications.Bidding = std::move(biddings);
    summary.AuctionNotifications.Auction = std::move(sales);
    const auto rules = Rules();
    GameNotificationHandler::Instance()->OnAutoBadgeNotificationSuccess(summary);
    Rules() = rules;
  }
};

// ---------------------------------------------------------------- The way in

TEST_F(AuctionMarket, AClosedMarketSaysSoBeforeALockedOne) {
  // With both off, the message alone tells which check comes first.
  Rules().isAuctionEnabled = Rules().isAuctionUnlocked = false;
  ShowEntry();
  EXPECT_EQ(Engine::FindTarget("Entry").object->RequireDownward<Engine::Label>().Alpha(), 0.5f);
  game.Tap("Entry").WaitFor("closed for now");
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(AuctionMarket, ALockedMarketShowsTheStarsThatItTakes) {
  Rules().isAuctionUnlocked = false;
  // A count of 7 is told as 2 silver stars, so a second star is shown and no third.
  Rules().countStarsToUnlock = 7;
  ShowEntry();
  game.Tap("Entry").WaitFor("once it has 2 silver stars").WaitForRest().SavePicture("auctions-locked");
  EXPECT_TRUE(CanRead("Star2"));
  EXPECT_FALSE(CanRead("Star3"));
}

TEST_F(AuctionMarket, EachNewVersionFirstAsksForFairPlay) {
  // An older version than the running one, written as VersionNumber gives it, so the notice is due
  // again.
  CVPlayerPrefs::AuctionFirstInformativePopup.SetValue(2103);
  ShowEntry();
  game.Tap("Entry").WaitFor("Play fair").WaitForRest().SavePicture("auctions-fairplay");
  EXPECT_EQ(OpenPopups(), 0);
  // Going back from the notice leads on into the market. The second tap gets there directly,
  // because the notice has now been seen for this version.
  game.Back().WaitFor("My sales").Tap("Close").WaitUntilGone("My sales").Tap("Entry").WaitFor("My sales");

  // The parts are joined without their dots: 2, 10 and 3 make 2103. A part that is not a number
  // gives no value at all.
  EXPECT_EQ(AuctionMarketCheckAvailabilityButton::VersionNumber("2.10.3"), 2103);
  EXPECT_EQ(AuctionMarketCheckAvailabilityButton::VersionNumber("3.7-beta"), std::nullopt);
}

// ---------------------------------------------------------------- The three views

TEST_F(AuctionMarket, EachViewAsksOnceForWhatItsControlsSay) {
  // Bids of 450 million against the limit of 400 leave -50, which is shown with its minus. The 2
  // bids stand against maxBidByDay, 5, while a countMaxAuction of -1 leaves the sales without a
  // limit beside them.
  list.airlineAuctions = {.sumOfWeekBidding = 450 * M, .countOfBidding = 2, .countAuction = 1};
  Rules().countMaxAuction = -1;
  Visit();
  EXPECT_EQ(game.Server().Count("_list"), 1);
  EXPECT_EQ(Asked("/auction_list"), "sort=timeMinus&filterPoolOnly=false");
  EXPECT_EQ(Single<AnalyticsService>().Last("OpenAuction")->Find("countOfBidding")->Text(), "2");
  Expect("Remaining", "*-*50.00 M*");
  Expect("BidCount", "2/5*");
  Expect("SaleCount", "1 Running sales");
  game.SavePicture("auctions-empty");

  game.Tap("All liveries").Tap("Players' livery").Tap("Ending soonest").Tap("Highest price");
  game.Tap("All sellers").Tap("Sellers 1–5").WaitForRest();
  EXPECT_EQ(Asked("/auction_list"), "filterAircraftSkinListType=2&sort=pricePlus&filterPoolOnly=true");

  // This view has its own controls: it still sorts by timeMinus after the market was set to
  // pricePlus.
  game.Tap("My bids").WaitForRest().Frames(5);
  EXPECT_EQ(game.Server().Count("airline_bidding_list"), 1);
  game.Tap("All aircraft").Tap("Aircraft lost").WaitForRest();
  EXPECT_EQ(Asked("airline_bidding_list"), "filterAuctionStatus=2&sort=timeMinus");

  // Coming back asks exactly once more, with the choices made in the market before.
  const int before = game.Server().Count("/auction_list");
  game.Tap("Market").WaitForRest().Frames(5);
  EXPECT_EQ(game.Server().Count("/auction_list"), before + 1);
  EXPECT_EQ(Asked("/auction_list"), "filterAircraftSkinListType=2&sort=pricePlus&filterPoolOnly=true");
  EXPECT_EQ(game.Server().Count("airline_auction_list"), 0);
  // Changing views inside the popup does not count as opening it again.
  EXPECT_EQ(Single<AnalyticsService>().Count("OpenAuction"), 1);
}

TEST_F(AuctionMarket, TheReplyForAViewThatHasGoneIsDropped) {
  List(1);
  game.Server().Answer("airline_auction_list", R"({"status":1})");
  // The leading slash matters: without it the path of My sales, airline_auction_list, would be
  // held as well and its own answer could not get through.
  game.Server().Hold("/auction_list");
  PopupOpener::OpenAuctions();
  game.Seconds(2);
  ASSERT_EQ(game.Server().Count("/auction_list"), 1);
  Visit(View::MySales);
  // The late market reply carries auction 1, which would now appear among the sales if it were not
  // dropped.
  game.Server().Release();
  game.Seconds(1).WaitFor("No sales to show");
  EXPECT_TRUE(Data().AuctionsCollection().Empty());
}

TEST_F(AuctionMarket, AListEndsWithItsCountButAtExactlyTen) {
  for (std::uint64_t id = 1; id <= 4; ++id) List(id);
  Visit(View::MyAuctions);
  game.WaitFor("Aircraft listed: 4 of 99");
  EXPECT_FALSE(CanRead("No bids to show"));
  // At exactly ten there is no closing line with the count, so the ten children are the auctions
  // themselves.
  for (std::uint64_t id = 5; id <= 10; ++id) List(id);
  game.Tap("My sales").WaitForRest().Frames(5);
  EXPECT_EQ(Children("Rows"), 10);
}

TEST_F(AuctionMarket, ARepeatedAuctionDoesNotStallTheScrolling) {
  // Places 3 and 14 repeat id 2, which leaves 23 different auctions. The first ten places hold 9
  // of them, hence 9 rows; at the end there are 23 rows and the line with the count, 24 in all.
  for (std::uint64_t id = 1; id <= 25; ++id) List(id == 3 || id == 14 ? 2 : id);
  Visit(View::MyAuctions);
  EXPECT_EQ(Children("Rows"), 9);
  game.Player().ScrollTo("Aircraft listed: 25 of 99");
  EXPECT_EQ(Children("Rows"), 24);
}

TEST_F(AuctionMarket, TheMarketGrowsWithoutADragToo) {
  for (std::uint64_t id = 1; id <= 40; ++id) List(id);
  Visit();
  EXPECT_EQ(Children("Cards"), 10);
  // The strip is set to its end from code, as no drag would do, and again in each frame because
  // the end moves away when cards are added. 40 cards and the count make 41.
  for (int turn = 0; turn < 30; ++turn) {
    Engine::FindTarget("Strip").object->Require<Engine::ScrollView>().SetPlace({1, 1});
    game.Frames(1);
  }
  EXPECT_EQ(Children("Cards"), 41);
}

TEST_F(AuctionMarket, AnEndedAuctionOpensFromMemoryForTenSeconds) {
  EndIn(shown.auction, -1);
  VisitShown();
  game.Back().Tap("Open").WaitFor("Seller").Back();
  EXPECT_EQ(game.Server().Count("/aircraft/auction/1"), 1);
  // These nine seconds and the time taken by the taps before them add up to more than ten since
  // the first request, so the server is asked a second time.
  game.Seconds(9).Tap("Open").WaitFor("Seller");
  EXPECT_EQ(game.Server().Count("/aircraft/auction/1"), 2);
}

// ---------------------------------------------------------------- The items

TEST_F(AuctionMarket, ACardTellsHowItsAuctionStands) {
  EndIn(List(1), 6);
  EndIn(List(2), 6);
  list.auctions.back().isAirlineSeller = true;
  LetLead(List(3));
  list.auctions.back().aircraft.skin.type = 2;
  LetLead(List(4), 902);
  // Places 2 and 3 hold auctions 3 and 4.
  list.auctions[2].airlineHasBid = list.auctions[3].airlineHasBid = true;
  list.auctions[2].aircraft.isClassic = list.auctions[3].aircraft.isClassic = true;
  // An auction without aircraft data must not upset the view or the proofreading.
  List(5).aircraft = {};
  Visit();
  game.SavePicture("auctions-cards");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());

  EXPECT_EQ(TextOf(1, "Wear"), "12.5%");
  EXPECT_EQ(TextOf(1, "Age"), "2.5/5");
  EXPECT_TRUE(Part(1, "Offer").Active());
  EXPECT_FALSE(Part(1, "Spot").Require<Engine::Image>().Enabled());
  EXPECT_FALSE(Part(2, "Condition").Active());
  // Green marks the auction that the player leads and red the one where a rival does; auction 1,
  // without a bid of the player's, has no spot.
  EXPECT_EQ(Part(3, "Spot").Require<Engine::Image>().GetColor(), CVColors::PositiveGreenColor);
  EXPECT_EQ(Part(4, "Highlight").Require<Engine::Image>().GetColor(), CVColors::NegativeRedColor);
  // Both are classic, but the skin of type 2 on auction 3 keeps the sticker away.
  EXPECT_FALSE(Part(3, "ClassicSticker").Active());
  EXPECT_TRUE(Part(4, "ClassicSticker").Active());

  game.Seconds(6);
  EXPECT_EQ(TextOf(1, "Notice"), "Auction ended");
  EXPECT_FALSE(Part(1, "Offer").Active());
  // An own sale keeps its notice after the end, while auction 1 changes to "Auction ended".
  EXPECT_EQ(TextOf(2, "Notice"), "My sale");
}

TEST_F(AuctionMarket, ASaleNamesItsBuyerOrWhyThereIsNone) {
  List(1);
  LetLead(List(2), 902);
  // Being over and being concluded are different things: 3 has run out without a result and is
  // still being settled, while 4 is concluded without a purchase and so has no buyer.
  EndIn(List(3), -60);
  EndIn(List(4), -60);
  list.auctions.back().isConcluded = true;
  LetLead(List(5), 902);
  list.auctions.back().isConcluded = list.auctions.back().isPurchased = true;
  // Only 4 and 5 are reported as finished, so they are highlighted, red for no buyer and gold for
  // a sale, and 3 is not.
  TellFinished({}, {4, 5});
  Visit(View::MySales);
  game.SavePicture("auctions-sales");
  for (const auto& [id, text] :
       {std::pair(1, "On sale"), {2, "Zephyrine Air"}, {3, "Being settled"}, {4, "No buyer"}}) {
    EXPECT_EQ(TextOf(id, "Winner"), text);
  }
  EXPECT_TRUE(Part(4, "Failure").Active());
  EXPECT_TRUE(Part(5, "Success").Active());
  EXPECT_FALSE(Part(5, "Open").Active());
  EXPECT_EQ(Part(4, "Highlight").Require<Engine::Image>().GetColor(), CVColors::NegativeRedColor);
  EXPECT_EQ(Part(5, "Highlight").Require<Engine::Image>().GetColor(), CVColors::GoldColor);
  EXPECT_FALSE(Part(3, "Highlight").Active());
}

TEST_F(AuctionMarket, ABiddingWaitsForItsResultUnlessItHasOne) {
  EndIn(List(1), 5);
  EndIn(List(2), 5);
  // Both run out after five seconds, but this one already has its result and goes on showing its
  // price instead of waiting.
  list.auctions.back().isConcluded = true;
  Visit(View::MyAuctions);
  EXPECT_TRUE(Part(1, "Price").Active());
  game.Seconds(5);
  EXPECT_TRUE(Part(1, "Waiting").Active());
  EXPECT_EQ(TextOf(1, "Time"), "Auction ended");
  EXPECT_FALSE(CanTap("Open"));
  EXPECT_TRUE(Part(2, "Price").Active());
}

TEST_F(AuctionMarket, WhatHasEndedStandsOutOnce) {
  LetLead(List(1));
  LetLead(List(2), 902);
  LetLead(List(3));
  for (auto& auction : list.auctions) auction.isConcluded = auction.isPurchased = true;
  // Auction 3 is won as well but not reported, so it is not highlighted. Opening the bids uses up
  // the list of finished biddings and leaves sale 8 for the other view.
  TellFinished({1, 2}, {8});
  Visit(View::MyAuctions);
  EXPECT_TRUE(Part(1, "Highlight").Active() && Part(2, "Highlight").Active());
  EXPECT_FALSE(Part(3, "Highlight").Active());
  EXPECT_EQ(TextOf(1, "Winner"), "Me");
  EXPECT_TRUE(GameNotificationHandler::Instance()->FinishedAuctionList().Empty());
  EXPECT_EQ(GameNotificationHandler::Instance()->FinishedSaleList().Count(), 1u);
  // Of the three, 2 went to a rival and 3 was not newly finished, so a single win is recorded.
  ASSERT_EQ(Single<AnalyticsService>().Count("WinAuctionAircraft"), 1);
  EXPECT_EQ(Single<AnalyticsService>().Last("WinAuctionAircraft")->Find("classic")->Text(), "False");

  // The highlight does not survive leaving the view and coming back.
  game.Tap("Market").Tap("My bids").WaitForRest().Frames(5);
  EXPECT_FALSE(Part(1, "Highlight").Active());
}

TEST_F(AuctionMarket, APriceFieldReadsWhatItWritesInEveryLanguage) {
  auto& field = game.ShowWritten("<input/>").RequireDownward<Engine::InputField>();
  for (const LanguageNames& language : GameLanguages) {
    Single<Texts>().SetLanguage(language.name);
    Millions::Write(field, 1'234'567);
    // Seven digits and two separators make 9. size() counts bytes, so a separator has to be a
    // single byte in each language for this to hold.
    EXPECT_EQ(field.Text().size(), 9u) << language.name;
    EXPECT_EQ(Millions::Read(field.Text()), 1'234'567) << language.name;
  }
  // Signs and trailing letters are refused, and so is a number of twenty digits, which is beyond
  // 64 bits.
  for (const char* text : {"", "-3", "+3", "3x", "99999999999999999999"}) EXPECT_FALSE(Millions::Read(text)) << text;
}

}  // namespace
