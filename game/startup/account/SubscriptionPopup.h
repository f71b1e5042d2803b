#pragma once

#include "game/startup/account/AccountInputs.h"
#include "game/ui/micro/MicroPopup.h"

// The e-mail step of a sign-up. "Later" gives way to the other button as soon as something is typed.
class SubscriptionEmailInputView : public EditEmailInputView {
 public:
  void SetValidationAction(Action action) { _validationAction = std::move(action); }  // for the next InitView
  void InitView() override;

  FIELDS(SubscriptionEmailInputView, EditEmailInputView, _laterButton, _okButton)

 protected:
  Action GetValidationAction() override { return _validationAction; }
  void ListenInputChange() override;

 private:
  void ShowOkButton(bool show);

  Ref<Engine::Object> _laterButton;
  Ref<Engine::Button> _okButton;
  Action _validationAction;
};

class SubscriptionPasswordInputView : public EditPasswordInputView {
 public:
  void SetValidationAction(Action action) { _validationAction = std::move(action); }

  FIELDS(SubscriptionPasswordInputView, EditPasswordInputView)

 protected:
  Action GetValidationAction() override { return _validationAction; }

 private:
  Action _validationAction;
};

// Gives a guest's account an e-mail, then a password, with which he can log in anywhere. He gets a gift for it.
class SubscriptionPopup : public MicroPopup {
 public:
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;
  void OpenWithEmail(bool canCloseOnBackgroundClick);
  void Close() override { ClosePopup(false); }  // asks first, as long as he hasn't signed up
  void ClosePopup(bool forceClose);

  FIELDS(SubscriptionPopup, MicroPopup, _emailContent, _emailInputView, _passwordContent, _passwordInputView,
         _descriptionLabel, _subscriptionToken, _emailReactiveVariable, _passwordReactiveVariable)
  OPERATIONS(SubscriptionPopup, Close)

 private:
  void InitEmailMode(bool resetContent);
  void InitPasswordMode();
  void StartSubscriptionRequests();
  void OnSubscriptionFinished();
  void OpenSubscriptionCancelationPopup();
  void SetCloseOnBackgroundClick(bool canClose);

  Ref<Engine::Object> _emailContent;
  Ref<SubscriptionEmailInputView> _emailInputView;
  Ref<Engine::Object> _passwordContent;
  Ref<SubscriptionPasswordInputView> _passwordInputView;
  Ref<Engine::Label> _descriptionLabel;
  std::string _subscriptionToken;                      // of the attribution service
  Ref<StringReactiveVariable> _emailReactiveVariable;  // with which the next login begins
  Ref<StringReactiveVariable> _passwordReactiveVariable;
  bool _hasSubscribed = false;
};
