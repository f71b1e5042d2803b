/*
 * Checks what leaves the game through its tracking helpers: analytics events, attribution tokens,
 * push tags and the keys of the crash reporter. Each test creates a game, calls a static helper
 * and then reads what the matching service recorded, which it finds through Single. Much of the
 * checking is about form, since names are cut, values become text or wider numbers, and access
 * tokens are masked on the way. The crash keys also depend on order, because the reporter takes
 * none before its start component has run.
 */
#include <gtest/gtest.h>

#include "game/foundation/Doors.h"
#include "game/foundation/text/FeatureExceptions.h"
#include "game/services/AdjustUtils.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/services/OneSignalHelper.h"
#include "game/services/Records.h"
#include "game/services/TrackingTools.h"
#include "game/services/providers/Attribution.h"
#include "game/services/providers/HousePush.h"
#include "game/world/UserInfoContainer.h"
#include "tests/support/GameTest.h"

using TrackingTools::TrackEvent;

TEST(TrackingTools, CutsLongNames) {
  const GameTest game;
  std::string longest;  // counted in letters, not in bytes
  for (int i = 0; i < 40; ++i) longest += "é";
  TrackEvent(longest);
  // The 41st letter is cut off, so both calls count under the same name of 40 letters.
  TrackEvent(longest + "!");
  EXPECT_EQ(Single<AnalyticsService>().Count(longest), 2);
}

TEST(TrackingTools, SendsValuesWithTheirTypes) {
  const GameTest game;
  // Reads the newest event at each call, so it has to be called after the TrackEvent it checks.
  const auto last = [] { return Single<AnalyticsService>().Events().back().parameters; };

  TrackEvent("event", true);
  // A truth value is sent as the text "True", while whole numbers below widen to 64 bits and
  // fractions stay doubles.
  EXPECT_EQ(last(), AnalyticsParameters({{"value", "True"}}));
  TrackEvent("event", 12);
  EXPECT_EQ(last(), AnalyticsParameters({{"value", std::int64_t{12}}}));
  TrackEvent("event", 2.5);
  EXPECT_EQ(last(), AnalyticsParameters({{"value", 2.5}}));
  TrackEvent("event", "mode", "pro");
  EXPECT_EQ(last(), AnalyticsParameters({{"mode", "pro"}}));
  TrackEvent("event", {{"id", 7}, {"type", "bid"}});
  EXPECT_EQ(last(), AnalyticsParameters({{"id", std::int64_t{7}}, {"type", "bid"}}));
}

TEST(TrackingTools, TellsTheEnginesServiceEverythingAsItIs) {
  const GameTest game;
  const std::string name(50, 'a');
  // The two services get different forms of one event. The engine's gets all 50 letters and the
  // number 7, the other one the first 40 letters and the text "7".
  TrackingTools::AnalyticsTrackEvent(name, {}, {{{"level", 7}}});

  const AnalyticsEvent& whole = Single<EngineAnalytics>().events.All().back();
  EXPECT_EQ(whole.name, name);
  EXPECT_EQ(whole.parameters, AnalyticsParameters({{"level", std::int64_t{7}}}));
  const AnalyticsEvent* sent = Single<AnalyticsService>().Last(name.substr(0, 40));
  ASSERT_TRUE(sent);
  EXPECT_EQ(sent->parameters, AnalyticsParameters({{"level", "7"}}));
}

TEST(TrackingTools, CountsTheAirlinesStars) {
  const GameTest game;
  // No airline is known yet, and the parameter is still sent, with 0 stars.
  EXPECT_EQ(FirebaseConstants::Parameters::GetStarParameter(), AnalyticsParameter("stars", 0));
  auto airline = Make<APIJSON::AIRLINE::Airline>();
  airline->profile = Make<APIJSON::AIRLINE::Profile>();
  airline->profile->stars = 6;
  Single<UserInfoContainer>().UpdateAirline(airline);
  EXPECT_EQ(FirebaseConstants::Parameters::GetStarParameter(), AnalyticsParameter("stars", 6));
}

