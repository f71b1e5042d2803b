/*
 * Lets developers start a guided objective from the debug canvas and follow its progress in the
 * log.
 */
#include "game/devtools/DebugCanvas.h"
#include "game/foundation/logging/Logs.h"
#include "game/tutorials/tours/GuidedObjective.h"

namespace {

class StartGuidedObjectiveDebugButton : public BaseButton {
  Ref<GuidedObjective> _guidedObjectiveToStart;
  FIELDS(StartGuidedObjectiveDebugButton, BaseButton, _guidedObjectiveToStart)

  void OnClick() override {
    Single<GuidedObjectiveController>().Start(*_guidedObjectiveToStart);
    // Takes the canvas away so that it does not cover the objective just started.
    DebugCanvas::Hide();
  }
};
COMPONENT(StartGuidedObjectiveDebugButton)

class GuidedObjectiveDebugger : public Component {
  void OnCreated() override {
    // Outside development builds the object is already going, so nothing is subscribed.
    if (!StaysOnlyInDevelopment(*this)) return;
    const GuidedObjectiveController& guiding = Single<GuidedObjectiveController>();
    // Both subscriptions end with this component. An empty objective or step is logged too, so the
    // log also shows when guiding stops.
    guiding.CurrentObjective() | Subscribe(Lifetime(), [](const Ref<GuidedObjective>& objective) {
      Logs::GuidedUser.Write(objective ? "Current: " + objective->Id() : "No objective!");
    });
    guiding.CurrentStep() | Subscribe(Lifetime(), [](const std::optional<GuidedObjective::Step>& step) {
      Logs::GuidedUser.Write(step ? Format("Step: {0} ({1})", step->GetTranslatedString(), step->EndTrigger)
                                  : "Unknown step!");
    });
  }
};
COMPONENT(GuidedObjectiveDebugger)

}  // namespace
