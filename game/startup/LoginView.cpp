/*
 * Runs the landing page's form and carries a login through to the main menu. Login() checks the
 * fields, blocks presses and runs the login setup; when that completes, a second run loads the
 * tutorial or the default flow, and only its end opens the menu. Both runs share Run() and its
 * error path, which gives the presses back. The form hands the credentials to the login step
 * through the shared e-mail and password variables. LoginButton and AutoLoginView are the two ways
 * into Login() here, one with the check of the fields and one without.
 */
#include "game/startup/LoginView.h"

#include "engine/scene/Rest.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Reading.h"
#include "game/api/RequestErrors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/text/Texts.h"
#include "game/startup/LoginStep.h"
#include "game/startup/Maintenance.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/dialogs/HighlanderCanvas.h"

COMPONENT(LoginView)

// ---------------------------------------------------------------- The form

void LoginView::OnEnabled() {
  // One way only: the variables fill the inputs, while typed text gets back into the variables in
  // HasErrors() alone.
  _email->Property() | Subscribe(EnabledLifetime(), [this](const std::string& email) { _mailInput->SetText(email); });
  _password->Property() |
      Subscribe(EnabledLifetime(), [this](const std::string& password) { _passwordInput->SetText(password); });
  // The label holds finished text, so the kept error is put into words again in the new language.
  // DisplayError() takes its argument by value, so handing it _error and moving it back is no
  // self-move.
  LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(EnabledLifetime(), [this] { DisplayError(_error); });
}

// Has a side effect on success: it stores the pair in the shared variables, from which the login
// step reads. On a missing field they stay as they were.
bool LoginView::HasErrors() {
  const std::string email = Trim(_mailInput->Text());
  // Unlike the e-mail, the password is stored untrimmed, since blanks may belong to it: " x "
  // stays " x ". Only one made of nothing but blanks counts as missing.
  const std::string password = _passwordInput->Text();
  const bool hasPassword = !IsBlank(password);
  if (email.empty() || !hasPassword) {
    // With a password present the e-mail must be what is missing, as one of the two is. An e-mail
    // with the password "  " gives MissingPassword.
    const char* missing = hasPassword ? "MissingEmail" : email.empty() ? "MissingEmailAndPassword" : "MissingPassword";
    DisplayError(Vudide::LocalizedString::FromKey(Format("LaunchScreen/LoginPopup/{0}", missing)));
    return true;
  }
  _email->SetValue(email);
  _password->SetValue(password);
  return false;
}

void LoginView::DisplayError(Vudide::LocalizedString error) {
  _error = std::move(error);
  _errorLabel->Object()->SetActive(static_cast<bool>(_error));
  _errorLabel->SetText(_error.ToString());
}

// ---------------------------------------------------------------- Login, then the game

void LoginView::Login(bool checkFieldsErrors, Action loginErrorAction, Action loginCompletedAction) {
  // Returns before the presses are blocked, so the player can correct the fields at once. The
  // error action is not called in this case.
  if (checkFieldsErrors && HasErrors()) return;
  DisplayError({});
  PreventClicks();
  // The completed action follows the start of the second run and does not wait for its end.
  Run(*_loginSetup, std::move(loginErrorAction), [this, loginCompletedAction = std::move(loginCompletedAction)] {
    OnLoginCompleted();
    loginCompletedAction();
  });
}

void LoginView::Run(LoadingSetup& setup, Action onError, Action onCompleted) {
  _loadingMessagesDisposable.Set(LoadingManager::DisplayLoadingScreen(setup) | Subscribe(Lifetime()));
  // Else the steps whose replies a logout has dropped would count as done.
  const auto logout = Connection::OnLogout() | Do([] { throw LoggedOutWhileLoadingException(); });
  // TakeUntil alone would turn a logout into a normal completion and call onCompleted. The throw
  // in the notifier makes it an error instead, which reaches OnLoginError() as a LoadingException
  // and shows no message.
  setup.Start() | TakeUntil(logout) |
      Subscribe(
          Lifetime(), [](const Ref<LoadingStep>& step) { Logs::LoadingStep.Write(step->Name()); },
          [this, onError = std::move(onError)](const std::exception_ptr& error) {
            // Comes first, so the caller's action finds the presses released and the message in
            // place, and may change the fields after that.
            OnLoginError(error);
            onError();
          },
          std::move(onCompleted));
}

void LoginView::OnLoginCompleted() {
  LoadingSetup& flow = Single<API_CV_Info>().IsInTuto ? *_tutoFlow : *_defaultFlow;
  // The error action is empty: a failure in this second run is handled by OnLoginError() alone,
  // and the caller's loginErrorAction, which belongs to the first run, hears nothing of it.
  Run(flow, {}, [this] { OnFlowCompleted(); });
}

void LoginView::OnFlowCompleted() {
  EnableClicks();
  _unloadLoadingScene->Trigger();
  _isMainMenuVisible->SetValue(true);
}

