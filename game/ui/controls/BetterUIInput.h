#pragma once

#include <string>

#include "engine/ui/InputField.h"
#include "game/foundation/Engine.h"

// Beside the text field of an older screen. What is typed is always shown as typed, never read as colour codes.
class BetterUIInput : public Component, public Engine::TouchHandler {
 public:
  Signal<> OnSelectDelegates;
  Signal<> OnDeSelectDelegates;

  std::string GetTrimedValue() const { return Trim(Object()->Require<Engine::InputField>().Text()); }

  void OnFocus() override { OnSelectDelegates(); }
  void OnBlur() override { OnDeSelectDelegates(); }

  FIELDS(BetterUIInput, Component, (OnSelectDelegates, "onSelect"), (OnDeSelectDelegates, "onDeSelect"),
         _placeholderKey, _placeholderColor)

 protected:
  void OnCreated() override;

 private:
  std::string _placeholderKey;
  Color _placeholderColor{1, 1, 1, 0.7f};
};
