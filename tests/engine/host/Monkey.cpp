/*
 * Lets the monkey play a small game of three pages, first as it should be and then with one
 * mistake built in, and reads in the road's output what it found. The step "test monkey" tells it
 * how to recognise the home page and the question, and which button leads out. An empty answer
 * from Play means that the road passed.
 */
#include "engine/host/Monkey.h"

#include "engine/base/Text.h"
#include "engine/scene/Rest.h"
#include "engine/ui/Button.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Reading.h"
#include "tests/engine/host/RoadTest.h"

using namespace Engine;
using testing::HasSubstr;

namespace {

bool Shows(std::string_view name) { return static_cast<bool>(FindTarget(name, {.wholeOnly = true}).object); }

const RoadSteps testSteps{{"test monkey", [](Road& road, const Words&) {
                             LetMonkeyPlay(road, 300,
                                           {.isHome = [] { return Shows("Home"); },
                                            .mustFindHome = [] { return true; },
                                            .asksWhatCannotBeUndone = [] { return Shows("Question"); },
                                            .waysOut = [] { return std::vector<std::string>{"Close"}; }});
                           }}};

// A game of three pages. The shop is left by its cross only, the question by the back key only.
struct SmallGame : RoadTest {
  SmallGame() {
    pages = &game.ShowWritten(R"(<object at="fill">
      <column name="Home"><button name="ToShop" text="Shop"/><button name="ToQuestion" text="Quit"/></column>
      <column name="Shop"><button name="Buy" text="Buy"/><input name="Amount"/><button name="Close" text="x"/></column>
      <column name="Question"><button name="Yes" text="Yes"/><button name="No" text="No"/></column></object>)");
    Open("Home");
    On("ToShop", [this] { Open("Shop"); });
    On("ToQuestion", [this] { Open("Question"); });
    On("Close", [this] { Open("Home"); });
    On("Yes", [this] { game.Game().Quit(); });
    Single<Pointers>().Back().Add([this] {
      if (Shows("Question")) Open("Home");
    });
  }

  void Open(std::string_view name) {
    // Just the page of this name stays active, which is how Shows can tell where the game is; an
    // unknown name would hide them all.
    for (Object* page : pages->Children()) page->SetActive(page->Name() == name);
  }
  void On(std::string_view name, Action action) {
    // The constructor calls this when the other pages are already switched off, so the search must
    // reach inactive objects too. Clearing the old handlers lets a test replace what the
    // constructor set up.
    for (Button* button : pages->GetAllDownward<Button>(true)) {
      if (button->Object()->Name() != name) continue;
      button->Clicked().Clear();
      button->Clicked().Add(action);
    }
  }

  Ref<Object> pages;
  Lifetime lifetime;
};

TEST_F(SmallGame, TheMonkeyFindsNothingInASoundOneAndNeverQuits) {
  int bought = 0;
  On("Buy", [&] { ++bought; });
  EXPECT_EQ(Play("test monkey"), "");
  EXPECT_GT(bought, 5);
}

TEST_F(SmallGame, TheMonkeyFindsAPlaceWithoutAWayHome) {
  // The shop ignores the back key, so without its cross there is no way out.
  On("Close", [] {});
  EXPECT_THAT(Play("test monkey"), HasSubstr("Neither the back key nor a cross leads home"));
}

TEST_F(SmallGame, TheMonkeyFindsAScreenThatStaysBlocked) {
  On("Buy", [this] { Single<Rest>().NotWhile(lifetime, "a loader", [] { return true; }); });
  EXPECT_THAT(Play("test monkey"), HasSubstr("doesn't come to rest: a loader"));
}

TEST_F(SmallGame, TheMonkeyFindsTheErrorOfADoubleTapAndHisStepsShowItAgain) {
  double lastTap = -1;
  On("Buy", [&] {
    const double now = game.Game().Clock().Time();
    // The exchange stores this tap and returns the one before. Taps at 2.0 and 2.1 are 0.1 apart
    // and log the error; the first has −1 to compare with, which is at least a second ago.
    if (now - std::exchange(lastTap, now) < 0.15) LogError("paid twice");
  });
  game.ExpectError("paid twice");
  const std::string told = Play("test monkey");
  EXPECT_THAT(told, HasSubstr("An error was logged: paid twice"));

  std::string steps;
  // The output marks the monkey's steps with "> ". Without that mark they are a road of their own,
  // which must lead to the same error.
  for (const std::string& line : Split(told, "\n")) {
    if (line.starts_with("> ")) steps += line.substr(2) + '\n';
  }
  Open("Home");
  // The pause takes the last tap out of the 0.15 seconds, so that only a double tap among the
  // replayed steps can raise the error.
  game.Seconds(1);
  EXPECT_THAT(Play(steps), HasSubstr("An error was logged: paid twice"));
}

}  // namespace
