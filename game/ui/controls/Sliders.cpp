/*
 * Keeps a slider's thumb between two limits and moves it by plus and minus buttons that speed up
 * while held. Callers and buttons work with positions from 0 to 1 between the limits, which Set
 * converts to shares of the track. A button moves the slider through MoveBy, and the slider's
 * change event makes the buttons check whether they may still be used.
 */
#include "game/ui/controls/Sliders.h"

#include <algorithm>

#include "game/ui/controls/ButtonLooks.h"

COMPONENT(BetterUISlider)
COMPONENT(UISliderButton)

namespace {

constexpr float Epsilon = 1e-6f;

}  // namespace

// ---------------------------------------------------------------- The slider

void BetterUISlider::Set(float position, bool notify) {
  // With limits of 0.2 and 0.8, position 0.25 becomes 0.35 on the track.
  SetNormalizedValue(Engine::Lerp(_sliderMinValue, _sliderMaxValue, position), notify);
}

// The way through the limits and back rounds, so an exact comparison could miss the end.
bool BetterUISlider::IsAtStart() const { return PercentageValue() <= Epsilon; }
bool BetterUISlider::IsAtEnd() const { return PercentageValue() >= 1 - Epsilon; }

void BetterUISlider::OnEnabled() {
  Slider::OnEnabled();
  // Brings a value from outside the limits back between them without telling the listeners.
  if (IsLimited()) SetNormalizedValue(ClampedValue(), false);
}

void BetterUISlider::OnDrag(Engine::PointerEvent& event) { IsLimited() ? Follow(event) : Slider::OnDrag(event); }
void BetterUISlider::OnTap(Engine::PointerEvent& event) { IsLimited() ? Follow(event) : Slider::OnTap(event); }

void BetterUISlider::Follow(const Engine::PointerEvent& event) {
  if (CanInteract()) Set(Engine::PartAt(Rect(), Direction(), event.place));
}

void BetterUISlider::EnableSlider(bool enable) {
  // Enabling ends a reset; disabling leaves it as it was.
  _isReset = _isReset && !enable;
  SetInteractable(enable);
}

void BetterUISlider::DisableAndResetSlider() {
  // Set before the move to 0, whose change event makes the buttons ask IsReset. Afterwards would
  // be too late: the plus button would find room above and stay enabled.
  _isReset = true;
  Set(0);
  SetInteractable(false);
}

bool BetterUISlider::OnPress(Engine::PointerEvent& event) { return _isMovedByFingers && Slider::OnPress(event); }
bool BetterUISlider::OnDragStart(Engine::PointerEvent& event) {
  return _isMovedByFingers && Slider::OnDragStart(event);
}

// ---------------------------------------------------------------- Its buttons

void UISliderButton::OnCreated() {
  _stepAbs = _minStep;
  if (!_updateButtonStateManually) _slider->Changed().Add(_listening, [this] { UpdateButtonState(); });
  Object()->Require<Engine::Selectable>().StateChanged().Add(_listening, [this](Engine::ControlState state) {
    // Each state other than Pressed ends the hold.
    state == Engine::ControlState::Pressed ? OnPress() : OnRelease();
  });
}

void UISliderButton::OnStart() {
  if (!_updateButtonStateManually) UpdateButtonState();
}

bool UISliderButton::IsMaxValue() const { return _slider->IsAtEnd(); }
bool UISliderButton::IsMinValue() const { return _slider->IsAtStart(); }

void UISliderButton::UpdateButtonState() {
  // Plus stops at the end and minus at the start; a reset slider stops both.
  Enable(!(_isPlusButton ? IsMaxValue() : IsMinValue()) && !_slider->IsReset());
}

void UISliderButton::Enable(bool enabled) {
  _enabled = enabled;
  Object()->GetOrAdd<UIElementToggler>()->Enable(enabled);
  // A button that reaches its limit while held must stop here, or OnUpdate would go on stepping.
  if (!enabled) OnRelease();
}

void UISliderButton::OnPress() {
  if (!_enabled || _pressed || (_otherButton && _otherButton->_pressed)) return;
  _pressed = true;
  _timeSincePress = 0;
  // Each press starts again from the smallest step, however large the last hold had made it.
  _stepAbs = _minStep;
  IncrementSlider();
}

void UISliderButton::OnUpdate() {
  if (!_pressed) return;
  const auto passed = static_cast<float>(Game::Current().Clock().Delta());
  _timeSincePress += passed;
  _timeSinceLastIncrementation += passed;
  // After the step of the press itself nothing moves for half a second; then a step follows at
  // most every 0.1 seconds.
  if (_timeSincePress < FirstStepDuration || _timeSinceLastIncrementation < 1 / IncrementationsPerSec) return;
  // Must come before IncrementSlider, which sets to zero the time that the growth is taken from.
  IncrementSliderStep();
  IncrementSlider();
}

void UISliderButton::IncrementSliderStep() {
  // From 0.01, the first repeat after 0.5 seconds adds 0.5 * 0.02 and gives 0.02; the next one,
  // 0.1 seconds later, gives 0.022.
  _stepAbs = std::min(MaxStep, _stepAbs + _timeSinceLastIncrementation * StepMultiplierPerSec);
}

void UISliderButton::IncrementSlider() {
  _timeSinceLastIncrementation = 0;
  _slider->MoveBy(_stepAbs, _isPlusButton);
  OnSliderIncremented();
}

void UISliderButton::SetMinStepNotPercentage(std::int64_t minStep, std::int64_t maxValue) {
  // A step of 5 with a maximum of 200 becomes 0.025. Without a positive maximum the old step
  // stays.
  if (maxValue > 0) SetMinStep(static_cast<float>(minStep) / static_cast<float>(maxValue));
}

void UISliderButton::UseSliderMinStep() {
  const int places = _slider->Steps();
  // Five places have four gaps between them, so the step is 0.25. A single place would divide by
  // zero and takes the whole range instead.
  if (places > 0) SetMinStep(places == 1 ? 1.f : 1 / static_cast<float>(places - 1));
}
