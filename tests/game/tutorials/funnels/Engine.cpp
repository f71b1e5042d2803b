// The running funnel: its steps, what may be pressed meanwhile, and what the server is told.
#include <gmock/gmock.h>

#include "engine/assets/Layout.h"
#include "engine/ui/Pointer.h"
#include "game/api/EventCalls.h"
#include "game/tutorials/funnels/TeachingFunnelUtils.h"
#include "game/ui/Doors.h"
#include "game/world/DataContainer.h"
#include "tests/game/tutorials/funnels/FunnelTest.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::Pair;

// Adds nothing to the fixture but a name for these tests. Most of them compare Said, which empties
// the record on reading, so each list shows only what has happened since the reading before.
struct Funnels : FunnelTest {};

TEST_F(Funnels, LeadFromButtonToButtonWhileNothingElseAnswers) {
  manager.StartFunnel(FunnelOf(2), 4);
  EXPECT_TRUE(Doors::InTeachingFunnel());
  game.Frames(5);
  EXPECT_THAT(Said(), ElementsAre("Starting", "shown 1"));
  Tap("Go");  // there was no time to read
  UntilArmed();
  EXPECT_THAT(Said(), ElementsAre("ready 1"));
  // Blocked while the funnel runs, which is why the list below lacks it. After the end the same
  // tap is heard again.
  Tap("Other");
  Tap("Go");
  EXPECT_THAT(Said(), ElementsAre("Go"));  // once
  game.Seconds(4);
  EXPECT_THAT(Said(), ElementsAre("shown 2"));
  // Makes the step ready at once; no frame passes before it is checked.
  manager.SkipDelayForStep();
  EXPECT_THAT(Said(), ElementsAre("ready 2"));
  game.Seconds(0.5);
  Tap("Go");
  game.Seconds(4);
  EXPECT_THAT(Said(), ElementsAre("Go", "Ending"));
  Tap("Other");
  Tap("Go");
  EXPECT_THAT(Said(), ElementsAre("Other", "Go"));
}

TEST_F(Funnels, GoOnAfterTheLastStepThatTheServerHasValidated) {
  Funnel funnel = FunnelOf(3);
  // Step 1 isn't validated, but a later one is, and the funnel goes by that: it begins at step 3.
  funnel.steps[1].isValidationRequired = funnel.steps[1].isValidated = true;
  manager.StartFunnel(funnel, 4);
  game.Frames(5);
  EXPECT_THAT(Said(), ElementsAre("Starting", "shown 3"));
  manager.ExitFunnel();
  EXPECT_THAT(Said(), ElementsAre("Ending"));

  funnel.steps[2].isValidationRequired = funnel.steps[2].isValidated = true;
  // Whether each required step is done or there is no step at all, the funnel starts and ends
  // within the same call.
  for (const Funnel& finished : {funnel, FunnelOf(0)}) {
    manager.StartFunnel(finished, 4);
    EXPECT_THAT(Said(), ElementsAre("Starting", "Ending"));
    EXPECT_FALSE(manager.InTeachingFunnel());
  }
}

TEST_F(Funnels, ShowOnlyTheLatestOfSeveralSteps) {
  manager.StartFunnel(FunnelOf(4), 4);
  // Comes before any frame has passed, so step 1 is never shown. Restarting later shows step 2 a
  // second time.
  manager.NextStep();
  game.Frames(5);
  manager.RestartCurrentStep();
  game.Frames(5);
  EXPECT_THAT(Said(), ElementsAre("Starting", "shown 2", "shown 2"));
  manager.NextStep();
  manager.CurrentStepObservable() | Subscribe(lifetime, [this] { said.push_back("replayed"); });
  // Stays below the shortest reading time of one second, so step 3 isn't ready yet, and a leftover
  // "ready 2" would appear in the list.
  game.Seconds(0.9);
  EXPECT_THAT(Said(), ElementsAre("shown 3", "replayed"));  // the second one never got ready
}

TEST_F(Funnels, MoveOnOnlyFromTheStepThatIsCurrent) {
  // Without a running funnel these three calls do nothing and say nothing.
  manager.NextStep();
  manager.RestartCurrentStep();
  manager.ExitFunnel();
  game.Frames(5);
  EXPECT_THAT(Said(), IsEmpty());

  manager.StartFunnel(FunnelOf(3), 4);
  // The action belongs to step 1. When it is called, step 2 is current, so it must not move on;
  // otherwise "shown 3" would follow.
  const Action late = manager.MovingOnFromThisStep();
  manager.NextStep();
  late();
  game.Frames(5);
  EXPECT_THAT(Said(), ElementsAre("Starting", "shown 2"));
}

TEST_F(Funnels, EndWithTheLoginAndTellTheServerNothing) {
  manager.StartFunnel(FunnelOf(1), 4);
  UntilArmed();
  Said();
  Connection::LogoutSubject().Next();
  game.Seconds(2);
  // A logout is told as Skipped, without an Ending. The press hook has to go with it, or the
  // buttons would stay blocked after the next login.
  EXPECT_THAT(Said(), ElementsAre("Skipped"));
  EXPECT_FALSE(Single<Engine::Pointers>().HasPressHook());
  Tap("Go");
  game.Seconds(4);
  EXPECT_THAT(Said(), ElementsAre("Go"));
  EXPECT_EQ(game.Server().Count("/guidedtour"), 0);
}

