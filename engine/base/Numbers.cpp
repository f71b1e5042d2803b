/*
 * Rounds, converts, parses and writes numbers in a form that doesn't depend on the process locale.
 * Plain parsing trims the text and then demands that from_chars use up all the rest. Styled
 * writing goes through Decimal, a row of digits with the place of the point, so rounding and
 * padding happen on decimal digits. Styled parsing does the reverse: it translates the style's
 * separators and signs into plain notation and leaves the judgement to the plain parser.
 */
#include "engine/base/Numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <limits>

#include "engine/base/Text.h"

namespace Engine {
namespace {

template <double Rounding(double)>
double WithDecimals(double value, int decimals) {
  const double scale = std::pow(10.0, decimals);
  const double scaled = value * scale;
  constexpr double wholeFromHereOn = 4503599627370496.0;  // 2^52
  // From 2^52 on a double has no fraction, so there is nothing to round and scaling could only
  // lose precision. The negated comparison lets NaN and infinity return here too.
  if (!(std::abs(scaled) < wholeFromHereOn)) return value;
  return Rounding(scaled) / scale;
}

// The processors themselves disagree about what doesn't fit.
template <class T>
T TruncatedTo(double value) {
  // Derived from the minimum, a power of two that a double holds exactly; the maximum of 64 bits
  // would be rounded.
  constexpr double end = -static_cast<double>(std::numeric_limits<T>::min());
  // What doesn't fit, NaN included, becomes the minimum: 3e9 as 32 bits gives -2147483648. The
  // check comes first because such a cast is undefined in C++.
  return value > -end - 1 && value < end ? static_cast<T>(value) : std::numeric_limits<T>::min();
}

std::string_view WithoutSpaceAndPlus(std::string_view text) {
  constexpr std::string_view space = " \t\r\n\v\f";
  text.remove_prefix(std::min(text.find_first_not_of(space), text.size()));
  // In blank text find_last_not_of returns npos, and adding 1 wraps it to 0, so the text ends up
  // empty.
  text.remove_suffix(text.size() - (text.find_last_not_of(space) + 1));
  // from_chars doesn't accept a plus. The one in "+-5" stays, so that this is refused and not read
  // as -5.
  if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
  return text;
}

template <class T, class... Format>
std::optional<T> ReadWhole(std::string_view text, Format... format) {
  T value;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value, format...);
  // Refuses empty text, overflow, and leftovers as in "12abc".
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if constexpr (std::is_floating_point_v<T>) {
    // from_chars also reads "inf" and "nan", which don't count as numbers here.
    if (!std::isfinite(value)) return std::nullopt;
  }
  return value;
}

template <class T>
std::optional<T> Parse(std::string_view text) {
  return ReadWhole<T>(WithoutSpaceAndPlus(text));
}

std::string WriteNotFinite(double value, std::string_view minus) {
  if (std::isnan(value)) return "NaN";
  return value > 0 ? "Infinity" : std::string(minus) + "Infinity";
}

template <class T>
std::string WriteShortest(T value) {
  if (!std::isfinite(value)) return WriteNotFinite(value, "-");
  // Catches negative zero as well, which would otherwise come out as "-0".
  if (value == 0) return "0";
  const T size = std::abs(value);
  // Sizes from 1e-5 to below 1e15 are written out; others get an exponent, such as "1E+15".
  const bool plain = size >= T(1e-5) && size < T(1e15);
  char text[64];
  const auto [end, error] =
      std::to_chars(text, text + sizeof text, value, plain ? std::chars_format::fixed : std::chars_format::scientific);
  std::replace(text, end, 'e', 'E');
  return {text, end};
}

template <class T>
std::string WriteWhole(T value) {
  // The longest 64-bit integer takes 20 characters.
  char text[24];
  const auto [end, error] = std::to_chars(text, text + sizeof text, value);
  return {text, end};
}

// A number's first 15 digits, and how many of them stand before the point.
struct Decimal {
  std::string digits;
  // 1234.5 has the digits 12345 and zeros, with 4 here. It is negative when zeros follow the
  // point: 0.05 has the digit 5 and zeros, with -1.
  int whole = 0;
};

Decimal ToDecimal(double size) {
  char text[32] = {};  // the exponent is read up to a zero
  // One digit before the point and 14 after it make 15, few enough to hide binary noise: 0.1 + 0.2
  // becomes exactly 3 and zeros.
  const auto [end, error] = std::to_chars(text, text + sizeof text, size, std::chars_format::scientific, 14);
  const char* exponent = std::find(text, end, 'e');
  Decimal decimal;
  std::copy_if(text, const_cast<char*>(exponent), std::back_inserter(decimal.digits), [](char c) { return c != '.'; });
  decimal.whole = std::atoi(exponent + 1) + 1;
  return decimal;
}

void RoundTo(Decimal& number, int decimals) {
  // How many digits survive. At 0 the first digit still decides: 0.07 to one decimal becomes 0.1.
  // Below 0 the number is too small even for that.
  const int kept = number.whole + decimals;
  if (kept >= static_cast<int>(number.digits.size())) return;
  if (kept < 0) {
    number = {"0", 1};
    return;
  }
  // Halves go away from zero, judged by the decimal digits: 1.005 to two decimals gives 1.01,
  // although its binary value lies slightly lower.
  const bool up = number.digits[kept] >= '5';
  number.digits.resize(kept);
  if (!up) return;
  int place = kept - 1;
  while (place >= 0 && number.digits[place] == '9') number.digits[place--] = '0';
  if (place >= 0) {
    ++number.digits[place];
  } else {
    // The carry ran past the first digit: 9.96 to one decimal goes from "99" to "00" to "100", and
    // the point moves one place, giving 10.0.
    number.digits.insert(0, "1");
    ++number.whole;
  }
}

std::string Grouped(const std::string& digits, const std::string& separator) {
  std::string text;
  for (std::size_t i = 0; i < digits.size(); ++i) {
    // Counts from the right, so 1234567 is split before the 2 and the 5.
    if (i > 0 && (digits.size() - i) % 3 == 0) text += separator;
    text += digits[i];
  }
  return text;
}

}  // namespace

