/*
 * Turns a tap on a new game into a guest account and its first login. The way leads from the check
 * for a guest who would be lost, through the list of servers if there is none yet, to the
 * registration; its credentials go into the shared variables, and the automatic login takes over.
 * Failures on the way are shown on the landing page's form, and the player can tap again.
 */
#include "game/api/AuthenticationCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/services/AdjustUtils.h"
#include "game/services/TrackingTools.h"
#include "game/startup/GuestWarning.h"
#include "game/startup/LoginView.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/ServerInfoContainer.h"

namespace {

// Starts a new airline in one of the two games, with a guest account that the game makes by itself.
class StartNewGameButton : public RazezurudButton {
 public:
  FIELDS(StartNewGameButton, RazezurudButton, _loadingManager, _email, _password, _newGameToken, _loginView, _isMagnate)

 protected:
  void ClickAction() override {
    const auto& founded = Api::AuthenticationCalls::LastRegistration();
    // A guest already registered for this game but not yet logged in is used again, else another
    // tap after a failed login would found a second one. One waiting for the other game does not
    // count.
    if (founded.awaitsLogin && founded.isSpeed == _isMagnate) return OnRegisterSucceeded(founded);
    if (!Api::AuthenticationCalls::WouldLoseGuest(_isMagnate)) return StartNewGame();
    // Starts only when the question gives a value; if it ends without one, nothing has been
    // changed.
    AskToLeaveGuestAtLogin(_isMagnate) | Subscribe(Lifetime(), [this] { StartNewGame(); });
  }

 private:
  void StartNewGame() {
    // Has to come first: Register() is not told which game is meant, so the choice must already
    // stand here.
    API_CV_Info::SetIsSpeed(_isMagnate);
    AdjustUtils::TrackEvent(_newGameToken);
    if (!CVPlayerPrefs::StartedTutorial()) {
      TrackingTools::TrackEvent(TrackingConstants::Step3GameModeKey, TrackingConstants::SelectedModeKey,
                                _isMagnate ? TrackingConstants::MagnateModeValue : TrackingConstants::ProModeValue);
    }
    // The registration comes after the servers are known. A list that is already there is not
    // requested again.
    Single<ServerInfoContainer>().Servers().empty() ? RequestServerList() : RegisterRequest();
  }

  void RequestServerList() {
    Api::AuthenticationCalls::ServerList() |
        Subscribe(
            Lifetime(), [this] { RegisterRequest(); },
            [this](const std::exception_ptr&) { DisplayError("Start/NoServerFoundNotice"); });
  }

  void RegisterRequest() {
    Api::AuthenticationCalls::Register() |
        Subscribe(
            Lifetime(), [this] { OnRegisterSucceeded(Api::AuthenticationCalls::LastRegistration()); },
            [this](const std::exception_ptr&) { DisplayError("Start/LoaderPrefabFullScreen/Bot/Error18"); });
  }

  void OnRegisterSucceeded(const Api::AuthenticationCalls::Registration& guest) {
    _email->SetValue(guest.email);
    _password->SetValue(guest.password);
    // Must follow the two lines above, as the automatic login skips the check of the fields and
    // takes the variables as they are.
    _loadingManager->TriggerAutoLogin();
  }

  void DisplayError(const char* key) { _loginView->DisplayError(Vudide::LocalizedString::FromKey(key)); }

  Ref<LoadingManager> _loadingManager;
  Ref<StringReactiveVariable> _email;
  Ref<StringReactiveVariable> _password;
  std::string _newGameToken;  // of the attribution service
  Ref<LoginView> _loginView;
  // True for Magnate, false for Pro.
  bool _isMagnate = false;
};
COMPONENT(StartNewGameButton)

}  // namespace
