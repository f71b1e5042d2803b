/*
 * Runs single loading steps by their asset names, without the whole start of the game. A test
 * first sets the server's answers or the loading data that a step reads, then starts it and lets a
 * fixed number of frames pass. What the step did is read from the shared containers and services,
 * or from the requests that the server counted.
 */
#include "game/services/Records.h"
#include "game/services/providers/HousePush.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/DataContainer.h"
#include "game/world/LoadingContainer.h"
#include "tests/game/startup/StartUp.h"

namespace {

struct DataSteps : StartUp, testing::Test {
  void Run(const std::string& step, int frames) {
    // Reset before the start, so that an earlier run in the same test can't pass for this one.
    isDone = false;
    Engine::FindAsset<LoadingStep>(step)->Start() | Subscribe([this] { isDone = true; });
    game.Frames(frames);
  }
  bool isDone = false;
};

TEST_F(DataSteps, TheWorldComesInFourParts) {
  for (const char* part : {"/duv/model", "/duv/hub", "/duv/aircraft/skin", "/duv/world"}) {
    game.Server().Answer(part, R"({"status":1})");
  }
  game.Server().Hold("/duv/world");
  Run("startup/setups/world", 10);
  // Three of the four parts have arrived and the held one is missing: 3 / 4 = 0.75.
  EXPECT_EQ(Engine::FindAsset<LoadingStep>("startup/setups/world")->Progress().Value(), 0.75f);
  EXPECT_FALSE(isDone);
  game.Server().Release();
  game.Frames(5);
  EXPECT_TRUE(isDone);
}

TEST_F(DataSteps, AskForLessonsOnlyWhereThereAreSome) {
  game.Server().Answer("/guidedtour/funnel", R"({"status":1,"funnels":[{"id":7}],"featuresLocked":["services"]})");
  // False comes first: the list must stay empty and no request go out, which the total of one
  // request after both rounds confirms.
  for (const bool hasFunnel : {false, true}) {
    APIJSON::LOADING::Loading2 loading;
    loading.hasFunnel = hasFunnel;
    Single<LoadingContainer>().UpdateLoading2(loading);
    Run("startup/setups/funnels", 10);
    EXPECT_TRUE(isDone);
    EXPECT_EQ(Single<DataContainer>().FunnelList().Count(), hasFunnel ? 1u : 0u);
  }
  EXPECT_EQ(game.Server().Count("/guidedtour/funnel"), 1);
}

TEST_F(DataSteps, TellHowFarThePlayerIs) {
  for (const std::size_t routes : {0, 3}) {
    APIJSON::LOADING::Loading1 loading;
    loading.profile = Make<APIJSON::AIRLINE::Profile>();
    loading.profile->stars = 6;
    loading.profile->lines.resize(routes);
    Single<LoadingContainer>().UpdateLoading1(loading);
    Run("startup/setups/pushTags", 3);
    EXPECT_EQ(Single<HousePush>().Tags().At("Stars"), "6");
    EXPECT_EQ(Single<HousePush>().Tags().At("RouteNumber"), WriteNumber(routes));
  }
}

TEST_F(DataSteps, GoOnWithoutAProfile) {
  // Loading data without a profile must not stop the step.
  Single<LoadingContainer>().UpdateLoading1({});
  Run("startup/setups/pushTags", 5);
  EXPECT_TRUE(isDone);
}

TEST_F(DataSteps, MeasureTheWaitFromTheSetupsStart) {
  game.AddAsset("test", R"(<assets><LoadingSetup name="setup" manager="startup/setups/manager"
    steps="startup/setups/tablets, startup/setups/tablets, startup/setups/splashTime"/></assets>)");
  const auto& analytics = Single<AnalyticsService>();
  for (int run = 0; run < 2; ++run) {
    game.Seconds(1);
    Engine::FindAsset<LoadingSetup>("test/setup")->Start() | Subscribe();
    game.Frames(8);
    ASSERT_TRUE(analytics.Last("Game_Loading"));
    // 4 / 30 is about 0.133 seconds, so the full second that passes before each start isn't part
    // of the measured time.
    EXPECT_NEAR(std::get<double>(analytics.Last("Game_Loading")->Find("time")->value), 4 / 30., 0.001);
  }
  EXPECT_EQ(analytics.Count("step1_splashscreen_1"), 1) << "once a device";
}

}  // namespace
