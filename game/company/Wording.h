#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "game/foundation/text/Culture.h"
#include "game/foundation/text/LocalizedString.h"

// Figures and sentences as the company's screens write them, in the player's language.
namespace Wording {

std::string Count(std::int64_t number);
std::string Dollars(std::int64_t amount);
std::string PerDay(std::int64_t dollars);
std::string Weeks(int weeks);
std::string Rate(float percent, const Culture& culture = Culture::OfPlayer());  // of interest
std::string OnDevice(double number, Engine::NumberDigits digits);               // with its decimal sign, and no groups

// The text of that key, with its placeholders filled in.
std::string Sentence(std::string_view key, const std::vector<Vudide::LocalizedString::Parameter>& values);
inline std::string WithValue(std::string_view key, const std::string& value) {
  return Sentence(key, {{"#VALUE", value}});
}
inline std::string WithCount(std::string_view key, std::int64_t number) { return WithValue(key, Count(number)); }

}  // namespace Wording
