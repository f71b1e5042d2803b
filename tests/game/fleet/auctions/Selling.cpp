/*
 * Checks the selling side of auctions: the choice between scrap and auction, the form for prices
 * and duration, the reminders, and the popups that celebrate a sale or purchase. The two selling
 * popups report through callbacks, which the fixture records in chosen and sent. Neither record is
 * cleared within a test, so a comparison at the end covers every tap before it, including those
 * that should have had no effect. Changes to jet and Rules() come before the popup is opened.
 */
#include "game/fleet/auctions/AuctionPopupManager.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/notifications/AuctionNotificationManager.h"
#include "game/notifications/NotificationHandler.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "tests/game/fleet/auctions/AuctionScreens.h"

namespace {

struct AuctionSelling : AuctionScreens {
  using Terms = std::tuple<std::int64_t, std::int64_t, int>;

  AuctionSelling() {
    // The highest number keeps the introductory popup from stepping in between. The one test that
    // wants to see it clears this setting.
    CVPlayerPrefs::AuctionFirstInformativePopup.SetValue(std::numeric_limits<int>::max());
    jet.sellPrice = 9 * M;
    // The form works in whole millions, so this minimum appears as 12.
    jet.minAuctionSellPrice = 12'500'000;
    jet.maxAuctionSellPrice = 40 * M;
    jet.binThreshold = 2000 * M;
    // Without a known market value, the price for buying at once starts from this one.
    jet.model.price.final = 55 * M;
    jet.mark = "3.5/5";
    jet.skins.name = "A320 Azure";
  }

  void Choose(int countAuction) {
    AuctionPopupManager::AuctionSellChoicePopup()->Open(
        jet, countAuction, [this] { chosen.push_back("scrap"); }, [this] { chosen.push_back("auction"); });
    game.WaitForRest();
  }
  // A market value of -1 means unknown. The 2 is the number of sales already running.
  void PutUp(std::int64_t marketValue = 30 * M) {
    AuctionPopupManager::AuctionPutOnAircraftPopup()->Open(
        jet, 2, marketValue,
        [this](std::int64_t price, std::int64_t bin, int hours) { sent.emplace_back(price, bin, hours); });
    game.WaitForRest();
  }
  static std::string Prices() { return Engine::ReadText("StartingPrice") + " " + Engine::ReadText("BuyNowPrice"); }
  // Gives the label's text with its colour codes, which the test of the bounds searches for.
  static std::string Range(std::string_view name) {
    return Engine::FindTarget(name).object->Require<Engine::Label>().Text();
  }

