#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/reflect/Type.h"

namespace Engine {

// A value over time, as data: smooth through its keys, constant before the first and after the last.
// In layouts and data assets "time value, time value, ..." with flat tangents, or "time value in out, ..." with slopes.
class Curve {
 public:
  struct Key {
    float time = 0;
    float value = 0;
    float in = 0;  // the slope on its left, and on its right
    float out = 0;
    bool operator==(const Key&) const = default;
  };

  Curve() : Curve({{0, 0}, {1, 1}}) {}  // from 0 to 1 in one second, slow at both ends
  Curve(std::vector<Key> keys);         // in any order
  static Curve Line(float from = 0, float to = 1, float duration = 1);
  static Curve Constant(float value);

  // 0 for a curve without keys.
  float At(float time) const;
  float Duration() const { return _keys.empty() ? 0 : _keys.back().time; }  // the time of the last key
  const std::vector<Key>& Keys() const { return _keys; }

  bool operator==(const Curve&) const = default;

 private:
  std::vector<Key> _keys;
};

template <>
struct TextForm<Curve> {
  static bool Read(std::string_view text, Curve& value);
  static std::string Write(const Curve& value);
};

}  // namespace Engine
