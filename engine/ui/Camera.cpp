/*
 * Chains poses up through the objects and projects between space and screen. Camera::Sight takes a
 * snapshot, so later moves of the pose don't alter it.
 */
#include "engine/ui/Camera.h"

#include "engine/scene/Game.h"
#include "engine/ui/Display.h"

namespace Engine {

COMPONENT(Pose)
COMPONENT(Camera)

const Pose* Pose::Outer() const { return Object()->Parent() ? Object()->Parent()->GetUpward<Pose>(true) : nullptr; }

Vector3 Pose::Position() const {
  const Pose* outer = Outer();
  // The outer rotation turns the local offset, but the outer scale doesn't stretch it.
  return outer ? outer->Position() + outer->Rotation() * _position : _position;
}

Quaternion Pose::Rotation() const {
  const Pose* outer = Outer();
  return outer ? outer->Rotation() * _rotation : _rotation;
}

Vector3 Sight::WorldToScreenPoint(const Vector3& point) const {
  const Vector3 seen = point - eye;
  const float depth = Dot(seen, forward);
  // With focus 500, a point 2 to the right at depth 10 lands 100 dots right of the centre. Behind
  // the eye z is negative and the place is mirrored.
  return {center + Vector2{Dot(seen, right), Dot(seen, up)} * (focus / depth), depth};
}

Ray Sight::ScreenPointToRay(Vector2 place) const {
  const Vector2 aside = (place - center) / focus;
  return {eye, (forward + right * aside.x + up * aside.y).Normalized()};
}

Sight Camera::Sight() const {
  const Pose& pose = Object()->Require<Pose>();
  const Quaternion rotation = pose.Rotation();
  const Vector2 center = Single<Display>().Size() / 2;
  // Focus is half the height over the tangent of half the angle: 1080 dots at 60 degrees give
  // about 935.
  return {.eye = pose.Position(),
          .right = rotation * Vector3{1, 0, 0},
          .up = rotation * Vector3{0, 1, 0},
          .forward = rotation * Vector3{0, 0, 1},
          .center = center,
          .focus = center.y / std::tan(_fieldOfView / 2 * DegreesToRadians)};
}

}  // namespace Engine
