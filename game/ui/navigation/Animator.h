#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "engine/motion/Curve.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Group.h"
#include "game/ui/navigation/ScreenDisplayer.h"

// How screens come and go. An AnimatorComponent on a screen plays the animations that its element asks for; the one on
// the displayer's own object also shows and hides the screen and reports the ends.
namespace Virazaz::Animation {

enum class AnimationEvent { None, Start, Running, End };
enum class AnimationSpaceReference { Relative, Absolute };  // to where the thing was at first, or from zero
enum class AnimatorControllerType { None, ScreenDisplayer };
ENUM_NAMES(AnimationEvent, None, Start, Running, End)
ENUM_NAMES(AnimationSpaceReference, Relative, Absolute)
ENUM_NAMES(AnimatorControllerType, None, ScreenDisplayer)

// What is animated, and how it was at first.
class ObjectFields {
 public:
  explicit ObjectFields(Engine::Rect& rect);

  void Reset();
  void SetAlpha(float alpha);  // of the group, else of the graphic
  void SetAnchoredPosition(Vector2 value, AnimationSpaceReference space);
  void SetScale(Vector2 value);

  Engine::Rect& Rect() const { return *_rect; }
  const Vector2 StartingAnchoredPosition;
  const Vector2 StartingScale;

 private:
  Ref<Engine::Rect> _rect;
  Ref<Engine::Group> _canvasGroup;
  Ref<Engine::Graphic> _image;
  float _startingAlpha = 0;
};

// One thing that changes during an animation. The kinds: AlphaAnimationVariable, AnchoredPositionAnimationVariable,
// ScaleAnimationVariable, ScreenTranslationAnimationVariable, EmptyAnimationVariable.
class AnimationVariable : public Engine::Asset {
 public:
  virtual float TotalDuration() const { return _duration; }
  virtual void ApplyAnimation(ObjectFields& fields, float time) const;

  FIELDS(AnimationVariable, Engine::Asset, _duration)

 protected:
  virtual void SetVariable(ObjectFields& fields, float value) const = 0;

  float _duration = 1;  // seconds
};

class AnimationVariableWithCurve : public AnimationVariable {
 public:
  float TotalDuration() const override { return _duration + _delay; }
  void ApplyAnimation(ObjectFields& fields, float time) const override;

  FIELDS(AnimationVariableWithCurve, AnimationVariable, _delay, _curve)

 private:
  float _delay = 0;
  Engine::Curve _curve;
};

// All that changes, side by side.
class AnimationData : public Engine::Asset {
 public:
  void ApplyAnimation(ObjectFields& fields, float time) const;
  float GetMaxDuration() const;

  FIELDS(AnimationData, Engine::Asset, _variables)

 private:
  std::vector<Ref<AnimationVariable>> _variables;
};

// Time that can be paused.
class ObservableTimer {
 public:
  Observable<float> IntervalDeltaTimeObservable() const;
  // `start`, then the time that has passed, at last exactly `duration`.
  Observable<float> CumulativeTimeObservable(float duration, float start);
  void Pause() { *_paused = true; }
  void Resume() { *_paused = false; }

 private:
  std::shared_ptr<bool> _paused = std::make_shared<bool>(false);
};

using AnimationState = std::pair<AnimationType, AnimationEvent>;

// Plays one animation at a time: a new one ends the one before, which then never reports its end.
class Animator {
 public:
  void Init(Engine::Rect& rect, Ref<AnimationData> opening, Ref<AnimationData> closing, Ref<AnimationData> overriding);
  void StartOpeningAnimation(Action onCompleted = {});
  void StartClosingAnimation(Action onCompleted = {});
  void StartOverridingAnimation(Action onCompleted = {});
  void Dispose() { _animation.Clear(); }

  const ReadOnlyProperty<AnimationState>& StateProperty() const { return _stateProperty; }

 private:
  void StartAnimation(const Ref<AnimationData>& data, AnimationType type, Action onCompleted);
  void SetState(AnimationType type, AnimationEvent event) { _stateProperty.SetValue({type, event}); }

  Ref<AnimationData> _openingAnimation;
  Ref<AnimationData> _closingAnimation;
  Ref<AnimationData> _overridingAnimation;
  std::optional<ObjectFields> _objectFields;
  ObservableTimer _timer;
  Property<AnimationState> _stateProperty{{AnimationType::Idle, AnimationEvent::None}};
  LifetimeSlot _animation;
};

class AnimatorComponent : public Component {
 public:
  void StartOpeningAnimation(Action onCompleted = {}) { _animator.StartOpeningAnimation(std::move(onCompleted)); }
  void StartClosingAnimation(Action onCompleted = {}) { _animator.StartClosingAnimation(std::move(onCompleted)); }
  void StartOverridingAnimation(Action onCompleted = {}) { _animator.StartOverridingAnimation(std::move(onCompleted)); }
  const ReadOnlyProperty<AnimationState>& StateProperty() const { return _animator.StateProperty(); }

  FIELDS(AnimatorComponent, Component, _opening, _closing, _overriding, _controller)

 protected:
  void OnCreated() override;
  void OnDestroyed() override { _animator.Dispose(); }

 private:
  void ListenTo(Navigation::IScreenDisplayer& displayer);
  void Drive(Navigation::IScreenDisplayer& displayer);

  Ref<AnimationData> _opening;
  Ref<AnimationData> _closing;
  Ref<AnimationData> _overriding;
  AnimatorControllerType _controller = AnimatorControllerType::ScreenDisplayer;
  Animator _animator;
};

}  // namespace Virazaz::Animation
