#pragma once

#include <array>
#include <optional>
#include <utility>
#include <vector>

#include "engine/draw/VectorShapes.h"
#include "game/foundation/Engine.h"

// From the point to the endless line: to its right when it is above 0. Without a direction 0.
float SignedDistanceFromVector(Vector2 point, Vector2 lineDirection, Vector2 pointOnLine);
float DistanceFromVector(Vector2 point, Vector2 line, Vector2 pointOnLine);

using Engine::BezierContour;
using Engine::BezierPathSegment;

// The border of the map on which the routes finder draws, from its upper left corner, y downward. Contours that leave
// the map are closed along it.
class RectMathUtils {
 public:
  using Bound = std::pair<Vector2, Vector2>;  // start and end, clockwise on the screen

  // The order of the sides wherever one is searched.
  static constexpr int LeftBoundIndex = 0;
  static constexpr int TopBoundIndex = 1;
  static constexpr int RightBoundIndex = 2;
  static constexpr int BottomBoundIndex = 3;

  explicit RectMathUtils(Vector2 size);

  Vector2 Size() const { return _size; }
  Rectangle Rect() const { return {0, 0, _size.x, _size.y}; }
  const Bound& LeftBound() const { return _bounds[LeftBoundIndex]; }
  const Bound& TopBound() const { return _bounds[TopBoundIndex]; }
  const Bound& RightBound() const { return _bounds[RightBoundIndex]; }
  const Bound& BottomBound() const { return _bounds[BottomBoundIndex]; }

  std::array<float, 4> DistancesFromBounds(Vector2 point) const;  // to their endless lines
  bool ArePointsOnSameBound(Vector2 origin, Vector2 end) const;   // or near it
  bool IsPointOnBorder(Vector2 point) const;
  bool IsOutsideOfBounds(Vector2 point) const;
  // What to add to the point, in whole maps, so that it lies on this one.
  Vector2 OperationToForcePointInsideBounds(Vector2 point) const;

  static Vector2 PerpendicularVector(const Bound& bound);
  // The corner that comes next on a walk along the border.
  Vector2 FindNextPointToAddIfIntersectingWithRect(Vector2 point, bool isCounterClockDirection) const;
  // Where the border is nearest, or where the line through both points meets it first.
  Vector2 FindClosestPointOnBounds(Vector2 point, std::optional<Vector2> otherPoint = std::nullopt) const;
  BezierContour GetMapInnerContour(int innerPadding) const;

 private:
  Vector2 _size;
  std::array<Bound, 4> _bounds;
};
