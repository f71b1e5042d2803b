/*
 * Tests countdowns, due times and the conversions between spans and units. Subscribers record what
 * they hear while the tests move the game clock, either in ordinary frames or in one very long
 * frame that stands for a sleep. Changing the device's date is a separate step, which shows that
 * countdowns follow the time that passed and not the date.
 */
#include "game/foundation/reactive/Countdown.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "game/foundation/text/Clocks.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;

struct Heard {
  // Subscribes at once, so a countdown's first value is there before any frame runs. Errors are
  // ignored. The handlers hold this object's address, so it must not be moved.
  explicit Heard(const Observable<TimeSpan>& countdown) {
    countdown | Subscribe(
                    lifetime, [this](TimeSpan left) { seconds.push_back(left.TotalSeconds()); },
                    [](std::exception_ptr) {}, [this] { completed = true; });
  }

  std::vector<double> seconds;
  bool completed = false;
  Lifetime lifetime;
};

// Lets the time pass in a single frame. The extra thirtieth of a second carries it clearly past a
// tick that is due exactly at the end.
void PassTime(GameTest& game, TimeSpan time) { game.Game().Frame(time.TotalSeconds() + 1.0 / 30); }

TEST(Countdown, AndTheServersTimeCountSleepButNoNewDate) {
  GameTest game;
  Engine::Clock& clock = game.Game().Clock();
  const DateTime start = Single<ServerTime>().Time();
  const Heard heard(TickObservable({3, 0, 0}, TimeUnit::Hours));
  int beats = 0;
  Lifetime lifetime;
  Interval(RealSeconds(2)) | Subscribe(lifetime, [&] { ++beats; });

  clock.SetUtcNow(clock.UtcNow().AddDays(1));
  game.Frames(1);
  EXPECT_THAT(heard.seconds, ElementsAre(3 * 3600));

  PassTime(game, {1, 0, 0});
  EXPECT_THAT(heard.seconds, ElementsAre(3 * 3600, 2 * 3600));
  EXPECT_NEAR((Single<ServerTime>().Time() - start).TotalSeconds(), 3600, 0.1);
  // The hour-long frame covers 1800 intervals of two seconds but gives one beat; missed beats are
  // not made up for.
  EXPECT_EQ(beats, 1);
}

TEST(Countdown, TellsEachUnitUntilTheEnd) {
  GameTest game;
  const Heard heard(TickObservable({0, 0, 3}, TimeUnit::Seconds));
  EXPECT_THAT(heard.seconds, ElementsAre(3));
  game.Seconds(3.2);
  // The end is told by completion, not by a value of 0.
  EXPECT_THAT(heard.seconds, ElementsAre(3, 2, 1));
  EXPECT_TRUE(heard.completed);

  // The unit is refused by the call itself, before anyone subscribes.
  EXPECT_THROW(TickObservable({}, TimeUnit::Milliseconds), std::invalid_argument);
}

TEST(Countdown, IsNotLengthenedByAPause) {
  GameTest game;
  const Heard heard(TickObservable({1, 30, 0}, TimeUnit::Minutes));
  PassTime(game, {1, 0, 0});
  // The long frame gives one value with what is really left, not sixty values for the minutes that
  // went by. The second hour exceeds the remaining 30 minutes and so completes the countdown.
  EXPECT_THAT(heard.seconds, ElementsAre(90 * 60, 30 * 60));
  PassTime(game, {1, 0, 0});
  EXPECT_TRUE(heard.completed);
}

