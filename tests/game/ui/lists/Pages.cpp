/*
 * Tests lists that are fed piece by piece: pages asked for by pulling, a cache of what was new, a
 * view that mirrors a collection, and rows kept in step with an adapter. The helper classes stand
 * in for the server or the data, so a test decides when an answer comes and can count the
 * requests. Most checks are about order and timing: one request at a time, late answers after a
 * clear, and changes whose positions do not fit the follower.
 */
#include "game/ui/lists/AdaptedView.h"
#include "game/ui/lists/CachedListControler.h"
#include "game/ui/lists/CollectionViews.h"
#include "game/ui/lists/PaginatedData.h"
#include "tests/game/ui/recycler/ListTest.h"

using testing::ElementsAre;
using Verdure::AdaptedViews::AdaptedView;

namespace {

// ---------------------------------------------------------------- Pages

using Page = APIJSON::GLOBAL::BaseMessage;

class PageNumbers : public ReactiveCollectionVariable<int> {};
ASSET(PageNumbers)

// Each page holds its own number.
class NumberPages : public PaginatedDataList<int, Page> {
  using Base = PaginatedDataList<int, Page>;

 public:
  // Answers the page that was asked for last, so at least one request must have been made. The
  // subject is copied first, because a request made while Next runs replaces reply, and Complete
  // would then end the wrong call.
  void Answer() {
    Page page;
    page.paging = {.last = 3, .current = asked.back(), .pageCount = 3};
    const Subject<Page> answered = reply;
    answered.Next(page);
    answered.Complete();
  }
  const std::vector<int>& Loaded() const { return _dataList->Collection().All(); }

  std::vector<int> asked;
  Subject<Page> reply;
  FIELDS(NumberPages, Base)

 private:
  // A page gives just its own number, so Loaded reads as the list of pages that have arrived, in
  // their order.
  std::vector<int> SelectDataListFromBaseMessage(const Page& page) const override { return {page.paging.current}; }
  // Starts in the middle, at page 2 of 3, so that there is a page to load on either side.
  Observable<Page> GetInitialCall() override { return GetCallForPage(2, PagePosition::End); }
  Observable<Page> GetCallForPage(int pageIndex, PagePosition) override {
    asked.push_back(pageIndex);
    // Copies of a subject share their listeners, so an answer through reply reaches whoever got
    // this copy.
    return reply = Subject<Page>();
  }
};
COMPONENT(NumberPages)

struct Pages : ListTest {
  Pages() {
    game.AddAsset("numbers", "<PageNumbers/>");
    pages = Show(R"(<list name="List" size="800 1000"><ItemAdapter itemViewHolder="row"/>
                    <NumberPages dataList="numbers" paginatedAtTheStart="true"/></list>)")
                ->Get<NumberPages>();
    game.Frames(2);
    // These rows are put in by hand, so that there is something to drag. They do not come from the
    // pages.
    pages->Object()->Require<ItemAdapter>().Replace(Items(0, 3));
    pages->RequestInitialData();
  }
  void Pull() { game.Frames(2).Drag("Item 1", {0, 200}).Seconds(1); }

  NumberPages* pages = nullptr;
};

TEST_F(Pages, ComeOneAtATimeUntilBothEnds) {
  // The first pull happens while the initial call is still open and must not add another, hence
  // one request. Each later pull asks for one page more.
  for (int answers = 0; answers < 3; ++answers) {
    Pull();
    EXPECT_EQ(pages->asked.size(), answers + 1u);
    pages->Answer();
  }
  // Both ends are reached, so a further pull asks for nothing. The pages stand in order although
  // page 2 came first.
  Pull();
  EXPECT_EQ(pages->asked.size(), 3u);
  EXPECT_THAT(pages->Loaded(), ElementsAre(1, 2, 3));
}

TEST_F(Pages, GoOnAfterAnEmptyEndAndNeverLandInANewList) {
  pages->Answer();
  Pull();
  // The call ends without a page. This must neither count as loaded nor block the next pull, which
  // asks a third time.
  pages->reply.Complete();
  Pull();
  ASSERT_EQ(pages->asked.size(), 3u);

  // The third request is still open when the list is cleared, and its answer must not appear in
  // the emptied list.
  pages->Clear();
  pages->Answer();
  EXPECT_THAT(pages->Loaded(), ElementsAre());
}

// ---------------------------------------------------------------- What follows another list

class NewIds : public CachedListControler<int> {
 public:
  Collection<int> source;
  int readings = 0;

