#pragma once

#include "engine/base/Rotation.h"
#include "engine/scene/Object.h"

namespace Engine {

// Where an object stands in space and how it is turned, within the nearest Pose above it. Its scale is its own only.
class Pose final : public Component {
 public:
  Vector3 Position() const;
  Quaternion Rotation() const;
  Vector3 Forward() const { return Rotation() * Vector3{0, 0, 1}; }
  float Scale() const { return _scale; }
  void SetLocalRotation(const Quaternion& rotation) { _rotation = rotation; }

  FIELDS(Pose, Component, (_position, "place"), (_scale, "magnitude"))

 private:
  const Pose* Outer() const;

  Vector3 _position;
  Quaternion _rotation;
  float _scale = 1;
};

// What a camera sees at one moment. Places on the screen are in dots from the lower left corner.
struct Sight {
  Vector3 eye;
  Vector3 right;
  Vector3 up;
  Vector3 forward;
  Vector2 center;   // of the screen
  float focus = 1;  // the dots that a unit takes at a distance of one

  // z is how far it lies before the eye.
  Vector3 WorldToScreenPoint(const Vector3& point) const;
  Ray ScreenPointToRay(Vector2 place) const;

  bool operator==(const Sight&) const = default;
};

// Looks along z of its object's Pose, in perspective, and fills the screen.
class Camera final : public Component {
 public:
  float FieldOfView() const { return _fieldOfView; }  // in degrees, from top to bottom
  void SetFieldOfView(float degrees) { _fieldOfView = degrees; }
  Engine::Sight Sight() const;

  FIELDS(Camera, Component, _fieldOfView)

 private:
  float _fieldOfView = 60;
};

}  // namespace Engine
