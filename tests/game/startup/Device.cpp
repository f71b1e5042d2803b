/*
 * Checks how the start adapts to the device and what it remembers there. The first tests give a
 * pretended device its model, memory, screen and stored choice, then look at the verdict or at the
 * resolution asked for. The others run a resource step twice on the same storage, because the
 * second run has to differ from the first.
 */
#include "engine/assets/Layout.h"
#include "game/foundation/assets/AssetBundleManager.h"
#include "game/foundation/storage/PathHolder.h"
#include "game/startup/Doors.h"
#include "game/startup/PerformanceManager.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "tests/game/startup/StartUp.h"

namespace {

TEST(PerformanceManager, KnowsWhichDevicesAreSlow) {
  struct Case {
    const char* model;
    int memory;
    float width;
    float dotsPerInch;
    bool isSlow;
  };
  // The pairs of rows sit on the limits. Memory of 1024 is slow for whatever model, 1025 isn't.
  // The listed model is slow from a width of 1920 and above 300 dots per inch, so 1919 or exactly
  // 300 lets it off. The model may also stand inside a longer name.
  const Case cases[] = {
      {"anything", 1024, 800, 100, true},   {"anything", 1025, 2400, 400, false},
      {"SM-A520F", 4000, 1920, 301, true},  {"SM-A520F", 4000, 1920, 300, false},
      {"SM-A520F", 4000, 1919, 301, false}, {"Samsung SM-A520F/DS", 4000, 1920, 301, true},
  };
  for (const Case& one : cases) {
    GameTest game;
    game.Device().facts.model = one.model;
    game.Device().facts.memoryMegabytes = one.memory;
    game.Device().screen.size = {one.width, 1080};
    game.Device().screen.dotsPerInch = {one.dotsPerInch, one.dotsPerInch};
    EXPECT_EQ(PerformanceManager::ShouldForceMediumResolution(), one.isSlow) << one.model;
  }
}

TEST(PerformanceManager, TheChoiceOfThePlayerHolds) {
  // On this slow device no choice gives three quarters of 2400x1080, so 1800x810. "Low" gives
  // half, 1200x540, and "Finest" asks for no change although the memory is small.
  for (const auto& [stored, applied] : {std::pair{"", "1800x810 "}, {"Low", "1200x540 "}, {"Finest", ""}}) {
    GameTest game;
    game.Device().facts.memoryMegabytes = 1000;
    game.Device().screen.size = {2400, 1080};
    if (*stored) game.Preferences().SetText("ResolutionSettings", stored);
    std::string sizes;
    Lifetime screen;
    Doors::SetScreenResolution.Open(screen,
                                    [&](int width, int height, bool) { sizes += Format("{0}x{1} ", width, height); });
    game.Game().Scenes().Load("Main");
    game.WaitFor("Welcome back");
    EXPECT_EQ(sizes, applied);
    EXPECT_EQ(PerformanceManager::OriginalResolution().ResolutionValue.width, 2400);
  }
}

struct ResourceStep : StartUp, testing::Test {
  int FramesOf(const std::string& name) {
    bool isDone = false;
    Engine::FindAsset<LoadingStep>(name)->Start() | Subscribe([&] { isDone = true; });
    int frames = 0;
    // The limit of 100 frames keeps a step that never ends from hanging the test; 100 is then the
    // result.
    for (; !isDone && frames < 100; ++frames) game.Frames(1);
    return frames;
  }
};

TEST_F(ResourceStep, AtlasesAreLoadedOnceAndAMissingOneStopsNobody) {
  game.AddAsset("test", R"(<assets><AtlasLoadingStep name="atlases" atlases="ui/micro, nowhere"/></assets>)");
  // The missing bundle is logged as an error, yet the step still ends with progress 1.
  game.ExpectError("nowhere is not a valid asset bundle.");
  EXPECT_GT(FramesOf("test/atlases"), 2);
  EXPECT_EQ(Engine::FindAsset<LoadingStep>("test/atlases")->Progress().Value(), 1);
  EXPECT_EQ(FramesOf("test/atlases"), 2);
}

TEST_F(ResourceStep, PicturesOfFormerVersionsGoOnce) {
  Single<PathHolder>().SetLocalDir(game.Folder());
  const Engine::Path old = game.Folder() / "old.png";
  for (const bool isFirst : {true, false}) {
    // The file is written anew for each run. The first run deletes it, the second must leave it
    // alone.
    Engine::WriteFile(old, "picture");
    FramesOf("startup/setups/pictures");
    EXPECT_EQ(std::filesystem::exists(old), !isFirst);
  }
}

TEST_F(ResourceStep, TheDeviceRemembersWhatItWasPreparedFor) {
  FramesOf("startup/setups/bundles");
  EXPECT_EQ(game.Preferences().GetText("BundleVersion"), "V_3_06_92");
  EXPECT_TRUE(VersionChecker::HasVersionChanged());
  FramesOf("startup/setups/bundles");
  EXPECT_FALSE(VersionChecker::HasVersionChanged());
}

}  // namespace
