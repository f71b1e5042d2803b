/*
 * Checks the stack of screens, first through its entries and then through components that show or
 * steer them. A test opens, replaces or closes elements and compares the stack written as text,
 * where "P0 R1" means P in flow 0 below R in flow 1. The entries change at once, while visibility
 * follows a frame later, so the tests let frames pass before they read it.
 */
#include "game/ui/navigation/ScreenStack.h"

#include "engine/ui/Button.h"
#include "engine/ui/Reading.h"
#include "engine/ui/Toggle.h"
#include "tests/game/ui/navigation/TestScreens.h"

namespace {

using Virazaz::Animation::AnimationType;
using Virazaz::Navigation::PopLastResult;
using ScreenStackTest = TestScreens;

TEST_F(ScreenStackTest, FollowsThePlayerThroughFlowsAndLayers) {
  Element("P").Open(ScreenLayer::FullScreen);
  Element("Q").Open(ScreenLayer::RightPanel);
  Element("R").OpenInNewFlow(ScreenLayer::Popup);
  EXPECT_EQ(Entries(), "P0 Q0 R1");
  Element("S").Replace(ScreenLayer::Popup);
  EXPECT_EQ(Entries(), "P0 Q0 S1");
  Element("T").Replace(ScreenLayer::RightPanel);  // its flow has no such layer
  EXPECT_EQ(Entries(), "P0 Q0 S1 T1");

  // Each visibility is asked for once before the frame that brings it up to date.
  for (const char* name : {"P", "Q", "S", "T"}) Element(name).IsVisible();
  game.Frames(1);
  EXPECT_TRUE(Element("P").IsVisible().Value());
  EXPECT_FALSE(Element("Q").IsVisible().Value());  // under another right panel
  EXPECT_TRUE(Element("S").IsVisible().Value());

  EXPECT_EQ(Stack().PopLast(), PopLastResult::Successful);
  game.Frames(1);
  EXPECT_TRUE(Element("Q").IsVisible().Value());
  // Closing Q also takes away S, which lies above it in a later flow: "P0 Q0 S1" becomes "P0".
  Element("Q").Close();
  EXPECT_EQ(Entries(), "P0");
  Element("Q").Close();  // no longer there
  EXPECT_EQ(Entries(), "P0");
}

TEST_F(ScreenStackTest, AScreenThatIsOpenedAgainDropsThoseAboveIt) {
  Element("P").Open(ScreenLayer::FullScreen);
  Element("Q").OpenInNewFlow(ScreenLayer::Popup);
  // P is already in the stack, so neither the new flow nor the new layer applies: it keeps its
  // place and stays full screen, and Q above it goes.
  Element("P").OpenInNewFlow(ScreenLayer::Popup);
  EXPECT_EQ(Entries(), "P0");
  EXPECT_EQ(Stack().Elements()[0].Layer, ScreenLayer::FullScreen);
}

TEST_F(ScreenStackTest, TheBackKeyAsksFirst) {
  EXPECT_EQ(Stack().PopLast(), PopLastResult::Empty);
  Element("P").Open(ScreenLayer::FullScreen, [] { return false; });
  EXPECT_EQ(Stack().PopLast(), PopLastResult::NotAllowed);
  Element("P").ClearPop();  // no answer means yes
  EXPECT_EQ(Stack().PopLast(), PopLastResult::Successful);
  EXPECT_TRUE(Stack().Elements().Empty());
}

TEST_F(ScreenStackTest, TheBackKeyClosesTheScreenThatItAsked) {
  Element("P").Open(ScreenLayer::FullScreen);
  Element("Q").Open(ScreenLayer::FullScreen, [this] {
    Element("R").Open(ScreenLayer::Popup);  // "are you sure?"
    return true;
  });
  // While Q is being asked, R lands on top of it. The pop must remove the screen that gave the
  // answer, not whatever is last by then.
  Stack().PopLast();
  EXPECT_EQ(Entries(), "P0 R0");
  // S closes itself before it says yes. The pop still counts as successful and must not take R in
  // its stead.
  Element("S").Open(ScreenLayer::Popup, [this] {
    Element("S").Close();
    return true;
  });
  EXPECT_EQ(Stack().PopLast(), PopLastResult::Successful);
  EXPECT_EQ(Entries(), "P0 R0");
}

TEST_F(ScreenStackTest, AnAnimatedScreenIsVisibleUntilItsAnimationEnds) {
  ScreenElement& screen = Element("P");
  std::vector<AnimationType> animations;
  screen.Animation().Subscribe([&](AnimationType type) { animations.push_back(type); });
  screen.IsVisible();
  screen.Open(ScreenLayer::FullScreen, {}, true);
  screen.OnAnimationEnd();
  screen.Close();
  game.Frames(1);
  // The screen leaves the stack as soon as it is closed, but stays visible until the end of its
  // closing animation is reported.
  EXPECT_FALSE(screen.IsInStack().Value());
  EXPECT_TRUE(screen.IsVisible().Value());
  screen.OnAnimationEnd();
  game.Frames(1);
  EXPECT_FALSE(screen.IsVisible().Value());
  using enum AnimationType;
  EXPECT_EQ(animations, (std::vector{Idle, Opening, Idle, Closing, Idle}));
}

TEST_F(ScreenStackTest, AScreenOfSeveralIsThereWithTheFirstOfThem) {
  // "Both" is never opened itself: opening R puts it in the stack, and closing it takes R out.
  ScreenElement& both = Element("Both");
  both.IsVisible();
  Element("R").Open(ScreenLayer::Popup);
  game.Frames(2);
  EXPECT_TRUE(both.IsInStack().Value());
  EXPECT_TRUE(both.IsVisible().Value());
  both.Close();
  game.Frames(2);
  EXPECT_EQ(Entries(), "");
  EXPECT_FALSE(both.IsVisible().Value());
}

// ---------------------------------------------------------------- On the screen

TEST_F(ScreenStackTest, DisplayersShowWhatIsVisible) {
  // The first displayer switches its whole object, the second only the canvas that it is pointed
  // to.
  Engine::Object& screen = Show(
      "<object><object name='Whole'><ScreenDisplayer element='nav/P'/></object>"
      "<canvas name='Seen'><ScreenDisplayer element='nav/Q' canvas='#Seen'/></canvas></object>");
  const auto& whole = *screen.FindChild("Whole");
  const auto& canvas = *screen.FindChild("Seen")->Get<Engine::UICanvas>();
  EXPECT_FALSE(whole.Active());
  EXPECT_FALSE(canvas.Enabled());
  Element("P").Open(ScreenLayer::FullScreen);
  Element("Q").Open(ScreenLayer::Popup);
  game.Frames(1);
  EXPECT_TRUE(whole.Active());
  EXPECT_TRUE(canvas.Enabled());
}

TEST_F(ScreenStackTest, AScreenCanStayAsItIsUnderAnother) {
  const Engine::Object& screen =
      Show("<object name='P'><ScreenDisplayer element='nav/P' staysWhenCovered='true'/></object>");
  // Compares two things at once: whether the object is active and whether its group has full
  // alpha. A covered screen stays active but is not seen.
  const auto isThere = [&](bool isActive, bool isSeen) {
    game.Frames(1);
    return screen.Active() == isActive && (screen.Get<Engine::Group>()->Alpha() == 1) == isSeen;
  };
  EXPECT_TRUE(isThere(false, false));
  Element("P").Open(ScreenLayer::LeftPanel);
  EXPECT_TRUE(isThere(true, true));
  Element("Q").Open(ScreenLayer::FullScreen);
  EXPECT_TRUE(isThere(true, false));
  Element("Q").Close();
  EXPECT_TRUE(isThere(true, true));
  Element("Q").Open(ScreenLayer::FullScreen);
  game.Frames(1);
  // P closes while it is covered, so it must be switched off although it was already unseen.
  Element("P").Close();
  EXPECT_TRUE(isThere(false, false));
}

TEST_F(ScreenStackTest, ButtonsAndTogglesOpenAndCloseScreens) {
  Show(
      "<row><button text='Open'><OpenScreenElementButton screenElement='nav/P' inNewFlow='true'/></button>"
      "<button text='Close'><CloseScreenElementButton screenElement='nav/P'/></button>"
      "<toggle name='Panel'><SetToggleFromScreenElement screenElement='nav/Q'/>"
      "<ScreenElementToggle layer='RightPanel' animated='false'/></toggle></row>");
  game.Tap("Open").Frames(1);
  EXPECT_EQ(Entries(), "P0");
  game.Tap("Panel").Frames(1);
  EXPECT_EQ(Entries(), "P0 Q0");
  Element("Q").Close();  // by somebody else: the toggle follows
  game.Frames(3);
  EXPECT_FALSE(Engine::FindFirst<Engine::Toggle>()->IsOn());
  game.Tap("Close").Frames(1);
  EXPECT_EQ(Entries(), "");
}

TEST_F(ScreenStackTest, TheSelectedTabCannotBeTappedAgain) {
  Show(
      "<row><ToggleGroup/><toggle name='One' isOn='true' "
      "group='#ToggleGroup'><ToggleFromGroupAutoClickBlocker/></toggle>"
      "<toggle name='Two' group='#ToggleGroup'><ToggleFromGroupAutoClickBlocker/></toggle></row>");
  // A target without a problem is one that a tap would reach, so this tells whether a toggle is
  // blocked without tapping it.
  const auto answers = [](const char* name) { return Engine::FindTarget(name).problem.empty(); };
  EXPECT_FALSE(answers("One"));
  game.Tap("Two").Frames(1);
  EXPECT_TRUE(answers("One"));
  EXPECT_FALSE(answers("Two"));
}

}  // namespace
