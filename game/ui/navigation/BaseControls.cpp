/*
 * Finds the control on the component's own object and passes its events to the virtual handlers.
 */
#include "game/ui/navigation/BaseControls.h"

void BaseButton::OnCreated() {
  _button = Object()->Get<Engine::Button>();
  AddListener([this] { OnClick(); });
}

void BaseToggle::OnCreated() {
  _toggle = Object()->Get<Engine::Toggle>();
  AddListener([this](bool value) { OnValueChanged(value); });
}
