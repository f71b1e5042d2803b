/*
 * Small number helpers: a comparison with a tolerance, two clamps and a linear mapping between
 * ranges.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace CVTools {

inline bool CloseEnoughForMe(double value1, double value2, double acceptableDifference) {
  return std::abs(value1 - value2) <= acceptableDifference;
}
inline std::int64_t LongClamp(std::int64_t value, std::int64_t min, std::int64_t max) {
  return value < min ? min : std::min(value, max);
}
// The upper limit is exclusive: with a max of 5, 7 becomes 4. A max of 0 gives -1 for values from
// 0 up.
inline int ClampIndex(int value, int max) { return value < 0 ? 0 : std::min(value, max - 1); }
// Not limited to the new range.
inline float RemapNumber(float value, float from1, float to1, float from2, float to2) {
  return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
}

}  // namespace CVTools
