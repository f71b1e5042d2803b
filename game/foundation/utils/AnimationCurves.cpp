/*
 * Builds the inverse of a curve by swapping time and value, at its keys or at samples, and joins
 * the new keys with straight lines.
 */
#include "game/foundation/utils/AnimationCurves.h"

#include <algorithm>
#include <stdexcept>
#include <vector>

Engine::Curve AnimationCurves::GetReverse(const Engine::Curve& animationCurve, int nPoints) {
  using Key = Engine::Curve::Key;
  std::vector<Key> keys;
  if (nPoints == 0) {
    for (const Key& key : animationCurve.Keys()) keys.push_back({key.value, key.time});
  } else if (!animationCurve.Keys().empty()) {
    const float start = animationCurve.Keys().front().time;
    const float duration = animationCurve.Duration() - start;
    for (int i = 0; i < nPoints; ++i) {
      const float time = start + duration * static_cast<float>(i) / static_cast<float>(nPoints);
      keys.push_back({animationCurve.At(time), time});
    }
  }
  // A falling curve yields its values from high to low, but keys must run forward in time.
  std::sort(keys.begin(), keys.end(), [](const Key& a, const Key& b) { return a.time < b.time; });
  for (std::size_t i = 1; i < keys.size(); ++i) {
    Key& before = keys[i - 1];
    // After sorting, equal times are neighbours; they would divide by zero below.
    if (keys[i].time == before.time) throw std::invalid_argument("A curve with a value twice has no reverse");
    // The slope between both keys: from (0, 0) to (2, 1) it is 0.5.
    before.out = keys[i].in = (keys[i].value - before.value) / (keys[i].time - before.time);
  }
  return Engine::Curve(std::move(keys));
}