TEST_F(Funnels, LeaveTheNotificationsOfTheDeviceAlone) {
  Engine::ShowLayout("notifications/cards");
  manager.StartFunnel(FunnelOf(1), 4);
  auto& device = game.Device().notifications;
  device.Deliver(device.Schedule({.title = "Landed"}));
  game.Frames(5);
  // The card's button answers although the funnel blocks the ordinary buttons of the page.
  game.TapNow("Close", "Landed");
  EXPECT_TRUE(device.shown.empty());
}

TEST_F(Funnels, LeaveTheNewerScreensAlone) {
  game.AddAsset("newer", R"(<assets><ScreenElement name="screen"/></assets>)");
  // This screen lies on top of the one the funnel speaks about. Its button must work, while Other
  // on the home page stays blocked.
  game.ShowWritten(R"(<object><ScreenDisplayer element="newer/screen"/><button name="Back"/></object>)");
  auto& back = Engine::FindTarget("Back").object->Require<Engine::Button>();
  back.Clicked().Add(lifetime, [this] { said.push_back("Back"); });
  manager.StartFunnel(FunnelOf(1), 4);
  game.Frames(5);
  Said();
  Tap("Back");
  Tap("Other");
  EXPECT_THAT(Said(), ElementsAre("Back"));
}

TEST_F(Funnels, HaveTheServerValidateTheirSteps) {
  Funnel funnel = FunnelOf(3);
  funnel.steps[1].isValidationRequired = true;
  funnel.steps[1].incomingEventActionIds = {31, 32};
  manager.StartFunnel(funnel, 4);
  game.Frames(5);
  const auto form = [] {
    Engine::WebForm filled;
    Doors::CompleteFormForFunnel(filled);
    return filled.fields;
  };
  // Step 1 needs no validation, so nothing is added to a form and there is no list of events. The
  // question about an action looks at the whole funnel, though: 32 belongs to step 2 and is found
  // already.
  EXPECT_THAT(form(), IsEmpty());
  EXPECT_EQ(Doors::EventsThatFunnelValidates(), std::nullopt);
  EXPECT_TRUE(Doors::FunnelHasAction(32));
  EXPECT_FALSE(Doors::FunnelHasAction(33));

  manager.NextStep();
  game.Frames(5);
  // The fields name the funnel, the current step and the trigger that was handed to StartFunnel.
  EXPECT_THAT(form(), ElementsAre(Pair("funnelId", "7"), Pair("stepId", "2"), Pair("triggerId", "4")));
  EXPECT_EQ(Doors::EventsThatFunnelValidates(),
            std::vector<int>());  // none of them is there, and still it's the step's
  APIJSON::EVENT::Event event;
  event.id = 5;
  // The delivery is matched by this action, one of the step's 31 and 32, but it is reported by its
  // own id, 5.
  event.cvcoinsactionid = 32;
  event.createdAt = event.finishAt = {"2026-06-01 12:00:00"};
  Single<DataContainer>().AddEventToDeliveryList(event);
  EXPECT_EQ(Doors::EventsThatFunnelValidates(), std::vector<int>{5});

  Said();
  game.Server().Answer("/event/validate", R"({"status":0})");
  // A refused validation must leave the step as it is. Only the successful one after it moves on,
  // so "shown 3" appears once.
  Api::EventCalls::Validate({8}) | Subscribe([] {}, [](const std::exception_ptr&) {});
  game.Frames(5);
  game.Server().Answer("/event/validate", R"({"status":1})");
  Api::EventCalls::Validate({8}) | Subscribe();
  game.Frames(5);
  EXPECT_THAT(Said(), ElementsAre("shown 2", "shown 3"));
}

TEST(FunnelTexts, AreGivenTimeToBeRead) {
  EXPECT_FLOAT_EQ(TeachingFunnelUtils::GetDelayToAllowNextStepAction(""), 1);
  EXPECT_FLOAT_EQ(TeachingFunnelUtils::GetDelayToAllowNextStepAction("one two three four five six"), 1);
  std::string thirty;
  // Thirty words give 5 seconds, that is six words a second, and six words or none give the least,
  // 1. The double blanks must not count as words.
  for (int i = 0; i < 30; ++i) thirty += "word  ";
  EXPECT_FLOAT_EQ(TeachingFunnelUtils::GetDelayToAllowNextStepAction(thirty), 5);
}

TEST_F(Funnels, AreUnfinishedOnceTheyHaveBegun) {
  Funnel begun = FunnelOf(3);
  // Standing at step 1 doesn't count as begun, standing at step 2 does. The empty funnel changes
  // its place in the list, so the answer can't hang on the order.
  begun.startStep = 1;
  Single<DataContainer>().RefreshFunnelList({begun, FunnelOf(0)});
  EXPECT_FALSE(Doors::AnyFunnelUnfinished());
  begun.startStep = 2;
  Single<DataContainer>().RefreshFunnelList({FunnelOf(0), begun});
  EXPECT_TRUE(Doors::AnyFunnelUnfinished());
}

}  // namespace
