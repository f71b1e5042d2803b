/*
 * Watches the first touch in each update and closes a visible screen if the touch begins outside
 * the locked layers, which it finds by searching the items of the current UI tree.
 */
#include "engine/ui/Display.h"
#include "engine/ui/Seen.h"
#include "game/ui/navigation/ScreenStack.h"

namespace VezududUIPopup::Components::Views {
namespace {

// Closes a screen when a finger lands where nothing of the given layers is, on top or below.
class CloseScreenOnClickOuterLayersView : public Component {
  Ref<ScreenElement> _screenElement;
  std::vector<int> _lockLayerMask;
  FIELDS(CloseScreenOnClickOuterLayersView, Component, _screenElement, _lockLayerMask)

  void OnUpdate() override {
    const std::vector<Engine::Touch>& touches = Single<Engine::Display>().Input().Touches();
    const auto& isVisible = _screenElement->IsVisible();
    // Visibility may have no value yet, which counts as hidden.
    if (!isVisible.HasValue() || !isVisible.Value() || touches.empty()) return;
    // Began comes once for a finger, so holding or dragging it doesn't close again.
    if (touches.front().phase == Engine::TouchPhase::Began && !IsOnLockedLayer(touches.front().place)) {
      _screenElement->Close();
    }
  }
  bool IsOnLockedLayer(Vector2 place) const {
    // An item counts even when another lies over it, as long as it takes touches and isn't clipped
    // away at this place.
    return std::ranges::any_of(Engine::UITree::Current()->Items(), [&](const Engine::UITree::Item& item) {
      return item.touched && item.clip.Contains(place) && item.rect->Contains(place) &&
             std::ranges::count(_lockLayerMask, item.rect->Object()->layer) > 0;
    });
  }
};
COMPONENT(CloseScreenOnClickOuterLayersView)

}  // namespace
}  // namespace VezududUIPopup::Components::Views
