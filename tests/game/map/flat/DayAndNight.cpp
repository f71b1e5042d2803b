/*
 * Checks the night over the flat map and the pictures of the earth beneath it. The night is driven
 * by the start, pause and logout of the flight radar, and read back as a share of the day. The
 * picture tests set the facts of the device before they show the map, then switch between the
 * pictures. The last ones hold back the scheduler's jobs to see what happens while a picture is
 * still loading.
 */
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/Clocks.h"
#include "game/map/flat/NightShiftHandler.h"
#include "game/map/globe/PlanetGeometry.h"
#include "game/services/Records.h"
#include "game/ui/dialogs/Loader.h"
#include "game/world/records/Account.h"
#include "tests/game/map/MapTest.h"

namespace {

using Season = NightShiftHandler::Season;

TEST(MapNight, HasFourSeasons) {
  const struct {
    int month, day;
    Season season;
  } cases[] = {{3, 20, Season::Winter}, {3, 21, Season::Spring}, {6, 20, Season::Spring},  {6, 21, Season::Summer},
               {9, 22, Season::Summer}, {9, 23, Season::Autumn}, {12, 21, Season::Autumn}, {12, 22, Season::Winter}};
  for (const auto& [month, day, season] : cases) {
    EXPECT_EQ(NightShiftHandler::GetSeason(DateTime(2026, month, day, 0, 0, 0)), season) << month << '/' << day;
  }
}

TEST(MapNight, KeepsTheGlobesHourLosesNoTimeAndBeginsAnewAfterALogout) {
  MapTest game;
  APIJSON::USER::AuthenticatedUser user;
  user.multiplier = 6;
  APIJSON::USER::AuthenticatedUser::SetInstance(user);
  MapEvents& radar = *Engine::FindAsset<MapEvents>("map/state/flightRadar");
  const NightShade& night = game.Layer("Night").Require<NightShade>();
  // Sets the clock, then starts and resumes the map as a mode would, and lets one frame apply it.
  const auto start = [&](const DateTime& date) {
    Single<GameTime>().SetTime(date);
    radar.StartMap();
    radar.ResumeMap();
    game.Frames(1);
  };
  // Division is a share of the day, so 86400 turns it into seconds.
  const auto seconds = [] { return NightShiftHandler::Instance()->Division() * 86400; };

  EXPECT_FALSE(night.Object()->Active());
  const DateTime summer(2026, 7, 1, 13, 0, 0);
  start(summer);
  EXPECT_NEAR(seconds(), 12 * 3600 + 60, 0.1);
  // The two longitudes are a full turn apart, hence the 360.
  EXPECT_NEAR(night.Sun().Longitude + 360, PlanetMaths::GetSunLongitudeFromTime(summer), 0.5);
  EXPECT_GT(night.Sun().Latitude, 0);

  // Forcing updates must not push the clock ahead: these thirty and the pause together move it by
  // a single minute.
  for (int i = 0; i < 30; ++i) {
    NightShiftHandler::ForceUpdate();
    game.Frames(3);
  }
  radar.StopMap();
  game.Seconds(7.5);
  start(DateTime(2026, 1, 1, 3, 0, 0));
  // The clock went on from 12:01 to 12:02 and ignored the 3:00 just set. Only after the logout
  // does a start take its hour from the given time again.
  EXPECT_NEAR(seconds(), 12 * 3600 + 120, 0.1);

  radar.StopMap();
  Connection::LogoutSubject().Next();
  game.Seconds(0.5);
  start(DateTime(2026, 1, 1, 3, 0, 0));
  EXPECT_NEAR(seconds(), 2 * 3600 + 60, 0.1);
  EXPECT_LT(night.Sun().Latitude, 0);
}

struct MapPictures : testing::Test {
  void Show(int megabytes) {
    // The facts are set before the map is shown, which is why the fixture holds a plain GameTest
    // and not a MapTest. The loader comes first, too.
    game.Device().facts.largestTexture = 4096;
    game.Device().facts.memoryMegabytes = megabytes;
    game.Show("ui/dialogs/loader").Show("map/flat/map").Frames(2);
  }
  Object& ShowSwitch() {
    Object& option = game.ShowWritten(R"(<object template="map/flat/hdswitch" size="800 88"/>)");
    game.Frames(2);
    return option;
  }
  static bool IsHd() { return Engine::FindFirst<WorldPicture>()->Picture() == EarthFiles::Day; }

