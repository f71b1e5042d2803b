#pragma once

#include <algorithm>
#include <cstdint>

#include "engine/ui/Slider.h"
#include "game/foundation/Engine.h"

// A slider whose thumb stays between two limits, which are shares of its track. Callers move it by a position from 0 to
// 1 between these.
class BetterUISlider : public Engine::Slider {
 public:
  void Set(float position, bool notify = true);
  float PercentageValue() const { return Engine::InverseLerp(_sliderMinValue, _sliderMaxValue, ClampedValue()); }
  float ClampedValue() const { return std::clamp(NormalizedValue(), _sliderMinValue, _sliderMaxValue); }
  float InverseValueClamped() const { return std::clamp(1 - NormalizedValue(), _sliderMinValue, _sliderMaxValue); }

  // For its buttons. The share is one of its length.
  virtual void MoveBy(float share, bool up) { Set(std::clamp(PercentageValue() + (up ? share : -share), 0.f, 1.f)); }
  virtual bool IsAtStart() const;
  virtual bool IsAtEnd() const;

  void EnableSlider(bool enable);
  void DisableAndResetSlider();  // its buttons go with it
  bool IsReset() const { return _isReset; }
  void PreventDragEvents() { _isMovedByFingers = false; }  // by code and its buttons only
  void AllowDragEvents() { _isMovedByFingers = true; }

  bool OnPress(Engine::PointerEvent& event) override;
  bool OnDragStart(Engine::PointerEvent& event) override;
  void OnDrag(Engine::PointerEvent& event) override;
  void OnTap(Engine::PointerEvent& event) override;

  FIELDS(BetterUISlider, Engine::Slider, _sliderMinValue, _sliderMaxValue)

 protected:
  void OnEnabled() override;

 private:
  bool IsLimited() const { return _sliderMinValue > 0 || _sliderMaxValue < 1; }
  void Follow(const Engine::PointerEvent& event);

  float _sliderMinValue = 0;
  float _sliderMaxValue = 1;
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
  void IncrementSliderStep();
  bool IsMaxValue() const;
  bool IsMinValue() const;
  float FirstStepValue() const { return _minStep; }
  void ResetStep() { _stepAbs = _minStep; }
  void StopListeningToSliderEvent() { _listening.Clear(); }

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
  Engine::Lifetime _listening;
};
