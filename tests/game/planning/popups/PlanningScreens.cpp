/*
 * Drives the planning popups the way a player would, from the choice of hub, aircraft and route to
 * the weekly grid, the copy of a week and the countdown to the next flight. The fixture fills the
 * DUVContainer and sets the server's answers, which have to be there before a popup opens and
 * asks. Tests then tap, type and drag, and look at what can be read and at what was requested.
 * Some hold or refuse an answer, to see what the screens do meanwhile and afterwards. The filter,
 * the gauge and the countdown are also called directly, without the popups that lead to them.
 */
#include "game/fleet/condition/AircraftUtils.h"
#include "game/foundation/text/Colors.h"
#include "game/planning/popups/LinePicker.h"
#include "game/planning/popups/LinePlanningFilter.h"
#include "game/planning/popups/NextFlightPopup.h"
#include "game/planning/popups/WeeklyFlightsPopup.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/footers/FooterDataLists.h"
#include "game/ui/footers/FooterInput.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/Footer.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "tests/game/planning/week/WeekTest.h"

namespace {

namespace PLANNING = APIJSON::PLANNING;
using APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;
using APIJSON::DUV_HUBS::HubStatus;

// One hub, a model that flies at 800 and one at 900, and one route in the footer.
struct PlanningScreens : WeekTest {
  PlanningScreens() {
    Put("planning/popups/small", 70);
    Put("ui/home/backkey", 0);
    APIJSON::DUV_WORLD::AirportList world;
    const auto& airport = world.airportList.emplace_back(Make<DUVContainer::Airport>());
    // One id ties the hub, its airport and the aircraft together, so they must stay equal.
    airport->id = hub->id = hub->a1 = aircraft->h_id = aircraft->al_id = 1;
    airport->i = "CDG";
    airport->cat = 10;
    APIJSON::DUV_HUBS::HubsListResult hubs;
    hubs.inGameDateTime = hubs.irlDateTime = {Sunday23h};
    hubs.hubList = {hub};
    APIJSON::DUV_MODEL::ModelsListResult models;
    // With r at 900 the Jet can't fly the route of 1000 below, while the A320 can.
    models.modelList = {Make<DUVContainer::Model>(DUVContainer::Model{.id = 1, .n = "A320", .r = 6000, .sp = 800}),
                        Make<DUVContainer::Model>(DUVContainer::Model{.id = 2, .n = "Jet", .r = 900, .sp = 900})};
    auto& known = Single<DUVContainer>();
    known.UpdateAirports(world);
    known.UpdateHubs(hubs);
    known.UpdateModels(models);
    known.AddSkin(0, "/images/livery.png");
    game.Server().Answer("/duv/route", R"({"status":1,"lineList":[{"id":7,"h":1,"dis":1000,"a1":1,"a2":1}]})");
    line->duration = 3 * OneHour;
  }

  // Ada first. Those whose name begins with J are of the other model.
  void TellFleet(const std::vector<std::string>& others) {
    APIJSON::DUV_AIRCRAFT::AircraftsListResult reply;
    reply.aircraftList = {aircraft};
    for (int id = 10; const std::string& name : others) {
      reply.aircraftList.push_back(Make<SimpleAircraftProfile>(id++, name, 1, 0, 0, 0, hub, name[0] == 'J' ? 2 : 1));
    }
    Answer("/duv/aircraft/1", reply);
  }
  void TellLines(int count, const std::vector<int>& takeOffs = {}) {
    PLANNING::AircraftPlanning reply;
    reply.inGameDateTime = reply.irlDateTime = {Sunday23h};
    reply.aircraft.plannings = Flights(3, takeOffs);
    for (int id = 7; id < 7 + count; ++id) {
      reply.lines.push_back({.id = id,
                             .name = "CDG - JFK",
                             .purchasedate = {Sunday23h},
                             .city = {"Paris", "New York"},
                             .country = {id % 2 + 1, id % 2 ? "Peru" : "Chile"},
                             .flightDuration = 5 * OneHour + 300,
                             .isFreezable = id != 8,
                             .remainingDemand = {.day7 = {-4, 0, 9}}});
    }
    Answer("/planning/lines/", reply);
  }
  // The clock is set first, so that the week opens on the same Sunday that the server's answers
  // bear.
  void OpenWeek(const std::vector<int>& takeOffs) {
    Single<GameTime>().SetTime(std::string_view(Sunday23h));
    Doors::OpenWeeklyPlanning(aircraft, {line}, Flights(3, takeOffs), line);
    game.WaitFor("Weekly flights").WaitForRest();
    grid = Engine::FindFirst<PlanningWeeklyFlights>();
  }
  static int Count(const char* list) {
    return CVPopupManager::Instance()->GetCurrentPopup()->Object()->FindBelow(list)->ChildCount();
  }
  // The frames give a page of sixteen time to be built to its end.
  void ScrollToEnd(const char* list) {
    CVPopupManager::Instance()->GetCurrentPopup()->Object()->FindBelow(list)->Require<Engine::ScrollView>().SetPlace(
        {1, 0});
    game.Frames(25);
  }

