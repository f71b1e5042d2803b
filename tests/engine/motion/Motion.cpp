/*
 * Checks easing functions, curves and tweens, the latter under a clock that moves only when a test
 * runs frames. The tween tests share a fixture that notes written values in one list and named
 * events in another. With steps of 0.1 seconds and linear easing, the expected values can be
 * worked out by hand.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/motion/Tween.h"
#include "engine/rx/Scheduler.h"

namespace Engine {
namespace {

using testing::ElementsAre;

TEST(Easing, MeetsItsEnds) {
  for (const EnumName& name : EnumNames(Ease())) {
    const auto ease = static_cast<Ease>(name.value);
    EXPECT_EQ(Eased(ease, 0), 0) << name.name;
    EXPECT_EQ(Eased(ease, 1), 1) << name.name;
    // An ease that treats 0 and 1 as special cases could still jump right beside them, so points
    // close to both ends are tried too.
    EXPECT_NEAR(Eased(ease, 0.0001f), 0, 0.02) << name.name;
    EXPECT_NEAR(Eased(ease, 0.9999f), 1, 0.02) << name.name;
  }
  // By the usual formulas, OutQuad gives 1 - 0.5 * 0.5 = 0.75 and InOutCubic gives 4 * 0.25^3 =
  // 0.0625.
  EXPECT_FLOAT_EQ(Eased(Ease::OutQuad, 0.5f), 0.75f);
  EXPECT_FLOAT_EQ(Eased(Ease::InOutCubic, 0.25f), 0.0625f);
  EXPECT_GT(Eased(Ease::OutBack, 0.7f), 1);
}

TEST(Curve, IsSmoothBetweenItsKeysAndConstantOutside) {
  const Curve curve;
  EXPECT_FLOAT_EQ(curve.At(0.25f), 3 * 0.0625f - 2 * 0.015625f);
  EXPECT_EQ(curve.At(-1), 0);
  EXPECT_EQ(curve.At(2), 1);
  EXPECT_FLOAT_EQ(Curve::Line(2, 4, 2).At(0.5f), 2.5f);

  Curve read;
  // The keys are given out of order and are expected sorted by time, so the key written second
  // comes first. A key may have two or four numbers, but three are refused.
  ASSERT_TRUE(TextForm<Curve>::Read("2 5, 0 1 0 2", read));
  EXPECT_EQ(read.Duration(), 2);
  EXPECT_EQ(read.Keys()[0], (Curve::Key{0, 1, 0, 2}));
  EXPECT_FALSE(TextForm<Curve>::Read("0 1 2", read));
}

struct Tweens : testing::Test {
  Tween Record(double seconds) {
    return Animate(life, 0.f, 10.f, seconds, [this](float value) { values.push_back(value); }).With(Ease::Linear);
  }
  ManualScheduler scheduler;
  Lifetime life;
  std::vector<float> values;
  std::vector<std::string> events;
  std::function<void()> Note(std::string event) {
    return [this, event] { events.push_back(event); };
  }
};

TEST_F(Tweens, ArriveExactlyAndTellItOnce) {
  Tween tween = Record(0.2).OnEnd(Note("end")).OnKill(Note("over"));
  scheduler.RunFrames(2, 0.1);
  EXPECT_FALSE(tween.Running());
  // Two frames cover the 0.2 seconds. These two more show that nothing is written or told after
  // the arrival.
  scheduler.RunFrames(2, 0.1);
  EXPECT_THAT(values, ElementsAre(5, 10));
  EXPECT_THAT(events, ElementsAre("end", "over"));
}

TEST_F(Tweens, WaitLoopAndSwing) {
  Record(0.2).After(0.1).Swings(2).OnLoop(Note("loop"));
  scheduler.RunFrames(6, 0.1);
  // The wait applies to both passes: 0 while waiting, then 5 and 10, then 10 while waiting, then 5
  // and 0. The loop event comes between the passes and not after the last.
  EXPECT_THAT(values, ElementsAre(0, 5, 10, 10, 5, 0));
  EXPECT_THAT(events, ElementsAre("loop"));
}

TEST_F(Tweens, EndWithTheirLifetimeWithoutArriving) {
  Tween tween = Record(1).OnEnd(Note("end")).OnKill(Note("over"));
  scheduler.RunFrames(1, 0.1);
  life.Clear();
  EXPECT_FALSE(tween.Running());
  scheduler.RunFrames(1, 0.1);
  EXPECT_THAT(values, ElementsAre(1));
  EXPECT_THAT(events, ElementsAre("over"));
}

TEST_F(Tweens, CompleteJumpsToTheEndAndPauseHoldsThem) {
  Tween paused = Record(1);
  scheduler.RunFrames(1, 0.1);
  paused.Pause();
  // These five frames must not count, so the next value is 2 and not 7.
  scheduler.RunFrames(5, 0.1);
  paused.Resume();
  scheduler.RunFrames(1, 0.1);
  EXPECT_THAT(values, ElementsAre(1, testing::FloatEq(2)));
  paused.Complete();
  EXPECT_EQ(values.back(), 10);
}

TEST_F(Tweens, TellLateAskersThatTheyAreOver) {
  const Tween arrived = Record(0.1);
  Tween killed = Record(0.1);
  killed.Kill();
  scheduler.RunFrames(2, 0.1);
  arrived.Finished().Subscribe(
      life, Note("arrived"), [](std::exception_ptr) {}, Note("completed"));
  killed.Finished().Subscribe(
      life, Note("never"), [](std::exception_ptr) {}, Note("killed"));
  // Both subscribe after the tweens are over. The arrived one still gives its value before
  // completing, while the killed one only completes.
  EXPECT_THAT(events, ElementsAre("arrived", "completed", "killed"));
}

TEST_F(Tweens, PlayInSequenceLoopAfterLoop) {
  Sequence sequence(life);
  sequence.Then(Record(0.2)).Wait(0.1).Call(Note("call"));
  EXPECT_DOUBLE_EQ(sequence.Duration(), 0.3);
  sequence.Play().Loops(2).OnEnd(Note("end"));
  scheduler.RunFrames(7, 0.1);
  // The 0 in the middle is the second pass starting over. Call sounds in both passes, but the end
  // is told once.
  EXPECT_THAT(values, ElementsAre(5, 10, 10, 0, 5, 10, 10));
  EXPECT_THAT(events, ElementsAre("call", "call", "end"));
}

TEST_F(Tweens, MayEndEverythingFromInside) {
  Record(1).OnStart([this] { life.Clear(); });
  scheduler.RunFrames(2, 0.1);
  EXPECT_TRUE(values.empty());
}

}  // namespace
}  // namespace Engine
