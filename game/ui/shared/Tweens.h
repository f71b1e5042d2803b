#pragma once

#include "engine/ui/Motion.h"
#include "game/ui/shared/SharedAssets.h"

// Motion whose time and ease a designer has set.
namespace Tweens {

inline Engine::Tween DoLocalMove(Engine::Rect& transform, const Vector3& endValue,
                                 const AnimationParameters& parameters) {
  return Engine::MoveTo(transform, endValue, parameters.Duration).With(parameters.Ease);
}
// A rectangle turns in its own plane only: by `endValue.z`, in degrees.
inline Engine::Tween DoLocalRotate(Engine::Rect& transform, const Vector3& endValue,
                                   const AnimationParameters& parameters) {
  return Engine::RotateTo(transform, endValue.z, parameters.Duration).With(parameters.Ease);
}

}  // namespace Tweens
