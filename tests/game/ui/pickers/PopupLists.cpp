/*
 * Tests the pop-up list and the drop-down button built on it. The fixture's Show puts a list on
 * the screen, fills it with numbered items and records changes in heard and clicks in the counter,
 * so a test can act by taps or direct calls and then compare what the listeners were told. Only
 * one list can be open at a time, a state shared by all lists, so a test that shows several has to
 * close or destroy the open one first. The later tests place a HoursDropdown inside the list
 * object, which then supplies the items itself.
 */
#include "engine/ui/Display.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/pickers/DropdownButton.h"
#include "tests/support/GameTest.h"

namespace {

using Heard = std::vector<std::string>;

// Whether the target could be touched doesn't matter here; any problem reported with it is
// ignored.
bool IsSeen(std::string_view what) { return Engine::FindTarget(what).object != nullptr; }

struct PopupList : testing::Test {
  UIPopupListCustom& Show(const std::string& attributes, int count, const std::string& inside = "") {
    screen = &game.ShowWritten(Format(R"(<object at="fill" color="ground">
      <button name="Elsewhere" at="top right 20 20" text="-"/>
      <object name="List" template="ui/pickers/popuplist" {0}>{1}</object></object>)",
                                      attributes, inside));
    auto& list = screen->RequireDownward<UIPopupListCustom>();
    for (int i = 0; i < count; ++i) list.AddItem(Format("Item {0}.", i), i);
    // The listener reads the value and its data during the call, which is the one moment a list
    // with keepValue off has them. Item 1 with data 1 is recorded as "Item 1.=1".
    list.onChange.Add([this, &list] { heard.push_back(Format("{0}={1}", *list.Value(), list.Data<int>())); });
    list.onClick.Add([this] { ++clicks; });
    game.Frames(1);
    return list;
  }
  // Both helpers go through screen, which is null until Show has run.
  Rectangle Bounds(const char* name) const { return Engine::Rect::Of(*screen->FindBelow(name)).Bounds(); }
  float RowsInSight() const { return Engine::Rect::Of(*screen->FindBelow("Rows")).Height() / 88; }

  Heard heard;
  int clicks = 0;
  GameTest game;
  Object* screen = nullptr;
};

TEST_F(PopupList, PicksAnItemAndCloses) {
  auto& list = Show("", 3);
  list.items[1].Color = Color::FromRgba(0xFF0000FF);
  // The change is reported before the list closes, so a listener still finds it open.
  list.onChange.Add([] { EXPECT_TRUE(UIPopupListCustom::IsOpen()); });
  game.Tap("List").Tap("Item 1.");
  EXPECT_EQ(heard, Heard{"Item 1.=1"});
  EXPECT_FALSE(UIPopupListCustom::IsOpen());
  // One click for the tap that opened the list and one for the pick.
  EXPECT_EQ(clicks, 2);
  game.Seconds(0.3);
  EXPECT_EQ(Engine::ReadText("List"), "Item 1.");
  EXPECT_EQ(screen->FindBelow("Caption")->Require<Engine::Label>().GetColor(), list.items[1].Color);
  game.Tap("List").Seconds(0.2).Tap("Rows");  // the row in the middle
  EXPECT_EQ(heard.size(), 1u) << "the same value again is no change";
}

TEST_F(PopupList, HasAValueOnlyDuringTheCallbacksUnlessItKeepsIt) {
  auto& list = Show(R"(keepValue="false")", 3);
  // With nothing kept, there is no old value to compare with, so the same item is reported twice.
  // Clearing it is silent.
  list.SetValue("Item 2.");
  list.SetValue("Item 2.");
  list.SetValue(std::nullopt);
  EXPECT_EQ(heard, (Heard{"Item 2.=2", "Item 2.=2"}));
  EXPECT_EQ(list.IndexValue(), -1);
}

TEST_F(PopupList, CountsItsRowsByTheirPlacesAmongAllItems) {
  auto& list = Show("", 8);
  const auto rows = [&] {
    list.ShowOrUpdate();
    game.Seconds(0.2);
    return RowsInSight();
  };
  EXPECT_EQ(rows(), 5);
  // A hidden item keeps its place: the box still spans five places, one of them empty, so four
  // rows are seen. Hiding it twice must not take off a second row.
  list.HideItem("Item 1.", true);
  list.HideItem("Item 1.", true);
  EXPECT_EQ(rows(), 4);
  EXPECT_FALSE(IsSeen("Item 1."));
  list.HideItem("Item 1.", false);
  list.RemoveItemByData(7);
  list.RemoveItem("no such item");
  // A size of 0 lifts the limit. Of the eight items one was removed and the hidden one is back,
  // which leaves seven rows; the unknown name removes nothing.
  list.boxSize = 0;
  EXPECT_EQ(rows(), 7);
  EXPECT_EQ(clicks, 0) << "it was rebuilt, never closed";
}

TEST_F(PopupList, OpensWhereItIsTold) {
  // The first two leave the side to the room around the button, the third asks for Above, the
  // fourth turns the automatic placement off, and the narrow one in the corner tests the right
  // edge of the screen.
  const struct {
    const char* attributes;
    bool above;
  } cases[] = {{R"(at="bottom 0 20")", true},
               {R"(at="top 0 20")", false},
               {R"(at="center 0 100" opens="Above")", true},
               {R"(at="center 0 -100" autoPlacementByDirectPosition="false")", false},
               {R"(at="bottom right" width="200")", true}};
  for (const auto& [attributes, above] : cases) {
    Show(attributes, 3).Show();
    game.Seconds(0.2);
    // y grows upwards, so the larger y is the higher one.
    EXPECT_EQ(Bounds("Drop-down List").y > Bounds("List").y, above) << attributes;
    EXPECT_LE(Bounds("Drop-down List").Right(), Single<Engine::Display>().Size().x + 1) << attributes;
    // The list is still open. Its destruction must release the single open place, or the Show of
    // the next case would do nothing.
    screen->DestroyNow();
  }
}

