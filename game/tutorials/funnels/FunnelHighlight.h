#pragma once

#include <vector>

#include "engine/ui/Rect.h"
#include "game/foundation/Engine.h"

// What the step of a teaching funnel points at: Single<FunnelHighlightedWidgetStorage>(). Of several it is the first.
class FunnelHighlightedWidgetStorage {
 public:
  const ReadOnlyProperty<Ref<Engine::Rect>>& HighlightedWidget() const { return _highlightedWidget; }

  void StoreWidget(Engine::Rect& widget);
  void RemoveWidget(const Engine::Rect& widget);

 private:
  void Refresh();

  Property<Ref<Engine::Rect>> _highlightedWidget;
  std::vector<Ref<Engine::Rect>> _highlightedWidgets;
};
