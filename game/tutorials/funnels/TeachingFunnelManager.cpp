/*
 * Runs one teaching funnel at a time. StartFunnel copies the funnel, announces it and picks the
 * step to begin with; each move then goes through GoTo, which sends a new turn number down the
 * stream built in OnEnabled. That stream leads the player to the step's screen, publishes the step
 * as shown and, after time to read, as ready. End clears the state and announces the outcome. The
 * turn number ties it together: work begun for an older turn is recognised and dropped. The
 * validation methods add the ids that the server expects to requests.
 */
#include "game/tutorials/funnels/TeachingFunnelManager.h"

#include <algorithm>

#include "engine/scene/Waiting.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/map/radar/ShownFlights.h"
#include "game/tutorials/funnels/TeachingFunnelUtils.h"
#include "game/ui/Doors.h"
#include "game/ui/navigation/Navigator.h"
#include "game/world/DataContainer.h"

ASSET(TeachingFunnelManager)
FIELDS_DEFINED(TeachingFunnelManager, Engine::Asset, _navigator, _flightRadarSelectorScriptable)

TeachingFunnelManager& TeachingFunnelManager::Instance() { return *Ref(Engine::TheAsset<TeachingFunnelManager>()); }

// ---------------------------------------------------------------- The steps

void TeachingFunnelManager::OnEnabled() {
  // Applied both before and after the way to the screen, because the turn can change during either
  // wait. Past the second check _funnel and _stepIndex still belong to this turn, so the index
  // into the steps is valid.
  const auto isCurrent = Where([this](int turn) { return turn == _turn; });
  // Of several changes at once only the last is shown, and its way begins when that of the step before has ended.
  _turns | Debounce(Frames(2)) | isCurrent | Do([this] { _validatedStep = _stepIndex; }) |
      FlatMap([this](int turn) { return Reach(turn); }, 1) | isCurrent |
      Subscribe(_lifetime, [this] { _shownStep.ForceSet(_funnel->steps[static_cast<std::size_t>(_stepIndex)]); });

  // A new value cancels the delay of the step before. An empty one passes without delay, so the
  // ready step is cleared as soon as the shown one is.
  _shownStep | SwitchMap([this](const std::optional<Step>& step) {
    if (!step) return Just(step);
    const float delay = TeachingFunnelUtils::GetDelayToAllowNextStepAction(step->message);
    // Whichever comes first, the time to read or the tap that skips it, makes the step ready, and
    // First sees to it that this happens once.
    return FirstOf(Timer(Seconds(delay)), _skipStepDelay) | First() | Map([step] { return step; });
  }) | Subscribe(_lifetime, [this](const std::optional<Step>& step) { _readyStep.ForceSet(step); });

  Connection::OnLogout() | Subscribe(_lifetime, [this] {
    if (InTeachingFunnel()) End(TeachingFunnelState::Skipped);  // an end would be reported to the server
  });
}

Observable<int> TeachingFunnelManager::Reach(int turn) {
  // Ways run one after another, so a turn may have waited here until it was outdated or its funnel
  // was gone. This check keeps the lines below from reading a funnel that no longer exists.
  if (turn != _turn) return Empty<int>();
  Logs::Funnel.Write("PriorToStepChanged");
  // The routine captures its own copy of the name, as the funnel may be released while it is under
  // way. The funnel events at the end of the chain cut the way short, so that the next funnel
  // needn't wait for it.
  const std::string& screen = _funnel->steps[static_cast<std::size_t>(_stepIndex)].screen;
  // A way that breaks off must not end the stream: the step is shown wherever the game stands.
  return Engine::FromRoutine([navigator = _navigator, screen] { return navigator->DisplayScreen(screen); }) |
         Engine::DoOnError([](const std::exception_ptr& error) { Logs::Funnel.Exception(error).Write(); }) |
         Catch<std::exception>([] { return Just(Unit()); }) | Map([turn] { return turn; }) | TakeUntil(_funnelEvents);
}

