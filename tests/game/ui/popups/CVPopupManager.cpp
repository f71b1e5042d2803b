/*
 * Tests how popups are opened, stacked, closed and recovered after errors. The manager keeps a
 * stack: the newest popup stands in the Middle, those below wait at Backward, and closing the top
 * one brings the next forward. Opening and closing take time, so the tests let seconds or single
 * frames pass to reach a settled state or, on purpose, a moment in between. The fixture writes the
 * manager's events into one string, which shows their order as well as their number. Where the
 * manager needs other parts of the game, such as error dialogs or the guided tour, a test opens
 * the matching door with a handler of its own.
 */
#include "game/ui/popups/CVPopupManager.h"

#include <set>

#include "engine/ui/Reading.h"
#include "game/api/OlderRequests.h"
#include "game/api/RequestErrors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/Doors.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/game/ui/popups/PopupScreen.h"

namespace {

using Position = CVPopup::Position;

struct PopupManager : PopupScreen {
  PopupManager() {
    CVPopupManager::OnPopupOpened().Add([this] { events += "opened "; });
    CVPopupManager::OnPopupClosed().Add([this] { events += "closed "; });
    CVPopupManager::OnAllPopupsClosed().Add([this] { events += "all "; });
  }
  std::string events;
};

TEST_F(PopupManager, KnowsEachPopupOfTheGameByANameOfItsOwn) {
  const auto records = PopupList::OfAllFeatures();
  std::set<std::string> names;
  for (const auto& record : records) names.insert(record->name);
  // A set drops duplicates, so equal sizes mean that no name is used twice. Popups are opened and
  // looked up by name, which would be ambiguous otherwise.
  EXPECT_EQ(names.size(), records.size());
  EXPECT_TRUE(names.contains("Subsidiary Details Retrieve Conditions"));
}

TEST_F(PopupManager, OpensOneOverAnotherAndComesBack) {
  PopupOpener::OpenBank();
  // This holds before a single frame has run: a popup counts as open while it is still being made,
  // and another request in that time is not queued.
  EXPECT_TRUE(CVPopupManager::IsPopupOpen());
  EXPECT_EQ(CVPopupManager::CurrentPopupCreationName(), "Bank");
  PopupOpener::OpenServices();  // dropped
  game.Seconds(0.6);
  EXPECT_TRUE(FrameIsShown());
  EXPECT_EQ(Engine::ReadText("Title"), "Bank");

  Open("Services");
  ASSERT_EQ(manager->NPopupsOpened(), 2);
  EXPECT_EQ(Popup("Bank").PopupPosition(), Position::Backward);
  EXPECT_EQ(Popup("Services").PopupPosition(), Position::Middle);
  EXPECT_EQ(Engine::ReadText("Title"), "Services");

  game.Tap("Back").Seconds(1);
  EXPECT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_EQ(Popup("Bank").PopupPosition(), Position::Middle);
  EXPECT_EQ(Engine::ReadText("Title"), "Bank");
  EXPECT_TRUE(FrameIsShown());

  game.Tap("Close").Seconds(1);
  EXPECT_EQ(manager->NPopupsOpened(), 0);
  EXPECT_FALSE(FrameIsShown());
  // The last event comes only when the stack is empty, so not after the first of the two closings.
  EXPECT_EQ(events, "opened opened closed closed all ");
}

TEST_F(PopupManager, GivesAnOpenPopupItsNewParameters) {
  Open("Bank", {{"text", "first"}});
  game.WaitFor("first");
  // The popup is already in front, so it takes the new text where it stands; no second one is put
  // on the stack.
  manager->OpenPopupWithParams("Bank", {{"text", "second"}});
  EXPECT_EQ(Popup("Bank").PopupPosition(), Position::Middle);
  game.WaitFor("second");
  EXPECT_EQ(manager->NPopupsOpened(), 1);
}

TEST_F(PopupManager, ClosesAllBeforeItOpensAnother) {
  Open("Bank");
  Open("Services");
  // Two popups have to slide out before the new one comes in, hence the long wait. At the end the
  // frame must be back and nothing may count as moving.
  PopupOpener::HashOpenHubDetailsPopup({{"catName", "Staff"}}, {.closeAllBefore = true});
  game.Seconds(3);
  ASSERT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_EQ(manager->CurrentPopupData()->name, "Hub Details");
  EXPECT_TRUE(FrameIsShown());
  EXPECT_FALSE(manager->PopupMoving());
}

TEST_F(PopupManager, ClosingAllRightAfterACloseBlocksNothing) {
  // Each round asks one frame later than the one before, to hit every moment between the end of
  // the slide and the removal from the list.
  for (int frames = 0; frames < 4; ++frames) {
    Open("Bank");
    CVPopupManager::ClosePopup();
    // The limit of 60 frames keeps a popup that never comes to rest from hanging the test.
    for (int i = 0; i < 60 && manager->PopupMoving(); ++i) game.Frames(1);
    game.Frames(frames);  // it has slid out, and is still listed
    manager->OpenPopup("Services", true);
    game.Seconds(3);
    // Either flag left on would hold up whatever is opened next.
    EXPECT_FALSE(manager->PopupMoving() || CVPopupManager::IsCreating()) << frames;
    EXPECT_EQ(Popup("Services").PopupPosition(), Position::Middle) << frames;
    CVPopupManager::CloseAllPopup();
    game.Seconds(2);
    EXPECT_FALSE(FrameIsShown()) << frames;
  }
  Open("Bank");
  EXPECT_EQ(manager->NPopupsOpened(), 1);
}

TEST_F(PopupManager, ParksAPopupForTheOneThatCloses) {
  // Bank goes straight behind without having been in front, and comes forward only when the popup
  // opened over it closes.
  manager->OpenPopupWithParams("Bank", {}, {.skipToBackward = true});
  game.Seconds(0.6);
  EXPECT_EQ(Popup("Bank").PopupPosition(), Position::Backward);
  Open("Services");
  CVPopupManager::ClosePopup();
  game.Seconds(1);
  EXPECT_EQ(Popup("Bank").PopupPosition(), Position::Middle);
}

TEST_F(PopupManager, LeavesNothingHalfOpenWhenATemplateIsMissing) {
  // The popup's record is pointed at an asset that doesn't exist, so making it fails after the
  // request has been accepted.
  manager->GetPopup("Slot Cockpit")->assetBundleName = "test";
  manager->GetPopup("Slot Cockpit")->assetName = "Nothing";
  int errorPopups = 0;
  // The handler takes the place of the real error dialog and counts how often it is asked for.
  Doors::ShowStandardError.Open(manager->Lifetime(), [&](bool) { ++errorPopups; });
  game.ExpectError("test/Nothing");
  game.ExpectError("Popup name: Nothing");
  Open("Slot Cockpit");
  EXPECT_EQ(errorPopups, 1);
  EXPECT_FALSE(FrameIsShown());
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
  // A popup that was never made reports no opening, and so no closing either.
  EXPECT_EQ(events, "");

  Open("Bank");  // the next one isn't hindered
  EXPECT_TRUE(FrameIsShown());
}

TEST_F(PopupManager, OpensNothingForAFeatureThatIsNotThere) {
  PopupOpener::HashOpenTransitionPopup({{"catName", "Network"}});
  // An unknown name is not an error here: no message is expected, and the manager must not stay in
  // the state of creating something.
  manager->OpenPopup("No such popup");
  game.Seconds(0.6);
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
  EXPECT_FALSE(FrameIsShown());
}

TEST_F(PopupManager, OpensWhatTheTutorialAllows) {
  // During the tutorial a popup opens only if its own record allows it. The same call is made
  // before and after the permission, so nothing else can explain the difference.
  Single<API_CV_Info>().IsInTuto = true;
  Open("Bank");
  EXPECT_EQ(manager->NPopupsOpened(), 0);
  manager->GetPopup("Bank")->canOpenInTuto = true;
  Open("Bank");
  EXPECT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_FALSE(FrameIsShown());  // no header
}

TEST_F(PopupManager, SurvivesAPopupThatFails) {
  game.ExpectError("a popup that fails");
  Open("Bank", {{"fails", true}});
  // The failure happens while the popup is being set up; the creating state must end all the same,
  // or no other popup could open.
  EXPECT_FALSE(CVPopupManager::IsCreating());
  CVPopupManager::ClosePopup();
  game.Seconds(1);
  Open("Services");
  EXPECT_EQ(manager->NPopupsOpened(), 1);
}

TEST_F(PopupManager, KeepsTheFrameWhenOneClosesWhileAnotherOpens) {
  Open("Bank");
  CVPopupManager::ClosePopup();
  game.Seconds(0.34);  // it has left the screen, but is still there
  // The closing of Bank finishes while Services is opening. That end must not take away the frame
  // the new popup now needs.
  Open("Services");
  game.Seconds(0.6);
  ASSERT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_TRUE(FrameIsShown());
}

TEST_F(PopupManager, ClosesThoseOfTheTutorial) {
  Open("Bank");
  Open("Services");
  Open("Hub Details", {{"catName", "Fleet"}});
  // Two of the three popups go, counted from the top, and Bank comes to the front again.
  CVPopupManager::CloseTutoPopup(2);
  game.Seconds(2);
  ASSERT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_EQ(Popup("Bank").PopupPosition(), Position::Middle);
  CVPopupManager::CloseAllPopupWithoutAnimation(true);
  game.Seconds(1);
  EXPECT_EQ(manager->NPopupsOpened(), 0);
  EXPECT_FALSE(manager->PopupMoving());
}

TEST_F(PopupManager, WaitsWithTheBackKeyForAPopupInTheMaking) {
  PopupOpener::OpenBank();
  // Asked for while Bank is still being made. After 0.2 seconds the popup must still be there; the
  // closing follows once it is ready, as the order of the events confirms.
  CVPopupManager::ExecuteReturnButtonActionWhenReady("Bank");
  game.Seconds(0.2);
  EXPECT_TRUE(CVPopupManager::IsPopupOpen());
  game.Seconds(2);
  EXPECT_EQ(events, "opened closed all ");
}

// ---------------------------------------------------------------- A popup

TEST_F(PopupManager, TellsOnlyThePopupInFrontOfALostConnection) {
  int dialogs = 0;
  std::string retried;
  // The handler retries at once, so the text in retried tells which popup's action was handed to
  // it.
  Doors::ShowConnectionError.Open(manager->Lifetime(), [&](const Action& retry) {
    ++dialogs;
    retry();
  });
  Open("Bank");
  Popup("Bank").SetRetryAndUnregisterActions([&] { retried += "Bank "; }, {});
  // Sets Bank up a second time. Should that add its handlers twice, one would be left over when
  // the counts are checked at the end.
  manager->OpenPopupWithParams("Bank", {});  // set up twice
  Open("Services");
  Popup("Services").SetRetryAndUnregisterActions([&] { retried += "Services "; }, {});
  // Bank and Services both have a retry action by now, but one lost connection must lead to one
  // dialog, with the action of the popup in front.
  CV::API().User.OnBadConnection();
  EXPECT_EQ(dialogs, 1);
  EXPECT_EQ(retried, "Services ");

  CVPopupManager::CloseAllPopup();
  game.Seconds(2);
  EXPECT_EQ(CV::API().User.OnBadConnection.Count(), 0u);
  EXPECT_EQ(CV::API().User.OnHttpError.Count(), 0u);
}

TEST_F(PopupManager, ClosesPopupsWhoseRequestsFail) {
  for (const char* name : {"Bank", "Services", "Hub Details"}) Open(name);
  game.ExpectError("The bank is closed");
  // An ordinary error costs only the popup in front, so three become two. An expired login,
  // further down, closes all that are left.
  Api::WebRequest::ShowWebErrorPopup(Vudide::LocalizedString::FromText("The bank is closed"), "");
  game.WaitFor("The bank is closed").Tap("OK").Seconds(1.5);
  EXPECT_EQ(manager->NPopupsOpened(), 2);

  game.ExpectError("Your login has expired");
  Api::WebRequest::ShowAuthenticationErrorPopup(Vudide::LocalizedString::FromText("Your login has expired"));
  game.WaitFor("Your login has expired").Tap("OK").Seconds(2);
  EXPECT_EQ(manager->NPopupsOpened(), 0);
}

TEST_F(PopupManager, ClosesAPopupFromWithin) {
  Open("Bank");
  Open("Services");
  // Bank lies beneath Services and closes from there. The second call meets a popup that is
  // already closing and must not report it again or take Services along.
  Popup("Bank").Close({.withLoading = true});
  Popup("Bank").Close({.withLoading = true});  // once is enough
  game.Seconds(1);
  ASSERT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_EQ(Popup("Services").PopupPosition(), Position::Middle);
  EXPECT_EQ(events, "opened opened closed ");
}

TEST_F(PopupManager, AsksBeforeItLeavesAGuidedTour) {
  std::string asked;
  // The answer is true for any object, so the tour counts as running for each popup in this test.
  Doors::GuidedTourRunsOn.Open(manager->Lifetime(), [](const Object&) { return true; });
  Doors::ConfirmEndOfGuidedTour.Open(manager->Lifetime(), [&] { asked += "end "; });
  Doors::StepGuidedTourBack.Open(manager->Lifetime(), [&] { asked += "step "; });
  Open("Bank");
  // With a single popup, going back would leave the tour, so it asks first and the popup stays.
  CVPopupManager::BackButtonPressed();
  game.Seconds(1);
  EXPECT_EQ(manager->NPopupsOpened(), 1);
  Open("Services");
  // With another popup beneath, the upper one closes and the tour goes back one step instead.
  CVPopupManager::BackButtonPressed();
  game.Seconds(1);
  EXPECT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_EQ(asked, "end step ");

  Open("Services");
  // Lets the popup finish opening, so that the close meets one at rest.
  game.WaitForRest();
  Doors::ClosePopup();  // after a request that failed
  game.Seconds(1);
  EXPECT_EQ(manager->NPopupsOpened(), 1);
  EXPECT_EQ(asked, "end step step ");
}

TEST_F(PopupManager, ShowsOnePageAtATime) {
  Open("Hub Details", {{"catName", "Staff"}});
  game.WaitFor("People here");
  EXPECT_EQ(Engine::ReadText("Title"), "Staff");
  // The cast to a reference throws if the popup is of another type, which ends the test here.
  auto& popup = dynamic_cast<CVPopupWithCat&>(Popup("Hub Details"));
  // Switching compares the name exactly, while looking a page up ignores case: "fleet" finds the
  // page but doesn't switch to it, and Staff stays current.
  EXPECT_FALSE(popup.SwitchCat({{"catName", "fleet"}}));  // exactly
  EXPECT_TRUE(popup.GetCat("fleet"));
  EXPECT_EQ(popup.CurrentCategory()->CategoryName(), "Staff");
  popup.SwitchCat({{"catName", "Fleet"}});
  game.WaitFor("Aircraft here").WaitUntilGone("People here");

  Open("Bank");
  CVPopupManager::ClosePopup();
  game.Seconds(1);
  // The title must come from the page now shown, not from the Staff parameter the popup was opened
  // with.
  EXPECT_EQ(Engine::ReadText("Title"), "Fleet");
}

}  // namespace
