// What starts a teaching funnel, and what tells the server that one is over.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/GuidanceCalls.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/company/staff/StaffOverview.h"
#include "game/fleet/catalogue/ModelChoice.h"
#include "game/fleet/maintenance/MaintenanceState.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/tutorials/funnels/FunnelTexts.h"
#include "game/tutorials/funnels/TeachingFunnelManager.h"
#include "game/tutorials/funnels/TeachingFunnelUtils.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreensStack.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/navigation/Navigator.h"
#include "game/ui/rewards/PopupScheduler.h"
#include "game/world/DataContainer.h"

namespace {

using Funnel = TeachingFunnelManager::Funnel;

// Shared by the starter and the triggers below, so that neither begins a funnel over another kind
// of guidance or over a funnel that is under way.
bool IsGuidedAlready() {
  return Doors::InTeachingFunnel() || Doors::GuidedTourInProgress() || Doors::GuidedObjectiveInProgress();
}

// Keeps both loaded as long as the scene.
class TeachingFunnelSceneReference : public Component {
  Ref<Navigator> _navigator;
  Ref<TeachingFunnelManager> _manager;
  FIELDS(TeachingFunnelSceneReference, Component, _navigator, _manager)
};
COMPONENT(TeachingFunnelSceneReference)

// ---------------------------------------------------------------- By itself

// Tries once a login, as soon as nothing is open and nothing else guides the player.
class TeachingFunnelStarter : public Component {
 public:
  // Several signals lead here, and the first one wins: it sets the flag and begins the wait. The
  // flag is set before the wait is over, so a second signal neither restarts the wait nor starts a
  // second funnel. Dispose makes a new try possible.
  void StartFunnelWhenPossible() {
    if (std::exchange(_hasTried, true)) return;
    // StartWith adds a check ahead of the first frame tick, and First ends the polling once the
    // check has succeeded.
    _waiting.Set(EveryFrame() | StartWith(Unit()) | Where([this] { return IsPossible(); }) | First() |
                 Subscribe([this] { StartFunnel(); }));
  }
  void StartFunnel() { StartFunnelFromList(Single<DataContainer>().FunnelList().All()); }
  // The list is taken by value because the partition reorders it. Funnels begun but not finished
  // move to the front, and the order is otherwise kept; then the first forced one starts. With A
  // new and forced, and B begun and forced, the list A, B becomes B, A and B starts. If none is
  // forced nothing starts, yet the try is used up.
  void StartFunnelFromList(std::vector<Funnel> funnels) {
    std::ranges::stable_partition(funnels, &TeachingFunnelUtils::IsStartedButNotFinished);
    const auto forced = std::ranges::find_if(funnels, &TeachingFunnelUtils::IsForced);
    if (forced != funnels.end()) _funnelManager->StartFunnel(*forced, forced->triggerId);
  }
  // Runs at logout. A wait still pending is dropped, so it can't start a funnel for the next
  // player, and the cleared flag lets the next login try again.
  void Dispose() {
    _waiting.Clear();
    _hasTried = false;
  }

  void OnFunnelListUpdated() { StartFunnelWhenPossible(); }
  // The end of loading counts as a signal only if the list holds a funnel to resume. The other
  // signals come without this condition.
  void OnGameLoaded() {
    if (TeachingFunnelManager::IsAnyStartedAndNotFinishedFunnel()) StartFunnelWhenPossible();
  }

  FIELDS(TeachingFunnelStarter, Component, _reconnectionEvents, _funnelManager, _loadingManager, _gameScreensManager)
  OPERATIONS(TeachingFunnelStarter, OnFunnelListUpdated, OnGameLoaded)

 private:
  static constexpr double DelayBeforeRedirection = 1;  // seconds

