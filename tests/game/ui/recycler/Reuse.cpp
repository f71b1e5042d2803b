/*
 * Drives a recycled list through an adapter: a row layout is chosen, items are replaced, and
 * frames must pass before positions, live rows or tap targets are read.
 */
#include "engine/ui/Button.h"
#include "tests/game/ui/recycler/ListTest.h"

namespace {

using Reuse = ListTest;

TEST_F(Reuse, ARowThatStaysAsTallTellsItsNewPlaceSo) {
  game.AddAsset("row", R"(<column size="800 100" padding="0 80" fit="height">
      <ModelHolder/><ReactiveViewHolder hasFixedSize="false"/><text bind="Text"/></column>)");
  ShowList();
  adapter->Replace(Items(0, 60));
  game.Frames(3);
  list->ScrollToPosition(40);
  game.Frames(3);
  const int first = list->Layout().GetFirstVisibleViewHolder()->AdapterPosition();
  // The row's written height is 100, so a distance above 190 shows that its fitted height places
  // the next row.
  for (int row = first; row < first + 3; ++row) EXPECT_GT(TopOf(row + 1) - TopOf(row), 190) << row;
}

TEST_F(Reuse, APrefilledPoolStays) {
  ShowList();
  // Two of the twelve pooled rows serve the two items; the total stays 12 because the spare ones
  // are kept.
  list->PrefillPool(0, 12);
  adapter->Replace(Items(0, 2));
  game.Frames(3);
  EXPECT_EQ(RowsAlive(), 12);
}

TEST_F(Reuse, RowsTakeNoTapsWhileTheListScrollsByItself) {
  game.AddAsset("row",
                R"(<object size="800 100"><ModelHolder/><ReactiveViewHolder/><Button/><text bind="Text"/></object>)");
  ShowList();
  adapter->Replace(Items(0, 12));
  game.Frames(3);
  const Subscription scrolling = list->Scroller().AnimateToPosition(2) | Subscribe();
  game.Frames(1);
  EXPECT_NE(Engine::FindTarget("Item 5").problem, "");
  game.Seconds(2);
  EXPECT_EQ(Engine::FindTarget("Item 5").problem, "");
}

}  // namespace
