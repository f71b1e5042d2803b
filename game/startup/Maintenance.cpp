/*
 * Finds out which of the two games is closed and shows it. MaintenanceCheckerScriptable turns the
 * list of servers into two shared booleans, and the rest of the code reads these instead of the
 * list. At the start a loading step refreshes them and may load the maintenance scene; on the
 * landing page each MaintenanceView follows one of them and restyles its own object. A new view
 * only needs to implement Show().
 */
#include "game/startup/Maintenance.h"

#include <algorithm>

#include "engine/ui/Graphic.h"
#include "game/api/AuthenticationCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/home/QuitGame.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/popups/SceneNames.h"
#include "game/ui/shared/LocalizedText.h"
#include "game/world/AirlineInfo.h"

ASSET(MaintenanceCheckerScriptable)

void MaintenanceCheckerScriptable::OnEnabled() {
  // Stores the answer before passing it on, so whoever gets the pair can also rely on
  // CurrentServerIsInMaintenance() being up to date.
  const auto refresh = [this](const APIJSON::USER::ServerList& list) {
    // The reference to the list is good only during this call, and the lambda does not outlive it.
    const auto isInMaintenance = [&servers = list.serveurList](int id) {
      // A server that is not in the list counts as open, and so does each of them if the list is
      // empty.
      return std::any_of(servers.begin(), servers.end(),
                         [id](const auto& server) { return server->id == id && server->ServerIsInMaintenance(); });
    };
    _magnateServerIsInMaintenance->SetValue(isInMaintenance(ServerConstants::ServerMagnateId));
    _proServerIsInMaintenance->SetValue(isInMaintenance(ServerConstants::ServerProId));
    // Magnate first: the receivers tell the two apart by position only, so a swap would compile
    // unnoticed.
    return std::pair(_magnateServerIsInMaintenance->Value(), _proServerIsInMaintenance->Value());
  };
  // Defer puts the request off until somebody subscribes; building the stream here sends nothing.
  _refresh = Defer([] { return Api::AuthenticationCalls::ServerList(); }) | Map(refresh) | Share();
}

bool MaintenanceCheckerScriptable::CurrentServerIsInMaintenance() const {
  // Sends no request. If the player has chosen the Magnate game and only Pro is closed, the answer
  // is false.
  return (API_CV_Info::IsSpeed() ? _magnateServerIsInMaintenance : _proServerIsInMaintenance)->Value();
}

namespace {

// ---------------------------------------------------------------- At the start

// Who can play nowhere gets the maintenance scene. A registered player may have an airline in the other game.
class MaintenanceCheckerLoadingStep : public LoadingStep {
 public:
  MaintenanceCheckerLoadingStep() : LoadingStep("Launch/Loading/CheckForMaintenance") {}
  FIELDS(MaintenanceCheckerLoadingStep, LoadingStep, _maintenanceChecker)

 protected:
  // The step completes normally even when it loads the maintenance scene, and a failed refresh
  // fails the step, as nothing catches it here.
  Observable<Unit> StartObservable() override {
    return _maintenanceChecker->RefreshServersAvailabilities() | Map([this](bool magnate, bool pro) {
             if (GoToTheFullMaintenanceScreen(magnate, pro)) Game::Current().Scenes().Load(SceneNames::Maintenance);
             return Unit();
           });
  }

 private:
  bool GoToTheFullMaintenanceScreen(bool magnateIsInMaintenance, bool proIsInMaintenance) const {
    // With Magnate closed and Pro open, a guest of Magnate gets the full screen, while a
    // registered player goes on, and so does a guest of Pro.
    if (magnateIsInMaintenance && proIsInMaintenance) return true;
    // The refresh has just written the variables that this reads, so it fits the two arguments.
    return AirlineInfo::IsGuest().second && _maintenanceChecker->CurrentServerIsInMaintenance();
  }

