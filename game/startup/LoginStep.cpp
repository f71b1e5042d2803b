/*
 * Logs the player in as one step of the loading and settles what follows from it. Login() takes
 * the typed credentials or the stored ones and authenticates; StartObservable() then writes the
 * accepted pair back, drops an airline of another account and sets the game mode. The shared
 * e-mail and password variables are both input and output here. A start without credentials, or a
 * login that ends without a user, leaves as an exception. GameModeView follows the mode variable
 * on the screen.
 */
#include "game/startup/LoginStep.h"

#include "game/foundation/logging/Logs.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/startup/GuestWarning.h"
#include "game/world/AirlineInfo.h"

ASSET(LoginLoadingStep)

void LoginLoadingStep::ChangeCredentials(const std::string& email, const std::string& password) {
  _email->SetValue(email);
  _password->SetValue(password);
}

Observable<Unit> LoginLoadingStep::StartObservable() {
  return Login() | Map([this](const APIJSON::USER::AuthenticatedUser& user) {
           const auto& [login, password] = Api::AuthenticationCalls::AcceptedCredentials();
           ChangeCredentials(login, password);
           // An earlier login whose loading failed has left its airline, which would stay.
           if (Single<AirlineInfo>().Id() != user.airlineId) Single<AirlineInfo>().Clear();
           // A multiplier of 1 gives Pro, 2 or more gives Magnate.
           _gameMode->SetValue(user.multiplier < 2 ? GameMode::Pro : GameMode::Magnate);
           return Unit();
         });
}

Observable<APIJSON::USER::AuthenticatedUser> LoginLoadingStep::Login() {
  Logs::LoadingStep.Write("Starting login");
  // Half a pair does not count as typed: with an e-mail but no password the stored pair is taken,
  // and it overwrites that e-mail.
  const bool isTyped = !_email->Value().empty() && !_password->Value().empty();
  const bool knowsPro = DatabaseHandler::ProLoginKeyExists();
  const bool knowsMagnate = DatabaseHandler::SpeedLoginKeyExists();
  Logs::LoadingStep.Write(Format("ProLogin exists: {0}, SpeedLogin exists {1}", knowsPro, knowsMagnate));
  if (!isTyped && (knowsPro || knowsMagnate)) {
    const auto [login, password] = DatabaseHandler::GetCredentials();
    // Has to come before Authenticate(), which reads the two variables again rather than these
    // locals.
    ChangeCredentials(login, password);
  } else if (!isTyped) {
    Logs::LoadingStep.Write("No account detected");
    return Fail<APIJSON::USER::AuthenticatedUser>(NoSavedCredentialsException());
  }
  // Without a login there is nothing to go on with.
  return Concat(
             Api::AuthenticationCalls::Authenticate(_email->Value(), _password->Value(), true, &AskToLeaveGuestAtLogin),
             Fail<APIJSON::USER::AuthenticatedUser>(LoggedOutWhileLoadingException())) |
         First();
}

// ---------------------------------------------------------------- What the login decides

namespace {

class GameModeView : public Component {
 public:
  FIELDS(GameModeView, Component, _mode, _magnate, _pro)

 protected:
  void OnCreated() override {
    // The two objects are switched from the same value, so they are not shown together.
    _mode->Property() | Subscribe(Lifetime(), [this](GameMode mode) {
      _magnate->SetActive(mode == GameMode::Magnate);
      _pro->SetActive(mode == GameMode::Pro);
    });
  }

 private:
  Ref<GameModeReactiveVariable> _mode;
  Ref<Engine::Object> _magnate;
  Ref<Engine::Object> _pro;
};
COMPONENT(GameModeView)

}  // namespace
