#pragma once

#include <vector>

#include "engine/ui/Button.h"
#include "game/ui/controls/Sliders.h"
#include "game/ui/navigation/Navigator.h"
#include "game/ui/views/ElementWithParticlesView.h"

// What a funnel can press or wait for, beside the control that it stands for:
//   <button ...><FunnelButton key="tutorials/funnels/keys/hire"/></button>
// An ElementWithParticlesView on the same object sparkles while a step waits for it.

class FunnelButton : public FunnelAction, public IFunnelNextStepInteractible {
 public:
  Routine Execute() override;
  void AddNextStepAction(Action nextStepAction) override;
  void ClearNextStepAction() override;
  bool CanGoToNextStep() const override { return true; }
  std::vector<Ref<Engine::Object>> InteractibleObjects() const override { return {Button().Object()}; }

  FIELDS(FunnelButton, FunnelAction, _button)

 protected:
  // Looked up when a funnel asks: long lists are full of these.
  Engine::Button& Button() const { return _button ? *_button : Object()->Require<Engine::Button>(); }
  void TakeOver(Action click);  // until ClearNextStepAction

 private:
  static Routine ExecuteAndReset(Ref<FunnelButton> self, Action nextStepAction);

  Ref<Engine::Button> _button;  // by itself the one of its object
  Engine::Lifetime _armed;
  int _timesArmed = 0;
};

// The character who speaks: he can be tapped only while a step waits for it.
class FunnelCharacterButton : public FunnelButton {
 public:
  Routine Execute() override;
  void AddNextStepAction(Action nextStepAction) override;
  void ClearNextStepAction() override;

  FIELDS(FunnelCharacterButton, FunnelButton)

 protected:
  void OnCreated() override;
};

// The slider of its object: it ends the step at its right end.
class FunnelSlider : public FunnelAction, public IFunnelNextStepInteractible {
 public:
  Routine Execute() override;
  void AddNextStepAction(Action afterClick) override;
  void ClearNextStepAction() override;
  bool CanGoToNextStep() const override;
  std::vector<Ref<Engine::Object>> InteractibleObjects() const override;

  FIELDS(FunnelSlider, FunnelAction, _minusButton, _plusButton, _particlesView)

 protected:
  void OnCreated() override;

 private:
  static constexpr float EPSILON = 1e-5f;
  static Routine ExecuteAndMoveOn(Ref<FunnelSlider> self, Action afterClick);

  Ref<Engine::Object> _minusButton;
  Ref<Engine::Object> _plusButton;
  Ref<ElementWithParticlesView> _particlesView;  // by itself that of its object
  Ref<BetterUISlider> _slider;
  Engine::Lifetime _armed;
};