TEST(AdjustUtils, SendsTheTokensOfTheWorkshop) {
  const GameTest game;
  const auto& tokens = Trackings::Adjust::AdjustTokensScriptable::Instance();
  for (const auto& token :
       {tokens.WorkshopGiftToken(), tokens.WorkshopBoughtToken(), tokens.GiftToken(), tokens.SpentTravelCardToken()}) {
    AdjustUtils::TrackEvent(token);
    // Only asks that some token arrived, so a changed token passes and an empty one fails.
    EXPECT_FALSE(Single<HouseAttribution>().tokens.All().back().empty());
  }
}

TEST(OneSignalHelper, SendsTexts) {
  const GameTest game;
  OneSignalHelper::SendTag(OneSignalTags::UseAlliance, true);
  OneSignalHelper::SendTag(OneSignalTags::AgendaId, 3);
  // Tags hold nothing but text: true becomes "True" with a capital and 3 becomes "3".
  EXPECT_EQ(Single<HousePush>().Tags(),
            (OrderedMap<std::string, std::string>{{"UseAlliance", "True"}, {"AgendaId", "3"}}));
}

class CrashKeys : public testing::Test {
 protected:
  // The start component is found by its class name and does its work once added to an object. The
  // name must be a registered one, as the result is dereferenced at once.
  void StartReporter() { Object::New("Start")->Add(*Engine::FindComponentClass("CrashlyticsInit")); }
  static std::string Key(std::string_view key) { return Single<CrashReporter>().Key(key); }

  GameTest game;
};

TEST_F(CrashKeys, AreDroppedUntilTheReporterWorks) {
  CrashlyticsCustomKeys::SetScreenKey("HomeScreen");
  // The reporter has not started, so the key does not reach it. The helper itself still remembers
  // the screen, as the next check shows.
  EXPECT_EQ(Key("Screen"), "");
  EXPECT_EQ(CrashlyticsCustomKeys::GetCurrentScreenKey(), "HomeScreen");

  // Has to be set before the start, which passes the device's id to analytics as the user id.
  game.Device().facts.uniqueId = "phone-1";
  StartReporter();
  CrashlyticsCustomKeys::SetScreenKey("HelpPanel");
  EXPECT_EQ(Key("Screen"), "HelpPanel");
  EXPECT_TRUE(Single<AnalyticsService>().IsCollecting());
  EXPECT_EQ(Single<AnalyticsService>().UserId(), "phone-1");
}

TEST_F(CrashKeys, ExchangeThePreviousScreenWithTheCurrentOne) {
  StartReporter();
  CrashlyticsCustomKeys::SetScreenKey("HomeScreen");
  CrashlyticsCustomKeys::SetScreenKey("HelpPanel");
  // The two screens change places instead of one being dropped, so a second call leads back to
  // HelpPanel.
  CrashlyticsCustomKeys::SetPreviousScreenKey();
  EXPECT_EQ(Key("Screen"), "HomeScreen");
  CrashlyticsCustomKeys::SetPreviousScreenKey();
  EXPECT_EQ(Key("Screen"), "HelpPanel");
}

TEST_F(CrashKeys, TellAddressesWithoutTheirTokens) {
  StartReporter();
  // Only the value of access_token is masked; its name and the page parameter stay readable.
  // Several addresses are joined with a comma, and an empty list clears the key.
  CrashlyticsCustomKeys::SetUrlCalledKey(
      {"http://a.example/api/7/hub?access_token=secret&page=2", "http://a.example/b"});
  EXPECT_EQ(Key("UrlCalled"), "http://a.example/api/7/hub?access_token=***&page=2, http://a.example/b");
  CrashlyticsCustomKeys::SetUrlCalledKey({});
  EXPECT_EQ(Key("UrlCalled"), "");
}

TEST_F(CrashKeys, ComeFromTheFloorsBelowToo) {
  StartReporter();
  Doors::SetCrashKey("Localization", "fr-FR");
  EXPECT_EQ(Key("Localization"), "fr-FR");
  // An error line fails a test unless it was announced, so this comes before the report.
  game.ExpectError("No such picture");
  Doors::ReportException(ImageCustomException("No such picture"));
  ASSERT_EQ(Single<CrashReporter>().Exceptions().size(), 1u);
}
