/*
 * Checks dates, their text forms and time spans, counted in ticks of 100 nanoseconds. Results
 * outside the years 1 to 9999 throw, while text that can't be read gives an empty result.
 * Conversions between local time and UTC depend on the process's time zone, so one test sets its
 * own and puts the old one back.
 */
#include "engine/base/Date.h"

#include <gtest/gtest.h>

#include <limits>
#include <stdexcept>

using namespace Engine;

TEST(Date, KeepsItsParts) {
  const DateTime date(2024, 2, 29, 14, 5, 9, 123);
  // 738,944 days since 0001-01-01 at 864,000,000,000 ticks, plus 50,709.123 seconds at 10,000,000
  // ticks.
  EXPECT_EQ(date.Ticks(), 638448123091230000);
  EXPECT_EQ(date.Year(), 2024);
  EXPECT_EQ(date.Month(), 2);
  EXPECT_EQ(date.Day(), 29);
  EXPECT_EQ(date.DayOfWeek(), DayOfWeek::Thursday);
  EXPECT_EQ(date.DayOfYear(), 60);
  EXPECT_EQ(date.TimeOfDay(), TimeSpan(0, 14, 5, 9, 123));
  EXPECT_EQ(DateTime::Max().ToString("yyyy-MM-dd HH:mm:ss"), "9999-12-31 23:59:59");
  EXPECT_THROW(DateTime(2023, 2, 29), std::out_of_range);
}

TEST(Date, AddsInsideItsYearsOnly) {
  // A day that the target month lacks becomes that month's last day, so January 31 gives February
  // 29 in a leap year.
  EXPECT_EQ(DateTime(2024, 1, 31, 8).AddMonths(1), DateTime(2024, 2, 29, 8));
  EXPECT_EQ(DateTime(2024, 2, 29).AddYears(-1), DateTime(2023, 2, 28));
  EXPECT_EQ(DateTime(2024, 3, 15).AddMonths(-15), DateTime(2022, 12, 15));
  // 12.6 milliseconds are rounded to 13, not cut to 12.
  EXPECT_EQ(DateTime(2024, 1, 1).AddSeconds(0.0126), DateTime(2024, 1, 1, 0, 0, 0, 13));
  EXPECT_THROW(DateTime::Max().AddDays(1), std::out_of_range);
  EXPECT_THROW(DateTime().AddMonths(-1), std::out_of_range);
  EXPECT_THROW(DateTime().AddSeconds(std::numeric_limits<double>::infinity()), std::out_of_range);
  EXPECT_THROW(DateTime::FromUnixSeconds(std::numeric_limits<std::int64_t>::max()), std::out_of_range);
}

TEST(Date, CountsUnixTimeTowardZero) {
  EXPECT_EQ(DateTime(1970, 1, 1, 0, 0, 10).UnixSeconds(), 10);
  // Half a second before 1970 is -0.5, which becomes 0; rounding down would give -1.
  EXPECT_EQ(DateTime(1969, 12, 31, 23, 59, 59, 500).UnixSeconds(), 0);
  EXPECT_EQ(DateTime::FromUnixMilliseconds(1709812409123), DateTime(2024, 3, 7, 11, 53, 29, 123));
}

TEST(Date, ReadsWhatServersWrite) {
  const DateTime afternoon(2024, 3, 7, 14, 5, 9);
  struct Case {
    const char* text;
    DateTime date;
    DateKind kind = DateKind::Unspecified;
  };
  // Slashed dates put the month first. An offset is taken off to reach UTC: 14:05:09+02:00 is
  // 12:05:09, and -0330 adds three and a half hours. Seven decimals are exactly one tick, and
  // further ones are accepted without effect.
  for (const Case& c : {Case{"2024-03-07 14:05:09", afternoon}, Case{" 2024-03-07T14:05:09 ", afternoon},
                        Case{"2024-03-07", afternoon.Date()}, Case{"03/07/2024 14:05:09", afternoon},
                        Case{"3/7/2024 2:05:09 PM", afternoon}, Case{"3/7/2024 12:05 am", DateTime(2024, 3, 7, 0, 5)},
                        Case{"2024-03-07T14:05:09Z", afternoon, DateKind::Utc},
                        Case{"2024-03-07T14:05:09+02:00", afternoon.AddHours(-2), DateKind::Utc},
                        Case{"2024-03-07T14:05:09-0330", afternoon.AddHours(3.5), DateKind::Utc},
                        Case{"2024-03-07 14:05:09.1234567", afternoon + TimeSpan::FromTicks(1234567)},
                        Case{"2024-03-07 14:05:09.000000000000000000001", afternoon}}) {
    const auto date = DateTime::Parse(c.text);
    ASSERT_TRUE(date) << c.text;
    EXPECT_EQ(*date, c.date) << c.text;
    // Compared on its own because equality ignores the kind: the same afternoon matches both
    // Unspecified and Utc results above.
    EXPECT_EQ(date->Kind(), c.kind) << c.text;
  }
  // Refused cases include an hour without minutes, a two-digit year and hour 13 together with PM.
  for (const char* text :
       {"", "soon", "0000-00-00 00:00:00", "2023-02-29", "2024-13-01", "2024-03-07 25:00", "2024-03-07 14",
        "2024-03-0714:05", "7/2024", "3/7/24", "2024-03-07 13:00 PM", "2024-03-07 14:05:09 tomorrow", "20240307"}) {
    EXPECT_FALSE(DateTime::Parse(text)) << text;
  }
}

