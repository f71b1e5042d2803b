#pragma once

#include "game/foundation/Engine.h"

namespace CVTools {

void SetLayerRecursively(Object& object, int layer);  // of all below it, too
Vector3 GetWorldScale(const Object& object);          // with that of all its parents
constexpr Vector3 Scale(const Vector3& a, const Vector3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }

}  // namespace CVTools
