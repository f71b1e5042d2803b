/*
 * Tests the list from the outside: items go in through the adapter, a frame passes, and then row
 * positions, visible texts and the adapter's counters are compared. They cover the making and
 * reuse of rows, comparison of items, changes to a list that is scrolled, placement in lines and
 * grids, scrolling with its notifications, and rows that show a skeleton. Most numbers follow from
 * a list of 800 x 1000 and rows 100 high, ten of which fill it.
 */
#include "game/ui/recycler/RecyclerView.h"

#include <gmock/gmock.h>

#include "game/ui/recycler/ListItems.h"
#include "tests/game/ui/recycler/ListTest.h"

COMPONENT(ItemAdapter)

namespace {

using testing::ElementsAre;

// ---------------------------------------------------------------- Rows

TEST_F(ListTest, MakesOnlyTheRowsThatCanBeSeen) {
  ShowList();
  adapter->Replace(Items(0, 10'000));
  game.Frames(1);
  EXPECT_EQ(Shown().front(), "Item 0");
  EXPECT_EQ(TopOf(9), 900);
  const int seen = RowsAlive();
  EXPECT_LE(seen, 12);  // ten, and the margin behind them

  // Steps of 311 are far wider than the view, so each jump needs a wholly different set of rows.
  for (int position = 0; position < 10'000; position += 311) {
    list->ScrollToPosition(position);
    game.Frames(1);
    // Row 9990 is the last that can stand at the top, since ten rows fill the list. A later one
    // would stay 100 lower for each position beyond it.
    EXPECT_NEAR(TopOf(position), position < 9'990 ? 0 : (position - 9'990) * 100, 0.1f);
    // Four more than at the start are allowed for the spare rows.
    EXPECT_LE(RowsAlive(), seen + 4);
  }
  // Rows made and not destroyed must all still hang in the list, spare ones included; a difference
  // would mean a lost row.
  EXPECT_EQ(adapter->made - adapter->destroyed, RowsAlive());
}

TEST_F(ListTest, KeepsFourSpareRows) {
  ShowList();
  adapter->Replace(Items(0, 10));
  game.Frames(1);
  adapter->Replace(Items(0, 1));
  game.Frames(1);
  // Going from ten items to one frees nine rows: four are kept as spares and the other five
  // destroyed.
  EXPECT_EQ(adapter->recycled, 4);
  EXPECT_EQ(adapter->destroyed, 5);
  adapter->Replace(Items(0, 5));
  game.Frames(1);
  // The row still in use and the four spares are enough for five items, so no eleventh row is
  // made.
  EXPECT_EQ(adapter->made, 10);
  EXPECT_THAT(Shown(), ElementsAre("Item 0", "Item 1", "Item 2", "Item 3", "Item 4"));
  adapter->Replace({});
  game.Frames(1);
  EXPECT_THAT(Shown(), ElementsAre());
}

TEST_F(ListTest, BindsAgainOnlyWhatHasChanged) {
  ShowList();
  adapter->Replace(Items(0, 5));
  game.Frames(1);
  // Replaces the items, lets one frame pass and returns how many bindings that took.
  const auto bindingsFor = [&](std::vector<Ptr<Item>> items) {
    const int before = adapter->bindings;
    adapter->Replace(std::move(items));
    game.Frames(1);
    return adapter->bindings - before;
  };
  // The items are new objects with equal contents, so the comparison must go by content and not by
  // pointer.
  EXPECT_EQ(bindingsFor(Items(0, 5)), 0);
  std::vector<Ptr<Item>> items = Items(0, 5);
  items[2]->Text = "Another text";
  EXPECT_EQ(bindingsFor(items), 1);
  EXPECT_EQ(Shown()[2], "Another text");
  items = Items(0, 5);
  items[2]->Text = "Another text";
  // Items 1 and 3 change places with their contents unchanged. Their ids let the rows move along
  // without being bound again.
  std::swap(items[1], items[3]);
  EXPECT_EQ(bindingsFor(items), 0);
  EXPECT_THAT(Shown(), ElementsAre("Item 0", "Item 3", "Another text", "Item 1", "Item 4"));

  // These are the very objects the adapter holds, so old and new can't be told apart by comparing
  // them. Only the shown text is checked, not the number of bindings.
  items = adapter->Items().All();
  items[0]->Text = "Changed in place";
  bindingsFor(items);
  EXPECT_EQ(Shown()[0], "Changed in place");

  adapter->stableIds = false;
  // Without stable ids nothing can be matched, so all five rows are bound again although no item
  // differs from the last call.
  EXPECT_EQ(bindingsFor(items), 5);
}

struct Titled {
  int id = 0;
  Vudide::LocalizedString Title;
  FIELDS(Titled, void, id, Title)
};

struct Callable {
  std::function<void()> call;
  FIELDS(Callable, void, call)
};

TEST(TypedAdapters, TellWhatMayHaveChanged) {
  using RidiridoRV::IsUnchanged;
  EXPECT_TRUE(IsUnchanged(Make<Item>(Item{1, "a"}), Make<Item>(Item{1, "a"})));
  EXPECT_FALSE(IsUnchanged(Make<Item>(Item{1, "a"}), Make<Item>(Item{1, "b"})));
  const Titled titled{1, Vudide::LocalizedString::FromKey("a")};
  EXPECT_TRUE(IsUnchanged(AnyModel::Of(titled), AnyModel::Of(titled)));
  EXPECT_FALSE(IsUnchanged(titled, Titled{1, Vudide::LocalizedString::FromKey("b")}));
  EXPECT_FALSE(titled == Titled{1});
  // A std::function can't be compared, so even two empty ones count as changed. A needless binding
  // is harmless, a missed one would leave an old row standing.
  EXPECT_FALSE(IsUnchanged(Callable(), Callable())) << "equal by all that can be compared isn't equal";
  // Callable has no id, and that must be reported by an exception, for the bare object as well as
  // for one wrapped in AnyModel.
  EXPECT_THROW(RidiridoRV::StableIdOf(Callable()), std::logic_error);
  EXPECT_THROW(RidiridoRV::StableIdOf(AnyModel::Of(Callable())), std::logic_error);
  const ViewModels::DoubleViewModel pair{AnyModel::Of(Item{1, "a"}), AnyModel::Of(Item{2, "b"})};
  EXPECT_TRUE(IsUnchanged(AnyModel::Of(pair), AnyModel::Of(ViewModels::DoubleViewModel{AnyModel::Of(Item{1, "a"}),
                                                                                       AnyModel::Of(Item{2, "b"})})));
  // Both halves of a pair are compared: here the first is equal and the text of the second alone
  // differs.
  EXPECT_FALSE(IsUnchanged(pair, ViewModels::DoubleViewModel{AnyModel::Of(Item{1, "a"}), AnyModel::Of(Item{2, "c"})}));
}

// A row that can't be made or filled is missing, the others are there.
TEST_F(ListTest, LosesNoMoreThanTheRowThatFails) {
  game.AddAsset("row", R"(<object size="800 100"><ReactiveViewHolder/><text text="No model here"/></object>)");
  game.ExpectError("ModelHolder");
  ShowList();
  adapter->Replace(Items(0, 2));
  game.Frames(2);
  // The row layout has no ModelHolder, which is logged as an error, yet both rows stay and show
  // their fixed text.
  EXPECT_EQ(Shown().size(), 2);
}

TEST_F(LayoutTest, SaysThatAListHasNoAdapter) {
  game.ExpectError("No Adapter was found on the RecyclerView (screen)");
  const Object* list = Show(R"(<list size="800 1000"/>)");
  // The list is switched off after the error instead of staying on the screen without an adapter.
  EXPECT_FALSE(list->Active());
}

// ---------------------------------------------------------------- Changes while somebody reads

TEST_F(ListTest, KeepsWhatIsReadInItsPlace) {
  struct Case {
    const char* what;
    std::function<void(ItemAdapter&)> change;
    int position;  // of item 50 then
  };
  for (const auto& [what, change, position] : {
           // The id 999 lies outside 0 to 99, so the new item can't be taken for one already in
           // the list.
           Case{"inserted before", [](ItemAdapter& list) { list.Insert(10, Items(999, 1)[0]); }, 51},
           Case{"inserted behind", [](ItemAdapter& list) { list.Insert(70, Items(999, 1)[0]); }, 50},
           Case{"removed before", [](ItemAdapter& list) { list.RemoveAt(10); }, 49},
           Case{"moved away",
                [](ItemAdapter& list) {
                  auto items = Items(0, 100);
                  // Moves item 3 to index 79 and items 4 to 79 one place forward, which brings
                  // item 50 to 49.
                  std::rotate(items.begin() + 3, items.begin() + 4, items.begin() + 80);
                  list.Replace(items);
                },
                49},
           Case{"many at once", [](ItemAdapter& list) { list.Replace(Items(20, 60)); }, 30},
       }) {
    ShowList("list", R"(spacing="20")");
    adapter->Replace(Items(0, 100));
    game.Frames(1);
    // The negative offset leaves the row 30 below the top, so a part of the list before it is in
    // view too. After the change item 50 must still be at 30, whatever its position has become.
    list->ScrollToPosition(50, -30);
    game.Frames(1);
    ASSERT_NEAR(TopOf(50), 30, 0.01f) << what;
    change(*adapter);
    game.Frames(2);
    EXPECT_NEAR(TopOf(position), 30, 0.01f) << what;
    // The next case shows a list of its own, so this one has to go at once.
    list->Object()->DestroyNow();
  }
}

TEST_F(ListTest, GrowsWithARowThatGrows) {
  // Replaces the row of fixed height by one as high as its text; hasFixedSize="false" tells the
  // list so.
  game.AddAsset("row", R"(<column width="800" fit="height" stretch="width">
                    <ModelHolder/><ReactiveViewHolder hasFixedSize="false"/><text bind="Text"/>
                  </column>)");
  ShowList();
  std::vector<Ptr<Item>> items = Items(0, 30);
  items[1]->Text = "One\ntwo\nthree";
  adapter->Replace(items);
  game.Frames(1);
  // Row 1 begins where row 0 ends, so this is the height of a row with a single line.
  const float line = TopOf(1);
  EXPECT_GT(line, 30);
  // Row 1 has three lines and must be about three times as high, and row 3 has to begin after its
  // real height.
  EXPECT_NEAR(TopOf(2) - TopOf(1), 3 * line, 5);
  EXPECT_NEAR(TopOf(3) - TopOf(2), line, 0.1f);
}

// ---------------------------------------------------------------- Where rows go

TEST_F(ListTest, BeginsWhereItsDirectionSays) {
  struct Case {
    std::string attributes;
    Vector2 first;  // the upper left corners of the first two rows
    Vector2 second;
  };
  // Narrower than the list, so that alignment and direction show in x.
  game.AddAsset("row", R"(<object size="200 100"><ModelHolder/><ReactiveViewHolder/></object>)");
  // From the end the first row begins at 1000 - 100 = 900, or across at 800 - 200 = 600. The
  // padding moves it to 10 and 30, and the second one follows at 30 + 100 + 8 = 138. Without size
  // control a row keeps its width of 200 and stands in the middle, (800 - 200) / 2 = 300, unless
  // childAlignment says otherwise.
  for (const auto& [attributes, first, second] : {
           Case{"", {0, 0}, {0, 100}},
           Case{R"(expandingDirection="Start")", {0, 900}, {0, 800}},
           Case{R"(orientation="Horizontal")", {0, 0}, {200, 0}},
           Case{R"(orientation="Horizontal" expandingDirection="Start")", {600, 0}, {400, 0}},
           Case{R"(spacing="8" padding="10 10 20 30")", {10, 30}, {10, 138}},
           Case{R"(childSizeControl="None")", {300, 0}, {300, 100}},
           Case{R"(childSizeControl="None" childAlignment="End")", {600, 0}, {600, 100}},
           Case{R"(childSizeControl="None" childAlignment="Start" orientation="Horizontal")", {0, 0}, {200, 0}},
       }) {
    ShowList("list", attributes);
    adapter->Replace(Items(0, 50));
    game.Frames(1);
    const auto cornerOf = [&](int position) {
      const Rectangle outside = Engine::Rect::Of(*list).Bounds();
      const Rectangle row = list->Layout().GetViewHolderForAdapterPosition(position)->Rect().Bounds();
      // Turns y, which counts upwards, into a distance from the top of the list.
      return Vector2{row.x - outside.x, outside.Bottom() - row.Bottom()};
    };
    EXPECT_EQ(cornerOf(0), first) << attributes;
    EXPECT_EQ(cornerOf(1), second) << attributes;
    list->Object()->DestroyNow();
  }
}

TEST_F(ListTest, FillsTheLinesOfAGrid) {
  ShowList("gridlist", R"(cellCount="3" spacing="10 20" padding="5 0")");
  adapter->Replace(Items(0, 1'000));
  game.Frames(1);
  const auto place = [&](int position) {
    return list->Layout().GetViewHolderForAdapterPosition(position)->Rect().Bounds();
  };
  // Two paddings of 5 and two gaps of 10 leave 770 for three cells, about 256.7 each.
  EXPECT_FLOAT_EQ(place(0).width, (800 - 2 * 5 - 2 * 10) / 3.f);
  EXPECT_NEAR(place(0).x - Engine::Rect::Of(*list).Bounds().x, 5, 0.01f);
  EXPECT_NEAR(place(1).x - place(0).Right(), 10, 0.01f);
  // Position 3 begins the second line, so this is the gap between lines, the second number of
  // spacing.
  EXPECT_NEAR(place(0).y - place(3).Bottom(), 20, 0.01f);
  // Eleven lines of three.
  EXPECT_LE(RowsAlive(), 33);
  list->ScrollToPosition(998);
  game.Frames(1);
  // 1000 items in threes leave item 999 alone on the last line. Scrolling to 998, one line
  // earlier, must stop at the end of the list with that line in view.
  EXPECT_EQ(Shown().back(), "Item 999");
}

TEST_F(ListTest, HasAsManyLinesAsFindRoom) {
  ShowList("gridlist", R"(orientation="Horizontal" cellSize="180" spacing="10 20")");
  adapter->Replace(Items(0, 100));
  // Two cells and a gap need 2 * 180 + 20 = 380 and fit into 400; three need 3 * 180 + 2 * 20 =
  // 580, which fits exactly into the second height.
  for (const auto& [height, lines] : {std::pair(400, 2), {580, 3}}) {
    Engine::Rect::Of(*list).SetSize({800, static_cast<float>(height)});
    adapter->Replace(Items(0, 100));
    game.Frames(2);
    const auto place = [&](int position) {
      return list->Layout().GetViewHolderForAdapterPosition(position)->Rect().Bounds();
    };
    // The lines run along x here, so positions 0 to lines - 1 share one column and the next
    // position opens another.
    EXPECT_EQ(place(lines - 1).x, place(0).x) << height;
    EXPECT_GT(place(lines).x, place(0).x) << height;
    // The cell keeps its size even at 400, where 20 are left over.
    EXPECT_FLOAT_EQ(place(0).height, 180) << height;
  }
}

// ---------------------------------------------------------------- Scrolling

TEST_F(ListTest, NeverScrollsBeyondItsEnds) {
  ShowList();
  // Neither an empty list nor three rows fill the view, so no position, negative or too large, may
  // move them.
  for (const int count : {0, 3}) {
    adapter->Replace(Items(0, count));
    game.Frames(1);
    for (const int position : {-5, 0, 2, 50}) {
      list->ScrollToPosition(position);
      game.Frames(1);
      EXPECT_EQ(list->Layout().ScrollDistance(), 0) << count << " items, to " << position;
    }
  }
  adapter->Replace(Items(0, 30));
  game.Frames(1);
  list->ScrollToPosition(50);
  game.Frames(1);
  // 30 rows of 100 less the 1000 in view: the farthest the list can go, although position 50
  // doesn't exist.
  EXPECT_EQ(list->Layout().ScrollDistance(), 2'000);
}

TEST_F(ListTest, GoesToAnItemWithinItsTime) {
  ShowList();
  adapter->Replace(Items(0, 100));
  game.Frames(1);
  RidiridoRV::Scroller& scroller = list->Scroller();
  // Only describes the movement; it begins when somebody subscribes.
  const Observable<float> way = scroller.AnimateToPosition(50, 0, 0.5f);
  game.Frames(2);
  EXPECT_EQ(scroller.AdapterPosition().Value(), 0) << "before anybody asks for it";

  Lifetime lifetime;
  way | Subscribe(lifetime);
  EXPECT_EQ(scroller.State().Value(), RidiridoRV::ScrollState::Programmatic);
  game.Seconds(0.25);
  // Half of the time has passed and about half of the 5000 units; the margin leaves room for the
  // steps of the frames.
  EXPECT_NEAR(list->Layout().ScrollDistance(), 2'500, 400);
  game.Seconds(0.3);
  // 0.55 seconds are more than the 0.5 asked for, so the list must stand exactly at its goal.
  EXPECT_EQ(list->Layout().ScrollDistance(), 5'000);
  EXPECT_EQ(scroller.VisiblePositionBounds().Value(), std::pair(50, 59));
  EXPECT_EQ(scroller.State().Value(), RidiridoRV::ScrollState::Idle);

  // Another way takes its place; whoever lets go stops it.
  Lifetime second;
  scroller.AnimateToPosition(0) | Subscribe(lifetime);
  scroller.AnimateToExtremity(RidiridoRV::Layout::Direction::End) | Subscribe(second);
  game.Frames(3);
  // The first movement leads to the top and the second to the end, so a distance beyond 5000 shows
  // that the later one has won.
  EXPECT_GT(list->Layout().ScrollDistance(), 5'000);
  // Ending the lifetime of the subscription stops the list where it is, without finishing the way
  // or going back.
  second.End();
  const float stopped = list->Layout().ScrollDistance();
  game.Frames(3);
  EXPECT_EQ(list->Layout().ScrollDistance(), stopped);

  scroller.AnimateToPosition(0) | Subscribe(lifetime);
  // The list goes while a movement is under way and its subscription still lives; the frames after
  // it must get by without the list.
  list->Object()->DestroyNow();
  game.Frames(3);
}

TEST_F(ListTest, AsksForMoreNearItsEnd) {
  ShowList();
  adapter->Replace(Items(0, 100));
  game.Frames(1);
  int asked = 0;
  list->Pagination().ScrollReachingEnd.SetCallback([&] { ++asked; });
  EXPECT_EQ(asked, 0);
  list->ScrollToPosition(88);
  // Rows 88 to 97 are in view, near enough to the end of 100. The question comes during the call,
  // before any frame.
  EXPECT_EQ(asked, 1);
  game.Frames(3);
  EXPECT_EQ(asked, 1) << "silent until the scroll is over";
  list->Pagination().Mute();
  // While muted, a scroll near the end asks nothing, and Unmute by itself doesn't make up for it:
  // the count rises only with the drag that follows.
  list->ScrollToPosition(87);
  EXPECT_EQ(asked, 1);
  list->Pagination().Unmute();
  game.Drag("Item 90", {0, 50}).Seconds(1);
  EXPECT_EQ(asked, 2);

  adapter->Replace(Items(0, 3));
  game.Frames(1);
  list->Pagination().ScrollReachingEnd.SetCallback([&] { ++asked; });
  // Three rows of 100 fit into 1000, so exactly one more question is expected without any scroll.
  EXPECT_EQ(asked, 3) << "a list that fits is at its end";
}

TEST_F(ListTest, SaysWhichRowsCanBeSeenWhole) {
  ShowList();
  adapter->Replace(Items(0, 100));
  game.Frames(1);
  std::vector<int> whole;
  list->Layout().ViewHolderVisibilityChange() | Subscribe(list->Lifetime(), [&](const auto& row, bool isWhole) {
    // Keeps the positions of the rows that are wholly in view. The cast gives both branches the
    // type void, which the conditional needs because std::erase returns a count.
    isWhole ? whole.push_back(row->AdapterPosition()) : static_cast<void>(std::erase(whole, row->AdapterPosition()));
  });
  // No frame passes after the subscription, so the rows already in view must be reported at once.
  EXPECT_THAT(whole, ElementsAre(0, 1, 2, 3, 4, 5, 6, 7, 8, 9));
  list->Scroller().JumpToPosition(1, 50);
  game.Frames(1);
  // The view now covers 150 to 1150: row 1 is cut at the top and row 11 at the bottom, which
  // leaves nine whole rows.
  EXPECT_THAT(whole, ElementsAre(2, 3, 4, 5, 6, 7, 8, 9, 10));
}

// ---------------------------------------------------------------- Several kinds of rows

struct Loading {
  bool IsLoading = false;
  std::string Text;
  FIELDS(Loading, void, IsLoading, Text)
};

TEST_F(ListTest, ShowsSkeletonsOfWhatIsStillLoading) {
  game.AddAsset("row",
                R"(<object size="800 100"><ModelHolder/><SkeletonableViewHolder/><SkeletonRootView/><text bind="Text"/>
          </object>)");
  auto* rows = Show(R"(<list size="800 1000"><MultiViewTypeAdapter itemViewHolders="row"/></list>)")
                   ->Get<RidiridoRV::MultiViewTypeAdapter>();
  rows->Add(0, AnyModel::Of(Loading{true, "Not yet"}));
  game.Frames(2);
  // The text "Not yet" is bound to the row but must stay hidden while IsLoading is true; the
  // replacement with false below makes the text appear.
  EXPECT_THAT(Shown(), testing::IsEmpty());
  rows->Replace(std::vector{RidiridoRV::TypedItem{0, AnyModel::Of(Loading{false, "There"})}});
  game.Frames(1);
  EXPECT_THAT(Shown(), ElementsAre("There"));
}

}  // namespace
