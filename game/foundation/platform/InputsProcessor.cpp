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
  // A mouse has no second finger.
  for (const auto& wheel : Hand().Wheels()) _deltaPinch.SetValue(-10 * wheel.steps.y);
  CountTaps();
}

void InputsProcessor::OnDrag() {
  const std::vector<Touch>& touches = Hand().Touches();
  if (touches.size() == 2) {
    const Touch& a = touches[0];
    const Touch& b = touches[1];
    const float before = ((a.place - a.movement) - (b.place - b.movement)).Length();
    _deltaPinch.SetValue(before - (a.place - b.place).Length());
    _deltaSlide.SetValue((a.movement + b.movement) / 2);
  } else {
    _deltaSlide.SetValue(touches.empty() ? Vector2() : touches[0].movement);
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
    _tapTimer = LimitTimeTap;
  }
  if (_tapTimer <= 0) return;
  _tapTimer -= Game::Current().Clock().Delta();
  if (_tapTimer <= 0) _tapCount = 0;
}
