/*
 * Translates between the names of a language and writes hours, durations and weekdays for the
 * player. The current language is held by Texts, while the table GameLanguages links its names.
 * Times mix two sources: the game's language chooses their form, the device's culture writes their
 * parts.
 */
#include "game/foundation/text/LocalizationHelper.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "game/foundation/Doors.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/Texts.h"

// A language without a row in GameLanguages gives an empty name.
std::string LanguageEnum::ToString(Language language) {
  const auto found = std::find_if(GameLanguages.begin(), GameLanguages.end(),
                                  [&](const LanguageNames& names) { return names.language == language; });
  return found == GameLanguages.end() ? "" : std::string(found->name);
}

namespace LocalizationHelper {

bool IsEnglish() { return Single<Texts>().Language() == "English"; }

void ChangeLanguage(LanguageEnum::Language newLanguage) {
  Single<Texts>().SetLanguage(LanguageEnum::ToString(newLanguage));
  // Must follow SetLanguage, since the preference is read back from Texts and would otherwise
  // still be the old one.
  Doors::SetCrashKey("Localization", GetUserLanguagePreference());
}

std::string_view GetUserLanguagePreference() { return Single<Texts>().LanguageInAllItsNames().culture; }
std::string_view GetWebLocaleFromLocalLanguage() { return Single<Texts>().LanguageInAllItsNames().web; }

std::string GetLocalLanguageFromWebLocale(std::string_view locale) {
  // Only an exact match counts: "fr" is found, "fr-FR" is not.
  const auto found = std::find_if(GameLanguages.begin(), GameLanguages.end(),
                                  [&](const LanguageNames& names) { return names.web == locale; });
  return found == GameLanguages.end() ? "" : std::string(found->name);
}

std::string GetDeviceLocale() { return Game::Current().Platform().device.facts.language; }

std::string GetLocalizedHour(int hour, int minutes, bool showZeroMinute) {
  // The date is a mere filler, only the time of day is written.
  const DateTime time(1, 1, 1, hour, minutes);
  const bool withMinutes = minutes != 0 || showZeroMinute;
  const Culture& culture = Culture::OfDevice();
  // 14:00 without its minutes reads 02 and a small PM in English, elsewhere 14 and the translated
  // hour sign.
  if (IsEnglish()) {
    return culture.Write(time, withMinutes ? "hh:mm" : "hh") + "[sub]" + culture.Write(time, "tt") + "[/sub]";
  }
  return culture.Write(time, "HH") + Translation("Duration/Hour/Short") +
         (withMinutes ? culture.Write(time, "mm") : "");
}

std::string GetHoursMinutesText(TimeSpan duration) {
  const auto twoDigits = [](int number) { return (number > 9 ? "" : "0") + WriteNumber(number); };
  // Whole hours run on past a day: 26 hours and 5 minutes give "26" and "05".
  const int hours = static_cast<int>(std::floor(duration.TotalHours()));
  return Format(Translation("Duration/HourMinutes/Format"), twoDigits(hours), twoDigits(duration.Minutes()));
}

std::string GetDayInitial(DayOfWeek dayOfWeek) {
  // Sunday closes the week as Day7, the other days keep the number of their enum value.
  const int day = dayOfWeek == DayOfWeek::Sunday ? 7 : static_cast<int>(dayOfWeek);
  return Translation("WeekDays/Short/Day" + WriteNumber(day));
}

}  // namespace LocalizationHelper