void TeachingFunnelManager::StartFunnel(const Funnel& funnel, int startTriggerId) {
  // Listeners thus hear the end of the running funnel before the start of the new one.
  if (InTeachingFunnel()) ExitFunnel();
  Logs::Funnel.Write(Format("StartFunnel: {0}, trigger: {1}", funnel.label, startTriggerId));
  _flightRadarSelectorScriptable->Clear();  // during a funnel it says nothing
  _startingTriggerId = startTriggerId;
  _funnel = Make<Funnel>(funnel);
  // Sent once the funnel and its trigger id are in place, so listeners can already ask for both,
  // but before a step has been chosen.
  _funnelEvents.Next({TeachingFunnelState::Starting, funnel});

  const auto isDone = [](const Step& step) { return step.isValidationRequired && step.isValidated; };
  const auto lastDone = std::find_if(funnel.steps.rbegin(), funnel.steps.rend(), isDone);
  // Resumes after the last step that the server has validated. With five steps and index 2 the
  // last one done, the distance to rend is 3, the index becomes 2 and NextStep goes to 3. With
  // none done the distance is 0, the index -1 and the funnel begins at 0. If the last step is
  // done, NextStep ends the funnel at once.
  _stepIndex = static_cast<int>(funnel.steps.rend() - lastDone) - 1;
  NextStep();
}

void TeachingFunnelManager::NextStep() {
  if (!InTeachingFunnel()) return;
  // Beyond the last step the funnel exits, and ExitFunnel reports this as Ending.
  if (_stepIndex + 1 >= StepCount()) return ExitFunnel();
  GoTo(_stepIndex + 1);
  Logs::Funnel.Write(Format("Funnel next step: {0}", _stepIndex));
}

void TeachingFunnelManager::RestartCurrentStep() {
  // The same index gets a new turn, so the step takes the whole way again and whatever was pending
  // for it is dropped.
  if (InTeachingFunnel()) GoTo(_stepIndex);
}

// The action remembers the turn in which it was made. Called late or twice it does nothing,
// because the first NextStep has already changed the turn.
Action TeachingFunnelManager::MovingOnFromThisStep() {
  return [this, turn = _turn] {
    if (turn == _turn) NextStep();
  };
}

// The index and the turn must be set before the turn is sent, since the stream compares it with
// _turn and reads the index. Clearing the shown step takes the old one away while the player is
// led to the next screen.
void TeachingFunnelManager::GoTo(int stepIndex) {
  TeachingFunnelUtils::PreventAnyClickExceptFunnelExceptions();
  _stepIndex = stepIndex;
  ++_turn;
  _shownStep.SetValue(std::nullopt);
  _turns.Next(_turn);
}

void TeachingFunnelManager::ExitFunnel() {
  if (!InTeachingFunnel()) return;
  Logs::Funnel.Write("Exit");
  // What counts is where the funnel stands, not who asks: of four steps, leaving at index 3 is an
  // Ending and leaving at index 1 is Skipped.
  End(StepCount() == _stepIndex + 1 ? TeachingFunnelState::Ending : TeachingFunnelState::Skipped);
}

// Who hears of it may start the next one.
void TeachingFunnelManager::End(TeachingFunnelState state) {
  TeachingFunnelUtils::ReleasePressedInterception();
  // The funnel is kept in a local for the event, while the members are already reset. A listener
  // may call StartFunnel from within the event, so nothing may be changed after it, or the new
  // funnel would be damaged. The raised turn makes pending steps and actions of the old one void.
  const Ptr<Funnel> funnel = std::exchange(_funnel, nullptr);
  _stepIndex = _validatedStep = UndefinedStep;
  ++_turn;
  _shownStep.SetValue(std::nullopt);
  _funnelEvents.Next({state, *funnel});
}

// ---------------------------------------------------------------- What the server validates

namespace {

bool IsAbout(const TeachingFunnelManager::Step& step, int actionId) {
  const std::vector<int>& ids = step.incomingEventActionIds;
  return std::find(ids.begin(), ids.end(), actionId) != ids.end();
}

}  // namespace