  GameTest game;
};

TEST_F(MapPictures, TheStoredChoiceHoldsFromTheStartAndTheLastClickWins) {
  SettingsPlayerPrefs::EnableHDMap.SetValue(true);
  // One megabyte more than in the test of the weak device, which has no choice at 1500.
  Show(1501);
  EXPECT_TRUE(IsHd());
  ShowSwitch();
  game.Tap("HDMap").WaitForRest();
  EXPECT_FALSE(IsHd() || SettingsPlayerPrefs::EnableHDMap.Value());
  EXPECT_EQ(Single<AnalyticsService>().Last("Changement Map")->Find("Resolution")->Text(), "2k");

  auto& button = Engine::FindFirst<Engine::Button>()->Clicked();
  // Three clicks without a frame between them, starting from the small picture: on, off, on. The
  // last one counts, and the loader must not stay up.
  for (int click = 0; click < 3; ++click) button();
  game.Seconds(0.5);
  EXPECT_TRUE(IsHd() && SettingsPlayerPrefs::EnableHDMap.Value());
  EXPECT_FALSE(Loader::Instance()->IsLoading().Value());
}

TEST_F(MapPictures, AWeakDeviceHasNoChoice) {
  SettingsPlayerPrefs::EnableHDMap.SetValue(true);
  Show(1500);
  EXPECT_FALSE(ShowSwitch().Active() || IsHd());
}

TEST_F(MapPictures, ComeFromWorkersWhereFramesDontWaitAndAMissingOneIsLoggedOnce) {
  // Frames no longer wait for the workers, so a picture that was just asked for isn't there yet.
  Engine::Scheduler::Current().SetWaitsForJobs(false);
  EarthFiles& files = Single<EarthFiles>();
  const std::string tile = EarthTiles::PictureOf(24, true);
  game.ExpectError("nowhere.jpg can't be read");
  EXPECT_FALSE(files.Picture(tile) || files.Picture("nowhere.jpg"));
  bool isIdle = false;
  // Idle also comes when a picture failed to load, or whoever waits for it would wait forever.
  files.WhenIdle() | Subscribe([&] { isIdle = true; });
  EXPECT_FALSE(isIdle);
  Engine::Scheduler::Current().SetWaitsForJobs(true);
  game.Frames(2);
  // The missing picture is asked for a second time here, without a second error.
  EXPECT_TRUE(isIdle && files.Picture(tile) && !files.Picture("nowhere.jpg"));
}

TEST_F(MapPictures, OneThatIsForgottenOnItsWayIsDroppedUnlessAskedForAgain) {
  Engine::Scheduler::Current().SetWaitsForJobs(false);
  EarthFiles& files = Single<EarthFiles>();
  const std::string passed = EarthTiles::PictureOf(24, true), back = EarthTiles::PictureOf(25, true);
  for (const std::string& tile : {passed, back}) {
    files.Picture(tile);
    files.Forget(tile);
  }
  // Asked for again while its first load may still be under way, so its arrival counts.
  files.Picture(back);
  Engine::Scheduler::Current().SetWaitsForJobs(true);
  game.Frames(2);
  // Picture would itself ask for the file, so the check uses PictureIfThere.
  EXPECT_FALSE(files.PictureIfThere(passed));
  EXPECT_TRUE(files.PictureIfThere(back));
}

}  // namespace
