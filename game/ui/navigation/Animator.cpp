/*
 * Plays asset-defined animations on a UI rect and ties them to a screen displayer.
 * AnimatorComponent hears which animation type the displayer's element asks for and passes it to
 * its Animator, which restores the starting look and runs ObservableTimer. Each time value goes
 * through AnimationData to its variables, and these write position, scale or opacity through
 * ObjectFields. On the way the Animator publishes Start, Running, End and Idle, which Drive turns
 * into showing, hiding and reporting the end. Init must come before any Start call, since it
 * captures the look that animations are measured from.
 */
#include "game/ui/navigation/Animator.h"

#include <algorithm>

#include "engine/scene/Rest.h"
#include "engine/ui/Display.h"

namespace Virazaz::Animation {

ASSET(AnimationData)
COMPONENT(AnimatorComponent)

// ---------------------------------------------------------------- What changes

namespace {

class AlphaAnimationVariable : public AnimationVariableWithCurve {
  float _startAlpha = 0;
  float _endAlpha = 1;
  FIELDS(AlphaAnimationVariable, AnimationVariableWithCurve, _startAlpha, _endAlpha)
  void SetVariable(ObjectFields& fields, float value) const override {
    // Linear between the two ends: from 0.2 to 1, a value of 0.5 gives 0.6. The value comes from
    // the curve and isn't clamped here.
    fields.SetAlpha(_startAlpha + (_endAlpha - _startAlpha) * value);
  }
};
ASSET(AlphaAnimationVariable)

class AnchoredPositionAnimationVariable : public AnimationVariableWithCurve {
  Vector2 _startPosition;
  Vector2 _endPosition;
  // Relative adds both positions to where the rect was at Init: with a starting place of (50, 20),
  // an offset of (0, -100) means (50, -80).
  AnimationSpaceReference _spaceReference = AnimationSpaceReference::Relative;
  FIELDS(AnchoredPositionAnimationVariable, AnimationVariableWithCurve, _startPosition, _endPosition, _spaceReference)
  void SetVariable(ObjectFields& fields, float value) const override {
    fields.SetAnchoredPosition(_startPosition + (_endPosition - _startPosition) * value, _spaceReference);
  }
};
ASSET(AnchoredPositionAnimationVariable)

class ScaleAnimationVariable : public AnimationVariableWithCurve {
  Vector2 _startScale;
  Vector2 _endScale{1, 1};
  FIELDS(ScaleAnimationVariable, AnimationVariableWithCurve, _startScale, _endScale)
  void SetVariable(ObjectFields& fields, float value) const override {
    // These scales replace the starting one, they don't multiply it.
    fields.SetScale(_startScale + (_endScale - _startScale) * value);
  }
};
ASSET(ScaleAnimationVariable)

// From and to places that are so many screens away.
class ScreenTranslationAnimationVariable : public AnimationVariableWithCurve {
  enum class Direction { Horizontal, Vertical };
  friend ENUM_NAMES(Direction, Horizontal, Vertical)

      float _start = -2;
  float _end = 0;
  Direction _direction = Direction::Horizontal;
  AnimationSpaceReference _spaceReference = AnimationSpaceReference::Relative;
  FIELDS(ScreenTranslationAnimationVariable, AnimationVariableWithCurve, _start, _end, _direction, _spaceReference)

