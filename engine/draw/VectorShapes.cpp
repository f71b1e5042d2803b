/*
 * Turns contours of Bézier curves into the triangles and line segments of a VectorSprite.
 * Tessellate flattens each contour into points once, and both the filled area and the stroke are
 * made from these points, so their edges agree. Flattening halves a curve until each piece passes
 * IsFlatEnough or has become too small a share of its segment. Through and Around build
 * straight-edged contours in the same cubic form, so they take the same path.
 */
#include "engine/draw/VectorShapes.h"

#include <array>

#include "engine/draw/Shapes.h"

namespace Engine {

namespace {

using Cubic = std::array<Vector2, 4>;

// Measures both handles against the chord: how far each lies aside and how far it turns away. For
// a chord (10, 0), the handle (3, 0.05) is 0.05 aside and about 0.017 radians off, which passes
// the default limits. A handle that points backward has a large angle and fails even when it lies
// on the chord.
bool IsFlatEnough(const Cubic& curve, const TessellationOptions& options) {
  const Vector2 chord = curve[3] - curve[0];
  if (chord.Length() > options.stepDistance) return false;
  const auto follows = [&](Vector2 handle) {
    const Vector2 along = chord.Normalized();
    // Without a chord there is no direction to compare with, so the handle's own length decides.
    // This keeps a loop that ends where it starts from counting as flat.
    if (along == Vector2()) return handle.Length() <= options.maxCordDeviation;
    const float aside = std::abs(handle.x * along.y - handle.y * along.x);
    return aside <= options.maxCordDeviation &&
           std::atan2(aside, Dot(handle, along)) <= options.maxTangentAngleDeviation;
  };
  return follows(curve[1] - curve[0]) && follows(curve[3] - curve[2]);
}

// All but its start. `share` is how much of the whole segment it is.
void AddPointsOf(const Cubic& curve, float share, const TessellationOptions& options, std::vector<Vector2>& points) {
  constexpr float SmallestShare = 0.0001f;
  // Shares go 1, 1/2, 1/4 and so on. At the default 0.01 halving ends at 1/128, so a segment gives
  // at most 128 pieces. The fixed floor ends the recursion even for a step size of 0.
  if (share <= std::max(options.samplingStepSize, SmallestShare) || IsFlatEnough(curve, options)) {
    return points.push_back(curve[3]);
  }
  const auto half = [](Vector2 a, Vector2 b) { return (a + b) / 2; };
  const Vector2 first = half(curve[0], curve[1]), second = half(curve[1], curve[2]), third = half(curve[2], curve[3]);
  const Vector2 before = half(first, second), after = half(second, third), middle = half(before, after);
  // The first half goes first to keep the points in order. It ends with `middle`, which the second
  // half leaves out as its start, so no point is doubled.
  AddPointsOf({curve[0], first, before, middle}, share / 2, options, points);
  AddPointsOf({middle, after, third, curve[3]}, share / 2, options, points);
}

// A closed one comes back to its first point.
std::vector<Vector2> Flatten(const BezierContour& contour, const TessellationOptions& options) {
  const std::vector<BezierPathSegment>& segments = contour.Segments;
  if (segments.empty()) return {};
  std::vector<Vector2> points{segments.front().P0};
  // The last segment of an open contour gives only its start point: three segments make two
  // curves, or three when closed. The check for an empty contour above also keeps this subtraction
  // from wrapping around.
  for (std::size_t i = 0; i < segments.size() - (contour.Closed ? 0 : 1); ++i) {
    const auto& [start, first, second] = segments[i];
    AddPointsOf({start, first, second, segments[(i + 1) % segments.size()].P0}, 1, options, points);
  }
  return points;
}

}  // namespace

BezierContour BezierContour::Through(const std::vector<Vector2>& points, bool closed) {
  BezierContour contour{{}, closed};
  contour.Segments.reserve(points.size());
  for (std::size_t i = 0; i < points.size(); ++i) {
    const Vector2 start = points[i];
    const Vector2 way = points[(i + 1) % points.size()] - start;
    // Handles at one and two thirds of the way make the cubic a straight line.
    contour.Segments.push_back({start, start + way / 3, start + way * (2.f / 3)});
  }
  // Replaces the piece that the loop led back to the first point.
  if (!closed && !points.empty()) contour.Segments.back() = {points.back(), {}, {}};
  return contour;
}

BezierContour BezierContour::Around(const Rectangle& rectangle) {
  const Vector2 min = rectangle.Min(), max = rectangle.Max();
  return Through({{max.x, min.y}, min, {min.x, max.y}, max}, true);
}

VectorSprite Tessellate(const VectorScene& scene, const TessellationOptions& options, const Rectangle& viewport) {
  VectorSprite sprite{viewport, {}};
  for (const VectorShape& shape : scene) {
    std::vector<std::vector<Vector2>> paths;
    for (const BezierContour& contour : shape.contours) paths.push_back(Flatten(contour, options));

    VectorSprite::Layer& layer = sprite.layers.emplace_back();
    if (shape.fill) {
      // All contours go in together, so that one inside another can cut a hole.
      layer.area = FillRings(paths);
      layer.areaColor = *shape.fill;
    }
    if (!shape.stroke) continue;
    layer.stroke = *shape.stroke;
    for (const std::vector<Vector2>& path : paths) {
      // A closed path repeats its first point, so its closing edge is among the pairs. Paths of
      // fewer than two points add none.
      for (std::size_t i = 1; i < path.size(); ++i) layer.lines.insert(layer.lines.end(), {path[i - 1], path[i]});
    }
  }
  return sprite;
}

}  // namespace Engine
