#pragma once

#include <cstdint>

#include "engine/ui/Slider.h"
#include "game/foundation/Engine.h"

// A slider between two limits, which callers move by a position from 0 to 1.
class BetterUISlider : public Engine::Slider {
 public:
  void Set(float position, bool notify = true) { SetNormalizedValue(position, notify); }
  float PercentageValue() const { return NormalizedValue(); }
  float ClampedValue() const { return Value(); }

  void EnableSlider(bool enable);
  void DisableAndResetSlider();  // its buttons go with it
  bool IsReset() const { return _isReset; }
  void PreventDragEvents() { _isMovedByFingers = false; }  // by code and its buttons only

  bool OnPress(Engine::PointerEvent& event) override;
  bool OnDragStart(Engine::PointerEvent& event) override;

  FIELDS(BetterUISlider, Engine::Slider)

 private:
  bool _isReset = false;
  bool _isMovedByFingers = true;
};

// Plus or minus beside a slider: one step at once, and ever larger ones while it is held.
class UISliderButton : public Component {
 public:
  static constexpr float FirstStepDuration = 0.5f;  // seconds until the steps go on
  static constexpr float MinStepDefault = 0.01f;    // of the slider's range, like all steps
  static constexpr float MaxStep = 1;
  static constexpr float StepMultiplierPerSec = 0.02f;
  static constexpr float IncrementationsPerSec = 10;

  Signal<> OnSliderIncremented;

  float Step() const { return _isPlusButton ? _stepAbs : -_stepAbs; }
  bool IsPressed() const { return _pressed; }
  void UpdateButtonState();
  void Enable(bool enabled);
  void IncrementSlider();

  void SetMinStep(float minStep) { _minStep = _stepAbs = minStep; }
  void SetMinStepNotPercentage(std::int64_t minStep, std::int64_t maxValue);
  void UseSliderMinStep();  // from one of the slider's places to the next

  FIELDS(UISliderButton, Component, (_isPlusButton, "isPlus"), _slider, _otherButton, _updateButtonStateManually,
         _minStep)

 protected:
  void OnCreated() override;
  void OnStart() override;

 private:
  void OnUpdate() override;
  void OnPress();
  void OnRelease() { _pressed = false; }

  bool _isPlusButton = false;
  Ref<BetterUISlider> _slider;
  Ref<UISliderButton> _otherButton;  // they aren't held together
  bool _updateButtonStateManually = false;
  float _minStep = MinStepDefault;

  float _stepAbs = MinStepDefault;
  float _timeSinceLastIncrementation = 0;
  float _timeSincePress = 0;
  bool _pressed = false;
  bool _enabled = true;
};
