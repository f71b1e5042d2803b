#pragma once

#include <string>

#include "engine/assets/Asset.h"
#include "engine/motion/Curve.h"
#include "engine/ui/Slider.h"
#include "game/foundation/Engine.h"

struct GenericSliderParametersScriptable : Engine::Asset {
  float IncrementStep = 1;
  float AutomaticIncrementStep = 10;
  float AutomaticIncrementStepMultiplier = 0.02f;
  float AutomaticIncrementDelayInSec = 0.5f;
  float AutomaticIncrementIntervalInSec = 0.2f;
  Engine::Curve BlinkColorAnimationCurve;
  float BlinkTimer = 1;  // seconds
  Color BlinkColor = Color::White();
  bool WholeNumber = false;  // it is false that cuts the decimals off
  std::string ValueUnit;
  std::string ValueFormat;  // game/foundation/text/NumberPatterns.h

  FIELDS(GenericSliderParametersScriptable, Engine::Asset, IncrementStep, AutomaticIncrementStep,
         AutomaticIncrementStepMultiplier, AutomaticIncrementDelayInSec, AutomaticIncrementIntervalInSec,
         BlinkColorAnimationCurve, BlinkTimer, BlinkColor, WholeNumber, ValueUnit, ValueFormat)
};

// Beside a slider, which it listens to as long as it lives.
class BaseSlider : public Component {
 public:
  Engine::Slider& GetSlider() const { return Object()->Require<Engine::Slider>(); }

 protected:
  void OnCreated() override;
  virtual void OnValueChanged(float value) = 0;
};

// A number in the slider's range, and between two limiters that may move. "ui/inputs/slider" is a whole one; whoever
// shows it gives it its range: SetMinMax(0, 100, {.setMinLimiter = true, .setMaxLimiter = true}).
class GenericSlider : public BaseSlider {
 public:
  struct RangeOptions {
    bool setMinLimiter = false;
    bool setMaxLimiter = false;
  };

  const GenericSliderParametersScriptable& Parameters() const { return *_parameters; }
  const ReadOnlyProperty<float>& ValueProperty() const { return _valueProperty; }
  Observable<bool> MinusReachedProperty() const;
  Observable<bool> PlusReachedProperty() const;
  Observable<bool> HasMinusLimiter() const;
  Observable<bool> HasPlusLimiter() const;
  Observable<bool> MinLimiterEqualPlusProperty() const;
  Observable<bool> MaxLimiterEqualMinusProperty() const;

  void SetValue(float value, bool updateSlider);
  void Increment(bool positive) { Step(positive, _parameters->IncrementStep); }
  // Ever larger steps, after a while.
  void StartStepIncrementation(bool positive);
  void StopStepIncrementation();

  void SetMinLimiterValue(float value);  // one outside the range is ignored
  void SetMaxLimiterValue(float value);
  void SetMin(float min, bool setMinLimiter);
  void SetMax(float max, bool setMaxLimiter);
  void SetMinMax(float min, float max, RangeOptions options);

  FIELDS(GenericSlider, Component, _parameters)

 protected:
  void OnStart() override;
  void OnValueChanged(float value) override { SetValue(value, false); }

 private:
  void Step(bool positive, float step) { SetValue(_valueProperty.Value() + (positive ? step : -step), true); }

  Ref<GenericSliderParametersScriptable> _parameters;
  Property<float> _valueProperty;
  Property<float> _minLimiterProperty;
  Property<float> _maxLimiterProperty;
  Engine::Lifetime _repetition;
  float _currentAutomaticStepIncrement = 0;
};
