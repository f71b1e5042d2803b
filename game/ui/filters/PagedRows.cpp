#include "game/ui/filters/PagedRows.h"

#include <algorithm>

void PagedRows::Show(ListData& list, int count, int pageSize, InitRow initRow) {
  Stop();
  _list = &list;
  _count = count;
  _pageSize = pageSize;
  _initRow = std::move(initRow);

  Helper::GridWithScrollView& grid = list.Grid;
  grid.Clear();
  while (RowCount() < std::min(count, pageSize)) AddRow();
  grid.ScrollView().Stop();
  grid.ResetPosition();
  grid.ScrollView().Changed().Add(_listeners, [this] { ScrollChanged(); });
  // On a large screen a page may be too short to be scrolled.
  grid.GetSpring().EndReached().Add(_listeners, [this] { StartNextPage(); });
}

void PagedRows::Stop() {
  _page.Stop();
  _listeners.Clear();
}

void PagedRows::AddRow() {
  const int index = RowCount();
  Object& row = *_list->Grid.AddSceneObject(*_list->ItemPrefab);
  row.SetName(WriteNumber(index));
  _initRow(row, index);
}

void PagedRows::ScrollChanged() {
  constexpr float NextPageAt = 0.8f;  // of the way that can be scrolled
  const Engine::ScrollView& view = _list->Grid.ScrollView();
  const float scrolled = view.Scrolls(Engine::Axis::Horizontal) ? view.Place().x : 1 - view.Place().y;
  if (scrolled >= NextPageAt) StartNextPage();
}

void PagedRows::StartNextPage() {
  if (!_page && RowCount() < _count) _page = _owner.Start(LoadNextPage());
}

// A row a frame, so that scrolling never stalls.
Routine PagedRows::LoadNextPage() {
  const int end = std::min(_count, (RowCount() / _pageSize + 1) * _pageSize);
  while (RowCount() < end) {
    AddRow();
    co_await Frames(1);
  }
  // The player may be waiting at the end already.
  _page = {};
  ScrollChanged();
}