  APIJSON::AIRCRAFTS::AircraftProfile jet = OwnJet();
  std::vector<std::string> chosen;
  std::vector<Terms> sent;
};

TEST_F(AuctionSelling, AnAuctionTakesAFreePlaceAndALiveryOfTheMarket) {
  // Three sales are the limit here, so a third running one closes the auction but leaves scrapping
  // open. The double tap must report only once, which the comparison at the end shows.
  Choose(3);
  EXPECT_FALSE(CanTap("Put up for auction"));
  Expect("Running", "*3 of 3");
  game.Player().DoubleTap("Sell for scrap");
  game.WaitForRest();

  jet.liveryNotOnMarket = true;
  Choose(2);
  game.SavePicture("auctions-choice");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
  EXPECT_FALSE(CanTap("Put up for auction"));
  EXPECT_TRUE(CanRead("NotOnMarket"));
  game.Back().WaitForRest();

  jet.liveryNotOnMarket = false;
  // -1 lifts the limit: nine running sales are no obstacle, and the label no longer names a
  // maximum.
  Rules().countMaxAuction = -1;
  CVPlayerPrefs::AuctionFirstInformativePopup.Clear();
  Choose(9);
  Expect("Running", "Your running sales: 9");
  game.Tap("Put up for auction").WaitFor("Play fair").Tap("Ok").WaitUntilGone("Sell for scrap");
  EXPECT_EQ(chosen, (std::vector<std::string>{"scrap", "auction"}));
}

TEST_F(AuctionSelling, ThePricesBeginWhereTheMarketIs) {
  PutUp();
  EXPECT_EQ(Prices(), "12 30");
  Expect("Aircraft", "A320*Azure");
  Expect("Running", "*2 / 3*");
  game.SavePicture("auctions-putup");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
  // The price for buying at once may not lie below the starting price, so raising the latter to 35
  // pulls the former up from 30.
  Enter("StartingPrice", "35");
  EXPECT_EQ(Prices(), "35 35");
  // The 40 M maximum binds only the starting price; buying at once may cost up to the threshold of
  // 2000 M.
  Enter("BuyNowPrice", "1234");
  game.Tap("12h").Tap("14h").Player().DoubleTap("Start the auction");
  game.WaitForRest();
  EXPECT_EQ(sent, (std::vector<Terms>{{35 * M, 1234 * M, 14}}));

  PutUp(-1);
  EXPECT_EQ(Prices(), "12 55");
  EXPECT_EQ(Range("MarketPrice"), "-");
}

TEST_F(AuctionSelling, PricesOutOfBoundsTurnTheirBoundRed) {
  PutUp();
  // Rows one and two break the limits of the starting price, 12 and 40. The others concern buying
  // at once: 19 lies below the starting 20 and 2001 above the threshold. The last number exceeds
  // what 32 bits hold, and there the lower bound turns red.
  for (const auto& [price, bin, range, red] : {std::tuple("11", "30", "StartingRange", "12 M"),
                                               {"41", "50", "StartingRange", "40 M"},
                                               {"20", "19", "BuyNowRange", "20 M"},
                                               {"20", "2001", "BuyNowRange", "2000 M"},
                                               {"20", "3000000000", "BuyNowRange", "20 M"}}) {
    Enter("StartingPrice", price);
    Enter("BuyNowPrice", bin);
    game.Tap("Start the auction");
    // The colour code must stand directly before the bound, so that the wrong end of the range in
    // red does not pass.
    EXPECT_TRUE(Contains(Range(range), "[" + Color{1, 0, 0, 1}.ToHex() + "]" + red)) << Range(range);
  }
  EXPECT_TRUE(sent.empty());
}

TEST_F(AuctionSelling, WithoutLimitsOnlyZeroIsRefused) {
  jet.minAuctionSellPrice = 400'000;
  // -1 means no limit for all three values. A duration of 0 removes the choice of hours, and the
  // callback then gets 0.
  jet.maxAuctionSellPrice = jet.binThreshold = Rules().countMaxAuction = -1;
  jet.mark = "B";
  Rules().maxAuctionHourDuration = 0;
  PutUp();
  EXPECT_FALSE(CanRead("max.") || CanRead("Duration"));
  EXPECT_EQ(Range("Running"), "2");
  // A minimum of 400,000 is 0 in whole millions, yet a price of 0 is still refused. Only the 900
  // arrives in sent, and it has raised the other price with it.
  Enter("StartingPrice", "0");
  game.Tap("Start the auction");
  Enter("StartingPrice", "900");
  game.Tap("Start the auction");
  EXPECT_EQ(sent, (std::vector<Terms>{{900 * M, 900 * M, 0}}));
}

TEST_F(AuctionSelling, TheLeaderIsRemindedWhenThereIsTime) {
  const auto launch = [](int id, int seconds) {
    AuctionNotificationManager::LaunchBiddingEndingNotification(id,
                                                                Single<ServerTime>().Time() + TimeSpan(0, 0, seconds));
    return NotificationHandler::MyNotifications().NotificationExists(NotificationIdentifier::BiddingEnding(id));
  };
  // The end must be more than 35 minutes away: 2100 seconds are too few, 2101 are enough.
  EXPECT_FALSE(launch(1, 2100));
  EXPECT_TRUE(launch(2, 2101));
  NotificationHandler::ScheduleNotification("auctionEnding_3", "", "", NotificationsConstants::AuctionChannel, 60);
  NotificationHandler::ScheduleNotification("delivery_4", "", "", NotificationsConstants::DeliveryChannel, 60);
  // Three notifications are waiting by now, numbers 2, 3 and 4. A count of one fits when logging
  // out drops both about auctions and spares the delivery.
  Connection::LogoutSubject().Next();
  ASSERT_EQ(NotificationHandler::GetAllNotificationInfos().size(), 1u);
  Single<NotificationsSettings>().SetAuctionNotificationsEnabled(false);
  EXPECT_FALSE(launch(5, 3600));
}

TEST_F(AuctionSelling, SuccessesAreCelebratedOnceAndAgainAfterALogout) {
  const Ref scheduler = Engine::TheAsset<PopupScheduler>();
  // Reports a sale and a purchase together, or neither, as the server's summary would. Every
  // report ends by writing back the rules copied at the start, so that all steps run under the
  // same ones.
  const auto tell = [rules = Rules()](bool hasNews) {
    auto summary = GameNotificationHandler::Instance()->Notifications();
    summary.AuctionNotifications.HasNewAircraftSold = summary.AuctionNotifications.HasNewAircraftPurchased = hasNews;
    GameNotificationHandler::Instance()->OnAutoBadgeNotificationSuccess(summary);
    Rules() = rules;
  };
  game.Show("fleet/auctions/selling/rewards").Frames(2);
  tell(true);
  // The first news is never displayed before the logout. Reported again afterwards, it must still
  // give one popup for the purchase and one for the sale, and a third request must give nothing.
  Connection::LogoutSubject().Next();
  StartUp();
  tell(false);
  tell(true);
  scheduler->DisplayFirstPopup(PopupSetupEvent::FlightRadar);
  game.WaitFor("You won the auction").Back().WaitForRest();
  scheduler->DisplayFirstPopup(PopupSetupEvent::FlightRadar);
  game.WaitFor("has found a buyer").Tap("My sales").WaitFor("No sales to show");
  scheduler->DisplayFirstPopup(PopupSetupEvent::FlightRadar);
  game.Seconds(1);
  EXPECT_FALSE(CanRead("Going, going, gone!"));
}

}  // namespace