  // An hour before Monday, so a flight on Monday at 6 is seven hours away.
  static constexpr const char* Sunday23h = "2026-06-07 23:00:00";
  Ptr<DUVContainer::Hub> hub = Make<DUVContainer::Hub>();
};

// ---------------------------------------------------------------- The pickers

TEST_F(PlanningScreens, TheHubPickerHearsTheSwitchOnlyInFront) {
  TellFleet({});
  PopupOpener::OpenPlanningHubSelection();
  // "List" is tapped while the aircraft are in front. The hubs behind them must not follow, and so
  // are still cards after the return.
  game.Tap("CDG").WaitFor("A320 - Ada").Tap("List").Back().WaitFor("Choose a hub");
  EXPECT_EQ(Count("CardGrid"), 1);
  // The same switch, now with the hubs in front, changes them and is remembered under their own
  // name.
  game.Tap("List").WaitFor("Cards");
  EXPECT_EQ(Count("LineGrid"), 1);
  EXPECT_EQ(SettingsPlayerPrefs::GetPopupDisplayPreference("PlanningHubSelection"), ListDisplayMode::Vertical);
}

TEST_F(PlanningScreens, AircraftComeSixteenAtATimeAndARebuildStopsThePage) {
  // With Ada there are 33 aircraft, two pages of 16 and one more.
  TellFleet(std::vector<std::string>(32, "A very long name indeed"));
  PopupOpener::HashOpenPlanningAircraftSelection({{"hub", hub}});
  game.WaitFor("A320 - A very long name indeed").WaitForRest();
  EXPECT_EQ(Count("CardGrid"), 16);
  Engine::FindTarget("Cards", {.wholeOnly = true}).object->Require<Engine::ScrollView>().SetPlace({1, 0});
  // Few enough frames that the second page is still being built when the search changes.
  game.Frames(4);
  ASSERT_GT(Count("CardGrid"), 16);
  // The letter is found in each name, so the same 33 remain and only the rebuild matters. If the
  // old page went on building, there would be more than 16 cards.
  FooterSearchButton::OnSearchChanged()("a");
  game.Frames(25);
  EXPECT_EQ(Count("CardGrid"), 16);
  // The third scroll shows that nothing is added after the last aircraft.
  for (const int count : {32, 33, 33}) {
    ScrollToEnd("Cards");
    EXPECT_EQ(Count("CardGrid"), count);
  }
  // Lines cut the name after 13 characters, where the cards showed it whole.
  game.Tap("List").WaitFor("A320 - A very long n...");
}

TEST_F(PlanningScreens, WithARouteOnlyAircraftThatReachItLeadStraightToTheirWeek) {
  // Jay is of the model that doesn't reach 1000, so Ada is the one card.
  TellFleet({"Jay"});
  TellLines(3, {At(Monday, 6)});
  const auto airport = hub->Airport();
  PopupOpener::HashOpenPlanningAircraftSelection(
      {{"hub", hub}, {"route", Make<DUVContainer::Route>(7, airport, airport, 1000)}});
  game.WaitFor("A320 - Ada");
  EXPECT_EQ(Count("CardGrid"), 1);
  // As the route is already known, the aircraft leads to its week without asking for a line.
  // Sunday 23:00 to Monday 6:00 is seven hours, and with the clock running 06h59m is left.
  game.Tap("A320 - Ada").WaitFor("Flight Monday 6h").Tap("Done").WaitFor("*\n06h59m*");
  game.WaitForRest();
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 0);
}

TEST_F(PlanningScreens, RoutesShowTodaysDemandAndTheEmptyPanelGoesWhenTheyCome) {
  TellLines(1);
  // Serves the first request with no lines at all; the later one gets what TellLines has set.
  game.Server().AnswerOnce("/planning/lines/3", R"({"status":1,"inGameDateTime":{"date":"2026-06-07 23:00:00"}})");
  PopupOpener::HashOpenPlanningLineSelection({{"aircraft", aircraft}});
  game.WaitFor("NoRoute").WaitForRest();
  EXPECT_FALSE(CanRead("NoResult"));
  // Four lines from now on. The popup asks again when the week above it closes, and the panel for
  // "no route" must then give way.
  TellLines(4);
  OpenWeek({});
  game.Back().WaitFor("JFK - New York").WaitFor("05h05").WaitFor("-4/0/9");
  EXPECT_FALSE(CanRead("NoRoute"));
  EXPECT_EQ(Count("CardGrid"), 3);  // one isn't to be listed
  game.Tap("All countries").Tap("Chile");
  EXPECT_EQ(Count("CardGrid"), 1);
}

