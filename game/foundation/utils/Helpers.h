#pragma once

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/Engine.h"

namespace CVTools {

// Apostrophes as the server writes them.
std::string EscapeCharacters(std::string_view origin);
std::string UnEscapeCharacters(std::string_view origin);
inline std::string HTMLParse(std::string_view source) { return ReplaceAll(source, "<br>", "\n"); }
inline std::string RemoveDiacritics(std::string_view text) { return Engine::RemoveAccents(text); }

// The keys of the texts that hold the searched one, whatever its case and accents.
std::vector<int> FindValuesInDictionary(std::string_view searchvalue, const OrderedMap<int, std::string>& elements);

// Whether one of the two begins or ends with the other.
inline bool CustomStartsWith(std::string_view a, std::string_view b) { return a.starts_with(b) || b.starts_with(a); }
inline bool CustomEndsWith(std::string_view a, std::string_view b) { return a.ends_with(b) || b.ends_with(a); }

// What EnumDescription(value) says where there is such a function beside the enumeration, else the value's name.
template <class E>
std::string GetEnumDescription(E value) {
  if constexpr (requires { EnumDescription(value); }) {
    const std::string_view description = EnumDescription(value);
    if (!description.empty()) return std::string(description);
  }
  for (const Engine::EnumName& entry : EnumNames(value)) {
    if (entry.value == static_cast<std::int64_t>(value)) return std::string(entry.name);
  }
  return WriteNumber(static_cast<std::int64_t>(value));
}

// The name under which the picture is kept: "hub-12.jpg" for .../img/hub/12.jpg. Empty, and reported, when there is
// none.
std::string GetImageNameFromURL(std::string_view url);

inline bool CloseEnoughForMe(double value1, double value2, double acceptableDifference) {
  return std::abs(value1 - value2) <= acceptableDifference;
}
inline std::int64_t LongClamp(std::int64_t value, std::int64_t min, std::int64_t max) {
  return value < min ? min : std::min(value, max);
}
inline int ClampIndex(int value, int max) { return value < 0 ? 0 : std::min(value, max - 1); }
// Not limited to the new range.
inline float RemapNumber(float value, float from1, float to1, float from2, float to2) {
  return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
}

template <class T>
std::vector<T> ConcatenateArray(std::vector<T> array1, const std::vector<T>& array2) {
  array1.insert(array1.end(), array2.begin(), array2.end());
  return array1;
}
template <class T>
void ArrayAddRange(std::vector<T>& array, const std::vector<T>& items) {
  array = ConcatenateArray(std::move(array), items);
}
// The last piece may be shorter.
template <class T>
std::vector<std::vector<T>> Split(const std::vector<T>& array, int lengthToSplit) {
  const std::ptrdiff_t length = std::max(lengthToSplit, 1);
  std::vector<std::vector<T>> pieces;
  for (auto from = array.begin(); from != array.end();) {
    const auto to = from + std::min(length, array.end() - from);
    pieces.emplace_back(from, to);
    from = to;
  }
  return pieces;
}

}  // namespace CVTools
