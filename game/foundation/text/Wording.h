#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/LocalizedString.h"
#include "game/foundation/text/Numbers.h"

// Figures and sentences as screens write them, in the player's language.
namespace Wording {

// Of any kind of number: "1,234".
template <class Number>
std::string Count(Number number) {
  return CVTools::FormatNumberWithSeparator(static_cast<double>(number));
}
// In any currency: a tag, or one of EmojiConstants.
template <class Number>
std::string Amount(Number amount, std::string_view currency) {
  return CVTools::AddCurrencyAndFormat(static_cast<double>(amount), currency);
}
// Prices on the widget screens.
template <class Number>
std::string Dollars(Number amount) {
  return Amount(amount, ":dollars:");
}
template <class Number>
std::string Coins(Number amount) {
  return Amount(amount, ":cvc:");
}

std::string PerDay(std::int64_t dollars);
std::string Weeks(int weeks);
std::string TimeLeft(TimeSpan time);                                            // "1d 04h"
std::string Percent(std::string number);                                        // French has a blank before its sign
std::string Rate(float percent, const Culture& culture = Culture::OfPlayer());  // of interest
std::string OnDevice(double number, Engine::NumberDigits digits);               // with its decimal sign, and no groups

// A caption and what it says, with the colon as the language has it.
std::string Labelled(std::string_view captionKey, std::string_view text);

// The text of that key, with its placeholders filled in.
std::string Sentence(std::string_view key, const std::vector<Vudide::LocalizedString::Parameter>& values);
inline std::string WithValue(std::string_view key, const std::string& value) {
  return Sentence(key, {{"#VALUE", value}});
}
inline std::string WithCount(std::string_view key, std::int64_t number) { return WithValue(key, Count(number)); }

}  // namespace Wording
