#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "game/foundation/Engine.h"

// Dates are compared and written as the server gives them: none is ever moved to another zone.
namespace CVTools {

// A date of the server. One that can't be read is reported to the crash reporter.
std::optional<DateTime> ReadDateTime(std::string_view date);
// The same, with the first moment of 1970 for one that can't be read: a countdown to it has ended.
DateTime GetDateTime(std::string_view date);

std::int64_t TimeStamp();  // now
std::int64_t TimeStamp(const DateTime& date);
DateTime TimestampToDatetime(std::int64_t timestampInSeconds);
double ConvertToUnixTimestampSeconds(const DateTime& date);  // whole ones
double ConvertToUnixTimestampMinutes(const DateTime& date);  // whole ones
double ConvertToUnixTimestampHours(const DateTime& date);    // with their fraction
double ConvertToUnixTimestampDays(const DateTime& date);     // whole ones

// From d2 to d1. Minutes and days count the borders between the two, hours what has gone by.
double TimeBetweenTwoDateTimeSeconds(const DateTime& d1, const DateTime& d2);
double TimeBetweenTwoDateMinutes(const DateTime& d1, const DateTime& d2);
double TimeBetweenTwoDateHours(const DateTime& d1, const DateTime& d2);
double TimeBetweenTwoDateTimeDays(const DateTime& d1, const DateTime& d2);

std::string GetStringFormatedFromDate(const DateTime& date);
// "d" is the short date, "g" the short date and time; anything else a pattern of DateTime::ToString.
std::string GetStringFormatedFromDateWithFormat(std::string_view format, const DateTime& date);

struct TimeOptions {
  bool light = false;          // the first unit alone: "03h"
  bool showDays = false;       // "1d05", not "29h00"
  bool showBothUnits = false;  // "03h 07m"
};
// The two largest units: "03h07".
std::string FormatTime(TimeSpan timeSpan, TimeOptions options = {});
std::string FormatTime(const DateTime& dateTime, bool light);  // its time of day
std::string GetTimeFromSeconds(int seconds);                   // 02h05 of the day
std::string FormatMonthDate(double monthValue);                // "1 yr 2 mo"
// By the calendar: "1Y 2M 3D ". Every part ends with a blank, zeros are left out.
std::string GetElapsedTime(const DateTime& from, const DateTime& to);

}  // namespace CVTools

namespace DateTimeExtensions {

int ToJapaneseIntegerFormat(const DateTime& dateTime);  // 20240305
std::string ToStringJapaneseIntegerFormat(const DateTime& dateTime);

}  // namespace DateTimeExtensions
