/*
 * Keeps a number in step with an engine slider while two movable limiters narrow the slider's
 * range. Drags, buttons and limiter changes go through SetValue, which clamps and stores the
 * number, and the views listen to streams derived from it. A held button repeats growing steps
 * until it is no longer pressed, which reaching a limit brings about by making the button not
 * interactable. The colour views blend a graphic towards BlinkColor, briefly when a limiter is met
 * and steadily when a limiter sits at the opposite end of the range.
 */
#include "game/ui/inputs/GenericSlider.h"

#include <algorithm>
#include <cmath>

#include "game/foundation/text/NumberPatterns.h"
#include "game/foundation/utils/NormalizedTimer.h"
#include "game/ui/navigation/BaseControls.h"

ASSET(GenericSliderParametersScriptable)
COMPONENT(GenericSlider)

void BaseSlider::OnCreated() {
  GetSlider().Changed().Add(Lifetime(), [this](float value) { OnValueChanged(value); });
}

// ---------------------------------------------------------------- The value

void GenericSlider::OnStart() {
  // Read before subscribing, because the subscription writes the slider from _valueProperty, which
  // may not hold the slider's own start value yet.
  const float shown = GetSlider().Value();
  Merge(_minLimiterProperty, _maxLimiterProperty) |
      Subscribe(Lifetime(), [this] { SetValue(_valueProperty.Value(), true); });
  // Also loads the first automatic step, which is 0 until then.
  StopStepIncrementation();
  SetValue(shown, true);
}

void GenericSlider::SetValue(float value, bool updateSlider) {
  const float least = _minLimiterProperty.Value();
  const float most = _maxLimiterProperty.Value();
  // Cuts towards zero: 4.7 gives 4 and -4.7 gives -4. After a drag the handle may stay at 4.7
  // while the property holds 4.
  if (!_parameters->WholeNumber) value = std::trunc(value);
  // With limiters 5 and 3, a value of 4 becomes 3 and then 5.
  value = std::max(std::min(value, most), least);  // where they cross, the least wins
  _valueProperty.SetValue(value);
  // Between the limiters a drag leaves the handle alone. At or past one the handle is written too:
  // with a most of 60, a drag to 80 stores 60 and brings the handle back to 60.
  if (updateSlider || value <= least || value >= most) GetSlider().SetValue(value, false);
}

void GenericSlider::StartStepIncrementation(bool positive) {
  const float period = _parameters->AutomaticIncrementIntervalInSec;
  _repetition.Clear();
  // With the defaults the first tick comes after 0.5 + 0.2 = 0.7 s and the next ones every 0.2 s,
  // so a short tap makes no automatic step.
  Interval(Seconds(_parameters->AutomaticIncrementDelayInSec + period), Seconds(period)) |
      Subscribe(_repetition, [this, positive](std::int64_t tick) {
        const GenericSliderParametersScriptable& rules = *_parameters;
        const float step = _currentAutomaticStepIncrement;
        // Grows before the step is made, since Step can lead to StopStepIncrementation, which
        // resets this field; growing afterwards would spoil the reset. With the defaults tick 5
        // adds 0.02 * 5 * 10 = 1.
        _currentAutomaticStepIncrement +=
            rules.AutomaticIncrementStepMultiplier * static_cast<float>(tick) * rules.AutomaticIncrementStep;
        Step(positive, step);  // at a limit it stops the repetition
      });
}

void GenericSlider::StopStepIncrementation() {
  _repetition.Clear();
  _currentAutomaticStepIncrement = _parameters->AutomaticIncrementStep;
}

// ---------------------------------------------------------------- Its limits

void GenericSlider::SetMinLimiterValue(float value) {
  // In a range of 0 to 100, -5 is ignored and 120 is cut to 100.
  if (value >= GetSlider().Minimum()) _minLimiterProperty.SetValue(std::min(value, GetSlider().Maximum()));
}

void GenericSlider::SetMaxLimiterValue(float value) {
  // The mirror case: in 0 to 100, 120 is ignored and -5 becomes 0.
  if (value <= GetSlider().Maximum()) _maxLimiterProperty.SetValue(std::max(value, GetSlider().Minimum()));
}

void GenericSlider::SetMin(float min, bool setMinLimiter) {
  // A min above the maximum lifts it too: 0 to 10 becomes 20 to 20 for a min of 20. The range goes
  // before the limiter, because HasMinusLimiter reads it when the limiter reports.
  GetSlider().SetRange(min, std::max(min, GetSlider().Maximum()));
  if (setMinLimiter) _minLimiterProperty.SetValue(min);
}

void GenericSlider::SetMax(float max, bool setMaxLimiter) {
  GetSlider().SetRange(std::min(max, GetSlider().Minimum()), max);
  if (setMaxLimiter) _maxLimiterProperty.SetValue(max);
}

// If min is above max, max wins, as it is set last: 5 and 3 end as 3 to 3.
void GenericSlider::SetMinMax(float min, float max, RangeOptions options) {
  SetMin(min, options.setMinLimiter);
  SetMax(max, options.setMaxLimiter);
}

