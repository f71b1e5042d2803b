/*
 * Turns amounts into text in the player's language and reads them back. The public functions
 * choose what stands before and after the digits, WriteAmount decides whether the number is
 * shortened, written whole or cut, and WriteWhole lays out the grouped digits. They share the
 * number style kept in LocalizationValues, so that ClearLocalizationValues has to run after a
 * change of language, before the next amount is written.
 */
#include "game/foundation/text/Numbers.h"

#include <charconv>
#include <cmath>

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/LocalizationValues.h"
#include "game/foundation/text/Texts.h"

namespace {

constexpr int Decimals = 2;
constexpr double Million = 1e6;
constexpr double Billion = 1e9;
// Beyond this a double's last digits are written as zeros.
constexpr double LargestExactNumber = 1e15;

// Keeps a pointer and no copy, so the culture is looked up only when the kept values have been
// cleared.
const Engine::NumberStyle& PlayerNumbers() {
  auto& values = Single<LocalizationValues>();
  if (!values.numbers) values.numbers = &Culture::OfPlayer().numbers;
  return *values.numbers;
}

// Straight into the text that is returned: lists write thousands of amounts.
std::string WriteWhole(std::int64_t number, const Engine::NumberStyle& style, std::string_view before,
                       std::string_view after) {
  // Room enough for the 20 digits of the largest 64-bit number.
  char digits[24];
  // Cast before it is negated: the smallest int64 has no positive counterpart, and negating it as
  // a signed number would overflow.
  const std::uint64_t size = number < 0 ? 0 - static_cast<std::uint64_t>(number) : static_cast<std::uint64_t>(number);
  const char* const end = std::to_chars(digits, digits + sizeof digits, size).ptr;
  const std::string_view sign = number < 0 ? std::string_view(style.minusSign) : "";
  const std::string_view separator = style.groupSeparator;
  const auto count = static_cast<std::size_t>(end - digits);

  // Must match exactly what is put below, since `put` checks no bounds. 1234567 has 7 digits and
  // so (7 - 1) / 3 = 2 separators.
  std::string text(before.size() + sign.size() + count + (count - 1) / 3 * separator.size() + after.size(), '\0');
  char* to = text.data();
  const auto put = [&](std::string_view part) {
    for (const char c : part) *to++ = c;
  };
  put(before);
  put(sign);
  for (const char* from = digits; from != end; ++from) {
    // Counted from the end: in 1234567 a separator goes before the 2, with 6 digits left, and
    // before the 5, with 3 left.
    if (from != digits && (end - from) % 3 == 0) put(separator);
    *to++ = *from;
  }
  put(after);
  return text;
}

std::string WriteAmount(double number, CVTools::AmountOptions options, std::string_view before,
                        std::string_view after) {
  const Engine::NumberStyle& style = PlayerNumbers();
  const auto shortened = [&](double value, std::string_view unitKey) {
    return Engine::WriteFixed(value, Decimals, style) + " " + Translation(unitKey);
  };
  std::string text;
  // A billion itself stays whole, minus a billion doesn't.
  if (options.minifyMds && (number > Billion || number < -(Billion - 1))) {
    text = shortened(number / Billion, "Number/ValueNameMilliard");
  } else if (options.minifyMls && std::abs(number) > Million - 1) {
    // 1500000 becomes 1.50 and the unit's word; 999999 is not above the limit and stays whole.
    text = shortened(number / Million, "Number/ValueNameMillion");
  } else if (number == std::trunc(number) && std::abs(number) < LargestExactNumber) {
    // Below the limit the cast to an integer loses nothing, and the text is built in one
    // allocation.
    return WriteWhole(static_cast<std::int64_t>(number), style, before, after);
  } else {
    text = Engine::WriteFixed(number, Decimals, style);
    // Cuts the separator and both decimals off again, so 1234.56 shows 1,234 in English. Infinity
    // and NaN are left as they were written.
    if (std::isfinite(number)) text.resize(text.size() - style.decimalSeparator.size() - Decimals);
  }
  return text.insert(0, before).append(after);
}

}  // namespace

std::string WriteGrouped(std::int64_t number, const Engine::NumberStyle& style) {
  return WriteWhole(number, style, "", "");
}

namespace CVTools {

std::string FormatNumberWithSeparator(double number, NumberOptions options) {
  const AmountOptions minify{.minifyMds = options.minifyMds, .minifyMls = options.minifyMls};
  if (!options.addValueColor) return WriteAmount(number, minify, "", "");
  // The tags go around the whole amount, with its sign and unit inside them.
  return WriteAmount(number, minify, number > 0 ? "[66ff00]" : "[fe070f]", "[-]");
}

std::string AddCurrencyAndFormat(double number, std::string_view currency, AmountOptions options) {
  const std::string_view language = Single<Texts>().Language();
  if (language == "English") return WriteAmount(number, options, currency, "");
  if (language != "French") return WriteAmount(number, options, "", currency);
  // A no-break space, so that a line never ends between the amount and its currency. The temporary
  // string lives until WriteAmount has returned, which keeps the view valid.
  return WriteAmount(number, options, "", std::string("\u00A0").append(currency));
}

std::string_view GetSeparator() {
  const std::string_view language = Single<Texts>().Language();
  if (language == "Russian" || language == "French") return " ";
  return language == "English" ? "," : ".";
}

double GetNumberFromCurrency(std::string_view str) {
  std::string text(str);
  for (const char* tag : {":dollars:", ":cvc:", ":tc:", ":rdollars:"}) text = ReplaceAll(text, tag, "");
  // Parsed with the same style that WriteAmount uses, so group and decimal signs are read as they
  // were written.
  if (const auto number = Engine::ParseDouble(text, PlayerNumbers())) return *number;
  throw FormatException("No amount: " + std::string(str));
}

void ClearLocalizationValues() { Single<LocalizationValues>() = {}; }

}  // namespace CVTools
