#include "engine/base/Date.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <ctime>
#include <limits>
#include <stdexcept>

namespace Engine {
namespace {

constexpr std::int64_t DaysToUnixEpoch = 719'162;
constexpr std::int64_t UnixEpoch = DaysToUnixEpoch * TimeSpan::TicksPerDay;
constexpr std::int64_t LastTick = 3'652'059 * TimeSpan::TicksPerDay - 1;  // of year 9999

std::chrono::year_month_day CalendarOf(std::int64_t ticks) {
  return std::chrono::sys_days(std::chrono::days(ticks / TimeSpan::TicksPerDay - DaysToUnixEpoch));
}

bool Exists(int year, int month, int day, int hour, int minute, int second) {
  return year >= 1 && year <= 9999 && month >= 1 && month <= 12 && day >= 1 && day <= DaysInMonth(year, month) &&
         hour >= 0 && hour < 24 && minute >= 0 && minute < 60 && second >= 0 && second < 60;
}

// The distance of this device's zone from utc at that moment of utc.
std::int64_t ZoneAt(std::int64_t utcTicks) {
  const std::time_t seconds = (utcTicks - UnixEpoch) / TimeSpan::TicksPerSecond;
  std::tm local{};
  localtime_r(&seconds, &local);
  return local.tm_gmtoff * TimeSpan::TicksPerSecond;
}

std::int64_t LocalToUtc(const DateTime& date) {
  std::tm local{};
  local.tm_year = date.Year() - 1900;
  local.tm_mon = date.Month() - 1;
  local.tm_mday = date.Day();
  local.tm_hour = date.Hour();
  local.tm_min = date.Minute();
  local.tm_sec = date.Second();
  local.tm_isdst = -1;
  return UnixEpoch + std::mktime(&local) * TimeSpan::TicksPerSecond + date.Ticks() % TimeSpan::TicksPerSecond;
}

DateTime Limited(std::int64_t ticks, DateKind kind) {
  return DateTime::FromTicks(std::clamp<std::int64_t>(ticks, 0, LastTick), kind);
}

TimeSpan FromMillisecondsLimited(double milliseconds) {
  constexpr double longest =
      static_cast<double>(std::numeric_limits<std::int64_t>::max() / TimeSpan::TicksPerMillisecond);
  if (std::isnan(milliseconds)) return {};
  const double whole = std::clamp(std::round(milliseconds), -longest, longest);
  return TimeSpan::FromTicks(static_cast<std::int64_t>(whole) * TimeSpan::TicksPerMillisecond);
}

std::string Padded(std::int64_t number, int digits) {
  std::string text = std::to_string(number);
  if (static_cast<int>(text.size()) < digits) text.insert(0, digits - text.size(), '0');
  return text;
}

// One run of the same letter in a pattern.
std::string WritePart(const DateTime& date, char letter, int count, const DateStyle& style) {
  const int hour12 = date.Hour() % 12 == 0 ? 12 : date.Hour() % 12;
  const auto weekday = static_cast<std::size_t>(date.DayOfWeek());
  const std::string& half = date.Hour() < 12 ? style.morning : style.afternoon;
  switch (letter) {
    case 'y': return count <= 2 ? Padded(date.Year() % 100, count) : Padded(date.Year(), count);
    case 'M':
      if (count <= 2) return Padded(date.Month(), count);
      return (count == 3 ? style.shortMonths : style.months)[date.Month() - 1];
    case 'd':
      if (count <= 2) return Padded(date.Day(), count);
      return (count == 3 ? style.shortDays : style.days)[weekday];
    case 'H': return Padded(date.Hour(), std::min(count, 2));
    case 'h': return Padded(hour12, std::min(count, 2));
    case 'm': return Padded(date.Minute(), std::min(count, 2));
    case 's': return Padded(date.Second(), std::min(count, 2));
    case 'f': return Padded(date.Ticks() % TimeSpan::TicksPerSecond, 7).substr(0, count);
    case 't': return count == 1 ? half.substr(0, 1) : half;
    case '/': return style.dateSeparator;
    case ':': return style.timeSeparator;
    default: return std::string(count, letter);
  }
}

class DateReader {
 public:
  explicit DateReader(std::string_view text) : _rest(text) { SkipSpace(); }

  std::optional<DateTime> Read() {
    if (!ReadDay()) return std::nullopt;
    const bool separated = Take('T') || SkipSpace();
    if (!_rest.empty() && (!separated || !ReadTime())) return std::nullopt;
    SkipSpace();
    if (!_rest.empty() || !Exists(_year, _month, _day, _hour, _minute, _second)) return std::nullopt;
    const DateTime written(_year, _month, _day, _hour, _minute, _second);
    const std::int64_t ticks = written.Ticks() + _fraction;
    return _zone ? Limited(ticks - *_zone, DateKind::Utc) : DateTime::FromTicks(ticks);
  }

