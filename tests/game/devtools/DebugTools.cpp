/*
 * Tests the developer tools by way of the screen: keys and taps go in, and what can be read, what
 * was logged and what the scripted server received is checked. Tests on the DevelopmentGame
 * fixture run a whole game, whose logged text collects in `heard`, while the two plain TESTs call
 * static helpers on their own. An error that a test provokes is announced with ExpectError first.
 */
#include "engine/scene/Guard.h"
#include "game/devtools/DebugCanvas.h"
#include "game/devtools/Doors.h"
#include "game/devtools/EphemeralErrors.h"
#include "game/devtools/LineCounts.h"
#include "game/devtools/TeamChat.h"
#include "game/foundation/settings/ConnectionSettings.h"
#include "game/services/Doors.h"
#include "game/ui/inputs/Dropdowns.h"
#include "tests/game/devtools/DevelopmentGame.h"

namespace {

using Engine::Key;
using testing::HasSubstr;

TEST_F(DevelopmentGame, TheCanvasIsThereOnceOrNotAtAll) {
  // Hidden first, so that the canvas laid out by hand is the one that Show has to find and return
  // instead of making a second.
  DebugCanvas::Hide();
  Engine::Object* standing = Engine::ShowLayout(DebugCanvas::AssetPath);
  EXPECT_EQ(DebugCanvas::Show()->Object(), standing);
  // The canvas is up at this point, so the first F2 takes it away and the second brings it back.
  Press(Key::F2);
  EXPECT_FALSE(CanRead("Debug"));
  Press(Key::F2);
  game.Tap("Tooltip").WaitFor("A reward").Tap("Shade").WaitUntilGone("A reward").Tap("Close").Frames(2);
  EXPECT_TRUE(Engine::FindAll<DebugCanvas>().empty());
}

TEST_F(DevelopmentGame, ATypedLinkWinsOverTheChosenOne) {
  std::string origin;
  Lifetime doors;
  Doors::DeepLinkCodes.Open(doors, [] { return std::vector<std::string>{"shop", "bank"}; });
  Doors::SetOriginParameter.Open(doors, [&](auto code) { origin = code; });
  // Two blanks count as nothing typed, so the first listed link is sent and the dropdown stays
  // usable. " own" arrives with its leading blank: the text is tested for being blank but not
  // trimmed.
  for (const auto& [typed, sent] : {std::pair("  ", "shop"), {" own", " own"}}) {
    Press(Key::F2);
    game.Type("Code", typed);
    EXPECT_EQ(Engine::FindTarget("Links").object->Require<CustomDropdown>().IsInteractable().Value(), IsBlank(typed));
    game.Tap("Go").Frames(2);
    EXPECT_EQ(origin, sent);
    EXPECT_FALSE(CanRead("Debug"));
  }
}

TEST_F(DevelopmentGame, AnErrorIsShownOnceWithItsCountUntilTenSecondsAfterItsLastTime) {
  game.ExpectError("unseen");
  game.ExpectError("Engine fire");
  // Logged while the display is still off, so it must not turn up once that is switched on.
  LogError("unseen");
  Press(Key::F2);
  game.Tap("Ephemeral errors : OFF").WaitFor("Ephemeral errors : ON").Tap("Close");
  Single<BranchName>().branch = "fix";
  LogWarning("a warning");
  for (int i = 0; i < 3; ++i) {
    Engine::Guard(
        nullptr, [] { throw std::runtime_error("Engine fire"); }, "In a tween");
    game.Seconds(4);
  }
  EXPECT_TRUE(CanRead("fix - Engine fire*In a tween"));
  EXPECT_TRUE(CanRead("3"));
  EXPECT_FALSE(CanRead("*unseen") || CanRead("*warning"));
  // The throws come at 0, 4 and 8 seconds and the loop ends at 12, which is 4 after the last. With
  // 5.5 more the last is 9.5 seconds old and still shown, though the first is 17.5 old; one more
  // second makes 10.5 and ends it.
  game.Seconds(5.5);
  EXPECT_TRUE(CanRead("*Engine fire*"));
  game.Seconds(1);
  EXPECT_FALSE(CanRead("*Engine fire*"));

  LogError("<b>Engine fire</b>");
  game.WaitFor("fix - Engine fire").Tap("Dismiss").WaitUntilGone("fix - Engine fire");
}

TEST_F(DevelopmentGame, TheErrorsLetTouchesThroughWhereThereIsNone) {
  game.ShowWritten(R"(<toggle name="Under" text="Under" at="top left 100 200"/>)");
  game.Tap("Under");
}

TEST(EphemeralErrors, NameTheReleaseCandidate) {
  // The third part of the version is read as a number, so 03 gives GC3 and 10 gives GC10. Zero, or
  // a version without a third part, leaves the line unchanged.
  for (const auto& [version, line] :
       {std::pair("3.7.00", "x"), {"3.7.03", "GC3 - x"}, {"3.7.10", "GC10 - x"}, {"7", "x"}}) {
    EXPECT_EQ(EphemeralErrors::AddGoldCandidateIfNecessary("x", version), line);
  }
}

TEST(LineCounts, AreGuessedFromCharactersWithoutTags) {
  // Six umlauts count as six characters, not as their twelve UTF-8 bytes, and are one too many for
  // a line that holds the five digits. A line break adds a line even with nothing after it.
  for (const auto& [text, lines] : {std::pair("", 1), {"<b></b>", 1}, {"ääääää", 2}, {"<i>12345</i>", 1}, {"a\n", 2}}) {
    EXPECT_EQ(TestScriptComputingTextSize::GetApproximatedLineCount(text, 50, 20), lines) << text;
  }
}

TEST_F(DevelopmentGame, TheTextTestLogsEachCaseAtEachSize) {
  Press(Key::F2);
  game.Tap("Text test").Seconds(2);
  EXPECT_THAT(heard.text, HasSubstr("Start test"));
  EXPECT_THAT(heard.text, HasSubstr("Text: tags. Fontsize 28. Estimation: 1, Real Count: 1, delta: 0"));
}

TEST_F(DevelopmentGame, TheTeamChatGetsWellFormedMessagesOnlyWhereItHasAnAddress) {
  SlackUtils::SendToBuildChannel("nowhere");
  EXPECT_EQ(game.Server().InProgress(), 0);

  ConnectionSettings& settings = Single<ConnectionSettings>();
  settings.teamChatBuildHook = "http://chat/build";
  settings.teamChatUploadUrl = "http://chat/upload";
  game.Server().Answer("/build", "ok");
  game.Server().Answer("/upload", "no token", 401);
  game.ExpectError("Failed to send Slack message: no token");
  // The b is the 4001st character; if the log carried the message that far, "ab" would be found in
  // it.
  SlackUtils::SendToBuildChannel(std::string(4000, 'a') + "b");
  SlackUtils::SendToDebug("lines", true);
  game.Frames(3);
  EXPECT_EQ(game.Server().Count("/build"), 1);
  EXPECT_THAT(heard.text, testing::Not(HasSubstr("ab")));
  // Quote, backslash and line break have to be escaped, or the body would not be valid JSON.
  EXPECT_EQ(SlackUtils::TextCall("", "\"\\\n").body->content, R"({"text":"\"\\\n"})");
  EXPECT_EQ(game.Server().Last("/upload").Field("content"), "lines");
}

}  // namespace
