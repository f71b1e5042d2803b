#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "game/foundation/Engine.h"
#include "game/foundation/utils/FormatException.h"

std::string WriteGrouped(std::int64_t number, const Engine::NumberStyle& style);

namespace CVTools {

struct AmountOptions {
  bool minifyMds = false;  // billions are shortened
  bool minifyMls = false;  // millions too
};
struct NumberOptions {
  bool minifyMds = false;
  bool minifyMls = false;
  bool addValueColor = false;  // green above 0, else red
};

// 1234567 in the player's language, without decimals. Shortened to billions or millions it has two: "1.23 M".
std::string FormatNumberWithSeparator(double number, NumberOptions options = {});
// `currency` is a tag: ":dollars:" for the widget screens, one of EmojiConstants for the rich texts.
std::string AddCurrencyAndFormat(double number, std::string_view currency, AmountOptions options = {});
// Behind the digits that a player types, before the greyed zeros.
std::string_view GetSeparator();
// Reads what AddCurrencyAndFormat wrote, but for tickets. Throws FormatException.
double GetNumberFromCurrency(std::string_view str);

// After each change of language and at a logout: the next amount or duration asks for its words again.
void ClearLocalizationValues();

}  // namespace CVTools
