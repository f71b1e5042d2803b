/*
 * Shows the steps of the running tour that belong to one screen. The manager holds the tour and
 * the step number; the screen looks up the target that matches both, lights it and hooks its
 * buttons. A click on an awaited button unhooks everything, moves the manager's step and, if the
 * next step is here too, starts the screen again a frame later. Buttons that lead away ask first
 * whether the tour shall end. Variants for header and footer buttons, rows that hand over their
 * own buttons, and the source of the sparkles follow at the end.
 */
#include "game/tutorials/tours/GuidedTourScreen.h"

#include <algorithm>
#include <limits>

#include "game/foundation/logging/Logs.h"
#include "game/tutorials/tours/GuidedTourManager.h"
#include "game/ui/Doors.h"
#include "game/ui/footers/FooterSwitches.h"
#include "game/ui/home/HeaderResources.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/popups/Footer.h"
#include "game/ui/popups/HeaderHandler.h"
#include "game/ui/rewards/ParticleHelpers.h"

COMPONENT(GuidedTourScreen)

namespace {

// Needs a manager in the scene, so ask IsTourInProgress() first, which copes with there being
// none.
GuidedTourManager& Tours() { return *Ref(GuidedTourManager::Instance()); }
bool IsTourInProgress() { return GuidedTourManager::Instance() && Tours().InProgress(); }

void SetLightSize(const Engine::Object& light, HighlightSize size) {
  constexpr float UnitsOfOne = 128;
  light.Require<Engine::ParticleSet>().SetParticleSize(ElementWithParticlesView::GetSize(size) * UnitsOfOne);
}

}  // namespace

void GuidedTourScreen::OnCreated() {
  // Not with the game's dice, which would fall otherwise then.
  _id = Random().Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max());
}

bool GuidedTourScreen::IsNotOnCVPopup() const { return !Object()->Get<CVPopup>() && !Object()->Get<CVPopupCat>(); }

// ---------------------------------------------------------------- Its steps

const GuidedTourScreen::GuidedTourTarget* GuidedTourScreen::GetGuidedTourTarget(std::string_view objectiveId,
                                                                                int step) const {
  // The first match wins. The pointer leads into the screen's own list and holds as long as that
  // list isn't changed.
  const auto target = std::ranges::find_if(_guidedTourTargets, [&](const GuidedTourTarget& one) {
    return one.ObjectiveId == objectiveId && one.Step == step;
  });
  return target == _guidedTourTargets.end() ? nullptr : &*target;
}

const GuidedTourScreen::GuidedTourTarget* GuidedTourScreen::CurrentGuidedTourTarget() const {
  // The manager keeps tour and step after the end, so a target found here doesn't mean that a tour
  // runs.
  return GetGuidedTourTarget(Tours().CurrentGuidedTour().ObjectiveId, Tours().CurrentStep());
}

bool GuidedTourScreen::IsGuidedScreenActive() const { return IsTourInProgress() && CurrentGuidedTourTarget(); }

void GuidedTourScreen::StartAfterReset() {
  // Without the flag the screen waits until someone calls one of the start methods.
  if (_triggeredOnStart) StartGuidedTourIfNeeded();
}

void GuidedTourScreen::StartGuidedTourIfNeeded() {
  // A tour that has gone beyond its last step still counts as in progress until the frame ends;
  // IsAtStep() keeps it from being shown in that gap.
  if (!IsTourInProgress() || !Tours().IsAtStep()) return;
  // The list of ignored tours counts on this way only; a direct call of StartGuidedTour() doesn't
  // look at it.
  if (std::ranges::count(_guidedToursToIgnore, Tours().CurrentGuidedTour().ObjectiveId) == 0) StartGuidedTour();
}

