/*
 * Shows and hides the controls around a step by listening to the manager. A step that is shown
 * opens the time for reading, in which the delay can be skipped; once it is ready to move on, the
 * skip button or the sign for the next step may appear. Funnel events put the skipping controls
 * away again. The controls keep no state of the funnel and ask the manager when they need it.
 */
#include "game/tutorials/funnels/StepControls.h"

#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/shared/SharedAssets.h"

COMPONENT(FunnelExitButton)
COMPONENT(TeachingFunnelDelaySkipper)

void FunnelExitButton::ClickAction() { TeachingFunnelManager::Instance().ExitFunnel(); }

void TeachingFunnelDelaySkipper::OnCreated() {
  RazezurudButton::OnCreated();
  // Must be found before the first EnableSkip, which uses it without a check.
  _button = &Object()->Require<Engine::Button>();
  TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
  EnableSkip(false);
  // The tap area is on from the moment a step is shown until it is ready to move on. Left on
  // longer, it would lie over the screen and take the taps meant for it.
  manager.CurrentStepObservable() | Subscribe(Lifetime(), [this] { EnableSkip(true); });
  manager.CurrentStepReadyToMoveOnObservable() | Subscribe(Lifetime(), [this] { EnableSkip(false); });
  manager.FunnelEvents() | Subscribe(Lifetime(), [this] { EnableSkip(false); });
}

// Turns itself off at once and doesn't wait for the ready signal, so a second tap doesn't ask
// again.
void TeachingFunnelDelaySkipper::SkipDelay() {
  TeachingFunnelManager::Instance().SkipDelayForStep();
  EnableSkip(false);
}

namespace {

// Some funnels may be left before they have begun.
class FunnelSkipButtonDisplayer : public Component {
  Ref<Engine::Object> _buttonObject;
  FIELDS(FunnelSkipButtonDisplayer, Component, _buttonObject)

  void OnCreated() override {
    _buttonObject->SetActive(false);
    TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
    // Each new step hides the button first; it comes back only through the ready signal below.
    manager.CurrentStepObservable() | Subscribe(Lifetime(), [this] { _buttonObject->SetActive(false); });
    manager.CurrentStepReadyToMoveOnObservable() |
        Subscribe(Lifetime(), [this, &manager](const TeachingFunnelManager::Step& step) {
          const auto& funnel = manager.CurrentFunnel();
          // Shown on the first step alone, and only if the funnel allows it. A funnel resumed at a
          // later step therefore doesn't offer it. A step that is ready implies that the funnel
          // has steps, so front() is valid after the check for a funnel.
          _buttonObject->SetActive(funnel && funnel->canBeSkipped && funnel->steps.front().id == step.id);
        });
    manager.FunnelEvents() | Subscribe(Lifetime(), [this] { _buttonObject->SetActive(false); });
  }
};
COMPONENT(FunnelSkipButtonDisplayer)

// Tells that a tap on the bubble leads on.
class TeachingFunnelNextStepIndicatorView : public Component {
  Ref<Engine::Object> _content;
  Ref<StringVariable> _nextStepDialogueTag;
  FIELDS(TeachingFunnelNextStepIndicatorView, Component, _content, _nextStepDialogueTag)

  void OnCreated() override {
    _content->SetActive(false);
    TeachingFunnelManager& manager = TeachingFunnelManager::Instance();
    manager.CurrentStepObservable() | Subscribe(Lifetime(), [this] { _content->SetActive(false); });
    manager.CurrentStepReadyToMoveOnObservable() |
        Subscribe(Lifetime(), [this](const TeachingFunnelManager::Step& step) {
          // Steps that end by something other than this tag keep the sign hidden, since a tap on
          // the bubble wouldn't lead on.
          _content->SetActive(step.endStepTrigger == _nextStepDialogueTag->Value());
        });
  }
};
COMPONENT(TeachingFunnelNextStepIndicatorView)

// On a popup that the player has only opened for the funnel.
class TeachingFunnelPopupCloserOnSkip : public Component {
  std::string _funnelLabel;
  FIELDS(TeachingFunnelPopupCloserOnSkip, Component, _funnelLabel)

  void OnStart() override {
    TeachingFunnelManager::Instance().FunnelEvents() | Subscribe(Lifetime(), [this](const FunnelEvent& event) {
      // The label keeps the popup open when some other funnel is skipped. A funnel that reaches
      // its end leaves the popup open too.
      if (event.state == TeachingFunnelState::Skipped && event.funnel.label == _funnelLabel) {
        CVPopupManager::ClosePopup();
      }
    });
  }
};
COMPONENT(TeachingFunnelPopupCloserOnSkip)

}  // namespace
