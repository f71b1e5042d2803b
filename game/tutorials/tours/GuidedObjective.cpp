/*
 * Runs one guided objective at a time and publishes two observable values, the objective and its
 * current step, for others to follow. Start sets the objective and shows step 0, and IncreaseStep
 * moves on until ShowStep runs past the last index and ends it. Cancel only asks the player; End
 * follows on a yes.
 */
#include "game/tutorials/tours/GuidedObjective.h"

#include <algorithm>

#include "game/ui/dialogs/PopupModel.h"

using Vudide::LocalizedString;

ASSET(GuidedObjective)
ASSET(GuidedObjectivesLibrary)

GuidedObjective* GuidedObjectivesLibrary::GetObjectiveWithKey(std::string_view key) const {
  const auto objective = std::ranges::find_if(_objectives, [key](const auto& one) { return one->Id() == key; });
  return objective == _objectives.end() ? nullptr : objective->Get();
}

void GuidedObjectiveController::Start(GuidedObjective& guidedObjective) {
  if (_currentObjective.Value().Get() == &guidedObjective) return;
  // Must come before ShowStep, which reads the steps from the current objective.
  _currentObjective.SetValue(&guidedObjective);
  ShowStep(0);
}

void GuidedObjectiveController::IncreaseStep() {
  if (IsGuidingInProgress()) ShowStep(_stepIndex + 1);
}

void GuidedObjectiveController::ShowStep(std::size_t index) {
  const auto& steps = _currentObjective.Value()->Steps();
  // With three steps, index 3 ends the objective; an empty list ends it at index 0.
  if (index >= steps.size()) return End();
  _stepIndex = index;
  _currentStep.SetValue(steps[index]);
}

void GuidedObjectiveController::End() {
  _currentStep.SetValue(std::nullopt);
  _currentObjective.SetValue(nullptr);
}

void GuidedObjectiveController::Cancel() {
  if (IsAsking()) return;
  _question = Popup::Create(PopupModels::Instance().ConfirmationModel())
                  .SetTitle(LocalizedString::FromKey("BaseTranslation/GuidedTour"))
                  .SetMessage(LocalizedString::FromKey("GuidedTour/Quit"))
                  .SetYesAndNo([this] { End(); })
                  .Show();
}
