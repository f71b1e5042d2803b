#pragma once

#include <span>
#include <vector>

#include "engine/base/Random.h"
#include "engine/motion/Curve.h"
#include "engine/ui/Graphic.h"

namespace Engine {

// In the units of its set's rectangle, from the pivot, y upwards; or in whatever a camera projects.
struct Particle {
  Vector3 place;
  Vector3 velocity;
  float rotation = 0;  // degrees clockwise
  Vector2 tilt;        // degrees around x and y: only a camera looks at it
  float spin = 0;      // degrees a second
  float size = 1;      // its width
  Color color = Color::White();
  float startLife = 1;      // seconds
  float remainingLife = 1;  // may be more than that; at 0 it is gone
};

enum class EmitterShape : std::uint8_t { Point, Circle, Box };
ENUM_NAMES(EmitterShape, Point, Circle, Box)  // circle and box fill the set's rectangle

// Many copies of one picture: one array, one batch of triangles. They may leave the set's rectangle, but are only drawn
// while that is in sight. Time is unscaled. Each particle draws its own value from a range, written "least most".
//
//   <object size="600 40"><ParticleSet sprite="icon/star" shape="Box" rate="20" playsWhenEnabled="true"
//       speed="50 120" particleSize="16 32" life="1 2" colorOverLife="white 0%, white, white 0%"/></object>
class ParticleSet : public Graphic {
 public:
  ParticleSet();

  // The texture wins. With neither, particles are plain squares.
  Engine::Sprite* Sprite() const { return _sprite.Get(); }
  void SetSprite(Engine::Sprite* sprite) { ChangeLook(_sprite, Ref<Engine::Sprite>(sprite)); }
  const Ptr<Engine::Texture>& Texture() const { return _texture; }
  void SetTexture(Ptr<Engine::Texture> texture) { ChangeLook(_texture, texture); }

  // Placed particles are markers: nothing moves, fades or dies by itself.
  void SetPlaced(bool placed) { _placed = placed; }
  // Over all canvases, out of all clips.
  void SetAboveEverything(bool above);

  std::span<const Particle> Particles() const { return _particles; }
  std::span<Particle> Edit();  // in place; whom it gives no more life goes with the next update
  void SetParticles(std::span<const Particle> particles);  // up to the maximum
  int Maximum() const { return _maximum; }
  void SetMaximum(int maximum) { _maximum = maximum; }

  void SetParticleSize(float size) { _particleSize = {size, size}; }  // of those to come
  void Emit(int count);
  void Play();  // the burst at once, then the steady rate for the duration
  void Stop();  // those that are there live on
  void Clear();
  bool IsPlaying() const { return _playing; }
  bool IsAlive() const { return _playing || !_particles.empty(); }

  FIELDS_DECLARED(ParticleSet)
  OPERATIONS(ParticleSet, Emit, Play, Stop, Clear)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void Draw(Canvas& canvas, Vector2 size) const override;

  // Where a particle of that width is seen: the stamp's centre and axes, from the pivot, y downward. False hides it.
  // A camera overrides it, and calls SetDrawingDirty when it moves.
  virtual bool Project(const Particle& particle, float width, Canvas::Stamp& stamp) const;

 private:
  void OnUpdate() override;
  void Move(float seconds);
  void EmitSteadily(float seconds);
  Particle NewParticle();
  Color ColorAt(float age) const;
  Rectangle FrameOf(const Particle& particle) const;

  Ref<Engine::Sprite> _sprite;
  Ptr<Engine::Texture> _texture;
  bool _placed = false;
  int _maximum = 10000;

  bool _playsWhenEnabled = false;
  int _burst = 0;
  float _rate = 0;      // a second
  float _duration = 0;  // of the steady rate; 0 is until it is stopped
  EmitterShape _shape = EmitterShape::Point;
  Vector2 _direction{0, 360};  // degrees clockwise from the top
  Vector2 _speed;
  Vector2 _particleSize{32, 32};
  Vector2 _life{1, 1};
  Vector2 _startRotation;
  Vector2 _spin;
  std::vector<Color> _startColors;  // one of them each

  Vector2 _gravity;
  float _drag = 0;                    // how fast speed is lost: 1 leaves about a third after a second
  std::vector<Color> _colorOverLife;  // evenly spread, over its own
  Curve _sizeOverLife = Curve::Constant(1);

  // A picture that is a sheet of frames, row by row from the top.
  int _sheetColumns = 1;
  int _sheetRows = 1;
  int _sheetRow = -1;  // only this one; -1 for all
  float _sheetCycles = 1;

  std::vector<Particle> _particles;
  mutable std::vector<Canvas::Stamp> _stamps;
  Random _random;
  bool _playing = false;
  float _played = 0;
  float _owed = 0;  // the part of a particle that the rate has left over
};

}  // namespace Engine
