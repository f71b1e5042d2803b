/*
 * Tests the terminal's panel from the key or touches that open it to its lines, filters, history
 * and suggestions. The Terminal fixture stores a history and then opens the panel with F1; its
 * Enter types a command and sends it. PlayersBuild runs the same game without the development
 * switch. One test leaves the panel out and follows a log line from a worker thread to the main
 * one.
 */
#include <thread>

#include "engine/ui/InputField.h"
#include "game/devtools/LogLines.h"
#include "game/devtools/terminal/DevTerminal.h"
#include "tests/game/devtools/DevelopmentGame.h"

namespace {

using Engine::Key;

struct PlayersBuild : DevelopmentGame {
  PlayersBuild() : DevelopmentGame(false) {}
};

TEST_F(PlayersBuild, HasNeitherTerminalNorCanvas) {
  Press(Key::F1);
  Press(Key::F2);
  EXPECT_FALSE(CanRead("Terminal"));
  EXPECT_FALSE(CanRead("DebugCanvas"));
}

TEST_F(DevelopmentGame, TheFifthFingerOpensTheTerminal) {
  // No finger is lifted, so the touches add up, and the terminal must stay away until the one with
  // id 4 makes five.
  for (int finger = 0; finger < 5; ++finger) {
    EXPECT_FALSE(CanRead("Terminal"));
    Single<Engine::Display>().Input().Add(
        Engine::Touch{.id = finger, .place = {100.f * static_cast<float>(finger), 500}});
    game.Frames(3);
  }
  EXPECT_TRUE(CanRead("Terminal"));
}

TEST_F(DevelopmentGame, LinesOfOtherThreadsComeOnTheMainOneAndNoneFeedsOnItself) {
  std::vector<std::string> lines;
  Lifetime listening;
  ApplicationLogLines() | Subscribe(listening, [&](const Engine::LogLine& line) {
    lines.push_back(line.text);
    // If this line were delivered as well, the subscriber would set itself off again without end.
    LogWarning("while it is shown");
  });
  // Joined at once, so the line has been logged before the next check; `lines` being empty there
  // shows that delivery waits for a frame.
  std::thread([] { LogWarning("from a worker"); }).join();
  EXPECT_TRUE(lines.empty());
  game.Frames(3);
  EXPECT_THAT(lines, testing::ElementsAre("from a worker"));
}

struct Terminal : DevelopmentGame {
  Terminal() {
    // Newest first, parted by semicolons, and stored before F1 so that the panel finds it on
    // opening.
    game.Preferences().SetText("devTerminalHistory", "newer;older");
    Press(Key::F1);
  }

  static Engine::InputField& Line() { return Engine::FindTarget("Command").object->Require<Engine::InputField>(); }
  void Enter(std::string_view line) {
    game.Type("Command", line).Frames(5);
    Press(Key::Enter);
  }
};

TEST_F(Terminal, ShowsWhatPassesItsFiltersAndCopiesEverything) {
  game.ExpectError("Cannot fly");
  // The lines are logged while the panel is closed and have to be there when it opens again.
  game.Tap("Close");
  LogInformation("cannot land");
  LogWarning("Cannot taxi <sprite name=\"none\">");
  LogError("Cannot fly");
  Press(Key::F1);
  // Gives one digit for each line, in the order land, taxi, fly; the unary plus turns a bool into
  // 1 or 0.
  const auto shown = [&] {
    game.Seconds(0.4);
    return Format("{0}{1}{2}", +CanRead("*land"), +CanRead("*taxi*"), +CanRead("*fly"));
  };
  EXPECT_EQ(shown(), "111");
  game.Tap("Warnings").Tap("Errors");
  EXPECT_EQ(shown(), "100");
  // Warnings are back and errors still off. The search respects case, so "cannot land" drops out
  // and only the middle digit stays 1.
  game.Tap("Warnings").Type("Search", "Cannot");
  EXPECT_EQ(shown(), "010");

  // Copying ignores filters and search, and keeps tags as they were logged.
  game.Tap("Copy");
  EXPECT_EQ(game.Device().clipboard, "cannot land\nCannot taxi <sprite name=\"none\">\nCannot fly\n");
  // With errors on again, "Cannot fly" would pass the search if Clear had left it.
  game.Tap("Clear").Tap("Errors");
  EXPECT_EQ(shown(), "000");
}

TEST_F(Terminal, KeepsTheNewestLineInView) {
  for (int i = 0; i < 300; ++i) LogInformation(Format("line {0}{1}", i, i % 3 ? "" : "\nand\nmore"));
  game.Frames(6);
  EXPECT_TRUE(CanRead("line 299"));
}

TEST_F(Terminal, RemembersTheLastTenLines) {
  std::vector<std::string> browsed;
  for (const Key key : {Key::Up, Key::Up, Key::Up, Key::Down}) {
    Press(key);
    browsed.push_back(Line().Text());
  }
  EXPECT_THAT(browsed, testing::ElementsAre("newer", "older", "older", "newer"));

  // Nine lines and the two stored ones make eleven, so "older" falls out and "newer" is last.
  // Repeated lines are kept. The ninth is odd, which puts "help print" in front.
  for (int i = 1; i <= 9; ++i) Enter(Format("help {0}", i % 2 ? "print" : "guide"));
  Engine::FindTarget("Command").object->RequireUpward<DevTerminal::DevTerminalManager>().Object()->DestroyNow();
  const auto stored = Split(game.Preferences().GetText("devTerminalHistory"), ";");
  ASSERT_EQ(stored.size(), 10u);
  EXPECT_EQ(stored.front(), "help print");
  EXPECT_EQ(stored.back(), "newer");
}

TEST_F(Terminal, ASuggestionCompletesTheLastWordOrFollowsIt) {
  // A suggestion that begins with the last word replaces it. Otherwise it is added behind, so the
  // misspelt prunt stays and the line becomes "prunt print".
  for (const auto& [typed, suggestion, line] : {std::tuple("dee", "deeplink", "deeplink"),
                                                {"help ", "guide", "help guide"},
                                                {"prunt", "print", "prunt print"}}) {
    game.Type("Command", typed).Seconds(0.3).Tap(suggestion).Frames(2);
    EXPECT_EQ(Line().Text(), line);
  }
}

TEST_F(Terminal, MakesRoomForTheKeyboard) {
  // Measures the lower edge of the box around the field, which has to rise with the keyboard and
  // come back to 24 when the height is 0 again.
  const auto bottom = [&](float keyboardHeight) {
    game.Device().screen.keyboardHeight = keyboardHeight;
    game.Frames(2);
    return Engine::Rect::Of(*Line().Object()->Parent()).OffsetMin().y;
  };
  EXPECT_NEAR(bottom(360), 360, 1);
  EXPECT_EQ(bottom(0), 24);
}

}  // namespace
