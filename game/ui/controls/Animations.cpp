/*
 * Repeats a punch of a widget's scale with a rest after each, and lets an image follow a timer.
 * The punch takes its numbers from a parameter asset and runs until StopAnimation or the end of
 * the component's lifetime.
 */
#include "game/ui/controls/Animations.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/Motion.h"
#include "game/foundation/utils/NormalizedTimer.h"

ASSET(WidgetAnimationScaleParameters)
COMPONENT(WidgetAnimationScale)

void WidgetAnimationScale::OnCreated() {
  if (_parameters->PlayOnAwake) PlayAnimation();
}

void WidgetAnimationScale::PlayAnimation() {
  // A second call starts afresh: two sequences would otherwise pull at the same scale. On the
  // first call the tween is still an empty one.
  StopAnimation();
  _animationSequence = Engine::Sequence(Lifetime())
                           .Then(Engine::PunchScale(*animatedTarget, _parameters->PunchScale,
                                                    _parameters->AnimationDuration, _parameters->AnimationVibrato, 1))
                           .Wait(_parameters->AppendInterval)
                           .Play()
                           .Loops(-1);
}

void WidgetAnimationScale::StopAnimation() {
  _animationSequence.Kill();
  // A killed punch may leave the target at an in-between size.
  animatedTarget->SetScale(1);
}

namespace {

// A picture that fills with the time of the timer above it.
class ImageFillerAnimation : public Component {
 public:
  FIELDS(ImageFillerAnimation, Component, _timerDataHolder, _image)

 private:
  void OnEnabled() override {
    _timerDataHolder->NormalizedTimeObservable() |
        Subscribe(EnabledLifetime(), [this](float time) { _image->SetFill(time); });
    _timerDataHolder->EventObservable() | Subscribe(EnabledLifetime(), [this](TimerDataHolder::TimerEvent event) {
      // The image belongs on another object than this component: hiding its own would end the
      // subscription that has to show it again.
      if (event == TimerDataHolder::TimerEvent::Started) _image->Object()->SetActive(true);
      if (event == TimerDataHolder::TimerEvent::Ended) _image->Object()->SetActive(false);
    });
  }

  Ref<TimerDataHolder> _timerDataHolder;
  Ref<Engine::Image> _image;
};
COMPONENT(ImageFillerAnimation)

}  // namespace
