/*
 * Runs single loading steps of the tutorial on their own, outside the pipeline, and checks what
 * they leave on the screen, in the settings and in the analytics.
 */
#include "game/services/Records.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/LoadingContainer.h"
#include "tests/game/tutorials/TutorialTest.h"

namespace {

struct TutorialSteps : TutorialTest {
  // The step begins with Start; the second of game time lets it and what it opens finish before
  // the test looks.
  void Run(const char* step) {
    Engine::FindAsset<LoadingStep>(step)->Start() | Subscribe();
    game.Seconds(1);
  }
};

TEST_F(TutorialSteps, ThePlayerGoesOnWhereTheServerSays) {
  APIJSON::LOADING::Loading1 loading;
  loading.stepTuto = {.step = 6, .status = 1};
  // The step takes the player's position from this container, so it must be filled before the step
  // runs.
  Single<LoadingContainer>().UpdateLoading1(loading);
  Run("startup/setups/tutorialStart");
  EXPECT_EQ(InFront(), "Tuto Transition Line");
}

TEST_F(TutorialSteps, TheEndOpensTheGame) {
  for (const auto& [multiplier, mode] : {std::pair(1, "Pro"), std::pair(2, "Magnate")}) {
    // Set anew in each pass, so that the false below comes from the ending and not from the pass
    // before.
    Single<API_CV_Info>().IsInTuto = true;
    Single<API_CV_Info>().SetMultiplier(multiplier);
    manager->StartTuto({.step = 15, .status = 1});
    game.Seconds(1);
    Run("startup/setups/tutorialEnding");
    EXPECT_FALSE(Single<API_CV_Info>().IsInTuto);
    EXPECT_TRUE(TutoManager::IsFromTutoEnd());
    EXPECT_EQ(Single<AnalyticsService>().Last("fb_mobile_tutorial_completion")->Find("GameMode")->Text(), mode);
  }
}

}  // namespace
