/*
 * Tracks the lowest and highest page received, from which the next page at either end follows. The
 * first reply fixes the page size and count; later ones only move the current, last and outermost
 * pages until Clear.
 */
#include "game/world/PagingSystem.h"

#include <algorithm>

using APIJSON::GLOBAL::Pagination;

void PagingSystem::Init(const Pagination& page) {
  _isInit = true;
  _itemCountPerPage = page.numItemsPerPage;
  _totalPageCount = std::max(0, page.pageCount);
}

void PagingSystem::Add(const Pagination& page) {
  if (!_isInit) Init(page);
  SetCurrentAndLast(page.current, page.last);
}

void PagingSystem::SetCurrentAndLast(int current, int last) {
  _current = current;
  _last = last;
  _minLoadedPageIndex = std::min(_minLoadedPageIndex, current);
  _maxLoadedPageIndex = std::max(_maxLoadedPageIndex, current);
}

void CyclicPagingSystem::Init(const Pagination& page) {
  PagingSystem::Init(page);
  _offset = 1 - page.current;
}

void CyclicPagingSystem::Add(const Pagination& page) {
  // Must come first: positions need the offset and the page count.
  if (!_isInit) Init(page);
  SetCurrentAndLast(GetPositionIndex(page.current), GetPositionIndex(page.last));
}

int CyclicPagingSystem::GetPositionIndex(int page) const {
  const int position = page + _offset;
  const int pages = TotalPageCount();
  // With 5 pages and page 3 first, the offset is -2: page 5 becomes 3, page 1 becomes -1 + 5 = 4
  // and page 2 becomes 0 + 5 = 5.
  return position % (pages + 1) + (position < 1 ? pages : 0);
}

int CyclicPagingSystem::GetPageIndex(int position) const {
  if (TotalPageCount() == 0) return 1;
  // The way back: in that example position 4 gives (4 + 2 - 1) % 5 + 1 = 1.
  return (position - _offset - 1) % TotalPageCount() + 1;
}
