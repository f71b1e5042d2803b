#pragma once

#include <optional>

#include "engine/base/Geometry.h"

namespace Engine {

// A rotation in space, where x points right, y up and z away from the eye. Angles are in degrees.
struct Quaternion {
  float x = 0;
  float y = 0;
  float z = 0;
  float w = 1;

  // Rolls about z, then pitches about x, then yaws about y.
  static Quaternion Euler(float pitch, float yaw, float roll);
  // Turns z along `forward`, and y as near to `up` as that allows. Without a direction it doesn't turn.
  static Quaternion LookRotation(const Vector3& forward, const Vector3& up);

  Vector3 EulerAngles() const;  // pitch, yaw and roll, each from 0 to 360
  Quaternion Inverse() const { return {-x, -y, -z, w}; }

  bool operator==(const Quaternion&) const = default;
};

Quaternion operator*(const Quaternion& second, const Quaternion& first);
Vector3 operator*(const Quaternion& rotation, const Vector3& v);

// Of the shortest turn from one to the other; 0 for two that a float can't tell apart.
float Angle(const Quaternion& a, const Quaternion& b);
// The short way at an even pace; `t` is limited to 0..1. Of vectors, the length changes evenly too.
Quaternion Slerp(const Quaternion& from, const Quaternion& to, float t);
Vector3 Slerp(const Vector3& from, const Vector3& to, float t);

struct Ray {
  Vector3 origin;
  Vector3 direction;  // of length 1

  // Where it enters the sphere, if that is within `reach` of its origin.
  std::optional<Vector3> HitOnSphere(const Vector3& center, float radius, float reach) const;
};

}  // namespace Engine