TEST_F(PopupList, ClosesOnATouchElsewhereOnItsButtonAndWhenItIsHidden) {
  auto& list = Show("", 30);
  game.Tap("List").Drag("Item 3.", {0, 200});
  EXPECT_TRUE(list.IsShown()) << "scrolling is no touch elsewhere";
  game.Tap("Elsewhere");
  EXPECT_FALSE(list.IsShown());
  game.Seconds(0.2).Tap("List").Tap("Arrow");
  EXPECT_FALSE(list.IsShown());
  game.Seconds(0.2).Tap("List");
  list.Object()->SetActive(false);
  EXPECT_FALSE(UIPopupListCustom::IsOpen());
  // Three openings and three closings, each counted once: by Elsewhere, by the arrow and by hiding
  // the object.
  EXPECT_EQ(clicks, 6);
  EXPECT_EQ(heard, Heard{});
}

TEST_F(PopupList, OnlyOneIsOpen) {
  auto& first = Show("", 3);
  auto& second = Show(R"(at="left")", 3);
  first.Show();
  second.Show();
  // The second request is ignored; it doesn't replace the list that is open.
  EXPECT_TRUE(first.IsShown() && !second.IsShown());
  UIPopupListCustom::Close();
  second.Show();
  EXPECT_TRUE(second.IsShown());
}

TEST_F(PopupList, TranslatesWhatItCanAndLeavesOutAHiddenValue) {
  auto& list = Show(R"(isLocalized="true" hideValue="true")", 2);
  list.AddItem("Autocomplete/NoResults", 9);
  list.Set("Item 0.", false);
  // Waiting for Item 1 makes sure the list is up before the absence of Item 0 is checked.
  game.Tap("List").WaitFor("Item 1.");
  EXPECT_FALSE(IsSeen("Item 0."));
  game.Tap("No results").Seconds(0.3);
  // The language changes after the pick, and the caption must follow without another choice.
  Single<Texts>().SetLanguage("French");
  EXPECT_EQ(Engine::ReadText("List"), "Aucun résultat");
}

// ---------------------------------------------------------------- With a drop-down button

class HoursDropdown : public DropdownButton<int> {
 public:
  std::vector<int> chosen;
  // Replaces the whole offer. The number is the data and the text is derived from it, so choices
  // can be compared as numbers.
  void Offer(std::initializer_list<int> hours) {
    std::vector<LocalizedDataOf<int>> entries;
    for (const int one : hours) entries.push_back({CreateTextFromData(one), one});
    SetItems(entries);
  }
  FIELDS(HoursDropdown, DropdownButton<int>)

 private:
  std::string CreateTextFromData(const int& hours) const override { return Format("{0} hours", hours); }
  void OnItemSelected(const std::string& text, const int& hours) override {
    DropdownButton::OnItemSelected(text, hours);
    chosen.push_back(hours);
  }
};
COMPONENT(HoursDropdown)

TEST_F(PopupList, ADropdownKeepsItsChoiceOrTakesAnEnd) {
  Show("", 0, R"(<HoursDropdown valueIfUndefined="Last"/>)");
  auto& dropdown = screen->RequireDownward<HoursDropdown>();
  dropdown.Offer({1, 2, 3});
  game.Tap("List").Tap("2 hours");
  // 2 is offered again and stays chosen, so neither this nor the next two calls report anything.
  // The 3 in the record is the last of the first offer, taken before any tap.
  dropdown.Offer({2, 4});
  dropdown.SetSelectionFromData(2);
  dropdown.Offer({});
  EXPECT_EQ(dropdown.chosen, (std::vector{3, 2}));
  // The earlier choice 2 is not in this offer, so the last entry is taken again.
  dropdown.Offer({5, 6});
  game.Seconds(0.3);
  EXPECT_EQ(Engine::ReadText("List"), "6 hours");
}

TEST_F(PopupList, ADropdownFollowsAPropertyAndOpensAtItsChoice) {
  Show("", 0, "<HoursDropdown/>");
  auto& dropdown = screen->RequireDownward<HoursDropdown>();
  dropdown.Offer({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20});
  Property<int> minutes(120);
  dropdown.BindChanges<int>(minutes, [](int all) { return all / 60; });
  game.Seconds(0.2);
  // The bound value isn't applied at once: up to here there is only the first entry, taken when
  // the offer was made. 120 minutes arrive as 2 hours a little later.
  EXPECT_EQ(dropdown.chosen, std::vector{1});
  game.Seconds(0.3);
  // Three changes without a frame between them come through as one, 900 / 60 = 15.
  for (const int all : {180, 240, 900}) minutes.SetValue(all);
  game.Frames(3);
  EXPECT_EQ(dropdown.chosen, (std::vector{1, 2, 15}));
  game.Tap("List").Seconds(0.3);
  // The neighbours of 15 are in sight, so the list has opened at its choice and not at the top of
  // its twenty entries.
  EXPECT_TRUE(IsSeen("14 hours") && IsSeen("16 hours"));
  dropdown.SetEnabled(false);
  EXPECT_EQ(Engine::FindTarget("Arrow").problem, "disabled");
}

}  // namespace