  Ref<MaintenanceCheckerScriptable> _maintenanceChecker;
};
ASSET(MaintenanceCheckerLoadingStep)

// ---------------------------------------------------------------- On the landing page

// Each shows the state of one game: that of its own, else that of the view around it.
class MaintenanceView : public Component {
 public:
  FIELDS(MaintenanceView, Component, _serverIsInMaintenance)

 protected:
  void OnStart() override {
    // Begins with the open look, so the view is defined before an answer comes. Distinct drops
    // repeats: false, false, true gives Show(false), then Show(true).
    Server()->Property() | StartWith(false) | Distinct() |
        Subscribe(Lifetime(), [this](bool isInMaintenance) { Show(isInMaintenance); });
  }
  // Called again when the state changes, so an implementation has to set the look for both values,
  // not just the closed one.
  virtual void Show(bool isInMaintenance) = 0;

 private:
  const Ref<BooleanReactiveVariable>& Server() const {
    if (_serverIsInMaintenance) return _serverIsInMaintenance;
    // Starts at the parent, else the view would find itself and never end. The search climbs from
    // view to view until one has its own variable, so one of them up there must have it.
    return Object()->Parent()->RequireUpward<MaintenanceView>().Server();
  }

  // Left empty in a view that takes the state from the one around it.
  Ref<BooleanReactiveVariable> _serverIsInMaintenance;
};

class ServerIsInMaintenancePlayButtonToggler : public MaintenanceView {
 public:
  FIELDS(ServerIsInMaintenancePlayButtonToggler, MaintenanceView)

 protected:
  void Show(bool isInMaintenance) override { Object()->Require<UIElementToggler>().Enable(!isInMaintenance); }
};
COMPONENT(ServerIsInMaintenancePlayButtonToggler)

class ServerIsInMaintenanceLoginPlayModeBackgroundView : public MaintenanceView {
 public:
  FIELDS(ServerIsInMaintenanceLoginPlayModeBackgroundView, MaintenanceView, _activeStyle, _inctiveStyle)

 protected:
  void Show(bool isInMaintenance) override {
    Object()->Require<UISpriteStyleApplier>().SetStyle(isInMaintenance ? _inctiveStyle : _activeStyle);
  }

 private:
  Ref<UISpriteStyleData> _activeStyle;
  Ref<UISpriteStyleData> _inctiveStyle;
};
COMPONENT(ServerIsInMaintenanceLoginPlayModeBackgroundView)

class ServerIsInMaintenancePlayButtonTextView : public MaintenanceView {
 public:
  FIELDS(ServerIsInMaintenancePlayButtonTextView, MaintenanceView, _playLocalizationKey)

 protected:
  void Show(bool isInMaintenance) override {
    // The closed text is common to all buttons; the open one is the button's own.
    Object()->Require<LocalizedText>().SetKey(isInMaintenance ? "Landing/Button/IsInMaintenance"
                                                              : _playLocalizationKey);
  }

 private:
  std::string _playLocalizationKey;
};
COMPONENT(ServerIsInMaintenancePlayButtonTextView)

class ServerIsInMaintenanceTextDetailsView : public MaintenanceView {
 public:
  FIELDS(ServerIsInMaintenanceTextDetailsView, MaintenanceView)

 protected:
  void Show(bool isInMaintenance) override {
    // Sets full opacity again as well, for a game that reopens while the page is shown.
    Object()->Require<Engine::Label>().SetAlpha(isInMaintenance ? 0.3f : 1.f);
  }
};
COMPONENT(ServerIsInMaintenanceTextDetailsView)

// ---------------------------------------------------------------- In the maintenance scene

class ServerIsInMaintenanceShutDownButton : public BaseButton {
 public:
  FIELDS(ServerIsInMaintenanceShutDownButton, BaseButton)

 protected:
  void OnClick() override { QuitGame::Quit(); }
};
COMPONENT(ServerIsInMaintenanceShutDownButton)

}  // namespace
