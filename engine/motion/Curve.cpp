/*
 * Finds values between keys by cubic Hermite interpolation, and turns curves into text and back.
 * The constructor sorts the keys by time, and the binary search in At relies on that order.
 */
#include "engine/motion/Curve.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {

Curve::Curve(std::vector<Key> keys) : _keys(std::move(keys)) {
  // Keys at the same time keep their given order and make a jump; at that very time the last of
  // them counts.
  std::stable_sort(_keys.begin(), _keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
}

Curve Curve::Line(float from, float to, float duration) {
  // Without a duration both keys lie at 0, and the curve jumps there.
  const float slope = duration > 0 ? (to - from) / duration : 0;
  return Curve({{0, from, slope, slope}, {duration, to, slope, slope}});
}

Curve Curve::Constant(float value) { return Curve({{0, value}}); }

float Curve::At(float time) const {
  if (_keys.empty()) return 0;
  const auto next =
      std::upper_bound(_keys.begin(), _keys.end(), time, [](float at, const Key& key) { return at < key.time; });
  if (next == _keys.begin()) return _keys.front().value;
  if (next == _keys.end()) return _keys.back().value;
  const Key& from = *(next - 1);
  const Key& to = *next;
  // Above 0, since from.time <= time < to.time. Slopes are per second, so they are multiplied by
  // it to suit t. Between 0 and 1 with flat tangents, a quarter of the way gives 0.15625.
  const float length = to.time - from.time;
  const float t = (time - from.time) / length;
  const float t2 = t * t;
  const float t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.out + (3 * t2 - 2 * t3) * to.value +
         (t3 - t2) * length * to.in;
}

bool TextForm<Curve>::Read(std::string_view text, Curve& value) {
  std::vector<Curve::Key> keys;
  for (const std::string& piece : Split(text, ",")) {
    std::vector<float> numbers;
    for (const std::string& word : SplitWords(piece)) {
      const std::optional<float> number = ParseFloat(word);
      if (!number) return false;
      numbers.push_back(*number);
    }
    if (numbers.size() != 2 && numbers.size() != 4) return false;
    numbers.resize(4);
    keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
  }
  value = Curve(std::move(keys));
  return true;
}

std::string TextForm<Curve>::Write(const Curve& value) {
  std::string text;
  for (const Curve::Key& key : value.Keys()) {
    if (!text.empty()) text += ", ";
    text += Format("{0} {1} {2} {3}", key.time, key.value, key.in, key.out);
  }
  return text;
}

}  // namespace Engine
