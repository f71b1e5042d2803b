/*
 * Tests how dates from the server are read, how dates, hours and durations are written in several
 * languages, and how the server's and the game's clocks run on after they are set. The clocks and
 * the texts are reached through Single, so a time or language set in one place is what the
 * formatting calls see afterwards. Every test starts with a GameTest, which also supplies the
 * device, the passing of time and the list of expected errors.
 */
#include "game/foundation/text/Dates.h"

#include "game/foundation/Doors.h"
#include "game/foundation/text/Clocks.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/utils/CustomException.h"
#include "tests/support/GameTest.h"

namespace {

using namespace CVTools;
using Language = LanguageEnum::Language;

TEST(Dates, OfTheServerAreReadAsWritten) {
  GameTest game;
  EXPECT_EQ(GetDateTime("2024-03-07 14:05:09.000000"), DateTime(2024, 3, 7, 14, 5, 9));
  EXPECT_EQ(GetDateTime("3/7/2024"), DateTime(2024, 3, 7));
  EXPECT_EQ(TimeStamp(DateTime(1970, 1, 1, 0, 0, 10)), 10);
  // Half a second before 1970 is cut towards zero and gives 0, not -1.
  EXPECT_EQ(TimeStamp(DateTime(1969, 12, 31, 23, 59, 59, 500)), 0);
  EXPECT_EQ(TimestampToDatetime(10), DateTime(1970, 1, 1, 0, 0, 10));
  // Whole hours count: 1 h 59 min gives 1.
  EXPECT_EQ(TimeBetweenTwoDateHours(DateTime(2024, 1, 1, 10, 59), DateTime(2024, 1, 1, 9)), 1);
}

TEST(Dates, ThatCantBeReadAreReportedAndSetNoClock) {
  GameTest game;
  std::vector<std::string> reports;
  Lifetime lifetime;
  Doors::ReportException.Open(lifetime, [&](const CustomException& report) { reports.push_back(report.what()); });
  Single<ServerTime>().SetTime(DateTime(2024, 3, 7));

  // An unreadable date logs two errors, both announced before the call that causes them, but
  // passes through the door once. Two bad dates therefore leave two reports.
  game.ExpectError("date = soon");
  game.ExpectError("The date <soon> couldn't be parsed with CVTools GetDateTime");
  EXPECT_EQ(GetDateTime("soon"), DateTime(1970, 1, 1));
  game.ExpectError("date = ");
  game.ExpectError("The date <> couldn't be parsed with CVTools GetDateTime");
  // GetDateTime answers 1970 for a text it can't read, but the clock must not take that over: it
  // keeps the date set before.
  Single<ServerTime>().SetTime("");
  EXPECT_EQ(reports.size(), 2u);
  EXPECT_EQ(Single<ServerTime>().Time(), DateTime(2024, 3, 7));
}

TEST(Durations, AreWrittenInTheirTwoLargestUnits) {
  GameTest game;
  struct Case {
    TimeSpan span;
    bool light;
    bool showDays;
    bool showBothUnits;
    const char* text;
  };
  // With light the largest unit stands alone, so 3 h 7 min reads 03h. Without showDays the days go
  // into the hours, so one day reads 24h 00m. Without showBothUnits the second number stays but
  // loses its blank and its letter, as in 1d05.
  for (const Case& c : std::vector<Case>{
           {{1, 5, 3, 0}, false, true, true, "1d 05h"},
           {{1, 5, 3, 0}, false, true, false, "1d05"},
           {{1, 0, 0, 0}, false, false, true, "24h 00m"},
           {{3, 7, 0}, false, true, true, "03h 07m"},
           {{3, 7, 0}, true, true, true, "03h"},
           {{0, 7, 5}, false, true, true, "07m 05s"},
           {{0, 0, 59}, false, true, true, "59s"},
           {{}, false, true, true, "00s"},
       }) {
    EXPECT_EQ(FormatTime(c.span, {c.light, c.showDays, c.showBothUnits}), c.text);
  }
}

TEST(Durations, FindTheirWordsByThemselves) {
  GameTest game;
  // 93,900 seconds are one day, 2 hours and 5 minutes; the day isn't shown.
  EXPECT_EQ(GetTimeFromSeconds(86400 + 7500), "02h05");
}

TEST(Durations, InMonthsHaveYears) {
  GameTest game;
  EXPECT_EQ(FormatMonthDate(0.0005), "Less than a month");
  // Without a part for years the blank before the months remains.
  EXPECT_EQ(FormatMonthDate(3), " 3 mo");
  EXPECT_EQ(FormatMonthDate(12), "1 yr");
  EXPECT_EQ(FormatMonthDate(14), "1 yr 2 mo");
}

TEST(ElapsedTime, GoesByTheCalendar) {
  GameTest game;
  // A month after 31 January is cut to 29 February in a leap year, so this span is a full month.
  EXPECT_EQ(GetElapsedTime(DateTime(2024, 1, 31), DateTime(2024, 2, 29)), "1M ");
  // Counted forward from the start: a year to 30 November 2023, a month to 30 December, a day to
  // 31 December, 23 hours to 09:00 on 1 January, then 30 minutes.
  EXPECT_EQ(GetElapsedTime(DateTime(2022, 11, 30, 10), DateTime(2024, 1, 1, 9, 30)), "1Y 1M 1D 23H 30M ");
  // Seconds aren't written, so a span below a minute gives an empty text.
  EXPECT_EQ(GetElapsedTime(DateTime(2024, 1, 1), DateTime(2024, 1, 1, 0, 0, 50)), "");
  LocalizationHelper::ChangeLanguage(Language::German);
  EXPECT_EQ(GetElapsedTime(DateTime(2022, 1, 1), DateTime(2023, 1, 3, 2)), "1J 2T 2S ");
}

TEST(Dates, AreWrittenInThePlayersStyle) {
  GameTest game;
  // An afternoon hour with single digits for day, month and minute shows the order of day and
  // month, the leading zeros and the 12 or 24 hours of a style.
  const DateTime date(2024, 3, 7, 14, 5, 9);
  const std::vector<std::array<std::string, 4>> texts = {
      {"English", "3/7/2024 2:05:09 PM", "3/7/2024 2:05 PM", "Thu March"},
      {"French", "07/03/2024 14:05:09", "07/03/2024 14:05", "jeu. mars"},
      {"Indonesian", "07/03/2024 14.05.09", "07/03/2024 14.05", "Kam Maret"},
  };
  for (const auto& [language, whole, shorter, words] : texts) {
    Single<Texts>().SetLanguage(language);
    EXPECT_EQ(GetStringFormatedFromDate(date), whole);
    EXPECT_EQ(GetStringFormatedFromDateWithFormat("g", date), shorter);
    EXPECT_EQ(GetStringFormatedFromDateWithFormat("ddd MMMM", date), words);
  }
  // The digits are year, month and day: 2024 * 10000 + 3 * 100 + 7.
  EXPECT_EQ(DateTimeExtensions::ToJapaneseIntegerFormat(date), 20240307);
}

TEST(LocalizedHour, HasTwelveHoursInEnglish) {
  GameTest game;
  game.Device().facts.language = "en-US";
  // The last argument keeps the minutes of a full hour: without it 14:00 reads 02, with it
  // midnight reads 12:00.
  EXPECT_EQ(LocalizationHelper::GetLocalizedHour(14, 0, false), "02[sub]PM[/sub]");
  EXPECT_EQ(LocalizationHelper::GetLocalizedHour(0, 0, true), "12:00[sub]AM[/sub]");
  LocalizationHelper::ChangeLanguage(Language::French);
  EXPECT_EQ(LocalizationHelper::GetLocalizedHour(14, 5, false), "14h05");
  EXPECT_EQ(LocalizationHelper::GetLocalizedHour(14, 0, false), "14h");
  // The day is counted into the hours: 24 + 2 = 26.
  EXPECT_EQ(LocalizationHelper::GetHoursMinutesText(TimeSpan(1, 2, 3, 0)), "26 h 03 min");
  EXPECT_EQ(LocalizationHelper::GetDayInitial(DayOfWeek::Sunday), "D");
}

TEST(Clocks, GoOnBetweenReplies) {
  GameTest game;
  Lifetime lifetime;
  Doors::TimeMultiplier.Open(lifetime, [] { return 12; });
  Single<ServerTime>().SetTime("2024-03-04 00:00:00");
  Single<GameTime>().SetTime("2024-03-03 22:30:00");
  // Days are numbered from Monday as 0, so Sunday, 3 March 2024, is 6.
  EXPECT_EQ(Single<GameTime>().TodayDayId(), 6);
  game.Seconds(600);
  EXPECT_NEAR((Single<ServerTime>().Time() - DateTime(2024, 3, 4)).TotalSeconds(), 600, 1);
  // With the multiplier 12, 600 seconds are two hours of game time: 22:30 becomes 00:30 the next
  // day, 1,800 seconds after midnight.
  EXPECT_NEAR((Single<GameTime>().Time() - DateTime(2024, 3, 4)).TotalSeconds(), 1800, 1);
  EXPECT_EQ(Single<GameTime>().TodayDayId(), 0);
}

TEST(ServerTime, IsThisDevicesUntilTheFirstReply) {
  GameTest game;
  // The exact comparison holds because the game's clock stands still between the two readings.
  EXPECT_EQ(Single<ServerTime>().Time(), game.Game().Clock().UtcNow());
}

}  // namespace
