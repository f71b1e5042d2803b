#pragma once

#include "engine/ui/InputField.h"
#include "game/startup/LoginStep.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/ui/micro/HomePopupManager.h"

// How a player without an airline in the other mode gets one there: by linking an account that he has, or by a new
// game.
class SwitchModePopup : public ConfirmationPopup {
 public:
  void Init(bool switchToMagnate);

  FIELDS(SwitchModePopup, ConfirmationPopup, _magnateObject, _proObject)

 private:
  void GoToLinkAccountPopup();
  void GoToAccountCreationPopup();
  void LeaveToLandingPage();

  Ref<Engine::Object> _magnateObject;
  Ref<Engine::Object> _proObject;
  bool _switchToMagnate = false;
};

// Takes the e-mail and the password of the account in the other mode, and goes there.
class LinkAccountPopup : public ConfirmationPopup {
 public:
  void Init(bool switchToMagnate, const std::string& email);

  FIELDS(LinkAccountPopup, ConfirmationPopup, _loadingManager, _loginStep, _otherAccountMailLabel,
         _otherAccountPasswordLabel, _currentEmailUIInput, _otherEmailUIInput, _otherPasswordUIInput, _errorLabel,
         _action1ButtonToggler)

 protected:
  void OnCreated() override;

 private:
  void InitLabels();
  void InitInputs(const std::string& currentMail);
  bool IsComplete() const;
  void CheckInputsBeforeAllowingLinkAction();
  void LinkAccountAndConnect();
  void OnLoginSuccess();

  Ref<LoadingManager> _loadingManager;
  Ref<LoginLoadingStep> _loginStep;
  Ref<Engine::Label> _otherAccountMailLabel;
  Ref<Engine::Label> _otherAccountPasswordLabel;
  Ref<Engine::InputField> _currentEmailUIInput;
  Ref<Engine::InputField> _otherEmailUIInput;
  Ref<Engine::InputField> _otherPasswordUIInput;
  Ref<Engine::Label> _errorLabel;
  Ref<UIElementToggler> _action1ButtonToggler;
  bool _switchToMagnate = false;
};

using LinkAccountPopupFactory = HomePopupFactory<LinkAccountPopup>;
using SwitchModePopupFactory = HomePopupFactory<SwitchModePopup>;

class SwitchModePopupManager : public Component {
 public:
  static ::SwitchModePopup* SwitchModePopup();
  static ::LinkAccountPopup* LinkAccountPopup();

  FIELDS(SwitchModePopupManager, Component, _linkAccountFactory, _switchModeFactory)

 protected:
  void OnCreated() override;

 private:
  static SwitchModePopupManager& Instance() { return *Ref(SceneSingle<SwitchModePopupManager>::Get()); }

  LinkAccountPopupFactory _linkAccountFactory;
  SwitchModePopupFactory _switchModeFactory;
};
