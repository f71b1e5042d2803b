/*
 * Drives the maintenance popups against prepared server replies and checks both what the player
 * can read and what is sent. The fixture answers the hub list and the quote before a test body
 * runs, so a test opens the first step, taps Next to get the quote and picks a check to reach the
 * order. The automatic checks and the maintenance book open on their own, with replies set in
 * their tests. A reply has to be in place before the step that asks for it.
 */
#include <gtest/gtest.h>

#include "game/ui/controls/Sliders.h"
#include "game/ui/shared/PriceAlterable.h"
#include "game/world/DataContainer.h"
#include "game/world/records/Account.h"
#include "game/world/records/FleetMaintenance.h"
#include "tests/game/fleet/list/FleetScreens.h"

namespace {

namespace MAINTENANCE = APIJSON::MAINTENANCE;
using Texts = std::vector<std::string>;

// Quote and Order share one path and differ in their first query parameter, which keeps the two
// replies apart.
constexpr const char* Quote = "/maintenance/aircrafts?wearMin";
constexpr const char* Order = "/maintenance/aircrafts?access";

struct FleetMaintenance : FleetScreens {
  FleetMaintenance() {
    APIJSON::USER::AuthenticatedUser user;
    user.rules.maintenance = {1, 5};
    APIJSON::USER::AuthenticatedUser::SetInstance(user);

    MAINTENANCE::MaintenanceAircraftHubs hubs;
    hubs.hubs = {{Large, "CDG - Paris"}, {Small, "BIA - Bastia"}};
    AnswerAtNoon("/maintenance/aircrafts/hubs", hubs);
    MAINTENANCE::MaintenanceAircraftsResult quote;
    // The screen has to add up two entries: 70 + 50 = 120 short-haul aircraft beside 2 long-haul
    // ones. Check D then costs 7,000 + 5,000 + 200 = 12,200.
    quote.maintenanceAircraftsToRepair = {{{.longHaul = Haul(2), .shortHaul = Haul(70)}}, {{.shortHaul = Haul(50)}}};
    AnswerAtNoon(Quote, quote);
  }

