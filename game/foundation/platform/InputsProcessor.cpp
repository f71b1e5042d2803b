/*
 * Turns touches and wheel steps into a drag flag, slide and pinch deltas and double taps, once per
 * frame in OnUpdate. It calls OnDrag only while the first touch is down, and leaves out wheel
 * steps over the interface. The deltas keep their last value when the fingers leave, until
 * CleanInput sets them to zero.
 */
#include "game/foundation/platform/InputsProcessor.h"

#include <vector>

#include "engine/ui/Display.h"

using Engine::Touch;
using Engine::TouchPhase;

COMPONENT(InputsProcessor)

namespace {

constexpr double LimitTimeTap = 0.25;

const Engine::Input& Hand() { return Single<Engine::Display>().Input(); }

bool HasLeft(const Touch& touch) { return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled; }

}  // namespace

void InputsProcessor::CleanInput() {
  _deltaSlide.SetValue({});
  _deltaPinch.SetValue(0);
}

void InputsProcessor::OnUpdate() {
  const std::vector<Touch>& touches = Hand().Touches();
  _drag.SetValue(!touches.empty() && !HasLeft(touches[0]));
  if (_drag.Value()) OnDrag();
  // A mouse has no second finger. Each notch counts, also one like the last.
  for (const auto& [place, steps] : Hand().Wheels()) {
    if (!Single<Engine::Pointers>().IsOnInterface(place)) _deltaPinch.ForceSet(Engine::Input::Wheel::Closing(steps));
  }
  CountTaps();
}

// A steady finger moves as far as in the last frame, and that counts too.
void InputsProcessor::OnDrag() {
  const std::vector<Touch>& touches = Hand().Touches();
  if (touches.size() == 2) {
    const Touch& a = touches[0];
    const Touch& b = touches[1];
    const float before = ((a.place - a.movement) - (b.place - b.movement)).Length();
    // Fingers 100 apart before and 80 now give 20.
    _deltaPinch.ForceSet(before - (a.place - b.place).Length());
    _deltaSlide.ForceSet((a.movement + b.movement) / 2);
  } else {
    // With one finger, or three and more, the first alone slides and the pinch stays untouched.
    _deltaSlide.ForceSet(touches.empty() ? Vector2() : touches[0].movement);
  }
}

void InputsProcessor::CountTaps() {
  const std::vector<Touch>& touches = Hand().Touches();
  if (!touches.empty() && touches[0].phase == TouchPhase::Began) {
    if (++_tapCount == 2) {
      _tapCount = 0;
      _tapTimer = 0;
      return _doubleTap.Next();
    }
    // The time runs from touch to touch: a second one 0.2 later makes a double tap, one 0.3 later
    // counts as a first again.
    _tapTimer = LimitTimeTap;
  }
  if (_tapTimer <= 0) return;
  _tapTimer -= Game::Current().Clock().Delta();
  if (_tapTimer <= 0) _tapCount = 0;
}
