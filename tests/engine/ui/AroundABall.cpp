/*
 * Checks what a ball hides from an eye, and when a moved camera calls for a new outline.
 */
#include <gtest/gtest.h>
#include "engine/ui/Space.h"

namespace Engine {
namespace {

TEST(Outlooks, HideWhatLiesBehindTheBallButNotWhatRisesOverItsRim) {
  // The eye is 100 from the centre of a ball of radius 20, so the line touching the rim rises
  // 0.2041 per unit. It is 20.41 high at z = 0 and 21.43 at z = 5, where 23 is still seen; at z =
  // 10 it is 22.45, which hides 21.
  const Outlook outlook({.eye = {0, 0, -100}}, {}, 20);
  for (const Vector3 seen : {Vector3(0, 0, -20), {0, 19, -7}, {0, 23, 5}, {30, 0, 40}})
    EXPECT_FALSE(outlook.Hides(seen));
  for (const Vector3 hidden : {Vector3(0, 0, 20), {0, 20, 0}, {0, 21, 10}}) EXPECT_TRUE(outlook.Hides(hidden));
  EXPECT_NEAR(outlook.Rim({0, 30, 0}, {0, 20, 0}).y, 20.41, 0.1);
}

TEST(Outlooks, FollowACameraByWholeDotsButEachChangeOfItsZoom) {
  const auto from = [](float x, float focus) {
    return Outlook({.eye = {x, 0, -100}, .right = {1, 0, 0}, .up = {0, 1, 0}, .forward = {0, 0, 1}, .focus = focus}, {},
                   20);
  };
  Outlook drawn = from(0, 1000);
  EXPECT_FALSE(drawn.Follow(from(0.05f, 1000)));
  // Measured from the last outlook taken, not the last one offered: 0.1 * 1000 / 100 is one whole
  // dot at the ball's centre, while 0.05 is half a dot.
  EXPECT_TRUE(drawn.Follow(from(0.1f, 1000)));
  EXPECT_FALSE(drawn.Follow(from(0.15f, 1000)));
  EXPECT_TRUE(drawn.Follow(from(0.15f, 1001)));
}

}  // namespace
}  // namespace Engine
