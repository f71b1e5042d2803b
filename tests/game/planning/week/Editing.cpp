/*
 * Changes the week by touch and by automatic planning, and checks what is sent, which flights the
 * model holds and what demand the route has left. The server's answer is arranged first and held
 * back where the waiting itself matters. Success settles a change, a refusal undoes it, and where
 * the outcome is unknown the whole week is fetched again. Demand is read from the one route object
 * that the fixture shares with the grid.
 */
#include "tests/game/planning/week/WeekTest.h"

namespace {

namespace PLANNING = APIJSON::PLANNING;

struct Editing : WeekTest {
  Demand Left(int day) const { return line->remainingDemand.at(static_cast<std::size_t>(day)); }
  void Refuse() { game.Server().Answer("/planning/", R"({"status":0,"message":"No"})"); }
  // Prepares the answer to a reload of the week. Adding or subtracting flights of 200 seats can't
  // lead from 1000 to 123, so finding that number on Monday proves the week was fetched.
  void TellWeek(const std::vector<int>& takeOffs) {
    PLANNING::AircraftPlanning reply;
    reply.aircraft.plannings = Flights(3, takeOffs);
    reply.lines.push_back(
        {.id = 7, .purchasedate = {"2026-01-01 00:00:00"}, .remainingDemand = {.day1 = {.eco = 123}}});
    Answer("/planning/lines/3", reply);
  }
};

TEST_F(Editing, AConfirmedFlightGetsItsIdAndTakesItsSeats) {
  Show(3);
  int changed = 0;
  grid->OnLineDemandChanged().Add(grid->Lifetime(), [&](int id) { changed = id; });
  game.Server().Hold("/planning/");
  Add(At(Tuesday, 14.5));
  // Tuesday is day 1: 86400 plus 14.5 times 3600 is 138600.
  EXPECT_EQ(game.Server().Last("/planning/add/3").Field("takeOffTime"), "138600");
  // Until the reply comes the route keeps its full demand, though the label already shows 1000
  // less 200.
  EXPECT_EQ(Left(Tuesday), Full);
  EXPECT_TRUE(Engine::ReadText("DayDemand").starts_with("800 "));

  Add(At(Friday, 1));  // while the first one is on its way
  game.Server().Release();
  game.WaitFor("Flight added");
  EXPECT_EQ(TakeOffs(), std::vector{138600});
  EXPECT_EQ(planning->WeekFlights.All().front()->flightID, 99);
  EXPECT_EQ(Left(Tuesday), Full - OneFlight);
  EXPECT_EQ(changed, 7);
}

TEST_F(Editing, AMoveAndADeletionGiveTheSeatsBack) {
  Show(3, {At(Monday, 8)});
  Drag(PlaceOf(At(Monday, 9)), PlaceOf(At(Wednesday, 12)));
  EXPECT_EQ(TakeOffs(), std::vector{At(Wednesday, 11)});
  // Show does not charge the route for the flights it is given, so Monday starts at Full and ends
  // one flight above it, with 1200 in economy.
  EXPECT_EQ(Left(Monday), Full + OneFlight);
  EXPECT_EQ(Left(Wednesday), Full - OneFlight);

  Drag(PlaceOf(At(Wednesday, 12)), PlaceOf("Bin"));
  EXPECT_EQ(game.Server().Last("/planning/flight/delete/3").Field("planning_id"), "1");
  EXPECT_TRUE(TakeOffs().empty());
  EXPECT_EQ(Left(Wednesday), Full);
}

TEST_F(Editing, WhatIsRefusedLeavesGridAndDemandAsTheyWere) {
  Show(5, {At(Sunday, 22)});
  Refuse();
  game.ExpectError("Error when registering flight");
  game.ExpectError("The server refused");
  const std::function<void()> changes[] = {
      [this] { Add(At(Tuesday, 8)); }, [this] { Drag(PlaceOf(At(Monday, 1)), PlaceOf(At(Friday, 12))); },
      [this] { Drag(PlaceOf(At(Sunday, 23)), PlaceOf("Bin")); }, [this] { grid->DeleteAllFlights(); }};
  // Each change must send exactly one request and leave the flight in place for the next one to
  // try.
  for (int sent = 0; const auto& change : changes) {
    change();
    game.Frames(5);
    EXPECT_EQ(game.Server().Count("/planning/"), ++sent);
    EXPECT_EQ(TakeOffs(), std::vector{At(Sunday, 22)});
    EXPECT_EQ(std::ranges::count(line->remainingDemand, Full), 7);
    EXPECT_FALSE(grid->OperationInProgress());
  }
}

TEST_F(Editing, ARefusedFlightThatIsHeldAgainEndsTheDrag) {
  Show(3);
  Refuse();
  game.ExpectError("Error when registering flight");
  game.Server().Hold("/planning/");
  Add(At(Tuesday, 8));
  // The new flight can be picked up while its request waits. The refusal then takes it from under
  // the finger, and the later Release must not bring it back.
  Press(PlaceOf(At(Tuesday, 9)));
  ASSERT_TRUE(grid->MoveInProgress());
  game.Server().Release();
  game.Frames(5);
  EXPECT_FALSE(grid->MoveInProgress() || CanRead("Bin"));
  Release();
  EXPECT_TRUE(TakeOffs().empty());
}

TEST_F(Editing, DeletingAllGivesBackWhatHasARoute) {
  Show(3, {At(Monday, 1), At(Monday, 8), At(Friday, 1)});
  // The grid knows no route 8, so the Friday flight goes without giving seats back, while Monday
  // regains those of two flights.
  planning->WeekFlights.All().back()->lineID = 8;
  grid->DeleteAllFlights();
  game.Frames(5);
  EXPECT_TRUE(TakeOffs().empty());
  EXPECT_EQ(Left(Monday), Full + 2 * OneFlight);
  EXPECT_EQ(Left(Friday), Full);
}

TEST_F(Editing, AGridThatWasCleanedWhileWaitingAsksForTheWeekAgain) {
  Show(3);
  TellWeek({At(Monday, 4)});
  game.Server().Hold("/planning/add");
  Add(At(Tuesday, 8));
  // The held reply is not released in this test, so Clean itself has to end the pending operation.
  grid->Clean();
  EXPECT_FALSE(grid->OperationInProgress());
  grid->OnStartAfterReset();
  game.Frames(5);
  EXPECT_EQ(TakeOffs(), std::vector{At(Monday, 4)});
  EXPECT_EQ(Left(Monday).eco, 123);
  EXPECT_FALSE(grid->OperationInProgress());
}

TEST_F(Editing, AFlightWhoseReplyWasLostMayBeThereAllTheSame) {
  Show(3);
  TellWeek({At(Tuesday, 8)});
  game.Server().FailOnce("/planning/add");
  game.ExpectError("Network error in request");
  game.ExpectError("Error when registering flight");
  Add(At(Tuesday, 8));
  game.Frames(5);
  EXPECT_EQ(TakeOffs(), std::vector{At(Tuesday, 8)});
  EXPECT_FALSE(grid->OperationInProgress());
}

// ---------------------------------------------------------------- Automatic planning

struct AutoPlanning : Editing {
  AutoPlanning() {
    // Saves what it is asked to: one entry for each time sent, with ids from 100 in the same
    // order. tamper changes the list just before it goes out, so that the reply can disagree with
    // the request.
    game.Server().AnswerWith("/planning/add/", [this](const Engine::ScriptedWebClient::Sent& call) {
      PLANNING::PlanningAddAuto reply;
      for (const std::string& time : call.Fields("takeOffTime[]")) {
        reply.planning.push_back({std::ssize(reply.planning) + 100, std::stod(time)});
      }
      if (tamper) tamper(reply.planning);
      return Engine::ScriptedWebClient::Reply(Told(reply));
    });
  }
  void Run(int startHour, int className = 0) {
    grid->LaunchAutoPlanning(className, startHour);
    game.Player().WaitUntil([this] { return !grid->OperationInProgress(); }, [] { return "It never ends"; });
  }
  std::string HoursOf(int day) const {
    std::vector<std::string> hours;
    for (const int time : TakeOffs()) {
      if (time / OneDay == day) hours.push_back(WriteNumber(time % OneDay / OneHour));
    }
    return Join(hours, " ");
  }

