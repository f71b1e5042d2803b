// Support staff see the game as a player does. The account service lends them a password for one login.
#include "game/api/Doors.h"
#include "game/api/RequestErrors.h"
#include "game/api/SupportCalls.h"
#include "game/devtools/DebugCanvas.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/Connection.h"
#include "game/startup/LoginView.h"
#include "game/tutorials/help/BugReporting.h"

namespace Impersonate {
namespace {

using APIJSON::Impersonate::PasswordChange;

struct Helper {
  static Helper& Instance() { return Single<Helper>(); }

  bool ImpersonateNextLogin = false;  // until that login fails or is left
};

class ImpersonationDoor : public Component {
  Ref<LoadingManager> _loadingManager;
  FIELDS(ImpersonationDoor, Component, _loadingManager)

  void OnCreated() override {
    Doors::ImpersonatingThisLogin.Open(Lifetime(), [] { return Helper::Instance().ImpersonateNextLogin; });
    const auto failures = _loadingManager->LoadingState() |
                          Where([](LoadingSetup::EState state) { return state == LoadingSetup::EState::Cancelled; });
    Merge(Connection::OnLogout(), failures | Map([] { return Unit(); })) |
        Subscribe(Lifetime(), [] { Helper::Instance().ImpersonateNextLogin = false; });
  }
};
COMPONENT(ImpersonationDoor)

// A password that the player must get back, whatever becomes of the login and of its screen.
struct LentPassword {
  static constexpr int AttemptsToRestore = 3;

  void Restore() const {
    Api::ImpersonateCalls::RestorePassword(email, token, change.changekey) | Engine::Retry(AttemptsToRestore) |
        Finally([*this] {
          if (sharedPassword && sharedPassword->Value() == change.pwd) sharedPassword->SetValue("");
        }) |
        Subscribe([] { Logs::Impersonate.Write("Password restored"); },
                  [*this](const std::exception_ptr& error) { OnRestorePasswordError(error); });
  }

  void OnRestorePasswordError(const std::exception_ptr& error) const {
    Logs::Impersonate.Error().Write(
        Format("Restoring password :\n- email: {0}\n- error: {1}", email, Engine::Describe(error)));
    BugReporting::ImpersonateErrorReport(email, token, change.changekey);
  }

  std::string email;
  std::string token;
  PasswordChange change;
  Ref<StringReactiveVariable> sharedPassword;
};

class ImpersonateActions : public Component {
 public:
  void ImpersonateClicked() {
    ClearError();
    const std::string email = Trim(_emailInput->Text());
    std::string token = _tokenInput->Text();
    token.erase(token.find_last_not_of('v') + 1);  // pasted with a key too many
    Logs::Impersonate.Write("Calling change password with: " + email);
    Api::ImpersonateCalls::ChangePassword(email, token) |
        Subscribe(
            Lifetime(), [=, this](const PasswordChange& change) { ConnectAndRestorePassword(email, token, change); },
            [this](const std::exception_ptr& error) {
              Login().DisplayError(Vudide::LocalizedString::FromText(Engine::Describe(error)));
            });
  }
  void ClearError() { Login().DisplayError({}); }

  FIELDS(ImpersonateActions, Component, _emailInput, _tokenInput, _email, _password)
  OPERATIONS(ImpersonateActions, ImpersonateClicked, ClearError)

 protected:
  void OnCreated() override { StaysOnlyInDevelopment(*this); }
  // A maintenance takes the page away, and the login with it.
  void OnDestroyed() override {
    if (_lent) Timer(Frames(1)) | Subscribe([lent = *_lent] { lent.Restore(); });
  }

 private:
  LoginView& Login() const { return Object()->RequireUpward<LoginView>(); }

  void ConnectAndRestorePassword(const std::string& email, const std::string& token, const PasswordChange& change) {
    Helper::Instance().ImpersonateNextLogin = true;
    _email->SetValue(email);
    _password->SetValue(change.pwd);
    _lent = LentPassword{email, token, change, _password};
    const Action restore(this, &ImpersonateActions::RestorePassword);
    Login().Login(false, restore, restore);
  }
  void RestorePassword() {
    if (const auto lent = std::exchange(_lent, std::nullopt)) lent->Restore();
  }

  Ref<Engine::InputField> _emailInput;
  Ref<Engine::InputField> _tokenInput;
  Ref<StringReactiveVariable> _email;
  Ref<StringReactiveVariable> _password;
  std::optional<LentPassword> _lent;
};
COMPONENT(ImpersonateActions)

class ImpersonateButtonCreator : public Component {
 public:
  void InitButton(Engine::Button& button) {
    button.Clicked().Add(Lifetime(), Action(_impersonateActions.Get(), &ImpersonateActions::ImpersonateClicked));
    Engine::Rect::Of(button).SetLocalPosition({});
    button.Object()->RequireDownward<Engine::Label>(true).SetText("Impersonate");
  }

  FIELDS(ImpersonateButtonCreator, Component, _button, _impersonateActions)

 protected:
  void OnCreated() override { InitButton(*_button); }

 private:
  Ref<Engine::Button> _button;
  Ref<ImpersonateActions> _impersonateActions;
};
COMPONENT(ImpersonateButtonCreator)

}  // namespace
}  // namespace Impersonate
