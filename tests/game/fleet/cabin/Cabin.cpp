/*
 * Tests the cabin editor by itself first, then the popups for configuring a purchase and for
 * refitting an owned aircraft. A cabin has two limits, places and load, and most expected numbers
 * follow from them: economy takes one place, business 1.8, and an economy passenger uses a tenth
 * of a ton that the hold then lacks. The refit tests go on to the price of a change, the question
 * before it, the request and the move to another hub.
 */
#include "engine/ui/Proofreading.h"
#include "game/fleet/cabin/NameAndHub.h"
#include "game/fleet/cabin/SeatConfiguration.h"
#include "game/ui/Doors.h"
#include "tests/game/fleet/cabin/AircraftPopups.h"

namespace {

using Models::Seats;

struct CabinEditor : AircraftPopups {
  void Edit(const SeatsModel& cabin, double maxLoad, int maxSeats) {
    editor->Init(cabin, maxLoad, maxSeats, false);
    // Added after Init, so that filling the editor does not count as a change. Each further Edit
    // adds another handler, which makes the counter meaningful only after a single call.
    editor->OnConfigurationChanged.Add([this] { ++changes; });
    game.Frames(8);
  }
  bool ShowsMax(Seats seat) const { return editor->GetSlider(seat)->MaxLabelObject()->Active(); }
  bool PayloadShowsMax() const {
    return Engine::FindFirst<AircraftConfigurationPayloadBar>()->MaxLabelObject()->Active();
  }
  Engine::Gauge& Bar(std::size_t index) const {
    // The first gauge below the editor is none of the seat bars, hence the + 1. Index 0 is economy
    // and 1 is business.
    return *editor->Object()->GetAllDownward<Engine::Gauge>().at(index + 1);
  }

