// Buttons and toggles that open, replace and close screens without code of their own.
#include "engine/ui/Group.h"
#include "engine/ui/Toggle.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"

namespace Virazaz::Navigation {
namespace {

// ---------------------------------------------------------------- Buttons

class CloseScreenElementButton : public BaseButton {
  // The click uses it without a check, so it has to be set.
  Ref<ScreenElement> _screenElement;
  FIELDS(CloseScreenElementButton, BaseButton, _screenElement)
  void OnClick() override { _screenElement->Close(); }
};
COMPONENT(CloseScreenElementButton)

class OpenScreenElementButton : public BaseButton {
  Ref<ScreenElement> _screenElement;
  ScreenLayer _layer = ScreenLayer::FullScreen;
  // By default the element joins the current flow; the layer and this choice are passed on at each
  // click.
  bool _inNewFlow = false;
  FIELDS(OpenScreenElementButton, BaseButton, _screenElement, _layer, _inNewFlow)
  void OnClick() override { _screenElement->OpenInternal(_layer, {}, {.isNewFlow = _inNewFlow}); }
};
COMPONENT(OpenScreenElementButton)

class ReplaceScreenElementButton : public BaseButton {
  // Takes the place of another element through Replace, where the button above opens one with
  // OpenInternal.
  Ref<ScreenElement> _screenElement;
  ScreenLayer _layer = ScreenLayer::FullScreen;
  FIELDS(ReplaceScreenElementButton, BaseButton, _screenElement, _layer)
  void OnClick() override { _screenElement->Replace(_layer); }
};
COMPONENT(ReplaceScreenElementButton)

class CloseScreenElementOnDestroy : public Component {
  // Closed whenever this object is destroyed, whatever the cause, so the element doesn't stay open
  // without it.
  Ref<ScreenElement> _screen;
  FIELDS(CloseScreenElementOnDestroy, Component, _screen)
  void OnDestroyed() override { _screen->Close(); }
};
COMPONENT(CloseScreenElementOnDestroy)

// ---------------------------------------------------------------- Toggles

class ScreenElementSwitcherToggle : public BaseToggle {
  // For the toggle when it is off; the other one is for on. Each replaces on the left panel, a
  // layer that is fixed here, so both must be set.
  Ref<ScreenElement> _screenFalse;
  Ref<ScreenElement> _screenTrue;
  FIELDS(ScreenElementSwitcherToggle, BaseToggle, _screenFalse, _screenTrue)
  void OnValueChanged(bool value) override { (value ? _screenTrue : _screenFalse)->Replace(ScreenLayer::LeftPanel); }
};
COMPONENT(ScreenElementSwitcherToggle)

// The toggle follows the element.
class SetToggleFromScreenElement : public Component {
 public:
  ScreenElement& Element() const { return *_screenElement; }
  FIELDS(SetToggleFromScreenElement, Component, _screenElement)

 private:
  void OnCreated() override {
    // Waits until a frame has passed without another change. An element that leaves the stack and
    // comes back at once, as may happen while screens are replaced, then doesn't make the toggle
    // flicker: only the last value reaches it.
    Element().IsInStack().Changes() | Debounce(Frames(1)) |
        Subscribe(Lifetime(), [this](bool isInStack) { Object()->Require<Engine::Toggle>().SetOn(isInStack); });
  }

  Ref<ScreenElement> _screenElement;
};
COMPONENT(SetToggleFromScreenElement)

// The element follows the toggle, and the other way round by the component above.
class ScreenElementToggle : public BaseToggle {
  // The layer and the animation matter only for opening; Close takes neither.
  ScreenLayer _layer = ScreenLayer::None;
  bool _animated = true;
  FIELDS(ScreenElementToggle, BaseToggle, _layer, _animated)

  void OnValueChanged(bool value) override {
    // The element is taken from the component beside this one, which must be there. With one
    // shared reference the two directions can't follow different elements.
    ScreenElement& element = Object()->Require<SetToggleFromScreenElement>().Element();
    value ? element.ReplaceInFlow(_layer, {}, _animated) : element.Close();
  }
};
COMPONENT(ScreenElementToggle)

// Opens one part of a composite screen and closes the whole.
class CompositeScreenElementToggle : public BaseToggle {
  // The part that opens when the toggle is switched on. What is closed when it is switched off is
  // the element of SetToggleFromScreenElement on the same object, and this may be another one.
  Ref<ScreenElement> _defaultScreenElement;
  ScreenLayer _layer = ScreenLayer::None;
  bool _animated = true;
  FIELDS(CompositeScreenElementToggle, BaseToggle, _defaultScreenElement, _layer, _animated)

  void OnValueChanged(bool value) override {
    // The return only ends the method early, so that switching on never reaches the Close below.
    if (value) return _defaultScreenElement->ReplaceInFlow(_layer, {}, _animated);
    Object()->Require<SetToggleFromScreenElement>().Element().Close();
  }
};
COMPONENT(CompositeScreenElementToggle)

class SetScreenElementFromToggle : public Component {
  Ref<ScreenElement> _screenElement;
  ScreenLayer _layer = ScreenLayer::FullScreen;
  // If set, the element is matched to the toggle at creation: one that begins switched off closes
  // its element right away. Otherwise nothing happens until the first change.
  bool _initAtStart = true;
  FIELDS(SetScreenElementFromToggle, Component, _screenElement, _layer, _initAtStart)

  void OnCreated() override {
    auto& toggle = Object()->Require<Engine::Toggle>();
    // Tied to the component's lifetime, so the toggle doesn't call a component that is gone.
    toggle.Changed().Add(Lifetime(), [this](bool value) { Apply(value); });
    if (_initAtStart) Apply(toggle.IsOn());
  }
  void Apply(bool value) { value ? _screenElement->Open(_layer) : _screenElement->Close(); }
};
COMPONENT(SetScreenElementFromToggle)

// The selected tab of a group in which one is always selected can't be tapped again.
class ToggleFromGroupAutoClickBlocker : public Component {
  FIELDS(ToggleFromGroupAutoClickBlocker, Component)

  void OnCreated() override {
    auto& toggle = Object()->Require<Engine::Toggle>();
    // Without a group, or in one that can be empty, a tap on the selected toggle has a use: it
    // switches it off. Touches are then left alone.
    if (!toggle.Group() || toggle.Group()->CanBeEmpty()) return;
    auto* touches = Object()->GetOrAdd<Engine::TouchGate>();
    // Set once by hand, because the handler below hears only of later changes. With tab A on and
    // tab B off, A is blocked and B is open to touches; after a tap on B it is the other way
    // round.
    touches->SetEnabled(!toggle.IsOn());
    toggle.Changed().Add(Lifetime(), [touches](bool isOn) { touches->SetEnabled(!isOn); });
  }
};
COMPONENT(ToggleFromGroupAutoClickBlocker)

}  // namespace
}  // namespace Virazaz::Navigation
