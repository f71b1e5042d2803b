/*
 * Answers questions about points and a rectangle that reaches from (0, 0) to a given size: how far
 * a point is from the edges, whether it is outside, which corner comes next and where the closest
 * edge is met. The constructor stores the edges as a closed loop of corner pairs, and the search
 * for the next corner relies on that order. Distances and intersections treat an edge as an
 * endless line, not as a segment.
 */
#include "game/foundation/utils/RectMathUtils.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace {

constexpr float Infinite = std::numeric_limits<float>::infinity();

// Of two endless lines. Parallel ones meet at infinity.
Vector2 Intersection(Vector2 a1, Vector2 a2, Vector2 b1, Vector2 b2) {
  const Vector2 a = a2 - a1;
  const Vector2 b = b2 - b1;
  const float cross = a.x * b.y - a.y * b.x;
  if (cross == 0) return {Infinite, Infinite};
  const Vector2 between = b1 - a1;
  // The fraction tells how many times a leads from a1 to the meeting point. For (0, 0) to (1, 0)
  // and (3, -1) to (3, 1) it is 6 / 2 = 3, which gives (3, 0).
  return a1 + a * ((between.x * b.y - between.y * b.x) / cross);
}

// Returns the shift, not the shifted value, in whole multiples of size. With a size of 100, -30
// gets 100 and lands on 70, and 250 gets -200 and lands on 50. Both limits count as inside.
float ShiftInside(float value, float size) {
  if (!std::isfinite(value) || size <= 0) return 0;
  if (value < 0) return std::ceil(-value / size) * size;
  return value > size ? -std::ceil(value / size - 1) * size : 0;
}

}  // namespace

float SignedDistanceFromVector(Vector2 point, Vector2 lineDirection, Vector2 pointOnLine) {
  constexpr float Shortest = 0.00001f;
  const float length = lineDirection.Length();
  if (length <= Shortest) return 0;
  // The sign tells the side of the line: for the direction (0, 1) through the origin, a point at x
  // = 3 gets 3 and one at x = -3 gets -3.
  return lineDirection.y / length * (point.x - pointOnLine.x) - lineDirection.x / length * (point.y - pointOnLine.y);
}

float DistanceFromVector(Vector2 point, Vector2 line, Vector2 pointOnLine) {
  return std::abs(SignedDistanceFromVector(point, line, pointOnLine));
}

RectMathUtils::RectMathUtils(Vector2 size) : _size(size) {
  const Vector2 topLeft{0, 0}, topRight{size.x, 0}, bottomRight = size, bottomLeft{0, size.y};
  // Each edge ends where the next one begins, clockwise by the names of the corners.
  _bounds = {{{bottomLeft, topLeft}, {topLeft, topRight}, {topRight, bottomRight}, {bottomRight, bottomLeft}}};
}

std::array<float, 4> RectMathUtils::DistancesFromBounds(Vector2 point) const {
  std::array<float, 4> distances{};
  std::transform(_bounds.begin(), _bounds.end(), distances.begin(), [&](const Bound& bound) {
    return DistanceFromVector(point, bound.second - bound.first, bound.first);
  });
  return distances;
}

bool RectMathUtils::ArePointsOnSameBound(Vector2 origin, Vector2 end) const {
  constexpr float Near = 10;
  const auto fromOrigin = DistancesFromBounds(origin);
  const auto fromEnd = DistancesFromBounds(end);
  for (std::size_t i = 0; i < fromEnd.size(); ++i) {
    // Both points must be near the same edge; being near two different ones isn't enough.
    if (fromOrigin[i] < Near && fromEnd[i] < Near) return true;
  }
  return false;
}

bool RectMathUtils::IsPointOnBorder(Vector2 point) const {
  const auto close = [](float a, float b) { return std::abs(a - b) <= 0.001f; };
  return close(point.x, 0) || close(point.y, 0) || close(point.x, _size.x) || close(point.y, _size.y);
}

bool RectMathUtils::IsOutsideOfBounds(Vector2 point) const {
  return point.x < 0 || point.y < 0 || point.x > _size.x || point.y > _size.y;
}

Vector2 RectMathUtils::OperationToForcePointInsideBounds(Vector2 point) const {
  return {ShiftInside(point.x, _size.x), ShiftInside(point.y, _size.y)};
}

Vector2 RectMathUtils::PerpendicularVector(const Bound& bound) {
  const Vector2 direction = bound.second - bound.first;
  // A quarter turn that keeps the length. For the edges as they are stored it points out of the
  // rectangle.
  return {direction.y, -direction.x};
}

Vector2 RectMathUtils::FindNextPointToAddIfIntersectingWithRect(Vector2 point, bool isCounterClockDirection) const {
  const auto from = [&](const Bound& bound) { return isCounterClockDirection ? bound.second : bound.first; };
  const auto to = [&](const Bound& bound) { return isCounterClockDirection ? bound.first : bound.second; };
  for (const Bound& bound : _bounds) {
    // A point that is exactly a corner moves on to the next one, which its distances couldn't
    // decide, as it lies on two edges.
    if (from(bound) == point) return to(bound);
  }
  const auto distances = DistancesFromBounds(point);
  const auto nearest = std::min_element(distances.begin(), distances.end()) - distances.begin();
  // In a size of (100, 50) the point (60, 1) is nearest to the top edge, so the answer is (100,
  // 0), or (0, 0) counterclockwise.
  return to(_bounds[static_cast<std::size_t>(nearest)]);
}

Vector2 RectMathUtils::FindClosestPointOnBounds(Vector2 point, std::optional<Vector2> otherPoint) const {
  Vector2 closest{Infinite, Infinite};
  for (const Bound& bound : _bounds) {
    // Without a second point the line runs square to the edge, so that it meets the edge's line at
    // the spot closest to the point.
    const Vector2 other = otherPoint.value_or(point + PerpendicularVector(bound));
    const Vector2 met = Intersection(point, other, bound.first, bound.second);
    // An edge parallel to the line meets it at infinity and so is never chosen. If point and
    // otherPoint are the same, no edge is met and the result stays infinite.
    if (Engine::Distance(point, met) < Engine::Distance(point, closest)) closest = met;
  }
  return closest;
}

BezierContour RectMathUtils::GetMapInnerContour(int innerPadding) const {
  return BezierContour::Around(Rect().Inset(static_cast<float>(innerPadding)));
}
