/*
 * Makes the graphics below an object transparent on creation, and fades them back when ShowWidgets
 * is called.
 */
#include "game/foundation/utils/ListElement.h"

#include <algorithm>

#include "engine/ui/Motion.h"

using Engine::Graphic;

COMPONENT(LoadWithoutClippingHelper)

void LoadWithoutClippingHelper::OnCreated() {
  for (Graphic* widget : Object()->GetAllDownward<Graphic>(true)) {
    if (std::ranges::find(_widgetsToIgnore, Ref(widget)) != _widgetsToIgnore.end()) continue;
    // The opacity has to be read before it is set to 0, since FadeIn returns to it.
    _hidden.emplace_back(widget, widget->Alpha());
    widget->SetAlpha(0);
  }
}

void LoadWithoutClippingHelper::ShowWidgets() {
  if (Object()->ActiveInHierarchy()) Start(FadeIn());
}

Routine LoadWithoutClippingHelper::FadeIn() {
  constexpr double Duration = 0.3;
  co_await Frames(2);
  for (const auto& [widget, alpha] : _hidden) {
    // A widget may have been destroyed during the wait.
    if (widget) Engine::FadeTo(*widget, alpha, Duration);
  }
}
