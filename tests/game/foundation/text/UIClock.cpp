/*
 * Tests a countdown that writes its remaining time and the remaining share of its span to a gauge
 * and raises an event at the end. The fixture builds clock and gauge from a layout, counts the
 * finished events, and passes a fixed now to Init, from which the clock counts on as frames run.
 */
#include "game/foundation/text/UIClock.h"

#include "engine/assets/Layout.h"
#include "tests/support/GameTest.h"

namespace {

// Keeps the last fill and text the clock sent, for the tests to read.
class PlainGauge : public Component, public IGauge {
 public:
  void SetGaugeFill(float value, std::optional<std::string> str, bool) override {
    fill = value;
    text = *str;
  }
  float fill = -1;
  std::string text;
};
COMPONENT(PlainGauge)

struct ClockWithGauge : testing::Test {
  ClockWithGauge() {
    game.AddAsset("clock", R"(<object><PlainGauge/><UIClock gauge="#PlainGauge"/></object>)");
    Object* shown = Engine::ShowLayout("clock");
    clock = shown->Get<UIClock>();
    gauge = shown->Get<PlainGauge>();
    clock->ClockFinishRunningEvent().Add([this] { ++finished; });
  }
  GameTest game;
  UIClock* clock = nullptr;
  PlainGauge* gauge = nullptr;
  int finished = 0;
  const DateTime now{2024, 3, 7, 12};
};

TEST_F(ClockWithGauge, TicksEachMinuteAndThenEachSecond) {
  // Three of four hours are left, so the gauge stands at 75. One frame later slightly less than
  // three hours remain, which is cut to 02h 59m.
  clock->Init(now, now.AddHours(-1), now.AddHours(3), "Ready in #TIME", "#TIME", false);
  game.Frames(1);
  EXPECT_EQ(gauge->text, "Ready in 02h 59m");
  EXPECT_NEAR(gauge->fill, 75, 0.1);
  game.Seconds(50);
  // With hours left the remaining time is renewed once a minute: after 50 seconds it hasn't moved,
  // after 70 it has.
  EXPECT_GT(clock->RemainingTimeSpan(), TimeSpan(2, 59, 59));
  game.Seconds(20);
  EXPECT_LT(clock->RemainingTimeSpan(), TimeSpan(2, 59, 1));

  clock->Init(now, now, now.AddSeconds(3), "", "", false);
  game.Seconds(2.2);
  // The 0.8 seconds left are cut to 00s, yet the clock hasn't finished.
  EXPECT_EQ(gauge->text, "00s");
  EXPECT_EQ(finished, 0);
  game.Seconds(2);
  EXPECT_EQ(gauge->text, "Completed");
  EXPECT_EQ(gauge->fill, 0);
  EXPECT_EQ(finished, 1);
}

TEST_F(ClockWithGauge, EndsAtOnceWhenItsEndLiesBeforeItsStart) {
  clock->Init(now, now, now.AddHours(-1), "", "", false);
  game.Frames(3);
  // Further frames must not raise the event again.
  EXPECT_EQ(finished, 1);
}

TEST_F(ClockWithGauge, MeasuresAShortenedEventAgainstItsFirstEnd) {
  // Ten minutes remain until the new end, measured against the 40 from 11:50 to the first end at
  // 12:30: a quarter.
  clock->Init(now, "2024-03-07 11:50:00", "2024-03-07 12:10:00", "2024-03-07 12:30:00");
  game.Frames(1);
  EXPECT_EQ(gauge->text, "09m 59s");
  EXPECT_NEAR(gauge->fill, 25, 0.1);
}

}  // namespace
