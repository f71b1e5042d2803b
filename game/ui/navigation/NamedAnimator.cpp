/*
 * Plays named states, each a set of animation tracks on rects, one state at a time. Play looks the
 * state up among the components of its own object, undoes what the state before it changed and
 * applies time 0; from then on OnUpdate moves the shared _time forward and applies the tracks
 * again. FieldsOf notes in _changed how each rect was before its first change, and Reset puts that
 * back.
 */
#include "game/ui/navigation/NamedAnimator.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Rest.h"
#include "game/foundation/logging/Logs.h"
#include "game/ui/navigation/BaseControls.h"

using Virazaz::Animation::AnimationVariableWithCurve;
using Virazaz::Animation::ObjectFields;

COMPONENT(AnimatorState)
COMPONENT(NamedAnimator)
ASSET(AnimatorTriggerData)

float AnimatorState::Length() const {
  // Without tracks the length is 0, and such a state ends on its first update.
  float longest = 0;
  for (const Track& track : _tracks) longest = std::max(longest, track.animation->GetMaxDuration());
  return longest;
}

// ---------------------------------------------------------------- Playing

void NamedAnimator::OnEnabled() {
  // A state that is already playing isn't replaced by the first one.
  if (!_state && !_startState.empty()) Play(_startState);
}

AnimatorState* NamedAnimator::Find(std::string_view state) const {
  for (AnimatorState* one : Object()->GetAll<AnimatorState>()) {
    if (one->_name == state) return one;
  }
  Logs::Error.Error().Write(Format("{0} has no animation \"{1}\"", Object()->Path(), state));
  return nullptr;
}

float NamedAnimator::GetLength(std::string_view state) const {
  const AnimatorState* found = Find(state);
  return found ? found->Length() : 0;
}

void NamedAnimator::Play(const std::string& state) {
  AnimatorState* next = Find(state);
  if (!next) return;
  // Reset comes before _state is set, because it clears _state, and before Apply, so that FieldsOf
  // notes the rects as they are when restored.
  Reset();
  _state = next;
  Apply(0);
}

void NamedAnimator::OnUpdate() {
  if (!_state) return;
  AnimatorState& state = *_state;
  const float length = state.Length();
  _time += static_cast<float>(Game::Current().Clock().Delta());
  const bool hasEnded = _time >= length;
  // With a length of 2, a time of 2.3 becomes 0.3 in a loop, and 2 otherwise, so that the last
  // pose is reached exactly. The check for a length above 0 keeps fmod from dividing by zero.
  if (hasEnded) _time = state._loops && length > 0 ? std::fmod(_time, length) : length;
  Apply(_time);
  if (!state._loops) Single<Engine::Rest>().Stir();
  if (!hasEnded) return;
  // Cleared before the signal: a listener may call Play, and clearing afterwards would drop the
  // state that it began. _changed is kept, so the last pose stays.
  if (!state._loops) _state = nullptr;
  state._ended();
}

void NamedAnimator::Apply(float time) {
  for (const AnimatorState::Track& track : _state->_tracks) {
    track.animation->ApplyAnimation(FieldsOf(track.target ? *track.target : Engine::Rect::Of(*this)), time);
  }
}

ObjectFields& NamedAnimator::FieldsOf(Engine::Rect& rect) {
  for (Changed& changed : _changed) {
    if (changed.rect.Get() == &rect) return changed.fields;
  }
  // A deque keeps references to its elements valid when more are pushed at the end. The rotation
  // is noted apart, and Reset writes it back itself.
  _changed.push_back({&rect, ObjectFields(rect), rect.Rotation()});
  return _changed.back().fields;
}

void NamedAnimator::Reset() {
  for (Changed& changed : _changed) {
    if (!changed.rect) continue;
    changed.fields.Reset();
    changed.rect->SetRotation(changed.rotation);
    changed.rect->SetLayoutDirty();  // a row or a column may have another place for it by now
  }
  _changed.clear();
  _state = nullptr;
  _time = 0;
}

namespace {

class RotationAnimationVariable : public AnimationVariableWithCurve {
  float _startAngle = 0;  // degrees against the clock
  float _endAngle = 0;
  FIELDS(RotationAnimationVariable, AnimationVariableWithCurve, _startAngle, _endAngle)

  void SetVariable(ObjectFields& fields, float value) const override {
    // Not clamped, so a curve may overshoot: from 0 to 90 degrees, a value of 1.1 gives 99.
    fields.Rect().SetRotation(Engine::LerpUnclamped(_startAngle, _endAngle, value));
  }
};
ASSET(RotationAnimationVariable)

// ---------------------------------------------------------------- Triggers

class AnimatorTriggerOnClick : public BaseButton {
  Ref<AnimatorTriggerData> _trigger;
  Ref<NamedAnimator> _overridedAnimator;  // else the nearest one above
  FIELDS(AnimatorTriggerOnClick, BaseButton, _trigger, _overridedAnimator)

  void OnClick() override {
    (_overridedAnimator ? *_overridedAnimator : Object()->RequireUpward<NamedAnimator>())
        .SetTrigger(_trigger->Trigger());
  }
};
COMPONENT(AnimatorTriggerOnClick)

class AnimatorTriggerSetterOnEnable : public Component {
  Ref<AnimatorTriggerData> _trigger;
  FIELDS(AnimatorTriggerSetterOnEnable, Component, _trigger)

  void OnEnabled() override { Object()->Require<NamedAnimator>().SetTrigger(_trigger->Trigger()); }
};
COMPONENT(AnimatorTriggerSetterOnEnable)

}  // namespace
