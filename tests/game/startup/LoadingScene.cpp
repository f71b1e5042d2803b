/*
 * Covers what a player meets while the game starts: the language, the loading scene up to the
 * landing page, and the help text that changes meanwhile. The language is taken from the
 * preferences or the device, the scene is followed by the texts on screen, and the help is watched
 * on both sides of its interval.
 */
#include "engine/assets/Layout.h"
#include "engine/ui/Graphic.h"
#include "game/foundation/text/Texts.h"
#include "game/startup/StartLanguage.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "tests/game/startup/StartUp.h"

namespace {

TEST(StartLanguage, TakesTheLastOneElseTheDevices) {
  struct Case {
    const char* stored;
    const char* device;
    std::string_view language;
  };
  // A stored language wins over the device's. Otherwise the device's code decides, whatever its
  // region, and English stands in where it is empty or not taken over.
  const Case cases[] = {{"", "de-AT", "German"},
                        {"", "it-IT", "English"},  // until the player asks for it
                        {"", "", "English"},
                        {"Brazilian Portuguese", "de-DE", "Brazilian Portuguese"}};
  for (const Case& one : cases) {
    GameTest game;
    game.Device().facts.language = one.device;
    if (*one.stored) game.Preferences().SetText("Language", one.stored);
    Single<StartLanguage>();
    EXPECT_EQ(Single<Texts>().Language(), one.language);
    // A language that was merely derived isn't stored; only SetLanguage writes it.
    EXPECT_EQ(game.Preferences().GetText("Language"), one.stored);
    Single<Texts>().SetLanguage("Russian");
    EXPECT_EQ(game.Preferences().GetText("Language"), "Russian");
  }
}

TEST(LoadingScene, LoadsUpToTheLandingPageAndGoes) {
  StartUp start;
  start.game.Game().Scenes().Load("LoadingScene");
  // Tapping and going back in the middle of the loading must not keep the landing page from
  // appearing.
  start.game.WaitFor("Lighting the runway").TapNow("Rezuriv").BackNow();
  start.game.WaitFor("Welcome back").WaitUntilGone("Lighting the runway").Seconds(1);
  EXPECT_FALSE(start.game.Game().Scenes().IsLoaded("LoadingScene"));
  EXPECT_FALSE(Engine::FindAsset<BooleanReactiveVariable>("startup/menu/hidesLoader")->Value());
  EXPECT_EQ(start.game.Server().Count("/oauth"), 0);
  EXPECT_EQ(Engine::FindAsset<LoadingSetup>("startup/setups/first")->State().Value(), LoadingSetup::EState::Finished);
}

TEST(LoadingHelp, ChangesEveryEightSecondsIfItCan) {
  struct Case {
    std::vector<std::string> keys;
    bool changes;
  };
  // No keys leave the label empty, and a single key has nothing to change to.
  const Case cases[] = {
      {{}, false}, {{"BaseTranslation/Yes"}, false}, {{"BaseTranslation/Yes", "BaseTranslation/No"}, true}};
  for (const Case& one : cases) {
    StartUp start;
    start.game.AddAsset("test",
                        Format(R"(<text name="Help"><LoadingHelpSwitcher helpLabel="#Help" helpKeys="{0}"/></text>)",
                               Join(one.keys, ", ")));
    start.game.Show("test").Frames(1);
    const auto shown = [] { return Engine::FindFirst<Engine::Label>()->Text(); };
    const std::string first = shown();
    EXPECT_EQ(first.empty(), one.keys.empty());
    // 7.8 seconds is just short of the eight and 7.8 + 0.4 = 8.2 just past them.
    start.game.Seconds(7.8);
    EXPECT_EQ(shown(), first);
    start.game.Seconds(0.4);
    EXPECT_EQ(shown() != first, one.changes);
  }
}

}  // namespace
