// The lines of an order and their cabins.
#include "game/foundation/text/Colors.h"
#include "game/ui/inputs/Dropdowns.h"
#include "tests/game/fleet/purchase/PurchaseScreens.h"

namespace {

// Moves sliders and types into fields, then compares three things: the seats the line holds, where
// the handles stand and what the screen says. Numbers for the Heron rest on 180 places and a load
// of 20, where an economy seat takes 1 place and 0.1 of load, a business seat 1.8 and 0.125.
struct OrderConfiguration : PurchaseScreens {
  static Engine::Slider& Slider(const char* name) { return Engine::FindTarget(name).object->Require<Engine::Slider>(); }
  void Move(const char* slider, float value) {
    Slider(slider).SetValue(value);
    game.Frames(3);
  }
  static SeatsModel Cabin(std::size_t line = 0) {
    return PerSeat(Line(line), &AircraftPurchaseElementPayload::GetSeat);
  }
  // An image flashes while its colour differs from its resting one, so this has to be read before
  // the flash fades.
  static bool Flashes(const char* name) {
    return Engine::FindTarget(name).object->Require<Engine::Image>().GetColor() != Engine::FindColor("raised");
  }
};

TEST_F(OrderConfiguration, TheHandlesStandOnEachOtherAndStopWhereTheCabinIsFull) {
  Begin("Heron");
  // Emptying the hold leaves space as the only limit met below; with cargo aboard, the load could
  // run out at the same time.
  Move("CargoSlider", 0);
  // Each handle stands at the end of its class, on top of those below: 150 / 180 for economy, (150
  // + 18) / 180 for business. First class has no seats, so its handle shares that last spot.
  EXPECT_NEAR(Slider("EconomySlider").Value(), 0.8333, 1e-4);
  EXPECT_NEAR(Slider("FirstSlider").Value(), 0.9333, 1e-4);

  Move("BusinessSlider", 1);
  game.Frames(1);
  EXPECT_EQ(Cabin(), (SeatsModel{150, 16, 0, 0}));
  // 16 business seats take 28.8 places: (150 + 28.8) / 180 = 0.9933. A 17th would need 180.6.
  EXPECT_NEAR(Slider("BusinessSlider").Value(), 0.9933, 1e-4);
  EXPECT_NEAR(Slider("FirstSlider").Value(), 0.9933, 1e-4);
  EXPECT_TRUE(Flashes("SeatSpace"));
  EXPECT_FALSE(Flashes("LoadStrip"));
  EXPECT_EQ(Read("BusinessField"), "16");
  game.Seconds(2);
  EXPECT_FALSE(Flashes("SeatSpace"));

  // One frame for each step imitates a drag. The bound lies just under 0.5, so rounding cannot
  // skip the last step, which gives 0.5 * 180 = 90.
  for (float share = 0.8F; share > 0.49F; share -= 0.1F) {
    Slider("EconomySlider").SetValue(share);
    game.Frames(1);
  }
  game.Frames(3);
  EXPECT_EQ(Cabin(), (SeatsModel{90, 16, 0, 0})) << "the classes above keep their seats";
  // 0.1 lies below the economy handle at 0.5, so no business seat is left.
  Move("BusinessSlider", 0.1F);
  EXPECT_EQ(Cabin(), (SeatsModel{90, 0, 0, 0}));
  Move("CargoSlider", 1);
  // 90 economy seats weigh 9, which leaves 11 of 20 for cargo and puts its handle at 11 / 20 =
  // 0.55.
  EXPECT_EQ(Cabin(), (SeatsModel{90, 0, 0, 11}));
  EXPECT_NEAR(Slider("CargoSlider").Value(), 0.55, 1e-4);
  EXPECT_TRUE(Flashes("LoadStrip"));
  EXPECT_EQ(Read("CurrentLoad"), "20.00");
}

TEST_F(OrderConfiguration, FieldsShowWhatTheLineHasTaken) {
  Begin("Heron");
  Enter("EconomyField", "999");
  // Here the load is the limit, not the space, which would allow 162: with 10 business seats and 3
  // of cargo, 20 - 1.25 - 3 = 15.75 carries 157.
  EXPECT_EQ(Read("EconomyField"), "157");
  // An emptied field falls back to 0, and the digits typed next replace that 0.
  game.Type("EconomyField", "5").Player().PressKey(Engine::Key::Backspace);
  EXPECT_EQ(Read("EconomyField"), "0");
  game.Player().TypeText("12");
  EXPECT_EQ(Cabin().Economic, 12);
  EXPECT_NEAR(Slider("EconomySlider").Value(), 12 / 180.0, 1e-4);

  Enter("NameField", " A/b ").WaitFor("at least 3 characters").Tap("OK");
  EXPECT_EQ(Line().CustomName().Value(), "Ab");
  Enter("QuantityField", "0");
  EXPECT_EQ(Read("QuantityField"), "1");
  Enter("QuantityField", "120");
  EXPECT_EQ(Read("QuantityField"), "99");
  EXPECT_TRUE(Contains(Read("LinePrice"), "4,950,000,000"));
  EXPECT_TRUE(CanRead("An order holds 99 aircraft at most"));
  EXPECT_EQ(Engine::FindTarget("AddButton").problem, "disabled");
}

TEST_F(OrderConfiguration, AFreighterHasOnlyCargo) {
  Begin("Mule");
  EXPECT_FALSE(CanRead("EconomySlider"));
  EXPECT_FALSE(CanRead("EconomyField"));
  // The payload of 20.567 is cut to two decimals; rounding would show 20.57.
  EXPECT_EQ(Read("MostLoad"), "20.56");
  Move("CargoSlider", 0.5F);
  EXPECT_EQ(Cabin(), (SeatsModel{0, 0, 0, 10}));
  // Of the bars in the strip, the cargo one alone may have a visible width.
  for (const auto* bar : Engine::FindTarget("LoadStrip").object->GetAllDownward<Engine::Slider>()) {
    const float width = Engine::Rect::Of(*bar->Object()->Children().front()).Width();
    EXPECT_EQ(width > 0, bar->Object()->Name() == "CargoLoad") << bar->Object()->Name();
  }
  AddModel("Heron");
  Move("EconomySlider", 0.5F);
  EXPECT_EQ(Cabin(1).Economic, 90);
  EXPECT_EQ(Cabin(0), (SeatsModel{0, 0, 0, 10}));
}

TEST_F(OrderConfiguration, TheDemandOfARouteIsAskedForOnce) {
  Begin("Heron");
  EXPECT_EQ(Read("Demand", "Economy"), "-");
  Pick("ReferenceRoute", "CDG/NCE");
  EXPECT_EQ(Read("Demand", "Economy"), "500");
  Pick("Day", "Wednesday");
  // The reply holds a whole week, so another day is read from it without a new request. Wednesday
  // is two days after Monday: 500 + 2. The 202 below is that less 300, twice the 150 economy
  // seats.
  EXPECT_EQ(Read("Demand", "Economy"), "502");
  EXPECT_EQ(Read("After", "Economy"), "202");
  EXPECT_EQ(game.Server().Count("/demand"), 1);

  // An empty reply reads as 0, while the dash stands for no route chosen.
  AnswerDemand(0);
  Pick("ReferenceRoute", "CDG/JFK");
  Pick("Day", "Friday");
  EXPECT_EQ(Read("Demand", "Economy"), "0");
  EXPECT_EQ(game.Server().Count("/demand"), 2);

  Next().Back().Seconds(1);
  EXPECT_EQ(Read("ReferenceRoute"), "CDG/JFK") << "it is still there after the next screen";
  EXPECT_EQ(Read("NameField"), "CDG-JFK-0");
}

TEST_F(OrderConfiguration, ATooSmallHubIsTakenWithAWarning) {
  Begin("Heron");
  Pick("ReferenceRoute", "CDG/NCE");
  game.Tap("HubField");
  EXPECT_FALSE(Engine::FindTarget("SIN", {.wholeOnly = true}).object);
  game.Tap("GIB").WaitFor("needs an airport of a higher category").Tap("OK").Seconds(1);
  EXPECT_EQ(Line().HubId().Value(), 12);
  // The chosen route starts at CDG, so moving the line to GIB drops it and its demand.
  EXPECT_EQ(Read("Demand", "Economy"), "-");

  for (int i = 0; i < 6; ++i) Order().AddModel({catalogue.aircrafts[0], 0, 0}, 12);
  Line(1).SetCustomName("Ada");
  // Seven lines are at GIB now, but the warning names the first five. A custom name replaces the
  // part after the hub.
  Next().WaitFor("GIB-GIB-0, GIB-Ada, GIB-GIB-2, GIB-GIB-3, GIB-GIB-4.").Tap("No").Seconds(1);
  EXPECT_FALSE(CanRead("Choose the liveries"));
  Next().Tap("Yes").WaitFor("Choose the liveries");
}

TEST_F(OrderConfiguration, TheHubThatThePlayerComesFromGetsWhatItCanTake) {
  // Category 2 is the most that GIB takes. The Heron keeps its 3 and so goes to CDG instead.
  catalogue.aircrafts[2].category = 2;
  Single<DataFlowManager>().SelectedHubId = 12;
  Begin("Mule");
  EXPECT_EQ(Line(0).HubId().Value(), 12);
  AddModel("Heron");
  EXPECT_EQ(Line(1).HubId().Value(), 11);
}

TEST_F(OrderConfiguration, DeletingSelectsTheNeighbourAndTheLastOneCloses) {
  Begin("Mule");
  AddModel("Heron");
  game.Tap("Delete", "Heron").Seconds(1);
  EXPECT_EQ(Read("MostLoad"), "20.56");
  game.Tap("Fold").Seconds(1);
  EXPECT_FALSE(CanRead("CargoField"));
  game.Tap("Delete").Seconds(1);
  EXPECT_TRUE(CanRead("Choose a model"));
}

TEST_F(OrderConfiguration, LeavingAsksAndThenBeginsAnew) {
  Begin("Heron");
  game.Tap("AddButton").Seconds(1).Back().Seconds(1);
  EXPECT_TRUE(CanRead("Fit the cabins")) << "the back key closes the picker first";
  game.Back().Tap("No").Seconds(1);
  EXPECT_EQ(Order().AircraftList().Count(), 1U);
  game.Back().Tap("Yes").Seconds(1);
  Choose("Swift");
  // One line, not two: the Heron went with the order that was left, and with it the tie to its
  // maker.
  EXPECT_EQ(Order().AircraftList().Count(), 1U);
  EXPECT_TRUE(CanRead("Add a model by Borea"));
  game.Tap("Close").Tap("Yes").Seconds(1);
  EXPECT_TRUE(Order().AircraftList().Empty());
}

TEST_F(OrderConfiguration, AnAirlineWithoutHubsGoesNoFurther) {
  Single<DUVContainer>().UpdateHubs({});
  Begin("Heron");
  Next().WaitFor("Buy a hub first").Tap("OK").Seconds(1);
  EXPECT_FALSE(CanRead("Choose the liveries"));
}

TEST_F(OrderConfiguration, ALineForTheRouteOfASubsidiaryNeedsAnotherHub) {
  Single<DUVContainer>().UpdateRoutes(Engine::FromJson<ALL_ROUTES::AllRoutesResult>(
      R"({"lineList": [{"id": 23, "h": 13, "a1": 3, "a2": 5, "dis": 900}]})"));
  OpenCatalogue();
  Pick("Route", "SIN/NCE");
  Choose("Heron");
  Next().WaitFor("Choose a hub for the Heron").Tap("OK");
  Pick("HubField", "CDG");
  Next().WaitFor("Choose the liveries");
}

}  // namespace
