// Liveries, the recap, and the order's way to the server.
#include "game/fleet/purchase/DeliveryReward.h"
#include "game/foundation/text/Clocks.h"
#include "game/ui/Doors.h"
#include "game/world/DataContainer.h"
#include "tests/game/fleet/purchase/PurchaseScreens.h"

namespace {

// Takes an aircraft order through the livery page and the recap to the server, and checks what is
// shown and sent on the way. Begin starts an order, AddModel adds lines and Next moves on a page,
// so a livery has to be painted before the Next that leads to the recap. The constructor gives the
// buy request a good answer with one delivery, and single tests put a failure or another answer in
// its place. Orders counts the requests that reached the server, so a refused purchase shows as 0.
struct OrderSubmission : PurchaseScreens {
  OrderSubmission() {
    game.Server().Answer("/aircraft/buymultiple", R"({"status":1,"irlDateTime":{"date":"2026-06-01 12:00:00"},
      "inGameDateTime":{"date":"2026-06-01 12:00:00"},"events":[{"id":5,"type":"aircraft",
      "createdAt":{"date":"2026-06-01 12:00:00"},"finishAt":{"date":"2026-06-01 13:00:00"}}]})");
  }
  static std::string Liveries() { return Shown("Liveries", {"Works", "Aurora", "Doodle", "Sketch"}); }
  void Paint(const char* livery) {
    // The text's place is turned into design units before the touch, and the half second lets the
    // page react before the next step.
    for (const Engine::VisibleText& text : TextsIn("Liveries")) {
      if (text.text == livery) game.Player().Touch(Engine::Player::InDesign(text.place.Center()));
    }
    game.Seconds(0.5);
  }
  int Orders() { return game.Server().Count("/aircraft/buymultiple"); }
};

TEST_F(OrderSubmission, EachModelsLiveriesAreLoadedOnce) {
  Begin("Heron");
  AddModel("Heron");
  AddModel("Crane");
  Next();
  // Three lines but two models, so two requests; the second Heron shares the first one's liveries.
  EXPECT_EQ(game.Server().Count("/getSkins"), 2);
  EXPECT_EQ(Line(2).AircraftSkin()->ID, 200);
  Paint("Aurora");
  game.Back().Seconds(1);
  AddModel("Mule");
  Next();
  EXPECT_EQ(game.Server().Count("/getSkins"), 3);
  EXPECT_EQ(Line(0).AircraftSkin()->ID, 101);
  EXPECT_EQ(Line(3).AircraftSkin()->ID, 300);
}

TEST_F(OrderSubmission, LiveriesAreFilteredSearchedAndSorted) {
  Begin("Heron");
  Next();
  EXPECT_EQ(Liveries(), "Works Aurora Doodle Sketch");
  // Works stays in front in both sort orders; the other three are turned round.
  Pick("LiverySort", "Name Z to A");
  EXPECT_EQ(Liveries(), "Works Sketch Doodle Aurora");
  // The search ignores case and looks inside words: "OR" is in Works and in Aurora.
  Enter("Search", "OR");
  EXPECT_EQ(Liveries(), "Works Aurora");
  // The search text is still set, so filter and search apply together.
  Pick("LiveryFilter", "Ridirido liveries");
  EXPECT_EQ(Liveries(), "Aurora");
  Pick("LiveryFilter", "Maker's livery");
  EXPECT_EQ(Liveries(), "Works");
  Enter("Search", "xyz").WaitFor("There is no livery to show");
}

TEST_F(OrderSubmission, OwnDesignsAreFreeWhileTheAllowanceLasts) {
  Begin("Heron");
  AddModel("Crane");
  Next();
  EXPECT_EQ(Read("FreeCount"), "Free 0 / 1");
  Paint("Doodle");
  game.Tap("Crane").Seconds(0.5);
  // The Heron's Doodle has used up the single free design, so the Crane's Sketch costs 30 and the
  // counter stays at 1 / 1.
  Paint("Sketch");
  EXPECT_EQ(Read("FreeCount"), "Free 1 / 1");
  game.Tap("Heron").Seconds(0.5);
  Paint("Doodle");
  EXPECT_EQ(Line(0).AircraftSkin()->GetPriceToPaid().Value(), 0) << "tapping it again doesn't give it away";
  EXPECT_TRUE(CanRead("(30)"));
  Next();
  EXPECT_EQ(Shown("RecapLines", {"Free", "+30"}), "Free +30");
}

