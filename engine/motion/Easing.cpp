/*
 * Works out every ease from one slow-starting function for each shape. Out is that function turned
 * around, and InOut joins both at half size.
 */
#include "engine/motion/Easing.h"

#include <cmath>

#include "engine/base/Geometry.h"

namespace Engine {
namespace {

// Must keep the order in which Ease lists its groups of three, as Eased gets here by arithmetic.
enum class Shape { Linear, Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce };

// Four arcs of one parabola that meet at 1. Their low points, 0.75, 0.9375 and 0.984375, each
// leave a quarter of the gap before.
float OutBounce(float t) {
  constexpr float steepness = 7.5625f;
  constexpr float length = 2.75f;
  if (t < 1 / length) return steepness * t * t;
  if (t < 2 / length) return steepness * (t - 1.5f / length) * (t - 1.5f / length) + 0.75f;
  if (t < 2.5f / length) return steepness * (t - 2.25f / length) * (t - 2.25f / length) + 0.9375f;
  return steepness * (t - 2.625f / length) * (t - 2.625f / length) + 0.984375f;
}

// The other two ways of each shape are made of this one.
float In(Shape shape, float t) {
  constexpr float overshoot = 1.70158f;
  switch (shape) {
    case Shape::Linear: return t;
    case Shape::Sine: return 1 - std::cos(t * Pi / 2);
    case Shape::Quad: return t * t;
    case Shape::Cubic: return t * t * t;
    case Shape::Quart: return t * t * t * t;
    case Shape::Quint: return t * t * t * t * t;
    case Shape::Expo: return std::pow(2.f, 10 * (t - 1));
    case Shape::Circ: return 1 - std::sqrt(1 - t * t);
    case Shape::Back: return t * t * ((overshoot + 1) * t - overshoot);
    case Shape::Elastic: return -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    case Shape::Bounce: return 1 - OutBounce(1 - t);
  }
  return t;
}

}  // namespace

float Eased(Ease ease, float t) {
  // Not every shape ends exactly there by itself: Expo would start at 2 to the power of -10.
  if (t <= 0) return 0;
  if (t >= 1) return 1;
  if (ease == Ease::Linear) return t;
  // OutCubic is 8, so the index is 7: 7 / 3 + 1 is 3, Cubic, and 7 % 3 is 1, Out.
  const int index = static_cast<int>(ease) - 1;
  const auto shape = static_cast<Shape>(index / 3 + 1);
  switch (index % 3) {
    case 0: return In(shape, t);
    case 1: return 1 - In(shape, 1 - t);
    default: return t < 0.5f ? In(shape, 2 * t) / 2 : 1 - In(shape, 2 - 2 * t) / 2;
  }
}

}  // namespace Engine
