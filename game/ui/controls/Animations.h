/*
 * Declares the endless attention animation of a widget and the asset that holds its timing, so
 * that several widgets can share one set of numbers.
 */
#pragma once

#include "engine/assets/Asset.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Rect.h"
#include "game/foundation/Engine.h"

class WidgetAnimationScaleParameters : public Engine::Asset {
 public:
  Vector3 PunchScale{0.25f, 0.25f, 0.25f};
  float AnimationDuration = 0.75f;  // seconds
  // By default a round takes 0.75 + 1.5 = 2.25 seconds.
  float AppendInterval = 1.5f;      // seconds of rest between two
  int AnimationVibrato = 3;
  // Looked at once, when the component is created.
  bool PlayOnAwake = false;

  FIELDS(WidgetAnimationScaleParameters, Engine::Asset, (PunchScale, "punchScale"),
         (AnimationDuration, "animationDuration"), (AppendInterval, "appendInterval"),
         (AnimationVibrato, "animationVibrato"), (PlayOnAwake, "playOnAwake"))
};

// Something that calls for attention, again and again.
class WidgetAnimationScale : public Component {
 public:
  void PlayAnimation();
  // Also sets the target's scale to 1, whatever it was before the animation.
  void StopAnimation();

  FIELDS(WidgetAnimationScale, Component, (animatedTarget, "animatedTarget"), _parameters)
  OPERATIONS(WidgetAnimationScale, PlayAnimation, StopAnimation)

 protected:
  void OnCreated() override;

 private:
  Ref<Engine::Rect> animatedTarget;
  Ref<WidgetAnimationScaleParameters> _parameters;
  // Kept so that it can be killed, as it loops without end.
  Engine::Tween _animationSequence;
};