TEST_F(OrderSubmission, ThePurchaseNeedsWhatTheRecapShows) {
  Begin("Heron");
  Enter("QuantityField", "2");
  Next();
  Paint("Aurora");
  Next();
  EXPECT_TRUE(CanRead("Volume discount 0.72%"));
  // 0.72% off 100,000,000 for two leaves 99,280,000. The alliance price is twice the 44,100,000 of
  // a single Heron, without the volume discount.
  EXPECT_TRUE(Engine::FitsPattern(Read("ToPay"), "*99,280,000 + *40*"));
  EXPECT_TRUE(Engine::FitsPattern(Read("ToPayWithAlliance"), "*88,200,000 + *40*"));

  // Short of both currencies, the player is told about the second: 40 - 39 = 1.
  Has(1, 39);
  game.Tap("Buy").WaitFor("You are short of 1").Back();
  Has(99'279'998, 40);
  game.Tap("Buy").WaitFor("You are short of 2").Back();
  EXPECT_EQ(Orders(), 0);

  Has(99'280'000, 40);
  // The first request fails, so the order must survive until "Try again" sends it once more.
  game.Server().FailOnce("/aircraft/buymultiple");
  game.ExpectError("Network error");
  game.Tap("Buy").Tap("Try again").Seconds(1);
  const auto& sent = game.Server().Last("/aircraft/buymultiple");
  EXPECT_EQ(sent.Field("purchaseAssistance"), "false");
  EXPECT_EQ(sent.Field("aircrafts"), R"([{"aircraftId":1,"hubId":11,"quantity":2,"name":"CDG-0","aircraftSkinId":101,)"
                                     R"("seatsEco":150,"seatsBus":10,"seatsFirst":0,"payload":3}])");
  // A successful order puts the reply's event among the deliveries, empties the order, clears the
  // free liveries and closes the screen.
  EXPECT_EQ(Single<DataContainer>().DeliveryList().Count(), 1U);
  EXPECT_TRUE(Order().AircraftList().Empty());
  EXPECT_TRUE(Engine::FindAsset<FreeLiveryCounter>("fleet/order/freeLiveries")->IsCleared());
  EXPECT_FALSE(VezududUIScreenOpenUtils::IsScreenInFront());
}

TEST_F(OrderSubmission, TheAllianceHelpsItsMembersAfterTheCooldown) {
  Single<ServerTime>().SetTime(DateTime(2026, 6, 1, 12, 0, 0));
  // The cooldown ends 20 seconds after the server time set above, which the later Seconds(20) is
  // sure to pass.
  catalogue.data.purchaseAssistanceEndDate = {"2026-06-01 12:00:20"};
  Property<bool> isInAlliance;
  Lifetime lifetime;
  Doors::InAlliance.Open(lifetime, [&]() -> Observable<bool> { return isInAlliance; });
  Begin("Heron");
  Next();
  Next().Tap("Buy with alliance").WaitFor("Join an alliance first").Tap("OK");
  isInAlliance.SetValue(true);
  // Found by its object name, because during the cooldown its text isn't "Buy with alliance".
  game.Tap("BuyWithAlliance").WaitFor("helped you only recently").Tap("OK");
  EXPECT_NE(Read("BuyWithAlliance"), "Buy with alliance");
  Has(44'100'000, 0);
  game.Seconds(20).Tap("Buy with alliance").Seconds(1);
  ASSERT_EQ(Orders(), 1);
  EXPECT_EQ(game.Server().Last("/aircraft/buymultiple").Field("purchaseAssistance"), "true");
}

TEST_F(OrderSubmission, AnUnknownModelIsNotSentWithoutALivery) {
  game.Server().Answer("/shop/skin/4/getSkins", R"({"status":1})");
  Begin("Swift");
  Next().WaitFor("There is no livery to show");
  // The recap can be reached without a livery; it is Buy that refuses, before a request goes out.
  Next().Tap("Buy").WaitFor("Choose a livery for the Swift");
  EXPECT_EQ(Orders(), 0);
}

TEST_F(OrderSubmission, ADeliveryRewardRunsItsActionWhenItIsGone) {
  int closed = 0;
  game.ShowWritten(R"(<object><DeliveryRewardDisplayer defaultDeliveryTexture="Picto_Livraisons"/></object>)")
      .Require<DeliveryRewardDisplayer>()
      .DisplayReward({}, Vudide::LocalizedString::FromText("Ordered"), {}, [&] { ++closed; });
  game.WaitFor("Deliveries").WaitFor("Deliver").Tap("Speed up").Seconds(1);
  EXPECT_EQ(closed, 1);
}

}  // namespace