void GuidedTourScreen::StartGuidedTour() {
  const std::string& tour = Tours().CurrentGuidedTour().ObjectiveId;
  const GuidedTourTarget* target = CurrentGuidedTourTarget();
  if (!target) {
    // The player may go wherever he likes.
    return Logs::GuidedUser.Warning()
        .Append("There is no guided tour target on this screen for this step. Cannot Start Guided Tour: " + tour)
        .Separate()
        .Append(Format("step: {0}", Tours().CurrentStep()))
        .Separate()
        .Write("screen: " + Object()->Name());
  }
  Logs::GuidedUser.Write(Format("Start {0}, step: {1}", tour, target->Step));
  Tours().SetCurrentGuidedTourScreen(*this);
  ShowHighlight(*target);
  Tours().DisplayGuidedTourIlsabet();

  // Cleared before the hooks are set, so that a screen started twice for the same step doesn't
  // keep the old hooks beside the new ones.
  UnregisterGuidedTourButtonAction();  // it may be shown already
  for (const auto& button : GetNextStepButtons()) RegisterGuidedTourButtonAction(*button);
  InitExitButtons(*target);
}

void GuidedTourScreen::GoToNextGuidedTourStep() {
  // Taken before GoToStep(), since the lookup follows the manager's step and would give the next
  // target afterwards. The fields read below are still those of the step just done.
  const GuidedTourTarget* target = CurrentGuidedTourTarget();
  UnregisterGuidedTourButtonAction();
  UnregisterExitButtons();
  // Step 0 is a valid goal, hence the comparison with 0. From step 2, a jump value of -1 leads to
  // 3, and one of 5 leads to 5.
  const bool jumps = target && target->JumpToStepAfterNextStep >= 0;
  Tours().GoToStep(jumps ? target->JumpToStepAfterNextStep : Tours().CurrentStep() + 1);
  if (target && target->NextStepIsInSameGuidedTourScreen) StartGuidedTourIfNeededAfterOneFrame();
}

void GuidedTourScreen::JumpToStep(int step) {
  // An unknown step is turned down before anything is unhooked, so the step being shown stays as
  // it is.
  if (std::ranges::find(_guidedTourTargets, step, &GuidedTourTarget::Step) == _guidedTourTargets.end()) {
    return Logs::GuidedUser.Error().Write(
        Format("Cannot jump to step: {0}. Step not included in this guidedTourScreen", step));
  }
  UnregisterGuidedTourButtonAction();
  UnregisterExitButtons();
  Tours().GoToStep(step);
  // No flag is asked here, unlike after a click: the step was just found in this screen's list.
  StartGuidedTourIfNeededAfterOneFrame();
}

void GuidedTourScreen::StartGuidedTourIfNeededAfterOneFrame() {
  Start([this]() -> Routine {
    // The conditions are tested after the wait, so a tour that has ended with this frame is not
    // shown again.
    co_await Engine::EndOfFrame();
    StartGuidedTourIfNeeded();
  });
}

void GuidedTourScreen::ShowHighlight(const GuidedTourTarget& target) const {
  Engine::Object* highlighted = GetHighLightedObject();
  Engine::Object& light = Tours().HighLightParticlesInstance(highlighted ? *highlighted : *Object());
  // All screens share one light. A step with nothing to highlight must switch it off, or it would
  // go on shining for the step before.
  light.SetActive(highlighted != nullptr);
  if (!highlighted) return;
  light.Require<RenderQueueModifier>().SetWidget(highlighted->GetDownward<Engine::Graphic>(true));
  SetLightSize(light, target.HighlightParticlesSize);
  // The centre of the local rectangle, not its origin, so the pivot doesn't matter: with x from 0
  // to 200 and y from -50 to 0 the light stands at (100, -25).
  const Vector2 middle = Engine::Rect::Of(*highlighted).Local().Center();
  Engine::Rect::Of(light).SetLocalPosition(Vector3(middle.x, middle.y, 0));
}

// ---------------------------------------------------------------- Its buttons

