/*
 * Checks that a value still reaches its target when its tween is replaced in each frame, and that
 * the slow first tween stops pulling it away.
 */
#include "engine/motion/TweenSlot.h"
#include "tests/engine/scene/TestGame.h"

namespace Engine {
namespace {

TEST(TweenSlots, LetOnlyTheNewestPullAndMoveThoughReplacedInEachFrame) {
  BareGame game;
  Lifetime lifetime;
  TweenSlot slot;
  float value = 0;
  const auto head = [&](float to, double seconds) {
    slot.Replace(Animate(lifetime, value, to, seconds, [&](float now) { value = now; })).With(Ease::Linear);
  };
  head(-100, 10);
  for (int frame = 0; frame < 150; ++frame) {
    // The new tween starts from the current value, so progress adds up only if a tween moves in
    // the frame it gets.
    head(1, 1);
    game.Frames();
  }
  EXPECT_NEAR(value, 1, 0.1);
}

}  // namespace
}  // namespace Engine
