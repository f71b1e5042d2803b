/*
 * Runs loading setups step by step, with steps whose work the test finishes, fails or leaves open
 * by hand. A setup starts its steps in turn, emits each one that is done, and reports its progress
 * through the shared LoadingManager. The fixture writes all this into one string, so a whole run
 * can be compared at once. The same step objects serve every run and setup, and each start gives a
 * step a new subject, so a test takes the subject after the start.
 */
#include "game/ui/loading/LoadingPipeline.h"

#include "game/api/Doors.h"
#include "tests/support/GameTest.h"

namespace {

// The test does its work, and decides when it is over.
class TestStep : public LoadingStep {
 public:
  TestStep() : LoadingStep("Launch/Loading/Login") {}

  // Gives a value and then ends, which is how a step counts as done. Ending without a value means
  // there was nothing to do, and the step is not emitted.
  void Finish() {
    work.Next();
    work.Complete();
  }
  void Terminate() override { ++terminations; }

  Subject<Unit> work;
  int starts = 0;
  int terminations = 0;
  FIELDS(TestStep, LoadingStep)

 protected:
  Observable<Unit> StartObservable() override {
    ++starts;
    return work = Subject<Unit>();
  }
};
ASSET(TestStep)

struct Pipeline : testing::Test {
  Pipeline() {
    game.AddAsset("test", R"(<assets>
      <LoadingManager name="manager"><endOfLoadingSetups><item value="test/last"/></endOfLoadingSetups></LoadingManager>
      <LoadingSetup name="four" manager="test/manager" steps="test/a, test/b, test/c, test/d"/>
      <LoadingSetup name="last" manager="test/manager" steps="test/a"/>
      <TestStep name="a"/><TestStep name="b"/><TestStep name="c"/><TestStep name="d"/>
    </assets>)");
    Manager().CurrentProgress() |
        Subscribe(lifetime, [this](const LoadingManager::Progress& now) { progress = now.first; });
  }

  static LoadingManager& Manager() { return *Engine::FindAsset<LoadingManager>("test/manager"); }
  static LoadingSetup& Setup(const std::string& name) { return *Engine::FindAsset<LoadingSetup>("test/" + name); }
  static TestStep& Step(const std::string& name) { return *Engine::FindAsset<TestStep>("test/" + name); }

  Subscription Run(const std::string& name) {
    heard.clear();
    // The first five characters of a step's name are the folder and its slash, so test/a is noted
    // as a. Ending the returned subscription leaves the run early.
    return Setup(name).Start() |
           Subscribe(
               lifetime, [this](const Ref<LoadingStep>& step) { heard += step->Name().substr(5); },
               [this](const std::exception_ptr&) { heard += " failed"; }, [this] { heard += " done"; });
  }

  GameTest game;
  Lifetime lifetime;
  std::string heard;
  // Starts outside the range of progress, so a reported 0 can be told from no report.
  float progress = -1;
};

TEST_F(Pipeline, AStepIsDoneTwoFramesAfterItsWorkAndThenTheNextIsBuilt) {
  Run("four");
  EXPECT_EQ(Step("b").starts, 0);
  Step("a").Finish();
  game.Frames(1);
  EXPECT_EQ(heard, "");
  game.Frames(1);
  EXPECT_EQ(heard, "a");
  EXPECT_EQ(Setup("four").CurrentStep().Value(), &Step("b"));

  // Step c starts at once, without the two frames that follow real work, so it can report in the
  // next lines.
  Step("b").work.Complete();  // there was nothing to do
  EXPECT_EQ(heard, "a");
  Step("c").Report(0.5f);
  // Two steps of four are over and the third is half done: 2.5 / 4 = 0.625.
  EXPECT_FLOAT_EQ(progress, 0.625f);

  Step("c").Finish();
  game.Frames(2);
  Step("d").Finish();
  game.Frames(2);
  EXPECT_EQ(heard, "acd done");
  EXPECT_EQ(progress, 1);
  EXPECT_EQ(Setup("four").State().Value(), LoadingSetup::EState::Finished);
  EXPECT_FALSE(Setup("four").CurrentStep().Value());
}

TEST_F(Pipeline, AFailureEndsTheRunAndTheNextOneBeginsAnew) {
  Run("four");
  Step("a").Finish();
  game.Frames(2);
  Step("b").work.Fail(std::make_exception_ptr(std::runtime_error("no")));
  EXPECT_EQ(heard, "a failed");
  EXPECT_EQ(Step("c").starts, 0);
  // Even a step that never started is told to terminate when the run fails.
  EXPECT_EQ(Step("d").terminations, 1);
  EXPECT_EQ(Setup("four").State().Value(), LoadingSetup::EState::Cancelled);

  Run("four");
  // Nothing of the failed run may remain: progress is back at 0, and half of the first step gives
  // 0.5 / 4 = 0.125.
  EXPECT_EQ(progress, 0);
  Step("a").Report(0.5f);
  EXPECT_FLOAT_EQ(progress, 0.125f);
}

TEST_F(Pipeline, WhoeverLeavesCancelsTheRun) {
  Run("four").End();
  EXPECT_EQ(Setup("four").State().Value(), LoadingSetup::EState::Cancelled);
  EXPECT_FALSE(Step("a").work.Listened());
}

TEST_F(Pipeline, LoadingIsFinishedWithTheLastSetupOnly) {
  std::string finished;
  Manager().IsLoadingFinished() | Subscribe(lifetime, [&](bool isFinished) { finished += isFinished ? "1" : "0"; });
  // The current state is heard on subscribing, before any change.
  EXPECT_EQ(finished, "0");
  Run("last");
  Step("a").Finish();
  game.Frames(2);
  EXPECT_EQ(finished.back(), '1');
  // Starting another setup takes the finished state back.
  Run("four");
  EXPECT_EQ(finished.back(), '0');
}

TEST_F(Pipeline, LogsOutAndThirtyFramesLaterInAgain) {
  int logins = 0;
  int logouts = 0;
  Manager().OnAutoLogin() | Subscribe(lifetime, [&] { ++logins; });
  Doors::Logout.Open(lifetime, [&](const Doors::LogoutOrder&) { ++logouts; });
  const Observable<Unit> again = Manager().LogoutThenLogin();
  // Building the order does nothing by itself. More than thirty frames pass without a logout,
  // which comes with the subscription.
  game.Frames(31);
  EXPECT_EQ(logouts, 0);
  again | Subscribe(lifetime);
  EXPECT_EQ(logouts, 1);
  // Counted from the logout, 29 frames are too few and the thirtieth brings the login.
  game.Frames(29);
  EXPECT_EQ(logins, 0);
  game.Frames(1);
  EXPECT_EQ(logins, 1);
}

}  // namespace
