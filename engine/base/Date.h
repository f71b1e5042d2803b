#pragma once

#include <array>
#include <compare>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// A length of time in steps of 100 ns.
class TimeSpan {
 public:
  static constexpr std::int64_t TicksPerMillisecond = 10'000;
  static constexpr std::int64_t TicksPerSecond = 1'000 * TicksPerMillisecond;
  static constexpr std::int64_t TicksPerMinute = 60 * TicksPerSecond;
  static constexpr std::int64_t TicksPerHour = 60 * TicksPerMinute;
  static constexpr std::int64_t TicksPerDay = 24 * TicksPerHour;

  constexpr TimeSpan() = default;
  constexpr TimeSpan(std::int64_t hours, std::int64_t minutes, std::int64_t seconds)
      : _ticks(hours * TicksPerHour + minutes * TicksPerMinute + seconds * TicksPerSecond) {}
  constexpr TimeSpan(std::int64_t days, std::int64_t hours, std::int64_t minutes, std::int64_t seconds,
                     std::int64_t milliseconds = 0)
      : _ticks(days * TicksPerDay + hours * TicksPerHour + minutes * TicksPerMinute + seconds * TicksPerSecond +
               milliseconds * TicksPerMillisecond) {}
  static constexpr TimeSpan FromTicks(std::int64_t ticks) {
    TimeSpan span;
    span._ticks = ticks;
    return span;
  }
  // Rounded to the millisecond. Too long a time, an infinite one too, becomes the longest there is.
  static TimeSpan FromDays(double days);
  static TimeSpan FromHours(double hours);
  static TimeSpan FromMinutes(double minutes);
  static TimeSpan FromSeconds(double seconds);
  static TimeSpan FromMilliseconds(double milliseconds);

  constexpr std::int64_t Ticks() const { return _ticks; }
  // The parts: days, then hours 0 to 23 and so on; all negative in a negative time.
  constexpr int Days() const { return static_cast<int>(_ticks / TicksPerDay); }
  constexpr int Hours() const { return static_cast<int>(_ticks / TicksPerHour % 24); }
  constexpr int Minutes() const { return static_cast<int>(_ticks / TicksPerMinute % 60); }
  constexpr int Seconds() const { return static_cast<int>(_ticks / TicksPerSecond % 60); }
  constexpr int Milliseconds() const { return static_cast<int>(_ticks / TicksPerMillisecond % 1000); }
  // The whole in one unit.
  constexpr double TotalDays() const { return static_cast<double>(_ticks) / TicksPerDay; }
  constexpr double TotalHours() const { return static_cast<double>(_ticks) / TicksPerHour; }
  constexpr double TotalMinutes() const { return static_cast<double>(_ticks) / TicksPerMinute; }
  constexpr double TotalSeconds() const { return static_cast<double>(_ticks) / TicksPerSecond; }
  constexpr double TotalMilliseconds() const { return static_cast<double>(_ticks) / TicksPerMillisecond; }

  constexpr auto operator<=>(const TimeSpan&) const = default;
  constexpr TimeSpan operator-() const { return FromTicks(-_ticks); }
  constexpr TimeSpan operator+(TimeSpan b) const { return FromTicks(_ticks + b._ticks); }
  constexpr TimeSpan operator-(TimeSpan b) const { return FromTicks(_ticks - b._ticks); }
  constexpr TimeSpan& operator+=(TimeSpan b) { return *this = *this + b; }
  constexpr TimeSpan& operator-=(TimeSpan b) { return *this = *this - b; }

 private:
  std::int64_t _ticks = 0;
};

enum class DayOfWeek { Sunday, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday };

// Whether a date says where on earth it holds. It takes no part in comparisons.
enum class DateKind { Unspecified, Utc, Local };

// The words and separators that a language puts into dates. English by default.
struct DateStyle {
  std::array<std::string, 7> days{"Sunday", "Monday", "Tuesday", "Wednesday", "Thursday", "Friday", "Saturday"};
  std::array<std::string, 7> shortDays{"Sun", "Mon", "Tue", "Wed", "Thu", "Fri", "Sat"};
  std::array<std::string, 12> months{"January", "February", "March",     "April",   "May",      "June",
                                     "July",    "August",   "September", "October", "November", "December"};
  std::array<std::string, 12> shortMonths{"Jan", "Feb", "Mar", "Apr", "May", "Jun",
                                          "Jul", "Aug", "Sep", "Oct", "Nov", "Dec"};
  std::string morning = "AM";
  std::string afternoon = "PM";
  std::string dateSeparator = "/";  // stands for "/" in a pattern
  std::string timeSeparator = ":";  // stands for ":" in a pattern
};

