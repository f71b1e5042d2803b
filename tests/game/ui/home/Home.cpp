/*
 * Tests the home page as a whole, with its header balances, menus, back key and side panels. Each
 * test builds the page through ShowHome, acts on it with taps or key presses and lets game time
 * pass. It then reads the visible texts or asks the popup and panel managers what is open. Waits
 * matter here: animations must end before some taps count, and the back key ignores presses that
 * follow each other too closely.
 */
#include <stdexcept>

#include "game/api/FinanceCalls.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/Loader.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/home/AndroidExit.h"
#include "game/ui/home/ElementResizer.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/home/HomeBlocks.h"
#include "game/ui/home/LanguageSelection.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/home/SideOverlay.h"
#include "game/ui/inputs/Dropdowns.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/PopupOpener.h"
#include "tests/game/ui/home/HomeScreens.h"

namespace {

struct HomePage : HomeScreens, testing::Test {
  HomePage() { ShowHome(); }
};

TEST_F(HomePage, SaysThatLockedFeaturesAreComing) {
  game.ShowWritten(R"(<button name="Later" text="Later"><NotInCLE/></button>)");
  game.Tap("Later").WaitFor(Translation("ComingSoonPopup/Content")).WaitFor("Information");
}

TEST_F(HomePage, OpensItsMenusAndWhatLiesBehindThem) {
  // The pauses of half a second let one page finish its change before the next tap. The first
  // "Back" leads from the finances to their menu, the second out of it.
  game.Tap("Company").Tap("Finances").WaitFor("Account book").Seconds(0.5).Tap("Back").WaitFor("Research").Seconds(0.5);
  game.Tap("Back").Tap("Aircraft").Tap("Acquire").WaitFor("Lease");
}

TEST_F(HomePage, CountsItsBalancesUp) {
  CurrencyResource& dollars = Single<ResourcesContainer>().Dollars;
  dollars.SetValue(3000);
  // SetValue just stores the number; this call makes the header count towards it.
  dollars.AnimateToStoredValue();
  // Stops in the middle of the count, where the number must lie strictly between 0 and 3000 and
  // the text must show that same number.
  game.Seconds(0.5);
  const std::int64_t shown = dollars.Displayed().Value();
  EXPECT_GT(shown, 0);
  EXPECT_LT(shown, 3000);
  EXPECT_EQ(Engine::ReadText("Dollars"), CVTools::FormatNumberWithSeparator(static_cast<double>(shown)));
  game.Seconds(1);
  EXPECT_EQ(Engine::ReadText("Dollars"), "3,000");
}

// Only from a million on can they be shortened.
TEST_F(HomePage, HasRoomForLargeBalances) {
  auto& balances = Single<ResourcesContainer>();
  for (CurrencyResource* balance : {&balances.ZuRedod, &balances.TravelCards}) {
    // Stays under a million and is therefore written out in full, the case that needs the most
    // room.
    balance->SetValue(888'888);
    balance->AnimateToStoredValue();
  }
  game.Seconds(2);
  for (const char* name : {"Coins", "TravelCards"}) {
    EXPECT_FALSE(Engine::FindTarget(name).object->FindBelow("Amount")->Require<Engine::Label>().Layout().Cut()) << name;
  }
}

TEST_F(HomePage, WritesItsBalancesInTheNewLanguage) {
  Single<ResourcesContainer>().Dollars.SetValue(3000);
  Single<ResourcesContainer>().Dollars.AnimateToStoredValue();
  game.Seconds(2);
  // The count is long over, so the label has to rewrite itself for the new language without any
  // change of value.
  ChangeGameLanguage(LanguageEnum::Language::German);
  game.Frames(1);
  EXPECT_EQ(Engine::ReadText("Dollars"), "3.000");
}

TEST_F(HomePage, TakesHiddenBalancesAway) {
  ResourceView& coins = RazezurudResourcesViewAccessor::Instance()->GetResourceView(CurrencyType::ZURedod);
  const Vector3 place = coins.IconPosition();
  Single<ResourcesContainer>().ZuRedod.SetVisibility(false);
  game.Seconds(0.5);
  // A hidden balance slides away by HidingVector and comes back to its old place once visible. The
  // tolerance of 0.5 covers rounding in the movement.
  EXPECT_NEAR(coins.IconPosition().y - place.y, ResourceView::HidingVector.y, 0.5);
  Single<ResourcesContainer>().ZuRedod.SetVisibility(true);
  game.Seconds(0.5);
  EXPECT_NEAR(coins.IconPosition().y, place.y, 0.5);
}

TEST(Header, KnowsWhereEarningsFlyTo) {
  GameTest game;
  game.Show("ui/home/page");
  auto& headers = Single<HeaderResourcesPositionManager>();
  const std::optional<Vector3> place = headers.GetIconPosition(CurrencyType::Dollars);
  ASSERT_TRUE(place);
  // The header has no view for tickets. The manager answers that question with false, while the
  // accessor throws when asked for the view.
  EXPECT_FALSE(headers.Contains(CurrencyType::Tickets));
  EXPECT_THROW(RazezurudResourcesViewAccessor::Instance()->GetResourceView(CurrencyType::Tickets),
               std::invalid_argument);
  Object* home = SceneSingle<RazezurudResourcesViewAccessor>::Get()->Object();
  // Two headers are now open. When one leaves, the manager must go on with the other, and it may
  // report an error only after both are gone.
  Object* second = home->Copy(home->Parent());
  home->SetActive(false);  // the lower header leaves first
  EXPECT_TRUE(headers.GetIconPosition(CurrencyType::Dollars));
  second->SetActive(false);
  game.ExpectError("No header with balances is open");
  EXPECT_FALSE(headers.GetIconPosition(CurrencyType::Dollars));
}

TEST_F(HomePage, LetsABlockLeaveToItsSideAndComeBack) {
  Object& block = *Put("ui/home/tile", 1);
  auto& place = Engine::Rect::Of(block);
  const Vector2 start = place.AnchoredPosition();
  auto& animation = *block.Add<HomePageBlockAnimation>();
  animation.AnimationDirection = Direction::LeftTop;
  animation.AnimationAmount = 200;
  animation.FadeOut();
  game.Seconds(0.5);
  EXPECT_FALSE(block.Active());
  // LeftTop with an amount of 200 moves the block 200 to the left and 200 up. FadeIn must undo
  // exactly this, so repeated use does not let the block drift.
  EXPECT_EQ(place.AnchoredPosition(), start + Vector2(-200, 200));
  animation.FadeIn();
  game.Seconds(0.5);
  EXPECT_TRUE(block.Active());
  EXPECT_EQ(place.AnchoredPosition(), start);
}

// The blocks shown share 1500 evenly: 500 each for three, 750 for two, all of it for one. With
// none shown the result is 1500 too, so there is no division by zero.
TEST(ElementResizer, SharesTheWidth) {
  EXPECT_EQ(ElementResizer::GetWidth({.showFlights = true, .showIncome = true, .showRanking = true}), 500);
  EXPECT_EQ(ElementResizer::GetWidth({.showFlights = true, .showIncome = true}), 750);
  EXPECT_EQ(ElementResizer::GetWidth({.showFlights = true, .showRanking = true}), 750);
  EXPECT_EQ(ElementResizer::GetWidth({.showRanking = true}), 1500);
  EXPECT_EQ(ElementResizer::GetWidth({}), 1500);
}

// ---------------------------------------------------------------- The back key

struct BackKey : HomePage {};

// Takes the layers off from front to back: the question, the panel, then the question about
// quitting. The waits of 1.1 seconds exceed the pause the key demands between two presses.
TEST_F(BackKey, ClosesOneThingAfterAnotherAndAsksToQuit) {
  PopupOpener::OpenOverlayOptions();
  game.Seconds(0.5).Tap("Log out").WaitFor("Log out?");
  game.Back().WaitUntilGone("Log out?").BackNow();  // the second press comes too soon
  EXPECT_TRUE(RightOverlayPanelManager::Instance()->IsOpen());
  game.Seconds(1.1).Back().Frames(1);
  EXPECT_FALSE(RightOverlayPanelManager::Instance()->IsOpen());
  game.Seconds(1.1).Back().WaitFor("Leave the game?").Tap("No").WaitUntilGone("Leave the game?");
  game.Seconds(1.1).Back().Tap("Yes");
  EXPECT_TRUE(game.Game().Quitting());
}

TEST_F(BackKey, ADoubleTapLeavesTheQuestionOpenThatItAsks) {
  PopupOpener::OpenOverlayOptions();
  // The first tap opens the question and the second arrives right behind it. It must neither
  // answer nor dismiss what has just appeared.
  game.Seconds(0.5).Player().DoubleTap("Log out");
  game.Seconds(1);
  EXPECT_NE(MicroPopup::CurrentPopup(), nullptr);
}

TEST_F(BackKey, AQuestionTakesNoAnswerBeforeItIsThere) {
  // After two frames the question exists but is still appearing. The touch lands on "Yes" and must
  // have no effect, whereas the later tap quits.
  game.Back().Frames(2).Player().TouchNow(Engine::Player::InDesign(Engine::FindTarget("Yes").place));
  game.Seconds(1);
  EXPECT_FALSE(game.Game().Quitting());
  game.Tap("Yes");
  EXPECT_TRUE(game.Game().Quitting());
}

TEST_F(BackKey, LeadsBackThroughTheMenus) {
  // One press leads from the second-level page to the aircraft menu, recognised by "Maintenance",
  // and another to the home page.
  game.Tap("Aircraft").Tap("New aircraft").WaitFor("Lease").Back().WaitFor("Maintenance");
  game.Seconds(1.1).Back().WaitFor("Settings");
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
}

TEST_F(BackKey, ClosesTheListOfADropdownAndNothingElse) {
  Put("ui/lists/dropdown", 30)->Get<CustomDropdown>()->SetOptions({"Paris", "Rome"});
  game.Tap("Paris").WaitFor("Rome").Back().WaitUntilGone("Rome");
  // The list has to use up the press. If it went further, the question about quitting would now be
  // the current popup.
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
}

TEST_F(BackKey, ClosesASmallPopupWhoseMenuHasLeft) {
  game.Tap("Aircraft").WaitFor("Maintenance").WaitForRest();
  // The menu is closed and the small popup opened in the same moment, so the key must find the
  // popup without help from the menu.
  CVPopupManager::ClosePopup();
  HomePopupManager::InformationPopup()->Open("Fuel is cheap today");
  game.Seconds(1).Back().WaitUntilGone("Fuel is cheap today");
  EXPECT_FALSE(CanRead("Leave the game?"));
}

TEST_F(BackKey, ClosesADialogBeforeTheSmallPopupUnderIt) {
  MicroPopup& popup = *HomePopupManager::InformationPopup();
  popup.Open("Fuel is cheap today");
  Popup::Create(PopupModels::Instance().ErrorModel())
      .SetMessage(Vudide::LocalizedString::FromKey("Cabin/NoName"))
      .SetOk()
      .Show();
  // The dialog lies on top and takes the first press; the small popup stays open until the second.
  game.WaitForRest().Back().Seconds(1);
  EXPECT_TRUE(popup.IsOpen());
  game.Back().WaitUntilGone("Fuel is cheap today");
}

TEST_F(BackKey, IsIgnoredWhileSomethingMustNotBeInterrupted) {
  // The key can be blocked in two independent ways: by this static flag and by an open door that
  // answers true. Each is tried alone, and afterwards the key must work again.
  AndroidExit::SetBackButtonDisabled(true);
  game.BackNow().Seconds(0.5);
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
  AndroidExit::SetBackButtonDisabled(false);
  Engine::Lifetime funnel;
  Doors::InTeachingFunnel.Open(funnel, [] { return true; });
  game.BackNow().Seconds(0.5);
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
  // Ending the lifetime closes the door, which lifts the block.
  funnel.End();
  game.Back().WaitFor("Leave the game?");
}

TEST_F(BackKey, WaitsForTheReplyToAnOrder) {
  game.Server().Answer("/setPaymentType", R"({"status":1})");
  // Holds the reply back, so the order below stays pending and the menu must not close under it.
  game.Server().Hold();
  game.Tap("Aircraft").WaitFor("Maintenance").WaitForRest();
  Api::FinanceCalls::SetPaymentType(true) | Subscribe();
  game.Seconds(1).BackNow().Seconds(1.5);
  EXPECT_TRUE(CVPopupManager::IsPopupOpen());
  // Once the reply has arrived, the same key press closes the menu.
  game.Server().Release();
  game.Back().WaitFor("Settings");
}

TEST_F(BackKey, SurvivesAScreenThatFails) {
  Engine::Lifetime feature;
  // The exception must end up as a reported error and not leave the key stuck: after the door has
  // closed, it asks about quitting as usual.
  Doors::CloseHelpPanel.Open(feature, []() -> bool { throw std::runtime_error("a help panel that fails"); });
  game.ExpectError("a help panel that fails");
  game.Back().Seconds(1.1);
  feature.End();
  game.Back().WaitFor("Leave the game?");
}

TEST_F(BackKey, ClosesAPopupThatIsStillBeingMade) {
  game.Tap("Network");
  // Creating a popup takes a while, and the key is pressed within that time. It must stop the
  // popup from opening later, and must not ask about quitting either.
  EXPECT_TRUE(CVPopupManager::IsCreating());
  game.Back().Seconds(2);
  EXPECT_FALSE(CVPopupManager::IsPopupOpen());
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
}

TEST_F(BackKey, BelongsToWhateverFeatureIsInFront) {
  std::vector<std::string> asked;
  Engine::Lifetime features;
  const auto open = [&](auto& door, const char* name, bool takes) {
    // Each door notes that it was asked, and its answer says whether it takes the press.
    door.Open(features, [&asked, name, takes] {
      asked.emplace_back(name);
      return takes;
    });
  };
  open(Doors::CancelGuidedObjective, "objective", false);
  open(Doors::CloseHelpPanel, "help", false);
  open(Doors::AskToLeaveMap, "map", false);
  open(Doors::AskToLeaveLaunchScreen, "launch screen", true);
  // Opened last but asked third: the order comes from the back key, not from the order in which
  // features opened their doors.
  open(Doors::CloseAircraftSelectionOfMap, "aircraft selection", false);
  game.Back().Seconds(0.5);
  // The asking ends at the launch screen, which answers true, so the question about quitting never
  // comes up.
  EXPECT_EQ(asked, (std::vector<std::string>{"objective", "help", "aircraft selection", "map", "launch screen"}));
  EXPECT_EQ(MicroPopup::CurrentPopup(), nullptr);
}

// ---------------------------------------------------------------- Side panels

struct SidePanels : HomePage {
  // The base class has already built the page when these references are initialised, so the panel
  // and its content exist.
  RightOverlayPanelManager& panel = *RightOverlayPanelManager::Instance();
  SideOverlayWithCat& options = *panel.Object()->GetDownward<SideOverlayWithCat>(true);
};

TEST_F(SidePanels, TellWhetherTheyAreOpen) {
  auto& events = *Engine::FindAsset<SideOverlayEvents>("ui/home/sideOverlay");
  panel.Toggle();
  // The state is read directly after each call, with no time passing: it follows the order to open
  // or close, not the end of the movement.
  EXPECT_EQ(events.State().Value(), SideOverlayState::Opened);
  EXPECT_TRUE(OverlayPanelManager::IsAnyOverlayOpened());
  OverlayPanelManager::CloseAllOverlays();
  EXPECT_EQ(events.State().Value(), SideOverlayState::Closed);
}

TEST_F(SidePanels, CloseWhenTheRestOfTheScreenIsTouched) {
  PopupOpener::OpenOverlayOptions();
  game.Seconds(0.5).Tap("Exit");
  EXPECT_FALSE(panel.IsOpen());
}

TEST_F(SidePanels, MakeRoomForFullScreenPopups) {
  PopupOpener::OpenOverlayOptions();
  game.Seconds(0.5);
  PopupOpener::HashOpenTransitionPopup({{"catName", "Planning"}});
  // No frame passes after the popup is ordered, so the panel has to give way within the call
  // itself.
  EXPECT_FALSE(panel.IsOpen());
}

TEST(TransitionPages, ResumeAGuidedTourOnceAtEachReturn) {
  HomeScreens screens;
  screens.ShowHome();
  int resumed = 0;
  Lifetime tour;
  Doors::GuidedTourInProgress.Open(tour, [] { return true; });
  Doors::ResumeGuidedTour.Open(tour, [&](Object&) { ++resumed; });
  PopupOpener::HashOpenTransitionPopup({{"catName", "Planning"}});
  screens.game.Seconds(1);
  std::vector<int> counts;
  // Three visits to a second-level page, each followed by a return to the first. A page that
  // subscribed anew at each return without ending the old subscription would give growing counts.
  for (int visit = 0; visit < 3; ++visit) {
    PopupOpener::HashOpenTransitionPopupSecondLevel({{"catName", "Acquisition"}});
    screens.game.Seconds(1);
    // Reset after the page has opened, so just the calls caused by the return are counted.
    resumed = 0;
    CVPopupManager::ClosePopup();
    screens.game.Seconds(1);
    counts.push_back(resumed);
  }
  EXPECT_GT(counts[0], 0);
  // The number itself is left open; it must be above zero and the same at each return.
  EXPECT_EQ(counts, std::vector(3, counts[0]));
}

TEST_F(SidePanels, ShowAPageThatWasOpenedAgainWhileItClosed) {
  PopupOpener::OpenOverlayOptions();
  game.Seconds(0.5);
  panel.Close();
  // Opened again before any time has passed since Close. The end of the closing movement must not
  // hide the page that is wanted again.
  PopupOpener::OpenOverlayOptions();
  game.Seconds(1);
  EXPECT_TRUE(options.IsOpen());
  game.WaitFor("Music");
}

TEST_F(SidePanels, SwitchBetweenCategories) {
  PopupOpener::OpenOverlayOptions();
  game.WaitFor("Language");
  game.Seconds(0.5).Tap("Credits").WaitFor("With thanks");
  // One category replaces the other, so the settings must be gone while the credits are shown.
  EXPECT_FALSE(CanRead("Language"));
  panel.Close();
  game.Seconds(1);
  PopupOpener::OpenOverlayOptions();
  game.WaitFor("Music");  // the settings come first
}

}  // namespace
