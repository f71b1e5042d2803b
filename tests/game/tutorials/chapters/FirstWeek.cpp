/*
 * Covers the first weekly planning: the choice of hub, aircraft and route, the explanation of
 * demand, and the week itself up to its reward. The fixture builds one hub, one aircraft and one
 * route, and the Tell helpers put them into server replies. Tests of the way there open a step and
 * tap on. Tests of the week and the explanation call Choose first, which fills the manager with
 * what the earlier steps would have left. Analytics counters serve as proof that a step was taken
 * once and not twice.
 */
#include "engine/ui/Button.h"
#include "game/planning/popups/HubPicker.h"
#include "game/planning/popups/NextFlightPopup.h"
#include "game/planning/week/PlanningWeeklyFlights.h"
#include "game/services/Records.h"
#include "game/ui/footers/FooterButtons.h"
#include "tests/game/tutorials/TutorialTest.h"

namespace {

namespace PLANNING = APIJSON::PLANNING;
using APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;

constexpr const char* Refused = R"({"status":0,"errorCode":7,"message":"Not today"})";

// A hub, an aircraft with 150 seats in economy, and a route on which 500 want to fly in it.
struct FirstWeek : TutorialTest {
  FirstWeek() {
    Put("planning/popups/small", 70);
    DUVContainer::AirportList world;
    const auto& airport = world.airportList.emplace_back(Make<DUVContainer::Airport>());
    // Hub and airport share the id 9, which also stands in the path of the fleet below.
    airport->id = hub->id = hub->a1 = 9;
    airport->i = "NCE";
    airport->ct = "Nice";
    airport->cat = 8;
    Single<DUVContainer>().UpdateAirports(world);
    // The same number as the as_id of the aircraft, so its livery can be found.
    Single<DUVContainer>().AddSkin(5, "/images/livery.png");

    aircraft->id = 3;
    aircraft->as_id = 5;
    aircraft->n = "Azur";
    aircraft->se = 150;
    TellFleet("/duv/aircraft/9");
    route = {.id = 7,
             .name = "NCE / FCO",
             .purchasedate = {Monday},
             .city = {"Nice", "Rome"},
             .flightDuration = 4 * OneHour,
             .color = "2F9BFF",
             .demand = {.eco = 500, .bus = 30, .first = 20}};
    // Three days get the full 500 economy passengers, the figure from which the explanation later
    // counts down.
    for (auto* day : {&route.remainingDemand.day1, &route.remainingDemand.day2, &route.remainingDemand.day3}) {
      day->eco = 500;
    }
    TellRoutes({route});
    game.Server().Answer("/planning/add/3", R"({"status":1,"planning":{"id":99}})");
  }

  // Here the hub is only on the server and has to be asked for, while KnowHubs puts it straight
  // into the container, as if it had been loaded before.
  void TellHubs() {
    APIJSON::DUV_HUBS::HubsListResult hubs;
    hubs.hubList = {hub};
    Answer("/duv/hub", hubs);
  }
  void KnowHubs() {
    APIJSON::DUV_HUBS::HubsListResult hubs;
    hubs.hubList = {hub};
    Single<DUVContainer>().UpdateHubs(hubs);
  }
  void TellFleet(const char* path) {
    APIJSON::DUV_AIRCRAFT::AircraftsListResult reply;
    reply.aircraftList = {aircraft};
    Answer(path, reply);
  }
  void TellRoutes(std::vector<PLANNING::PlanningLine> routes) {
    PLANNING::AircraftPlanning reply;
    reply.inGameDateTime = reply.irlDateTime = {Monday};
    reply.lines = std::move(routes);
    Answer("/planning/lines/3", reply);
  }
  // Has to run before the planning or the explanation is opened. A test that changes the route or
  // the seats does so before this call, and the utilization is written into the fixture's own
  // aircraft.
  void Choose(int utilization = 0) {
    manager->_hubId = 9;
    manager->_aircraftId = 3;
    aircraft->up = utilization;
    manager->_aircraftProfile = aircraft;
    manager->_lineInfo = Make<LineInfoAgenda>(route);
    Single<API_CV_Info>().currentPlaneDisplayedInPlanning = "3";
  }
  static PlanningWeeklyFlights& Grid() { return *Engine::FindFirst<PlanningWeeklyFlights>(); }
  static bool CanFinish() { return Footer::Find<PlanningFinishButton>()->Button()->Interactable(); }
  static int Events(const char* name) { return Single<AnalyticsService>().Count(name); }