std::vector<Ref<Engine::Button>> GuidedTourScreen::GetNextStepButtons() const {
  // The current step must have a target here; the callers in this class have made sure of that
  // before.
  const GuidedTourTarget& target = *CurrentGuidedTourTarget();
  std::vector<Ref<Engine::Button>> buttons = target.NextStepButtons;
  for (const LateButton& late : _lateButtons) {
    // A late button may be gone by now, and counts only for the tour and step in which it was
    // added. One added at step 3 is found again when the tour comes back to step 3.
    if (late.button && late.objectiveId == target.ObjectiveId && late.step == target.Step) {
      buttons.push_back(late.button);
    }
  }
  return buttons;
}

Engine::Object* GuidedTourScreen::GetHighLightedObject() const {
  return CurrentGuidedTourTarget()->HighLightedObject.Get();
}

void GuidedTourScreen::RegisterGuidedTourButtonAction(Engine::Button& button) {
  button.BeforeClicks(_nextStepActions, Action(this, &GuidedTourScreen::GoToNextGuidedTourStep));
}

void GuidedTourScreen::AddNextStepButton(Engine::Button& nextStepButton, bool addNextStepActionAutomatically) {
  if (!IsTourInProgress()) {
    return Logs::GuidedUser.Error().Write("Guided tour is not running, cannot add next step button");
  }
  const GuidedTourTarget* target = CurrentGuidedTourTarget();
  if (!target) {
    return Logs::GuidedUser.Warning().Write("Shouldn't be here > No Guided tour target, cannot add next step button");
  }
  // Buttons listed in the target count as known too, so a row may offer one of them again without
  // a second hook.
  if (std::ranges::count(GetNextStepButtons(), Ref(&nextStepButton)) > 0) return;
  // Rows come and go; forgetting the vanished ones here keeps the list from growing with them.
  std::erase_if(_lateButtons, [](const LateButton& late) { return !late.button; });
  _lateButtons.push_back({&nextStepButton, target->ObjectiveId, target->Step});
  // On a screen not shown yet, storing the button is enough: StartGuidedTour() hooks it with the
  // others. That also holds for one added without its automatic action.
  const bool isShown = Tours().CurrentGuidedTourScreen() == this;
  if (isShown && addNextStepActionAutomatically) RegisterGuidedTourButtonAction(nextStepButton);
}

void GuidedTourScreen::AddExitButton(Engine::Button& button) {
  if (!IsTourInProgress()) return Logs::GuidedUser.Error().Write("Guided tour is not running, cannot add exitButton");
  button.TakeOverClicks(_exitActions, [] { Tours().EndGuidedTourConfirmation(); });
}

// Whatever is on the screen and leads off the way.
void GuidedTourScreen::InitExitButtons(const GuidedTourTarget& target) {
  UnregisterExitButtons();
  std::vector<Ref<Engine::Button>> exits = target.ExitButtons;
  for (const CurrencyType type : {CurrencyType::ZURedod, CurrencyType::Dollars, CurrencyType::TravelCards}) {
    for (const HeaderResourcesPositionHolder* header : Engine::FindAll<HeaderResourcesPositionHolder>()) {
      if (const ResourceView* balance = header->GetResourceView(type)) exits.emplace_back(balance->AddButton());
    }
  }
  if (const MenuHeaderHandler* header = MenuHeaderHandler::Instance()) {
    exits.emplace_back(header->Cross());
    exits.emplace_back(header->HelpButton());
  }
  for (const Ref<FooterButtonBehaviour>& inFooter : Footer::CurrentFooterButtons()) {
    const auto* simple = dynamic_cast<const FooterSimpleButton*>(inFooter.Get());
    // Other footer buttons keep their usual click during a tour.
    if (simple && simple->IsAGuidedTourExitButton()) exits.emplace_back(simple->Button());
  }
  const std::vector<Ref<Engine::Button>> goingOn = GetNextStepButtons();
  for (const auto& exit : exits) {
    // Missing buttons are dropped here for all the groups above. A button that the step waits for
    // must not ask to end the tour: the header's help is always among the exits, yet
    // InfoGuidedTour goes on with it.
    if (exit && std::ranges::count(goingOn, exit) == 0) AddExitButton(*exit);
  }
}

