/*
 * Moves flights over the weekly grid by touch and checks that a held flight follows the finger,
 * wraps over midnight and the week's end, turns red over other flights and goes back when let go
 * where it can't stay. A test calls Show first, reads the held flight between Press and Release,
 * and then asks TakeOffs for the result. TakeOffs also compares the blocks on the screen with the
 * model, so a test that seems to compare only times checks the drawing too.
 */
#include "game/foundation/text/Colors.h"
#include "tests/game/planning/week/WeekTest.h"

namespace {

struct Dragging : WeekTest {
  PlanningFlight& Held() const { return *Ref(grid->CurrentlyBeingModifiedFlight()); }
  Color Outline() const { return grid->FlightsStartTimeOutlineSprites().front()->GetColor(); }
};

TEST_F(Dragging, AFlightAtRestLiesOnItsHoursWhereverItStarts) {
  for (const double hours : {2.25, 9.0, 30.0, 47.0}) {
    for (const int day : {Monday, Wednesday, Saturday, Sunday}) {
      for (const double start : {0.0, 8.25, 20.5, 23.75}) {
        SCOPED_TRACE(Format("{0} hours from day {1}, {2} o'clock", hours, day, start));
        // At 47 hours a start at 23.75 needs three rows: a quarter of an hour, a whole day and the
        // last 22.75 hours.
        Show(hours, {At(day, start)});
        EXPECT_EQ(TakeOffs(), std::vector{At(day, start)});
      }
    }
  }
}

// The hour of the flight that is held stays under the finger, over midnights and over the week's end.
TEST_F(Dragging, AnyPieceLeadsTheWholeFlight) {
  struct Case {
    double hours;
    int takeOff;
    double heldHour;
    std::vector<int> fingerTimes;
  };
  const Case cases[] = {
      {5, At(Sunday, 22), 4, {At(Wednesday, 2), At(Wednesday, 15), At(Sunday, 23), At(Monday, 1)}},
      {5, At(Monday, 3), 4, {At(Monday, 1), At(Tuesday, 1), At(Sunday, 2), At(Monday, 2)}},
      {5, At(Tuesday, 22), 1, {At(Sunday, 23), At(Monday, 23), At(Saturday, 2)}},
      {30, At(Wednesday, 20), 29, {At(Sunday, 1), At(Sunday, 23), At(Tuesday, 23), At(Tuesday, 2)}},
      {30, At(Saturday, 20), 29, {At(Tuesday, 1), At(Wednesday, 1), At(Wednesday, 12), At(Friday, 3)}},
      {30, At(Sunday, 20), 10, {At(Tuesday, 6), At(Tuesday, 1), At(Sunday, 6), At(Sunday, 23)}},
      {30, At(Monday, 2), 1, {At(Monday, 22), At(Friday, 22), At(Saturday, 22), At(Sunday, 22), At(Monday, 1)}},
      {30, At(Sunday, 20), 2, {At(Monday, 22), At(Monday, 3), At(Saturday, 21)}},
      {44, At(Friday, 1), 25, {At(Saturday, 12), At(Sunday, 12), At(Sunday, 1), At(Monday, 20)}},
      {37, At(Thursday, 18), 27.5, {At(Tuesday, 20), At(Wednesday, 1), At(Wednesday, 23)}},
      {44, At(Thursday, 19), 1, {At(Monday, 0.5), At(Monday, 23.5)}},
      {47, At(Thursday, 1), 45, {At(Friday, 13), At(Saturday, 1), At(Monday, 23)}},
  };
  for (const Case& one : cases) {
    Show(one.hours, {one.takeOff});
    const int held = At(0, one.heldHour);
    // The held hour may lie past the week's end and PlaceOf does not wrap, so the sum is reduced
    // first: Sunday 22 o'clock plus 4 hours is pressed on Monday at 2.
    Press(PlaceOf((one.takeOff + held) % OneWeek));
    int expected = 0;
    for (const int time : one.fingerTimes) {
      SCOPED_TRACE(Format("{0} hours from {1}, finger at {2}", one.hours, one.takeOff / OneHour, time / OneHour));
      Move(PlaceOf(time));
      // Take-off is the finger's time less the held hour. OneWeek is added because that can be
      // negative: a finger on Monday at 1 with held hour 4 gives -3 hours, so Sunday at 21.
      expected = (time - held + OneWeek) % OneWeek;
      ASSERT_TRUE(Held().IsMoving());
      EXPECT_EQ(Held().TempTakeOffHour / OneHour, expected / OneHour);
      EXPECT_EQ(Seen(Held()), Covered(expected, Held()));
    }
    Release();
    EXPECT_EQ(TakeOffs(), std::vector{expected});
  }
}

TEST_F(Dragging, APieceHeldAtItsEdgeStaysOnTheFingersRow) {
  for (const int day : {Thursday, Saturday, Sunday}) {
    // Thirty hours from 20 o'clock lie on three rows, and these hours pick one each: 22 o'clock on
    // the first, 8 on the second and 1 on the third.
    for (const double heldHour : {2.0, 12.0, 29.0}) {
      // Rows are 85 apart, so 38 off the middle is still short of the 42.5 where the next row
      // begins.
      for (const float edge : {-38.f, 38.f}) {
        SCOPED_TRACE(Format("From day {0}, held at hour {1}, {2} off its middle", day, heldHour, edge));
        const int held = At(0, heldHour);
        Show(30, {At(day, 20)});
        Press(PlaceOf((At(day, 20) + held) % OneWeek) + Vector2{0, edge});
        EXPECT_EQ(Held().TempTakeOffHour, At(day, 20));
        Move(PlaceOf(At(Monday, 12)) + Vector2{0, edge});
        Release();
        EXPECT_EQ(TakeOffs(), std::vector{(At(Monday, 12) - held + OneWeek) % OneWeek});
      }
    }
  }
}

TEST_F(Dragging, AFingerAboveTheGridCancelsWhicheverPieceItHolds) {
  Show(5, {At(Sunday, 22)});
  Drag(PlaceOf(At(Monday, 1)), PlaceOf("Demands"));
  EXPECT_EQ(game.Server().Count("/planning/"), 0);
}

TEST_F(Dragging, ANewLongFlightShowsAllItsPieces) {
  Show(30);
  Press(PlaceOf("AddFlight"));
  for (const int time : {At(Sunday, 20), At(Saturday, 20), At(Monday, 20), At(Monday, 0.5), At(Sunday, 21)}) {
    Move(PlaceOf(time));
    // A new flight is held at its take-off, so the finger's time counts as it is, with no held
    // hour to subtract.
    EXPECT_EQ(Seen(Held()), Covered(time, Held())) << time / OneHour;
  }
  Release();
  EXPECT_EQ(TakeOffs(), std::vector{At(Sunday, 21)});
}

TEST_F(Dragging, ItIsRedWhereAnotherFlightIsAndGoesBackFromThere) {
  Show(3, {At(Sunday, 23), At(Tuesday, 10), At(Friday, 10)});
  Press(PlaceOf(At(Friday, 11)));
  // These are take-offs of a three-hour flight. Touching is free: 13 starts where Tuesday's flight
  // ends and 7 ends where it starts, while 12.75 overlaps by a quarter of an hour. Friday at 11 is
  // free because the flight's own old place does not count. Sunday's flight lasts until Monday at
  // 2, so 1.75 is taken.
  const std::pair<int, bool> places[] = {{At(Tuesday, 13), true},  {At(Tuesday, 12.75), false}, {At(Tuesday, 7), true},
                                         {At(Tuesday, 10), false}, {At(Friday, 11), true},      {At(Monday, 2), true},
                                         {At(Monday, 1.75), false}};
  for (const auto& [time, isFree] : places) {
    // The flight was pressed one hour after its take-off, so the finger goes one hour past the
    // wanted time.
    Move(PlaceOf(time + OneHour));
    EXPECT_EQ(Outline(), isFree ? PlanningFlight::MovingBackgroundOutlineColor : CVColors::NegativeRedColor) << time;
  }
  EXPECT_EQ(grid->FlightsStartTimeLabel().PlainText(), "01:45AM");
  Release();
  // It was let go on a taken place, so it is back on Friday at 10.
  EXPECT_EQ(TakeOffs(), (std::vector{At(Tuesday, 10), At(Friday, 10), At(Sunday, 23)}));
  EXPECT_FALSE(grid->MoveInProgress());
  EXPECT_TRUE(CanRead("Demand left Friday"));
  EXPECT_FALSE(CanRead("NewDemand"));
  EXPECT_EQ(game.Server().Count("/planning/"), 0);
}

TEST_F(Dragging, NothingIsAddedAboveTheGridInTheAddAreaOrOnTheBin) {
  Show(3);
  for (const char* end : {"Demands", "AddFlight", "Route", "Bin"}) {
    Drag(PlaceOf("AddFlight"), PlaceOf(end));
    EXPECT_TRUE(TakeOffs().empty()) << end;
    // The next round uses the same grid, so a drag must leave no move, bin or start time behind.
    EXPECT_FALSE(grid->MoveInProgress() || grid->AddingFlight() || CanRead("Bin") || CanRead("StartTime")) << end;
  }
  EXPECT_EQ(game.Server().Count("/planning/"), 0);
}

TEST_F(Dragging, ShowsTheDaysDemandBeforeAndAfter) {
  line->remainingDemand[Thursday].first = 4;
  Show(3, {At(Monday, 8)});
  Press(PlaceOf(At(Monday, 9)));
  EXPECT_EQ(Engine::ReadText("NewDemand"), "1000 Economy 100 Business 50 First");
  Move(PlaceOf(At(Thursday, 9)));
  EXPECT_EQ(Engine::ReadText("DayDemand"), "1000 Economy 100 Business 4 First");
  // One flight takes 200, 20 and 10, and the result is not cut off at zero: 4 less 10 reads -6.
  EXPECT_EQ(Engine::ReadText("NewDemand"), "800 Economy 80 Business -6 First");
  Release();
}

TEST_F(Dragging, AFrozenWeekTakesNoTouches) {
  Show(3, {At(Monday, 8)}, true);
  Drag(PlaceOf(At(Monday, 9)), PlaceOf(At(Friday, 9)));
  Add(At(Tuesday, 8));
  EXPECT_EQ(TakeOffs(), std::vector{At(Monday, 8)});
}

TEST_F(Dragging, OnlyFlightsOfMoreThanFourHoursHaveFlags) {
  for (const double hours : {4.0, 4.25}) {
    Show(hours, {0});
    EXPECT_EQ(grid->WeeklyFlights().front()->Object()->FindBelow("LineFlag")->Active(), hours > 4);
  }
}

}  // namespace