 private:
  ReadOnlyCollection<int> _list() const override { return source; }
  // Empties the source as soon as the cache has been read. What the cache shows afterwards can
  // therefore only be its own copy.
  void OnReadCache() override {
    ++readings;
    source.Clear();
  }
};

TEST(CachedList, KeepsWhatWasNewUntilItIsShownAgain) {
  GameTest game;
  auto& ids = *Object::New("List")->Add<NewIds>();
  ids.source.Add(4);
  ids.source.Add(7);
  game.Frames(2);
  EXPECT_THAT(ids.cachedList().All(), ElementsAre(4, 7));
  game.Frames(2);
  EXPECT_THAT(ids.cachedList().All(), ElementsAre(4, 7));
  EXPECT_EQ(ids.readings, 1);

  // Switching off and on makes the list read its source again, which is empty by now.
  ids.SetEnabled(false);
  ids.SetEnabled(true);
  EXPECT_THAT(ids.cachedList().All(), ElementsAre());
}

TEST(CollectionView, FollowsLaterChangesAndBearsPlacesBeyondItsEnd) {
  GameTest game;
  Lifetime lifetime;
  Collection<int> source;
  // These are in the source before the view exists and never reach it, so from here on the view is
  // shorter than its source.
  for (const int early : {1, 2}) source.Add(early);
  const auto view =
      CreateCollectionViewHelper::CreateCollectionView<int>(lifetime, source, [](int item) { return Just(10 * item); });
  source.Add(3);
  // The source is now 4, 1, 2, 3 and the view 40, 30.
  source.Insert(0, 4);
  EXPECT_THAT(view.All(), ElementsAre(40, 30));
  // Place 3 and then place 2 lie beyond the two items of the view, so these two changes pass it
  // by. Moving 0 to 1 fits and swaps 40 and 30.
  source.RemoveAt(3);
  source.Move(0, 2);
  source.Move(0, 1);
  EXPECT_THAT(view.All(), ElementsAre(30, 40));
  source.Clear();
  EXPECT_TRUE(view.Empty());
}

TEST(CollectionView, GoesOnAfterAnItemThatCannotBeMade) {
  GameTest game;
  Lifetime lifetime;
  Collection<int> source;
  const auto view = CreateCollectionViewHelper::CreateCollectionView<int>(lifetime, source, [](int item) {
    return item == 2 ? Fail<int>(std::runtime_error("No such profile")) : Just(item);
  });
  // Announced before the item is added, since the failure is reported and not thrown at whoever
  // adds to the source.
  game.ExpectError("No such profile");
  for (const int item : {1, 2, 3}) source.Add(item);
  EXPECT_THAT(view.All(), ElementsAre(1, 3));
}

// ---------------------------------------------------------------- Every item with its row

using AdaptedViews = ListTest;

TEST_F(AdaptedViews, KeepTheirRowsInStepAndShrinkTheirPools) {
  Object& shown = *Show(R"(<object><AdaptedView layoutTransform="#Rows"/><ItemAdapter itemViewHolder="row"/>
      <AdaptedViewPoolsPreloader/><AdaptedViewPoolShrinker intervalInSeconds="1"/><column name="Rows"/></object>)");
  auto& view = shown.Require<AdaptedView>();
  auto& items = shown.Require<ItemAdapter>();
  const auto& pool = view.PoolManager().Pools().at(0);
  game.Frames(2);
  // The preloader spreads its work over frames: after two the pool is not yet full, after five it
  // holds its three rows.
  EXPECT_LT(pool.Count(), 3);
  game.Frames(3);
  EXPECT_EQ(pool.Count(), 3);

  auto all = Items(0, 43);
  items.Replace(all);
  // Of 43 rows three stay in use, in a new order, and the other 40 go to the pool.
  items.Replace({all[2], all[0], all[1]});
  game.Frames(1);
  EXPECT_THAT(Shown(), ElementsAre("Item 2", "Item 0", "Item 1"));
  for (int row = 0; row < 3; ++row) EXPECT_EQ(view.GetViewAt(row).AdapterPosition(), row);
  EXPECT_EQ(pool.Count(), 40);
  // The shrinker halves the pool from 40 to 20 in its first second. Two more seconds leave 10 and
  // not 5.
  game.Seconds(1);
  EXPECT_EQ(pool.Count(), 20);
  game.Seconds(2);
  EXPECT_EQ(pool.Count(), 10);
}

}  // namespace
