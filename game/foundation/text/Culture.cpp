/*
 * Holds the number and date style of each game language in one table and writes dates with it.
 * OfPlayer picks the entry by the language of the game's texts, OfDevice by the device's language
 * code. The public Write sends the one-letter patterns to the private Write, which puts digits
 * straight into a buffer, and leaves other patterns to DateTime::ToString. The table is constant,
 * so the references handed out stay valid while the program runs.
 */
#include "game/foundation/text/Culture.h"

#include <algorithm>
#include <array>
#include <chrono>

#include "engine/device/Device.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"

namespace {

using DateForm = Culture::DateForm;

// Day 0 of DateTime's ticks, from which the private Write counts days to get the calendar date.
constexpr std::chrono::sys_days YearOne = std::chrono::year(1) / 1 / 1;
// "00" to "99", one behind the other.
constexpr auto TwoDigits = [] {
  // Built at compile time. Number n has its tens digit at 2n and its ones digit at 2n + 1.
  std::array<char, 200> digits{};
  for (std::size_t i = 0; i < digits.size(); ++i) {
    // For n = 47 the positions are 94 and 95: 94 / 20 = 4 and 95 / 2 % 10 = 7.
    digits[i] = static_cast<char>('0' + (i % 2 == 0 ? i / 20 : i / 2 % 10));
  }
  return digits;
}();
constexpr const char* NoBreakSpace = "\u00A0";
constexpr const char* NarrowNoBreakSpace = "\u202F";

// In the order of GameLanguages.
const std::array<Culture, GameLanguages.size()> Cultures{{
    {{",", NarrowNoBreakSpace},
     DateForm::Padded,
     {{"dimanche", "lundi", "mardi", "mercredi", "jeudi", "vendredi", "samedi"},
      {"dim.", "lun.", "mar.", "mer.", "jeu.", "ven.", "sam."},
      {"janvier", "février", "mars", "avril", "mai", "juin", "juillet", "août", "septembre", "octobre", "novembre",
       "décembre"},
      {"janv.", "févr.", "mars", "avr.", "mai", "juin", "juil.", "août", "sept.", "oct.", "nov.", "déc."}}},
    {{".", ","}, DateForm::American, {}},
    {{",", "."},
     DateForm::Plain,
     {{"domingo", "lunes", "martes", "miércoles", "jueves", "viernes", "sábado"},
      {"dom", "lun", "mar", "mié", "jue", "vie", "sáb"},
      {"enero", "febrero", "marzo", "abril", "mayo", "junio", "julio", "agosto", "septiembre", "octubre", "noviembre",
       "diciembre"},
      {"ene", "feb", "mar", "abr", "may", "jun", "jul", "ago", "sept", "oct", "nov", "dic"},
      "a. m.",
      "p. m."}},
    {{",", "."},
     DateForm::Padded,
     {{"Sonntag", "Montag", "Dienstag", "Mittwoch", "Donnerstag", "Freitag", "Samstag"},
      {"So", "Mo", "Di", "Mi", "Do", "Fr", "Sa"},
      {"Januar", "Februar", "März", "April", "Mai", "Juni", "Juli", "August", "September", "Oktober", "November",
       "Dezember"},
      {"Jan.", "Feb.", "März", "Apr.", "Mai", "Juni", "Juli", "Aug.", "Sept.", "Okt.", "Nov.", "Dez."},
      "AM",
      "PM",
      "."}},
    {{",", "."},
     DateForm::Padded,
     {{"domenica", "lunedì", "martedì", "mercoledì", "giovedì", "venerdì", "sabato"},
      {"dom", "lun", "mar", "mer", "gio", "ven", "sab"},
      {"gennaio", "febbraio", "marzo", "aprile", "maggio", "giugno", "luglio", "agosto", "settembre", "ottobre",
       "novembre", "dicembre"},
      {"gen", "feb", "mar", "apr", "mag", "giu", "lug", "ago", "set", "ott", "nov", "dic"}}},
    {{",", "."},
     DateForm::Padded,
     {{"domingo", "segunda-feira", "terça-feira", "quarta-feira", "quinta-feira", "sexta-feira", "sábado"},
      {"dom.", "seg.", "ter.", "qua.", "qui.", "sex.", "sáb."},
      {"janeiro", "fevereiro", "março", "abril", "maio", "junho", "julho", "agosto", "setembro", "outubro", "novembro",
       "dezembro"},
      {"jan.", "fev.", "mar.", "abr.", "mai.", "jun.", "jul.", "ago.", "set.", "out.", "nov.", "dez."}}},
    {{",", "."},
     DateForm::Padded,
     {{"Minggu", "Senin", "Selasa", "Rabu", "Kamis", "Jumat", "Sabtu"},
      {"Min", "Sen", "Sel", "Rab", "Kam", "Jum", "Sab"},
      {"Januari", "Februari", "Maret", "April", "Mei", "Juni", "Juli", "Agustus", "September", "Oktober", "November",
       "Desember"},
      {"Jan", "Feb", "Mar", "Apr", "Mei", "Jun", "Jul", "Agu", "Sep", "Okt", "Nov", "Des"},
      "AM",
      "PM",
      "/",
      "."}},
    {{",", NoBreakSpace},
     DateForm::Padded,
     {{"воскресенье", "понедельник", "вторник", "среда", "четверг", "пятница", "суббота"},
      {"вс", "пн", "вт", "ср", "чт", "пт", "сб"},
      {"января", "февраля", "марта", "апреля", "мая", "июня", "июля", "августа", "сентября", "октября", "ноября",
       "декабря"},
      {"янв.", "февр.", "мар.", "апр.", "мая", "июн.", "июл.", "авг.", "сент.", "окт.", "нояб.", "дек."},
      "AM",
      "PM",
      "."}},
}};

}  // namespace

