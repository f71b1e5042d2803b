/*
 * Runs the steps of a setup in order and tells observers how far they are. A subscription to
 * LoadingSetup::Start makes the setup current in the manager, then puts one step after another
 * into _currentStep while each reports its own progress. The manager's streams follow
 * _currentSetup and switch over when another setup takes its place. Nearly everything here is a
 * stream that does its work on subscription, so calling a method without subscribing to the result
 * starts nothing.
 */
#include "game/ui/loading/LoadingPipeline.h"

#include <algorithm>
#include <memory>

#include "game/api/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/dialogs/Loader.h"

ASSET(LoadingSetup)
ASSET(LoadingManager)

FIELDS_DEFINED(LoadingSetup, Engine::Asset, _manager, _steps)

namespace {

constexpr int FramesBeforeStepEnd = 2;
constexpr int FramesBetweenLogoutAndLogin = 30;

}  // namespace

// ---------------------------------------------------------------- A step

Observable<Unit> LoadingStep::WhenLoaded() const {
  // First completes the stream, so a later run that goes from 0 to 1 again doesn't fire it a
  // second time.
  return _progress | Where([](float progress) { return progress >= 1; }) | First() | Map([] { return Unit(); });
}

Observable<Ref<LoadingStep>> LoadingStep::Start() {
  // Called with the last value of the work. The step is handed on after two frames, and Concat
  // lets the progress reach 1 just after that. Defer is needed: a plain Report(1) here would run
  // before the timer.
  const auto finish = [this] {
    const auto done = Timer(Frames(FramesBeforeStepEnd)) | Map([this] { return Ref<LoadingStep>(this); });
    return Concat(done, Defer([this] {
                    Report(1);
                    return Empty<Ref<LoadingStep>>();
                  }));
  };
  // Work that gives several values still finishes once, because Last waits for the end. Without a
  // value finish isn't called, so nothing here reports 1.
  return StartObservable() | Engine::DoOnSubscribe([this] { Report(0); }) | Engine::Last() | FlatMap(finish);
}

// ---------------------------------------------------------------- A chain of them

void LoadingSetup::Begin() {
  for (const auto& step : _steps) step->Initialize();
  // InProgress has to be set before the manager hears of the setup. Otherwise its observers could
  // first read the Finished of an earlier run.
  _state.SetValue(EState::InProgress);
  _manager->SetCurrentSetup(*this);
}

void LoadingSetup::End() {
  for (const auto& step : _steps) step->Terminate();
  // The null tells DisplayLoadingScreen that the run is over and lets NextTurn count from the
  // beginning again.
  _currentStep.SetValue(nullptr);
}

Observable<Ref<LoadingStep>> LoadingSetup::Start() {
  const auto run = [this](const Ref<LoadingStep>& step) {
    return step->Start() | Engine::DoOnSubscribe([this, step] { _currentStep.SetValue(step); });
  };
  const auto end = [this](EState state) { return [this, state] { _state.SetValue(state); }; };
  return Defer([=, this] {
    Begin();
    // The 1 lets one step run at a time: the next is subscribed to when the one before has
    // completed. An error and an unsubscription both leave Cancelled, and Finally calls End
    // however the run ends.
    return Each(_steps) | FlatMap(run, 1) | Engine::DoOnCompleted(end(EState::Finished)) |
           Engine::DoOnError(end(EState::Cancelled)) | Engine::DoOnCancel(end(EState::Cancelled)) |
           Finally([this] { End(); });
  });
}

// ---------------------------------------------------------------- What the others see of it

