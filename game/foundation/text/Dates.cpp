/*
 * Reads dates, converts them to and from unix time, measures the time between them and writes
 * dates and durations in the player's language. ReadDateTime reports texts that can't be read, and
 * GetDateTime puts the unix epoch in their place. FormatTime, GetTimeFromSeconds and
 * FormatMonthDate take their unit words from Words, which keeps them in a shared
 * LocalizationValues; dates are written by the player's Culture.
 */
#include "game/foundation/text/Dates.h"

#include <array>
#include <cmath>
#include <cstdlib>

#include "game/foundation/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Culture.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/foundation/text/LocalizationValues.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"

namespace {

const DateTime UnixEpoch = DateTime::FromUnixSeconds(0);

const LocalizationValues& Words() {
  // Filled on first use. A single empty word makes all six be read again, so emptying one is
  // enough to renew them.
  auto& words = Single<LocalizationValues>();
  if (words.day.empty() || words.hour.empty() || words.minute.empty() || words.second.empty() || words.month.empty() ||
      words.year.empty()) {
    words.day = Translation("Duration/Day/Short");
    words.hour = Translation("Duration/Hour/Short");
    words.minute = Translation("Duration/Minute/Short");
    words.second = Translation("Duration/Second/Short");
    words.month = Translation("Duration/Month");
    words.year = Translation("Duration/Year");
  }
  return words;
}

// Gives 05 for 5 and -05 for -5: the sign is written apart, so that it doesn't count as a digit.
void AppendTwoDigits(std::string& text, std::int64_t number) {
  if (number < 0) text += '-';
  if (std::abs(number) < 10) text += '0';
  text += WriteNumber(std::abs(number));
}

}  // namespace

