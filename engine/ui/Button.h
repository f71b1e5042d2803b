#pragma once

#include <functional>

#include "engine/ui/Selectable.h"

namespace Engine {

class Button : public Selectable {
 public:
  // A finger landed and left on it without dragging anything.
  Signal<>& Clicked() { return _clicked; }
  Signal<>& Pressed() { return _pressed; }  // it landed
  void Click();                             // as if it was tapped; nothing while it doesn't answer

  // Asked when a finger lands; false swallows the press, and no click comes of it.
  void SetPressHook(std::function<bool()> hook) { _pressHook = std::move(hook); }

  bool OnPress(PointerEvent& event) override;
  void OnTap(PointerEvent& event) override;

  FIELDS(Button, Selectable, (_clicked, "onClick"), (_pressed, "onPress"))
  OPERATIONS(Button, Click)

 private:
  Signal<> _clicked;
  Signal<> _pressed;
  std::function<bool()> _pressHook;
  bool _swallowed = false;
};

}  // namespace Engine
