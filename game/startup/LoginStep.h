#pragma once

#include <exception>
#include <string>

#include "game/api/AuthenticationCalls.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/shared/SharedAssets.h"

// Why a start can't go on. The landing page says nothing about these: it is itself the answer.
struct LoadingException : std::exception {};
struct NoSavedCredentialsException : LoadingException {
  const char* what() const noexcept override { return "No account detected"; }
};
struct ServerIsInMaintenanceLoadingException : LoadingException {
  const char* what() const noexcept override { return "The server is in maintenance"; }
};

struct LoggedOutWhileLoadingException : LoadingException {
  const char* what() const noexcept override { return "The login was left"; }
};

// Logs in with what stands in "startup/login/email" and "startup/login/password", else with what the device remembers.
class LoginLoadingStep : public LoadingStep {
 public:
  LoginLoadingStep() : LoadingStep("Launch/Loading/Login") {}

  void ChangeCredentials(const std::string& email, const std::string& password);

  FIELDS(LoginLoadingStep, LoadingStep, _email, _password, _gameMode)

 protected:
  Observable<Unit> StartObservable() override;

 private:
  Observable<APIJSON::USER::AuthenticatedUser> Login();

  Ref<StringReactiveVariable> _email;
  Ref<StringReactiveVariable> _password;
  Ref<GameModeReactiveVariable> _gameMode;
};
