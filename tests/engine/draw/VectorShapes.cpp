/*
 * Checks the tessellation of vector shapes by measuring its output: the summed area of the
 * triangles for fills, and the points of the line segments for strokes.
 */
#include "engine/draw/VectorShapes.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

float AreaOf(const Mesh& mesh) {
  float area = 0;
  for (std::size_t i = 0; i < mesh.indexes.size(); i += 3) {
    const auto corner = [&](std::size_t n) {
      return Vector3(mesh.places[static_cast<std::size_t>(mesh.indexes[i + n])]);
    };
    // Half the length of the cross product is the triangle's area whichever way it winds;
    // triangles that overlap would count twice.
    area += Cross(corner(1) - corner(0), corner(2) - corner(0)).Length() / 2;
  }
  return area;
}

TEST(VectorShapes, FillEvenOddAlsoWhereContoursTouch) {
  const Rectangle whole{0, 0, 100, 100};
  const auto filled = [&](std::vector<Rectangle> rectangles) {
    VectorShape shape{{}, Color::Black(), {}};
    for (const Rectangle& rectangle : rectangles) shape.contours.push_back(BezierContour::Around(rectangle));
    return AreaOf(Tessellate({shape}, {}, whole).layers[0].area);
  };
  EXPECT_FLOAT_EQ(filled({whole, {0, 0, 50, 100}}), 5000);
  // The small square adds 10 × 20 = 200 left of x = 50, where it is the third layer, and removes
  // 200 on the right, where it is the second. The sum stays 5000.
  EXPECT_FLOAT_EQ(filled({whole, {0, 0, 50, 100}, {40, 40, 20, 20}}), 5000);
  EXPECT_FLOAT_EQ(filled({whole, whole}), 0);
}

TEST(VectorShapes, FollowCurvesAndEndOpenOnesAtTheirLastStart) {
  constexpr float handle = 55.228f;  // of a quarter circle
  const BezierContour arc{{{{100, 0}, {100, handle}, {handle, 100}}, {{0, 100}, {}, {}}}, false};
  const VectorScene scene{{{arc}, {}, VectorStroke()}, {{BezierContour::Around({0, 0, 9, 9})}, {}, VectorStroke()}};
  const VectorSprite sprite = Tessellate(scene, {}, {0, 0, 100, 100});
  const std::vector<Vector2>& lines = sprite.layers[0].lines;
  // A chord strays furthest from its arc near the middle, so the midpoints show the largest error
  // of the curve.
  for (std::size_t i = 0; i < lines.size(); i += 2) EXPECT_NEAR(((lines[i] + lines[i + 1]) / 2).Length(), 100, 0.15);
  EXPECT_EQ(lines.back(), Vector2(0, 100));
  EXPECT_EQ(sprite.layers[1].lines.size(), 8u);  // straight ones stay whole
}

}  // namespace
}  // namespace Engine
