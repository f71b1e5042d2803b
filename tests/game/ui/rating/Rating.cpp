/*
 * Follows the question whether the player likes the game through its answers and checks what is
 * left in the preferences. The stored date, the version and the flags decide whether a later
 * request brings the question up again, so the tests move the clock and edit those preferences
 * between requests. The device records store pages and opened addresses, which show where an
 * answer has led.
 */
#include "game/api/VersionCode.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/ui/rating/RatingPopupManager.h"
#include "tests/support/PopupTest.h"

namespace {

struct Rating : PopupTest {
  Rating() { game.Game().Clock().SetUtcNow({2026, 6, 1, 12, 0, 0}); }

  // Requests the popup and tells whether the question can be read two frames later; a refused
  // request simply gives false.
  bool Asks() {
    RatingPopupManager::OpenRatingPopup();
    game.Frames(2);
    return CanRead("Do you like Rezuriv?");
  }
  int RatedVersion() { return game.Preferences().GetInt("LastRatedVersion"); }
};

TEST_F(Rating, LeadsWhoeverLikesTheGameToItsStorePage) {
  ASSERT_TRUE(Asks());
  // The month comes first in the stored date, and the time is that of the clock set in the
  // constructor.
  EXPECT_EQ(game.Preferences().GetText("LastRatedAskedDate"), "06/01/2026 12:00");
  game.Tap("I like it").WaitFor("Rate the game").Tap("Rate").WaitForRest();
  EXPECT_EQ(game.Device().storePages.size(), 1u);
  EXPECT_EQ(game.Preferences().GetInt("LoveAPP"), 1);
  EXPECT_EQ(game.Preferences().GetInt("RatingAsked"), 1);
  EXPECT_EQ(RatedVersion(), 30692);
  EXPECT_FALSE(MicroPopup::IsMicroPopupOpen());
}

TEST_F(Rating, LetsTheOthersWriteToTheSupport) {
  ASSERT_TRUE(Asks());
  game.Tap("Not really").WaitFor("What can we do better?").Tap("Write").WaitForRest();
  ASSERT_EQ(game.Device().openedAddresses.size(), 1u);
  EXPECT_TRUE(game.Device().openedAddresses[0].starts_with(
      "mailto:support@rezuriv.example?subject=Avis%20Rezuriv&body=App%20Version%20%3A%20"));
  // Writing to the support leaves LoveAPP unset, but the version is stored all the same.
  EXPECT_FALSE(game.Preferences().Has("LoveAPP"));
  EXPECT_EQ(RatedVersion(), 30692);
}

TEST_F(Rating, StaysAwayAfterANoUntilTheNextVersionAndFiftyDays) {
  ASSERT_TRUE(Asks());
  game.Tap("Close").WaitForRest();
  EXPECT_EQ(RatedVersion(), 30692);
  EXPECT_FALSE(game.Preferences().Has("RatingAsked"));

  game.Game().Clock().SetUtcNow({2026, 7, 22, 12, 0, 0});  // 51 days later
  // The days have passed, but the version is still the one stored with the answer, and that alone
  // keeps the question away.
  EXPECT_FALSE(Asks());
  // Now the version differs and only the days matter: 1 June to 20 July is 49 days, too few, and
  // to 22 July 51, enough.
  game.Preferences().SetInt("LastRatedVersion", 30691);
  game.Preferences().SetInt("RatingAsked", 1);
  game.Game().Clock().SetUtcNow({2026, 7, 20, 12, 0, 0});  // 49 days
  EXPECT_FALSE(Asks());
  game.Game().Clock().SetUtcNow({2026, 7, 22, 12, 0, 0});
  EXPECT_TRUE(Asks());
  // The 1 written above is gone, so asking anew clears the former answer.
  EXPECT_FALSE(game.Preferences().Has("RatingAsked"));
}

TEST_F(Rating, AsksAgainWhenTheStoredDateIsBroken) {
  game.Preferences().SetText("LastRatedAskedDate", "yesterday");
  game.ExpectError("LastRatedAskedDate couldn't be parsed in RatingPopupManager, value is: yesterday");
  // A date that can't be read doesn't block the question; it counts as if nothing stood in the
  // way.
  EXPECT_TRUE(Asks());
}

}  // namespace