void LoginView::OnLoginError(const std::exception_ptr& error) {
  // Done before the error is sorted, so the form is usable again whichever branch is taken, the
  // silent one included.
  EnableClicks();
  _unloadLoadingScene->Trigger();
  try {
    // Thrown again only to let the handlers below pick by type. A LoadingException is neither
    // shown nor logged.
    std::rethrow_exception(error);
  } catch (const LoadingException&) {
    // The landing page is answer enough.
  } catch (const Engine::TimeoutException&) {  // its own text is for developers
    ShowAndLog(Vudide::LocalizedString::FromKey("Start/LowNetwork"), error);
  } catch (...) {
    ShowAndLog(Api::WebRequest::GetErrorMessage(error), error);
  }
}

void LoginView::ShowAndLog(const Vudide::LocalizedString& message, const std::exception_ptr& error) {
  DisplayError(message);
  Logs::LoadingStep.Exception(error).Write();
}

// ---------------------------------------------------------------- Taps

namespace {

// One state for the whole game, as PreventClicks() and EnableClicks() are static. The condition is
// registered once, when Single makes the object, and looks at isOn whenever it is asked.
struct ClickPrevention {
  ClickPrevention() {
    Single<Engine::Rest>().NotWhile(lifetime, "the game loads", [this] {
      // Looked up only while presses are blocked. With a dialog in front the condition is false,
      // as the player then has a question to answer.
      const HighlanderCanvas* dialogs = isOn ? HighlanderCanvas::Instance() : nullptr;
      return isOn && !(dialogs && Engine::IsInFront(*dialogs->Object()));
    });
  }

  bool isOn = false;
  // Kept apart from the other lifetime: this one is cleared at each EnableClicks(), while the
  // condition stays registered.
  Lifetime pressHook;
  Lifetime lifetime;
};

bool MayBePressed(const Engine::Object& touched, bool) {
  // Without a canvas for the dialogs nothing may be pressed at all.
  const HighlanderCanvas* dialogs = HighlanderCanvas::Instance();
  return dialogs && touched.IsChildOf(dialogs->Object());
}

}  // namespace

void LoginView::PreventClicks() {
  // The blocking is a switch and no counter: a second call finds it on and leaves the hook alone,
  // and a single EnableClicks() undoes both.
  if (std::exchange(Single<ClickPrevention>().isOn, true)) return;
  Single<Engine::Pointers>().SetPressHook(Single<ClickPrevention>().pressHook, &MayBePressed);
}

void LoginView::EnableClicks() {
  // Has to be reset together with the hook, else the next PreventClicks() would return early and
  // set none. Calling this while nothing is blocked changes nothing.
  Single<ClickPrevention>().isOn = false;
  Single<ClickPrevention>().pressHook.Clear();
}

// ---------------------------------------------------------------- Who logs in

namespace {

class LoginButton : public RazezurudButton {
 public:
  FIELDS(LoginButton, RazezurudButton, _maintenanceChecker)

 protected:
  void OnCreated() override {
    RazezurudButton::OnCreated();
    _loginView = Object()->GetUpward<LoginView>(true);
  }
  // What is closed may be open again. Whatever the answer, the login itself will say.
  void ClickAction() override {
    // Goes by the last known answer. If the game counts as open, the login starts without asking
    // for the servers first.
    if (!_maintenanceChecker->CurrentServerIsInMaintenance()) return _loginView->Login(true);
    // Map and Catch bring an answer and a failure down to the same Unit, so the login follows
    // either way, and First() keeps it to one login per tap.
    _maintenanceChecker->RefreshServersAvailabilities() | Map([] { return Unit(); }) |
        Catch([](const std::exception_ptr&) { return Just(Unit()); }) | First() |
        Delay(Frames(1)) |  // until the request is over: the login sends it again
        Subscribe(Lifetime(), [this] { _loginView->Login(true); });
  }

 private:
  Ref<MaintenanceCheckerScriptable> _maintenanceChecker;
  Ref<LoginView> _loginView;
};
COMPONENT(LoginButton)

// On the landing page: logs in when the loading manager wants it.
class AutoLoginView : public Component {
 public:
  FIELDS(AutoLoginView, Component, _loadingManager, _email, _password)

 protected:
  void OnCreated() override {
    _loginView = Object()->GetDownward<LoginView>(true);
    // Passes false, since HasErrors() would replace the shared credentials with the text of the
    // form; whoever asks for the automatic login has set them already.
    _loadingManager->OnAutoLogin() |
        Subscribe(Lifetime(), [this] { _loginView->Login(false, Action(this, &AutoLoginView::OnAutoLoginError)); });
  }

 private:
  // The player can try again by hand.
  void OnAutoLoginError() {
    // Puts the stored pair into the shared variables, from where the form shows it. Half a pair is
    // ignored, and the fields keep what they have.
    const auto [login, password] = DatabaseHandler::GetCredentials();
    if (login.empty() || password.empty()) return;
    _email->SetValue(login);
    _password->SetValue(password);
  }

  Ref<LoadingManager> _loadingManager;
  Ref<StringReactiveVariable> _email;
  Ref<StringReactiveVariable> _password;
  Ref<LoginView> _loginView;
};
COMPONENT(AutoLoginView)

}  // namespace
