#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Button.h"
#include "game/foundation/Engine.h"
#include "game/ui/views/ElementWithParticlesView.h"

class GuidedTourManager;

// Shows the steps that a tour has on this screen: a popup, a page, a small popup or the home page.
//
//   <GuidedTourScreen triggeredOnStart="true">
//     <guidedTourTargets>
//       <item objectiveId="services_activate" step="1" nextStepButtons="#Services" highLightedObject="#Services"/>
//     </guidedTourTargets>
//   </GuidedTourScreen>
class GuidedTourScreen : public Component {
 public:
  struct GuidedTourTarget {
    std::string ObjectiveId;
    int Step = 0;  // from 0
    std::vector<Ref<Engine::Button>> NextStepButtons;
    std::vector<Ref<Engine::Button>> ExitButtons;  // beside those of header and footer
    Ref<Engine::Object> HighLightedObject;         // may be missing
    HighlightSize HighlightParticlesSize = HighlightSize::Medium;
    bool NextStepIsInSameGuidedTourScreen = false;
    int JumpToStepAfterNextStep = -1;  // instead of the next one

    FIELDS(GuidedTourTarget, void, (ObjectiveId, "objectiveId"), (Step, "step"), (NextStepButtons, "nextStepButtons"),
           (ExitButtons, "exitButtons"), (HighLightedObject, "highLightedObject"),
           (HighlightParticlesSize, "highlightParticlesSize"),
           (NextStepIsInSameGuidedTourScreen, "nextStepIsInSameGuidedTourScreen"),
           (JumpToStepAfterNextStep, "jumpToStepAfterNextStep"))
  };

  int Id() const { return _id; }
  bool IsNotOnCVPopup() const;
  const std::vector<GuidedTourTarget>& GuidedTourTargets() const { return _guidedTourTargets; }
  const GuidedTourTarget* GetGuidedTourTarget(std::string_view objectiveId, int step) const;
  bool IsGuidedScreenActive() const;  // the current step is one of its own

  void StartGuidedTour();
  void StartGuidedTourIfNeeded();
  void StartAfterReset();  // it is in front again
  void JumpToStep(int step);

  // Buttons that are there only at run time. They belong to the current step, and come back with it; by themselves they
  // lead on at once.
  void AddNextStepButton(Engine::Button& nextStepButton, bool addNextStepActionAutomatically = true);
  void AddExitButton(Engine::Button& button);

  void UnregisterGuidedTourButtonAction() { _nextStepActions.Clear(); }
  void UnregisterExitButtons() { _exitActions.Clear(); }

  FIELDS(GuidedTourScreen, Component, _guidedTourTargets, _guidedToursToIgnore, _triggeredOnStart)

 protected:
  void OnCreated() override;
  void OnStart() override { StartAfterReset(); }

  virtual std::vector<Ref<Engine::Button>> GetNextStepButtons() const;
  virtual Engine::Object* GetHighLightedObject() const;

 private:
  struct LateButton {
    Ref<Engine::Button> button;
    std::string objectiveId;
    int step = 0;
  };

  const GuidedTourTarget* CurrentGuidedTourTarget() const;
  void ShowHighlight(const GuidedTourTarget& target) const;
  void RegisterGuidedTourButtonAction(Engine::Button& button);
  void InitExitButtons(const GuidedTourTarget& target);
  void GoToNextGuidedTourStep();
  void StartGuidedTourIfNeededAfterOneFrame();

  std::vector<GuidedTourTarget> _guidedTourTargets;
  std::vector<std::string> _guidedToursToIgnore;
  bool _triggeredOnStart = false;

  int _id = 0;
  std::vector<LateButton> _lateButtons;
  Engine::Lifetime _nextStepActions;
  Engine::Lifetime _exitActions;
};