// ---------------------------------------------------------------- Screens whose button stands elsewhere

namespace {

// The step waits for the header's help.
class InfoGuidedTour : public GuidedTourScreen {
  FIELDS(InfoGuidedTour, GuidedTourScreen)

  static Engine::Button* NextButton() {
    const MenuHeaderHandler* header = MenuHeaderHandler::Instance();
    return header ? header->HelpButton() : nullptr;
  }
  // Replaces the target's own buttons and the late ones. The screen still needs a target for the
  // step, as without one StartGuidedTour() stops before it asks for buttons.
  std::vector<Ref<Engine::Button>> GetNextStepButtons() const override { return {NextButton()}; }
  Engine::Object* GetHighLightedObject() const override { return NextButton()->Object(); }
};
COMPONENT(InfoGuidedTour)

// The step waits for the footer's switch between cards and lines.
class ListGuidedTour : public GuidedTourScreen {
  FIELDS(ListGuidedTour, GuidedTourScreen)

  std::vector<Ref<Engine::Button>> GetNextStepButtons() const override {
    return {Ref(Footer::Find<FooterSwitchDisplayButton>())->Button()};
  }
  Engine::Object* GetHighLightedObject() const override {
    // The light sits on the icon, while the click is awaited on the whole button.
    return Ref(Footer::Find<FooterSwitchDisplayButton>())->Icon()->Object();
  }
};
COMPONENT(ListGuidedTour)

// ---------------------------------------------------------------- Rows

// Hands the buttons of a row to the screen above it.
class GuidedTourListElement : public Component {
  Ref<GuidedTourScreen> _guidedTourScreen;  // by itself the nearest above
  Ref<Engine::Button> _nextStepButton;      // may be missing
  std::vector<Ref<Engine::Button>> _exitButtons;
  // Concerns this row alone; the screen has its own list, which decides whether it shows the tour.
  std::vector<std::string> _guidedToursToIgnore;
  bool _addNextStepActionAutomatically = true;
  FIELDS(GuidedTourListElement, Component, _guidedTourScreen, _nextStepButton, _exitButtons, _guidedToursToIgnore,
         _addNextStepActionAutomatically)

  void OnStart() override {
    // Asked once, as the row starts: a row that was there before the tour began hands over
    // nothing.
    if (!IsTourInProgress()) return;
    if (std::ranges::count(_guidedToursToIgnore, Tours().CurrentGuidedTour().ObjectiveId) > 0) return;
    GuidedTourScreen* screen =
        _guidedTourScreen ? _guidedTourScreen.Get() : Object()->GetUpward<GuidedTourScreen>(true);
    if (!screen) return;  // its list has no tour
    if (_nextStepButton) screen->AddNextStepButton(*_nextStepButton, _addNextStepActionAutomatically);
    for (const auto& button : _exitButtons) screen->AddExitButton(*button);
  }
};
COMPONENT(GuidedTourListElement)

// ---------------------------------------------------------------- What draws the eye

class GuidedTourParticlesManager : public Component {
  Ref<Engine::Object> _particles;
  FIELDS(GuidedTourParticlesManager, Component, _particles)

  void OnCreated() override {
    // Open as long as this component lives, since the copies are made from its particles.
    Doors::MakeHighlightParticles.Open(Lifetime(), [this](Engine::Object& parent) {
      Engine::Object* made = _particles->Copy(&parent);
      made->Require<RenderQueueModifier>().ForceRenderQueue(RenderQueueModifier::AboveEverything);
      SetLightSize(*made, HighlightSize::Medium);
      return made;
    });
  }
};
COMPONENT(GuidedTourParticlesManager)

}  // namespace
