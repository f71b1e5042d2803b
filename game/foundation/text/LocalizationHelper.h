#pragma once

#include <array>
#include <string>
#include <string_view>

#include "game/foundation/Engine.h"
#include "game/foundation/text/LanguageEnum.h"

// The game's languages under all their names.
struct LanguageNames {
  LanguageEnum::Language language;
  std::string_view name;     // "Brazilian Portuguese"
  std::string_view culture;  // "pt-BR"
  std::string_view web;      // "pt": what the server says
};

inline constexpr std::array<LanguageNames, 8> GameLanguages{{
    {LanguageEnum::Language::French, "French", "fr-FR", "fr"},
    {LanguageEnum::Language::English, "English", "en-US", "en"},
    {LanguageEnum::Language::Spanish, "Spanish", "es-ES", "es"},
    {LanguageEnum::Language::German, "German", "de-DE", "de"},
    {LanguageEnum::Language::Italian, "Italian", "it-IT", "it"},
    {LanguageEnum::Language::BrazilianPortuguese, "Brazilian Portuguese", "pt-BR", "pt"},
    {LanguageEnum::Language::Indonesian, "Indonesian", "id-ID", "id"},
    {LanguageEnum::Language::Russian, "Russian", "ru-RU", "ru"},
}};

namespace LocalizationHelper {

bool IsEnglish();
// Whoever calls this also calls CVTools::ClearLocalizationValues.
void ChangeLanguage(LanguageEnum::Language newLanguage);

std::string_view GetUserLanguagePreference();                        // "fr-FR"
std::string_view GetWebLocaleFromLocalLanguage();                    // "fr"
std::string GetLocalLanguageFromWebLocale(std::string_view locale);  // empty for one that isn't the game's
std::string GetDeviceLocale();

// 14h05, or 02:05 with its PM in small letters. The minutes of a whole hour only when `showZeroMinute`.
std::string GetLocalizedHour(int hour, int minutes, bool showZeroMinute);
std::string GetHoursMinutesText(TimeSpan duration);
std::string GetDayInitial(DayOfWeek dayOfWeek);

}  // namespace LocalizationHelper
