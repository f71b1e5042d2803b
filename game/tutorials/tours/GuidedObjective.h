#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "game/tutorials/tours/GuidedTour.h"
#include "game/ui/dialogs/Popup.h"

// A short task that the guide walks the player through: at each step one control glows, and a tap on any other asks
// whether to leave. A step ends with a control whose NamedTrigger it names.
class GuidedObjective : public Engine::Asset {
 public:
  struct Step : GuidedStep {
    std::string EndTrigger;
    FIELDS(Step, GuidedStep, (EndTrigger, "endTrigger"))
  };

  const std::string& Id() const { return _id; }  // the objective's app name
  const std::vector<Step>& Steps() const { return _steps; }

  FIELDS(GuidedObjective, Engine::Asset, _id, _steps)

 private:
  std::string _id;
  std::vector<Step> _steps;
};

class GuidedObjectivesLibrary : public Engine::Asset {
 public:
  const std::vector<Ref<GuidedObjective>>& Objectives() const { return _objectives; }
  GuidedObjective* GetObjectiveWithKey(std::string_view key) const;  // null when there is none

  FIELDS(GuidedObjectivesLibrary, Engine::Asset, _objectives)

 private:
  std::vector<Ref<GuidedObjective>> _objectives;
};

// Single<GuidedObjectiveController>()
class GuidedObjectiveController {
 public:
  using Step = GuidedObjective::Step;

  const ReadOnlyProperty<Ref<GuidedObjective>>& CurrentObjective() const { return _currentObjective; }
  const ReadOnlyProperty<std::optional<Step>>& CurrentStep() const { return _currentStep; }
  bool IsGuidingInProgress() const { return static_cast<bool>(_currentObjective.Value()); }

  void Start(GuidedObjective& guidedObjective);
  void IncreaseStep();  // past the last one it ends
  void End();
  void Cancel();  // asks the player, once
  bool IsAsking() const { return static_cast<bool>(_question); }

 private:
  void ShowStep(std::size_t index);

  Property<Ref<GuidedObjective>> _currentObjective;
  Property<std::optional<Step>> _currentStep;
  std::size_t _stepIndex = 0;
  Ref<Popup> _question;
};
