#pragma once

#include <string>
#include <string_view>

#include "engine/base/Date.h"
#include "engine/base/Geometry.h"
#include "engine/reflect/Type.h"

// How the values of engine/base are written in layouts, data assets and JSON. Included by Type.h, so that a field of
// such a type means the same everywhere.
namespace Engine {

// "880 96"
template <>
struct TextForm<Vector2> {
  static bool Read(std::string_view text, Vector2& value);
  static std::string Write(const Vector2& value);
};

// "0 0 -90"
template <>
struct TextForm<Vector3> {
  static bool Read(std::string_view text, Vector3& value);
  static std::string Write(const Vector3& value);
};

// Corner and size: "0 0 880 96"
template <>
struct TextForm<Rectangle> {
  static bool Read(std::string_view text, Rectangle& value);
  static std::string Write(const Rectangle& value);
};

// "2024-03-07T14:05:09.1230000Z"
template <>
struct TextForm<DateTime> {
  static bool Read(std::string_view text, DateTime& value);
  static std::string Write(const DateTime& value) { return value.ToRoundTrip(); }
};

// A name of the look ("action", "ground 60%") or digits ("#FEC00D"). Defined in engine/draw, which knows the names.
template <>
struct TextForm<Color> {
  static bool Read(std::string_view text, Color& value);
  static std::string Write(const Color& value) { return "#" + value.ToHexWithAlpha(); }
};

}  // namespace Engine
