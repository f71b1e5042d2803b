// What starts a funnel, what the server and analytics learn of it, and what it keeps locked.
#include <gmock/gmock.h>

#include "game/notifications/Doors.h"
#include "game/services/Records.h"
#include "game/ui/Doors.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "game/world/DataContainer.h"
#include "tests/game/tutorials/funnels/FunnelTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Replaces the server's reply to /terminate before a test begins, because a funnel that is played
// to its end reports there. The tests start funnels either directly through the manager or by
// handing lists to DataContainer, as the game's data would.
struct Starts : FunnelTest {
  Starts() {
    Put("tutorials/funnels/scene", 55);
    Answer("/terminate", APIJSON::GUIDED_TOUR::FunnelTerminateResponse());
  }

  static Funnel Called(const std::string& label, int triggerId, int startStep = 1) {
    Funnel funnel = FunnelOf(3);
    funnel.label = label;
    funnel.triggerId = triggerId;
    funnel.startStep = startStep;
    return funnel;
  }
  // Raises the events of the reconnection asset by hand instead of showing a popup. The half
  // second afterwards gives a waiting funnel time to start, so a check for "nothing runs" right
  // after this call means something.
  void GreetingEnds() {
    auto* greeting = Engine::FindAsset<ReconnectionPopupEvents>("ui/rewards/reconnection");
    greeting->PopupClosed();
    greeting->ReconnectionInfoAllDisplayed(false);
    game.Seconds(0.5);
  }
  // An empty text stands for "no funnel", so a funnel in these tests needs a label to be told
  // apart from none.
  std::string Running() const { return manager.CurrentFunnel() ? manager.CurrentFunnel()->label : ""; }
};

TEST_F(Starts, AForcedFunnelBeginsAfterTheGreetingOneALogin) {
  // "begun" wins over "new" because it would resume at step 2 instead of starting at step 1.
  // "curious" also resumes at step 2 and stands first in the list, but its trigger is 0, and such
  // a funnel is not forced on the player.
  Single<DataContainer>().RefreshFunnelList({Called("curious", 0, 2), Called("new", 3), Called("begun", 4, 2)});
  game.Seconds(0.5);
  // The list alone starts nothing, even after half a second. The greeting has to end first.
  EXPECT_EQ(Running(), "");
  GreetingEnds();
  EXPECT_EQ(Running(), "begun");
  EXPECT_EQ(manager.StartingTriggerId(), 4);
  manager.ExitFunnel();

  // The attempt was used up by "begun", so a fresh list and another greeting change nothing until
  // a logout renews it.
  Single<DataContainer>().RefreshFunnelList({Called("new", 3)});
  GreetingEnds();
  EXPECT_EQ(Running(), "") << "There is one attempt a login";
  Connection::LogoutSubject().Next();
  Single<DataContainer>().RefreshFunnelList({Called("new", 3)});
  GreetingEnds();
  EXPECT_EQ(Running(), "new");
}

TEST_F(Starts, AForcedFunnelWaitsUntilNothingElseGuidesThePlayer) {
  Lifetime tour;
  // The door answers true for as long as the lifetime lasts. Ending it shows that the funnel was
  // put off and not dropped: it starts within two frames, without another greeting.
  Doors::GuidedTourInProgress.Open(tour, [] { return true; });
  Single<DataContainer>().RefreshFunnelList({Called("new", 3)});
  GreetingEnds();
  EXPECT_EQ(Running(), "");
  tour.End();
  game.Frames(2);
  EXPECT_EQ(Running(), "new");
}

TEST_F(Starts, TheServerHearsOfAnEndOnceAndNotOfASkip) {
  manager.StartFunnel(FunnelOf(2), 5);
  manager.ExitFunnel();
  // The frames give a request the chance to go out, so that a count of zero proves that leaving
  // early sends none.
  game.Frames(3);
  EXPECT_EQ(game.Server().Count("/terminate"), 0);
  // With a single step, one NextStep goes past the last step and ends the funnel properly, which
  // is what the server is told.
  manager.StartFunnel(FunnelOf(1), 5);
  manager.NextStep();
  game.Frames(3);
  ASSERT_EQ(game.Server().Count("/terminate"), 1);
  EXPECT_EQ(game.Server().Last("/terminate").Field("funnelId"), "7");
  EXPECT_EQ(game.Server().Last("/terminate").Field("triggerId"), "5");
}

