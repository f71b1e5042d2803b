// What the category of an airport means, in two short animations.
#include "game/services/TrackingTools.h"
#include "game/tutorials/firstrun/ATutoElement.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/home/AndroidExit.h"
#include "game/ui/navigation/NamedAnimator.h"

namespace {

// It goes on when it has been seen, and can then be seen again.
class TutoCategoryExplanationAnimation : public Component {
 public:
  // Also serves as the replay: it locks the next button and hides the replay button again, so each
  // run starts from the same state.
  void StartAnimation() {
    DisableNextButton();
    SetReplayButtonVisibility(false);
    _explanationAnimator->Play(AnimationName);
  }

  FIELDS(TutoCategoryExplanationAnimation, Component, _explanationAnimator, _nextButton, _replayButton)
  OPERATIONS(TutoCategoryExplanationAnimation, StartAnimation, ActivateNextButton, DisableNextButton)

 private:
  static constexpr const char* AnimationName = "Explanation01_01";
  static constexpr double ReplayDelay = 1.5;  // seconds

  // The object is switched on before its delayed start, so both buttons are put away here for the
  // time in between.
  void OnEnabled() override { Wait(); }
  void Wait() {
    DisableNextButton();
    SetReplayButtonVisibility(false);
  }

  // Nothing in this class calls it; it is offered by name in OPERATIONS. The next button works at
  // once, and the replay button follows 1.5 seconds later.
  void ActivateNextButton() {
    _nextButton->Enable(true);
    _replay.Set(Timer(Engine::Seconds(ReplayDelay)) | Subscribe([this] { SetReplayButtonVisibility(true); }));
  }
  void DisableNextButton() { _nextButton->Enable(false); }
  void SetReplayButtonVisibility(bool visible) {
    // Drops a timer that is still running, which would otherwise show the replay button in the
    // middle of a new run.
    _replay.Clear();
    _replayButton->SetActive(visible);
  }

  Ref<NamedAnimator> _explanationAnimator;
  Ref<UIElementToggler> _nextButton;
  Ref<Engine::Object> _replayButton;
  LifetimeSlot _replay;
};
COMPONENT(TutoCategoryExplanationAnimation)

// One at a time.
class TutoCategoryExplanationSteps : public Component {
 public:
  void StartAnimation(std::size_t index, double delay) {
    // Switches off the others along with showing the chosen one.
    for (std::size_t i = 0; i < _animations.size(); ++i) _animations[i]->Object()->SetActive(i == index);
    _starting = Start(StartLater(_animations.at(index), delay));
  }

  FIELDS(TutoCategoryExplanationSteps, Component, _animations)

 private:
  // The Ref is taken by value, so the coroutine holds its own copy across the wait; a reference
  // could be dangling by then.
  static Routine StartLater(Ref<TutoCategoryExplanationAnimation> animation, double delay) {
    co_await Seconds(delay);
    animation->StartAnimation();
  }

  std::vector<Ref<TutoCategoryExplanationAnimation>> _animations;
  RoutineHandle _starting;
};
COMPONENT(TutoCategoryExplanationSteps)

class TutoCategoryExplanation : public ATutoElement {
  Ref<TutoCategoryExplanationSteps> _steps;

  FIELDS(TutoCategoryExplanation, ATutoElement, _steps)
  OPERATIONS(TutoCategoryExplanation, ContinueExplanation)

  void OnCreated() override {
    ATutoElement::OnCreated();
    // Stays disabled through both animations, until Advance.
    AndroidExit::SetBackButtonDisabled(true);
  }

  void SetIlsabet() override {
    Say("Popup/Tuto/CategoryExplanation/Ilsabet/First");
    _steps->StartAnimation(0, 1.5);
  }

  // The second half, on the same slide: new words, and the other animation after 1.7 seconds.
  void ContinueExplanation() {
    TrackingTools::TrackEvent("step10_hub_tutocat_1");
    Say("Popup/Tuto/CategoryExplanation/Ilsabet/Second");
    _steps->StartAnimation(1, 1.7);
  }

  void Advance() override {
    TrackingTools::TrackEvent("step11_hub_tutocat_2");
    // Undoes what OnCreated did, before the tutorial moves on.
    AndroidExit::SetBackButtonDisabled(false);
    GoOn();
  }
};
COMPONENT(TutoCategoryExplanation)

}  // namespace
