/*
 * Keys are put in order of place when a gradient is made from them, so that looking up a colour
 * can find its two neighbours by binary search.
 */
#include "engine/draw/Gradient.h"

#include <algorithm>

#include "engine/base/Numbers.h"
#include "engine/base/Text.h"

namespace Engine {

Gradient::Gradient(std::vector<Key> keys) : _keys(std::move(keys)) { std::ranges::stable_sort(_keys, {}, &Key::place); }

Color Gradient::At(float place) const {
  if (_keys.empty()) return Color::White();
  // The first key beyond the place. Of two keys at the same place the later one counts from there
  // on, which gives a hard edge; the two keys mixed below never share a place.
  const auto next = std::ranges::upper_bound(_keys, place, {}, &Key::place);
  if (next == _keys.begin()) return _keys.front().color;
  if (next == _keys.end()) return _keys.back().color;
  return Lerp(next[-1].color, next->color, InverseLerp(next[-1].place, next->place, place));
}

bool TextForm<Gradient>::Read(std::string_view text, Gradient& value) {
  std::vector<Gradient::Key> keys;
  for (const std::string& piece : Split(text, ",")) {
    const std::string key(Trim(piece));
    // The first blank ends the place; what follows may hold another one, before the opacity.
    const std::size_t blank = key.find(' ');
    if (blank == std::string::npos) return false;
    const std::optional<float> place = ParseFloat(key.substr(0, blank));
    Color color;
    if (!place || !TextForm<Color>::Read(Trim(key.substr(blank)), color)) return false;
    keys.push_back({*place, color});
  }
  value = Gradient(std::move(keys));
  return true;
}

std::string TextForm<Gradient>::Write(const Gradient& value) {
  std::vector<std::string> keys;
  for (const auto& [place, color] : value.Keys()) keys.push_back(Format("{0} #{1}", place, color.ToHexWithAlpha()));
  return Join(keys, ", ");
}

}  // namespace Engine
