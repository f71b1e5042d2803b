// What the game adds to the terminal: links, guides and adverts.
#include <algorithm>

#include "game/devtools/Doors.h"
#include "game/devtools/terminal/DevTerminal.h"
#include "game/foundation/utils/Strings.h"
#include "game/services/Doors.h"
#include "game/services/providers/AdsManager.h"
#include "game/ui/Doors.h"

namespace DevTerminalCommands {
namespace {

using DevTerminal::Arguments;
using DevTerminal::Suggestions;
using DevTerminal::Logging::Logs;
using Texts = std::vector<std::string>;

bool Has(const Texts& texts, std::string_view text) { return std::ranges::find(texts, text) != texts.end(); }

Texts Sorted(Texts texts) {
  std::ranges::sort(texts, TextOrder());
  return texts;
}

// "NAME list" shows what there is, "NAME VERB one" acts on one of them.
class ListingCommand : public DevTerminal::Command, public DevTerminal::IAutoCompleteProvider {
 public:
  static constexpr const char* ListOption = "list";
  static constexpr std::size_t AutoCompleteResultLimit = 5;

  void Process(Arguments args) final {
    // The verb needs exactly one argument. All else must be 'list' with arguments that List
    // accepts; List does its work inside the condition, and its false, like an unknown option,
    // ends in the help text.
    if (args.size() == 2 && args[0] == _verb) return ActOn(args[1]);
    if (args.empty() || args[0] != ListOption || !List(args.subspan(1))) Logs::Commands.Warning().Write(Help());
  }

  Suggestions AutoCompleteResults(Arguments arguments) const final {
    if (arguments.empty()) return {ListOption, _verb};
    // 'list' offers nothing more, even where List takes a search word.
    if (arguments[0] == ListOption || arguments.size() > 2) return {};
    // The parser drops a trailing blank, so the verb alone already brings the first five
    // candidates.
    if (arguments[0] == _verb) return Matching(Candidates(), arguments.size() == 2 ? arguments[1] : "");
    // The first word is still unfinished: 'li' gives 'list'. With a second word behind an unknown
    // first, nothing fits.
    return arguments.size() == 1 ? Matching({ListOption, _verb}, arguments[0]) : Suggestions();
  }

 protected:
  explicit ListingCommand(const char* verb) : _verb(verb) {}

  // Asked anew for each request, so the list may change while the terminal is open.
  virtual Texts Candidates() const = 0;
  virtual bool List(Arguments further) const = 0;  // false: it can't use those
  virtual void ActOn(const std::string& candidate) const = 0;

  static void CloseTerminal() { DevTerminal::DevTerminalFlowEvent::Instance().Close(); }

 private:
  static Suggestions Matching(Texts values, const std::string& search) {
    constexpr float similarity = 0.9f;
    // Without a search word all values stay; otherwise a value must contain it, whatever the case,
    // or be very similar.
    std::erase_if(values, [&](const std::string& value) {
      return !search.empty() && !Zeduzoda::CaseInsensitiveContains(value, search) &&
             !Zeduzoda::IsSimilar(value, search, similarity);
    });
    // resize may only shorten here: a bare 5 would pad a list of two with three empty suggestions.
    values.resize(std::min(values.size(), AutoCompleteResultLimit));
    return values;
  }

  // Not copied, so the text must live as long as the command; both commands pass a literal.
  const char* _verb;
};

class DeepLinkCommand : public ListingCommand {
 public:
  DeepLinkCommand() : ListingCommand("test") {}

  std::string Help() const override {
    return Format(
        "Emulate deeplink links using category codes.\n{0} <option> [<args>]\n\n"
        "{0} test category_code\n#Test a specific deeplink\n\n{0} list \n#list all deeplink codes\n\n"
        "{0} list search\n#list all deeplink codes matching the search argument\n",
        Name());
  }

 private:
  static constexpr const char* PromotionPrefix = "code=";
  static constexpr const char* LiveryShopPrefix = "liveryShop?";

  Texts Candidates() const override {
    Texts codes = Doors::DeepLinkCodes();
    // These two are beginnings, not whole codes; the rest is typed behind them.
    codes.insert(codes.end(), {PromotionPrefix, LiveryShopPrefix});
    return Sorted(std::move(codes));
  }