  std::function<void(std::vector<PLANNING::AddPlanning>&)> tamper;
};

TEST_F(AutoPlanning, FillsEachDayFromItsFirstHour) {
  struct Case {
    double hours;
    std::vector<int> planned;
    const char *monday, *tuesday, *sunday;
  };
  // Flights follow end to end: five hours from 6 give 6, 11, 16 and 21, the last landing at 2,
  // before the next day's first hour. Thirty hours from Monday at 6 land on Tuesday at 12, where
  // the next one starts.
  const Case cases[] = {
      {3, {}, "6 9 12 15 18 21", "6 9 12 15 18 21", "6 9 12 15 18 21"},
      {5, {}, "6 11 16 21", "6 11 16 21", "6 11 16 21"},
      {10, {}, "6 16", "6 16", "6 16"},
      {15, {}, "6", "6", "6"},  // a second one would land after six
      {30, {}, "6", "12", ""},
      {5, {At(Monday, 8)}, "8 13 18 23", "6 11 16 21", "6 11 16 21"},
      {5, {At(Monday, 1)}, "1 6 11 16 21", "6 11 16 21", "6 11 16"},  // Sunday's last would meet it
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.hours);
    // Show leaves the demand alone and each run uses some, so it is refilled here. Full serves
    // only five flights a day and would stop the three-hour case before its sixth.
    line->remainingDemand.fill(Full * 10);
    Show(one.hours, one.planned);
    Run(6);
    EXPECT_EQ(HoursOf(Monday), one.monday);
    EXPECT_EQ(HoursOf(Tuesday), one.tuesday);
    if (one.hours < 24) EXPECT_EQ(HoursOf(Sunday), one.sunday);
  }
}

