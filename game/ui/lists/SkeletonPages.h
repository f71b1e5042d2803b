#pragma once

#include <algorithm>
#include <functional>
#include <utility>
#include <vector>

#include "game/api/ConsumeCalls.h"
#include "game/ui/navigation/SkeletonLoading.h"
#include "game/ui/recycler/RecyclerView.h"

// Fills the rows of a list page by page while the player scrolls, with skeleton rows for the page that is on its way.
// A member of the adapter.
template <class Row>
class SkeletonPages {
 public:
  using Page = std::pair<std::vector<Row>, APIJSON::GLOBAL::Pagination>;
  using Fetch = std::function<Observable<Page>(int page)>;

  static constexpr int MinItems = 10;

  explicit SkeletonPages(Collection<Row>& rows) : _rows(rows) {}

  // From the first page, in the place of all rows and of a load that runs. `skeleton` is the same as no real row.
  void Start(RecyclerView& list, Row skeleton, Fetch fetch) {
    Stop();
    _list = &list;
    _skeleton = std::move(skeleton);
    _fetch = std::move(fetch);
    _page = 1;
    _paginationEnded = false;
    _rows.Clear();
    Load();
  }

  void Stop() {
    _paginationEnded = true;
    _loading.Clear();
    RemoveSkeletons();
  }

 private:
  void Load() {
    _isLoading = true;
    const auto skeletons = [this](int) { return std::vector<Row>(static_cast<std::size_t>(_maxItems), _skeleton); };
    const Observable<std::vector<Row>> rows = NextRows() | RetryWithDefaultPopup() | WaitForCanvasActivation();
    Virazaz::SkeletonLoading::AppendWithSkeleton(_rows, false, skeletons, rows) |
        Subscribe(
            _loading, [] {},
            [this](const std::exception_ptr& error) {
              RemoveSkeletons();
              Api::WebRequest::HandleDefaultError(error);
            },
            [this] {
              RemoveSkeletons();
              Timer(Frames(2)) | Subscribe(_loading, [this] { WatchEndOfList(); });
            });
  }

  // A page without a row gives nothing to scroll through, so the next one follows by itself.
  Observable<std::vector<Row>> NextRows() {
    return Defer([this] {
      const int asked = _page;
      _paginationEnded = true;  // unless an answer says otherwise
      return _fetch(asked) | Engine::DoOnError([this] { _paginationEnded = false; }) |
             FlatMap([this, asked](const Page& page) {
               _paginationEnded = asked >= page.second.pageCount;
               if (!_paginationEnded) _page = asked + 1;
               _maxItems = std::max(MinItems, page.second.numItemsPerPage);
               if (page.first.empty() && !_paginationEnded) return NextRows() | Engine::DelaySubscription(Frames(1));
               return Just(page.first);
             });
    });
  }

  // It looks at once: rows that don't fill the screen can't be scrolled to their end.
  void WatchEndOfList() {
    _list->Pagination().ScrollReachingEnd.SetCallback([this] {
      if (!_isLoading && !_paginationEnded && !_rows.Empty()) Load();
    });
  }

  void RemoveSkeletons() {
    if (!std::exchange(_isLoading, false)) return;
    while (!_rows.Empty() && Same(_rows.All().back(), _skeleton)) _rows.RemoveAt(_rows.Count() - 1);
  }

  Collection<Row>& _rows;
  Ref<RecyclerView> _list;
  Row _skeleton{};
  Fetch _fetch;
  int _maxItems = 20;
  int _page = 1;  // the next one
  bool _paginationEnded = false;
  bool _isLoading = false;
  Lifetime _loading;
};
