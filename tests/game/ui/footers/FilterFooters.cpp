/*
 * Tests a footer bar that filters a list of names held in a model. OpenScreen writes a screen with
 * its own bar, then Fill puts four names into the model and records each later filter result as
 * one joined string in passes. Taps, typed text and aircraft searches lead to further passes, and
 * the tests compare their number, order and content. The footer itself is reached through
 * FooterManager, so two screens opened in one test compete for it.
 */
#include <gmock/gmock.h>

#include "engine/ui/Reading.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/footers/FooterBarHandler.h"
#include "game/ui/popups/Footer.h"
#include "tests/game/ui/filters/SmallWorld.h"
#include "tests/support/GameTest.h"

namespace {

using testing::ElementsAre;
using Names = std::vector<std::string>;

// The bar under test. Its three filter controls narrow the same result through Holding, and made
// counts the runs of CreateButtons, so a rebuild can be told apart from a mere filter pass.
class NamesFooterBar : public InAppStortingFooterBar<std::string> {
 public:
  int made = 0;
  bool onlySpacers = false;
  Ref<FooterDropdownActionButton> dropdown;
  FIELDS(NamesFooterBar, InAppStortingFooterBar<std::string>, onlySpacers)

 private:
  // Narrows the current result instead of starting from the full list, so the controls combine:
  // "blue" followed by "A321" leaves just "blue A321".
  void Holding(const std::string& part) {
    Result().Keep([&](const std::string& name) { return Contains(name, part); });
  }
  void CreateButtons() override {
    ++made;
    AddSpacer();
    // Leaves the bar without a single filter control, the case that must cause no pass.
    if (onlySpacers) return;
    AddInput("Lists/Search", [this](const std::string& text) { Holding(text); });
    dropdown = &AddDropdown({{"Any", {}}, {"Blue ones", [this] { Holding("blue"); }}});
    // A search without a chosen model hands over null. That becomes an empty part, which each name
    // contains, so nothing is dropped.
    AddAircraftSearch([this](const Ptr<APIJSON::DUV_MODEL::Model>& model) { Holding(model ? model->n : ""); });
  }
};
COMPONENT(NamesFooterBar)

struct FilterFooter : testing::Test {
  FilterFooter() {
    SmallWorld::Install();
    game.Show("ui/popups/footer");
    Footer::ShowFooter(true);
  }

  NamesFooterBar& OpenScreen(const std::string& key, const std::string& attributes = "") {
    // The screen key is an asset, so it has to exist before the markup below refers to it as
    // "test/first" or "test/second".
    game.AddAsset("test/" + key, Format(R"(<StringVariable value="{0}"/>)", key));
    return game
        .ShowWritten(Format(R"(<object><ModelHolder forceNotify="true"/><GameScreenView key="test/{0}"/>
        <GameScreenOpenStatus/><NamesFooterBar {1}/></object>)",
                            key, attributes))
        .Require<NamesFooterBar>();
  }
  void Fill(NamesFooterBar& bar) {
    // The model is set before the subscription starts, and Skip(1) drops the first value
    // delivered, so passes holds filter results and not the unfiltered list.
    GetModelHolder(&bar).SetModel(
        Make<FilterData<std::string>>(Names{"red A320", "blue A320", "blue A321", "red ATR"}));
    GetModelObservable<FilterData<std::string>>(&bar) | Skip(1) |
        Subscribe(bar.Lifetime(), [this](const auto& data) { passes.push_back(Join(data->ViewDataList(), ",")); });
    // Gives the bar time to build its buttons and finish its first pass, since the tests count
    // passes straight after Fill.
    game.Seconds(0.3);
  }
  void Search(const char* text) {
    game.Type("FilterAircraft", text);
    game.Player().PressKey(Engine::Key::Enter);
    game.Frames(3);
  }

  // Declared before game and therefore destroyed after it, so the subscriptions that write into
  // passes end before the vector does.
  Names passes;
  GameTest game;
};

