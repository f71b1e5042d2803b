/*
 * Moves the frames of dialogs in and out, either by tweens set up here or by the clips of an
 * Animator, and turns objects at a steady pace. Popup calls Launch and Stop and acts when their
 * streams report. These streams are plain timers, not tied to the movement itself. Popup destroys
 * its object when the one from Stop reports, so a timer shorter than the closing movement would
 * cut it off.
 */
#include "game/ui/dialogs/PopupAnimations.h"

#include "engine/ui/Motion.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/navigation/Animator.h"

ASSET(BaseInformationPopupSize)
COMPONENT(BaseInformationPopupVisual)

void BaseInformationPopupVisual::OnCreated() {
  // Must be read before the reset, which doubles the width: a header of 300 by 80 becomes 600 by
  // 80 and shrinks back to 300 while opening.
  _baseHeaderTitleSize = popupHeaderTitleRectTransform->SizeDelta();
  ResetPopupVisual();
}

void BaseInformationPopupVisual::ResetPopupVisual() {
  // An opening that still runs would write over the values set below.
  _opening.Clear();
  popupRectTransform->SetScale(0);
  popupHeaderTitleRectTransform->SetSizeDelta({2 * _baseHeaderTitleSize.x, _baseHeaderTitleSize.y});
  headerTitleText->SetAlpha(0);
  closeButton->SetAlpha(0);
  backgroundFadeImage->SetColor(Color{0, 0, 0, 0});
}

void BaseInformationPopupVisual::OpenWithAnimation() {
  popupRectTransform->SetScale(_scaleInVector);
  Engine::Sequence opening(Lifetime());
  opening.Together(Engine::FadeTo(*backgroundFadeImage, BackgroundAlphaEndValue, AnimationDuration))
      .Together(Engine::FadeTo(*closeButton, 1, AnimationDuration))
      .Together(Engine::ScaleTo(*popupRectTransform, 1, AnimationDuration).With(Engine::Ease::OutBack))
      .Together(Engine::SizeTo(*popupHeaderTitleRectTransform, _baseHeaderTitleSize, AnimationDuration));
  // The title appears in one step, once the header has reached its width. The subscription kept in
  // _opening lets a reset or an immediate opening kill the tween.
  Engine::Tween running = opening.Play().OnEnd([this] { headerTitleText->SetAlpha(1); });
  _opening.Set(Subscription([running]() mutable { running.Kill(); }));
}

void BaseInformationPopupVisual::OpenWithoutAnimation() {
  _opening.Clear();
  backgroundFadeImage->SetAlpha(BackgroundAlphaEndValue);
  closeButton->SetAlpha(1);
  headerTitleText->SetAlpha(1);
  popupRectTransform->SetScale(1);
  popupHeaderTitleRectTransform->SetSizeDelta(_baseHeaderTitleSize);
}

void BaseInformationPopupVisual::SetPopupSize(BaseInformationPopupSize::PopupSize popupSize) {
  const BaseInformationPopupSize& sizes = *baseInformationPopupSize;
  switch (popupSize) {
    case BaseInformationPopupSize::PopupSize::Small: return popupRectTransform->SetSizeDelta(sizes.SizeSmall);
    case BaseInformationPopupSize::PopupSize::Big: return popupRectTransform->SetSizeDelta(sizes.SizeBig);
    default: popupRectTransform->SetSizeDelta(sizes.SizeMedium);
  }
}

namespace {

// The same for the frames of dialogs.
class PopupTweenixAnimations : public BaseInformationPopupVisual, public Popups::IPopupAnimation {
 public:
  Observable<Unit> Launch(bool animate) override {
    OpenPopup(animate);
    return Timer(Seconds(AnimationDuration));
  }
  // The parameter has no effect: even when closing without animation is asked for, the stream
  // reports only after AnimationDuration, and the dialog's object lasts until then.
  Observable<Unit> Stop(bool) override {
    ClosePopup();
    return Timer(Seconds(AnimationDuration));
  }
  FIELDS(PopupTweenixAnimations, BaseInformationPopupVisual)
};
COMPONENT(PopupTweenixAnimations)

// Frames that come and go in their own way.
class PopupAnimator : public Component, public Popups::IPopupAnimation {
  using AnimationData = Virazaz::Animation::AnimationData;

 public:
  Observable<Unit> Launch(bool) override {
    _animator.StartOpeningAnimation();
    return Timer(Seconds(_openClip->GetMaxDuration()));
  }
  Observable<Unit> Stop(bool) override {
    _animator.StartClosingAnimation();
    return Timer(Seconds(_closeClip->GetMaxDuration()));
  }
  FIELDS(PopupAnimator, Component, _openClip, _closeClip)

 private:
  void OnCreated() override { _animator.Init(Engine::Rect::Of(*this), _openClip, _closeClip, nullptr); }
  void OnDestroyed() override { _animator.Dispose(); }

  Ref<AnimationData> _openClip;
  Ref<AnimationData> _closeClip;
  Virazaz::Animation::Animator _animator;
};
COMPONENT(PopupAnimator)

// Turns its object at a steady pace.
class TransformZRegularRotator : public Component {
  int _angularSpeed = 0;  // degrees a second
  FIELDS(TransformZRegularRotator, Component, _angularSpeed)

  void OnUpdate() override {
    Engine::Rect& rect = Engine::Rect::Of(*this);
    const auto step = static_cast<float>(Game::Current().Clock().Delta() * _angularSpeed);
    // At 90 degrees a second and a frame of 0.02 seconds the step is 1.8, so 359 becomes 360.8 and
    // then 0.8. A negative speed turns the other way, as fmod keeps the sign.
    rect.SetRotation(std::fmod(rect.Rotation() + step, 360.f));
  }
};
COMPONENT(TransformZRegularRotator)

}  // namespace
