#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace Engine {

enum class ControlState : std::uint8_t { Normal, Pressed, Selected, Disabled };
ENUM_NAMES(ControlState, Normal, Pressed, Selected, Disabled)

// The base of whatever answers to touches. It catches them over its whole rectangle, and shows its state on `target`
// and all that is below it: by itself a pressed one shrinks and darkens a little, a disabled one fades and turns gray.
class Selectable : public Element, public TouchHandler {
 public:
  Selectable() : Element(Touched) {}

  bool Interactable() const { return _interactable; }  // its own switch
  void SetInteractable(bool interactable);
  bool CanInteract() const;  // with all groups above it, and while it is enabled

  ControlState State() const { return _state; }
  Signal<ControlState>& StateChanged() { return _stateChanged; }

  Graphic* Target() const;  // the first one on its object when none is set
  void SetTarget(Graphic* target);

  bool OnPress(PointerEvent& event) override;
  void OnRelease(PointerEvent& event) override;
  void OnFocus() override;
  void OnBlur() override;

  FIELDS(Selectable, Component, _interactable, _target, _pressedTint, _selectedTint, _disabledTint, _pressedSprite,
         _selectedSprite, _disabledSprite, _pressedScale, _disabledAlpha, _fadeSeconds)
  OPERATIONS(Selectable, SetInteractable)

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFieldsSet() override;

 private:
  void RefreshState(bool atOnce);
  struct Look {
    float scale = 1;
    float opacity = 1;
    Color tint = Color::White();
    float grayness = 0;
  };
  Look LookOf(ControlState state) const;
  void Show(const Look& look);

  bool _interactable = true;
  Ref<Graphic> _target;
  Color _pressedTint{0.85f, 0.85f, 0.85f, 1};
  Color _selectedTint = Color::White();
  Color _disabledTint = Color::White();
  Ref<Sprite> _pressedSprite;  // in place of the target's own
  Ref<Sprite> _selectedSprite;
  Ref<Sprite> _disabledSprite;
  float _pressedScale = 0.96f;
  float _disabledAlpha = 0.55f;
  float _fadeSeconds = 0.1f;

  bool _pressed = false;
  bool _selected = false;
  ControlState _state = ControlState::Normal;
  Look _look;
  Signal<ControlState> _stateChanged;
  Tween _fade;
};

}  // namespace Engine