TEST_F(PlanningScreens, RoutesAreFilteredAndSorted) {
  LinePlanningFilterHandler filter;
  // Each field puts the four in a different order, so a mix-up of the sorting keys shows. By
  // hours, longest first, it is 3241; by Friday's business demand, highest first, 2431.
  for (const auto& [id, hours, business] : {std::tuple{1, 2, 5}, {2, 4, 9}, {3, 5, 7}, {4, 3, 8}}) {
    const auto route = Make<LineInfoAgenda>();
    route->id = id;
    route->duration = hours * OneHour;
    // Route 4 can't be reached, yet it is listed as long as no duration is set.
    route->reachable = id != 4;
    route->openingDate = DateTime(2026, 1, id);
    route->remainingDemand[Friday].business = business;
    filter.savedContent.push_back(Make<SortableLinePlanning>(route, Friday));
  }
  const auto ids = [&](int type) {
    filter.typeFilter = type;
    std::string text;
    for (const auto& item : filter.ApplyFilter()) text += WriteNumber(item->GetID());
    return text;
  };
  EXPECT_EQ(ids(0) + " " + ids(1) + " " + ids(6) + " " + ids(9), "4321 3241 2431 1234");
  // Both ends belong to the range, so 1 with 2 hours and 2 with 4 hours stay. Route 3 takes 5
  // hours. Route 4 would fit with its 3, but is the one out of reach.
  filter.OnDurationChanged({{2 * OneHour, 4 * OneHour}});
  EXPECT_EQ(ids(2), "12");
}

TEST_F(PlanningScreens, TheGaugesTextIsRoundedAndItsColourIsNot) {
  Object& object = *Put("planning/popups/utilization", 0);
  auto& gauge = object.Require<UIGauge>();
  // 79.5 and 80.5 both read 80, as halves go to the even number, yet one is yellow and the other
  // green. In the same way 49.99 reads 50 but is still red. Above 100 the text isn't cut off.
  const std::tuple<float, const char*, Color> cases[] = {{49.99f, "Use: 50%", CVColors::RedGaugeColor},
                                                         {79.5f, "Use: 80%", CVColors::YellowGaugeColor},
                                                         {80.5f, "Use: 80%", CVColors::GreenGaugeColor},
                                                         {120.f, "Use: 120%", CVColors::GreenGaugeColor}};
  for (const auto& [used, text, color] : cases) {
    AircraftUtils::UpdateUtilizationInformation(gauge, used);
    EXPECT_EQ(Engine::ReadText(object), text);
    EXPECT_EQ(gauge.GetColor(), color);
  }
}

// ---------------------------------------------------------------- Around the grid

TEST_F(PlanningScreens, ThePanelTellsHowMuchIsServedAndTheBackKeyClosesIt) {
  // Served is demand less what remains: 800 of 1000 is 80 %. A remainder of -20 means more seats
  // than asked for, 120 of 100. Without demand there is nothing to divide by, hence the dash.
  line->demand = {1000, 100, 0, 0};
  line->remainingDemand.fill({200, -20, 0, 0});
  OpenWeek({});
  game.Tap("Route of new flights")
      .WaitFor("80 %")
      .WaitFor("120 %")
      .WaitFor("-")
      .Back()
      .WaitFor("AddFlight")
      .WaitForRest();
  // The new flight takes its share of the demand at once: the first figure goes from 80 to 83.
  Add(At(Monday, 8));
  game.Tap("Route of new flights").WaitFor("83 %");
}

TEST_F(PlanningScreens, TheFooterWaitsForAPendingChange) {
  OpenWeek({0});
  // The answer to the new flight is withheld, so the change stays pending through the four taps.
  // None of them may open anything or leave the week.
  game.Server().Hold("/planning/");
  Add(At(Friday, 8));
  game.Tap("Auto-plan").Tap("Clear").Tap("Copy").Tap("Done").Seconds(1).WaitFor("Saving");
  EXPECT_FALSE(MicroPopup::CurrentPopup());
  EXPECT_EQ(CVPopupManager::Instance()->NPopupsOpened(), 1);
}

