#pragma once

#include <vector>

#include "engine/ui/Camera.h"
#include "engine/ui/Particles.h"

// Lines and particles in space, around a ball that hides what lies behind it. Their rectangles fill the screen.
//
//   <object at="fill"><Ball camera="#Eye" pose="#Earth" radius="20"/>
//     <object at="fill"><SpaceParticles placed="true" sprite="circle"/></object>
namespace Engine {

// What a camera sees at one moment of all that is around a ball.
class Outlook {
 public:
  Outlook() = default;
  Outlook(const Engine::Sight& sight, const Vector3& center, float radius);

  const Engine::Sight& Sight() const { return _sight; }
  bool Hides(const Vector3& point) const;
  // The last point that is seen on the straight way from one that is to one that isn't.
  Vector3 Rim(Vector3 seen, Vector3 hidden) const;

  // Becomes that of now, if the ball looks different then: another size, or turned by a whole dot.
  bool Follow(const Outlook& now);

 private:
  Engine::Sight _sight;
  Vector3 _toCenter;
  float _radius = 0;
  float _squaredHorizon = 0;  // of the distance from the eye to the ball's outline
};

// For the lines and particles below its object. It draws nothing itself.
class Ball final : public Component {
 public:
  Engine::Outlook Outlook() const;

  FIELDS(Ball, Component, _camera, _pose, _radius)

 private:
  Ref<Camera> _camera;
  Ref<Pose> _pose;  // its centre, and what scales its radius
  float _radius = 1;
};

// Smooth lines of one colour, which keep their width however they are seen.
class SpaceLines final : public Graphic {
 public:
  SpaceLines() : Graphic(Draws) {}

  // Each two are a segment.
  const std::vector<Vector3>& Points() const { return _points; }
  void SetPoints(std::vector<Vector3> pairs);
  void SetWidth(float width) { ChangeLook(_width, width); }  // in dots
  // What is seen of the segments, on the screen.
  const std::vector<Vector2>& Projected() const;

  FIELDS(SpaceLines, Graphic, (_width, "lineWidth"))

 protected:
  void Draw(Canvas& canvas, Vector2 size) const override;

 private:
  void OnLateUpdate() override;

  float _width = 1;
  std::vector<Vector3> _points;
  mutable Outlook _outlook;  // when it was drawn
  mutable std::vector<Vector2> _projected;
};

// Places and sizes are those of space. Particles face the camera, unless they are `turned`: then the tilt is their
// pitch and yaw, the rotation their roll, and the top of the picture points along their y.
class SpaceParticles final : public ParticleSet {
 public:
  FIELDS(SpaceParticles, ParticleSet, _turned)

 protected:
  void Draw(Canvas& canvas, Vector2 size) const override;
  bool Project(const Particle& particle, float width, Canvas::Stamp& stamp) const override;

 private:
  void OnLateUpdate() override;

  bool _turned = false;
  mutable Outlook _outlook;  // when it was drawn
  mutable float _unitsADot = 1;
};

}  // namespace Engine
