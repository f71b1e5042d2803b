/*
 * Checks the shade that the finder lays over places out of range, and the lines of equal flight
 * time. The bands are tessellated into a mesh, and a grid of places over the whole world compares
 * that mesh with distances computed separately. The lines are checked as contours in the helper's
 * scene, before tessellation.
 */
#include "game/foundation/utils/SvgHelper.h"
#include "game/map/finder/bands/BandShapes.h"
#include "tests/support/GameTest.h"

namespace {

constexpr Vector2 MapSize{2048, 1024};

// Tells whether a triangle of the mesh holds the point, by counting the sides that have it on
// their left. Three or none means the same side for each, so the winding of the triangles doesn't
// matter. The indexes must come in groups of three.
bool Covers(const Engine::Mesh& mesh, Vector2 point) {
  for (std::size_t i = 0; i < mesh.indexes.size(); i += 3) {
    int left = 0;
    for (std::size_t side = 0; side < 3; ++side) {
      const Vector2 from = mesh.places[static_cast<std::size_t>(mesh.indexes[i + side])];
      const Vector2 to = mesh.places[static_cast<std::size_t>(mesh.indexes[i + (side + 1) % 3])];
      left += (to.x - from.x) * (point.y - from.y) > (to.y - from.y) * (point.x - from.x);
    }
    if (left == 0 || left == 3) return true;
  }
  return false;
}

TEST(RangeBands, LeaveClearExactlyWhatIsInRange) {
  const struct {
    const char* what;
    WorldCoordinate departure;
    float min, max;
  } cases[] = {{"plain", {49, 2.5}, 500, 3000},
               {"date line", {-17.8f, 177.4f}, 900, 4000},
               {"on the date line", {10, 180}, 100, 2000},
               {"north pole", {49, 2.5}, 100, 7000},
               {"south pole", {-34, 151}, 7000, 9000},
               {"grazing a pole", {49, 2.5}, 4540, 4580 + 3000},
               {"both poles", {1.4f, 104}, 2000, 15000},
               {"both, twice", {34, -118}, 15000, 18000},
               {"from the pole", {90, 0}, 1000, 5000},
               {"all the world", {49, 2.5}, 3000, 21000},
               {"nothing", {49, 2.5}, 3000, 2000}};
  // One helper serves all cases, so each starts with Clear.
  RoutesFinderSvgHelper helper(MapSize, {});
  for (const auto& [what, departure, min, max] : cases) {
    helper.Clear();
    helper.AddBound(departure, min, false);
    helper.AddBound(departure, max, true);
    const Rectangle viewport = helper.FinderViewport();
    const auto sprite =
        SvgHelper::BuildSprite(helper.Scene(), SvgHelper::CreateTessellationOptions(viewport), viewport);
    int wrong = 0;
    for (float latitude = -88.3f; latitude < 90; latitude += 7.7f) {
      for (float longitude = -179.3f; longitude < 180; longitude += 11.2f) {
        const double distance = WorldCoordinateExtensions::ComputeDistanceInKmTo(departure, {latitude, longitude});
        // The outline only approximates the circle, so places within 10 km of a bound are left
        // out.
        if (std::abs(distance - min) < 10 || std::abs(distance - max) < 10) continue;
        const bool isDark = Covers(sprite.layers[0].area, helper.ConvertToSvgCoordinates({latitude, longitude}));
        // A place counts as wrong when it is dark and in range, or clear and out of range. In the
        // case "nothing" the minimum exceeds the maximum, so the whole world must be dark.
        wrong += isDark == (distance > min && distance < max);
      }
    }
    EXPECT_EQ(wrong, 0) << what;
  }
}

TEST(RangeBands, LinesEndAtTheDateLine) {
  RoutesFinderSvgHelper helper(MapSize, {});
  helper.AddPath(LinePeriod::OneHour, {-17.8f, 177.4f}, 2000);
  helper.AddPath(LinePeriod::TwoHours, {0, 0}, 0);
  // The one-hour line lies at index 3 of the scene and the two-hour line at index 2.
  const auto& pieces = helper.Scene()[3].contours;
  ASSERT_EQ(pieces.size(), 2u);
  for (const BezierContour& piece : pieces) {
    EXPECT_FALSE(piece.Closed);
    // Each open piece begins and ends at the same x, so its two ends lie on one upright edge of
    // the map.
    EXPECT_EQ(piece.Segments.front().P0.x, piece.Segments.back().P0.x);
  }
  // A radius of 0 still gives a contour with its 20 segments.
  EXPECT_EQ(helper.Scene()[2].contours.at(0).Segments.size(), 20u);

  // Without a map size there is nothing to scale to, so the path adds no contours.
  RoutesFinderSvgHelper withoutSize({}, {});
  withoutSize.AddPath(LinePeriod::OneHour, {}, 2000);
  EXPECT_TRUE(withoutSize.Scene()[3].contours.empty());
}

TEST(SvgHelper, TolerancesGrowWithTheArea) {
  EXPECT_FLOAT_EQ(SvgHelper::ComputeTessellationOptions({0, 0, 432000, 1}).maxCord, 75);
  EXPECT_FLOAT_EQ(SvgHelper::ComputeTessellationOptions({0, 0, 1, 1}).maxTangent, 0.1f);
}

}  // namespace