// The language's enum value is the index, so the enum and the table have to keep the same order.
const Culture& Culture::OfPlayer() {
  return Cultures[static_cast<std::size_t>(Single<Texts>().LanguageInAllItsNames().language)];
}

const Culture& Culture::OfDevice() {
  const std::string& device = Game::Current().Platform().device.facts.language;
  // Only the beginning has to match, so a region behind the language code doesn't matter. The
  // first match wins; a device without one gets English.
  const auto found = std::find_if(GameLanguages.begin(), GameLanguages.end(),
                                  [&](const LanguageNames& names) { return device.starts_with(names.web); });
  const auto language = found == GameLanguages.end() ? LanguageEnum::Language::English : found->language;
  return Cultures[static_cast<std::size_t>(language)];
}

std::string Culture::Write(const DateTime& date, std::string_view pattern) const {
  // A pattern that isn't one character long becomes '\0' and so reaches the default, as do letters
  // without a case.
  switch (pattern.size() == 1 ? pattern[0] : '\0') {
    case 'd': return Write(date, true, TimeForm::None);
    case 't': return Write(date, false, TimeForm::Minutes);
    case 'T': return Write(date, false, TimeForm::Seconds);
    case 'g': return Write(date, true, TimeForm::Minutes);
    case 'G': return Write(date, true, TimeForm::Seconds);
    default: return date.ToString(pattern, dates);
  }
}

// Lists write thousands of these.
std::string Culture::Write(const DateTime& date, bool withDay, TimeForm time) const {
  // One buffer takes all the digits, without a formatting call for each number. Only the first
  // character of each separator is used, so separators have to be a single byte. Fractions of a
  // second are cut off, not rounded.
  constexpr unsigned SecondsPerDay = 86'400;
  const std::uint64_t seconds = static_cast<std::uint64_t>(date.Ticks()) / TimeSpan::TicksPerSecond;
  const bool isPadded = form == DateForm::Padded;
  const bool isAmerican = form == DateForm::American;

  // 12/31/2024 12:59:59 PM takes 22 characters.
  std::string text(24, '\0');  // room for the longest
  char* end = text.data();
  // Takes 0 to 99 only, as the table ends there. It writes two characters even when one counts: an
  // unpadded 7 has skipped = 1, reads position 15 twice, writes "77" and moves on by one, so that
  // the next character covers the second 7.
  const auto put = [&](unsigned number, bool padded = true) {
    const std::size_t skipped = !padded && number < 10;
    end[0] = TwoDigits[2 * number + skipped];
    end[1] = TwoDigits[2 * number + 1];
    end += 2 - skipped;
  };
  if (withDay) {
    const std::chrono::year_month_day day(YearOne + std::chrono::days(static_cast<int>(seconds / SecondsPerDay)));
    const auto ofMonth = static_cast<unsigned>(day.day());
    const auto month = static_cast<unsigned>(day.month());
    const auto year = static_cast<unsigned>(static_cast<int>(day.year()));
    put(isAmerican ? month : ofMonth, isPadded);
    *end++ = dates.dateSeparator.front();
    put(isAmerican ? ofMonth : month, isPadded);
    *end++ = dates.dateSeparator.front();
    // The table knows two digits at a time, so 2024 goes out as 20 and 24, and the year 7 as 0007.
    put(year / 100);
    put(year % 100);
  }
  if (time != TimeForm::None) {
    const auto second = static_cast<unsigned>(seconds % SecondsPerDay);
    const unsigned hour = second / 3600;
    if (withDay) *end++ = ' ';
    // On the twelve-hour clock 0 gives 11 % 12 + 1 = 12, 12 gives 23 % 12 + 1 = 12 and 13 gives 24
    // % 12 + 1 = 1.
    put(isAmerican ? (hour + 11) % 12 + 1 : hour, isPadded);
    *end++ = dates.timeSeparator.front();
    put(second / 60 % 60);
    if (time == TimeForm::Seconds) {
      *end++ = dates.timeSeparator.front();
      put(second % 60);
    }
    if (isAmerican) end = std::copy_n(hour < 12 ? " AM" : " PM", 3, end);
  }
  // Cuts off the unused zero characters, which would otherwise count as part of the text.
  text.resize(end - text.data());
  return text;
}
