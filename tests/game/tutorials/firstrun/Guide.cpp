/*
 * Checks the guide's speech boxes through the running interface: the fixture shows the guide's
 * layout, the tests call the static Display and Hide, let frames pass and then read what stands on
 * the screen. Frames matter here, since a box that was just asked for is read only after the game
 * has had time to draw it.
 */
#include "engine/ui/Reading.h"
#include "game/tutorials/firstrun/IlsabetHelp.h"
#include "game/ui/Doors.h"
#include "tests/support/GameTest.h"
#include "tests/support/Screens.h"

namespace {

using Type = IlsabetHelp::DialogType;

struct GuideTest : testing::Test {
  GuideTest() { game.Show("tutorials/firstrun/guide").Frames(2); }

  static int Typed() { return Engine::FindTarget("Words").object->Require<Engine::Label>().VisibleCharacters(); }

  GameTest game;
};

TEST_F(GuideTest, TypesWhatSheSays) {
  // A hundred characters are more than 30 frames can write at this setting, so the count is taken
  // halfway: about 80, give or take 3.
  IlsabetHelp::Display(Type::Top, std::string(100, 'a'), {.effectDuration = 80.9f});
  game.Frames(30);
  EXPECT_NEAR(Typed(), 80, 3);
  // Without an effectDuration the text is whole at once. No frame passes before the 11 characters
  // are counted.
  IlsabetHelp::Display(Type::Top, "All at once");
  EXPECT_EQ(Typed(), 11);
}

TEST_F(GuideTest, SpeaksFromOneBoxAtATime) {
  EXPECT_EQ(Engine::DescribeScreen(), "");
  IlsabetHelp::Display(Type::Top, "Up here");
  IlsabetHelp::Display(Type::BottomBig, "Down here");
  game.Frames(1);
  EXPECT_FALSE(CanRead("Up here"));
  EXPECT_TRUE(CanRead("Down here"));

  IlsabetHelp::Hide();
  game.Frames(1);
  EXPECT_FALSE(CanRead("Down here"));
  IlsabetHelp::Display(Type::BottomBig, "Back again");
  game.Frames(1);
  EXPECT_TRUE(CanRead("Back again"));
  // An empty text closes the box, just as Hide does.
  IlsabetHelp::Display(Type::BottomBig, "");
  game.Frames(1);
  EXPECT_EQ(Engine::DescribeScreen(), "");
}

TEST_F(GuideTest, AButtonActsOncePerText) {
  int taps = 0;
  const auto ask = [&] { IlsabetHelp::Display(Type::BottomBig, "Shall we?", {.action = [&] { ++taps; }}); };
  ask();
  // TapNow follows before the text has changed, and must not run the action again. Displaying the
  // same text anew arms the button once more, hence 2 further down.
  game.Tap("Next").TapNow("Next");
  EXPECT_EQ(taps, 1);
  ask();
  game.Tap("Next");
  EXPECT_EQ(taps, 2);
  // No action is given here, so there is no button either.
  IlsabetHelp::Display(Type::BottomBig, "Just so you know");
  game.Frames(1);
  EXPECT_FALSE(CanRead("Next"));
}

TEST_F(GuideTest, OnlyATourCanBeQuit) {
  Lifetime tour;
  int questions = 0;
  Doors::GuidedTourInProgress.Open(tour, [] { return true; });
  Doors::ConfirmEndOfGuidedTour.Open(tour, [&] { ++questions; });
  IlsabetHelp::Display(Type::GuidedTour, "Tap the aircraft", {.cutIlsabet = true, .displayClose = true});
  game.Tap("QuitTour");
  EXPECT_EQ(questions, 1);
  IlsabetHelp::Display(Type::GuidedTour, "Tap the aircraft", {.cutIlsabet = true});
  game.Frames(1);
  EXPECT_FALSE(CanRead("QuitTour"));
}

TEST_F(GuideTest, TheCrossOfATourStandsAtTheBoxThatSpeaks) {
  Lifetime tour;
  Doors::GuidedTourInProgress.Open(tour, [] { return true; });
  const auto place = [](const char* name) { return Engine::Rect::Of(*Engine::FindTarget(name).object).Bounds(); };
  // The cross has to follow the speaker: a tour may also talk through BottomSmall.
  for (const auto& [type, box] : {std::pair{Type::GuidedTour, "GuidedTour"}, {Type::BottomSmall, "BottomSmall"}}) {
    IlsabetHelp::Display(type, "Tap the aircraft", {.displayClose = true});
    game.Frames(2);
    EXPECT_TRUE(place("QuitTour").Overlaps(place(box))) << box;
  }
}

}  // namespace
