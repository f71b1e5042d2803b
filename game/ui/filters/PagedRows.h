#pragma once

#include <functional>

#include "game/ui/controls/Lists.h"

// Fills a list a page at a time, as the player comes near its end. Each row bears its index as its name.
class PagedRows {
 public:
  using InitRow = std::function<void(Object& row, int index)>;

  explicit PagedRows(Component& owner) : _owner(owner) {}

  // In the place of what was there, from the start. The list is one of the owner's fields.
  void Show(ListData& list, int count, int pageSize, InitRow initRow);
  void Stop();  // no further row comes

 private:
  int RowCount() const { return _list->Grid.SceneObject().ChildCount(); }
  void AddRow();
  void ScrollChanged();
  void StartNextPage();
  Routine LoadNextPage();

  Component& _owner;
  ListData* _list = nullptr;
  int _count = 0;
  int _pageSize = 0;
  InitRow _initRow;
  RoutineHandle _page;  // that is being built
  Lifetime _listeners;
};
