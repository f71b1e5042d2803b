#pragma once

#include <exception>

#include "engine/ui/Graphic.h"
#include "engine/ui/InputField.h"
#include "game/foundation/reactive/ReactiveVariables.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/shared/SharedAssets.h"

// The landing page's form. Every login goes through it, the automatic ones too, and on to the game.
class LoginView : public Component {
 public:
  // Without the check it logs in with whatever the shared e-mail and password hold.
  void Login(bool checkFieldsErrors, Action loginErrorAction = {}, Action loginCompletedAction = {});
  void DisplayError(Vudide::LocalizedString error);  // an empty one hides the line

  // No press reaches the screen below the dialogs: a question that comes up meanwhile can still be answered.
  static void PreventClicks();
  static void EnableClicks();

  FIELDS(LoginView, Component, _email, _password, _loginSetup, _tutoFlow, _defaultFlow, _unloadLoadingScene,
         _isMainMenuVisible, _mailInput, _passwordInput, _errorLabel)

 protected:
  void OnEnabled() override;
  void OnDestroyed() override { EnableClicks(); }  // also in the middle of a login

 private:
  bool HasErrors();
  void Run(LoadingSetup& setup, Action onError, Action onCompleted);
  void OnLoginCompleted();
  void OnLoginError(const std::exception_ptr& error);
  void ShowAndLog(const Vudide::LocalizedString& message, const std::exception_ptr& error);
  void OnFlowCompleted();

  Ref<StringReactiveVariable> _email;
  Ref<StringReactiveVariable> _password;
  Ref<LoadingSetup> _loginSetup;
  Ref<LoadingSetup> _tutoFlow;
  Ref<LoadingSetup> _defaultFlow;
  Ref<TriggerReactiveVariable> _unloadLoadingScene;
  Ref<BooleanReactiveVariable> _isMainMenuVisible;
  Ref<Engine::InputField> _mailInput;
  Ref<Engine::InputField> _passwordInput;
  Ref<Engine::Label> _errorLabel;
  Vudide::LocalizedString _error;
  LifetimeSlot _loadingMessagesDisposable;
};
