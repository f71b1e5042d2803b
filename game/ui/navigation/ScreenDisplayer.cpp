/*
 * Follows the visibility of a screen element and shows or hides its object. The subscriptions last
 * for the component's whole lifetime, so an object that they switched off can be switched on
 * again.
 */
#include "game/ui/navigation/ScreenDisplayer.h"

namespace Virazaz::Navigation {

COMPONENT(ScreenDisplayer)
COMPONENT(NamedTrigger)

void ScreenDisplayer::OnCreated() {
  // With a group, SetShown leaves the object itself active.
  if (_staysWhenCovered) _canvasGroup = Object()->GetOrAdd<Engine::Group>();
  _element->IsVisible() | Subscribe(Lifetime(), [this](bool visible) { visible ? Show() : Hide(); });
  if (!_staysWhenCovered) return;
  CombineLatest(_element->IsVisible(), _element->IsInStack()) |
      Subscribe(Lifetime(), [this](bool isVisible, bool isInStack) { Object()->SetActive(isVisible || isInStack); });
}

void ScreenDisplayer::SetShown(bool shown) {
  if (_canvasGroup) _canvasGroup->SetShown(shown);
  if (_canvas) _canvas->SetEnabled(shown);
  if (!_canvasGroup && !_canvas) Object()->SetActive(shown);
}

}  // namespace Virazaz::Navigation
