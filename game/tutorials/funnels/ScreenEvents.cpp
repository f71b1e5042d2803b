// What a step of a teaching funnel does to the elements of the screen that it names.
#include <algorithm>
#include <optional>

#include "engine/ui/ScrollView.h"
#include "game/tutorials/funnels/FunnelHighlight.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/ui/shared/PriceAlterable.h"
#include "game/ui/shared/SharedAssets.h"

namespace {

using APIJSON::GUIDED_TOUR::ScreenEvent;

namespace ScreenEvents {
constexpr const char* Highlight = "highlight";
constexpr const char* Free = "free";
constexpr const char* ScrollAuto = "scroll_auto";
}  // namespace ScreenEvents

// Ties one element of a screen to the steps by its key. A shown step that names the key enables
// its event, and one that doesn't disables the last event. The end of the funnel undoes what is
// left, and subclasses decide what each of these means.
class ScreenEventView : public Component {
 public:
  // The first event with this key counts. It is returned as a copy, so it outlives the step.
  std::optional<ScreenEvent> GetScreenEvent(const TeachingFunnelManager::Step& step) const {
    const auto event = std::ranges::find(step.screenEvents, _key->Value(), &ScreenEvent::screenElement);
    return event == step.screenEvents.end() ? std::nullopt : std::optional(*event);
  }

  FIELDS(ScreenEventView, Component, _key)

 protected:
  void OnCreated() override {
    TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
    manager.CurrentStepObservable() |
        Subscribe(Lifetime(), [this](const TeachingFunnelManager::Step& step) { OnStepChanged(step); });
    manager.FunnelEvents() | Subscribe(Lifetime(), [this](const FunnelEvent& event) {
      // Both Ending and Skipped pass here. The event is emptied before the call, so the clean-up
      // runs once for a funnel, and a later OnDestroyed finds nothing to undo.
      if (event.state == TeachingFunnelState::Starting || !_currentScreenEvent) return;
      OnFunnelEnded(*std::exchange(_currentScreenEvent, std::nullopt));
    });
  }

  // An override has to call this one. Without the remembered event, neither a later step nor the
  // end of the funnel would undo anything.
  virtual void EnableEvent(const ScreenEvent& event) { _currentScreenEvent = event; }
  virtual void DisableEvent(const ScreenEvent&) {}
  virtual void OnFunnelEnded(const ScreenEvent& event) { DisableEvent(event); }

  const std::optional<ScreenEvent>& CurrentScreenEvent() const { return _currentScreenEvent; }

 private:
  void OnStepChanged(const TeachingFunnelManager::Step& step) {
    // An element that is disabled or hidden passes over the step. The end of a funnel isn't
    // filtered this way, so what was enabled before is still undone.
    if (!Enabled() || !Object()->ActiveInHierarchy()) return;
    if (const auto event = GetScreenEvent(step)) {
      EnableEvent(*event);
    } else if (_currentScreenEvent) {
      // The event stays remembered, so two steps in a row without this key disable it twice.
      // Overrides of DisableEvent must bear the repetition.
      DisableEvent(*_currentScreenEvent);
    }
  }

  Ref<StringVariable> _key;
  std::optional<ScreenEvent> _currentScreenEvent;  // the last one that was enabled
};
COMPONENT(ScreenEventView)

class AlterPriceScreenEventView : public ScreenEventView {
  FIELDS(AlterPriceScreenEventView, ScreenEventView)

  TeachingFunnels::IPriceAlterable& PriceAlterable() const {
    return Object()->Require<TeachingFunnels::IPriceAlterable>();
  }

  // "free" sets the price to 0 and "1500" sets it to 1500. A status that isn't a number leaves the
  // price alone.
  void EnableEvent(const ScreenEvent& event) override {
    ScreenEventView::EnableEvent(event);
    if (event.status == ScreenEvents::Free) return PriceAlterable().SetPrice(0);
    if (const auto price = Engine::ParseInt64(event.status)) PriceAlterable().SetPrice(*price);
  }
  // The reset is here and not in DisableEvent, so the altered price lasts through later steps that
  // don't name this element.
  void OnFunnelEnded(const ScreenEvent&) override { PriceAlterable().ResetPrice(); }
};
COMPONENT(AlterPriceScreenEventView)

class FunnelHighlightedWidgetView : public ScreenEventView {
  FIELDS(FunnelHighlightedWidgetView, ScreenEventView)

  Engine::Rect& Widget() const { return Engine::Rect::Of(*this); }

  void EnableEvent(const ScreenEvent& event) override {
    // The same step may be shown again.
    if (CurrentScreenEvent()) DisableEvent(*CurrentScreenEvent());
    ScreenEventView::EnableEvent(event);
    if (event.status == ScreenEvents::Highlight) Single<FunnelHighlightedWidgetStorage>().StoreWidget(Widget());
  }
  // Harmless when repeated: the storage ignores a widget that it doesn't hold.
  void DisableEvent(const ScreenEvent& event) override {
    if (event.status == ScreenEvents::Highlight) Single<FunnelHighlightedWidgetStorage>().RemoveWidget(Widget());
  }
  // The storage keeps a reference to the widget, so an element destroyed in the middle of a step
  // has to take it out.
  void OnDestroyed() override {
    if (CurrentScreenEvent()) DisableEvent(*CurrentScreenEvent());
  }
};
COMPONENT(FunnelHighlightedWidgetView)

// Scrolls a list to where the step wants it: 0 is its beginning, 1 its end.
class FunnelScrollAutoEventView : public ScreenEventView {
  static constexpr float ScrollAutoDurationSec = 1;

  Ref<Engine::ScrollBar> _scrollBar;  // by itself that of the object
  FIELDS(FunnelScrollAutoEventView, ScreenEventView, _scrollBar)

  void OnCreated() override {
    // Found before the base class subscribes, so that a step can't arrive while there is no scroll
    // bar. One set in the fields is kept.
    if (!_scrollBar) _scrollBar = &Object()->RequireDownward<Engine::ScrollBar>(true);
    ScreenEventView::OnCreated();
  }
  void EnableEvent(const ScreenEvent& event) override {
    ScreenEventView::EnableEvent(event);
    if (event.status != ScreenEvents::ScrollAuto) return;
    // A scroll still running is stopped first, or both would write to the bar. The new one sets
    // out from the present position: from 0.2 to a target of 1 it covers 0.8 in one second.
    _scrolling.Kill();
    _scrolling = Engine::Animate(Lifetime(), _scrollBar->Value(), event.value, ScrollAutoDurationSec,
                                 [this](float value) { _scrollBar->SetValue(value); });
  }

  Engine::Tween _scrolling;
};
COMPONENT(FunnelScrollAutoEventView)

}  // namespace
