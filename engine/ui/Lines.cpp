/*
 * Draws pairs of points as line segments in one colour.
 */
#include "engine/ui/Lines.h"

namespace Engine {

COMPONENT(Lines)

void Lines::SetPoints(std::vector<Vector2> pairs) {
  _points = std::move(pairs);
  SetDrawingDirty();
}

void Lines::Draw(Canvas& canvas, Vector2 size) const {
  const Vector2 pivot = Rect().Pivot();
  // Puts the origin on the pivot and turns y upwards: size 100 by 40 with pivot (0.5, 0.25) gives
  // (50, 30).
  canvas.PushTransform({size.x * pivot.x, size.y * (1 - pivot.y)}, {1, -1});
  canvas.DrawLines(_points, _width, GetColor());
  canvas.PopTransform();
}

}  // namespace Engine