TEST_F(AutoPlanning, StopsWhereTheClassIsServedAndSaysWhichDaysGotNothing) {
  line->remainingDemand[Tuesday].business = 19;
  line->remainingDemand[Sunday].business = 0;
  // One flight takes 20 business seats, so 19 on Tuesday is too few. Friday's flights leave gaps
  // of two hours, too short for four.
  Show(4, {At(Friday, 1), At(Friday, 7), At(Friday, 13), At(Friday, 19)});
  Run(1, 1);
  // Five flights use up Monday's 100 business seats; a sixth at 21 would have had the time.
  EXPECT_EQ(HoursOf(Monday), "1 5 9 13 17");
  EXPECT_EQ(Left(Monday), Demand());
  EXPECT_EQ(planning->GetFlight(Monday, OneHour)->flightID, 100);
  game.WaitFor("*demand*Tuesday / Sunday*No time*Friday");
}

TEST_F(AutoPlanning, AFailedRunIsPendingUntilItsLastFlightIsGone) {
  Show(3, {At(Monday, 8)});
  game.Server().Answer("/planning/add/", R"({"status":0})");
  Run(1);
  EXPECT_EQ(TakeOffs(), std::vector{At(Monday, 8)});
  EXPECT_EQ(std::ranges::count(line->remainingDemand, Full), 7);
}

TEST_F(AutoPlanning, FollowsTheReply) {
  Show(20);
  // Twenty hours from 1 give one flight a day, so the first entry is Monday's. Missing from the
  // reply, it goes, and its seats return to the route.
  tamper = [](auto& saved) { saved.erase(saved.begin()); };
  Run(1);
  EXPECT_EQ(HoursOf(Monday), "");
  EXPECT_EQ(Left(Monday), Full);
  game.WaitFor("*No time*Monday");

  TellWeek({At(Monday, 2)});
  // A time that was not asked for makes the grid fetch the week, which also replaces the flights
  // kept from the first run.
  tamper = [](auto& saved) { saved.at(0).takeOffTime += OneHour; };
  Run(1);
  EXPECT_EQ(TakeOffs(), std::vector{At(Monday, 2)});
}

TEST_F(AutoPlanning, NeedsADurationAndAnIdleGrid) {
  Show(0);
  Run(1);
  Show(20);
  grid->LaunchAutoPlanning(0, 1);
  // This run comes while the other is going on and is ignored, or Sunday would read 5.
  Run(5);
  EXPECT_EQ(HoursOf(Sunday), "1");
  EXPECT_EQ(game.Server().Count("/planning/add/"), 1);
}

}  // namespace
