#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>

#include "game/world/records/Alliances.h"

// What an alliance may be called, and what it starts with, by the server's rules.
namespace AllianceFounding {

using Rules = APIJSON::ALLIANCE::CV_JSON_Alliance::AllianceConfigBase;

inline bool HasLength(std::string_view text, int least, int most) {
  const auto length = static_cast<std::int64_t>(Engine::Utf16Length(text));
  return least <= length && length <= most;
}

inline bool IsName(std::string_view name, const Rules& rules) {
  return HasLength(name, rules.nameSizeMin, rules.nameSizeMax);
}

inline bool IsAcronym(std::string_view acronym, const Rules& rules) {
  const auto isLetterOrDigit = [](char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9');
  };
  return HasLength(acronym, std::max(rules.acronymSizeMin, 1), rules.acronymSizeMax) &&
         std::ranges::all_of(acronym, isLetterOrDigit);
}

inline bool IsDescription(std::string_view text, const Rules& rules) {
  return HasLength(text, 0, rules.descriptionMax);
}

// Alliance dollars for the founder's coins, in single precision as the server reckons.
inline std::int64_t FirstTreasury(int coins, const Rules& rules) {
  const auto paid = static_cast<float>(coins);
  const float weighed = paid * paid * 0.01F;
  const float dollars = (weighed - static_cast<float>(rules.cvcCostMinCreateAlliance)) * 813953.5F;
  return Engine::ToInt64(std::max(dollars, 0.F));
}

}  // namespace AllianceFounding