  Ref<AircraftConfigurationSeatDistributionManager> editor =
      Put("fleet/cabin/editor", 20)->Get<AircraftConfigurationSeatDistributionManager>();
  int changes = 0;
};

TEST_F(CabinEditor, ASliderStopsWhereTheCabinIsFull) {
  Edit({150, 10, 0, 0}, 100, 180);
  auto& slider = editor->GetSlider(Seats::Economic)->Object()->RequireDownward<BetterUISlider>();
  slider.Set(1);
  // Ten business seats take 18 of the 180 places, which leaves 162 for economy and puts the slider
  // at 162 / 180 = 0.9.
  EXPECT_EQ(editor->Cabin(), (SeatsModel{162, 10, 0, 0}));
  EXPECT_FLOAT_EQ(slider.Value(), 0.9f);
  EXPECT_TRUE(ShowsMax(Seats::Economic));
  EXPECT_FALSE(ShowsMax(Seats::Cargo));
  EXPECT_FALSE(PayloadShowsMax());

  game.Tap("Minus", "Business");
  EXPECT_EQ(editor->GetSeat(Seats::Business), 9);
  // Nine business seats take 16.2 places. Of the 163.8 left only whole seats count, so economy can
  // grow by just one.
  game.Tap("Plus", "Economy");
  EXPECT_EQ(editor->GetSeat(Seats::Economic), 163);
  EXPECT_EQ(changes, 3);
}

TEST_F(CabinEditor, TypedCounts) {
  Edit({50, 10, 0, 0}, 10, 100);
  // Neither the same number nor a lone minus sign may count as a change; the old count comes back.
  for (const char* same : {"50", "-"}) Enter("Count", same, "Economy");
  EXPECT_EQ(changes, 0);
  Expect("Count", "50", "Economy");
  Enter("Count", "-4", "Business");
  EXPECT_EQ(editor->GetSeat(Seats::Business), 0);
  // Business is empty by now, so 50 economy passengers use 5 of the 10 tons and 99 is cut to the
  // remaining 5.
  Enter("Count", "99", "Cargo");
  EXPECT_EQ(editor->GetSeat(Seats::Cargo), 5);
  EXPECT_TRUE(PayloadShowsMax());
}

TEST_F(CabinEditor, WithoutCargoAnOverflowEmptiesTheHold) {
  StartUp({.hasCargo = false});
  Edit({10, 0, 0, 9}, 10, 80);
  EXPECT_FALSE(editor->GetSlider(Seats::Cargo)->Object()->Active());
  // Eighty passengers would leave 2 of the 10 tons, but without the right to cargo the hold is
  // emptied rather than trimmed to that.
  editor->ValidateSeatValue(500, Seats::Economic, false);
  EXPECT_EQ(editor->Cabin(), (SeatsModel{80, 0, 0, 0}));
}

TEST_F(CabinEditor, BarsShowTheirShareOfWhatIsLeftInFramesDoubledOnce) {
  Edit({50, 10, 0, 0}, 100, 100);
  EXPECT_FLOAT_EQ(Bar(0).Value(), 0.5f);
  // The second bar measures against what economy leaves over: 18 of 50 places, not 18 of 100.
  EXPECT_FLOAT_EQ(Bar(1).Value(), 0.36f);
  const float width = Engine::Rect::Of(Bar(0)).Width();
  Edit({100, 0, 0, 0}, 100, 100);
  EXPECT_EQ(Engine::Rect::Of(Bar(0)).Width(), width);
  // Economy now fills the cabin, so the share is taken of nothing and has to be 0.
  EXPECT_EQ(Bar(1).Value(), 0);
}

TEST_F(CabinEditor, AFreighterHasOnlyItsHold) {
  // With no places at all the bars must still show 0. Twelve tons are already the maximum, since
  // the remaining 0.7 is no whole ton.
  Edit({0, 0, 0, 12}, 12.7, 0);
  EXPECT_EQ(Bar(0).Value(), 0);
  EXPECT_FALSE(CanRead("Economy"));
  EXPECT_TRUE(ShowsMax(Seats::Cargo));
}

TEST_F(AircraftPopups, TheMaxDecorationEndsByItself) {
  Object& root = game.ShowWritten(R"(<object at="fill">
    <object template="ui/controls/slider" at="center">
      <ConfigurationMaxSlider slider="#Slider" maxButton="#Plus" minButton="#Minus" payloadMax="#Load"><marker text="#Full"/></ConfigurationMaxSlider>
    </object>
    <text name="Full" at="top" text="Full" active="false"/>
    <gauge name="Load" at="bottom"><ConfigurationMaxSlider payloadProgressBar="#Load"><marker text="#Heavy"/></ConfigurationMaxSlider></gauge>
    <text name="Heavy" at="left" text="Heavy" active="false"/></object>)");
  const auto decorations = root.GetAllDownward<ConfigurationMaxSlider>();
  // Four steps make each tap worth a quarter, so the two taps in the loop bring the slider to 0.5.
  decorations[0]->InitSliderButtonsMinStep(4);
  for (const bool isMaxed : {true, false}) {
    // This flag is shared by all sliders. While it is set the payload's mark stays; otherwise it
    // vanishes within the second. Ending the loop on false also leaves nothing behind for other
    // tests.
    ConfigurationMaxSlider::IsPayloadMaxed() = isMaxed;
    decorations[1]->DisplayMax(true);
    game.Tap("Plus").Seconds(1);
    EXPECT_EQ(CanRead("Heavy"), isMaxed);
  }
  EXPECT_FLOAT_EQ(root.RequireDownward<BetterUISlider>().Value(), 0.5f);
  decorations[0]->DisplayMax(false);
  EXPECT_EQ(Engine::FindTarget("Plus").problem, "disabled");
}

// ---------------------------------------------------------------- The popups

struct PurchaseConfiguration : AircraftPopups {
  void Configure(const APIJSON::AIRCRAFTS::Aircraft& model, int hub) {
    Open(PopupOpener::HashOpenAircraftPurchaseConfiguration,
         {{"aircraft", model}, {"hubId", hub}, {"discountData", APIJSON::AIRCRAFTS::Data{.discountMax = 12}}});
  }
};

TEST_F(PurchaseConfiguration, TheQuantityHasLimitsAndADiscount) {
  auto classic = Jet();
  classic.price.zuredod = 20;
  classic.hasLicence = true;  // which waives the coins of classics only
  Configure(classic, Large);
  Expect("Price", "27,000,000* + 20*");
  EXPECT_EQ(Engine::FindTarget("Fewer").problem, "disabled");
  game.Tap("More");
  Expect("Discount", "0.62%*");
  // Two aircraft at 27 M cost 54,000,000, less 0.62% makes 53,665,200. The coins are simply
  // doubled, without a discount.
  Expect("Price", "53,665,200* + 40*");
  Enter("Number", "45");
  Expect("Number", "30");
  EXPECT_EQ(Engine::FindTarget("More").problem, "disabled");
  game.SavePicture("older-purchase-cabin");
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
}

TEST_F(PurchaseConfiguration, OffersWorkingHubsAndRefusesShortNames) {
  Configure(Jet(), -1);
  Expect("Hubs", "BIA - Poretta");
  // Blanks at the ends do not count, so two letters remain and three are needed. Below, the angle
  // brackets are removed as well.
  Enter("AircraftName", " ab ");
  game.WaitFor("at least 3").Tap("OK");
  Enter("AircraftName", " a<b>c ");
  EXPECT_EQ(Engine::FindFirst<AircraftConfigurationAircraftDetailsDisplay>()->AircraftName(), "abc");
  // The preselected hub has category 4 and the aircraft 5, which brings up the question.
  game.Tap("Next").WaitFor("Hub too small").Tap("No").Tap("Hubs").WaitFor("CDG - Charles de Gaulle");
  EXPECT_FALSE(CanRead("SIN - Changi"));
}

TEST_F(PurchaseConfiguration, GoesNowhereWithoutAHub) {
  // A frozen hub is not accepted as a preset, so the popup behaves as if none had been chosen.
  Configure(Jet(), Frozen);
  game.Tap("Next").WaitFor("Choose a hub");
  EXPECT_EQ(OpenPopups(), 1);
}

struct Reconfiguration : AircraftPopups {
  Reconfiguration() { game.Server().Answer("/aircraft/", R"({"status":1})"); }
  void Refit(const APIJSON::AIRCRAFTS::AircraftProfile& profile) {
    Open(PopupOpener::HashOpenAircraftPurchaseReconfiguration, {{"profile", profile}});
  }
};

TEST_F(Reconfiguration, ChargesTheChangeThenMovesTheAircraft) {
  // Declared before the lifetime, and therefore destroyed after it: the handler never outlives the
  // counter it refers to.
  int marked = 0;
  Lifetime lifetime;
  Doors::MarkAircraftReconfigured.Open(lifetime, [&] { ++marked; });
  Refit(OwnJet());
  Enter("Count", "104", "Economy");
  Enter("Count", "8", "Business");
  // A change costs 100,000 plus 1,000 for each place altered: four economy seats make 4,000 and
  // two business seats 2 x 1,800.
  Expect("Price", "107,600*");
  game.Tap("Hubs").Tap("BIA - Poretta").Tap("Refit").WaitFor("for 107,600").WaitForRest().SavePicture("refit-question");
  game.Tap("Yes").WaitFor("Hub too small");
  EXPECT_EQ(Sent("/reconfigure", "seatsEco") + Sent("/reconfigure", "name"), "104Riviera");
  // Declining the small hub stops only the move. The refit has been done and is the new starting
  // point, so the price is 0 and one seat less costs 101,000.
  game.Tap("No").WaitForRest();
  Expect("Price", "0*");
  Enter("Count", "103", "Economy");
  Expect("Price", "101,000*");
  game.Tap("Refit").Tap("Yes").WaitFor("Hub too small").Tap("Yes").Seconds(2);
  EXPECT_EQ(Sent("/aircraft/55/assignHub", "hubId"), "2");
  EXPECT_EQ(marked, 2);
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(Reconfiguration, SaysThatAnotherHubCostsThePlannedFlights) {
  auto profile = OwnJet();
  // The warning needs both a new hub and a utilization above 0. Each round therefore asks once
  // with the old hub and once with another.
  for (const float utilization : {0.f, 40.f}) {
    profile.utilization = utilization;
    Refit(profile);
    game.Tap("Refit").WaitFor("for 0");
    EXPECT_FALSE(CanRead("planned flights"));
    game.Tap("No").Tap("Hubs").Tap("BIA - Poretta").Tap("Refit").WaitFor("for 0");
    EXPECT_EQ(CanRead("*? Its planned flights are cancelled."), utilization > 0);
    game.Tap("No").Tap("Back").Seconds(1);
  }
}

TEST_F(Reconfiguration, ResetsAndStopsAtMissingDollars) {
  auto profile = OwnJet();
  profile.payload = 12.3;
  Own(100, 0);
  Refit(profile);
  Expect("Count", "13", "Cargo");
  game.Tap("Reset").Tap("Yes");
  Expect("Count", "150", "Economy");
  // Fifty economy seats and one ton at 1,000 each come on top of the 100,000. With 100 dollars in
  // hand, 150,900 are missing.
  Expect("Price", "151,000*");  // 13 t fit, which is one more than 12.3
  game.Tap("Refit").WaitFor("for 151,000");
  EXPECT_FALSE(CanRead("stays empty"));
  game.Tap("Yes").WaitFor("150,900");
  EXPECT_EQ(game.Server().Count("/reconfigure"), 0);
}

TEST_F(Reconfiguration, WarnsAboveThirtyPercentOfEmptiness) {
  auto profile = OwnJet();
  profile.payload = 0;
  // 126 of 180 places leave exactly 30% empty, which passes without a warning; 124 leave 31.1%.
  profile.seats = {.eco = 126};
  Refit(profile);
  game.Tap("Refit").WaitFor("for 0");
  EXPECT_FALSE(CanRead("stays empty"));
  game.Tap("No");
  Enter("Count", "124", "Economy");
  game.Tap("Refit").WaitFor("31% of this aircraft");
}

TEST_F(Reconfiguration, KeepsAHubThatCannotBeSelected) {
  // Unlike a frozen hub, one that is being frozen still allows a refit. It cannot be chosen anew,
  // so the aircraft must keep it without a request to move.
  Single<DUVContainer>().GetHubWithId(Frozen)->SetStatus(HubStatus::BeingFrozen);
  Refit(OwnJet(Frozen));
  game.Tap("Refit").Tap("Yes").Seconds(2);
  EXPECT_EQ(game.Server().Count("/assignHub"), 0);
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(Reconfiguration, OfAFrozenHubOnlyShows) {
  Refit(OwnJet(Frozen));
  game.SavePicture("refit-frozen");
  Expect("Hubs", "SIN - Changi");
  EXPECT_FALSE(CanRead("Validate"));
  for (const char* control : {"Reset", "Plus", "Minus", "Count", "AircraftName", "Hubs"}) {
    // Plus appears in several rows and needs one named. The std::string makes this a comparison of
    // text and not of pointers.
    EXPECT_EQ(Engine::FindTarget(control, {.row = control == std::string("Plus") ? "Slider" : ""}).problem, "disabled")
        << control;
  }
  EXPECT_EQ(Engine::Proofread(), std::vector<std::string>());
}

}  // namespace