 private:
  bool ReadDay() {
    int digits = 0;
    const int first = Number(&digits);
    const char separator = Take('-') ? '-' : Take('/') ? '/' : '\0';
    if (digits == 0 || separator == '\0') return false;
    const int second = Number();
    if (!Take(separator)) return false;
    int lastDigits = 0;
    const int third = Number(&lastDigits);
    const bool yearFirst = digits == 4;
    _year = yearFirst ? first : third;
    _month = yearFirst ? second : first;
    _day = yearFirst ? third : second;
    return yearFirst || lastDigits == 4;
  }

  bool ReadTime() {
    _hour = Number();
    if (!Take(':')) return false;
    _minute = Number();
    if (Take(':')) {
      _second = Number();
      if (Take('.') || Take(',')) _fraction = Fraction();
    }
    SkipSpace();
    return ReadHalfOfDay() && ReadZone();
  }

  bool ReadHalfOfDay() {
    const bool morning = TakeWord("AM");
    const bool afternoon = !morning && TakeWord("PM");
    if (!morning && !afternoon) return true;
    if (_hour < 1 || _hour > 12) return false;
    _hour = _hour % 12 + (afternoon ? 12 : 0);
    SkipSpace();
    return true;
  }

  bool ReadZone() {
    if (Take('Z') || TakeWord("GMT") || TakeWord("UTC")) {
      _zone = 0;
      return true;
    }
    const int sign = Take('+') ? 1 : Take('-') ? -1 : 0;
    if (sign == 0) return true;
    int digits = 0;
    int hours = Number(&digits);
    int minutes = Take(':') ? Number() : 0;
    if (digits == 4) {
      minutes = hours % 100;
      hours /= 100;
    }
    _zone = sign * (hours * TimeSpan::TicksPerHour + minutes * TimeSpan::TicksPerMinute);
    return digits > 0 && hours <= 14 && minutes < 60;
  }

  // Up to four digits; -1 without any.
  int Number(int* digits = nullptr) {
    int value = 0;
    int count = 0;
    while (count < 4 && !_rest.empty() && _rest[0] >= '0' && _rest[0] <= '9') {
      value = value * 10 + (_rest[0] - '0');
      _rest.remove_prefix(1);
      ++count;
    }
    if (digits) *digits = count;
    return count > 0 ? value : -1;
  }

  std::int64_t Fraction() {
    std::int64_t ticks = 0;
    std::int64_t unit = TimeSpan::TicksPerSecond / 10;
    for (; !_rest.empty() && _rest[0] >= '0' && _rest[0] <= '9'; _rest.remove_prefix(1), unit /= 10) {
      ticks += (_rest[0] - '0') * unit;
    }
    return ticks;
  }

  bool Take(char c) {
    if (!_rest.starts_with(c)) return false;
    _rest.remove_prefix(1);
    return true;
  }
  bool TakeWord(std::string_view upper) {
    const auto same = [](char a, char b) { return (a & ~0x20) == b; };
    if (_rest.size() < upper.size() ||
        !std::equal(upper.begin(), upper.end(), _rest.begin(), [&](char b, char a) { return same(a, b); })) {
      return false;
    }
    _rest.remove_prefix(upper.size());
    return true;
  }
  bool SkipSpace() {
    const std::size_t space = std::min(_rest.find_first_not_of(" \t\r\n"), _rest.size());
    _rest.remove_prefix(space);
    return space > 0;
  }

