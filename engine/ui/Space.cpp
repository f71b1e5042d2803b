/*
 * Projects lines and particles onto the screen and leaves out what a ball hides. Ball makes an
 * Outlook from the camera, its pose and its radius; lines are cut at the rim, while a particle
 * drops out whole once its centre is hidden. Each drawing keeps the outlook it used, and
 * OnLateUpdate asks for a new drawing when Follow finds that the ball looks different.
 */
#include "engine/ui/Space.h"

namespace Engine {

COMPONENT(Ball)
COMPONENT(SpaceLines)
COMPONENT(SpaceParticles)

namespace {

Outlook OutlookOf(const Component& drawn) { return drawn.Object()->RequireUpward<Ball>(true).Outlook(); }

}  // namespace

Outlook::Outlook(const Engine::Sight& sight, const Vector3& center, float radius)
    : _sight(sight),
      _toCenter(center - sight.eye),
      _radius(radius),
      _squaredHorizon(_toCenter.SquaredLength() - radius * radius) {}

// Beyond the plane of the outline, and inside the cone from the eye through it.
bool Outlook::Hides(const Vector3& point) const {
  // With the centre 5 away and a radius of 3, the squared horizon is 16. A point 10 straight ahead
  // has 50 along: 50 > 16 and 2500 > 16 * 100, so it is hidden. One 5 ahead and 5 aside has 25,
  // but 625 < 16 * 50, so it is seen.
  const Vector3 way = point - _sight.eye;
  const float along = Dot(way, _toCenter);
  return along > _squaredHorizon && along * along > _squaredHorizon * way.SquaredLength();
}

Vector3 Outlook::Rim(Vector3 seen, Vector3 hidden) const {
  // Seven halvings leave 1/128 of the way. The result is the seen end, so it isn't itself behind
  // the ball.
  constexpr int Halvings = 7;
  for (int i = 0; i < Halvings; ++i) {
    const Vector3 middle = (seen + hidden) / 2;
    (Hides(middle) ? hidden : seen) = middle;
  }
  return seen;
}

bool Outlook::Follow(const Outlook& now) {
  const auto hasMoved = [&](const Vector3& point) {
    return Distance(_sight.WorldToScreenPoint(point).XY(), now._sight.WorldToScreenPoint(point).XY()) >= 1;
  };
  const Vector3 center = _sight.eye + _toCenter;
  const bool looksDifferent = now._sight.focus != _sight.focus || now._sight.center != _sight.center ||
                              now._radius != _radius || hasMoved(center - _toCenter.Normalized() * _radius) ||
                              hasMoved(center + _sight.right * _radius);
  // Kept as it was after a smaller change, so that slow movements add up until they reach a dot.
  if (looksDifferent) *this = now;
  return looksDifferent;
}

Outlook Ball::Outlook() const { return {_camera->Sight(), _pose->Position(), _radius * _pose->Scale()}; }

// ---------------------------------------------------------------- Lines

void SpaceLines::SetPoints(std::vector<Vector3> pairs) {
  _points = std::move(pairs);
  SetDrawingDirty();
}

void SpaceLines::OnLateUpdate() {
  if (_outlook.Follow(OutlookOf(*this))) SetDrawingDirty();
}

const std::vector<Vector2>& SpaceLines::Projected() const {
  const Outlook outlook = OutlookOf(*this);
  const auto add = [&](const Vector3& point) { _projected.push_back(outlook.Sight().WorldToScreenPoint(point).XY()); };
  _projected.clear();
  // A last point without a partner is left out. The list is filled anew by each call, so what an
  // earlier one returned changes with it.
  for (std::size_t i = 1; i < _points.size(); i += 2) {
    const Vector3& from = _points[i - 1];
    const Vector3& to = _points[i];
    const bool hidesFrom = outlook.Hides(from), hidesTo = outlook.Hides(to);
    if (hidesFrom && hidesTo) continue;
    add(hidesFrom ? outlook.Rim(to, from) : from);
    add(hidesTo ? outlook.Rim(from, to) : to);
  }
  return _projected;
}

void SpaceLines::Draw(Canvas& canvas, Vector2 size) const {
  _outlook = OutlookOf(*this);
  canvas.PushTransform({0, size.y}, Vector2{1, -1} / canvas.Scale());  // to places on the screen
  canvas.DrawLines(Projected(), _width, GetColor());
  canvas.PopTransform();
}

// ---------------------------------------------------------------- Particles

void SpaceParticles::OnLateUpdate() {
  if (!Particles().empty() && _outlook.Follow(OutlookOf(*this))) SetDrawingDirty();
}

void SpaceParticles::Draw(Canvas& canvas, Vector2 size) const {
  // Project reads both of these, so they are set before the particles are drawn.
  _outlook = OutlookOf(*this);
  _unitsADot = 1 / canvas.Scale();
  ParticleSet::Draw(canvas, size);
}

bool SpaceParticles::Project(const Particle& particle, float width, Canvas::Stamp& stamp) const {
  if (_outlook.Hides(particle.place)) return false;
  const Sight& sight = _outlook.Sight();
  const auto seen = [&](const Vector3& point) {
    return (sight.WorldToScreenPoint(point).XY() - sight.center) * Vector2{_unitsADot, -_unitsADot};
  };
  Vector3 right = sight.right, up = sight.up;
  if (_turned) {
    const Quaternion turn = Quaternion::Euler(particle.tilt.x, particle.tilt.y, particle.rotation);
    right = turn * Vector3{-1, 0, 0};  // its face is towards its z
    up = turn * Vector3{0, 1, 0};
  }
  stamp.center = seen(particle.place);
  // Half the width to each side, projected from space, so that particles shrink with distance and
  // turned ones are foreshortened.
  stamp.right = seen(particle.place + right * (width / 2)) - stamp.center;
  stamp.down = seen(particle.place - up * (width / 2)) - stamp.center;
  return true;
}

}  // namespace Engine
