/*
 * Tests the tours that lead over the buttons of one or more screens, step by step.
 * GuidedTourManager holds the tour and its step, while a GuidedTourScreen says which buttons lead
 * on, which ones leave and what shines. The fixture builds a home page with both and starts the
 * tour "long" on it. The tests check the order between the tour and a button's own work, the
 * question before leaving, what happens when screens or the login go, and the way back through
 * popups.
 */
#include "engine/ui/Particles.h"
#include "game/tutorials/tours/GuidedTourManager.h"

#include "game/foundation/settings/Connection.h"
#include "game/foundation/text/Texts.h"
#include "game/tutorials/tours/GuidedTourScreen.h"
#include "game/ui/Doors.h"
#include "tests/support/PopupTest.h"

namespace {

// A home page with three buttons, and a tour of four steps that leaves out the third.
struct GuidedTours : PopupTest {
  GuidedTours() {
    // Steps count from 0, so the four here are 0 to 3. The alias makes "another" start the same
    // tour.
    game.AddAsset("tests/tours", R"(
      <assets>
        <GuidedTourInfo name="info"><guidedTours>
          <item objectiveId="long"><steps>
            <item explanationKey="BaseTranslation/Yes"/><item explanationKey="BaseTranslation/No"/>
            <item explanationKey="BaseTranslation/Yes"/><item explanationKey="BaseTranslation/No"/>
          </steps></item>
        </guidedTours></GuidedTourInfo>
        <GuidedTourAlias name="aliases"><guidedTourAliases>
          <item originalGuidedTourId="another" equivalentGuidedTourId="long"/>
        </guidedTourAliases></GuidedTourAlias>
      </assets>)");
    // Step 1 jumps to 3, so step 2 needs no target here. Step 3 names no next step and no exit
    // button, so its button ends the tour.
    home = &game.ShowWritten(R"(
      <object name="Home" at="fill">
        <GuidedTourManager homeGuidedTourScreen="#Home" guidedTourInfo="tests/tours/info" guidedTourAlias="tests/tours/aliases"/>
        <GuidedTourParticlesManager particles="tutorials/funnels/sparkles"/>
        <GuidedTourScreen><guidedTourTargets>
          <item objectiveId="long" step="0" nextStepButtons="#First" exitButtons="#Exit" highLightedObject="#First"
                nextStepIsInSameGuidedTourScreen="true"/>
          <item objectiveId="long" step="1" nextStepButtons="#Second" exitButtons="#Exit" highLightedObject="#Second"
                nextStepIsInSameGuidedTourScreen="true" jumpToStepAfterNextStep="3"/>
          <item objectiveId="long" step="3" nextStepButtons="#First"/>
        </guidedTourTargets></GuidedTourScreen>
        <button name="First" text="First" at="left"/>
        <button name="Second" text="Second" at="center"/>
        <button name="Exit" text="Exit" at="right"/>
      </object>)");
    // The manager is a component of the page above, so it can be fetched only after that is shown.
    tours = GuidedTourManager::Instance();
    for (const char* name : {"First", "Second", "Exit"}) {
      // Notes the step as the button's own handler sees it. "First1" for a tap during step 0 thus
      // proves that the tour moved on first.
      Button(name).Clicked().Add([this, name] { done += Format("{0}{1} ", name, tours->CurrentStep()); });
    }
  }

  Engine::Button& Button(const char* name) { return home->FindBelow(name)->Require<Engine::Button>(); }
  void Begin() {
    tours->StartGuidedTour("long", true);
    game.Frames(1);
  }
  // What shines, or nothing.
  std::string Highlighted() {
    // Returns at the first light, whose parent is the object that shines. The tests rely on there
    // being one light at most.
    for (const auto* light : Engine::FindAll<Engine::ParticleSet>()) return light->Object()->Parent()->Name();
    return "";
  }