TEST(Date, WritesPatterns) {
  const DateTime date(2024, 3, 7, 0, 5, 9, 12);
  EXPECT_EQ(date.ToString("hh:mm tt ddd MM/dd/yyyy"), "12:05 AM Thu 03/07/2024");
  // Six f's write microseconds, so 12 milliseconds become 012000.
  EXPECT_EQ(date.ToString("yyMMddHHmmssffffff"), "240307000509012000");
  // Quotes and the backslash keep letters from being read as pattern letters.
  EXPECT_EQ(date.ToString("d MMMM 'of' yyyy \\d"), "7 March of 2024 d");
  DateStyle german;
  german.dateSeparator = ".";
  // Days count from Sunday as 0, so 4 is Thursday. The '/' in a pattern stands for the style's
  // separator, here a dot.
  german.shortDays[4] = "Do";
  EXPECT_EQ(date.ToString("HH:mm ddd dd/MM/yyyy", german), "00:05 Do 07.03.2024");
}

TEST(Date, SurvivesTheRoundTrip) {
  const DateTime local = DateTime(2024, 7, 1, 12, 30, 0, 5, DateKind::Utc).ToLocal();
  EXPECT_EQ(local.ToUtc(), DateTime(2024, 7, 1, 12, 30, 0, 5));
  for (const DateTime& date : {local, local.ToUtc(), local.WithKind(DateKind::Unspecified)}) {
    const auto read = DateTime::Parse(date.ToRoundTrip());
    ASSERT_TRUE(read);
    // Local time is written with its offset, so it's read back as the same moment in UTC.
    EXPECT_EQ(*read, date.Kind() == DateKind::Local ? date.ToUtc() : date);
  }
}

TEST(Date, KnowsSummerTimeOfTheZone) {
  const char* zone = getenv("TZ");
  // Copied before setenv, which may invalidate the text that getenv pointed to.
  const std::string before = zone ? zone : "";
  // POSIX turns the sign round: CET-1 is one hour ahead of UTC. Summer time runs from the last
  // Sunday of March to the last Sunday of October. The C library takes up the change at tzset.
  setenv("TZ", "CET-1CEST,M3.5.0,M10.5.0/3", 1);
  tzset();
  EXPECT_EQ(DateTime(2024, 7, 1, 12, 0, 0, 0, DateKind::Utc).ToLocal().Hour(), 14);
  EXPECT_EQ(DateTime(2024, 1, 1, 12, 0, 0, 0, DateKind::Utc).ToLocal().ToRoundTrip(),
            "2024-01-01T13:00:00.0000000+01:00");
  EXPECT_EQ(DateTime(2024, 7, 1, 12, 0, 0, 0, DateKind::Local).ToUtc().Hour(), 10);
  zone ? setenv("TZ", before.c_str(), 1) : unsetenv("TZ");
  tzset();
}

TEST(TimeSpan, SplitsIntoParts) {
  const TimeSpan span(1, 5, 3, 7);
  EXPECT_EQ(span.Days(), 1);
  EXPECT_EQ(span.Hours(), 5);
  EXPECT_EQ(span.Minutes(), 3);
  // A negative span carries its sign into its parts.
  EXPECT_EQ((-span).Seconds(), -7);
  EXPECT_DOUBLE_EQ(TimeSpan(1, 30, 0).TotalHours(), 1.5);
  // Far more days than 64-bit ticks can count must still give a large span, not wrap round to a
  // negative one.
  EXPECT_GT(TimeSpan::FromDays(1e300), TimeSpan::FromDays(1e6));
}