TEST(Countdown, AdaptsItsStepsToWhatIsLeft) {
  GameTest game;
  const Heard heard(AdaptiveTickObservable({30, 15, 20}));
  std::vector<double> expected;
  // Both ends are included: from 3 to 1 in steps of 1 would add 3, 2 and 1.
  const auto expect = [&](int from, int to, int step) {
    for (int left = from; left >= to; left -= step) expected.push_back(left);
  };
  // Seconds run down to a full minute, then minutes to a full hour, then hours while more than a
  // day is left. From 24 hours on the steps are minutes, and from one hour on they are seconds.
  expect(30 * 3600 + 15 * 60 + 20, 30 * 3600 + 15 * 60 + 1, 1);
  expect(30 * 3600 + 15 * 60, 30 * 3600 + 60, 60);
  expect(30 * 3600, 25 * 3600, 3600);
  expect(1440 * 60, 61 * 60, 60);
  expect(3600, 1, 1);
  for (int i = 0; i < 30 * 3600 + 15 * 60 + 20; ++i) game.Game().Frame(1);
  EXPECT_EQ(heard.seconds, expected);
  EXPECT_TRUE(heard.completed);
}

TEST(Countdown, ComesWhenItIsDue) {
  GameTest game;
  const DateTime now = game.Game().Clock().Now();
  const struct {
    std::optional<DateTime> due;
    bool skipIfPast;
    bool atOnce, afterTwoHours, afterFortySixDays;
  } cases[] = {
      {now.AddHours(1), false, false, true, true},   {now.AddHours(-1), false, true, true, true},
      {now.AddHours(-1), true, false, false, false}, {now.AddDays(45), false, false, false, true},
      {now.AddDays(46), false, false, false, false}, {std::nullopt, false, false, false, false},
  };
  for (const auto& [due, skipIfPast, atOnce, afterTwoHours, afterFortySixDays] : cases) {
    int heard = 0;
    Lifetime lifetime;
    DueOnClockObservable(due, {}, skipIfPast) | Subscribe(lifetime, [&] { ++heard; });
    // The flag compares as 0 or 1, so this also checks that nothing is heard twice.
    EXPECT_EQ(heard, atOnce);
    PassTime(game, {2, 0, 0});
    EXPECT_EQ(heard, afterTwoHours);
    PassTime(game, {46, 0, 0, 0});
    EXPECT_EQ(heard, afterFortySixDays);
    // The due times were computed from the starting date. Without this reset, the one 45 days
    // ahead would already be past when its turn comes.
    game.Game().Clock().SetUtcNow(now.ToUtc());
  }
}

TEST(Countdown, KnowsItsUnits) {
  const TimeSpan time(1, 2, 30, 15);
  // Takes one part out of the span, here the 30 minutes without the day, hours or seconds.
  // GetTimeAs instead converts the whole span, so 90 seconds are 1.5 minutes.
  EXPECT_EQ(GetRemainingTimeAs(time, TimeUnit::Minutes), TimeSpan(0, 30, 0));
  EXPECT_EQ(GetRemainingTimeAs(time, TimeUnit::Days), TimeSpan(24, 0, 0));
  EXPECT_EQ(GetTimeAs({0, 0, 90}, TimeUnit::Minutes), 1.5);
  EXPECT_EQ(GetTimeSpanFrom(1.5, TimeUnit::Hours), TimeSpan(1, 30, 0));
  EXPECT_EQ(GetTimeSpanFrom(5, TimeUnit::Milliseconds), TimeSpan());
}

TEST(Ticks, OnScaledTimeStandStillWithTheGame) {
  GameTest game;
  game.Game().Clock().SetScale(0);
  TimeSpan real, scaled;
  Lifetime lifetime;
  AdaptiveTickObservable({0, 0, 10}) | Subscribe(lifetime, [&](TimeSpan left) { real = left; });
  AdaptiveTickObservable({0, 0, 10}, IgnoreTimeScale::No) | Subscribe(lifetime, [&](TimeSpan left) { scaled = left; });
  // At thirty frames a second this is 2.5 seconds, so the real countdown has gone from 10 to 8,
  // well clear of the next tick. The scaled one keeps its first value.
  game.Frames(75);
  EXPECT_EQ(real, TimeSpan(0, 0, 8));
  EXPECT_EQ(scaled, TimeSpan(0, 0, 10));
}

}  // namespace