  bool List(Arguments further) const override {
    if (further.size() > 1) return false;
    const std::string search = further.empty() ? "" : further[0];
    Texts codes = Candidates();
    std::erase_if(codes, [&](const std::string& code) { return !Contains(code, search); });
    Logs::Commands.Write(codes.empty() ? "No deeplink codes found with '" + search + "'" : Join(codes, "\n"));
    return true;
  }

  void ActOn(const std::string& code) const override {
    // 'code=ABC' need not be a candidate: it counts as known because it contains 'code='.
    const bool isKnown = Has(Candidates(), code) || Contains(code, PromotionPrefix) || Contains(code, LiveryShopPrefix);
    if (!isKnown) {
      Logs::Commands.Warning().Write("Deeplink code " + code + " might not work (this code is not recognized)");
    }
    // OpenReceivedCategory takes no argument, so the code must be stored first. An unknown code is
    // tried too.
    Doors::SetOriginParameter(code);
    Doors::OpenReceivedCategory();
    // After an unknown code the terminal stays open, so the warning can be read.
    if (isKnown) CloseTerminal();
  }
};
ASSET(DeepLinkCommand)

class GuidedObjectiveCommand : public ListingCommand {
 public:
  GuidedObjectiveCommand() : ListingCommand("start") {}

  std::string Help() const override {
    return Format(
        "List and trigger guide objective.\n{0} <option> [<args>]\n\n"
        "{0} start guide_objective\n#start a guide objective.\n\n{0} list \n#list all guided objectives.",
        Name());
  }

 private:
  Texts Candidates() const override {
    Texts ids = Doors::GuidedObjectiveIds();
    for (const std::string& tour : Doors::GuidedTourIds()) {
      // An id that is both an objective and a tour appears once.
      if (!Has(ids, tour)) ids.push_back(tour);
    }
    return ids;
  }

  // Further arguments are ignored, so this never refuses.
  bool List(Arguments) const override {
    // Only this output is sorted; suggestions keep objectives before tours.
    Logs::Commands.Write(Join(Sorted(Candidates()), "\n"));
    return true;
  }

  void ActOn(const std::string& id) const override {
    if (!Has(Candidates(), id)) return Logs::Commands.Warning().Write(id + " not found.");
    constexpr bool fromHomeScreen = true;
    // The check above leaves only ids of one kind or the other, so what isn't an objective is a
    // tour. An id of both kinds starts the objective.
    Has(Doors::GuidedObjectiveIds(), id) ? Doors::StartGuidedObjective(id) : Doors::StartGuidedTour(id, fromHomeScreen);
    CloseTerminal();
  }
};
ASSET(GuidedObjectiveCommand)

}  // namespace
}  // namespace DevTerminalCommands

namespace Rurodoru::Commands {
namespace {

using DevTerminal::Arguments;

class EnableVerboseLogsCommand : public DevTerminal::Command {
  std::string Help() const override {
    return Format(
        "Enable / disable the verbose logs of Applovin\nTo enable the logs: {0} \nTo disable the logs: {0} 0\n"
        "To enable the logs (second method): {0} 1\n",
        Name());
  }
  // Only a first argument of exactly 0 switches the logs off; none at all, 1 or even 'off'
  // switches them on.
  void Process(Arguments args) override { AdsManager::EnableVerboseLogs(args.empty() || args[0] != "0"); }
};
ASSET(EnableVerboseLogsCommand)

class ShowAdsDebuggerCommand : public DevTerminal::Command {
  std::string Help() const override { return "Show the Applovin mediated debug console."; }
  void Process(Arguments) override {
    AdsManager::ShowDebugger();
    DevTerminal::DevTerminalFlowEvent::Instance().Close();  // it would cover it
  }
};
ASSET(ShowAdsDebuggerCommand)

class ShowConsentNativePromptCommand : public DevTerminal::Command {
  std::string Help() const override { return "Show the Google CMP consent prompt."; }
  // Unlike the debugger, the prompt leaves the terminal open.
  void Process(Arguments) override { AdsManager::ShowConsentNativePrompt(); }
};
ASSET(ShowConsentNativePromptCommand)

}  // namespace
}  // namespace Rurodoru::Commands
