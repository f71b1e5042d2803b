#include "engine/ui/Button.h"

namespace Engine {

COMPONENT(Button)

void Button::Click() {
  if (CanInteract()) _clicked();
}

bool Button::OnPress(PointerEvent& event) {
  _swallowed = _pressHook && !std::function(_pressHook)();
  if (_swallowed) return true;
  Selectable::OnPress(event);
  if (CanInteract()) _pressed();
  return true;
}

void Button::OnTap(PointerEvent&) {
  if (!_swallowed) Click();
}

}  // namespace Engine
