#pragma once

#include <string>

#include "game/foundation/Engine.h"

// The days of the week as the server counts them: Monday is 0.
namespace WeekDayHelper {

inline constexpr int Monday = 0;
inline constexpr int Tuesday = 1;
inline constexpr int Wednesday = 2;
inline constexpr int Thursday = 3;
inline constexpr int Friday = 4;
inline constexpr int Saturday = 5;
inline constexpr int Sunday = 6;

constexpr int GetDayIndex(DayOfWeek day) {
  const int fromSunday = static_cast<int>(day);
  return fromSunday < 0 || fromSunday > 6 ? -1 : (fromSunday + 6) % 7;
}

namespace Details {
inline std::string KeyOf(const char* folder, int day) {
  return day < Monday || day > Sunday ? "" : folder + std::to_string(day + 1);
}
}  // namespace Details

// Keys of the names; empty for what is no day.
inline std::string GetDayTranslationKey(int day) { return Details::KeyOf("WeekDays/Day", day); }
inline std::string GetDayTranslationKeyShort(int day) { return Details::KeyOf("WeekDays/Short/Day", day); }
inline std::string GetDayTranslationKey(DayOfWeek day) { return GetDayTranslationKey(GetDayIndex(day)); }
inline std::string GetDayTranslationKeyShort(DayOfWeek day) { return GetDayTranslationKeyShort(GetDayIndex(day)); }

}  // namespace WeekDayHelper
