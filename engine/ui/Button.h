#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/ui/Selectable.h"

namespace Engine {

class Button : public Selectable {
 public:
  // A finger landed and left on it without dragging anything.
  Signal<>& Clicked() { return _clicked; }
  Signal<>& Pressed() { return _pressed; }  // it landed
  void Click();                             // as if it was tapped; nothing while it doesn't answer

  // As long as the lifetime lasts, a click does this first, or only this: Clicked()() runs the button's own actions.
  // When several want to be the only one, the newest is.
  void BeforeClicks(Engine::Lifetime& lifetime, Action action);
  void TakeOverClicks(Engine::Lifetime& lifetime, Action action);

  // Asked when a finger lands; false swallows the press, and no click comes of it.
  void SetPressHook(std::function<bool()> hook) { _pressHook = std::move(hook); }

  bool OnPress(PointerEvent& event) override;
  void OnTap(PointerEvent& event) override;

  FIELDS(Button, Selectable, (_clicked, "onClick"), (_pressed, "onPress"))
  OPERATIONS(Button, Click)

 private:
  struct Guests {
    Signal<> before;
    std::vector<std::shared_ptr<const Action>> instead;
  };
  Guests& MakeGuests();

  Signal<> _clicked;
  Signal<> _pressed;
  std::shared_ptr<Guests> _guests;  // most buttons never have any
  std::function<bool()> _pressHook;
  bool _swallowed = false;
};

}  // namespace Engine