Observable<bool> GenericSlider::MinusReachedProperty() const {
  return CombineLatest(_valueProperty, _minLimiterProperty) |
         Map([](float value, float limit) { return value <= limit; });
}
Observable<bool> GenericSlider::PlusReachedProperty() const {
  return CombineLatest(_valueProperty, _maxLimiterProperty) |
         Map([](float value, float limit) { return value >= limit; });
}
Observable<bool> GenericSlider::HasMinusLimiter() const {
  return _minLimiterProperty | Map([this](float limit) { return limit != GetSlider().Minimum(); });
}
Observable<bool> GenericSlider::HasPlusLimiter() const {
  return _maxLimiterProperty | Map([this](float limit) { return limit != GetSlider().Maximum(); });
}
Observable<bool> GenericSlider::MinLimiterEqualPlusProperty() const {
  return _minLimiterProperty | Map([this](float limit) { return limit == GetSlider().Maximum(); });
}
Observable<bool> GenericSlider::MaxLimiterEqualMinusProperty() const {
  return _maxLimiterProperty | Map([this](float limit) { return limit == GetSlider().Minimum(); });
}

// ---------------------------------------------------------------- Around it

namespace {

class GenericSliderHandleTextValueView : public Component {
  Ref<GenericSlider> _slider;
  FIELDS(GenericSliderHandleTextValueView, Component, _slider)

  void OnCreated() override {
    _slider->ValueProperty() | Subscribe(Lifetime(), [this](float value) {
      const GenericSliderParametersScriptable& rules = _slider->Parameters();
      const std::string unit = rules.ValueUnit.empty() ? "" : " " + rules.ValueUnit;
      Object()->Require<Engine::Label>().SetText(WriteByPattern(value, rules.ValueFormat) + unit);
    });
  }
};
COMPONENT(GenericSliderHandleTextValueView)

class GenericSliderIncrementButton : public BaseButton {
  Ref<GenericSlider> _slider;
  bool _positiveIncrementation = false;
  FIELDS(GenericSliderIncrementButton, BaseButton, _slider, _positiveIncrementation)

  void OnCreated() override {
    BaseButton::OnCreated();
    (_positiveIncrementation ? _slider->PlusReachedProperty() : _slider->MinusReachedProperty()) |
        Subscribe(Lifetime(), [this](bool isReached) { Button().SetInteractable(!isReached); });
    Button().StateChanged().Add(Lifetime(),
                                [this](Engine::ControlState state) { Hold(state == Engine::ControlState::Pressed); });
  }
  // The repetition belongs to the slider and would go on after a button disabled while held.
  void OnDisabled() override { Hold(false); }
  void OnClick() override { _slider->Increment(_positiveIncrementation); }

  void Hold(bool isHeld) {
    // Only a change reaches the slider. Buttons of one slider share its repetition, so one that
    // wasn't held must not stop another's.
    if (std::exchange(_isHeld, isHeld) == isHeld || !_slider) return;
    isHeld ? _slider->StartStepIncrementation(_positiveIncrementation) : _slider->StopStepIncrementation();
  }

  bool _isHeld = false;
};
COMPONENT(GenericSliderIncrementButton)

// Colours the graphic of its object.
class GenericSliderColorView : public Component {
 public:
  FIELDS(GenericSliderColorView, Component, _slider)

 protected:
  // Taken before OnStart, where the derived views begin to recolour the graphic.
  void OnCreated() override { _initColor = Object()->Require<Engine::Graphic>().GetColor(); }
  void Blend(float weight) const {
    Object()->Require<Engine::Graphic>().SetColor(Engine::Lerp(_initColor, _slider->Parameters().BlinkColor, weight));
  }
  static Observable<bool> Either(const Observable<bool>& one, const Observable<bool>& other) {
    return CombineLatest(one, other) | Map([](bool a, bool b) { return a || b; });
  }
  Observable<bool> IsLocked() const {
    return Either(_slider->MaxLimiterEqualMinusProperty(), _slider->MinLimiterEqualPlusProperty());
  }

  Ref<GenericSlider> _slider;

 private:
  Color _initColor;
};

class GenericSliderLimitReachBlinkColorGraphicView : public GenericSliderColorView {
  void OnStart() override {
    const auto both = Map([](bool a, bool b) { return a && b; });
    // The end of the range itself is no limiter: in 0 to 100, a value of 60 at a limiter of 60
    // blinks, 100 at a limiter of 100 doesn't.
    const auto limitReached = Either(CombineLatest(_slider->PlusReachedProperty(), _slider->HasPlusLimiter()) | both,
                                     CombineLatest(_slider->MinusReachedProperty(), _slider->HasMinusLimiter()) | both);
    CombineLatest(limitReached, IsLocked()) |
        Subscribe(Lifetime(), [this](bool isReached, bool locked) { OnLimitReached(isReached, locked); });
  }
  void OnLimitReached(bool limitReached, bool locked) {
    // A Reset here would wipe the steady colour of a locked slider.
    if (locked) return;
    Reset();
    if (!limitReached) return;
    _timer.NormalizedCumulativeTimeObservable(_slider->Parameters().BlinkTimer, 0) |
        Subscribe(_blink, [this](float time) {
          // At 1 the blink is over, and Reset drops this subscription and restores the colour.
          time < 1 ? Blend(_slider->Parameters().BlinkColorAnimationCurve.At(time)) : Reset();
        });
  }
  void Reset() {
    _blink.Clear();
    Blend(0);
    _timer.Pause();
  }

  NormalizedTimer _timer;
  Engine::Lifetime _blink;
};
COMPONENT(GenericSliderLimitReachBlinkColorGraphicView)

class GenericSliderLockColorGraphicView : public GenericSliderColorView {
  void OnStart() override {
    // Limiters are set one after the other, so a frame's wait passes over the states in between.
    IsLocked() | Debounce(Frames(1)) | Subscribe(Lifetime(), [this](bool locked) { Blend(locked ? 1 : 0); });
  }
};
COMPONENT(GenericSliderLockColorGraphicView)

}  // namespace
