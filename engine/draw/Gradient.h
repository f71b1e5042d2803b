#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/Look.h"

namespace Engine {

// A colour from 0 to 1, as data: even between its keys, constant before the first and after the last.
// In layouts and data assets "place colour, place colour, ...": "0 sky, 0.5 #FF9A5A, 1 ground 60%".
class Gradient {
 public:
  struct Key {
    float place = 0;
    Color color;
    bool operator==(const Key&) const = default;
  };

  Gradient() = default;             // white
  Gradient(std::vector<Key> keys);  // in any order

  Color At(float place) const;
  const std::vector<Key>& Keys() const { return _keys; }

  bool operator==(const Gradient&) const = default;

 private:
  std::vector<Key> _keys;
};

template <>
struct TextForm<Gradient> {
  static bool Read(std::string_view text, Gradient& value);
  static std::string Write(const Gradient& value);
};

}  // namespace Engine
