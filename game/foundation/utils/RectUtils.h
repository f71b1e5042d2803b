#pragma once

#include <array>
#include <vector>

#include "engine/ui/Rect.h"
#include "game/foundation/Engine.h"

namespace Stackwise::Rects::RectUtils {

// A content that touches the container's far edges isn't in it.
bool IsContaining(const Rectangle& container, const Rectangle& content);
bool AreColliding(const Rectangle& rectA, const Rectangle& rectB);
inline bool Collides(const Rectangle& rectA, const Rectangle& rectB) { return AreColliding(rectA, rectB); }

// From the smallest corner over the one above it, if y grows upward.
std::array<Vector2, 4> GetLocalCorners(const Rectangle& rect);
std::array<Vector2, 4> GetScreenCorners(const Rectangle& rect, const Engine::Rect& transform);

// Of no points: the largest float and the lowest one.
std::pair<Vector2, Vector2> GetMinMax(const std::vector<Vector2>& points);

Rectangle ToScreenRect(const Rectangle& localRect, const Engine::Rect& transform);
Rectangle ToScreenRect(const Engine::Rect& rectTransform);

}  // namespace Stackwise::Rects::RectUtils

namespace Razezuruds {
inline Rectangle GetWorldRect(const Engine::Rect& widget) { return widget.Bounds(); }
}  // namespace Razezuruds
