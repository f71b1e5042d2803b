/*
 * Checks how screens are opened, stacked and left, from the loading of their scene to the status
 * that says what is open. The fixture registers two small screens, hubs and prices, whose buttons
 * lead from one to the other, back, or out of everything. Opening the first screen loads the scene
 * that creates the layouts, and closing the last one unloads it, so tests wait for a text before
 * they go on. The main stack is the shared state against which most results are compared.
 */
#include "game/ui/dialogs/GameScreens.h"

#include "engine/ui/Reading.h"
#include "game/foundation/assets/SceneManagerUtils.h"
#include "game/foundation/settings/Connection.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "tests/game/ui/navigation/TestScreens.h"

namespace {

using Virazaz::Navigation::PopLastResult;

struct GameScreensTest : TestScreens {
  GameScreensTest() {
    // Layouts and elements are matched by their position in the two lists. The element "lost" is
    // left out on purpose, for the test of a screen without a layout.
    game.AddAsset("screens/test",
                  "<VezududUIScreenResourcesContainer vezududUIScreens='hubs, prices' "
                  "screenNames='elements/hubs, elements/prices'/>");
    game.AddAsset("elements",
                  "<assets><ScreenElement name='hubs' stack='ui/navigation/main'/>"
                  "<ScreenElement name='prices' stack='ui/navigation/main'/>"
                  "<ScreenElement name='lost' stack='ui/navigation/main'/></assets>");
    // Adds a layout under the same name as its element, because the displayer inside it refers to
    // elements/ followed by that name.
    const auto addScreen = [this](const std::string& name, std::string_view content) {
      game.AddAsset(name, Format("<object at='fill' color='ground'><ScreenDisplayer "
                                 "element='elements/{0}'/><AnimatorComponent/>{1}</object>",
                                 name, content));
    };
    addScreen("hubs",
              "<text text='My hubs'/>"
              "<button at='top' text='Prices'><OpenGameScreenButton screenElement='elements/prices'/></button>");
    addScreen("prices",
              "<text text='All prices'/><GameScreenTitleSetter titleLocalizationKey='BaseTranslation/Yes' "
              "currentTitle='ui/navigation/title'/>"
              "<GameScreenNeedWarningAtCloseAll screenNeedWarningAtClose='ui/navigation/warningAtClose'/>"
              "<button at='top' text='Close all'><CloseAllScreensButton stack='ui/navigation/main' "
              "currentTitle='ui/navigation/title' "
              "screenNeedWarningAtClose='ui/navigation/warningAtClose' "
              "confirmationPopupModel='ui/dialogs/confirmation'/></button>"
              "<button at='bottom' text='Back'><GoToPreviousScreenButton stack='ui/navigation/main'/></button>");
  }
  ScreenElement& Screen(const char* name) { return *Engine::FindAsset<ScreenElement>(Format("elements/{0}", name)); }
  ScreenStack& MainStack() { return *Engine::FindAsset<ScreenStack>("ui/navigation/main"); }
  void OpenHubs() { VezududUIScreenOpenUtils::LoadSceneIfNeededAndOpenScreen(Screen("hubs")); }
};

TEST_F(GameScreensTest, TheSceneComesOnceAndGoesWithTheLastScreen) {
  OpenHubs();
  game.Frames(1);
  // The second request arrives during loading and must start neither another scene nor another
  // entry on the stack: one instancier and one element are expected.
  OpenHubs();  // while it loads
  game.WaitFor("My hubs");
  EXPECT_EQ(Engine::FindAll<GameScreenInstancier>(true).size(), 1u);
  EXPECT_EQ(MainStack().Elements().Count(), 1u);
  Screen("hubs").Close();
  game.Frames(3);
  EXPECT_FALSE(SceneManagerUtils::IsSceneOpened("VezududUIMainMenu"));
}

TEST_F(GameScreensTest, AScreenThatIsOpenedWhileTheSceneGoesComesAllTheSame) {
  OpenHubs();
  game.WaitFor("My hubs");
  Screen("hubs").Close();
  // Closing the last screen has started to take the scene away. The new request must survive that
  // and show the screen once the scene is there again.
  OpenHubs();
  game.Seconds(1);
  EXPECT_TRUE(Contains(Engine::DescribeScreen(), "My hubs"));
}

TEST_F(GameScreensTest, TheOlderScreensTakeNoTapsWhileAFilterIsThere) {
  Show("<object at='fill'><RazezurudEventsGate/><button name='Older' text='Buy'/></object>");
  const auto takesTaps = [] { return Engine::FindTarget("Older").problem.empty(); };
  EXPECT_TRUE(takesTaps());
  // The filter works through its mere presence: while it is active the gate lets no taps through
  // to the older screen, and switching it off lets them pass again.
  Engine::Object& filter = Show("<object><GameScreenRazezurudEventsFilterer/></object>");
  EXPECT_FALSE(takesTaps());
  filter.SetActive(false);
  EXPECT_TRUE(takesTaps());
}

TEST_F(GameScreensTest, ButtonsOpenAndLeaveScreens) {
  OpenHubs();
  game.WaitFor("Prices").Tap("Prices").WaitFor("All prices");
  EXPECT_FALSE(Contains(Engine::DescribeScreen(), "My hubs"));
  game.Tap("Back").WaitFor("My hubs").Tap("Prices").WaitFor("Close all");
  game.Tap("Close all").WaitFor("Close everything?");
  EXPECT_TRUE(Contains(Engine::DescribeScreen(), "“Yes”"));  // the title of the screen
  // Refusing leaves both screens, hubs and prices, on the stack; only the positive button empties
  // it.
  game.Tap("No").WaitUntilGone("Close everything?");
  EXPECT_EQ(MainStack().Elements().Count(), 2u);
  game.Tap("Close all").WaitFor("Close everything?").Tap("Positive").Seconds(0.5);
  EXPECT_TRUE(MainStack().Elements().Empty());
}

TEST_F(GameScreensTest, AScreenWithoutALayoutIsLoggedOnce) {
  OpenHubs();
  game.WaitFor("My hubs");
  // One message is expected although the screen is asked for twice below, first directly and then
  // through the utility. The failed opening must also leave the stack at one element.
  game.ExpectError("Couldn't find any prefab for the  screen element elements/lost");
  EXPECT_FALSE(GameScreenInstancier::Instance()->CreateScreen(Screen("lost"), false));
  VezududUIScreenOpenUtils::OpenScreen(Screen("lost"));
  EXPECT_EQ(MainStack().Elements().Count(), 1u);
}

TEST_F(GameScreensTest, ALogoutClosesAllOfThem) {
  Show("<object><MainStackCloserOnLogout stack='ui/navigation/main'/></object>");
  // This screen is opened with a callback that returns false; the logout removes it all the same,
  // together with the one in a flow of its own.
  Screen("hubs").Open(ScreenLayer::FullScreen, [] { return false; });
  Screen("prices").OpenInNewFlow(ScreenLayer::Popup);
  Connection::LogoutSubject().Next();
  EXPECT_TRUE(MainStack().Elements().Empty());
  // Emptying a stack that is already empty is allowed and reports Empty.
  EXPECT_EQ(VirazazExtensions::PopAll(MainStack()), PopLastResult::Empty);
}

// ---------------------------------------------------------------- Which screen is in front

TEST_F(GameScreensTest, KnowsWhatIsInFront) {
  game.AddAsset("keys",
                "<assets><StringVariable name='a' value='Fleet'/><StringVariable name='b' value='Hubs'/></assets>");
  const auto& screens = Single<GameScreensStack>();
  EXPECT_FALSE(screens.IsScreenDisplayed("Fleet"));
  // Taking from an empty stack has to be harmless, since the views that come next must still be
  // counted properly.
  Single<GameScreensStack>().PopStack();
  Show("<object><GameScreenView key='keys/a'/></object>");
  Engine::Object& hubs = Show("<object><GameScreenView key='keys/b'/></object>");
  EXPECT_TRUE(screens.IsScreenDisplayed("Hubs"));
  EXPECT_TRUE(screens.IsInStack("Fleet"));
  std::size_t count = 0;
  Lifetime listening;
  // The subscriber comes after both views are there and still receives the count of 2 at once.
  screens.OnStackChanged() | Subscribe(listening, [&](std::size_t now) { count = now; });
  EXPECT_EQ(count, 2u);  // it has just changed
  // The view leaves the stack when its object is destroyed, which takes a frame; Fleet is then in
  // front again.
  hubs.Destroy();
  game.Frames(1);
  EXPECT_TRUE(screens.IsScreenDisplayed("Fleet"));
  EXPECT_EQ(count, 1u);
}

TEST_F(GameScreensTest, TellsWhatIsOpenOverTheHomePage) {
  // The reference stays valid while screens open, so the checks below read the current status
  // without asking again.
  const auto& status = Engine::FindAsset<GameScreensManager>("ui/navigation/opened")->OpenedStatus();
  game.Frames(2);
  EXPECT_EQ(status.Value(), OpenedScreens());
  Screen("hubs").Open(ScreenLayer::Popup);
  // A screen on the popup layer doesn't count as full screen; the next one, on the full screen
  // layer, does.
  EXPECT_FALSE(status.Value().FullScreen);
  Screen("prices").Open(ScreenLayer::FullScreen);
  Engine::FindAsset<SideOverlayEvents>("ui/home/sideOverlay")->Open();
  EXPECT_EQ(status.Value(), (OpenedScreens{.FullScreen = true, .SideOverlay = true}));
}

}  // namespace