  // The 1st of June 2026 does fall on a Monday.
  static constexpr const char* Monday = "2026-06-01 12:00:00";
  Ptr<DUVContainer::Hub> hub = Make<DUVContainer::Hub>();
  Ptr<SimpleAircraftProfile> aircraft = Make<SimpleAircraftProfile>();
  PLANNING::PlanningLine route;
};

// ---------------------------------------------------------------- The way there

TEST_F(FirstWeek, TheHubThatIsKnownIsNotAskedFor) {
  KnowHubs();
  Open("Tuto Planning Hub Selection");
  EXPECT_EQ(game.Server().Count("/duv/hub"), 0);
  // A hub that was already known is offered but not yet chosen, so the field keeps its -1 until
  // the tap.
  EXPECT_EQ(manager->_hubId, -1);
  game.Tap("NCE").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Planning Aircraft Selection");
  EXPECT_EQ(Events("step17_schedule_hub_step"), 1);
}

TEST_F(FirstWeek, EachTapLeadsOneStepOn) {
  TellHubs();
  Open("Tuto Planning Hub Selection");
  EXPECT_EQ(manager->_hubId, 9);
  auto& card = Engine::FindFirst<PlanningHubElement>()->Object()->Require<Engine::Button>();
  card.Click();
  // The second click meets a card whose popup is already on its way out. If it counted, the
  // tutorial would be one step further than the aircraft selection.
  card.Click();  // a finger that trembles
  game.Seconds(1);
  EXPECT_EQ(Step(), "Tuto Planning Aircraft Selection");
  EXPECT_EQ(manager->_aircraftProfile->n, "Azur");
  game.Tap("Azur").Seconds(1).Tap("FCO").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Line Explanation");
  EXPECT_EQ(manager->_lineInfo->id, 7);
}

TEST_F(FirstWeek, WithoutAHubThereIsAnEmptyCardAndAWayOn) {
  // A success without a list. The step shows an empty card instead of stopping, and its click asks
  // for the aircraft under a path without a hub id.
  game.Server().Answer("/duv/hub", R"({"status":1})");
  TellFleet("/duv/aircraft");
  game.ExpectError("Hub is null");
  Open("Tuto Planning Hub Selection");
  Engine::FindFirst<PlanningHubElement>()->Object()->Require<Engine::Button>().Click();
  game.Seconds(1);
  EXPECT_TRUE(CanRead("Azur"));
}

TEST_F(FirstWeek, WhatFailsLeadsBackOnceItWasRead) {
  struct Case {
    const char* step;
    const char* path;
    const char* answer;
    const char* told;
    const char* before;
  };
  // Each case names the step, the request that goes wrong, its answer, the text the player reads
  // and the step he lands on. A success without content counts as a failure too: with "No
  // aircraft" the server's own message is told, and without any message the game makes up one that
  // names aircraft 3.
  const Case cases[] = {
      {"Tuto Planning Hub Selection", "/duv/hub", Refused, "Not today", "Tuto Transition Planning"},
      {"Tuto Planning Aircraft Selection", "/duv/aircraft/9", Refused, "Not today", "Tuto Planning Hub Selection"},
      {"Tuto Planning Aircraft Selection", "/duv/aircraft/9", R"({"status":1,"message":"No aircraft"})", "No aircraft",
       "Tuto Planning Hub Selection"},
      {"Tuto Planning Line Selection", "/planning/lines/3", Refused, "Not today", "Tuto Planning Aircraft Selection"},
      {"Tuto Planning Line Selection", "/planning/lines/3", R"({"status":1})",
       "No line could be found for the aircraft of id: 3", "Tuto Planning Aircraft Selection"},
  };
  game.ExpectError("Not today");
  for (const Case& one : cases) {
    // The good answers are set again in each round, because the round before replaced one of them
    // and because going back opens a step that asks the server itself. The one bad answer must
    // come after them, or it would be overwritten.
    TellHubs();
    TellFleet("/duv/aircraft/9");
    game.Server().Answer(one.path, one.answer);
    manager->_hubId = 9;
    manager->_aircraftId = 3;
    Open(one.step);
    game.Seconds(1);
    EXPECT_TRUE(CanRead(one.told)) << one.step << " " << one.told;
    // The step stays the same while the message is open; only the OK leads back.
    EXPECT_EQ(Step(), one.step);
    game.Tap("OK").Seconds(2);
    EXPECT_EQ(Step(), one.before);
  }
}

// ---------------------------------------------------------------- The week

TEST_F(FirstWeek, TheFooterWaitsForTheFirstFlight) {
  Choose();
  Open("Tuto Planning");
  EXPECT_FALSE(CanFinish());
  // Raises the grid's event by hand, so that no flight has to be placed to see the footer react.
  Grid().OnFlightAddedEvent()();
  EXPECT_TRUE(CanFinish());
}

TEST_F(FirstWeek, AWeekThatWasBegunGoesOnAndIsFinishedOnce) {
  Choose(12);
  // One flight is already planned, so the button can be used from the start without a new one
  // being added.
  manager->planningNode = {{1, "NCE / FCO", 30000, 4 * OneHour, 7, 30000, 1}};
  Open("Tuto Planning");
  ASSERT_TRUE(CanFinish());
  // Marks the week as planned automatically, which the event at the end reports as "True".
  Grid().OnAutoPlanning()();
  PlanningFinishButton::OnPlanningFinishPressed()();
  // A second press before the message is closed must not finish the week again: the event is
  // counted once.
  PlanningFinishButton::OnPlanningFinishPressed()();
  game.Seconds(0.5);
  EXPECT_EQ(Step(), "Tuto Planning");
  game.Tap("OK").Seconds(1);
  EXPECT_EQ(Step(), "Tuto First Star Reward");
  EXPECT_EQ(Events("step20_schedule_ended"), 1);
  EXPECT_EQ(Single<AnalyticsService>().Last("step20_schedule_ended")->Find("auto_schedule")->Text(), "True");
}

TEST_F(FirstWeek, AnEmptyWeekIsNotFinished) {
  Choose(12);
  // The aircraft has a utilization but the manager has no flights, so the press must lead neither
  // to the next step nor to the popup of the next flight.
  Open("Tuto Planning");
  PlanningFinishButton::OnPlanningFinishPressed()();
  game.Seconds(1);
  EXPECT_EQ(Step(), "Tuto Planning");
  EXPECT_FALSE(NextFlightPopupManager::NextFlightPopup()->IsOpen());
}

// ---------------------------------------------------------------- Who flies

struct RouteExplanation : FirstWeek {
  static std::string TextOf(const char* label) {
    return Engine::FindTarget(label, {.wholeOnly = true}).object->Require<Engine::Label>().Text();
  }
};

TEST_F(RouteExplanation, EachPictureIsSeenToItsEndBeforeTheNext) {
  Choose();
  Open("Tuto Line Explanation");
  EXPECT_EQ(TextOf("FromCode"), "NCE");
  EXPECT_EQ(TextOf("ToCode"), "FCO");
  game.Seconds(2);
  Engine::FindTarget("Next1", {.wholeOnly = true}).object->Require<Engine::Button>().Click();  // too early
  // The click came before the picture had run to its end, so it must not count as a step.
  EXPECT_EQ(Events("step19_1_tutoplan"), 0);
  game.Seconds(5);
  EXPECT_TRUE(CanRead("500 passengers waiting"));
  game.Tap("Once more").Frames(3);
  const auto& line = Engine::FindTarget("LineFill", {.wholeOnly = true}).object->Require<Engine::Image>();
  // The repeat starts from an empty line, seen here three frames after the tap.
  EXPECT_EQ(line.Fill(), 0);
  game.Seconds(1.5).TapNow("Once more").Frames(3);  // still on its way
  // The second tap came while the line was filling. Had it begun anew, the fill would be close to
  // 0 after three frames.
  EXPECT_GT(line.Fill(), 0.2f);
  game.Seconds(2).Tap("Next").Seconds(3).Tap("Next").Frames(5);
  EXPECT_EQ(Events("step19_2_tutoplan"), 1);

  EXPECT_EQ(TextOf("DemandLeft"), "500 passengers waiting");
  game.Seconds(7);
  // Each flight takes its 150 seats from those who wait: 500 becomes 350, and after the second
  // flight 200.
  EXPECT_EQ(TextOf("DemandLeft"), "350 passengers waiting");
  game.Seconds(3);
  EXPECT_EQ(TextOf("DemandLeft"), "200 passengers waiting");
  game.Tap("Plan my flights").Seconds(1);
  EXPECT_EQ(InFront(), "Tuto Planning");
}

TEST_F(RouteExplanation, NobodyIsLeftBehindAFullAircraftAndAStrangeNameIsNotShown) {
  // Without the slash between two codes the name can't be split, so the fields for the codes stay
  // empty instead of showing a part of it.
  route.name = "Nice to Rome";
  aircraft->se = 400;
  Choose();
  Open("Tuto Line Explanation");
  EXPECT_EQ(TextOf("FromCode"), "");
  game.Seconds(7).Tap("Next").Seconds(3).Tap("Next").Seconds(11);
  // With 400 seats the first flight leaves 100 waiting; the second has more seats than that, and
  // the count stops at 0 instead of going to -300.
  EXPECT_EQ(TextOf("DemandLeft"), "0 passengers waiting");
}

}  // namespace