TEST_F(PlanningScreens, AHubThatIsBeingFrozenLeavesOnlyTheWayBack) {
  // Set before the week opens. The routes can still be looked at, but nothing may be changed.
  hub->SetStatus(HubStatus::BeingFrozen);
  OpenWeek({0});
  game.Tap("Route of new flights").Tap("CloseRoutes").WaitForRest();
  EXPECT_FALSE(CanRead("AddFlight"));
  for (const char* button : {"Auto-plan", "Copy", "Clear", "Done"})
    EXPECT_EQ(Engine::FindTarget(button).problem, "disabled");
  game.Tap("Back").WaitUntilGone("Weekly flights");
}

TEST_F(PlanningScreens, LeavingInTheMiddleOfADragGivesTheFooterBack) {
  // The popup below has a footer of its own, which must be back after the week is left, even
  // though the finger is still down.
  PopupOpener::OpenPlanningHubSelection();
  game.WaitFor("Choose a hub").WaitForRest();
  OpenWeek({0});
  Press(PlaceOf("AddFlight"));
  game.BackNow().WaitFor("Choose a hub").WaitFor("Back");
  Release();
  EXPECT_EQ(game.Server().Count("/planning/"), 0);
}

TEST_F(PlanningScreens, AFlightThatIsLetGoWhileTheGridSlidesAwayStaysWhereItWas) {
  OpenWeek({At(Tuesday, 8)});
  // The flight lasts three hours from 8, so at 9 the finger is on it.
  Press(PlaceOf(At(Tuesday, 9)));
  // Three frames leave the grid still on its way out when the finger lifts; that must not count as
  // a move.
  game.BackNow().Frames(3);
  Release();
  EXPECT_EQ(game.Server().Count("/planning/"), 0);
}

TEST_F(PlanningScreens, ClassesWithoutDemandAreLocked) {
  // Nothing is left but 5 for the fourth class on each day and 20 for Friday's business.
  line->remainingDemand.fill({0, 0, 0, 5});  // and the airline has no cargo
  line->remainingDemand[Friday].business = 20;
  OpenWeek({});
  game.Tap("Auto-plan").WaitForRest();
  for (const char* locked : {"FillEconomy", "FillFirst", "FillCargo"})
    EXPECT_EQ(Engine::FindTarget(locked).problem, "disabled");
  game.Tap("StartHour").Tap("12AM");
  game.Server().Hold("/planning/add");
  // Friday is the one day with demand for business, so a single flight is asked for, at the chosen
  // hour of midnight.
  game.Tap("FillBusiness").WaitForRest();
  EXPECT_EQ(game.Server().Last("/planning/add").Fields("takeOffTime[]"), std::vector{WriteNumber(At(Friday, 0))});
}

// ---------------------------------------------------------------- The copy

TEST_F(PlanningScreens, EachCopyHasItsOwnShiftAlsoAfterAFilterAndAFailure) {
  // These get the ids 10, 11 and 12. Jay is of the other model and isn't offered.
  TellFleet({"Bea", "Cleo", "Jay"});
  OpenWeek({At(Monday, 10), At(Sunday, 22)});
  game.Tap("Copy").WaitFor("Cleo");
  EXPECT_EQ(Count("Candidates"), 2);
  // The second tap takes the choice back, and without a choice there is nothing to confirm.
  game.Tap("Bea").WaitFor("Confirm").Tap("Bea").WaitFor("CannotConfirm");
  // Cleo's shift must outlive the filter that rebuilds the list, and must not pass to Bea, who is
  // chosen later.
  game.Tap("Cleo")
      .Tap("Shift")
      .Tap("+8 h")
      .Type("FooterSearch", "cl")
      .WaitFor("+8 h")
      .Type("FooterSearch", "a")
      .Tap("Bea");

  // After the refusal both aircraft are still chosen, and confirming again is enough.
  game.Server().AnswerOnce("/planning/setMany", R"({"status":0,"message":"Too far"})");
  game.Tap("Confirm").WaitFor("A320 - Cleo\nA320 - Bea").Tap("Replace").WaitFor("Too far").Tap("OK");
  game.Tap("Confirm").Tap("Replace").WaitFor("Week copied");
  // In the order of choice, Cleo comes first. Her Monday 10:00 moves to 18:00, or 64800 seconds.
  // Sunday 22:00 plus 8 hours passes the end of the week: 597600 + 28800 - 604800 = 21600, Monday
  // 6:00. Bea keeps the times as they were.
  EXPECT_EQ(game.Server().Last("/planning/setMany").Field("data"),
            R"({"aircrafts":[{"id":11,"routes":[{"id":7,"tots":[64800,21600]}]},)"
            R"({"id":10,"routes":[{"id":7,"tots":[36000,597600]}]}]})");

  // Closing the report loads the week again, so the new answer has to be set before the tap. Its
  // -4 for Sunday shows that the line was brought up to date.
  TellLines(1, {At(Monday, 10), At(Sunday, 22)});
  game.Tap("OK").WaitFor("Weekly flights").WaitForRest();
  EXPECT_EQ(line->remainingDemand[Sunday].eco, -4);
}