namespace CVTools {

std::optional<DateTime> ReadDateTime(std::string_view date) {
  if (const auto read = DateTime::Parse(date)) return read;
  // Reported both in the log and through Doors; the caller gets nullopt, not an exception.
  const FormatException error("date = " + std::string(date));
  Logs::Exception.Exception(error).Write();
  Doors::ReportException(DateCustomException(Format("The date <{0}> couldn't be parsed with CVTools GetDateTime", date),
                                             std::make_exception_ptr(error)));
  return std::nullopt;
}

DateTime GetDateTime(std::string_view date) { return ReadDateTime(date).value_or(UnixEpoch); }

std::int64_t TimeStamp() { return TimeStamp(Game::Current().Clock().UtcNow()); }
std::int64_t TimeStamp(const DateTime& date) { return date.UnixSeconds(); }
DateTime TimestampToDatetime(std::int64_t timestampInSeconds) {
  return DateTime::FromUnixSeconds(timestampInSeconds).WithKind(DateKind::Unspecified);
}
double ConvertToUnixTimestampSeconds(const DateTime& date) { return std::floor((date - UnixEpoch).TotalSeconds()); }
double ConvertToUnixTimestampMinutes(const DateTime& date) { return std::floor((date - UnixEpoch).TotalMinutes()); }
double ConvertToUnixTimestampHours(const DateTime& date) { return (date - UnixEpoch).TotalHours(); }
double ConvertToUnixTimestampDays(const DateTime& date) { return std::floor((date - UnixEpoch).TotalDays()); }

double TimeBetweenTwoDateTimeSeconds(const DateTime& d1, const DateTime& d2) {
  return static_cast<double>(TimeStamp(d1) - TimeStamp(d2));
}
double TimeBetweenTwoDateMinutes(const DateTime& d1, const DateTime& d2) {
  return ConvertToUnixTimestampMinutes(d1) - ConvertToUnixTimestampMinutes(d2);
}
double TimeBetweenTwoDateHours(const DateTime& d1, const DateTime& d2) {
  // The hours keep their fraction until here, so the difference is rounded down, not the dates:
  // 11:10 against 10:50 gives 0, and the other way round -0.33 gives -1.
  return std::floor(ConvertToUnixTimestampHours(d1) - ConvertToUnixTimestampHours(d2));
}
// Both dates are rounded down to whole days first, so this counts changes of date, not spans of 24
// hours: 00:01 against 23:59 of the day before gives 1.
double TimeBetweenTwoDateTimeDays(const DateTime& d1, const DateTime& d2) {
  return ConvertToUnixTimestampDays(d1) - ConvertToUnixTimestampDays(d2);
}

std::string GetStringFormatedFromDate(const DateTime& date) { return GetStringFormatedFromDateWithFormat("G", date); }
std::string GetStringFormatedFromDateWithFormat(std::string_view format, const DateTime& date) {
  return Culture::OfPlayer().Write(date, format);
}

// Writes a leading unit and, unless light is set or only seconds are left, the next smaller one.
// Without showDays the days go into the hours: 2 days and 3 hours become 51 hours. showBothUnits
// puts a space before the second number and its word behind it.
std::string FormatTime(TimeSpan timeSpan, TimeOptions options) {
  const LocalizationValues& words = Words();
  std::string text;
  const auto appendLatter = [&](int number, const std::string& word) {
    if (options.light) return;
    if (options.showBothUnits) text += ' ';
    AppendTwoDigits(text, number);
    if (options.showBothUnits) text += word;
  };
  if (options.showDays && timeSpan.Days() > 0) {
    text = WriteNumber(timeSpan.Days()) + words.day;
    appendLatter(timeSpan.Hours(), words.hour);
  } else if (timeSpan.Hours() > 0 || timeSpan.Days() > 0) {
    AppendTwoDigits(text, std::int64_t{timeSpan.Days()} * 24 + timeSpan.Hours());
    text += words.hour;
    appendLatter(timeSpan.Minutes(), words.minute);
  } else if (timeSpan.Minutes() < 1) {
    AppendTwoDigits(text, timeSpan.Seconds());
    text += words.second;
  } else {
    AppendTwoDigits(text, timeSpan.Minutes());
    text += words.minute;
    appendLatter(timeSpan.Seconds(), words.second);
  }
  return text;
}

std::string FormatTime(const DateTime& dateTime, bool light) {
  return FormatTime(dateTime.TimeOfDay(), {.light = light, .showDays = true, .showBothUnits = true});
}

std::string GetTimeFromSeconds(int seconds) {
  // Whole days are dropped: 90000 seconds leave 3600 and read as 01, the hour word and 00.
  const int ofDay = seconds % 86400;
  std::string text;
  AppendTwoDigits(text, ofDay / 3600);
  text += Words().hour;
  AppendTwoDigits(text, ofDay % 3600 / 60);
  return text;
}

std::string FormatMonthDate(double monthValue) {
  constexpr double Shortest = 0.001;
  const LocalizationValues& words = Words();
  if (monthValue < Shortest) return Translation("Duration/LessThanAMonth");
  std::string text;
  if (monthValue >= 12) {
    // 14 gives one year here and a remainder of 2 months below; 24 leaves 0 months, so the years
    // are returned alone.
    text = FormatNumberWithSeparator(std::floor(static_cast<float>(monthValue) / 12)) + " " + words.year;
  }
  const double months = std::fmod(monthValue, 12);
  if (months <= 0) return text;
  if (monthValue > Shortest) text += " ";
  return text + FormatNumberWithSeparator(months) + " " + words.month;
}

std::string GetElapsedTime(const DateTime& from, const DateTime& to) {
  int months = (to.Year() - from.Year()) * 12 + to.Month() - from.Month();
  // The difference of the calendar months is one too many when the day isn't reached yet. From 20
  // January to 5 March 2024 it is 2, but 20 March is later than 5 March, so it becomes 1 and the
  // rest runs from 20 February: 14 days.
  if (from.AddMonths(months) > to) --months;
  const TimeSpan rest = to - from.AddMonths(months);

  struct Letters {
    std::string_view language;
    std::array<std::string_view, 5> letters;
  };
  // The entry without a language ends the search and serves the languages not listed, so it has to
  // stay last.
  static constexpr Letters OfLanguages[] = {
      {"French", {"A ", "M ", "J ", "H ", "M "}},
      {"Spanish", {"A ", "M ", "D ", "H ", "M "}},
      {"German", {"J ", "M ", "T ", "S ", "M "}},
      {"", {"Y ", "M ", "D ", "H ", "M "}},
  };
  const std::string_view language = Single<Texts>().Language();
  const Letters* mine = OfLanguages;
  while (!mine->language.empty() && mine->language != language) ++mine;

  std::string text;
  const int parts[] = {months / 12, months % 12, rest.Days(), rest.Hours(), rest.Minutes()};
  for (std::size_t i = 0; i < std::size(parts); ++i) {
    // Parts of zero are left out: 1 month and 14 days give "1M 14D " in English, and less than a
    // minute gives an empty text.
    if (parts[i] >= 1) text.append(WriteNumber(parts[i])).append(mine->letters[i]);
  }
  return text;
}

}  // namespace CVTools

namespace DateTimeExtensions {

// 7 March 2024 becomes 20240000 + 300 + 7 = 20240307, so these numbers sort as the dates do.
int ToJapaneseIntegerFormat(const DateTime& dateTime) {
  return dateTime.Year() * 10000 + dateTime.Month() * 100 + dateTime.Day();
}
std::string ToStringJapaneseIntegerFormat(const DateTime& dateTime) {
  return WriteNumber(ToJapaneseIntegerFormat(dateTime));
}

}  // namespace DateTimeExtensions
