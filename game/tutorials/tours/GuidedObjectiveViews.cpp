// What the screens have of a guided objective: its buttons, the guide, and what holds back all else.
#include "engine/ui/Selectable.h"
#include "game/foundation/settings/Connection.h"
#include "game/services/CrashlyticsCustomKeys.h"
#include "game/tutorials/tours/GuidedObjective.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/HighlanderCanvas.h"
#include "game/ui/micro/MicroPopup.h"
#include "game/ui/navigation/InputBlocker.h"
#include "game/ui/navigation/ScreenDisplayer.h"

namespace {

using Step = GuidedObjectiveController::Step;

GuidedObjectiveController& Guiding() { return Single<GuidedObjectiveController>(); }
// A change straight from one objective to another keeps this true, and Distinct then passes
// nothing on, so subscribers see only beginnings and ends.
Observable<bool> IsGuiding() {
  return Guiding().CurrentObjective() | Map([](const auto& objective) { return static_cast<bool>(objective); }) |
         Distinct();
}

// ---------------------------------------------------------------- What may be tapped

class IGuidedObjectiveInteractable {
 public:
  virtual ~IGuidedObjectiveInteractable() = default;
  virtual bool Interactable() const = 0;
};

// At every step.
class GuidedObjectiveInteractable : public Component, public IGuidedObjectiveInteractable {
  FIELDS(GuidedObjectiveInteractable, Component)
  bool Interactable() const override { return true; }
};
COMPONENT(GuidedObjectiveInteractable)

// Its button ends the steps that name the trigger beside it.
class GuidedObjectiveNextStepButton : public Component, public IGuidedObjectiveInteractable {
  bool _displayParticles = true;
  FIELDS(GuidedObjectiveNextStepButton, Component, _displayParticles)

  bool Interactable() const override { return _isAwaited; }

  void OnCreated() override {
    const std::string& trigger = Object()->Require<Virazaz::Navigation::NamedTrigger>().Trigger();
    // An empty step, as after End, maps to false and so takes the click and the glow away. Two
    // steps in a row with the same trigger stay true: Distinct passes nothing on, and the click
    // handler already in place serves the second step too.
    Guiding().CurrentStep() |
        Map([&trigger](const std::optional<Step>& step) { return step && step->EndTrigger == trigger; }) | Distinct() |
        Subscribe(Lifetime(), [this](bool isAwaited) { Await(isAwaited); });
  }

  void Await(bool isAwaited) {
    _isAwaited = isAwaited;
    // Handler and particles of the last call go first on both paths, so repeated calls never pile
    // up two handlers, which would skip a step for each click.
    _clicks.Clear();
    if (const Ref particles = std::exchange(_particles, nullptr)) particles->Destroy();
    if (!isAwaited) return;
    Object()->Require<Engine::Button>().Clicked().Add(_clicks, [] { Guiding().IncreaseStep(); });
    if (_displayParticles) _particles = Doors::MakeHighlightParticles(*Object());
  }

  bool _isAwaited = false;
  // Holds the click handler only while the button is awaited; clearing it unsubscribes.
  Engine::Lifetime _clicks;
  Ref<Engine::Object> _particles;
};
COMPONENT(GuidedObjectiveNextStepButton)

// A dialog may be answered, and a tap beside it is none beside the way.
class InputBlockerGuidedObjectiveWhitelist : public Component, public Virazaz::IInputBlockerAlteration {
  FIELDS(InputBlockerGuidedObjectiveWhitelist, Component)
  void AlterInputBlocker(Virazaz::InputBlocker& blocker) override {
    // The mark goes on the blocker itself, so ShouldPreventInput lets a tap on it through.
    // GetOrAdd keeps it to one mark when the same blocker comes by again.
    blocker.Object()->GetOrAdd<GuidedObjectiveInteractable>();
  }
};
COMPONENT(InputBlockerGuidedObjectiveWhitelist)

// ---------------------------------------------------------------- All else asks whether to leave

class GuidedObjectivePreventer : public Component, public Virazaz::IInputModulePreventer {
 public:
  // Walks from the pressed object up through its parents, so a mark on a dialog covers all that
  // lies in it. A mark that says no does not stop the walk, since another one on the same object
  // or higher up may still let the tap through.
  static bool ShouldPreventInput(const Engine::Object& pressed) {
    for (const Engine::Object* object = &pressed; object; object = object->Parent()) {
      for (const auto* guided : object->GetAll<IGuidedObjectiveInteractable>()) {
        if (guided->Interactable()) return false;
      }
    }
    // No mark allowed the tap. It is held back only when it falls on or within something
    // selectable, so a tap on plain background raises no question; anything within a MicroPopup
    // goes through as well.
    return pressed.GetUpward<Engine::Selectable>() && !pressed.GetUpward<MicroPopup>();
  }

  FIELDS(GuidedObjectivePreventer, Component)