TEST_F(Starts, AnalyticsAreToldWhatTheStepAsksFor) {
  // Flattens each funnel event into its name followed by " parameter=value" for its parameters. It
  // reads the service anew at each call, so it also sees what was sent since the last one.
  const auto events = [] {
    std::vector<std::string> lines;
    for (const AnalyticsEvent& event : Single<AnalyticsService>().Events()) {
      if (!event.name.starts_with("Funnel_")) continue;
      std::string& line = lines.emplace_back(event.name);
      for (const auto& parameter : event.parameters) line += " " + parameter.name + "=" + parameter.Text();
    }
    return lines;
  };
  Funnel funnel = FunnelOf(3);
  // The trackers sit on the second step. Those with an empty value are filled in when sent, the
  // trigger with 5 and the time with the seconds so far, while "feature" goes out as written.
  funnel.steps[1].trackers = {{"main_trigger", ""}, {"total_elapsed_time", ""}, {"feature", "staff"}};
  manager.StartFunnel(funnel, 5);
  game.Seconds(2);
  manager.NextStep();
  game.Seconds(1);
  manager.ExitFunnel();
  // The first step has no trackers and sends nothing. The second reports on being entered, hence
  // 2.xx seconds and not 3, although another second passes before the exit adds its own event.
  ASSERT_EQ(events().size(), 2u);
  EXPECT_THAT(events()[0], testing::MatchesRegex(
                               "Funnel_lesson_5_2_2 main_trigger=5 total_elapsed_time=2\\.[0-9][0-9] feature=staff"));
  EXPECT_EQ(events()[1], "Funnel_lesson_5_Skip");
}

TEST_F(Starts, AFeatureIsLockedUntilItsFunnelTeachesIt) {
  const Object& page = game.ShowWritten(R"(<object name="Page">
    <LockedFeatureView featureLockedInfo="tutorials/funnels/features/services" normalButtonObject="#Open" lockedButtonObject="#Shut"/>
    <CheckDLockedFeatureView featureLockedInfo="tutorials/funnels/features/checkD" normalButtonObject="#OpenD" lockedButtonObject="#ShutD"/>
    <object name="Open"/><object name="Shut"/><object name="OpenD"/><object name="ShutD"/>
  </object>)");
  // Also checks that exactly one of the two objects is active, so a view that shows both or
  // neither fails here.
  const auto isOpen = [&](const std::string& button) {
    EXPECT_NE(page.FindBelow("Open" + button)->Active(), page.FindBelow("Shut" + button)->Active());
    return page.FindBelow("Open" + button)->Active();
  };
  EXPECT_TRUE(isOpen(""));
  Single<DataContainer>().RefreshLockedFeaturesList({"services", "checkD"});
  EXPECT_FALSE(isOpen(""));
  EXPECT_FALSE(isOpen("D"));

  // A running funnel with the feature's name opens it. The exit locks it again, since the list of
  // locked features still holds it.
  manager.StartFunnel(Called("services", 1), 1);
  EXPECT_TRUE(isOpen(""));
  manager.ExitFunnel();
  EXPECT_FALSE(isOpen(""));
  // For this view it is enough that its funnel is in the list, with no StartFunnel call. Taking
  // the funnel off the list locks the feature again.
  Single<DataContainer>().RefreshFunnelList({Called("maintenance_checkD", 0)});
  EXPECT_TRUE(isOpen("D")) << "Looking at it starts its funnel";
  Single<DataContainer>().RefreshFunnelList({});
  EXPECT_FALSE(isOpen("D"));
  Single<DataContainer>().RefreshLockedFeaturesList({});
  EXPECT_TRUE(isOpen("") && isOpen("D"));
}

}  // namespace
