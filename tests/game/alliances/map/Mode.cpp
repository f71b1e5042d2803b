/*
 * Tests what starting and stopping the alliance map does: which of two scenes is loaded, whether
 * the alliance's routes are kept, and which map is alive after the server fails. The tests start
 * the map through its MapEvents asset and then read scenes, routes and map state. Start lets two
 * seconds pass, so an answer has to be scripted, held or refused before it.
 */
#include <gmock/gmock.h>

#include "engine/ui/Toggle.h"
#include "game/services/Records.h"
#include "game/world/AlliancesRoutesData.h"
#include "tests/game/alliances/map/AllianceWorld.h"

namespace {

struct AlliancesMode : AllianceWorld {
  AlliancesMode() {
    game.AddAsset("scenes/Alliances", "<scene/>").AddAsset("scenes/AlliancesOnBoarding", "<scene/>");
    game.Show("alliances/map/resumer").Frames(2);
  }

  void Start() {
    mode.StartMap();
    game.Seconds(2);
  }
  std::string Loaded() {
    const auto& scenes = game.Seconds(1).Game().Scenes();
    // With both scenes loaded this gives "ownonboarding", so a match with one word also proves
    // that the other scene is gone.
    return Format("{0}{1}", scenes.IsLoaded("Alliances") ? "own" : "",
                  scenes.IsLoaded("AlliancesOnBoarding") ? "onboarding" : "");
  }

  MapEvents& mode = Named<MapEvents>("map/state/alliances");
};

TEST_F(AlliancesMode, LoadsTheSceneThatFitsAndUnloadsWhicheverIsThere) {
  CV_JSON_Alliance::MyAllianceRoutesBase routes;
  routes.allianceRoutes = {{70, 72, 1, true}};
  Answer("/myallianceroutes", routes);
  Start();
  EXPECT_EQ(Loaded(), "own");
  EXPECT_EQ(mode.State().Value(), MapState::Resumed);
  // The single route from the server is stored as two entries.
  EXPECT_EQ(Single<AlliancesRoutesData>().AllianceRoutes().Value()->size(), 2u);

  // The alliance is lost while its scene is loaded. Stopping has to unload that scene, although a
  // start would now choose the other one.
  own = {};
  Mine().ResetAllianceProfile();
  mode.StopMap();
  EXPECT_EQ(Loaded(), "");
  EXPECT_FALSE(Single<AlliancesRoutesData>().AllianceRoutes().Value());

  Start();
  EXPECT_EQ(Loaded(), "onboarding");
  // This is still the request of the first start, as a player without an alliance asks for no
  // routes.
  EXPECT_EQ(game.Server().Count("/myallianceroutes"), 1);
}

TEST_F(AlliancesMode, TakesNoRoutesOfAnAllianceThatWasLeftBeforeTheyCame) {
  CV_JSON_Alliance::MyAllianceRoutesBase routes;
  routes.allianceRoutes = {{70, 72, 1, true}};
  Answer("/myallianceroutes", routes);
  game.Server().Hold("/myallianceroutes");
  Start();
  // The request must be under way at this point, or the missing routes at the end would prove
  // nothing.
  ASSERT_EQ(game.Server().Count("/myallianceroutes"), 1);
  Mine().ResetAllianceProfile();
  game.Server().Release();
  game.Server().Hold("/images/");
  game.Seconds(1);
  EXPECT_FALSE(Single<AlliancesRoutesData>().AllianceRoutes().Value());
}

TEST_F(AlliancesMode, GivesWayToTheRadarWhenTheAllianceCantBeHad) {
  game.ExpectError("No way");
  Refuse("/alliance/myAlliance", 20);
  Start();
  EXPECT_EQ(Loaded(), "");
  EXPECT_TRUE(Named<MapEvents>("map/state/flightRadar").IsMapAlive());
}

TEST_F(AlliancesMode, StaysWhenItsRoutesDontComeAndOnlyALongWaitMeansThatTheyAreTooMany) {
  game.ExpectError("Network error");
  game.ExpectError("The connection was lost.");
  game.Server().FailOnce("/myallianceroutes");
  Start();
  game.WaitFor("The connection was lost.").Tap("OK");
  EXPECT_TRUE(mode.IsMapAlive());

  mode.StopMap();
  EXPECT_EQ(Loaded(), "");
  // This time the request isn't failed but left unanswered, and the long wait leads to a different
  // message than the lost connection did.
  game.Server().Hold("/myallianceroutes");
  Start();
  game.Seconds(180).WaitFor("Too much to load");
  EXPECT_TRUE(mode.IsMapAlive());
}

TEST_F(AlliancesMode, TellsTheFirstFiveMenusThatAreOpenedAsAHistory) {
  game.ShowWritten(
      R"(<object name="Menu" size="200"><TouchArea/><VezududToggle/><TrackAllianceOpenMenuButton/></object>)");
  // Every other tap opens the menu, so 12 taps open it 6 times. The sixth opening still sends its
  // own event, but the history stays at five names.
  for (int taps = 0; taps < 12; ++taps) game.Tap("Menu");
  const auto& analytics = Single<AnalyticsService>();
  EXPECT_EQ(
      std::ranges::count_if(analytics.Events(), [](const auto& event) { return event.name == "OpenAllianceMenu"; }), 6);
  EXPECT_EQ(analytics.Last("OpenAllianceMenuHistory")->Find("value")->Text(), "Menu_Menu_Menu_Menu_Menu");
}

}  // namespace
