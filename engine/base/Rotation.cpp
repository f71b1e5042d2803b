/*
 * Converts the engine's vectors and quaternions to glm's, calculates there and converts the result
 * back. A vector that normalizes to zero has no direction, so LookRotation then gives no turn, and
 * the Slerp of vectors blends in a straight line.
 */
#include "engine/base/Rotation.h"

#include <glm/gtc/quaternion.hpp>
#include <glm/gtx/euler_angles.hpp>
#include <glm/gtx/intersect.hpp>

namespace Engine {
namespace {

constexpr float SameRotation = 0.999999f;  // the least dot product

glm::vec3 Glm(const Vector3& v) { return {v.x, v.y, v.z}; }
// glm's constructor takes w first, the engine's struct keeps it last.
glm::quat Glm(const Quaternion& q) { return {q.w, q.x, q.y, q.z}; }
Vector3 Own(const glm::vec3& v) { return {v.x, v.y, v.z}; }
Quaternion Own(const glm::quat& q) { return {q.x, q.y, q.z, q.w}; }

// Of length 1 and at a right angle to `direction`: to `other` too, unless the two lie on one line.
Vector3 Across(const Vector3& other, const Vector3& direction) {
  // When both candidates lie along `direction`, that is the y axis, and x is at a right angle to
  // it.
  for (const Vector3& candidate : {other, Vector3{0, 1, 0}}) {
    if (const Vector3 across = Cross(candidate, direction).Normalized(); across != Vector3()) return across;
  }
  return {1, 0, 0};
}

}  // namespace

Quaternion Quaternion::Euler(float pitch, float yaw, float roll) {
  return Own(glm::quat_cast(glm::eulerAngleYXZ(glm::radians(yaw), glm::radians(pitch), glm::radians(roll))));
}

Quaternion Quaternion::LookRotation(const Vector3& forward, const Vector3& up) {
  const Vector3 z = forward.Normalized();
  if (z == Vector3()) return {};
  const Vector3 x = Across(up.Normalized(), z);
  // The columns are the turned axes. Cross(z, x) gives y in this order: (0, 0, 1) and (1, 0, 0)
  // make (0, 1, 0).
  return Own(glm::quat_cast(glm::mat3(Glm(x), Glm(Cross(z, x)), Glm(z))));
}

Vector3 Quaternion::EulerAngles() const {
  float yaw = 0, pitch = 0, roll = 0;
  glm::extractEulerAngleYXZ(glm::mat4_cast(Glm(*this)), yaw, pitch, roll);
  // -90 becomes 270, while 90 becomes 450 and then 90 again.
  const auto inTurn = [](float radians) { return std::fmod(glm::degrees(radians) + 360, 360.f); };
  return {inTurn(pitch), inTurn(yaw), inTurn(roll)};
}

Quaternion operator*(const Quaternion& second, const Quaternion& first) { return Own(Glm(second) * Glm(first)); }
Vector3 operator*(const Quaternion& rotation, const Vector3& v) { return Own(Glm(rotation) * Glm(v)); }

float Angle(const Quaternion& a, const Quaternion& b) {
  // A quaternion and its negative are the same turn, hence the absolute value. The limit also
  // keeps a product rounded above 1 away from acos, which would give no number.
  const float dot = std::abs(glm::dot(Glm(a), Glm(b)));
  return dot > SameRotation ? 0 : glm::degrees(2 * std::acos(dot));
}

Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t) {
  return Own(glm::normalize(glm::slerp(Glm(from), Glm(to), Clamp01(t))));
}

Vector3 Slerp(const Vector3& from, const Vector3& to, float t) {
  const Vector3 start = from.Normalized();
  const Vector3 end = to.Normalized();
  if (start == Vector3() || end == Vector3()) return Lerp(from, to, t);
  const float angle = std::atan2(Cross(start, end).Length(), Dot(start, end));
  // Across gives the axis from end to start, so it is negated to turn start towards end. Opposite
  // vectors have no axis of their own and get one at a right angle.
  const glm::quat turn = glm::angleAxis(angle * Clamp01(t), Glm(-Across(end, start)));
  return Own(turn * Glm(start)) * Lerp(from.Length(), to.Length(), t);
}

std::optional<Vector3> Ray::HitOnSphere(const Vector3& center, float radius, float reach) const {
  float distance = 0;
  // glm takes the radius squared.
  if (!glm::intersectRaySphere(Glm(origin), Glm(direction), Glm(center), radius * radius, distance)) return {};
  if (distance > reach) return {};
  return origin + direction * distance;
}

}  // namespace Engine
