#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/device/WebRequest.h"
#include "game/foundation/Engine.h"
#include "game/world/records/Guidance.h"

class FlightRadarSelectorScriptable;
class Navigator;

enum class TeachingFunnelState { Starting = 0, Ending = 1, Skipped = 2 };

struct FunnelEvent {
  TeachingFunnelState state = TeachingFunnelState::Starting;
  APIJSON::GUIDED_TOUR::Funnel funnel;
};

// The one teaching funnel that runs, and its current step. It is "tutorials/funnels/manager".
class TeachingFunnelManager : public Engine::Asset {
 public:
  using Funnel = APIJSON::GUIDED_TOUR::Funnel;
  using Step = Funnel::Step;

  static TeachingFunnelManager& Instance();

  bool InTeachingFunnel() const { return static_cast<bool>(_funnel); }
  bool InThisTeachingFunnel(std::string_view funnelLabel) const { return _funnel && _funnel->label == funnelLabel; }
  const Ptr<Funnel>& CurrentFunnel() const { return _funnel; }  // none when idle
  int StartingTriggerId() const { return _startingTriggerId; }

  // Each step once its screen is in front. Who comes later hears the current one first.
  Observable<Step> CurrentStepObservable() const { return _shownStep | NotNull(); }
  // Each step once there was time to read it, or the player wanted no more.
  Observable<Step> CurrentStepReadyToMoveOnObservable() const { return _readyStep | NotNull(); }
  // Another step has become current, or the same one once more: its screen comes next.
  Observable<Unit> StepChanges() const {
    return _turns | Map([] { return Unit(); });
  }
  // A funnel that runs already isn't told again.
  Observable<FunnelEvent> FunnelEvents() const { return _funnelEvents; }

  // It goes on after the last step that the server has validated. Callers ask first whether another one runs.
  void StartFunnel(const Funnel& funnel, int startTriggerId);
  void NextStep();
  void RestartCurrentStep();
  void ExitFunnel();
  void SkipDelayForStep() { _skipStepDelay.Next(); }
  // NextStep for a button: it does nothing once another step is current.
  Action MovingOnFromThisStep();

  // Of what the current step has the server validate.
  void CompleteRequestPostFormIfNeeded(Engine::WebForm& form) const;
  // None: the step is not about deliveries. An empty list: it is, but none of them is there.
  std::optional<std::vector<int>> GetEventIdsToValidateFromCurrentStep() const;
  bool IsZuRedodActionIdRelatedToCurrentFunnel(int zuRedodActionId) const;
  static bool IsAnyStartedAndNotFinishedFunnel();

  FIELDS_DECLARED(TeachingFunnelManager)

 protected:
  void OnEnabled() override;

 private:
  static constexpr int UndefinedStep = -1;

  int StepCount() const { return static_cast<int>(_funnel->steps.size()); }
  void GoTo(int stepIndex);
  Observable<int> Reach(int turn);
  void End(TeachingFunnelState state);
  const Step* StepToValidate() const;

  Ref<Navigator> _navigator;
  Ref<FlightRadarSelectorScriptable> _flightRadarSelectorScriptable;

  Ptr<Funnel> _funnel;
  int _stepIndex = UndefinedStep;
  int _startingTriggerId = 0;
  int _turn = 0;                       // each step that becomes current is one, also the same step again
  int _validatedStep = UndefinedStep;  // which requests belong to: the latest that was current for two frames

  Subject<int> _turns;
  Property<std::optional<Step>> _shownStep;
  Property<std::optional<Step>> _readyStep;
  Subject<Unit> _skipStepDelay;
  Subject<FunnelEvent> _funnelEvents;
  Lifetime _lifetime;
};