  Object* home = nullptr;
  GuidedTourManager* tours = nullptr;
  std::string done;  // by the buttons themselves, and at which step
};

TEST_F(GuidedTours, GoOnBeforeTheButtonDoesItsOwnPart) {
  Begin();
  EXPECT_EQ(Highlighted(), "First");
  game.Tap("First").Tap("First");  // the second one leads nowhere
  EXPECT_EQ(Highlighted(), "Second");
  // From step 1 this goes straight to 3, which the handler notes as "Second3".
  game.Tap("Second");
  EXPECT_TRUE(tours->InProgress());
  bool ranDuringLastPress = false;
  // Added during the last step, to see the tour's state in the middle of the final press. The step
  // is then already 4, past the last one, but the tour ends only after the button has done its
  // part.
  Button("First").Clicked().Add([&] { ranDuringLastPress = tours->InProgress(); });
  game.Tap("First").Frames(1);
  EXPECT_EQ(done, "First1 First1 Second3 First4 ");
  EXPECT_TRUE(ranDuringLastPress) << "the screen reports its visit only during a tour";
  EXPECT_FALSE(tours->InProgress());
  EXPECT_EQ(Highlighted(), "");
}

TEST_F(GuidedTours, HookAButtonOnceHoweverOftenTheStepIsShown) {
  Begin();
  // Each resume shows the step again. If each also hooked the button again, the one tap would lead
  // further than step 1.
  Doors::ResumeGuidedTour(*home);
  Doors::ResumeGuidedTour(*home);
  game.Tap("First");
  EXPECT_EQ(tours->CurrentStep(), 1);
}

TEST_F(GuidedTours, AskBeforeTheyAreLeft) {
  Begin();
  game.Tap("Exit").WaitFor("Guided tour");
  EXPECT_EQ(Highlighted(), "");
  // Refusing lets the tour go on at the same step with its light back.
  game.Tap("No").WaitUntilGone("Guided tour");
  EXPECT_EQ(Highlighted(), "First");
  game.Tap("Exit").Tap("Yes").WaitUntilGone("Guided tour");
  EXPECT_FALSE(tours->InProgress());
  EXPECT_EQ(Highlighted(), "");
  // Neither tap on "Exit" reached its own handler, also not the one that was followed by "Yes".
  // After the tour both buttons work again and see step 0.
  EXPECT_EQ(done, "");
  game.Tap("Exit").Tap("First");
  EXPECT_EQ(done, "Exit0 First0 ");
}

TEST_F(GuidedTours, LeaveAloneWhatAScreenDoesWithItsButtons) {
  Begin();
  // The screen replaces its handlers in the middle of a tour. "Exit" must still ask, and the end
  // of the tour must not bring back the old handler. The single "new" comes from the tap after the
  // end.
  Button("Exit").Clicked().Clear();
  Button("Exit").Clicked().Add([this] { done += "new"; });
  game.Tap("Exit").Tap("Yes").WaitUntilGone("Guided tour").Tap("Exit");
  EXPECT_EQ(done, "new");
}

TEST_F(GuidedTours, StartOnlyWhatTheyKnow) {
  game.ExpectError("There is no guided tour nowhere");
  tours->StartGuidedTour("nowhere", true);
  // This id starts nothing either, but no error is expected for it.
  tours->StartGuidedTour("gift_get", true);
  EXPECT_FALSE(tours->InProgress());
  tours->StartGuidedTour("another", true);
  EXPECT_EQ(tours->CurrentGuidedTour().ObjectiveId, "long");
  game.Frames(1).Tap("First");
  // The tour that was begun under its alias is at step 1 by now. Starting it again is ignored and
  // doesn't throw it back to 0.
  Begin();
  EXPECT_EQ(tours->CurrentStep(), 1) << "only one at a time";
}

TEST_F(GuidedTours, SpeakTheLanguageThatThePlayerChooses) {
  game.Show("tutorials/firstrun/guide").Frames(2);
  Begin();
  EXPECT_TRUE(CanRead("Yes"));
  // The text has to change within the same step, without the tour moving on.
  Single<Texts>().SetLanguage("French");
  game.Frames(1);
  EXPECT_TRUE(CanRead("Oui"));
}

TEST_F(GuidedTours, KeepTheirLightWhenItsScreenGoes) {
  Begin();
  // The light hangs below the button it marks and is destroyed with it. Showing the next step has
  // to bring a light again, this time on "Second".
  home->FindBelow("First")->DestroyNow();
  EXPECT_EQ(Highlighted(), "");
  tours->GoToStep(1);
  Doors::ResumeGuidedTour(*home);
  game.Frames(1);
  EXPECT_EQ(Highlighted(), "Second");
}

TEST_F(GuidedTours, SkipNothingOnAScreenThatHasGone) {
  Begin();
  Object* popup = Object::New("Popup", home);
  tours->GoToStep(1);
  // Makes the popup's screen the current one and then destroys it at once, so the manager must
  // notice that it is gone before it skips anything.
  tours->SetCurrentGuidedTourScreen(*popup->Add<GuidedTourScreen>());
  popup->DestroyNow();
  EXPECT_NO_THROW(Doors::SkipGuidedTourStep("long", 0, 1));
  EXPECT_TRUE(tours->InProgress());
}

TEST_F(GuidedTours, EndWithTheLoginAndWithoutARequest) {
  Begin();
  Connection::LogoutSubject().Next();
  EXPECT_FALSE(tours->InProgress());
  // No question appears, and the handler sees step 0 again.
  game.Tap("Exit");
  EXPECT_EQ(done, "Exit0 ");
  EXPECT_EQ(game.Server().Count(""), 0);
}

// Shown on: home, popup A, popup A, popup B.
TEST_F(GuidedTours, StepBackToTheLastOtherPopup) {
  Begin();
  // Goes to the step first, so that the screen set afterwards counts for it. A popup is created at
  // its first use and found again later, so steps 1 and 2 share the same "A".
  const auto show = [&](int step, const char* popup) {
    tours->GoToStep(step);
    Object* screen = home->FindBelow(popup);
    if (!screen) {
      screen = Object::New(popup, home);
      screen->Add<CVPopup>();
      screen->Add<GuidedTourScreen>();
    }
    tours->SetCurrentGuidedTourScreen(screen->Require<GuidedTourScreen>());
  };
  show(1, "A");
  show(2, "A");
  // The present step is not done yet. It is once the tour has moved on to step 3.
  EXPECT_FALSE(tours->StepIsAlreadyDone(2));
  show(3, "B");
  EXPECT_TRUE(tours->StepIsAlreadyDone(2));
  // From "B" the way back leads to step 2, the last one on another popup, and not to step 1.
  tours->GoToPreviousCVPopupGuidedTourScreenStep();
  EXPECT_EQ(tours->CurrentStep(), 2);
  show(2, "A");
  // Step 1 is on the same popup "A" and is passed over. Step 0 is on the home page, which is no
  // popup, so the tour ends.
  tours->GoToPreviousCVPopupGuidedTourScreenStep();
  EXPECT_FALSE(tours->InProgress()) << "below it is only the home page";
}

}  // namespace
