/*
 * Moves and draws many small copies of one picture. Each update ages and moves the particles,
 * drops those whose life is over, and then lets the steady rate add new ones. The burst and the
 * rate both go through Emit, which keeps to the maximum. Draw turns the particles into stamps and
 * hands them to the canvas in one call. A placed set skips the update, so its particles stay until
 * they are replaced or cleared.
 */
#include "engine/ui/Particles.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Game.h"
#include "engine/ui/UICanvas.h"

namespace Engine {

FIELDS_DEFINED(ParticleSet, Graphic, _sprite, _placed, _maximum, _playsWhenEnabled, _burst, _rate, _duration, _shape,
               _direction, _speed, _particleSize, _life, _startRotation, _spin, _startColors, _gravity, _drag,
               _colorOverLife, _sizeOverLife, _sheetColumns, _sheetRows, _sheetRow, _sheetCycles)
COMPONENT(ParticleSet)

namespace {

constexpr double LongestStep = 1.0 / 3;  // after a stall, a burst is still seen

// Another one for each set, and the same ones in each run.
struct Seeds {
  std::uint64_t next = 1;
};

Vector2 Heading(float degreesClockwise) {
  return {std::sin(degreesClockwise * DegreesToRadians), std::cos(degreesClockwise * DegreesToRadians)};
}

// Runs from 0 at the start to 1 at the end. It is negative while more life remains than at the
// start, so Draw clamps it before looking up colours.
float AgeOf(const Particle& particle) {
  return particle.startLife > 0 ? 1 - particle.remainingLife / particle.startLife : 1;
}

}  // namespace

ParticleSet::ParticleSet() : Graphic(Draws), _random(Game::Running() ? Single<Seeds>().next++ : 0) {}

void ParticleSet::OnEnabled() {
  Graphic::OnEnabled();
  if (_playsWhenEnabled) Play();
}

void ParticleSet::OnDisabled() {
  Stop();
  if (!_placed) _particles.clear();
  Graphic::OnDisabled();
}

void ParticleSet::SetAboveEverything(bool above) {
  UICanvas* canvas = Object()->Get<UICanvas>();
  if (!canvas && !above) return;
  if (!canvas) canvas = Object()->Add<UICanvas>();
  canvas->SetOwnOrder(above);
  canvas->SetOrder(UICanvas::HighestOrder);
}

std::span<Particle> ParticleSet::Edit() {
  if (!_particles.empty()) SetDrawingDirty();
  return _particles;
}

// Only growth resizes before the copy: a span of its own particles is never longer than the array,
// so its memory stays put until it has been read. Copying forward also lets a later part move to
// the front.
void ParticleSet::SetParticles(std::span<const Particle> particles) {
  if (particles.empty()) return Clear();
  const std::size_t count = std::min(particles.size(), static_cast<std::size_t>(std::max(_maximum, 0)));
  // They may be a part of its own.
  if (count > _particles.size()) _particles.resize(count);
  if (particles.data() != _particles.data()) std::copy_n(particles.begin(), count, _particles.begin());
  _particles.resize(count);
  if (!_placed) std::erase_if(_particles, [](const Particle& particle) { return particle.remainingLife <= 0; });
  SetDrawingDirty();
}

// With a maximum of 10 and 8 particles there, a count of 5 adds 2. A full set or a negative count
// adds none.
void ParticleSet::Emit(int count) {
  for (count = std::min(count, _maximum - static_cast<int>(_particles.size())); count > 0; --count) {
    _particles.push_back(NewParticle());
    SetDrawingDirty();
  }
}

Particle ParticleSet::NewParticle() {
  const auto within = [this](Vector2 range) { return LerpUnclamped(range.x, range.y, _random.Value()); };
  const Vector2 heading = Heading(within(_direction));
  const Rectangle area = Rect().Local();
  Particle particle;
  if (_shape == EmitterShape::Circle) {
    // The square root spreads particles evenly over the area instead of crowding the centre: a
    // draw of 0.25 lands halfway to the edge. The same heading sets the velocity, so with positive
    // speeds they fly outward.
    particle.place = area.Center() + heading * area.Size() * (std::sqrt(_random.Value()) / 2);
  } else if (_shape == EmitterShape::Box) {
    particle.place = {within({area.x, area.Right()}), within({area.y, area.Bottom()})};
  }
  particle.velocity = heading * within(_speed);
  particle.rotation = within(_startRotation);
  particle.spin = within(_spin);
  particle.size = within(_particleSize);
  if (!_startColors.empty()) particle.color = _startColors[_random.Range(0, static_cast<int>(_startColors.size()))];
  particle.startLife = particle.remainingLife = within(_life);
  return particle;
}

void ParticleSet::Play() {
  if (_playing) return;
  // With no rate this stays false, so each further Play gives another burst; while the rate runs,
  // Play does nothing.
  _playing = _rate > 0;
  _played = _owed = 0;
  Emit(_burst);
}

void ParticleSet::Stop() { _playing = false; }

void ParticleSet::Clear() {
  if (!_particles.empty()) SetDrawingDirty();
  _particles.clear();
}

void ParticleSet::OnUpdate() {
  if (_placed) return;
  const auto seconds = static_cast<float>(std::min(Game::Current().Clock().UnscaledDelta(), LongestStep));
  // Moving comes first, so particles emitted in this update start at their full life and unmoved.
  Move(seconds);
  if (_playing) EmitSteadily(seconds);
}

void ParticleSet::Move(float seconds) {
  // Exponential, so the loss over a second does not depend on how many steps it is cut into.
  const float kept = std::exp(-_drag * seconds);
  for (Particle& particle : Edit()) {
    particle.velocity = (particle.velocity + Vector3(_gravity) * seconds) * kept;
    particle.place += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
    particle.remainingLife -= seconds;
  }
  std::erase_if(_particles, [](const Particle& particle) { return particle.remainingLife <= 0; });
}

void ParticleSet::EmitSteadily(float seconds) {
  // The last step is cut to what is left: with a duration of 1 and 0.9 played, a step of 0.25
  // emits for 0.1.
  if (_duration > 0 && _played + seconds >= _duration) {
    seconds = _duration - _played;
    _playing = false;
  }
  _played += seconds;
  _owed += _rate * seconds;
  // At 20 a second and steps of 0.016, each step owes 0.32; the fourth reaches 1.28, emits one and
  // keeps 0.28. The small addition stops rounding from holding back a particle that is due.
  const float whole = std::floor(_owed + 1e-3f);
  _owed -= whole;
  Emit(static_cast<int>(whole));
}

Color ParticleSet::ColorAt(float age) const {
  if (_colorOverLife.empty()) return Color::White();
  const std::size_t last = _colorOverLife.size() - 1;
  const float place = age * static_cast<float>(last);
  // Of three colours, age 0.75 gives place 1.5, halfway between the second and third. At age 1 the
  // min below keeps the index inside the list.
  const auto before = static_cast<std::size_t>(place);
  return Lerp(_colorOverLife[before], _colorOverLife[std::min(before + 1, last)], place - static_cast<float>(before));
}

Rectangle ParticleSet::FrameOf(const Particle& particle) const {
  const float progress = Repeat(AgeOf(particle) * _sheetCycles, 1);
  const int frames = _sheetColumns * _sheetRows;
  const int shown = _sheetRow >= 0 ? _sheetColumns : frames;
  // On a sheet of 4 by 2 with row 1 chosen, progress 0.5 gives 2 + 4 = 6: third column, second
  // row.
  const int frame =
      (static_cast<int>(progress * static_cast<float>(shown)) + std::max(_sheetRow, 0) * _sheetColumns) % frames;
  const Vector2 size{1.f / static_cast<float>(_sheetColumns), 1.f / static_cast<float>(_sheetRows)};
  const int row = frame / _sheetColumns;
  return {static_cast<float>(frame % _sheetColumns) * size.x, static_cast<float>(row) * size.y, size.x, size.y};
}

bool ParticleSet::Project(const Particle& particle, float width, Canvas::Stamp& stamp) const {
  const Vector2 up = particle.rotation == 0 ? Vector2{0, 1} : Heading(particle.rotation);
  stamp.center = {particle.place.x, -particle.place.y};
  // Half the width, with y downward: at 90 degrees clockwise the picture's right side points down
  // the screen.
  stamp.right = Vector2{up.y, up.x} * (width / 2);
  stamp.down = {-stamp.right.y, stamp.right.x};
  return true;
}

void ParticleSet::Draw(Canvas& canvas, Vector2 size) const {
  const bool isSheet = _sheetColumns > 0 && _sheetRows > 0 && _sheetColumns * _sheetRows > 1;
  Vector2 shape = _texture ? _texture->Size() : _sprite ? _sprite->Size() : Vector2{1, 1};
  if (isSheet) shape = shape / Vector2{static_cast<float>(_sheetColumns), static_cast<float>(_sheetRows)};
  if (_particles.empty() || shape.x <= 0) return;

  const Vector2 pivot = size * Vector2{Rect().Pivot().x, 1 - Rect().Pivot().y};
  const Color tint = Tint().topLeft;
  _stamps.clear();
  for (const Particle& particle : _particles) {
    Canvas::Stamp stamp;
    stamp.color = particle.color * tint;
    float width = particle.size;
    if (!_placed) {
      if (particle.remainingLife <= 0) continue;
      const float age = Clamp01(AgeOf(particle));
      stamp.color = stamp.color * ColorAt(age);
      width *= _sizeOverLife.At(age);
    }
    if (!Project(particle, width, stamp)) continue;
    stamp.center += pivot;
    // Size is the width, so the height follows the picture: one of 64 by 32 gets half the length
    // downward.
    stamp.down *= shape.y / shape.x;
    if (isSheet) stamp.texels = FrameOf(particle);
    _stamps.push_back(stamp);
  }
  canvas.DrawStamps(_stamps, _sprite.Get(), _texture.Get());
}

}  // namespace Engine
