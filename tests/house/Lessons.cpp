// The server's lessons name screens and what stands on them. The layouts must have all of it.
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "engine/assets/Asset.h"
#include "game/ui/shared/SharedAssets.h"
#include "localserver/funnels/Funnels.h"
#include "tests/localserver/Visitor.h"
#include "tests/support/GameTest.h"

namespace {

// A key without an asset gives an empty word, not an error.
std::string WordOf(const std::string& key) {
  const auto* word = Engine::FindAsset<StringVariable>(key);
  return word ? word->Value() : "";
}

// The words that components have for their keys, by class.
std::map<std::string, std::set<std::string>> KeysInLayouts() {
  // The path is relative, so the test must run in the folder that holds assets. Splitting at "<"
  // makes a piece begin with the name of its tag, and what stands behind ">" is cut off.
  std::map<std::string, std::set<std::string>> keys;
  for (const auto& entry : std::filesystem::recursive_directory_iterator("assets")) {
    if (entry.path().extension() != ".xml") continue;
    for (const std::string& element : Split(*Engine::ReadFile(entry.path()), "<")) {
      const std::string tag = element.substr(0, element.find('>'));
      const std::size_t key = tag.find(" key=\"");
      if (key == std::string::npos || !std::isupper(static_cast<unsigned char>(tag[0]))) continue;
      // 6 is the length of the mark that was found, from its space to its opening quote.
      const std::size_t start = key + 6;
      if (!std::islower(static_cast<unsigned char>(tag[start]))) continue;  // the key of a text
      keys[tag.substr(0, tag.find(' '))].insert(WordOf(tag.substr(start, tag.find('"', start) - start)));
    }
  }
  return keys;
}

// Layouts hold keys, while the server's steps hold words, so WordOf translates the layouts' side
// before the two are compared. The game is set up first and lives until the end, because WordOf
// asks the engine for its assets.
TEST(Lessons, NameOnlyWhatTheLayoutsHave) {
  GameTest game;
  std::set<std::string> screens, actions, elements, triggers;
  for (const auto& [name, words] : KeysInLayouts()) {
    // The class of a component decides what its word is for. Whatever is neither screen, trigger
    // nor element counts as an action, so a component of a new kind lands there.
    const bool isElement = name.ends_with("EventView") || name == "FunnelHighlightedWidgetView";
    const bool isTrigger = name.starts_with("TeachingFunnelTrigger");
    const bool isScreen = name == "GameScreenView";
    (isScreen ? screens : isTrigger ? triggers : isElement ? elements : actions).insert(words.begin(), words.end());
  }

  Visitor visitor;
  visitor.PlayAirline(R"("hubs":[{"iata":"CDG"}])");
  std::vector<APIJSON::GUIDED_TOUR::Funnel> funnels;
  visitor.WithAirline([&](Local::State& state, const Local::Airline& airline) {
    Local::OpenFunnels(state, airline);
    funnels = Local::FunnelsOf(state, airline);
  });
  // With no funnels the loop below would pass without checking anything.
  ASSERT_EQ(funnels.size(), 5u);
  for (const auto& funnel : funnels) {
    EXPECT_GE(funnel.steps.size(), 5u) << funnel.label;
    EXPECT_LE(funnel.steps.size(), 10u) << funnel.label;
    for (const auto& trigger : funnel.triggerableBy) EXPECT_TRUE(triggers.contains(trigger.triggerOn)) << funnel.label;
    for (const auto& step : funnel.steps) {
      EXPECT_TRUE(screens.contains(step.screen)) << funnel.label << ": no screen " << step.screen;
      EXPECT_TRUE(actions.contains(step.endStepTrigger)) << funnel.label << ": nothing ends " << step.endStepTrigger;
      for (const auto& event : step.screenEvents) {
        EXPECT_TRUE(elements.contains(event.screenElement)) << funnel.label << ": nothing is " << event.screenElement;
      }
    }
  }
  const std::string ways = *Engine::ReadFile("assets/tutorials/funnels/navigator.xml");
  // The raw string needs its own delimiter, re, because the pattern itself contains a bracket
  // followed by a quote, which would end a plain one.
  const std::regex way(R"re(screenKey="([^"]+)" actions="([^"]+)")re");
  for (std::sregex_iterator found(ways.begin(), ways.end(), way), end; found != end; ++found) {
    // Here both attributes hold keys, as the layouts do, so they go through WordOf as well.
    EXPECT_TRUE(screens.contains(WordOf((*found)[1]))) << (*found)[1];
    for (const std::string& action : Split((*found)[2].str(), ", ")) {
      EXPECT_TRUE(actions.contains(WordOf(action))) << action;
    }
  }
}

}  // namespace
