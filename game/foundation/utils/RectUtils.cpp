/*
 * Tests two rectangles against each other and finds the upright box around a rectangle once its
 * transform has placed it on the screen. The box comes from moving the four corners one by one and
 * taking their smallest and largest coordinates.
 */
#include "game/foundation/utils/RectUtils.h"

#include <limits>

namespace Stackwise::Rects::RectUtils {

bool IsContaining(const Rectangle& container, const Rectangle& content) {
  return container.Contains(content.Min()) && container.Contains(content.Max());
}

bool AreColliding(const Rectangle& rectA, const Rectangle& rectB) {
  return IsContaining(rectA, rectB) || rectA.Overlaps(rectB) || IsContaining(rectB, rectA);
}

std::array<Vector2, 4> GetLocalCorners(const Rectangle& rect) {
  return {{rect.Min(), {rect.x, rect.Bottom()}, rect.Max(), {rect.Right(), rect.y}}};
}

std::array<Vector2, 4> GetScreenCorners(const Rectangle& rect, const Engine::Rect& transform) {
  std::array<Vector2, 4> corners = GetLocalCorners(rect);
  for (Vector2& corner : corners) corner = transform.ToScreen(corner);
  return corners;
}

std::pair<Vector2, Vector2> GetMinMax(const std::vector<Vector2>& points) {
  constexpr float Largest = std::numeric_limits<float>::max();
  // The range starts inverted, so the first point replaces both ends. Points (3, 1) and (2, 5)
  // give (2, 1) and (3, 5).
  std::pair<Vector2, Vector2> minMax{{Largest, Largest}, {-Largest, -Largest}};
  for (const Vector2 point : points) minMax = {Engine::Min(minMax.first, point), Engine::Max(minMax.second, point)};
  return minMax;
}

Rectangle ToScreenRect(const Rectangle& localRect, const Engine::Rect& transform) {
  const auto corners = GetScreenCorners(localRect, transform);
  // All four corners count, as a rotation can make any of them the outermost.
  const auto [min, max] = GetMinMax({corners.begin(), corners.end()});
  return Rectangle::Between(min, max);
}

Rectangle ToScreenRect(const Engine::Rect& rectTransform) { return ToScreenRect(rectTransform.Local(), rectTransform); }

}  // namespace Stackwise::Rects::RectUtils
