/*
 * Supplies small value types for points, rectangles and colors, with the arithmetic to blend and
 * combine them. The limited blends clamp their factor and hand over to the unclamped ones, and
 * those of vectors are built on the vector operators. Rectangles use the corner-wise minimum and
 * maximum of Vector2 for their set operations. Nothing here keeps state: operations return new
 * values, apart from the compound assignments, which change their left side.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

constexpr float Pi = 3.14159265358979323846f;
constexpr float DegreesToRadians = Pi / 180;
constexpr float RadiansToDegrees = 180 / Pi;

// NaN fails both comparisons and comes back as NaN.
constexpr float Clamp01(float value) { return value < 0 ? 0 : value > 1 ? 1 : value; }
constexpr double Clamp01(double value) { return value < 0 ? 0 : value > 1 ? 1 : value; }

// `t` is limited to 0..1. LerpUnclamped goes on beyond both ends.
constexpr float LerpUnclamped(float from, float to, float t) { return from + (to - from) * t; }
constexpr float Lerp(float from, float to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

// Where `value` lies between `from` and `to`, limited to 0..1; 0 when the two are equal.
constexpr float InverseLerp(float from, float to, float value) {
  // Equal ends would divide by zero. The range may also fall: from 10 to 0, the value 2.5 gives
  // -7.5 / -10 = 0.75.
  return from == to ? 0 : Clamp01((value - from) / (to - from));
}

// `value` wrapped into 0..length, for negative values too.
inline float Repeat(float value, float length) {
  // Repeat(-1, 3) is -1 - (-1 * 3) = 2. `length` must be positive, as clamp needs ordered bounds.
  // The clamp catches rounding errors, yet a tiny negative value can still round up to `length`
  // itself.
  return std::clamp(value - std::floor(value / length) * length, 0.f, length);
}

struct Vector2 {
  float x = 0;
  float y = 0;

  // Compares exactly, without a tolerance, so results of different calculations may differ in the
  // last bit.
  bool operator==(const Vector2&) const = default;
  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2& operator+=(Vector2 b) { return *this = {x + b.x, y + b.y}; }
  constexpr Vector2& operator-=(Vector2 b) { return *this = {x - b.x, y - b.y}; }
  constexpr Vector2& operator*=(float f) { return *this = {x * f, y * f}; }
  constexpr Vector2& operator/=(float f) { return *this = {x / f, y / f}; }

  float Length() const { return std::sqrt(x * x + y * y); }
  // Enough for comparing lengths, and it spares the square root.
  constexpr float SquaredLength() const { return x * x + y * y; }
  // Length 1; a vector too short to have a direction gives zero.
  Vector2 Normalized() const {
    const float length = Length();
    return length > 1e-5f ? Vector2{x / length, y / length} : Vector2{};
  }
};

constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
// Multiplies x by x and y by y, as for scaling each axis on its own; Dot gives the single number.
constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
constexpr Vector2 operator/(Vector2 a, Vector2 b) { return {a.x / b.x, a.y / b.y}; }
constexpr Vector2 operator*(Vector2 a, float f) { return {a.x * f, a.y * f}; }
constexpr Vector2 operator*(float f, Vector2 a) { return a * f; }
constexpr Vector2 operator/(Vector2 a, float f) { return {a.x / f, a.y / f}; }

constexpr float Dot(Vector2 a, Vector2 b) { return a.x * b.x + a.y * b.y; }
inline float Distance(Vector2 a, Vector2 b) { return (a - b).Length(); }
constexpr Vector2 LerpUnclamped(Vector2 from, Vector2 to, float t) { return from + (to - from) * t; }
constexpr Vector2 Lerp(Vector2 from, Vector2 to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }
// Works on each axis separately, so the result may be neither of the two: {1, 5} and {3, 2} give
// {1, 2}.
constexpr Vector2 Min(Vector2 a, Vector2 b) { return {std::min(a.x, b.x), std::min(a.y, b.y)}; }
constexpr Vector2 Max(Vector2 a, Vector2 b) { return {std::max(a.x, b.x), std::max(a.y, b.y)}; }

struct Vector3 {
  float x = 0;
  float y = 0;
  float z = 0;

  constexpr Vector3() = default;
  constexpr Vector3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
  // Not explicit, so a Vector2 can be passed wherever a Vector3 is expected, with z at 0.
  constexpr Vector3(Vector2 v, float z = 0) : x(v.x), y(v.y), z(z) {}  // a place on a plane is a place in space

  bool operator==(const Vector3&) const = default;
  constexpr Vector2 XY() const { return {x, y}; }
  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3& operator+=(Vector3 b) { return *this = {x + b.x, y + b.y, z + b.z}; }
  constexpr Vector3& operator-=(Vector3 b) { return *this = {x - b.x, y - b.y, z - b.z}; }
  constexpr Vector3& operator*=(float f) { return *this = {x * f, y * f, z * f}; }

  float Length() const { return std::sqrt(x * x + y * y + z * z); }
  constexpr float SquaredLength() const { return x * x + y * y + z * z; }
  // Has the same threshold as in Vector2: up to a length of 1e-5 the result is zero, which avoids
  // dividing by almost nothing.
  Vector3 Normalized() const {
    const float length = Length();
    return length > 1e-5f ? Vector3{x / length, y / length, z / length} : Vector3{};
  }
};

constexpr Vector3 operator+(const Vector3& a, const Vector3& b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
constexpr Vector3 operator-(const Vector3& a, const Vector3& b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
constexpr Vector3 operator*(const Vector3& a, float f) { return {a.x * f, a.y * f, a.z * f}; }
constexpr Vector3 operator*(float f, const Vector3& a) { return a * f; }
constexpr Vector3 operator/(const Vector3& a, float f) { return {a.x / f, a.y / f, a.z / f}; }

constexpr float Dot(const Vector3& a, const Vector3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }
// At right angles to both. The order matters: {1, 0, 0} with {0, 1, 0} gives {0, 0, 1}, and
// swapping them turns the sign.
constexpr Vector3 Cross(const Vector3& a, const Vector3& b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(const Vector3& a, const Vector3& b) { return (a - b).Length(); }
constexpr Vector3 LerpUnclamped(const Vector3& from, const Vector3& to, float t) { return from + (to - from) * t; }
constexpr Vector3 Lerp(const Vector3& from, const Vector3& to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

// The smallest corner and the size. Which way y grows is up to whoever uses it.
struct Rectangle {
  float x = 0;
  float y = 0;
  float width = 0;
  float height = 0;

  // The corners aren't sorted: a `max` below `min` gives a negative size, which counts as empty.
  static constexpr Rectangle Between(Vector2 min, Vector2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }

  bool operator==(const Rectangle&) const = default;
  constexpr float Right() const { return x + width; }
  // The edge with the larger y, even for a user whose y grows upward.
  constexpr float Bottom() const { return y + height; }
  constexpr Vector2 Min() const { return {x, y}; }
  constexpr Vector2 Max() const { return {x + width, y + height}; }
  constexpr Vector2 Size() const { return {width, height}; }
  constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  // Written as a negation so that a size of NaN counts as empty too.
  constexpr bool Empty() const { return !(width > 0 && height > 0); }

  // The far edges don't belong to it.
  constexpr bool Contains(Vector2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
  // Merely touching edges don't overlap.
  constexpr bool Overlaps(const Rectangle& b) const {
    return b.x < x + width && x < b.x + b.width && b.y < y + height && y < b.y + b.height;
  }
  // Empty, and of size zero, when the two have nothing in common.
  constexpr Rectangle Intersection(const Rectangle& b) const {
    // The qualified names are needed because the members Min and Max hide the free functions here.
    const Vector2 min = Engine::Max(Min(), b.Min());
    const Vector2 max = Engine::Min(Max(), b.Max());
    // Each axis is limited by itself: {0, 0, 2, 2} and {5, 0, 1, 1} give {5, 0, 0, 1}, with no
    // width but a height. Use Empty to ask whether anything is shared.
    return {min.x, min.y, std::max(0.f, max.x - min.x), std::max(0.f, max.y - min.y)};
  }
  // Empty rectangles count with their corners: {5, 5, 1, 1} joined with {} gives {0, 0, 6, 6}. To
  // collect bounds, begin with the first real rectangle.
  constexpr Rectangle Union(const Rectangle& b) const {
    return Between(Engine::Min(Min(), b.Min()), Engine::Max(Max(), b.Max()));
  }
  constexpr Rectangle Moved(Vector2 by) const { return {x + by.x, y + by.y, width, height}; }
  // Takes `by` off all four sides; a negative value grows the rectangle. Too large a value makes
  // the size negative: {0, 0, 10, 4} with 3 becomes {3, 3, 4, -2}, which is empty.
  constexpr Rectangle Inset(float by) const { return {x + by, y + by, width - 2 * by, height - 2 * by}; }
};

// Channels from 0 to 1, not multiplied by alpha.
struct Color {
  float r = 0;
  float g = 0;
  float b = 0;
  // Opaque unless told otherwise, so Color{} is black and not Clear.
  float a = 1;

  static constexpr Color White() { return {1, 1, 1, 1}; }
  static constexpr Color Black() { return {0, 0, 0, 1}; }
  static constexpr Color Clear() { return {0, 0, 0, 0}; }
  // Values outside 0 to 255 aren't limited here and give channels outside 0 to 1.
  static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
    return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255,
            static_cast<float>(a) / 255};
  }
  // 0xFEC00DFF: red, green, blue, alpha.
  static constexpr Color FromRgba(std::uint32_t rgba) {
    // The shift binds more tightly than the mask, so each channel is moved down first and then cut
    // to 8 bits.
    return FromBytes(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255, rgba & 255);
  }
  // 3, 4, 6 or 8 hexadecimal digits, with or without "#"; nothing when it is none of these.
  static std::optional<Color> FromHex(std::string_view hex);

  bool operator==(const Color&) const = default;
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  // Channels limited to 0..1 and rounded.
  constexpr std::uint32_t ToRgba() const { return Byte(r) << 24 | Byte(g) << 16 | Byte(b) << 8 | Byte(a); }
  std::string ToHex() const;           // RRGGBB, upper case
  std::string ToHexWithAlpha() const;  // RRGGBBAA

 private:
  static constexpr std::uint32_t Byte(float channel) {
    // The cast truncates, so adding 0.5 rounds: 0.5 becomes 127.5 + 0.5 = 128. Clamping first
    // keeps the result within 255, so no channel spills into its neighbor when packed.
    return static_cast<std::uint32_t>(Clamp01(channel) * 255 + 0.5f);
  }
};

// Tints, alpha included; White leaves the other color as it is.
constexpr Color operator*(const Color& a, const Color& b) { return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a}; }
// All four channels move independently, so halfway from White to Clear is a half transparent gray.
// To fade without darkening, blend towards the same color with WithAlpha(0).
constexpr Color LerpUnclamped(const Color& from, const Color& to, float t) {
  return {LerpUnclamped(from.r, to.r, t), LerpUnclamped(from.g, to.g, t), LerpUnclamped(from.b, to.b, t),
          LerpUnclamped(from.a, to.a, t)};
}
constexpr Color Lerp(const Color& from, const Color& to, float t) { return LerpUnclamped(from, to, Clamp01(t)); }

}  // namespace Engine
