/*
 * Tests a guided objective, which leads the player over a page from one glowing button to the
 * next. The components on the page offer the library, hold back other input and pass on the
 * triggers that end a step. The fixture starts a visit of two steps, and the tests follow it
 * through, try to leave it, cancel it or log out. What the buttons did themselves is gathered in a
 * text, which shows whether a tap got through.
 */
#include "engine/ui/Particles.h"
#include "game/foundation/settings/Connection.h"
#include "game/tutorials/tours/GuidedObjective.h"
#include "game/ui/Doors.h"
#include "tests/support/PopupTest.h"

namespace {

struct GuidedObjectives : PopupTest {
  GuidedObjectives() {
    // A step ends with the trigger named in it: the button "One" raises "one", and "Two" raises
    // "two".
    game.AddAsset("tests/objectives", R"(
      <assets>
        <GuidedObjectivesLibrary name="library" objectives="tests/objectives/visit"/>
        <GuidedObjective name="visit" id="visit"><steps>
          <item endTrigger="one" explanationKey="BaseTranslation/Yes"/>
          <item endTrigger="two" explanationKey="BaseTranslation/No"/>
        </steps></GuidedObjective>
      </assets>)");
    Object& page = game.ShowWritten(R"(
      <object at="fill">
        <GuidedTourParticlesManager particles="tutorials/funnels/sparkles"/>
        <GuidedObjectiveDoors library="tests/objectives/library"/>
        <PreventableInputModule/><GuidedObjectivePreventer/><GuidedObjectiveExitTrigger/>
        <image name="Ground" at="fill"/>
        <button name="One" text="One" at="left"><NamedTrigger trigger="one"/><GuidedObjectiveNextStepButton/></button>
        <button name="Two" text="Two" at="center"><NamedTrigger trigger="two"/><GuidedObjectiveNextStepButton/></button>
        <button name="Other" text="Other" at="right"/>
        <button name="Free" text="Free" at="top"><GuidedObjectiveInteractable/></button>
      </object>)");
    for (const char* name : {"One", "Two", "Other", "Free"}) {
      // A tap that is held back leaves no entry, so the text tells which taps reached their
      // button, and in which order.
      page.FindBelow(name)->Require<Engine::Button>().Clicked().Add([this, name] { done += Format("{0} ", name); });
    }
    // The library comes from a component of the page, so the page gets its first frames before the
    // objective starts.
    game.Frames(2);
    Doors::StartGuidedObjective("visit");
  }

  // Without waiting: the question comes with a delay.
  void Try(const char* button) { game.WaitForRest().TapNow(button).Frames(2); }
  static bool IsRunning() { return Doors::GuidedObjectiveInProgress(); }
  static std::string Glowing() {
    // Returns at the first light found, so it relies on there being no more than one at a time.
    for (const auto* light : Engine::FindAll<Engine::ParticleSet>()) return light->Object()->Parent()->Name();
    return "";
  }

  std::string done;
};

TEST_F(GuidedObjectives, LeadFromButtonToButton) {
  EXPECT_EQ(Glowing(), "One");
  // "Free" is marked as usable, so it works during the objective without ending a step.
  game.Tap("Free").Tap("One");
  EXPECT_EQ(Glowing(), "Two");
  game.Tap("Two").Tap("Other");
  EXPECT_FALSE(IsRunning());
  EXPECT_EQ(Glowing(), "");
  EXPECT_EQ(done, "Free One Two Other ");
}

TEST_F(GuidedObjectives, AskOnceBeforeTheyAreLeft) {
  game.Player().Touch({300, 900});  // on no control
  game.Frames(2);
  EXPECT_FALSE(CanRead("Guided tour"));
  // "Two" belongs to the objective but not to its present step, so it raises the question like a
  // foreign button.
  Try("Two");
  // The 30 frames show that the question, once refused, doesn't come back by itself.
  game.Tap("No").WaitUntilGone("Guided tour").Frames(30);
  EXPECT_FALSE(CanRead("Guided tour"));
  EXPECT_TRUE(IsRunning());
  Try("Other");
  // Agreeing ends the objective, but the tap that led to the question is not made up for. "Other"
  // works from the next tap on.
  game.Tap("Yes").WaitUntilGone("Guided tour");
  EXPECT_FALSE(IsRunning());
  EXPECT_EQ(done, "");
  game.Tap("Other");
  EXPECT_EQ(done, "Other ");
}

TEST_F(GuidedObjectives, HearTheBackKey) {
  // True means that the key was used to ask. With the question open it returns false.
  EXPECT_TRUE(Doors::CancelGuidedObjective());
  EXPECT_FALSE(Doors::CancelGuidedObjective()) << "now it closes the question";
}

TEST_F(GuidedObjectives, EndWithTheLogin) {
  Connection::LogoutSubject().Next();
  // No question comes in between, so this tap already reaches its button.
  game.Tap("Other");
  EXPECT_EQ(done, "Other ");
  EXPECT_EQ(Glowing(), "");
}

}  // namespace