// Uses _validatedStep, which follows _stepIndex only after the debounce. A request sent right
// after a move therefore still counts for the step just left. The pointer leads into the running
// funnel and mustn't be kept beyond its end.
const TeachingFunnelManager::Step* TeachingFunnelManager::StepToValidate() const {
  if (!InTeachingFunnel() || _validatedStep == UndefinedStep) return nullptr;
  const Step& step = _funnel->steps[static_cast<std::size_t>(_validatedStep)];
  return step.isValidationRequired ? &step : nullptr;
}

// A form is left untouched outside a funnel and on a step that needs no validation.
void TeachingFunnelManager::CompleteRequestPostFormIfNeeded(Engine::WebForm& form) const {
  const Step* step = StepToValidate();
  if (!step) return;
  form.Add("funnelId", WriteNumber(_funnel->id));
  form.Add("stepId", WriteNumber(step->id));
  form.Add("triggerId", WriteNumber(_startingTriggerId));
}

// No value means that the step doesn't ask for events; an empty list means that it does, but that
// no delivery matches at present.
std::optional<std::vector<int>> TeachingFunnelManager::GetEventIdsToValidateFromCurrentStep() const {
  const Step* step = StepToValidate();
  if (!step || step->incomingEventActionIds.empty()) return std::nullopt;
  std::vector<int> ids;
  for (const SingleDeliveryData& delivery : Single<DataContainer>().DeliveryList()) {
    if (IsAbout(*step, delivery.ZuRedodActionId())) ids.push_back(delivery.Id());
  }
  return ids;
}

// Looks through all the steps of the funnel, not just the current one, and is false when none
// runs.
bool TeachingFunnelManager::IsZuRedodActionIdRelatedToCurrentFunnel(int zuRedodActionId) const {
  return _funnel && std::any_of(_funnel->steps.begin(), _funnel->steps.end(),
                                [&](const Step& step) { return IsAbout(step, zuRedodActionId); });
}

// Asks the player's funnel list and not the running funnel, so it can be true while nothing runs.
bool TeachingFunnelManager::IsAnyStartedAndNotFinishedFunnel() {
  const auto& funnels = Single<DataContainer>().FunnelList();
  return std::any_of(funnels.begin(), funnels.end(), &TeachingFunnelUtils::IsStartedButNotFinished);
}

// ---------------------------------------------------------------- Doors

namespace {

class FunnelDoors : public Component {
  Ref<TeachingFunnelManager> _manager;
  FIELDS(FunnelDoors, Component, _manager)

  void OnCreated() override {
    // The lambdas below outlive this call. They capture a reference bound to the asset itself, not
    // to a local object, so it stays good after the return.
    TeachingFunnelManager& manager = *_manager;
    Doors::InTeachingFunnel.Open(Lifetime(), [&] { return manager.InTeachingFunnel(); });
    Doors::AnyFunnelUnfinished.Open(Lifetime(), &TeachingFunnelManager::IsAnyStartedAndNotFinishedFunnel);
    Doors::FunnelEndings.Open(Lifetime(), [&] {
      return manager.FunnelEvents() |
             Where([](const FunnelEvent& event) { return event.state == TeachingFunnelState::Ending; }) |
             Map([] { return Unit(); });
    });
    Doors::FunnelHasAction.Open(Lifetime(),
                                [&](int id) { return manager.IsZuRedodActionIdRelatedToCurrentFunnel(id); });
    Doors::CompleteFormForFunnel.Open(Lifetime(),
                                      [&](Engine::WebForm& form) { manager.CompleteRequestPostFormIfNeeded(form); });
    Doors::EventsThatFunnelValidates.Open(Lifetime(), [&] { return manager.GetEventIdsToValidateFromCurrentStep(); });
    Doors::NextFunnelStep.Open(Lifetime(), [&] { manager.NextStep(); });
    Doors::RestartFunnelStep.Open(Lifetime(), [&] { manager.RestartCurrentStep(); });
  }
};
COMPONENT(FunnelDoors)

}  // namespace