TEST_F(PlanningScreens, TheCopyIsFilteredAlsoAfterAReturn) {
  TellFleet({"Bea", "Cleo"});
  OpenWeek({At(Monday, 10)});
  game.Tap("Copy").WaitFor("Cleo").WaitForRest();
  CVPopup& popup = *CVPopupManager::Instance()->GetCurrentPopup();
  // Sends the popup away and back by hand; the search field must still reach the list afterwards.
  popup.GoBackward();
  popup.GoMiddle();
  popup.StartAfterReset();
  game.WaitForRest().Type("FooterSearch", "cl").WaitForRest();
  EXPECT_EQ(Count("Candidates"), 1);
}

TEST_F(PlanningScreens, ACopyIsOfferedToAircraftThatReachTheWholeWeek) {
  TellFleet({"Bea"});
  // A distance of exactly 6000, the model's r, still fits and 6001 doesn't. In the last case the
  // distance fits again, and the changed td alone rules Bea out.
  for (const auto& [distance, takeOffDistance, candidates] : {std::tuple(6000, 0, 1), {6001, 0, 0}, {6000, 3000, 0}}) {
    line->distance = distance;
    aircraft->Model()->td = takeOffDistance;
    OpenWeek({At(Monday, 10)});
    game.Tap("Copy").WaitForRest();
    EXPECT_EQ(Count("Candidates"), candidates) << distance << " " << takeOffDistance;
    // Closes the copy and then the week, so that the next turn opens both with the new values.
    game.Back().WaitForRest().Back().WaitForRest();
  }
}

// ---------------------------------------------------------------- The countdown

TEST_F(PlanningScreens, TheNextFlightIsTheEarliestAfterNow) {
  NextFlightPopup& popup = *NextFlightPopupManager::NextFlightPopup();
  const std::pair<std::vector<int>, const char*> cases[] = {
      {{At(Friday, 9), At(Wednesday, 13), At(Wednesday, 12)}, "01h00m00s"},
      {{At(Tuesday, 12), At(Monday, 6)}, "4d18h00m00s"},
  };
  for (const auto& [takeOffs, text] : cases) {
    popup.SetLastServerDateTime({2026, 6, 3, 12});
    popup.Open(Planning(Flights(1, takeOffs), {line}, line));
    EXPECT_TRUE(Engine::ReadText(*popup.Object()->FindBelow("Countdown")).ends_with(text)) << text;
    game.Tap("OK").WaitForRest();
  }
  int closed = 0;
  popup.OnClose.Add(popup.Lifetime(), [&] { ++closed; });
  // With no flight to wait for, the popup reports its closing at once, so that whoever waits for
  // OnClose goes on.
  popup.Open(Planning());
  EXPECT_EQ(closed, 1);
  EXPECT_FALSE(popup.IsOpen());
}

TEST_F(PlanningScreens, TheCountdownsRunAtTheGamesSpeedAndStopAtZero) {
  Single<API_CV_Info>().SetMultiplier(4);
  API_CV_Info::SetIsSpeed(true);
  NextFlightPopup& popup = *NextFlightPopupManager::NextFlightPopup();
  popup.SetLastServerDateTime({2026, 6, 1});
  // At four times the speed 4.1 seconds count as 16.4, and 7.6 of the 24 are left. That shows as
  // 8, and as 2 in real time.
  game.Seconds(4.1);
  popup.Open(Planning(Flights(1, {24}), {line}, line));
  EXPECT_EQ(Engine::ReadText(*popup.Object()->FindBelow("Countdown")),
            "The next flight leaves in\n00h00m08s\nIn real time: 00h00m02s");
  // One real second takes four off the game's count but one off the real one. Three more run past
  // the take-off, where both stay at zero and don't turn negative.
  game.Seconds(1).SavePicture("next-flight-magnate").WaitFor("*00h00m04s*00h00m01s").Seconds(3);
  EXPECT_TRUE(CanRead("*00h00m00s*00h00m00s"));
}

}  // namespace
