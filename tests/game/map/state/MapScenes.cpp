/*
 * Checks that scenes are loaded and dropped with their map mode and that the loader shows just as
 * long as the player has to wait. The modes are assets which the tests start, resume and stop by
 * hand, in place of the maps.
 */
#include "game/api/ConsumeCalls.h"
#include "game/map/globe/PlanetLife.h"
#include "game/map/state/MapEvents.h"
#include "game/ui/dialogs/Loader.h"
#include "tests/game/map/MapTest.h"

namespace {

struct MapScenes : testing::Test {
  MapScenes() { game.Show("ui/dialogs/loader").Frames(1); }
  static MapEvents& Mode(const std::string& name) { return *Engine::FindAsset<MapEvents>("map/state/" + name); }
  // Lets half a second pass before it reads the loader, which also gives a scene time to load and
  // a stopped mode time to close. The next round of a loop relies on that.
  bool Loading() {
    game.Seconds(0.5);
    return Loader::Instance()->IsLoading().Value();
  }

  MapTest game{"map/scenery"};
};

TEST_F(MapScenes, AModesSceneFollowsItEvenWhenItStopsDuringTheLoad) {
  game.AddAsset("scenes/Finder", R"(<scene><object name="Finder"/></scene>)");
  game.ShowWritten(R"(<object><MapSceneResumer mapEvents="map/state/finder" sceneName="Finder"/></object>)");
  game.Frames(1);
  for (const bool stops : {true, false}) {
    Mode("finder").StartMap();
    stops ? Mode("finder").StopMap() : Mode("finder").ResumeMap();
    EXPECT_FALSE(Loading());
    EXPECT_EQ(game.Game().Scenes().IsLoaded("Finder"), !stops);
  }
}

TEST_F(MapScenes, OneThatCantBeLoadedLeavesNoLoaderAndMayBeAskedForAgain) {
  WishedScene missing;
  game.ExpectError("There is no scene");
  missing.Load("Nowhere");
  EXPECT_FALSE(Loading());
  EXPECT_FALSE(missing.IsLoaded().Value());

  game.AddAsset("scenes/Nowhere", "<scene/>");
  // The same object is asked again, so the failed attempt must not leave it believing that it is
  // still loading.
  missing.Load("Nowhere");
  game.Frames(3);
  EXPECT_TRUE(missing.IsLoaded().Value());
}

TEST_F(MapScenes, TheLoaderWaitsForTheModeThatWasAskedFor) {
  // Giving up comes first: a finder that had been resumed would still be running, and its next
  // StartMap would change nothing.
  for (const bool givesUp : {true, false}) {
    Mode("finder").StartMap();
    EXPECT_TRUE(Loading());
    // Another mode resumes while the finder starts. The loader must stay, because the one that was
    // asked for isn't ready.
    Mode("alliances").ResumeMap();
    EXPECT_TRUE(Loading());
    givesUp ? Mode("finder").CancelMapStarting() : Mode("finder").ResumeMap();
    EXPECT_FALSE(Loading());
    Mode("alliances").PauseMap();
  }
}

TEST_F(MapScenes, TheLoaderMakesWayForTheQuestionToTryAgain) {
  Mode("finder").StartMap();
  std::function<void()> retry;
  AskForRetry([&](auto yes, auto) { retry = yes; }) | Subscribe([] {});
  // The finder is still starting, but the loader would cover the question. It returns when the
  // answer is to try again.
  EXPECT_FALSE(Loading());
  retry();
  EXPECT_TRUE(Loading());
}

}  // namespace
