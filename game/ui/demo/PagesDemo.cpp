/*
 * Serves the sample's airports in pages of ranks, each after a short delay. OnStart connects the
 * data list to the adapter on the same object and then asks for the first page, and whatever the
 * list gains is inserted into the adapter at the same index. The pages are cut from DemoWorld on
 * each call, so nothing is cached here.
 */
#include "game/ui/demo/DemoWorld.h"
#include "game/ui/lists/PaginatedData.h"
#include "game/ui/recycler/TypedAdapters.h"

namespace {

struct DemoRank {
  int id = 0;
  std::string Text;
  FIELDS(DemoRank, void, id, Text)
};
struct DemoPage : APIJSON::GLOBAL::BaseMessage {
  std::vector<DemoRank> ranks;
};

class DemoRanks : public ReactiveCollectionVariable<DemoRank> {};
ASSET(DemoRanks)

// The sample's airports, as a slow server would hand them out. It opens in the middle.
class DemoPages : public PaginatedDataList<DemoRank, DemoPage> {
  // PageCount divides by this and drops the remainder, so only full pages exist: 20 airports make
  // 2 pages, and the last 4 aren't shown.
  static constexpr int RowsOfAPage = 8;
  using Base = PaginatedDataList<DemoRank, DemoPage>;
  FIELDS(DemoPages, Base)

  int PageCount() const { return static_cast<int>(DemoWorldOf(*this).airports.size()) / RowsOfAPage; }

  void OnStart() override {
    Base::OnStart();
    auto& adapter = Object()->Require<RidiridoRV::SingleViewTypeAdapter<DemoRank>>();
    // Subscribed before the first request, so that no added row is missed.
    _dataList->Collection().ObserveAdd() | Subscribe(Lifetime(), [&adapter](const auto& added) {
      adapter.Insert(static_cast<int>(added.index), added.value);
    });
    RequestInitialData();
  }
  std::vector<DemoRank> SelectDataListFromBaseMessage(const DemoPage& page) const override { return page.ranks; }
  // Pages count from 1 and the middle is rounded down: 5 pages open at 3, 4 pages at 2. At least
  // one full page is needed, since page 0 would start at rank -8 and at() would throw.
  Observable<DemoPage> GetInitialCall() override { return GetCallForPage((PageCount() + 1) / 2, PagePosition::End); }
  Observable<DemoPage> GetCallForPage(int pageIndex, PagePosition) override {
    DemoPage page;
    page.paging = {.last = PageCount(), .current = pageIndex, .numItemsPerPage = RowsOfAPage, .pageCount = PageCount()};
    // Page 2 covers ranks 8 to 15, which are labelled 9 to 16.
    for (int rank = (pageIndex - 1) * RowsOfAPage; rank < pageIndex * RowsOfAPage; ++rank) {
      const auto& airport = DemoWorldOf(*this).airports.at(static_cast<std::size_t>(rank));
      page.ranks.push_back({rank, Format("{0}.  {1}", rank + 1, airport->n)});
    }
    // The page is captured by value, because this call has returned long before the timer fires.
    return Timer(Seconds(0.2)) | Map([page] { return page; });
  }
};
COMPONENT(DemoPages)

class DemoRanksAdapter : public RidiridoRV::SingleViewTypeAdapter<DemoRank> {};
COMPONENT(DemoRanksAdapter)

}  // namespace