  static MAINTENANCE::AircraftType Haul(int count) {
    MAINTENANCE::AircraftType haul;
    haul.aircrafts.assign(static_cast<std::size_t>(count), {"Jet", 12.5f, "2.0/5", {10, 100}});
    haul.totalCount = count;
    haul.maintenanceCost = {10 * count, 100 * count};
    return haul;
  }
  void OpenFirstStep() {
    PopupOpener::OpenMaintenance1();
    WaitForPopup();
  }
  static BetterUISlider& SliderOf(const char* name) {
    return Engine::FindTarget(name).object->RequireDownward<BetterUISlider>();
  }
};

TEST_F(FleetMaintenance, TheFirstStepAsksByItsSlidersAndHubs) {
  OpenFirstStep();
  Expect("AgeValue", "1.0");
  game.Tap("Next").WaitFor("CheckA").Tap("Back");
  EXPECT_TRUE(Contains(game.Server().Last(Quote).url, "?wearMin=0&markMin=0&access")) << game.Server().Last(Quote).url;

  game.Seconds(1).Tap("Plus", "WearSlider");
  Expect("WearValue", "1 %");
  // Both scales run backwards: 0.25 gives 100 - 25 = 75 for the wear, and 0.6 gives 5 - 4 * 0.6 =
  // 2.6 for the age.
  SliderOf("WearSlider").Set(0.25f);
  SliderOf("AgeSlider").Set(0.6f);
  // Both hubs start out chosen, so these taps take them away.
  game.Tap("ChooseHubs").Tap("CDG - Paris").Tap("BIA - Bastia").Tap("Back").WaitFor("Choose at least one hub");
  EXPECT_FALSE(IsOn("Next"));
  game.Tap("ChooseHubs").Tap("BIA - Bastia").Tap("Back").WaitFor("BIA").Tap("Next").WaitFor("CheckA");
  EXPECT_TRUE(Contains(game.Server().Last(Quote).url, "wearMin=75&markMin=2.6&hubIds[]=2&access"))
      << game.Server().Last(Quote).url;
}

TEST_F(FleetMaintenance, AllHubsThatAreListedAreAllHubs) {
  OpenFirstStep();
  // The second tap puts the hub back, and a full choice is sent without hubIds.
  game.Tap("ChooseHubs").Tap("BIA - Bastia").Tap("BIA - Bastia").Tap("Back").WaitFor("All hubs").Tap("Next");
  game.WaitFor("CheckA");
  EXPECT_FALSE(Contains(game.Server().Last(Quote).url, "hubIds")) << game.Server().Last(Quote).url;
}

TEST_F(FleetMaintenance, HaulsAddUpAndTheirListEndsWithItsAircraft) {
  OpenFirstStep();
  game.Tap("Next").WaitFor("120 short-haul aircraft").WaitForRest();
  EXPECT_TRUE(CanRead("Check D*12,200"));
  EXPECT_FALSE(IsOn("Medium"));
  game.Tap("List", "120 short-haul aircraft").WaitFor("AircraftList");
  // The list grows as it is pulled: to 100 rows, then by the remaining 20, and a third pull must
  // add nothing.
  for (const int rows : {100, 120, 120}) {
    PullToTheEnd("AircraftList");
    game.Seconds(2);
    EXPECT_EQ(Engine::FindTarget("Rows").object->ChildCount(), rows);
  }
  game.Tap("Back").Tap("120 short-haul aircraft").Tap("2 long-haul aircraft");
  EXPECT_FALSE(IsOn("CheckA") || IsOn("CheckD"));
}

TEST_F(FleetMaintenance, TheOrderDoesNotNameASubsidiary) {
  Single<DUVContainer>().GetHubWithId(Small)->SetStatus(APIJSON::DUV_HUBS::HubStatus::Frozen);
  OpenFirstStep();
  game.Tap("Next").Tap("CheckA").WaitFor("Total: *").WaitForRest();
  EXPECT_TRUE(CanRead("CDG"));
  EXPECT_FALSE(CanRead("*BIA*"));
}

TEST_F(FleetMaintenance, ARefusedOrderClosesItsQuestionAndAFreeOneHasNone) {
  OpenFirstStep();
  // Dropping the long-haul aircraft takes their 200 off the 12,200.
  game.Tap("Next").Tap("2 long-haul aircraft").Tap("CheckD").WaitFor("Total: *12,000");
  Refuse(Order, 20);
  game.ExpectError("Not now");
  game.Tap("OrderD").Tap("Yes").Tap("OK").WaitUntilGone("Yes");
  EXPECT_EQ(game.Server().Last(Order).Fields("haul[]"), Texts{"short"});
  EXPECT_EQ(Sent(Order, "check"), "D");

  MAINTENANCE::PostMaintenanceAircraftsDone done;
  done.events = {
      {.id = 9, .type = "maintenance", .createdAt = {"2026-06-01 12:00:00"}, .finishAt = {"2026-06-01 14:00:00"}}};
  AnswerAtNoon(Order, done);
  // At a price of 0 the order goes out without the Yes that the refused one needed. The cast to a
  // reference throws if the current popup has no price to set.
  dynamic_cast<TeachingFunnels::IPriceAlterable&>(*CVPopupManager::Instance()->GetCurrentPopup()).SetPrice(0);
  game.Tap("OrderD").WaitFor("GoToDeliveries").Seconds(2);
  EXPECT_EQ(OpenPopups(), 0);
}

TEST_F(FleetMaintenance, AutomaticChecksAreConfirmedOnlyOnceTheyAreShown) {
  game.Server().Answer("/maintenance/auto", R"({"status":1,"maintenanceAuto":{"minValueOfWear":20,"shortHaulWear":60,
      "shortHaulActiv":true,"mediumHaulWear":20,"longHaulWear":100}})");
  // The held reply keeps the popup waiting until Release, so Confirm can be checked before the
  // values are there.
  game.Server().Hold("/maintenance/auto");
  PopupOpener::OpenAutomaticMaintenance();
  game.Seconds(1);
  EXPECT_FALSE(IsOn("Confirm"));
  game.Server().Release();
  game.WaitFor("Aircraft with a wear of 60% or more");
  // The scale starts at minValueOfWear, not at 0: (60 - 20) / (100 - 20) = 0.5.
  EXPECT_FLOAT_EQ(SliderOf("Short").PercentageValue(), 0.5f);
  Expect("Thumb", "20%", "Medium");

  // The tap switches off the one active haul, yet its wear limit of 60 is still sent.
  game.Tap("Short-haul").Tap("Confirm").Tap("Yes").WaitFor("From now on you order each check yourself.");
  EXPECT_EQ(Sent("/maintenance/auto", "shortHaulWear"), "60");
  EXPECT_EQ(Sent("/maintenance/auto", "shortHaulActiv"), "false");
  EXPECT_EQ(Sent("/maintenance/auto", "longHaulWear"), "100");
}

TEST_F(FleetMaintenance, TheBookShowsWhatItCanOfAnOddReply) {
  for (const char* book : {"{}", R"({"incidentsLast30Days":[3]})",
                           R"({"incidentsLast30Days":[1,4,2],"avgIncidentsLast30Days":[1,2],"aircraftNumberByWear":[7],
           "incidentsHighPoints":[{"key":1,"amount":2500000},{"key":3,"amount":5},{"key":-1}],
           "aircraftNumberByMark":[1,2,3,40,50,600],"wearRanges":[{"max":10},{},{},{},{"max":99}]})"}) {
    if (OpenPopups() > 0) game.Tap("Back").Seconds(1);
    game.Server().Answer("/maintenance/book", Format(R"({{"status":1,"maintenanceBook":{0}}})", book));
    PopupOpener::OpenCarnetMaintenance();
    WaitForPopup();
  }
  EXPECT_TRUE(CanRead("*2.50 M*"));
  EXPECT_TRUE(CanRead("[0 - 10%]"));
  // 90 is 40 + 50 from aircraftNumberByMark; the 600 after them is not part of this row.
  Expect("Count4", "90", "AgeShares");
  EXPECT_FALSE(CanRead("Processing"));

  game.Tap("Back").Seconds(1);
  Single<DataContainer>().AddEventToDeliveryList(
      {.id = 9, .type = "maintenance", .createdAt = {"2026-06-01 12:00:00"}, .finishAt = {"2026-06-01 14:00:00"}});
  PopupOpener::OpenCarnetMaintenance();
  game.WaitFor("Processing");
}

}  // namespace