// A moment between the first day of year 1 and the last of year 9999, in steps of 100 ns. Whatever would lead out of
// these years throws std::out_of_range.
class DateTime {
 public:
  constexpr DateTime() = default;  // the first moment of year 1
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0, int millisecond = 0,
           DateKind kind = DateKind::Unspecified);
  static DateTime FromTicks(std::int64_t ticks, DateKind kind = DateKind::Unspecified);  // since year 1
  static DateTime FromUnixSeconds(std::int64_t seconds);                                 // utc
  static DateTime FromUnixMilliseconds(std::int64_t milliseconds);                       // utc
  static DateTime Min() { return {}; }
  static DateTime Max();
  // What this device's clock says. Game code asks the engine's clock, which tests can set.
  static DateTime SystemUtcNow();

  constexpr std::int64_t Ticks() const { return _ticks; }
  constexpr DateKind Kind() const { return _kind; }
  DateTime WithKind(DateKind kind) const;  // the same figures
  DateTime ToLocal() const;                // an unspecified date counts as utc
  DateTime ToUtc() const;                  // an unspecified date counts as local

  int Year() const;
  int Month() const;
  int Day() const;
  constexpr int Hour() const { return static_cast<int>(_ticks / TimeSpan::TicksPerHour % 24); }
  constexpr int Minute() const { return static_cast<int>(_ticks / TimeSpan::TicksPerMinute % 60); }
  constexpr int Second() const { return static_cast<int>(_ticks / TimeSpan::TicksPerSecond % 60); }
  constexpr int Millisecond() const { return static_cast<int>(_ticks / TimeSpan::TicksPerMillisecond % 1000); }
  constexpr Engine::DayOfWeek DayOfWeek() const {
    return static_cast<Engine::DayOfWeek>((_ticks / TimeSpan::TicksPerDay + 1) % 7);
  }
  int DayOfYear() const;
  DateTime Date() const;  // its midnight
  constexpr TimeSpan TimeOfDay() const { return TimeSpan::FromTicks(_ticks % TimeSpan::TicksPerDay); }

  // As written, without a change of zone. Seconds and milliseconds are truncated toward zero.
  std::int64_t UnixSeconds() const;
  std::int64_t UnixMilliseconds() const;

  // The day is limited to the last one of its month: a month after 31 January comes the end of February.
  DateTime AddYears(int years) const;
  DateTime AddMonths(int months) const;
  // Rounded to the millisecond.
  DateTime AddDays(double days) const { return *this + TimeSpan::FromDays(days); }
  DateTime AddHours(double hours) const { return *this + TimeSpan::FromHours(hours); }
  DateTime AddMinutes(double minutes) const { return *this + TimeSpan::FromMinutes(minutes); }
  DateTime AddSeconds(double seconds) const { return *this + TimeSpan::FromSeconds(seconds); }
  DateTime AddMilliseconds(double milliseconds) const { return *this + TimeSpan::FromMilliseconds(milliseconds); }
  DateTime operator+(TimeSpan span) const;
  DateTime operator-(TimeSpan span) const;
  constexpr TimeSpan operator-(const DateTime& b) const { return TimeSpan::FromTicks(_ticks - b._ticks); }
  DateTime& operator+=(TimeSpan span) { return *this = *this + span; }
  DateTime& operator-=(TimeSpan span) { return *this = *this - span; }

  constexpr bool operator==(const DateTime& b) const { return _ticks == b._ticks; }
  constexpr auto operator<=>(const DateTime& b) const { return _ticks <=> b._ticks; }

  // d dd ddd dddd, M MM MMM MMMM, yy yyyy, h hh H HH, m mm, s ss, f to fffffff, t tt; texts in quotes and after a
  // backslash stand as written: "yyyy-MM-dd HH:mm:ss".
  std::string ToString(std::string_view pattern, const DateStyle& style = {}) const;
  // 2024-03-07T14:05:09.1230000, followed by Z in utc and by the distance from it in local time.
  std::string ToRoundTrip() const;

  // Reads ISO 8601 (2024-03-07, 2024-03-07T14:05:09.5Z, with a blank for the T) and American dates (3/7/2024 2:05 PM).
  // What names no zone is read as written; what names one comes back in utc.
  static std::optional<DateTime> Parse(std::string_view text);

 private:
  std::int64_t _ticks = 0;
  DateKind _kind = DateKind::Unspecified;
};

int DaysInMonth(int year, int month);

}  // namespace Engine

template <>
struct std::hash<Engine::DateTime> {
  std::size_t operator()(const Engine::DateTime& date) const { return std::hash<std::int64_t>()(date.Ticks()); }
};
