/*
 * Tests a timer that runs from its elapsed share up to 1 and reports start, pause, resume and end
 * as events. The value is the elapsed time divided by the length and grows as frames run. Starting
 * again while a timer runs ends that one first, and a timer with no time left ends within the call
 * that starts it.
 */
#include "game/foundation/utils/NormalizedTimer.h"

#include "tests/support/GameTest.h"

namespace {

using Event = TimerDataHolder::TimerEvent;

struct Timer {
  Timer() {
    // Whatever arrives on subscribing is dropped by the clear, so the list holds just the events a
    // test causes.
    holder->EventObservable().Subscribe([this](Event event) { events.push_back(event); });
    events.clear();
  }
  // Members are made in this order: the game must exist before the object that holds the timer.
  GameTest game;
  TimerDataHolder* holder = Object::New("Timer")->Add<TimerDataHolder>();
  std::vector<Event> events;
};

TEST(TimerDataHolder, RunsToExactlyOne) {
  Timer timer;
  // Four of ten seconds have passed: 0.4. Three more give 0.7, the three paused ones don't count,
  // and the last 3.2 go past the end, where the value must be exactly 1.
  timer.holder->StartTimer(10, 4);
  EXPECT_FLOAT_EQ(timer.holder->NormalizedTimeObservable().Value(), 0.4f);
  timer.game.Seconds(3);
  EXPECT_NEAR(timer.holder->NormalizedTimeObservable().Value(), 0.7, 0.01);
  timer.holder->Pause();
  timer.game.Seconds(3);
  timer.holder->Resume();
  EXPECT_NEAR(timer.holder->NormalizedTimeObservable().Value(), 0.7, 0.01);
  timer.game.Seconds(3.2);
  EXPECT_EQ(timer.holder->NormalizedTimeObservable().Value(), 1);
  EXPECT_EQ(timer.events, (std::vector<Event>{Event::Started, Event::Paused, Event::Resumed, Event::Ended}));
}

TEST(TimerDataHolder, EndsTheOneBefore) {
  Timer timer;
  timer.holder->StartTimer(1, 0);
  timer.holder->StartTimer(10, 0);
  EXPECT_EQ(timer.events, (std::vector<Event>{Event::Started, Event::Ended, Event::Started}));
  timer.game.Seconds(2);
  EXPECT_NEAR(timer.holder->NormalizedTimeObservable().Value(), 0.2, 0.01);
}

TEST(TimerDataHolder, WithoutTimeLeftEndsTheOneBeforeToo) {
  Timer timer;
  timer.holder->StartTimer(10, 0);
  timer.holder->StartTimer(0, 0);
  timer.game.Seconds(1);
  // A length of zero gives 1 rather than a division by zero.
  EXPECT_EQ(timer.holder->NormalizedTimeObservable().Value(), 1);
}

TEST(TimerDataHolder, EndsAtOnceWithoutTimeLeft) {
  Timer timer;
  timer.holder->StartTimer(10, 10);
  timer.holder->StartTimer(0, 0);
  EXPECT_EQ(timer.holder->NormalizedTimeObservable().Value(), 1);
  // The first timer had already ended, so the second start adds no further end for it.
  EXPECT_EQ(timer.events, (std::vector<Event>{Event::Started, Event::Ended, Event::Started, Event::Ended}));
}

}  // namespace