// nearbyint follows the current floating-point rounding mode, to even by default: 1.25 to one
// decimal gives 1.2, where the next function gives 1.3.
double RoundHalfToEven(double value, int decimals) { return WithDecimals<std::nearbyint>(value, decimals); }
double RoundHalfAwayFromZero(double value, int decimals) { return WithDecimals<std::round>(value, decimals); }
double Truncate(double value, int decimals) { return WithDecimals<std::trunc>(value, decimals); }

std::int32_t ToInt32(double value) { return TruncatedTo<std::int32_t>(value); }
std::int64_t ToInt64(double value) { return TruncatedTo<std::int64_t>(value); }

std::optional<std::int32_t> ParseInt32(std::string_view text) { return Parse<std::int32_t>(text); }
std::optional<std::int64_t> ParseInt64(std::string_view text) { return Parse<std::int64_t>(text); }
std::optional<std::uint64_t> ParseUInt64(std::string_view text) { return Parse<std::uint64_t>(text); }
// Skips the trimming, so blanks, a plus and a "0x" prefix are refused.
std::optional<std::uint64_t> ParseHex(std::string_view digits) { return ReadWhole<std::uint64_t>(digits, 16); }
std::optional<double> ParseDouble(std::string_view text) { return Parse<double>(text); }
std::optional<float> ParseFloat(std::string_view text) { return Parse<float>(text); }

std::string WriteNumber(double value) { return WriteShortest(value); }
std::string WriteNumber(float value) { return WriteShortest(value); }
std::string WriteInteger(std::int64_t value) { return WriteWhole(value); }
std::string WriteInteger(std::uint64_t value) { return WriteWhole(value); }

std::string WriteNumber(double value, NumberDigits digits, const NumberStyle& style) {
  if (!std::isfinite(value)) return WriteNotFinite(value, style.minusSign);
  Decimal number = ToDecimal(std::abs(value));
  RoundTo(number, digits.maxDecimals);

  std::string whole = number.whole > 0 ? number.digits.substr(0, number.whole) : "";
  // Large numbers have more places before the point than the 15 digits kept; zeros fill the rest.
  whole.resize(std::max(number.whole, 0), '0');
  whole.insert(0, std::max<int>(digits.minIntegerDigits - static_cast<int>(whole.size()), 0), '0');

  // The zeros between the point and the first digit, one for 0.05.
  std::string decimals(std::max(-number.whole, 0), '0');
  if (number.whole < static_cast<int>(number.digits.size()))
    decimals += number.digits.substr(std::max(number.whole, 0));
  // Padded to the maximum first, then stripped of trailing zeros down to the minimum: 2.5 with one
  // to three decimals goes from "500" to "5".
  decimals.resize(digits.maxDecimals, '0');
  while (static_cast<int>(decimals.size()) > digits.minDecimals && decimals.back() == '0') decimals.pop_back();

  std::string text;
  // Judged after rounding, so -0.001 to two decimals loses its minus.
  const bool isZero = number.digits.find_first_not_of('0') == std::string::npos;
  if (value < 0 && !isZero) text = style.minusSign;
  text += style.groupSeparator.empty() ? whole : Grouped(whole, style.groupSeparator);
  if (!decimals.empty()) text += style.decimalSeparator + decimals;
  return text;
}

std::optional<double> ParseDouble(std::string_view text, const NumberStyle& style) {
  std::string plain;
  std::string rest = Trim(text);
  const bool groupedBySpace = !style.groupSeparator.empty() && IsBlank(style.groupSeparator);
  // Whoever types a number has one kind of space.
  if (groupedBySpace) rest = Join(SplitWords(rest), "");
  while (!rest.empty()) {
    std::size_t length = 1;
    // The style's own signs are tried before the bare point below. With a comma for decimals and a
    // point for groups, "1.234,5" becomes "1234.5"; where the point has no role in the style,
    // "1.5" is refused.
    if (StartsWith(rest, style.decimalSeparator)) {
      plain += '.';
      length = style.decimalSeparator.size();
    } else if (!style.groupSeparator.empty() && StartsWith(rest, style.groupSeparator)) {
      // Groups belong before the decimal separator only.
      if (Contains(plain, ".")) return std::nullopt;
      length = style.groupSeparator.size();
    } else if (StartsWith(rest, style.minusSign)) {
      plain += '-';
      length = style.minusSign.size();
    } else if (rest[0] == '.') {
      return std::nullopt;
    } else {
      plain += rest[0];
    }
    rest.erase(0, length);
  }
  // Misplaced signs, a second point and stray letters were copied as they came, and are refused
  // here.
  return ParseDouble(plain);
}

}  // namespace Engine