  void OnCreated() override {
    const auto& state = _reconnectionEvents->State();
    state | Where([](auto now) { return now == ReconnectionPopupState::AllReconectionInfoDisplayed; }) |
        Subscribe(Lifetime(), [this] { StartFunnelWhenPossible(); });
    state | Where([](auto now) {
      return now == ReconnectionPopupState::AllReconectionInfoDisplayedWaitingForRedirection;
    }) | Delay(Seconds(DelayBeforeRedirection)) |
        Subscribe(Lifetime(), [this] { StartFunnelWhenPossible(); });
    // A list that is replaced before the first try gives the starter its signal; after it, the
    // flag in StartFunnelWhenPossible makes this do nothing.
    Single<DataContainer>().FunnelList().ObserveReplace() | Subscribe(Lifetime(), [this] { OnFunnelListUpdated(); });
    Connection::OnLogout() | Subscribe(Lifetime(), [this] { Dispose(); });
  }
  void OnStart() override {
    _loadingManager->IsLoadingFinished() | Subscribe(Lifetime(), [this](bool isFinished) {
      if (isFinished) OnGameLoaded();
    });
  }

  // HasValue comes first because the status may not have been published yet. A default
  // OpenedScreens stands for nothing being open, so an equal value means that the player sees no
  // screen.
  bool IsPossible() const {
    const auto& opened = _gameScreensManager->OpenedStatus();
    return opened.HasValue() && opened.Value() == OpenedScreens() && !IsGuidedAlready();
  }

  Ref<ReconnectionPopupEvents> _reconnectionEvents;
  Ref<TeachingFunnelManager> _funnelManager;
  Ref<LoadingManager> _loadingManager;
  Ref<GameScreensManager> _gameScreensManager;

  bool _hasTried = false;
  LifetimeSlot _waiting;
};
COMPONENT(TeachingFunnelStarter)

// ---------------------------------------------------------------- By what the player looks at

class TeachingFunnelTrigger : public Component {
 public:
  // The first funnel that lists this view's key settles the matter. It starts if its first step
  // belongs to the screen that this object is on; otherwise an error is logged and the search
  // ends. If no funnel lists the key, nothing happens and nothing is logged.
  void TriggerFunnelIfExists() const {
    if (IsGuidedAlready()) return;
    for (const Funnel& funnel : Single<DataContainer>().FunnelList()) {
      const auto trigger = std::ranges::find(funnel.triggerableBy, _key->Value(), &Funnel::TriggerableBy::triggerOn);
      if (trigger == funnel.triggerableBy.end()) continue;
      // The test for steps must stay ahead of front(), which is undefined on an empty vector.
      if (!funnel.steps.empty() && _gameScreen->Key() && funnel.steps.front().screen == _gameScreen->Key()->Value()) {
        // StartFunnel takes a reference and still reads it after telling its listeners, so the
        // copy stays valid even if they replace the list. The id of the matching trigger goes
        // along, for the server and the trackers.
        return TeachingFunnelManager::Instance().StartFunnel(Funnel(funnel), trigger->id);
      }
      return Logs::Funnel.Error().Write(
          "Couldn't find any funnel with first step screen corresponding to the current screen.");
    }
  }

  FIELDS(TeachingFunnelTrigger, Component, _key)

 protected:
  void OnCreated() override {
    _gameScreen = &Object()->Require<GameScreenView>();
    ShouldTriggerFunnelIfExists | Subscribe(Lifetime(), [this](bool should) {
      if (should) TriggerFunnelIfExists();
    });
  }

  // Subclasses set this to true when their own condition holds. Nothing here sets it back to
  // false.
  Property<bool> ShouldTriggerFunnelIfExists;

