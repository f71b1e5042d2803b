/*
 * Keeps the highlighted widgets in the order in which they were stored and publishes the front
 * one, so a later widget shows once those before it have been removed.
 */
#include "game/tutorials/funnels/FunnelHighlight.h"

#include <algorithm>

void FunnelHighlightedWidgetStorage::StoreWidget(Engine::Rect& widget) {
  _highlightedWidgets.emplace_back(&widget);
  Refresh();
}

void FunnelHighlightedWidgetStorage::RemoveWidget(const Engine::Rect& widget) {
  const auto stored = std::ranges::find(_highlightedWidgets, &widget, &Ref<Engine::Rect>::Get);
  if (stored != _highlightedWidgets.end()) _highlightedWidgets.erase(stored);
  Refresh();
}

void FunnelHighlightedWidgetStorage::Refresh() {
  _highlightedWidget.SetValue(_highlightedWidgets.empty() ? nullptr : _highlightedWidgets.front());
}
