/*
 * Puts a weekly grid on the screen with one aircraft and one route, moves a finger over it and
 * compares the drawn blocks with the flights in the model. A test calls Show, which creates the
 * grid once and gives it a new week each time, and then Press, Move and Release or a helper that
 * combines them. Times are seconds from Monday's midnight; PlaceOf turns them into places on the
 * screen, and TakeOffs reads the result back.
 */
#pragma once

#include "engine/ui/Display.h"
#include "game/planning/week/PlanningWeeklyFlights.h"
#include "tests/support/PopupTest.h"

constexpr int At(int day, double hours) { return day * OneDay + static_cast<int>(hours * OneHour); }

// An aircraft of 100, 10 and 5 seats with 2 tons, and the route 7 with room for five of its flights a day.
struct WeekTest : PopupTest {
  using enum Planning::DAYS;
  static constexpr Demand Full{1000, 100, 50, 20};
  // Twice what the aircraft carries: its 100 economy seats count as 200.
  static constexpr Demand OneFlight{200, 20, 10, 4};

  WeekTest() {
    Single<API_CV_Info>().currentPlaneDisplayedInPlanning = "3";
    aircraft->id = 3;
    aircraft->n = "Ada";
    aircraft->se = 100;
    aircraft->sb = 10;
    aircraft->sf = 5;
    aircraft->sp = 2;
    line->id = 7;
    line->name = "CDG - JFK";
    line->lineColor = Color::FromRgba(0x2F9BFFFF);
    line->demand = Full;
    line->remainingDemand.fill(Full);
    game.Server().Answer("/planning/", R"({"status":1,"planning":{"id":99}})");
  }

  static Planning::Nodes Flights(double hours, const std::vector<int>& takeOffs) {
    Planning::Nodes nodes;
    for (const int time : takeOffs) {
      // Ids count from 1 in the order given. The last value counts days from 1 as well, while At
      // has Monday as 0.
      nodes.push_back({std::ssize(nodes) + 1, "CDG - JFK", time, At(0, hours), 7, time % OneDay, time / OneDay + 1});
    }
    return nodes;
  }

  // The grid alone, as the tutorial has it.
  void Show(double hours, const std::vector<int>& takeOffs = {}, bool isFrozen = false) {
    if (!grid) {
      grid = &Put("planning/week/grid", 5)->Require<PlanningWeeklyFlights>();
      Engine::Rect::Of(*grid).Fill({.top = 112, .bottom = 112});
    }
    // The demand left on the route is not reset, so a second Show keeps what earlier flights took
    // or gave back.
    line->duration = At(0, hours);
    planning = Make<Planning>(Flights(hours, takeOffs), Planning::Lines{line}, line);
    grid->Init(aircraft, {line}, planning, isFrozen);
    game.Frames(2);
  }

  // Where that time is on the screen.
  Vector2 PlaceOf(int time) const {
    const auto& row = Engine::Rect::Of(*grid->Object()->FindBelow("Monday"));
    const int day = time / OneDay;
    // An hour is 70 wide and a day 85 high, counted down from Monday's row: Wednesday at 12 is x
    // 37, y -170. A time past the week's end would fall below Sunday, so callers wrap it first.
    return row.ToScreen({-803 + 70.f * static_cast<float>(time % OneDay) / OneHour, -85.f * static_cast<float>(day)});
  }
  Vector2 PlaceOf(const char* name) const {
    return Engine::Rect::Of(*grid->Object()->FindBelow(name)).Bounds().Center();
  }

  void Finger(Engine::TouchPhase phase, Vector2 place, int frames = 1) {
    finger = place;
    Single<Engine::Display>().Input().Add(Engine::Touch{.phase = phase, .place = place});
    game.Frames(frames);
  }
  void Press(Vector2 place) { Finger(Engine::TouchPhase::Began, place); }
  // Starts from the finger's last place, so Press must come first. The way is cut into steps of
  // less than 120, one frame each: a distance of 301 becomes three.
  void Move(Vector2 to) {
    const Vector2 from = finger;
    const int steps = 1 + static_cast<int>(Distance(from, to) / 120);
    for (int i = 1; i <= steps; ++i) {
      Finger(Engine::TouchPhase::Moved, Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
    }
    game.Frames(3);
  }
  void Release() { Finger(Engine::TouchPhase::Ended, finger, 8); }
  void Drag(Vector2 from, Vector2 to) {
    Press(from);
    Move(to);
    Release();
  }
  void Add(int time) { Drag(PlaceOf("AddFlight"), PlaceOf(time)); }

  // Of the model, which the blocks must agree with.
  std::vector<int> TakeOffs() const {
    std::vector<int> times;
    for (const DayFlights& day : planning->WeekFlights.dayFlights) {
      for (const auto& flight : day.flights) {
        EXPECT_EQ(flight->flightDay, day.day);
        times.push_back(flight->takeOffTime);
      }
    }
    EXPECT_EQ(std::ssize(times), grid->Object()->FindBelow("Flights")->ChildCount());
    for (const auto& block : grid->WeeklyFlights())
      EXPECT_EQ(Seen(*block), Covered(block->Flight()->takeOffTime, *block));
    // Expected lists must therefore be in the order of the week.
    std::ranges::sort(times);
    return times;
  }

  // A letter for each hour of the week: whether its middle lies under the block, and whether it should.
  std::string Seen(const PlanningFlight& block) const {
    std::string hours;
    // The samples lie 37.5 minutes into each hour. Take-offs and durations in quarter hours can't
    // put a block's edge on one of them.
    for (int time = OneHour * 5 / 8; time < OneWeek; time += OneHour) {
      const auto covers = [&](const Ref<Engine::Rect>& item) { return item->Contains(PlaceOf(time)); };
      hours += std::ranges::any_of(block.ItemWidgets(), covers) ? '#' : '.';
    }
    return hours;
  }
  static std::string Covered(int takeOff, const PlanningFlight& block) {
    std::string hours;
    for (int time = OneHour * 5 / 8; time < OneWeek; time += OneHour) {
      // Adding a week before the remainder carries a flight over Sunday's end: after a take-off on
      // Sunday at 22, Monday's first sample is 2.625 hours in, so a flight of five hours covers
      // it.
      hours += (time - takeOff + OneWeek) % OneWeek < block.Flight()->duration ? '#' : '.';
    }
    return hours;
  }

  Ptr<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile> aircraft = Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>();
  Ptr<LineInfoAgenda> line = Make<LineInfoAgenda>(
      APIJSON::PLANNING::PlanningLine{.purchasedate = {"2026-01-01 00:00:00"}, .color = "#2F9BFF", .category = 1});
  Ptr<Planning> planning;
  Ref<PlanningWeeklyFlights> grid;
  Vector2 finger;
};
