/*
 * Gives the agenda its goals and finished objectives, and checks the count that remains, the
 * requests for a fresh list and the reward popups. The constructor shows the manager, the panels
 * and the popups and begins with an empty agenda. Tell then brings pages, and Finish plays a
 * server reply that completes objectives. Rewards wait their turn and appear one at a time, once
 * the main menu is visible.
 */
#include "engine/ui/Reading.h"
#include "game/foundation/settings/Connection.h"
#include "game/notifications/Doors.h"
#include "game/progression/agenda/ObjectiveManager.h"
#include "game/services/Records.h"
#include "game/ui/Doors.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "tests/support/PopupTest.h"

namespace {

using namespace APIJSON::AGENDA;
using APIJSON::GLOBAL::BaseMessage;
using APIJSON::GLOBAL::Objective;

// The manager, the home page's panels and the reward popups.
struct AgendaTest : PopupTest {
  AgendaTest() {
    Engine::ShowLayout("progression/agenda/manager");
    Put("ui/home/panels", 0);
    Put("ui/rewards/popups", 65);
    game.Server().Hold("/ranking");
    MainMenuIsVisible(true);
    Tell({});
  }
  static void MainMenuIsVisible(bool isVisible) {
    Engine::FindAsset<BooleanReactiveVariable>("startup/menu/visible")->SetValue(isVisible);
  }
  static Achievement Goal(const std::string& name, bool isCompleted = false) {
    Achievement goal;
    goal.objectiveName = goal.appName = name;
    goal.isCompleted = isCompleted;
    goal.successValue = goal.maxSteps = 1;
    goal.rewardType = "dollar";
    goal.rewardAmount = 1000;
    return goal;
  }
  static Agenda Page(int id, std::vector<Achievement> goals, bool isTuto = false) {
    return {id, isTuto, std::move(goals)};
  }
  // What the server answers from now on, and has just said.
  void Tell(const std::vector<Agenda>& pages) {
    AgendaBase reply;
    reply.agenda = pages;
    // The answer is set before the pages are announced, so a list that is asked for later is the
    // same one.
    Answer("/agenda/2.0/0", reply);
    Doors::AgendaReceived(pages);
  }
  static void Finish(const std::vector<std::string>& names, const std::string& rewardType = "caracEco") {
    BaseMessage reply;
    reply.status = 1;
    for (const std::string& name : names) reply.objective.push_back({name, "1." + name, name, rewardType, 5});
    Doors::CheckForAchievements(reply);
  }
  int AskedForList() { return game.Server().Count("/agenda/2.0/0"); }
  static std::vector<std::string> Events() {
    std::vector<std::string> names;
    for (const auto& event : Single<AnalyticsService>().Events()) names.push_back(event.name);
    return names;
  }
};

TEST_F(AgendaTest, CountsTheFirstPageAndAnswersForAllThatIsShown) {
  EXPECT_FALSE(Doors::AgendaHasObjective("cas_play"));
  // Three goals with one done leave two, the nameless one included. While the agenda is guided
  // only its first page answers, so route_open is not found yet.
  Tell({Page(1, {Goal("gift_get", true), Goal("cas_play"), Goal("")}, true), Page(2, {Goal("route_open")})});
  EXPECT_TRUE(Doors::AgendaIsGuided());
  EXPECT_EQ(Doors::RemainingObjectives(), 2);
  EXPECT_TRUE(Doors::AgendaHasObjective("cas_play"));
  EXPECT_FALSE(Doors::AgendaHasObjective("route_open"));
  // A goal without a name is on the page, yet an empty name matches nothing.
  EXPECT_FALSE(Doors::AgendaHasObjective(""));
  Tell({Page(3, {Goal("a")}), Page(4, {Goal("route_open")})});
  EXPECT_TRUE(Doors::AgendaHasObjective("route_open"));
  Tell({});
  // An empty list does not reset the count, which is still that of page 3.
  EXPECT_EQ(Doors::RemainingObjectives(), 1);
}

TEST_F(AgendaTest, AReplyCountsOnceAndTheLastOneEndsThePage) {
  Tell({Page(2, {Goal("a"), Goal("b")})});
  Finish({"a", "x"});
  // A reply takes off one, however many objectives it names: 2 becomes 1 although both a and x
  // came.
  EXPECT_EQ(Doors::RemainingObjectives(), 1);
  EXPECT_EQ(AskedForList(), 1);
  Finish({"b"});
  EXPECT_EQ(Doors::RemainingObjectives(), 0);
  EXPECT_EQ(std::ranges::count(Events(), "agenda_page_2_completed"), 1);
  // Even when it is out of step it asks what is true.
  Finish({"c"});
  Finish({"d"});
  // Two replies past zero leave -1 and not -2, yet each of the four has asked for the list.
  EXPECT_EQ(Doors::RemainingObjectives(), -1);
  EXPECT_EQ(AskedForList(), 4);
  game.Frames(10);  // all are answered
}

TEST_F(AgendaTest, ThreeRewardsOfAReplyComeOneAfterAnother) {
  Tell({Page(3, {Goal("a"), Goal("b")})});
  Finish({"First", "Second", "Third", "Fourth"}, "something new");
  for (const char* name : {"First", "Second", "Third"}) game.WaitFor(name).Tap("Close").Seconds(1);
  game.Seconds(2);
  // The fourth reward is dropped and not just late: nothing follows once the third is closed.
  EXPECT_FALSE(CanRead("Fourth"));
  EXPECT_FALSE(ObjectiveManager::Instance()->IsDisplayingObjectives());
  // A reward type that is not known shows its plain amount.
  EXPECT_EQ(RewardPopupManager::GetObjectiveRewardValue(5, "something new"), "5");
}

// The first calls of a login may finish one.
TEST_F(AgendaTest, ARewardWaitsForTheHomePage) {
  MainMenuIsVisible(false);
  Tell({Page(3, {Goal("a"), Goal("b")})});
  Finish({"Earned over night"});
  game.Seconds(1);
  EXPECT_FALSE(CanRead("Earned over night"));
  // The reward was kept while the menu was hidden and comes without another reply.
  MainMenuIsVisible(true);
  game.WaitFor("Earned over night");
}

TEST_F(AgendaTest, ALogoutEndsTheRewardsAndTheNextPlayerGetsHisOwn) {
  Tell({Page(3, {Goal("a"), Goal("b"), Goal("c")})});
  Finish({"First", "Second"});
  game.WaitFor("First");
  Connection::LogoutSubject().Next({});
  // The second reward was still waiting. No frame runs before this check, so the logout has to end
  // the display at once.
  EXPECT_FALSE(ObjectiveManager::Instance()->IsDisplayingObjectives());
}

TEST_F(AgendaTest, ShowsStepsFromTheLastOneReached) {
  Achievement goal = Goal("Routes wanted");
  goal.libele = "Routes";
  goal.currentStep = 2;
  goal.maxSteps = 4;
  // The targets are 10, 20, 30 and 40, and only the last step names a reward type. Step 2 is the
  // one reached, so the list leaves out 10 and still shows 40.
  for (int order = 1; order <= 4; ++order)
    goal.stepList.push_back({order, order * 10, order == 4 ? "caracShort" : "", 500});
  Tell({Page(3, {goal}), Page(4, {Goal("Research wanted")})});
  PopupOpener::OpenOverlayAgenda();
  game.WaitFor("Routes wanted").Tap("Routes wanted").WaitFor("Routes: 40");
  EXPECT_FALSE(CanRead("Routes: 10"));
  EXPECT_TRUE(CanRead("Received"));
  EXPECT_TRUE(CanRead("+1 Price appeal"));
  game.Tap("Research");
  EXPECT_TRUE(CanRead("Research wanted"));
  EXPECT_FALSE(CanRead("Routes wanted"));
}

TEST_F(AgendaTest, SaysWhenTheWayToAGoalIsStillLocked) {
  std::string started;
  Lifetime tours;
  bool isLocked = true;
  Doors::StartGuidedTour.Open(tours, [&](const std::string& id, bool) { started += id; });
  // The goal services_activate depends on the feature called services. While that is locked a tap
  // brings only a message; afterwards the same tap starts the tour with the goal's name.
  Doors::FeatureIsLocked.Open(tours, [&](std::string_view name) { return isLocked && name == "services"; });
  Tell({Page(1, {Goal("services_activate")}, true)});
  PopupOpener::OpenOverlayAgenda();
  game.WaitFor("Show me").Tap("Show me").WaitFor("Your guide will show you the services").Tap("OK").Seconds(1);
  EXPECT_EQ(started, "");
  isLocked = false;
  game.Tap("Show me");
  EXPECT_EQ(started, "services_activate");
}

TEST_F(AgendaTest, AGoalWithoutAGoalDividesByNothing) {
  Achievement goal = Goal("Nothing to reach");
  // A target of zero allows no fraction of progress, but the goal must still be shown.
  goal.successValue = 0;
  Tell({Page(3, {goal})});
  PopupOpener::OpenOverlayAgenda();
  game.WaitFor("0 / 0");
}

}  // namespace
