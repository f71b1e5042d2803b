/*
 * Switches controls between prepared looks by handing a style to the applier on the same object.
 * Styles and appliers are optional, so the state or touches still change where the look can't.
 */
#include "game/ui/controls/ButtonLooks.h"

COMPONENT(UIElementToggler)
COMPONENT(ButtonTabSelector)
COMPONENT(ButtonSelector)
COMPONENT(ButtonToggler)

namespace {

void Apply(const Component& component, const Ref<UISpriteStyleData>& style) {
  auto* applier = component.Object()->Get<UISpriteStyleApplier>();
  if (applier && style) applier->SetStyle(style);
}

Ref<UISpriteStyleData> StyleOf(const Component& component) {
  const auto* applier = component.Object()->Get<UISpriteStyleApplier>();
  return applier ? applier->GetStyle() : nullptr;
}

}  // namespace

void UIElementToggler::OnCreated() {
  // The starting look is taken as the active one, so it has to be read before Enable first puts on
  // the inactive style.
  if (!_activeStyle) _activeStyle = StyleOf(*this);
}

void UIElementToggler::Enable(bool enabled) {
  if (auto* control = Object()->Get<Engine::Selectable>()) control->SetInteractable(enabled);
  Apply(*this, enabled ? _activeStyle : _inactiveStyle);
}

// The first state is read from the look. Without the test for a style, a missing one would equal a
// missing applier's null and count as selected.
void ButtonTabSelector::OnCreated() { _isSelected = _selectedStyle && StyleOf(*this) == _selectedStyle; }

void ButtonTabSelector::ChangeButtonState(bool isSelected) {
  _isSelected = isSelected;
  Apply(*this, isSelected ? _selectedStyle : _normalStyle);
}

void ButtonSelector::ChangeButtonState(bool isSelected) {
  if (auto* image = Object()->Get<Engine::Image>()) {
    image->SetSprite(isSelected ? SelectedButtonState : NormalButtonState);
  }
  // The base keeps the state and applies the style, so it is needed even where there is no image.
  ButtonTabSelector::ChangeButtonState(isSelected);
}

void ButtonToggler::SetLocked(bool isLocked) {
  Apply(*this, isLocked ? _lockedStyle : _unlockedStyle);
  const float alpha = isLocked ? _alphaDisable : 1;
  if (_icon) _icon->SetAlpha(alpha);
  for (const Ref<Engine::Graphic>& widget : _widgets) widget->SetAlpha(alpha);
}