  std::string_view _rest;
  int _year = 0;
  int _month = 0;
  int _day = 0;
  int _hour = 0;
  int _minute = 0;
  int _second = 0;
  std::int64_t _fraction = 0;
  std::optional<std::int64_t> _zone;
};

}  // namespace

TimeSpan TimeSpan::FromDays(double days) { return FromMillisecondsLimited(days * 86'400'000); }
TimeSpan TimeSpan::FromHours(double hours) { return FromMillisecondsLimited(hours * 3'600'000); }
TimeSpan TimeSpan::FromMinutes(double minutes) { return FromMillisecondsLimited(minutes * 60'000); }
TimeSpan TimeSpan::FromSeconds(double seconds) { return FromMillisecondsLimited(seconds * 1'000); }
TimeSpan TimeSpan::FromMilliseconds(double milliseconds) { return FromMillisecondsLimited(milliseconds); }

int DaysInMonth(int year, int month) {
  const auto last = std::chrono::year(year) / std::chrono::month(month) / std::chrono::last;
  return static_cast<int>(static_cast<unsigned>(last.day()));
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second, int millisecond, DateKind kind) {
  if (!Exists(year, month, day, hour, minute, second)) throw std::out_of_range("No such date");
  const std::chrono::sys_days date = std::chrono::year(year) / month / day;
  _ticks = TimeSpan(date.time_since_epoch().count() + DaysToUnixEpoch, hour, minute, second, millisecond).Ticks();
  _kind = kind;
}

DateTime DateTime::FromTicks(std::int64_t ticks, DateKind kind) {
  if (ticks < 0 || ticks > LastTick) throw std::out_of_range("A date outside the years 1 to 9999");
  DateTime date;
  date._ticks = ticks;
  date._kind = kind;
  return date;
}

DateTime DateTime::FromUnixSeconds(std::int64_t seconds) {
  return FromUnixMilliseconds(std::clamp<std::int64_t>(seconds, -1e14, 1e14) * 1000);
}

DateTime DateTime::FromUnixMilliseconds(std::int64_t milliseconds) {
  constexpr std::int64_t beyond = LastTick / TimeSpan::TicksPerMillisecond + 1;
  return FromTicks(UnixEpoch + std::clamp(milliseconds, -beyond, beyond) * TimeSpan::TicksPerMillisecond,
                   DateKind::Utc);
}

DateTime DateTime::Max() { return FromTicks(LastTick); }

DateTime DateTime::SystemUtcNow() {
  using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, TimeSpan::TicksPerSecond>>;
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return FromTicks(UnixEpoch + std::chrono::duration_cast<Ticks>(now).count(), DateKind::Utc);
}

DateTime DateTime::WithKind(DateKind kind) const { return FromTicks(_ticks, kind); }

DateTime DateTime::ToLocal() const {
  return _kind == DateKind::Local ? *this : Limited(_ticks + ZoneAt(_ticks), DateKind::Local);
}

DateTime DateTime::ToUtc() const { return _kind == DateKind::Utc ? *this : Limited(LocalToUtc(*this), DateKind::Utc); }

int DateTime::Year() const { return static_cast<int>(CalendarOf(_ticks).year()); }
int DateTime::Month() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(_ticks).month())); }
int DateTime::Day() const { return static_cast<int>(static_cast<unsigned>(CalendarOf(_ticks).day())); }
int DateTime::DayOfYear() const { return (Date() - DateTime(Year(), 1, 1)).Days() + 1; }
DateTime DateTime::Date() const { return FromTicks(_ticks - _ticks % TimeSpan::TicksPerDay, _kind); }

std::int64_t DateTime::UnixSeconds() const { return (_ticks - UnixEpoch) / TimeSpan::TicksPerSecond; }
std::int64_t DateTime::UnixMilliseconds() const { return (_ticks - UnixEpoch) / TimeSpan::TicksPerMillisecond; }

DateTime DateTime::AddYears(int years) const { return AddMonths(std::clamp(years, -10'000, 10'000) * 12); }

DateTime DateTime::AddMonths(int months) const {
  const std::int64_t month = std::int64_t{Year()} * 12 + Month() - 1 + months;
  if (month < 12 || month >= 10'000 * 12) throw std::out_of_range("A date outside the years 1 to 9999");
  const int year = static_cast<int>(month / 12);
  const int ofYear = static_cast<int>(month % 12) + 1;
  const DateTime first(year, ofYear, 1, 0, 0, 0, 0, _kind);
  return first + TimeSpan(std::min(Day(), DaysInMonth(year, ofYear)) - 1, 0, 0, 0) + TimeOfDay();
}

DateTime DateTime::operator+(TimeSpan span) const {
  std::int64_t ticks = 0;
  if (__builtin_add_overflow(_ticks, span.Ticks(), &ticks)) ticks = -1;
  return FromTicks(ticks, _kind);
}

DateTime DateTime::operator-(TimeSpan span) const {
  std::int64_t ticks = 0;
  if (__builtin_sub_overflow(_ticks, span.Ticks(), &ticks)) ticks = -1;
  return FromTicks(ticks, _kind);
}

std::string DateTime::ToString(std::string_view pattern, const DateStyle& style) const {
  std::string text;
  for (std::size_t i = 0; i < pattern.size();) {
    const char c = pattern[i];
    if (c == '\\') {
      if (i + 1 < pattern.size()) text += pattern[i + 1];
      i += 2;
    } else if (c == '\'' || c == '"') {
      const std::size_t end = std::min(pattern.find(c, i + 1), pattern.size());
      text += pattern.substr(i + 1, end - i - 1);
      i = end + 1;
    } else {
      const std::size_t end = std::min(pattern.find_first_not_of(c, i), pattern.size());
      text += WritePart(*this, c, static_cast<int>(end - i), style);
      i = end;
    }
  }
  return text;
}

std::string DateTime::ToRoundTrip() const {
  std::string text = ToString("yyyy-MM-ddTHH:mm:ss.fffffff");
  if (_kind == DateKind::Utc) text += 'Z';
  if (_kind == DateKind::Local) {
    const TimeSpan zone = *this - ToUtc();
    text += zone < TimeSpan() ? '-' : '+';
    text += Padded(std::abs(zone.Hours()), 2) + ':' + Padded(std::abs(zone.Minutes()), 2);
  }
  return text;
}

std::optional<DateTime> DateTime::Parse(std::string_view text) { return DateReader(text).Read(); }

}  // namespace Engine
