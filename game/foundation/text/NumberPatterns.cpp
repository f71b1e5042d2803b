/*
 * Writes a double by a designer's pattern in the player's number style: the pattern becomes digit
 * counts and a choice of separators for the engine's writers.
 */
#include "game/foundation/text/NumberPatterns.h"

#include <algorithm>

#include "game/foundation/Engine.h"
#include "game/foundation/text/Culture.h"

std::string WriteByPattern(double value, std::string_view pattern) {
  Engine::NumberStyle style = Culture::OfPlayer().numbers;
  if (pattern.empty()) return ReplaceAll(WriteNumber(value), ".", style.decimalSeparator);
  // The style is a copy, so dropping the groups here leaves the culture untouched.
  if (!pattern.starts_with('N') && !Contains(pattern, ",")) style.groupSeparator.clear();
  if (pattern.starts_with('N') || pattern.starts_with('F')) {
    return Engine::WriteFixed(value, Engine::ParseInt32(pattern.substr(1)).value_or(2), style);
  }
  const std::string_view whole = pattern.substr(0, pattern.find('.'));
  // "0.0#" has the decimals "0#" and gives {1, 2, 1}. In "#,0" there is no point, and the min
  // keeps substr from starting past the end.
  const std::string_view decimals = pattern.substr(std::min(whole.size() + 1, pattern.size()));
  const auto zeros = [](std::string_view digits) { return static_cast<int>(std::ranges::count(digits, '0')); };
  return WriteNumber(value, {zeros(decimals), static_cast<int>(decimals.size()), std::max(zeros(whole), 1)}, style);
}