 private:
  const ReadOnlyProperty<bool>& IsEnabled() const override { return _isEnabled; }
  bool PreventInputs(const std::vector<Engine::Object*>& pressed) override {
    // One object that must be held back is enough to hold back the whole press; null entries don't
    // count.
    return std::ranges::any_of(pressed, [](const auto* object) { return object && ShouldPreventInput(*object); });
  }

  // Follows the objective and not the step, so it stays true from Start to End without a gap
  // between steps.
  ReadOnlyProperty<bool> _isEnabled = IsGuiding() | ToProperty();
};
COMPONENT(GuidedObjectivePreventer)

class GuidedObjectiveExitTrigger : public Component {
  FIELDS(GuidedObjectiveExitTrigger, Component)

  void OnStart() override {
    Object()->RequireUpward<Virazaz::PreventableInputModule>().OnInputPrevented() |
        Subscribe(Lifetime(), [](const Virazaz::IInputModulePreventer* preventer) {
          // The module names the preventer that stopped the input, and others may have done so for
          // reasons of their own. Only presses stopped by this one bring up the question, and
          // Cancel ignores further ones while it is open.
          if (dynamic_cast<const GuidedObjectivePreventer*>(preventer)) Guiding().Cancel();
        });
  }
};
COMPONENT(GuidedObjectiveExitTrigger)

// ---------------------------------------------------------------- The guide

class GuidedObjectiveIlsabetDisplayer : public Component {
  Ref<Engine::Object> _ilsabet;
  FIELDS(GuidedObjectiveIlsabetDisplayer, Component, _ilsabet)

  void OnStart() override {
    IsGuiding() | Subscribe(Lifetime(), [this](bool isGuiding) {
      // The old copy goes before a new one is made, so two guides never stand side by side.
      // _ilsabet is only the pattern and is never shown or destroyed here.
      if (const Ref shown = std::exchange(_shown, nullptr)) shown->Destroy();
      if (isGuiding) _shown = _ilsabet->Copy(Ref(HighlanderCanvas::Instance())->Overlays());
    });
  }

  Ref<Engine::Object> _shown;
};
COMPONENT(GuidedObjectiveIlsabetDisplayer)

class GuidedObjectiveIlsabetTextView : public Component {
  FIELDS(GuidedObjectiveIlsabetTextView, Component)

  void OnStart() override {
    Guiding().CurrentStep() | Subscribe(Lifetime(), [this](const std::optional<Step>& step) {
      // An empty step leaves the last text standing. End clears the step before the objective, so
      // the guide is still up at that moment and would otherwise show a blank.
      if (step) Object()->Require<Engine::Label>().SetText(step->GetTranslatedString());
    });
  }
};
COMPONENT(GuidedObjectiveIlsabetTextView)

// ---------------------------------------------------------------- Whom the rest of the game asks

class GuidedObjectiveDoors : public Component {
  Ref<GuidedObjectivesLibrary> _library;
  FIELDS(GuidedObjectiveDoors, Component, _library)

  void OnCreated() override {
    Doors::GuidedObjectiveInProgress.Open(Lifetime(), [] { return Guiding().IsGuidingInProgress(); });
    Doors::GuidedObjectiveIds.Open(Lifetime(), [this] {
      std::vector<std::string> ids;
      for (const auto& objective : _library->Objectives()) ids.push_back(objective->Id());
      return ids;
    });
    Doors::StartGuidedObjective.Open(Lifetime(), [this](const std::string& appName) {
      // A running guided tour has precedence: the request is dropped, not kept for later.
      if (!Doors::GuidedTourInProgress()) Guiding().Start(*Ref(_library->GetObjectiveWithKey(appName)));
    });
    // True only when this call has brought up the question, so the caller can tell whether the key
    // press was used.
    Doors::CancelGuidedObjective.Open(Lifetime(), [] {
      if (!Guiding().IsGuidingInProgress() || Guiding().IsAsking()) return false;  // the key closes the question
      Guiding().Cancel();
      return true;
    });
    Doors::LetObjectivesReachDialog.Open(Lifetime(), [](Engine::Object& dialog) {
      // The first mark lets taps inside the dialog through; the second component passes the same
      // mark on to the dialog's input blocker, which need not lie under the dialog.
      dialog.GetOrAdd<GuidedObjectiveInteractable>();
      dialog.GetOrAdd<InputBlockerGuidedObjectiveWhitelist>();
    });
    // Needs no check for a running objective, as End then just sets empty values again.
    Connection::OnLogout() | Subscribe(Lifetime(), [] { Guiding().End(); });
  }
};
COMPONENT(GuidedObjectiveDoors)

class GuidedObjectiveFirebaseEvents : public Component {
  FIELDS(GuidedObjectiveFirebaseEvents, Component)

  void OnStart() override {
    Guiding().CurrentObjective() | Subscribe(Lifetime(), [](const Ref<GuidedObjective>& objective) {
      // Written at the end too, so that later reports don't carry the id of an objective that is
      // over.
      CrashlyticsCustomKeys::SetGuidedTourKey(objective ? objective->Id() : "None");
    });
  }
};
COMPONENT(GuidedObjectiveFirebaseEvents)

}  // namespace
