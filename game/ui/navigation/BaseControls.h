#pragma once

#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "game/foundation/Engine.h"

// Bases of the game's buttons and toggles: components beside the control, which they listen to as long as they live.
//
//   class HubPurchaseBuyButton : public BaseButton {
//     FIELDS(HubPurchaseBuyButton, BaseButton, _confirmationPopupModel)
//     void OnClick() override;
//   };
class BaseButton : public Component {
 public:
  // Throws MissingReference when its object has none.
  Engine::Button& Button() const { return *_button; }
  void AddListener(Action listener) { Button().Clicked().Add(Lifetime(), std::move(listener)); }

  FIELDS(BaseButton, Component)

 protected:
  void OnCreated() override;  // overriding ones call this first
  virtual void OnClick() = 0;

 private:
  Ref<Engine::Button> _button;
};

class BaseToggle : public Component {
 public:
  Engine::Toggle& Toggle() const { return *_toggle; }
  void AddListener(ActionOf<bool> listener) { Toggle().Changed().Add(Lifetime(), std::move(listener)); }

  void SetOn(bool isOn, bool notify) { Toggle().SetOn(isOn, notify); }
  void Trigger() { Toggle().Switch(); }

  FIELDS(BaseToggle, Component)
  OPERATIONS(BaseToggle, Trigger)

 protected:
  void OnCreated() override;
  virtual void OnValueChanged(bool value) = 0;

 private:
  Ref<Engine::Toggle> _toggle;
};
