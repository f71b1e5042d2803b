#pragma once

#include <vector>

#include "game/foundation/Engine.h"

// For the rows that stand in a layout: `show(row, index)` fills the first `count`, the rest are hidden.
template <class Row, class Show>
void FillFixedRows(const std::vector<Ref<Row>>& rows, std::size_t count, const Show& show) {
  for (std::size_t i = 0; i < rows.size(); ++i) {
    rows[i]->Object()->SetActive(i < count);
    if (i < count) show(*rows[i], i);
  }
}

// Each by its Init, with its item and what all of them get.
template <class Row, class Item, class... Shared>
void InitFixedRows(const std::vector<Ref<Row>>& rows, const std::vector<Item>& items, const Shared&... shared) {
  FillFixedRows(rows, items.size(), [&](Row& row, std::size_t i) { row.Init(items[i], shared...); });
}