TEST_F(FilterFooter, WaitsForItsDataAndFiltersOnceWhenItStands) {
  NamesFooterBar& bar = OpenScreen("first");
  game.Frames(3);
  // Without a model the bar builds nothing, however many frames go by.
  EXPECT_EQ(bar.made, 0);
  Fill(bar);
  EXPECT_EQ(bar.made, 1) << "though each pass sets the model again";
  EXPECT_EQ(passes.size(), 1u);
  bar.HardRefreshButtons();
  game.Frames(3);
  EXPECT_EQ(passes.size(), 2u);
  // One child each for the spacer, the input, the dropdown and the aircraft search. Buttons left
  // over from before the refresh would raise the number.
  EXPECT_EQ(FooterManager::Instance()->Object()->ChildCount(), 4);
}

TEST_F(FilterFooter, OfSpacersNeverFilters) {
  Fill(OpenScreen("first", R"(onlySpacers="true")"));
  EXPECT_THAT(passes, testing::IsEmpty());
}

TEST_F(FilterFooter, EachPassStartsAnewAndCombinesAllControls) {
  Fill(OpenScreen("first"));
  passes.clear();
  // "Blue ones" gives the first pass and the typed "A3" the second, which still has to respect the
  // dropdown.
  game.Tap("Any").Tap("Blue ones").Type("FilterInput", "A3");
  Search("a3");
  // Picking A321 leaves one name. Going back to "Any" changes nothing, as "blue A321" is the sole
  // A321; red A320 returns once the aircraft search is emptied.
  game.Tap("A321").Tap("FilterDropdown").Tap("Any");
  Search("");
  Search("zz");
  game.Tap("No results").WaitFor("Model");
  EXPECT_THAT(passes, ElementsAre("blue A320,blue A321", "blue A320,blue A321", "blue A321", "blue A321",
                                  "red A320,blue A320,blue A321", "red A320,blue A320,blue A321"));
}

TEST_F(FilterFooter, NewItemsChooseTheFirstWithoutAPass) {
  NamesFooterBar& bar = OpenScreen("first");
  Fill(bar);
  bar.dropdown->Populate({{"One", [this] { passes.push_back("one"); }}, {"Two", {}}});
  game.WaitFor("One");
  EXPECT_EQ(passes.size(), 1u);
  bar.dropdown->ClearItems();
  game.Frames(2);
  // The choice outlives ClearItems: applying the filters still runs the callback of "One", which
  // adds the second entry.
  bar.ApplyFilters();
  EXPECT_EQ(passes[1], "one");
}

TEST_F(FilterFooter, BelongsToTheScreenInFront) {
  NamesFooterBar& first = OpenScreen("first");
  Fill(first);
  first.dropdown->Populate({{"Spy", [this] { passes.push_back("spy"); }}});
  game.Frames(2);
  NamesFooterBar& second = OpenScreen("second");
  passes.clear();
  Fill(second);
  EXPECT_THAT(passes, ElementsAre("red A320,blue A320,blue A321,red ATR"));
  // With the second screen gone the first gets its footer back, with "Spy" and four children, so
  // no buttons of the second stay behind.
  second.Object()->Destroy();
  game.WaitFor("Spy").Frames(2);
  EXPECT_EQ(FooterManager::Instance()->Object()->ChildCount(), 4);
}

TEST_F(FilterFooter, ASizeListedTwiceKeepsItsFirstWidth) {
  // The duplicate is reported and then ignored, so 300 stays. A size that is not listed throws
  // instead of falling back to some default.
  game.ExpectError("Multiple entry for the same Type");
  const auto& sizes = game.ShowWritten(R"(<object><ButtonSizeHandler><sizes>
      <item type="Large" width="300"/><item type="Large" width="500"/></sizes></ButtonSizeHandler></object>)")
                          .Require<ButtonSizeHandler>();
  EXPECT_EQ(sizes.GetWidth(EButtonSize::Large), 300);
  EXPECT_THROW(sizes.GetWidth(EButtonSize::Short), std::out_of_range);
}

}  // namespace
