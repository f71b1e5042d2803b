/*
 * Runs a click in a fixed order: the guests' earlier actions, then either the newest takeover or
 * the button's own signal. A press swallowed by the hook is remembered until the tap, which then
 * does nothing.
 */
#include "engine/ui/Button.h"

#include "engine/scene/Guard.h"

namespace Engine {

COMPONENT(Button)

void Button::Click() {
  if (!CanInteract()) return;
  if (!_guests) return _clicked();
  // An action may destroy the button, so nothing of it is touched before this is checked; the
  // local pointer keeps the guests alive meanwhile.
  const Ref self(this);
  const std::shared_ptr<Guests> guests = _guests;
  guests->before();
  if (!self) return;
  if (guests->instead.empty()) return _clicked();
  const std::shared_ptr<const Action> instead = guests->instead.back();
  Guard(Object(), [&] { (*instead)(); });
}

Button::Guests& Button::MakeGuests() {
  if (!_guests) _guests = std::make_shared<Guests>();
  return *_guests;
}

void Button::BeforeClicks(Engine::Lifetime& lifetime, Action action) {
  MakeGuests().before.Add(lifetime, std::move(action));
}

void Button::TakeOverClicks(Engine::Lifetime& lifetime, Action action) {
  const auto instead = std::make_shared<const Action>(std::move(action));
  MakeGuests().instead.push_back(instead);
  // Holds the guests rather than the button, so the lifetime may outlast it.
  lifetime.OnEnd([guests = _guests, instead] { std::erase(guests->instead, instead); });
}

bool Button::OnPress(PointerEvent& event) {
  // Calls a copy, so the hook may replace itself while it runs.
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
