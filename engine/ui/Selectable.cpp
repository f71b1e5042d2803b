/*
 * Turns presses, focus and the control's own switch into one state, and fades the look to it. The
 * handlers set flags and call RefreshState, which chooses the state, swaps the sprite and drives
 * Show from the present look to that of LookOf. Show writes tint and grayness to the target, and
 * scale and opacity to the rectangle.
 */
#include "engine/ui/Selectable.h"

#include "engine/ui/UITree.h"

namespace Engine {

void Selectable::SetInteractable(bool interactable) {
  _interactable = interactable;
  RefreshState(!ActiveAndEnabled());
}

bool Selectable::CanInteract() const { return _interactable && ActiveAndEnabled() && UITree::LetsAnswer(Rect()); }

Graphic* Selectable::Target() const { return _target ? _target.Get() : Object()->Get<Graphic>(); }

void Selectable::SetTarget(Graphic* target) { _target = target; }

bool Selectable::OnPress(PointerEvent&) {
  _pressed = CanInteract();
  RefreshState(false);
  return true;  // one that doesn't answer still covers what is behind it
}

void Selectable::OnRelease(PointerEvent&) {
  _pressed = false;
  RefreshState(false);
}

void Selectable::OnFocus() {
  _selected = true;
  RefreshState(false);
}

void Selectable::OnBlur() {
  _selected = false;
  RefreshState(false);
}

void Selectable::OnEnabled() {
  Element::OnEnabled();
  RefreshState(true);
}

void Selectable::OnDisabled() {
  // Cleared here, or it would come back pressed or selected when it is enabled again.
  _pressed = _selected = false;
  _fade.Kill();
  RefreshState(true);
  Element::OnDisabled();
}

void Selectable::OnFieldsSet() { RefreshState(true); }

Selectable::Look Selectable::LookOf(ControlState state) const {
  switch (state) {
    case ControlState::Normal: return {};
    case ControlState::Pressed: return {_pressedScale, 1, _pressedTint};
    case ControlState::Selected: return {1, 1, _selectedTint};
    case ControlState::Disabled: return {1, _disabledAlpha, _disabledTint, 1};
  }
  return {};
}

void Selectable::RefreshState(bool atOnce) {
  // Disabled wins over pressed, and pressed over selected. Only its own switch counts here: a
  // group that lets nothing answer stops the touches but doesn't change the look.
  const ControlState state = !_interactable ? ControlState::Disabled
                             : _pressed     ? ControlState::Pressed
                             : _selected    ? ControlState::Selected
                                            : ControlState::Normal;
  const bool isNew = state != _state;
  // With atOnce it goes on even in the same state, so that changed fields are shown.
  if (!isNew && !atOnce) return;
  _state = state;
  if (auto* image = dynamic_cast<Image*>(Target())) {
    image->SetStateSprite(state == ControlState::Pressed    ? _pressedSprite.Get()
                          : state == ControlState::Selected ? _selectedSprite.Get()
                          : state == ControlState::Disabled ? _disabledSprite.Get()
                                                            : nullptr);
  }
  _fade.Kill();
  // A fade cut short goes on from what is seen: released at a scale of 0.98, it grows from there
  // to 1 without a jump.
  const Look from = _look;
  const Look to = LookOf(state);
  if (atOnce || _fadeSeconds <= 0) {
    Show(to);
  } else {
    _fade = Tween::Make(Lifetime(), _fadeSeconds, [this, from, to](float t) {
              Show({LerpUnclamped(from.scale, to.scale, t), LerpUnclamped(from.opacity, to.opacity, t),
                    LerpUnclamped(from.tint, to.tint, t), LerpUnclamped(from.grayness, to.grayness, t)});
            }).InRealTime();
  }
  if (isNew) _stateChanged(state);
}

void Selectable::Show(const Look& look) {
  _look = look;
  if (Graphic* target = Target()) target->SetStateTint(look.tint, look.grayness);
  Engine::Rect& rect = Rect();
  // A new tint alone doesn't mark the rectangle as moved.
  if (rect._stateScale == look.scale && rect._stateOpacity == look.opacity) return;
  rect._stateScale = look.scale;
  rect._stateOpacity = look.opacity;
  rect.SetMoved();
}

}  // namespace Engine
