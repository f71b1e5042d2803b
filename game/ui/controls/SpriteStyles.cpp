/*
 * Paints controls with the colours of a style asset and switches objects by state. A style is
 * applied on the first enabling or as soon as it is set, and a flag keeps later enablings from
 * painting again. The state switcher goes through its entries and shows those that match the state
 * asked for.
 */
#include "game/ui/controls/SpriteStyles.h"

#include "engine/ui/Group.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/utils/EnumDescription.h"

ASSET(UISpriteStyleData)
COMPONENT(UISpriteStyleApplier)
COMPONENT(UIStateSwitcher)

// ---------------------------------------------------------------- Styles

void UISpriteStyleApplier::OnEnabled() {
  if (!_styleApplied) ApplyCurrentStyle();
}

void UISpriteStyleApplier::SetStyle(Ref<UISpriteStyleData> style) {
  _style = std::move(style);
  ApplyCurrentStyle();
}

void UISpriteStyleApplier::ApplyCurrentStyleOn(Engine::Graphic& uiSprite) {
  // The graphic is kept, so later styles paint this one too.
  _uiSprite = &uiSprite;
  ApplyCurrentStyle();
}

void UISpriteStyleApplier::ApplyCurrentStyle() {
  if (!_uiSprite) _uiSprite = Object()->Get<Engine::Graphic>();
  if (!_uiSprite) {
    // Leaves _styleApplied false, as does a missing style below, so the next enabling tries again.
    return Logs::Error.Error().Write("No styleApplier. Cannot apply style on : " + Object()->Path());
  }
  if (!_style) {
    return Logs::Warning.Warning().Write("Cannot apply style: the style data are null. Please linked style data on : " +
                                         Object()->Path());
  }
  // Either one tint or the gradient is used, never both.
  if (_useStyleTintColor) {
    _uiSprite->SetColor(_style->tintColor);
  } else {
    _uiSprite->SetGradient(_style->gradTop, _style->gradBottom);
  }
  if (_uiSpriteBorder) _uiSpriteBorder->SetColor(_style->borderColor);
  for (const Ref<Engine::Graphic>& widget : _widgets) {
    if (widget) widget->SetColor(_style->widgetsColor);
  }
  _styleApplied = true;
}

// ---------------------------------------------------------------- States

void UIStateSwitcher::SetState(State state) {
  for (const UIObjectWithState& entry : _stateObjects) {
    if (!entry.sceneObject) {
      Logs::Error.Error().Write(Format("Cannot find object reference for the state {0} on the object {1}",
                                       CVTools::GetEnumDescription(state), Object()->Name()));
      continue;
    }
    ShowObject(entry, entry.state == state);
    // Only an entry with an object changes the current state. For a state without one, the other
    // objects are hidden but CurrentState() keeps its old answer.
    if (entry.state == state) _currentState = state;
  }
}

void UIStateSwitcher::ShowObject(const UIObjectWithState& objectWithState, bool show) const {
  Engine::Object& object = *objectWithState.sceneObject;
  // With _useWidgetAlpha the object gets a group if it has none, and its active flag isn't
  // touched.
  _useWidgetAlpha ? object.GetOrAdd<Engine::Group>()->SetShown(show) : object.SetActive(show);
}
