/*
 * Drives the loading overlay through a running game and checks when LoaderUtil::AnyLoading turns
 * true and false. Loadings begin in three ways: opened and closed by hand through LoaderScreen,
 * tied to a Lifetime that ends them, or shown as a gauge by FiniteLoader. The tests let frames or
 * seconds pass between steps, because a closed loader fades and still counts as loading while it
 * does.
 */
#include "engine/ui/Reading.h"
#include "game/api/Doors.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/dialogs/FiniteLoader.h"
#include "game/ui/dialogs/Loader.h"
#include "tests/game/ui/navigation/TestScreens.h"

namespace {

using LoaderTest = TestScreens;

TEST_F(LoaderTest, ShowsTheTextOfTheOldestLoading) {
  LoaderScreen a;
  LoaderScreen b;
  EXPECT_FALSE(LoaderUtil::AnyLoading());
  a.Open("Fleet");
  b.Open("Routes");
  game.WaitFor("Fleet");
  EXPECT_TRUE(LoaderUtil::AnyLoading());
  // Routes was opened second, so its text can show only after the older loading has ended.
  a.Close();
  game.WaitFor("Routes");
  b.Close();
  game.Frames(2);
  EXPECT_EQ(Loader::Instance()->AnimationsState(), Loader::State::Stopping);
  EXPECT_TRUE(LoaderUtil::AnyLoading());
  game.Seconds(0.3);
  EXPECT_FALSE(LoaderUtil::AnyLoading());
}

TEST_F(LoaderTest, KeepsTouchesAwayWhileItLoads) {
  Show("<button name='Behind' at='center' size='200 88' text='Buy'/>");
  const auto canTap = [] { return Engine::FindTarget("Behind").problem.empty(); };
  LoaderScreen screen;
  screen.Open();
  game.Seconds(0.5);
  // An empty problem means the button can be reached, so false here says that the loader covers
  // it.
  EXPECT_FALSE(canTap());
  screen.Close();
  game.Frames(3);  // it still fades
  EXPECT_TRUE(canTap());
}

TEST_F(LoaderTest, AForgottenLoadingEndsByItself) {
  LoaderScreen screen;
  screen.Open("Forgotten");
  game.Seconds(10);
  screen.Open("Wanted");
  // Forgotten is now 20.5 s old and has timed out, Wanted is 10.5 s old and still runs. The next
  // Close therefore ends Wanted and leaves Last.
  game.Seconds(10.5);  // the first one has timed out
  screen.Open("Last");
  screen.Close();  // the oldest that still runs
  game.Frames(2);
  EXPECT_TRUE(Contains(Engine::DescribeScreen(), "Last"));
  screen.Close();
  // Three were opened, one timed out and two are closed by now, so this call finds nothing left to
  // end.
  screen.Close();
  game.Seconds(0.5);
  EXPECT_FALSE(LoaderUtil::AnyLoading());
}

TEST_F(LoaderTest, ANewLoadingTakesOverFromOneThatFades) {
  LoaderScreen screen;
  screen.Open();
  game.Seconds(0.5);
  screen.Close();
  game.Frames(3);
  // Opening during the fade must bring the state back to Loading, or the running fade would take
  // the new text away.
  screen.Open("Next");
  EXPECT_EQ(Loader::Instance()->AnimationsState(), Loader::State::Loading);
  game.Seconds(1);
  EXPECT_TRUE(Contains(Engine::DescribeScreen(), "Next"));
}

TEST_F(LoaderTest, CallsShowItAsLongAsTheyRun) {
  Lifetime call;
  Doors::StartLoading(call, "Asking the tower");
  game.WaitFor("Asking the tower");
  // No Close is called: the end of the token alone takes the text away.
  call.End();
  game.WaitUntilGone("Asking the tower");
}

TEST_F(LoaderTest, AnEndedTokenStartsNothing) {
  LoaderScreen other;
  other.Open();
  Lifetime token;
  token.End();
  game.ExpectError("Attempting to start loading with an already cancelled token.");
  Loader::StartLoadingIfExists(token, "Never");
  game.Frames(3);
  EXPECT_FALSE(Contains(Engine::DescribeScreen(), "Never"));
}

TEST_F(LoaderTest, TheOlderOneShowsItsProgressInPercent) {
  FiniteLoader::StaticBeginLoading();  // nothing to be seen without one
  EXPECT_FALSE(FiniteLoader::IsLoading());
  Show(
      "<group name='Panel' at='fill'><FiniteLoader loaderPanel='#Panel' circleTransform='#Circle' loadingText='#Text' "
      "progressGauge='#Gauge'/><object name='Circle'/><text name='Text'/>"
      "<object name='Gauge' size='400 40'><UIGauge gaugeSprite='#Bar' gaugeLabel='#Percent'/>"
      "<image name='Bar' at='fill' sprite='pill'/><text name='Percent'/></object></group>");
  FiniteLoader::StaticBeginLoading();
  FiniteLoader::Instance()->BeginLoading("ignored while it runs");
  // A half goes to the even number: 42.5 reads 42 and 43.5 reads 44.
  for (const auto& [value, text] : {std::pair{0.425f, "42 %"}, {0.435f, "44 %"}, {1.f, "100 %"}}) {
    FiniteLoader::SetProgressValue(value);
    game.Seconds(0.6);
    EXPECT_EQ(Engine::ReadText("Percent"), text);
  }
  EXPECT_FALSE(Contains(Engine::DescribeScreen(), "ignored"));
  EXPECT_TRUE(LoaderUtil::AnyLoading());
  FiniteLoader::StaticEndLoading(0.5f);
  // The 0.5 passed above holds the loader for that long, so it still counts here and is gone half
  // a second later.
  game.Seconds(0.5);
  EXPECT_TRUE(LoaderUtil::AnyLoading());
  game.Seconds(0.5);
  EXPECT_FALSE(LoaderUtil::AnyLoading());
}

TEST(CallLoader, StaysAsLongAsItsCallRuns) {
  GameTest game;
  Lifetime call;
  Doors::StartLoading(call, "");
  // One second past the limit of a LoaderScreen, which does not apply to a loading held by a call.
  game.Seconds(LoaderScreen::TimeoutSecondes + 1);
  EXPECT_TRUE(LoaderUtil::AnyLoading());
  call.End();
  game.Seconds(1);
  EXPECT_FALSE(LoaderUtil::AnyLoading());
}

}  // namespace
