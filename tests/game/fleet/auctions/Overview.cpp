/*
 * Drives the auction popup against a fake server and checks which amounts it accepts, what it
 * sends and what it shows afterwards. A test shapes the inherited shown, opens it with VisitShown
 * and queues the reply to "/aircraft/bid" before it taps, because the tap sends the request. Later
 * changes to shown reach the popup with its next fetch: a refresh, a reopening or the end of the
 * auction. Amounts are typed and read in whole millions, while records and requests hold dollars.
 */
#include "game/fleet/auctions/overview/AuctionOverviewPopup.h"
#include "game/foundation/text/Colors.h"
#include "game/notifications/NotificationHandler.h"
#include "game/ui/graph/Graph.h"
#include "game/world/DataContainer.h"
#include "tests/game/fleet/auctions/AuctionScreens.h"

namespace {

struct AuctionOverview : AuctionScreens {
  // What the server says when that bid leads.
  Response Leading(std::int64_t millions) {
    // The copy leaves shown as it was, so fetches keep giving the old state until a test assigns
    // to shown. It also keeps the count steady: two replies built in a row both have one bid more
    // than shown, which is why the list still says 1/5 after a bid and its raise.
    Response response = shown;
    LetLead(response.auction);
    response.auction.currentPrice = response.auction.airlineCurrentBid = millions * M;
    response.auction.minBidAllowed = (millions + 1) * M;
    response.auction.airlineHasBid = true;
    ++response.airlineAuctions.countOfBidding;
    return response;
  }
  // The auction travels along with the error, so a refusal can bring newer prices. Whether the
  // message appears depends on the code: 20 shows it, 170002 gets a text of the popup's own.
  void Refuse(int code, Response response) {
    response.errorCode = code;
    response.message = "The hammer is broken";
    game.Server().Answer("/aircraft/bid", Engine::ToJson(response));
  }
  void SetCurve(std::vector<std::int64_t> millions) {
    shown.curve.clear();
    // The format leaves one digit for the day, enough for the longest curve here with its nine
    // values. A negative value stays unscaled, since -1 marks a day without sales.
    for (int day = 1; const std::int64_t value : millions) {
      shown.curve.push_back({Format("2024-03-0{0} 00:00:00", day++), value < 0 ? value : value * M});
    }
  }
  static std::string Amount() { return Engine::ReadText("BidAmount"); }
  static const RidiridoGraph::Series& Curve() {
    return *Data().Object()->RequireDownward<RidiridoGraph::Graph>().GetSeries(1);
  }
  int Fetches() { return game.Server().Count("/aircraft/auction/"); }
};

TEST_F(AuctionOverview, WhichAmountsMayBeBid) {
  struct Case {
    bool leads;
    std::int64_t maximum, bid;
    bool isCorrect;
  };
  // Figures are in millions, and a maximum of -1 means no cap. Who does not lead must bid at least
  // 12 and at most the cap: under a cap of 20, 20 passes and 21 fails. The leader need only exceed
  // his own 10, even beyond the cap, so 11 and 21 pass while 10 fails.
  for (const Case& test : std::vector<Case>{{false, -1, 12, true},
                                            {false, -1, 11, false},
                                            {false, 20, 11, false},
                                            {false, 20, 20, true},
                                            {false, 20, 21, false},
                                            {false, 20, 0, false},
                                            {true, -1, 10, false},
                                            {true, 20, 10, false},
                                            {true, -1, 11, true},
                                            {true, 20, 21, true}}) {
    Auction auction = Running();
    if (test.leads) LetLead(auction);
    auction.airlineCurrentBid = 10 * M;
    auction.maxBidAllowed = test.maximum < 0 ? -1 : test.maximum * M;
    EXPECT_EQ(AuctionBids::IsBidCorrectAmount(auction, test.bid * M), test.isCorrect)
        << test.leads << " " << test.maximum << " " << test.bid;
  }
  // Buying at once costs 30 M. That amount stays allowed even when the lowest bid has climbed past
  // it, here to 31 M.
  Auction nearlyBought = Running();
  nearlyBought.minBidAllowed = 31 * M;
  nearlyBought.maxBidAllowed = 40 * M;
  EXPECT_TRUE(AuctionBids::IsBidCorrectAmount(nearlyBought, 30 * M));
}

TEST_F(AuctionOverview, TheAmountStaysWithinThePriceAndTheCap) {
  VisitShown();
  EXPECT_EQ(Amount(), "12");
  // Anything above the price for buying at once falls back to that price, 30, where one button
  // takes the other's place.
  Enter("BidAmount", "9999999999");
  EXPECT_EQ(Amount(), "30");
  EXPECT_TRUE(CanTap("Buy now"));
  EXPECT_FALSE(CanRead("Place bid"));
  EXPECT_EQ(Engine::FindTarget("BuyItNowFor").object->Require<Engine::Label>().GetColor(), CVColors::GoldColor);
  Engine::FindTarget("BidAmount").object->Require<Engine::InputField>().SetText("");
  EXPECT_FALSE(CanTap("Place bid") || CanTap("Buy now"));

  game.ExpectError("You can bid no more than");
  // The numbers fit a weekly limit of 400 M. After 392.5 M there are 7.50 M left, of which the
  // field takes the 7 whole millions; after 450 M the rest counts as 0 and not as -50.
  for (const auto& [spent, amount, cap] : {std::tuple(392'500'000, "7", "*7.50 M*"), {450'000'000, "0", "*0 for*"}}) {
    shown.airlineAuctions.sumOfWeekBidding = spent;
    game.Tap("Cross").Tap("Open").WaitFor("Seller");
    EXPECT_EQ(Amount(), amount);
    Expect("BidErrorText", cap);
    EXPECT_FALSE(CanTap("Place bid"));
  }
}

// His leading 20 M is already part of the 395 M spent this week, so only the raise counts against
// the limit: the 5 M left allow 20 + 5 = 25, and 26 falls back to 25.
TEST_F(AuctionOverview, WhoLeadsMayRaiseHisBidByWhatIsLeftOfTheWeek) {
  shown = Leading(20);
  shown.airlineAuctions.sumOfWeekBidding = 395 * M;
  VisitShown();
  EXPECT_EQ(Amount(), "20");
  Enter("BidAmount", "25");
  EXPECT_TRUE(CanTap("Place bid"));
  game.ExpectError("You can bid no more than");
  Enter("BidAmount", "26");
  EXPECT_EQ(Amount(), "25");
}

TEST_F(AuctionOverview, BidsReachTheListWhenItCloses) {
  VisitShown();
  Answer("/aircraft/bid", Leading(12));
  // The second tap must not send a second bid.
  game.Player().DoubleTap("Place bid");
  game.WaitFor("Me");
  EXPECT_EQ(game.Server().Count("/aircraft/bid"), 1);
  EXPECT_EQ(Sent("/aircraft/bid", "bid"), "12000000");
  EXPECT_FALSE(CanTap("Place bid"));
  Expect("LimitCount", "1/5");

  Answer("/aircraft/bid", Leading(15));
  Enter("BidAmount", "15");
  game.Tap("Place bid").WaitForRest();
  // The list's record keeps its old price while the popup is open; closing the popup hands over
  // the latest state.
  EXPECT_EQ(Data().AuctionsCollection()[0]->currentPrice, 12 * M);
  game.Back().WaitForRest();
  EXPECT_EQ(Data().AuctionsCollection()[0]->currentPrice, 15 * M);
  Expect("BidCount", "1/5*");
}

TEST_F(AuctionOverview, AfterABidThePlayerCanStillGoOnToBuyAndIsNotRemindedAnyMore) {
  const auto isReminded = [] { return NotificationHandler::MyNotifications().NotificationExists("biddingEnding_1"); };
  VisitShown();
  Answer("/aircraft/bid", Leading(12));
  game.Tap("Place bid").WaitFor("Me");
  EXPECT_TRUE(isReminded());
  Enter("BidAmount", "30");
  EXPECT_EQ(Amount(), "30");
  Response bought = Leading(30);
  // A won auction comes with an event, which ends up as one entry in the delivery list.
  bought.events.emplace_back().finishAt = bought.auction.endDate;
  Answer("/aircraft/bid", bought);
  game.Tap("Buy now").WaitFor("You won the auction");
  EXPECT_FALSE(isReminded());
}

TEST_F(AuctionOverview, ARefreshIsNotUndoneByAnOlderBid) {
  VisitShown();
  Answer("/aircraft/bid", Leading(12));
  game.Tap("Place bid").WaitFor("Me").Seconds(9);
  EXPECT_FALSE(CanTap("Refresh"));
  // The wait for the next refresh ends between 9 and 10.5 seconds. The fetch then brings 18 M, and
  // closing must hand that to the list rather than the 12 M of the earlier bid reply.
  shown.auction.currentPrice = 18 * M;
  game.Seconds(1.5).Tap("Refresh").WaitForRest();
  EXPECT_FALSE(CanTap("Refresh"));
  game.Back().WaitForRest();
  EXPECT_EQ(Data().AuctionsCollection()[0]->currentPrice, 18 * M);
}

TEST_F(AuctionOverview, ARefusalStandsUnderTheBid) {
  VisitShown();
  Response outbid = Leading(20);
  // Leading has put the player in front, so the lead has to pass to airline 902 afterwards. The
  // amount then follows the refusal's minimum, 20 + 1 = 21.
  LetLead(outbid.auction, 902);
  Refuse(170002, outbid);
  game.ExpectError("Another airline has bid more");
  game.Tap("Place bid").WaitFor("Another airline has bid more").SavePicture("auctions-outbid");
  EXPECT_EQ(Amount(), "21");
  EXPECT_FALSE(NotificationHandler::MyNotifications().NotificationExists("biddingEnding_1"));

  // This refusal has an empty auction, which must not wipe the 20,000,000 known from the one
  // before.
  Refuse(20, {});
  game.ExpectError("The hammer is broken");
  game.Tap("Place bid").WaitFor("The hammer is broken");
  Expect("BestPrice", "*20,000,000*");
  game.Tap("BidAmount").WaitUntilGone("The hammer is broken");
}

// Of the 22 M bid, 12 M are in this auction and 10 M elsewhere. With 25 M in hand, 26 fails by
// itself and 1 M is reported missing; 16 fails because 10 + 16 exceeds 25; 15 just fits. The first
// two are stopped before a request goes out.
TEST_F(AuctionOverview, HisDollarsMustCoverAllThatHeLeads) {
  shown = Leading(12);
  shown.airlineAuctions.sumOfBidding = 22 * M;
  Own(25 * M, 0);
  VisitShown();
  Enter("BidAmount", "26");
  game.Tap("Place bid").WaitFor("1,000,000").Back();
  Enter("BidAmount", "16");
  game.ExpectError("don't cover this bid");
  game.Tap("Place bid").WaitFor("22.00 M that you have already bid");
  EXPECT_EQ(game.Server().Count("/aircraft/bid"), 0);

  Answer("/aircraft/bid", Leading(15));
  Enter("BidAmount", "15");
  game.Tap("Place bid").WaitForRest();
  EXPECT_EQ(game.Server().Count("/aircraft/bid"), 1);
}

TEST_F(AuctionOverview, WithoutBidsLeftOnlyTheLeaderGoesOn) {
  shown.airlineAuctions.countOfBidding = 5;
  VisitShown();
  EXPECT_FALSE(CanTap("BidAmount") || CanTap("Place bid") || CanRead("BuyItNowFor"));
  Expect("LimitCount", "5/5");

  // Raising a bid he already leads with takes up no further place, so the exhausted count does not
  // hold the leader back.
  shown = Leading(12);
  game.Back().Tap("Open").WaitFor("Me");
  Enter("BidAmount", "13");
  EXPECT_TRUE(CanTap("Place bid") && CanRead("BuyItNowFor"));
}

TEST_F(AuctionOverview, APurchaseReloadsTheViewThatIsShown) {
  VisitShown(View::MyAuctions);
  Response bought = Leading(30);
  bought.events.emplace_back().finishAt = bought.auction.endDate;
  Answer("/aircraft/bid", bought);
  Enter("BidAmount", "30");
  game.Tap("Buy now").WaitFor("You won the auction");
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1u);
  // One request for opening the player's own view and one after the purchase. The general list was
  // not on screen and is not loaded.
  EXPECT_EQ(game.Server().Count("airline_bidding_list"), 2);
  EXPECT_EQ(game.Server().Count("/auction_list"), 0);
  game.Tap(Translation("MenuRoot/HomePage/DeliveryOverlay/GoToDelivery")).WaitForRest().Seconds(1);
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(AuctionOverview, AtTheEndItAsksForTheResultButNotWithoutRest) {
  // With no waiting time set by the rules, the popup itself must space its requests. One fetch
  // opens it and one comes at the end; the third brings timeLeft 0, after which 20 more seconds
  // add none.
  Rules().refreshMinTime = 0;
  EndIn(shown.auction, 8);
  VisitShown();
  game.Seconds(8);
  EXPECT_EQ(Fetches(), 2);
  EXPECT_FALSE(CanRead("Place bid") || CanRead("Refresh") || CanRead("BuyItNowFor"));
  shown.auction.timeLeft = 0;
  game.Seconds(5).WaitFor("Finished").SavePicture("auctions-finished");
  game.Seconds(20);
  EXPECT_EQ(Fetches(), 3);
  EXPECT_FALSE(CanRead("Place bid"));
}

TEST_F(AuctionOverview, AClosedOneAsksForNothing) {
  EndIn(shown.auction, 8);
  VisitShown();
  game.Back().Seconds(10);
  EXPECT_EQ(Fetches(), 1);
}

TEST_F(AuctionOverview, TheSellerOnlyLooks) {
  shown.auction.isAirlineSeller = true;
  shown.airlineAuctions.countAuction = 2;
  VisitShown();
  EXPECT_TRUE(CanRead("Your airline"));
  // For a seller the limit counts his sales, 2 of 3, instead of his bids.
  Expect("LimitCount", "2/3");
  Expect("BestBidder", "*None*");
  EXPECT_FALSE(CanRead("BidAmount"));
  game.Tap("PreviousPanel")
      .WaitUntilGone("Wear rate")
      .SavePicture("auctions-seller")
      .Tap("NextPanel")
      .WaitFor("Wear rate");
  game.Tap("AuctionHelp").Tap("Return").WaitUntilGone("Wear rate");
}

TEST_F(AuctionOverview, TheCurveLeavesOutDaysWithoutSales) {
  SetCurve({20, 21, 19, -1, 22, 23, 21});
  VisitShown();
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
  EXPECT_FALSE(Curve().ValueElements()[3]->Object()->Active());
  EXPECT_FALSE(Curve().LinkElements()[2]->Object()->Active());
  EXPECT_TRUE(Curve().LinkElements()[3]->Object()->Active());
  EXPECT_EQ(Curve().GetStyle().Color, CVColors::AuctionPoolSilverColor);
  // The gap must not enter as a number: the six real days add up to 126, so their mean is 21,
  // which is also the last value. Single days such as 19 appear only after a tap on the prices.
  EXPECT_TRUE(CanRead("Price when new 27.00 M") && CanRead("21.00 M"));
  EXPECT_FALSE(CanRead("19.00 M"));
  game.Tap("Prices").WaitFor("19.00 M").SavePicture("auctions-curve");
  EXPECT_FALSE(CanRead("Price when new"));
  game.Tap("Prices").WaitUntilGone("19.00 M");
}

TEST_F(AuctionOverview, WithoutACurveOnlyItsOwnChartStays) {
  SetCurve({20, 21});
  VisitShown();
  // The bid reply is copied from shown and so has no curve either. The chart drawn for this
  // auction stays, but another auction without a curve must not inherit it.
  SetCurve({});
  Answer("/aircraft/bid", Leading(12));
  game.Tap("Place bid").WaitFor("Me").Frames(3);
  EXPECT_TRUE(CanRead("21.00 M"));

  shown.auction = Running(2);
  list.auctions = {shown.auction};
  game.Back().Tap("My bids").Tap("Open").WaitFor("Too few sales");
  EXPECT_FALSE(CanRead("21.00 M"));
}

TEST_F(AuctionOverview, OddRepliesShowWhatTheyHave) {
  // The popup has to be open already, as each round begins by going back.
  VisitShown();
  shown.auction.aircraft = {};
  for (const std::vector<std::int64_t>& curve :
       {std::vector<std::int64_t>{20}, {-1, -1}, {1, 2, 3, 4, 5, 6, 7, 8, 9}}) {
    SetCurve(curve);
    game.Back().Tap("Open").WaitFor("Average price").Tap("Prices").Tap("NextPanel");
    EXPECT_TRUE(CanTap("Place bid"));
  }
}

}  // namespace