 private:
  Ref<StringVariable> _key;
  Ref<GameScreenView> _gameScreen;
};

class TeachingFunnelTriggerAircraftLeasingCuriosityView : public TeachingFunnelTrigger {
  FIELDS(TeachingFunnelTriggerAircraftLeasingCuriosityView, TeachingFunnelTrigger)
  void OnCreated() override {
    // The base class goes first: it finds the screen and subscribes to the flag, and both must be
    // in place before the subscription below can raise it.
    TeachingFunnelTrigger::OnCreated();
    Object()->Require<IAircraftModelChoice>().OwnMode() | Subscribe(Lifetime(), [this](AircraftOwnMode mode) {
      if (mode == AircraftOwnMode::Rental) ShouldTriggerFunnelIfExists.SetValue(true);
    });
  }
};
COMPONENT(TeachingFunnelTriggerAircraftLeasingCuriosityView)

class TeachingFunnelTriggerIATACuriosityView : public TeachingFunnelTrigger {
  FIELDS(TeachingFunnelTriggerIATACuriosityView, TeachingFunnelTrigger)
  void OnCreated() override {
    TeachingFunnelTrigger::OnCreated();
    Object()->Require<StaffGeneralInformationPopup>().NumberOfAgencyWorkers() |
        Subscribe(Lifetime(), [this](std::int64_t agencyWorkers) {
          // One agency worker is enough; at 0 the flag stays as it is.
          if (agencyWorkers >= 1) ShouldTriggerFunnelIfExists.SetValue(true);
        });
  }
};
COMPONENT(TeachingFunnelTriggerIATACuriosityView)

class TeachingFunnelTriggerMaintenanceACuriosityView : public TeachingFunnelTrigger {
  FIELDS(TeachingFunnelTriggerMaintenanceACuriosityView, TeachingFunnelTrigger)
  void OnCreated() override {
    TeachingFunnelTrigger::OnCreated();
    Object()->Require<IMaintenanceBook>().HasAircraftToRepair() | Subscribe(Lifetime(), [this](bool hasAircraft) {
      if (hasAircraft) ShouldTriggerFunnelIfExists.SetValue(true);
    });
  }
};
COMPONENT(TeachingFunnelTriggerMaintenanceACuriosityView)

class TeachingFunnelTriggerMaintenanceDCuriosityView : public TeachingFunnelTrigger {
  FIELDS(TeachingFunnelTriggerMaintenanceDCuriosityView, TeachingFunnelTrigger)
  void OnStart() override {
    // Read a single time at the start and not observed. OnCreated of the base class isn't
    // overridden here, so the flag already has its subscriber.
    if (!Object()->Require<IMaintenanceRecap>().IsCheckA()) ShouldTriggerFunnelIfExists.SetValue(true);
  }
};
COMPONENT(TeachingFunnelTriggerMaintenanceDCuriosityView)

// ---------------------------------------------------------------- The end, on the server

class TeachingFunnelFinisher : public Component {
 public:
  void FinishFunnelRequest(int funnelId) {
    // The manager keeps the trigger id after a funnel has ended and changes it when the next one
    // starts, so it has to be read here, while the ending is being announced. The stored figures
    // are cleared once the server has answered, and a failed call goes to the retry popup with the
    // figures still there.
    Api::GuidedTourCalls::FunnelTerminate(funnelId, TeachingFunnelManager::Instance().StartingTriggerId()) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [] { Single<FunnelDataToDisplayStorage>().Clear(); });
  }
  void OnFunnelFinished(const Funnel& funnel) { FinishFunnelRequest(funnel.id); }

  FIELDS(TeachingFunnelFinisher, Component)

 private:
  void OnStart() override {
    TeachingFunnelManager::Instance().FunnelEvents() | Subscribe(Lifetime(), [this](const FunnelEvent& event) {
      // A skipped funnel sends nothing, so the server isn't told that it is over.
      if (event.state == TeachingFunnelState::Ending) OnFunnelFinished(event.funnel);
    });
  }
};
COMPONENT(TeachingFunnelFinisher)

// ---------------------------------------------------------------- The deliveries as a screen

class DeliveryListPanelOpenStatus : public GameScreenOpenStatus {
  FIELDS(DeliveryListPanelOpenStatus, GameScreenOpenStatus)
  void OnCreated() override {
    // Each change of the list's open state becomes a call of Opened or Closed, which lets the
    // panel count as a game screen.
    Object()->Require<WaitingList>().IsOpenedObservable().Changes() |
        Subscribe(Lifetime(), [this](bool isOpened) { isOpened ? Opened() : Closed(); });
  }
};
COMPONENT(DeliveryListPanelOpenStatus)

}  // namespace