namespace {

struct Turn {
  Ref<LoadingStep> step;
  int index = -1;  // in its run
};

// Steps null, A, B, null, A get the indices -1, 0, 1, -1, 0.
Turn NextTurn(const Turn& before, const Ref<LoadingStep>& step) { return {step, step ? before.index + 1 : -1}; }

Observable<LoadingManager::Progress> ProgressOfSetup(const Ref<LoadingSetup>& setup) {
  // With four steps a share is 0.25. The third one, index 2, half done gives 0.25 * (2 + 0.5) =
  // 0.625.
  const float stepPercentage = 1 / static_cast<float>(setup->Steps().size());
  const auto progressOfStep = [stepPercentage](const Turn& turn) {
    return turn.step->Progress() | Map([=](float progress) {
             return LoadingManager::Progress(stepPercentage * (static_cast<float>(turn.index) + progress),
                                             turn.step->Message());
           });
  };
  // Scan has to see the nulls before Where drops them, or the index would go on rising from one
  // run to the next.
  return setup->CurrentStep() | Scan(Turn(), &NextTurn) |
         Where([](const Turn& turn) { return static_cast<bool>(turn.step); }) | SwitchMap(progressOfStep);
}

}  // namespace

Observable<LoadingManager::Progress> LoadingManager::CurrentProgress() const {
  return _currentSetup | NotNull() | SwitchMap(&ProgressOfSetup) | Do([](const Progress& now) {
           Logs::LoadingStep.Write(Format("{0} - [{1}]", now.second.ToString(), now.first));
         });
}

Observable<LoadingSetup::EState> LoadingManager::LoadingState() const {
  return _currentSetup | NotNull() | SwitchMap([](const Ref<LoadingSetup>& setup) { return setup->State(); });
}

Observable<bool> LoadingManager::IsLoadingFinished() const {
  // No NotNull here, unlike above: before the first setup the answer is false rather than silence.
  // A setup that isn't in _endOfLoadingSetups gives false even once it has finished, since another
  // one is still to come.
  return _currentSetup | SwitchMap([this](const Ref<LoadingSetup>& setup) -> Observable<bool> {
           const bool isLast = setup && std::find(_endOfLoadingSetups.begin(), _endOfLoadingSetups.end(), setup) !=
                                            _endOfLoadingSetups.end();
           if (!isLast) return Just(false);
           return setup->State() |
                  Map([](LoadingSetup::EState state) { return state == LoadingSetup::EState::Finished; });
         });
}

namespace {

// One message on the loader at a time. The old one goes a little later, so that the loader doesn't blink in between.
class LoaderMessage {
 public:
  void Show(const std::string& text) {
    Hide();
    _token = std::make_shared<Lifetime>();
    Loader::StartLoadingIfExists(*_token, text);
  }
  void Hide() const {
    // The timer holds its own reference to the token, so the old message still ends after Show has
    // put a new token in place.
    if (_token) Timer(Seconds(0.03)) | Subscribe([token = _token] { token->End(); });
  }

 private:
  std::shared_ptr<Lifetime> _token;
};

}  // namespace

Observable<Ref<LoadingStep>> LoadingManager::DisplayLoadingScreen(const LoadingSetup& setup) {
  return Defer([steps = setup.CurrentStep()] {
    const auto message = std::make_shared<LoaderMessage>();
    // Skip passes over the value present at subscription, which is null at rest and would end
    // TakeWhile at once. Subscribe before the setup starts, or its first step is the one skipped.
    return steps | Skip(1) | TakeWhile([](const Ref<LoadingStep>& step) { return static_cast<bool>(step); }) |
           Do([message](const Ref<LoadingStep>& step) { message->Show(step->Message()); }) |
           Finally([message] { message->Hide(); });
  });
}

// ---------------------------------------------------------------- Logout

Observable<Unit> LoadingManager::Logout() {
  return Defer([] {
    // Read inside Defer, so that the token is the one valid at subscription and not at the call.
    const API_CV_Info& info = Single<API_CV_Info>();
    Doors::Logout({.airlineId = info._id_player, .baseUrl = info.BASE_URL(), .token = info._access_token});
    return Just(Unit());
  });
}

Observable<Unit> LoadingManager::LogoutThenLogin() {
  // 30 frames are half a second at 60 frames per second.
  return Logout() | Delay(Frames(FramesBetweenLogoutAndLogin)) | Do([this] { TriggerAutoLogin(); });
}
