#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

namespace Engine {

// Rounding to n decimals multiplies, rounds to a whole number and divides. What is too large to have decimals stays.
double RoundHalfToEven(double value, int decimals = 0);        // 2.5 gives 2, 3.5 gives 4
double RoundHalfAwayFromZero(double value, int decimals = 0);  // 2.5 gives 3, -2.5 gives -3
double Truncate(double value, int decimals = 0);               // 2.9 gives 2, -2.9 gives -2

// Truncated. What doesn't fit (infinite, too large, no number) gives the smallest integer, on every processor.
std::int32_t ToInt32(double value);
std::int64_t ToInt64(double value);

// The whole text must be the number; white space around it and a leading sign may stand. Nothing when it is none, or
// too large for the type.
std::optional<std::int32_t> ParseInt32(std::string_view text);
std::optional<std::int64_t> ParseInt64(std::string_view text);
std::optional<std::uint64_t> ParseUInt64(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);  // with a point: the same in every language
std::optional<float> ParseFloat(std::string_view text);
std::optional<std::uint64_t> ParseHex(std::string_view digits);  // nothing but digits

// The shortest text that reads back as the same number: 0.1, 12, -3.5, 1E+20.
std::string WriteNumber(double value);
std::string WriteNumber(float value);
std::string WriteInteger(std::int64_t value);
std::string WriteInteger(std::uint64_t value);
template <std::integral T>
std::string WriteNumber(T value) {
  if constexpr (std::is_signed_v<T>) {
    return WriteInteger(static_cast<std::int64_t>(value));
  } else {
    return WriteInteger(static_cast<std::uint64_t>(value));
  }
}

// How a language writes numbers.
struct NumberStyle {
  std::string decimalSeparator = ".";
  std::string groupSeparator = "";  // between groups of three digits
  std::string minusSign = "-";
};

struct NumberDigits {
  int minDecimals = 0;
  int maxDecimals = 0;
  int minIntegerDigits = 1;
};

// Halves away from zero, as a person would with the number's first 15 digits: 1.005 with two decimals gives 1.01. The
// digits behind those are zeros. What rounds to zero has no sign.
std::string WriteNumber(double value, NumberDigits digits, const NumberStyle& style = {});
inline std::string WriteFixed(double value, int decimals, const NumberStyle& style = {}) {
  return WriteNumber(value, {decimals, decimals}, style);
}
// Reads what such a style wrote: with or without group separators.
std::optional<double> ParseDouble(std::string_view text, const NumberStyle& style);

}  // namespace Engine
