// Frames what the current step of a funnel points at, above the screen that it is on.
#include <algorithm>

#include "engine/ui/UICanvas.h"
#include "game/tutorials/funnels/FunnelHighlight.h"

namespace {

class ScreenHighlighter : public Component {
  static constexpr int FooterDepth = 16;

  Ref<Engine::UICanvas> _panel;
  Ref<Engine::Rect> _highlightAreaPlaceHolder;
  FIELDS(ScreenHighlighter, Component, _panel, _highlightAreaPlaceHolder)

  Ref<Engine::Rect> _widget;

  void OnCreated() override {
    Single<FunnelHighlightedWidgetStorage>().HighlightedWidget() | Debounce(Seconds(0.1f)) |
        Subscribe(Lifetime(), [this](const Ref<Engine::Rect>& widget) { Highlight(widget); });
  }

  void Highlight(const Ref<Engine::Rect>& widget) {
    _widget = widget;
    _panel->Object()->SetActive(widget && widget->Object()->ActiveInHierarchy());
    if (widget) _panel->SetOrder(std::max(widget->RootCanvas()->Order(), FooterDepth) + 1);
    Follow();
  }

  // It may scroll or slide, and its screen may close before the step ends.
  void OnLateUpdate() override { Follow(); }
  void Follow() {
    if (!_panel->Object()->Active()) return;
    if (!_widget) return _panel->Object()->SetActive(false);
    const Rectangle bounds = _widget->Bounds();
    const Engine::Rect& parent = *_highlightAreaPlaceHolder->Parent();
    const Vector2 from = parent.ToLocal(bounds.Min());
    const Vector2 to = parent.ToLocal(bounds.Max());
    _highlightAreaPlaceHolder->SetSize(to - from);
    _highlightAreaPlaceHolder->SetLocalPosition((from + to) / 2);
  }
};
COMPONENT(ScreenHighlighter)

}  // namespace
