/*
 * Tests the terminal's commands without its panel. The TerminalCommands fixture loads the command
 * list into a CommandProcessor and opens the game's doors with recorders, so that `done` tells in
 * order what a command has set off, while the inherited `heard` holds what it answered. Whole
 * lines go to ProcessCommand or AutoComplete, and the splitting into words is tried on
 * ParseArguments alone.
 */
#include "game/devtools/Doors.h"
#include "game/devtools/terminal/DevTerminal.h"
#include "game/services/Doors.h"
#include "game/ui/Doors.h"
#include "tests/game/devtools/DevelopmentGame.h"

namespace {

using namespace DevTerminal;
using testing::ElementsAre;
using testing::HasSubstr;
using Words = std::vector<std::string>;

TEST(CommandLine, IsPartedAtBlanksButNotInsideQuotes) {
  // A quote also ends the word before it, so a"b c"d gives three words. Inside a pair the other
  // kind of quote is plain text, a pair with nothing in it gives no word, and a quote left open
  // runs to the end of the line.
  const std::pair<const char*, Words> cases[] = {
      {"print \"hello world\"", {"print", "hello world"}},
      {"'say \"a\"' \"it's\"", {"say \"a\"", "it's"}},
      {"a\"b c\"d", {"a", "b c", "d"}},
      {" a\t\tb ", {"a", "b"}},
      {"  \"\" ", {}},
      {"print \"a bc", {"print", "a bc"}},
  };
  for (const auto& [line, words] : cases) EXPECT_EQ(CommandProcessor::ParseArguments(line), words) << line;
}

struct TerminalCommands : DevelopmentGame {
  TerminalCommands() {
    for (const auto& command : Engine::FindAsset<CommandList>("devtools/terminal/commands")->Commands()) {
      processor.AddCommand(*command);
    }
    Doors::DeepLinkCodes.Open(doors, [] { return Words{"workshop", "shop", "agenda", "hubs", "bank", "routes"}; });
    Doors::SetOriginParameter.Open(doors, [this](auto code) { done.emplace_back(code); });
    Doors::OpenReceivedCategory.Open(doors, [this] { done.push_back("opened"); });
    Doors::GuidedObjectiveIds.Open(doors, [] { return Words{"planning", "both"}; });
    Doors::GuidedTourIds.Open(doors, [] { return Words{"both", "audit"}; });
    Doors::StartGuidedObjective.Open(doors, [this](const std::string& id) { done.push_back("objective " + id); });
    Doors::StartGuidedTour.Open(doors, [this](const std::string& id, bool) { done.push_back("tour " + id); });
    DevTerminalFlowEvent::Instance().Closed.Add(doors, [this] { done.push_back("closed"); });
  }

  // Takes the text out of the listener, so that the next answer does not repeat this one.
  std::string AnswerTo(std::string_view line) {
    processor.ProcessCommand(line);
    return heard.Take();
  }

  CommandProcessor processor;
  Words done;
  // Declared last and therefore destroyed before `done`, which the lambdas tied to it write to.
  Lifetime doors;
};

TEST_F(TerminalCommands, AnswerInTheLog) {
  game.ExpectError("Cannot find any command with name Help");
  game.ExpectError("Could not find any command help");
  // Command names and the filter of `deeplink list` respect case: shop finds shop and workshop but
  // not liveryShop?, and SHOP finds nothing. The codes come out sorted, whatever order the door
  // gives. A wrong number of words brings the description of the command instead.
  const std::pair<const char*, const char*> cases[] = {
      {"print 'a b' c", "]: a b\n"},
      {"Help", "Cannot find"},
      {"help", "List of known commands:\n - print\n - deeplink\n"},
      {"help help", "List of known commands:"},
      {"help print", "Basic print command."},
      {"deeplink list", "agenda\nbank\ncode=\nhubs\nliveryShop?\nroutes\nshop\nworkshop"},
      {"deeplink list shop", "]: shop\nworkshop"},
      {"deeplink list SHOP", "No deeplink codes found with 'SHOP'"},
      {"deeplink list a b", "Emulate deeplink"},
      {"deeplink test", "Emulate deeplink"},
      {"guide list whatever", "audit\nboth\nplanning"},
      {"guide start nothing", "nothing not found."},
  };
  for (const auto& [line, answer] : cases) EXPECT_THAT(AnswerTo(line), HasSubstr(answer)) << line;
  EXPECT_EQ(AnswerTo(" "), "");
  // Neither listing nor a failed command may start something or close the terminal.
  EXPECT_THAT(done, ElementsAre());
}

TEST_F(TerminalCommands, CloseTheTerminalOverWhatTheyHaveStarted) {
  // A link that is not listed, such as moon, is sent all the same but leaves the terminal open.
  // x?code=1 closes it, as it contains the listed code=. The id "both" names an objective and a
  // tour, and the objective wins.
  const std::pair<const char*, Words> cases[] = {
      {"deeplink test shop", {"shop", "opened", "closed"}},
      {"deeplink test x?code=1", {"x?code=1", "opened", "closed"}},
      {"deeplink test moon", {"moon", "opened"}},
      {"guide start both", {"objective both", "closed"}},
      {"guide start audit", {"tour audit", "closed"}},
  };
  for (const auto& [line, effects] : cases) {
    AnswerTo(line);
    EXPECT_EQ(std::exchange(done, {}), effects) << line;
  }
}

TEST_F(TerminalCommands, SuggestNamesThenArguments) {
  // One wrong letter is forgiven, so prunt finds print; pritn has two letters out of place and
  // finds nothing. `deeplink test` offers the first five of eight codes and, unlike `deeplink
  // list`, ignores case when it filters them. "both" is offered once although two doors name it.
  const std::pair<const char*, Words> cases[] = {
      {"he", {"help"}},
      {"de", {"deeplink", "guide", "adsdebugger"}},
      {"prunt", {"print"}},
      {"pritn", {}},
      {"he lp", {}},
      {"print x", {}},
      {"help", {"print", "deeplink", "guide", "adslogs"}},
      {"help print", {}},
      {"deeplink", {"list", "test"}},
      {"deeplink te", {"test"}},
      {"deeplink list", {}},
      {"deeplink test", {"agenda", "bank", "code=", "hubs", "liveryShop?"}},
      {"deeplink test SHOP", {"liveryShop?", "shop", "workshop"}},
      {"guide start", {"planning", "both", "audit"}},
      {"guide start a b", {}},
  };
  for (const auto& [line, suggestions] : cases) EXPECT_EQ(AutoComplete(processor, line), suggestions) << line;
}

}  // namespace
