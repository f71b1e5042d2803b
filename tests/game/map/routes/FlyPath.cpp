/*
 * Checks the points that a route between two coordinates is drawn through, in the map's texture
 * coordinates, where 90 degrees of longitude make 512 and the edges lie at -1024 and 1024. Points
 * come in pairs, the start and the end of a segment, so a route is a chain when each pair starts
 * where the last one ended.
 */
#include "game/map/routes/FlyPath.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

std::vector<Vector2> Trajectory(WorldCoordinate start, WorldCoordinate end, float precision = 20) {
  std::vector<Vector2> points;
  return FlyPath().CalculateTrajectory(start, end, precision, points);
}
bool IsNear(Vector2 a, Vector2 b) { return std::hypot(a.x - b.x, a.y - b.y) < 0.01f; }

TEST(FlyPath, IsAChainOfItsSamples) {
  const auto points = Trajectory({0, 0}, {0, 90});
  ASSERT_EQ(points.size(), 2u * 39);
  EXPECT_TRUE(IsNear(points.front(), {0, 0}));
  EXPECT_TRUE(IsNear(points.back(), {512, 0}));
  // Both ends lie no further north than 49 degrees, yet the route has to pass north of 51, as a
  // great circle does and a straight line on the map would not.
  EXPECT_GT(Trajectory({49, 2.5f}, {40.6f, -73.8f})[38].y, (WorldCoordinate{51, 0}.GetTextureCoordinates().y));
}

TEST(FlyPath, LeavesAtOneEdgeAndComesInAtTheOther) {
  constexpr WorldCoordinate Nadi{-17.76f, 177.44f};
  constexpr WorldCoordinate LosAngeles{33.94f, -118.41f};
  const std::pair<WorldCoordinate, WorldCoordinate> routes[] = {
      {{0, 170}, {0, -170}}, {{0, -170}, {0, 170}}, {Nadi, LosAngeles}, {LosAngeles, Nadi}};
  for (const auto& [start, end] : routes) {
    for (const float precision : {1.f, 3.f, 20.f}) {
      // At precision 1 the two routes with longitudes 340 apart are checked; Nadi and Los Angeles,
      // 295.85 apart, are left out.
      if (precision < 2 && std::abs(start.Longitude - end.Longitude) < 300) continue;
      SCOPED_TRACE(start.ToString() + WriteNumber(static_cast<int>(precision)));
      const auto points = Trajectory(start, end, precision);
      EXPECT_TRUE(IsNear(points.front(), start.GetTextureCoordinates()));
      EXPECT_TRUE(IsNear(points.back(), end.GetTextureCoordinates()));
      std::vector<std::pair<float, float>> gaps;
      for (std::size_t i = 0; i < points.size(); i += 2) {
        EXPECT_LT(std::abs(points[i].x - points[i + 1].x), 512);
        if (i > 0 && !IsNear(points[i - 1], points[i])) gaps.emplace_back(points[i - 1].x, points[i].x);
      }
      // The sign of the start's longitude tells the edge: from 170 the route leaves at 1024 and
      // goes on at -1024. The comparison is exact and allows a single gap, so both points must lie
      // right on the edges.
      const float edge = std::copysign(1024.f, start.Longitude);
      EXPECT_EQ(gaps, (std::vector<std::pair<float, float>>{{edge, -edge}}));
    }
  }
}

TEST(FlyPath, KeepsItsPrecisionWithinBounds) {
  // NAN fails every ordered comparison, so a plain "less than 1" test would let it through. It
  // must give the same points as precision 1.
  for (const float tooFew : {0.f, -5.f, NAN})
    EXPECT_EQ(Trajectory({0, 0}, {0, 90}, tooFew), Trajectory({0, 0}, {0, 90}, 1));
  EXPECT_EQ(Trajectory({0, 0}, {0, 90}, 1e12f), Trajectory({0, 0}, {0, 90}, 1000));
}

}  // namespace
