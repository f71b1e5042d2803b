// The demos of footers, big lists and pickers under the finger, with pictures for eyes: build/looks/.
#include "engine/ui/Proofreading.h"
#include "engine/ui/Reading.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/views/Samples.h"
#include "tests/support/GameTest.h"

namespace {

// One run of the suite: the name ends up in the test names and picture names, the size becomes the
// screen and its safe area, and the language is set before a layout is shown.
struct DemoScreen {
  const char* name;
  Vector2 size;
  const char* language;
};

// GoogleTest finds this by the argument's type and uses it to print the parameter; without it a
// failure would show raw bytes.
void PrintTo(const DemoScreen& screen, std::ostream* out) { *out << screen.name; }

struct ListDemos : testing::TestWithParam<DemoScreen> {
  void Show(const std::string& demo) {
    game.Device().screen.size = GetParam().size;
    game.Device().screen.safeArea = {0, 0, GetParam().size.x, GetParam().size.y};
    Single<Texts>().SetLanguage(GetParam().language);
    ShowLayoutWithSample("ui/demo/" + demo);
    game.Seconds(0.6);
  }
  // Waits for movement to settle, then saves for example "pickers-upward-phone". Each picture is
  // also a check, because the proofreader must find nothing to object to on the same screen.
  void Save(const std::string& name) {
    game.Seconds(0.4).SavePicture(Format("{0}-{1}", name, GetParam().name));
    EXPECT_EQ(Engine::Proofread(), std::vector<std::string>()) << name;
  }
  void Submit(const char* field, const char* text) {
    game.Type(field, text);
    game.Player().PressKey(Engine::Key::Enter);
    game.Frames(3);
  }
  // Takes a translation key instead of a text, so that the same steps work in the English and the
  // Russian run.
  void Pick(const char* list, const char* key) { game.Tap(list).Tap(Translation(key)); }
  // Reads the line in which the footer demo reports the last event, written as a call with its
  // arguments.
  static std::string Told() { return Engine::ReadText("Told"); }

  GameTest game;
};
INSTANTIATE_TEST_SUITE_P(Screens, ListDemos,
                         testing::Values(DemoScreen{"phone", {2340, 1080}, "English"},
                                         DemoScreen{"tablet", {2048, 1536}, "Russian"}),
                         [](const auto& info) { return info.param.name; });

TEST_P(ListDemos, Pickers) {
  Show("pickers");
  // The second tap on Downward opens the list again, so the picture shows it open with a choice
  // already made.
  game.Tap("Downward").Tap("ZRH - ").Tap("Downward");
  Save("pickers-downward");
  game.Tap("Upward");
  Save("pickers-upward");
  Submit("Older", "san");
  Save("pickers-autocomplete");
  game.Tap("SFO - ");
  Submit("Newer", "par");
  Save("pickers-search");
  game.Tap("ORY - ");
  EXPECT_TRUE(Engine::ReadText("Newer").starts_with("ORY - Paris"));
}

TEST_P(ListDemos, FooterButtons) {
  Show("footers");
  game.Tap("FooterHaul");
  Save("footers-buttons");
  game.Tap(Translation("Filters/AircraftPurchase/LHAvailable"));
  EXPECT_EQ(Told(), "OnAircraftHaulTypeChanged(6)");
  Pick("FooterAccountBook", "Footer/AccountBook/Forecast/Weekly");
  EXPECT_EQ(Told(), "OnAccountBookParametersChanged(forecast, weekly)");
  Pick("FooterCashPeriod", "Footer/CashAccount/All");
  EXPECT_EQ(Told(), "OnCashAccountPeriodChanged(2)");
  // The order matters for FooterOwnType, which is a toggle: its first tap reports False and its
  // second True.
  for (const auto& [button, told] : {std::pair{"FooterAutoPlanning", "OnPopupDisplay()"},
                                     {"FooterCopyPlanning", "OnGoingToCopyPlanningPopup()"},
                                     {"FooterDeletePlanning", "OnPlanningDeleteAction()"},
                                     {"FooterFinishPlanning", "OnPlanningFinishPressed()"},
                                     {"FooterOwnType", "OnOwnTypeAvailableAircraftChanged(False)"},
                                     {"FooterOwnType", "OnOwnTypeAvailableAircraftChanged(True)"},
                                     {"ResearchTab", "OnCategorySwitched(1)"}}) {
    game.Tap(button);
    EXPECT_EQ(Told(), told);
  }
  game.Tap("FooterTraining");
  // The device records the address that was to be opened, so the test can compare it.
  EXPECT_EQ(game.Device().openedAddresses, std::vector<std::string>{"https://training.example/"});
}

TEST_P(ListDemos, LiveryFooter) {
  Show("footers");
  game.Tap(Translation("Filters/MostRecent")).Tap(Translation("Filters/ZtoA")).WaitFor("Spirit of Zurich");
  Submit("FilterAircraft", "a3");
  Save("footers-aircraft");
  // Picking an aircraft type narrows the liveries, which is seen by "Spirit of London" going away.
  game.Tap("A330-200").WaitUntilGone("Spirit of London");
  // No livery matches "x", so the notice for an empty list has to appear before the dropdown is
  // opened over it.
  game.Type("FilterInput", "x").WaitFor("NoLivery").Tap("FilterDropdown");
  Save("footers-empty");
}

TEST_P(ListDemos, BigList) {
  Show("biglist");
  game.Tap("FooterSort");
  Save("biglist-cards");
  game.Tap(Translation("Filters/ProfitPlus")).Tap("FooterDisplay");
  Save("biglist-lines");
  // The first search must find something, JFK by the word "kennedy", so that the empty result
  // afterwards comes from the second word and not from a search that finds nothing at all.
  game.Type("FooterSearch", "kennedy").WaitFor("JFK").Type("FooterSearch", "atlantis").WaitFor("NoResult");
  Save("biglist-empty");
}

}  // namespace
