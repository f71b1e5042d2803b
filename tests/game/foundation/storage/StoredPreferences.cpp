/*
 * Checks preferences that outlive a session: their defaults, the airline they belong to, and the
 * timing of the question put to guests. The values go through the shared preferences store, so
 * some tests read or write its raw entries directly. Which airline is meant depends on the
 * _id_player set in API_CV_Info at the time of the call.
 */
#include "game/foundation/storage/StoredPreferences.h"

#include <gtest/gtest.h>

#include "tests/support/GameTest.h"

namespace {

TEST(StoredPreferences, ReadTheirDefaultsUntilTheyAreSet) {
  GameTest game;
  EXPECT_EQ(SettingsPlayerPrefs::DurationSelectionFinder.Value(), 60);
  // Zero is a value like any other: once set, it must not be mistaken for "not set" and give 60
  // again.
  SettingsPlayerPrefs::DurationSelectionFinder.SetValue(0);
  EXPECT_EQ(SettingsPlayerPrefs::DurationSelectionFinder.Value(), 0);

  EXPECT_EQ(SettingsPlayerPrefs::GetPopupDisplayPreference("HubList"), ListDisplayMode::Horizontal);
  SettingsPlayerPrefs::SavePopupDisplayPreference("HubList", ListDisplayMode::Vertical);
  EXPECT_EQ(SettingsPlayerPrefs::GetPopupDisplayPreference("HubList"), ListDisplayMode::Vertical);

  EXPECT_EQ(SettingsPlayerPrefs::ResolutionSettings(), "");
  SettingsPlayerPrefs::SetResolutionSettings(ResolutionName::Medium);
  EXPECT_EQ(SettingsPlayerPrefs::ResolutionSettings(), "Medium");
}

// The airline's id is part of the entry's name, as in "LastAirlineCall 1", so airline 2 finds
// nothing of what airline 1 saved. The time is kept as Unix seconds in text.
TEST(StoredPreferences, BelongToTheirAirline) {
  GameTest game;
  Single<API_CV_Info>()._id_player = 1;
  CVPlayerPrefs::SetLastAirlineInfoCall(DateTime::FromUnixSeconds(1700000000));
  CVPlayerPrefs::SawFinderReward();
  Single<API_CV_Info>()._id_player = 2;
  EXPECT_EQ(CVPlayerPrefs::LastAirlineCall(), "");
  EXPECT_FALSE(CVPlayerPrefs::HasSeenFinderReward());
  EXPECT_EQ(game.Preferences().GetText("LastAirlineCall 1"), "1700000000");
}

TEST(StoredPreferences, TellAtOnceWhatWasTried) {
  GameTest game;
  EXPECT_FALSE(CVPlayerPrefs::HasTriedRoutesFinderFeature().Value());
  CVPlayerPrefs::FlagHasTriedRoutesFinder();
  EXPECT_TRUE(CVPlayerPrefs::HasTriedRoutesFinderFeature().Value());
}

class GuestQuestions : public testing::Test {
 protected:
  // The player is the airline of the tutorial and has a guest key. This has to stand before
  // HandleCredentialChanges() is called.
  GuestQuestions() {
    Single<API_CV_Info>()._id_player = 7;
    CVPlayerPrefs::TutorialAirlineId.SetValue(7);
    SettingsPlayerPrefs::SetGuestKey("GUEST");
  }
  // The game's clock begins at noon.
  std::string AskedAt(int hour, int minute) {
    game.Game().Clock().SetUtcNow(DateTime(2026, 6, 1, hour, minute));
    CVPlayerPrefs::HandleCredentialChanges();
    return game.Preferences().GetText("LastIDAsked");
  }
  GameTest game;
};

// After a question at 12:00, 13:59 is too early and 14:00, exactly two hours later, is enough.
// During the tutorial nothing is asked, however long ago the last one was.
TEST_F(GuestQuestions, ComeEveryTwoHoursAtMost) {
  EXPECT_EQ(AskedAt(12, 0), "06/01/2026 12:00");
  EXPECT_EQ(AskedAt(13, 59), "06/01/2026 12:00");
  EXPECT_EQ(AskedAt(14, 0), "06/01/2026 14:00");
  Single<API_CV_Info>().IsInTuto = true;
  EXPECT_EQ(AskedAt(18, 0), "06/01/2026 14:00");
}

// The unreadable entry is deleted and nothing is written in its place during the same call, so the
// result is empty.
TEST_F(GuestQuestions, BeginAnewAfterADateThatCantBeRead) {
  game.Preferences().SetText("LastIDAsked", "yesterday");
  game.ExpectError("deleting current PlayerPref");
  game.ExpectError("value is: yesterday, deleting now!");
  EXPECT_EQ(AskedAt(12, 0), "");
}

}  // namespace