  void SetVariable(ObjectFields& fields, float value) const override {
    const bool isRelative = _spaceReference == AnimationSpaceReference::Relative;
    const Vector2 from = isRelative ? fields.StartingAnchoredPosition : Vector2();
    const Engine::Display& display = Single<Engine::Display>();
    // The display size in canvas units: 1000 pixels at a scale of 2 are 500 units.
    const Vector2 screen = display.Size() / display.Scale();
    const float screens = _start + (_end - _start) * value;
    // Only one axis is written. The other keeps its current value, so a second variable can move
    // the rect along it at the same time.
    Vector2 position = fields.Rect().AnchoredPosition();
    if (_direction == Direction::Horizontal) {
      position.x = from.x + screens * screen.x;
    } else {
      position.y = from.y + screens * screen.y;
    }
    // The starting place is already in `from`, so the result goes out as Absolute; Relative would
    // add it a second time.
    fields.SetAnchoredPosition(position, AnimationSpaceReference::Absolute);
  }
};
ASSET(ScreenTranslationAnimationVariable)

// Makes an animation last.
class EmptyAnimationVariable : public AnimationVariable {
  // Its duration still counts in GetMaxDuration: beside a fade of 1 second, an empty variable of 3
  // seconds delays the end to 3.
  FIELDS(EmptyAnimationVariable, AnimationVariable)
  void SetVariable(ObjectFields&, float) const override {}
};
ASSET(EmptyAnimationVariable)

}  // namespace

void AnimationVariable::ApplyAnimation(ObjectFields& fields, float time) const {
  // A duration of zero would divide by zero, so such a variable changes nothing.
  if (_duration != 0) SetVariable(fields, time / _duration);
}

void AnimationVariableWithCurve::ApplyAnimation(ObjectFields& fields, float time) const {
  // With a delay of 0.5 and a duration of 2, time 1.5 reads the curve at 0.5. During the delay the
  // position is negative, and it goes above 1 while a longer variable keeps the animation running.
  if (_duration != 0) SetVariable(fields, _curve.At((time - _delay) / _duration));
}

void AnimationData::ApplyAnimation(ObjectFields& fields, float time) const {
  for (const auto& variable : _variables) variable->ApplyAnimation(fields, time);
}

// The longest variable, delay included, sets the length. Without variables it is 0, and the timer
// then emits a single 0 and completes.
float AnimationData::GetMaxDuration() const {
  float longest = 0;
  for (const auto& variable : _variables) longest = std::max(longest, variable->TotalDuration());
  return longest;
}

// ---------------------------------------------------------------- Of what

ObjectFields::ObjectFields(Engine::Rect& rect)
    : StartingAnchoredPosition(rect.AnchoredPosition()),
      StartingScale(rect.Scale().x, rect.Scale().y),
      _rect(&rect),
      _canvasGroup(rect.Object()->Get<Engine::Group>()) {
  // The group is preferred, and the graphic is looked up only without one. With neither, SetAlpha
  // does nothing.
  if (_canvasGroup) {
    _startingAlpha = _canvasGroup->Alpha();
  } else if ((_image = rect.Object()->Get<Engine::Graphic>())) {
    _startingAlpha = _image->Alpha();
  }
}

// Goes back to the values taken in the constructor, so whatever else has moved, scaled or faded
// the object since then is undone too.
void ObjectFields::Reset() {
  SetAnchoredPosition(StartingAnchoredPosition, AnimationSpaceReference::Absolute);
  SetScale(StartingScale);
  SetAlpha(_startingAlpha);
}

void ObjectFields::SetAlpha(float alpha) {
  if (_canvasGroup) {
    _canvasGroup->SetAlpha(alpha);
  } else if (_image) {
    _image->SetAlpha(alpha);
  }
}

void ObjectFields::SetAnchoredPosition(Vector2 value, AnimationSpaceReference space) {
  _rect->SetAnchoredPosition(space == AnimationSpaceReference::Relative ? StartingAnchoredPosition + value : value);
}

// Animations are flat: the depth scale stays as it is.
void ObjectFields::SetScale(Vector2 value) { _rect->SetScale({value.x, value.y, _rect->Scale().z}); }

// ---------------------------------------------------------------- When

Observable<float> ObservableTimer::IntervalDeltaTimeObservable() const {
  // The filter holds the shared flag itself, so Pause and Resume also reach streams that are
  // already running. Paused frames are dropped, and their time is never added.
  return EveryFrame() | Where([paused = _paused] { return !*paused; }) |
         Map([] { return static_cast<float>(Game::Current().Clock().Delta()); });
}

// With a duration of 1 and frames of 0.4 it emits 0, 0.4 and 0.8; the sum of 1.2 is cut off and 1
// comes instead. Animations thus end exactly on their last value, whatever the frame rate. A pause
// left from before is lifted first.
Observable<float> ObservableTimer::CumulativeTimeObservable(float duration, float start) {
  Resume();
  if (duration <= start) return Just(duration);
  return Concat(IntervalDeltaTimeObservable() | Scan(start, [](float sum, float delta) { return sum + delta; }) |
                    StartWith(start) | TakeWhile([duration](float sum) { return sum < duration; }),
                Just(duration));
}

void Animator::Init(Engine::Rect& rect, Ref<AnimationData> opening, Ref<AnimationData> closing,
                    Ref<AnimationData> overriding) {
  _objectFields.emplace(rect);
  _openingAnimation = std::move(opening);
  _closingAnimation = std::move(closing);
  _overridingAnimation = std::move(overriding);
}

void Animator::StartOpeningAnimation(Action onCompleted) {
  StartAnimation(_openingAnimation, AnimationType::Opening, std::move(onCompleted));
}
void Animator::StartClosingAnimation(Action onCompleted) {
  StartAnimation(_closingAnimation, AnimationType::Closing, std::move(onCompleted));
}
void Animator::StartOverridingAnimation(Action onCompleted) {
  StartAnimation(_overridingAnimation, AnimationType::Overriding, std::move(onCompleted));
}

// The order matters: cancelling the run before sets the state to Idle, which must not come after
// the new Start. The reset then makes each animation begin from the starting look and not from
// where the last one stopped.
void Animator::StartAnimation(const Ref<AnimationData>& data, AnimationType type, Action onCompleted) {
  _animation.Clear();
  _objectFields->Reset();
  SetState(type, AnimationEvent::Start);
  // A missing animation still goes through Start and End within this call, so Drive shows or hides
  // the screen all the same.
  if (!data) {
    SetState(type, AnimationEvent::End);
    return onCompleted();
  }
  const auto idle = [this] { SetState(AnimationType::Idle, AnimationEvent::None); };
  _animation.Set(_timer.CumulativeTimeObservable(data->GetMaxDuration(), 0) | Engine::DoOnCancel(idle) |
                 Subscribe(
                     [=, this](float time) {
                       SetState(type, AnimationEvent::Running);
                       Single<Engine::Rest>().Stir();
                       data->ApplyAnimation(*_objectFields, time);
                     },
                     [](const std::exception_ptr& error) { Engine::LogException(error); },
                     [=, this] {
                       // The callback comes last because it may start another animation; setting
                       // Idle after it would overwrite that one's state.
                       SetState(type, AnimationEvent::End);
                       idle();
                       onCompleted();
                     }));
}

// ---------------------------------------------------------------- Of a screen

void AnimatorComponent::OnCreated() {
  // Done even without a controller, since the Start methods can also be called directly.
  _animator.Init(Engine::Rect::Of(*this), _opening, _closing, _overriding);
  if (_controller == AnimatorControllerType::None) return;
  auto& displayer = Object()->RequireUpward<Navigation::IScreenDisplayer>(true);
  // Only the component on the displayer's own object drives it; those further down just play
  // along. Drive comes first so that the state is already watched when ListenTo can start an
  // animation.
  if (Object()->Get<Navigation::IScreenDisplayer>()) Drive(displayer);
  ListenTo(displayer);
}

void AnimatorComponent::ListenTo(Navigation::IScreenDisplayer& displayer) {
  displayer.Element()->Animation() | Subscribe(Lifetime(), [this](AnimationType type) {
    if (type == AnimationType::Opening) StartOpeningAnimation();
    if (type == AnimationType::Closing) StartClosingAnimation();
    if (type == AnimationType::Overriding) StartOverridingAnimation();
  });
}

// The screen is shown at the start of opening, to be visible while it plays, but hidden only at
// the end of closing. The element hears of the end after that. A run that is cut short has no End,
// so it neither hides nor reports.
void AnimatorComponent::Drive(Navigation::IScreenDisplayer& displayer) {
  StateProperty() | Subscribe(Lifetime(), [&displayer](const AnimationState& state) {
    const auto [type, event] = state;
    if (type == AnimationType::Opening && event == AnimationEvent::Start) displayer.Show();
    if (event != AnimationEvent::End) return;
    if (type == AnimationType::Closing) displayer.Hide();
    displayer.Element()->OnAnimationEnd();
  });
}

}  // namespace Virazaz::Animation
