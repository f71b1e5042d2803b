/*
 * Tests the geometry of a rectangular map that starts at the origin: shifting points back inside,
 * walking from corner to corner, finding the nearest border point and building an inner contour.
 * It is plain arithmetic and runs without a GameTest.
 */
#include "game/foundation/utils/RectMathUtils.h"

#include <gtest/gtest.h>

#include <limits>

namespace {

using Engine::Vector2;
const RectMathUtils Map({100, 50});

TEST(RectMathUtils, ShiftsByWholeMaps) {
  // The shift is a whole number of map sizes: -5 + 100 = 95, and 120 - 2 * 50 = 20.
  EXPECT_EQ(Map.OperationToForcePointInsideBounds({-5, 120}), (Vector2{100, -100}));
  // The far edges still belong to the map.
  EXPECT_EQ(Map.OperationToForcePointInsideBounds({100, 50}), Vector2());
  EXPECT_EQ(Map.OperationToForcePointInsideBounds({-1e30f, std::numeric_limits<float>::infinity()}).y, 0);
  EXPECT_EQ(RectMathUtils({0, 0}).OperationToForcePointInsideBounds({3, -3}), Vector2());
}

TEST(RectMathUtils, WalksAlongTheBorder) {
  // The flag picks the direction around the border; a point on a corner goes on to the next
  // corner.
  EXPECT_EQ(Map.FindNextPointToAddIfIntersectingWithRect({50, 1}, false), (Vector2{100, 0}));
  EXPECT_EQ(Map.FindNextPointToAddIfIntersectingWithRect({50, 1}, true), Vector2());
  EXPECT_EQ(Map.FindNextPointToAddIfIntersectingWithRect({0, 0}, true), (Vector2{0, 50}));
  EXPECT_EQ(Map.FindNextPointToAddIfIntersectingWithRect({100, 50}, false), (Vector2{0, 50}));
  EXPECT_TRUE(Map.ArePointsOnSameBound({3, 20}, {8, 40}));
  EXPECT_FALSE(Map.ArePointsOnSameBound({3, 20}, {20, 3}));
}

TEST(RectMathUtils, FindsTheNearestPointOfTheBorder) {
  EXPECT_EQ(Map.FindClosestPointOnBounds({10, 10}), (Vector2{0, 10}));
  EXPECT_EQ(Map.FindClosestPointOnBounds({50, 40}), (Vector2{50, 50}));
  // With a second point the line from it through the first is followed to the border: from 60, 30
  // by way of 50, 20 to 30, 0.
  EXPECT_EQ(Map.FindClosestPointOnBounds({50, 20}, Vector2{60, 30}), (Vector2{30, 0}));
}

TEST(RectMathUtils, InsetsTheBorder) {
  const BezierContour contour = Map.GetMapInnerContour(5);
  ASSERT_EQ(contour.Segments.size(), 4u);
  EXPECT_EQ(contour.Segments[0].P0, (Vector2{95, 5}));
  // The control point lies a third of the way along the inner side: 95 - 90 / 3 = 65.
  EXPECT_EQ(contour.Segments[0].P1, (Vector2{65, 5}));
  EXPECT_EQ(contour.Segments[3].P0, (Vector2{95, 45}));
}

}  // namespace
