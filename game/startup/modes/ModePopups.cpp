#include "game/startup/modes/ModePopups.h"

#include "game/api/ConsumeCalls.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/text/Wording.h"
#include "game/startup/Logout.h"
#include "game/startup/modes/OtherAccount.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/world/AirlineInfo.h"

COMPONENT(SwitchModePopup)
COMPONENT(LinkAccountPopup)
COMPONENT(SwitchModePopupManager)

namespace {

const std::string& NameOfMode(bool isMagnate) {
  return Translation(isMagnate ? "Popup/SwitchModePopup/Mode/Magnate" : "Popup/SwitchModePopup/Mode/Pro");
}

}  // namespace

// ---------------------------------------------------------------- Link or create

void SwitchModePopup::Init(bool switchToMagnate) {
  _switchToMagnate = switchToMagnate;
  _magnateObject->SetActive(switchToMagnate);
  _proObject->SetActive(!switchToMagnate);
  const auto named = [&](const char* key) {
    return Wording::Sentence(key, {{"#NEWMODE", NameOfMode(switchToMagnate)}});
  };
  UpdatePopupContentLabel(named("Popup/SwitchModePopup/Content"));
  SetActionLabel1(named("Popup/SwitchModePopup/Button1"));
  SetActionLabel2(named("Popup/SwitchModePopup/Button2"));
  SetAction1([this] { GoToLinkAccountPopup(); });
  SetAction2([this] { GoToAccountCreationPopup(); });
}

void SwitchModePopup::GoToLinkAccountPopup() {
  LinkAccountPopup& popup = *SwitchModePopupManager::LinkAccountPopup();
  popup.Init(_switchToMagnate, DatabaseHandler::GetCurrentLogin());
  popup.Open();
  Close();
}

// A new game begins on the landing page, which needs to know the servers.
void SwitchModePopup::GoToAccountCreationPopup() {
  CVPopupManager::CloseAllPopup();
  Api::AuthenticationCalls::ServerList() | RetryWithDefaultPopup() |
      Delay(Frames(1)) |  // until the request is over: the landing page sends it again
      Subscribe(
          Lifetime(), [this] { LeaveToLandingPage(); },
          [](const std::exception_ptr& error) {
            if (IsTimeout(error)) return Api::WebRequest::HandleDefaultError(error);
            ErrorPopup::DisplayErrorWithContent("Start/NoServerFoundNotice");
          });
}

// The stored login stays, for the way back.
void SwitchModePopup::LeaveToLandingPage() {
  Close();
  RightOverlayPanelManager::StaticCloseIfOpened();
  const API_CV_Info& info = Single<API_CV_Info>();
  Connection::Logout(Single<AirlineInfo>().Id(), info.BASE_URL(), info._access_token, {.unregisterPushToken = true});
}

// ---------------------------------------------------------------- Link

void LinkAccountPopup::OnCreated() {
  ConfirmationPopup::OnCreated();
  for (const Ref<Engine::InputField>& input : {_otherEmailUIInput, _otherPasswordUIInput}) {
    input->Changed().Add(Lifetime(), [this] { CheckInputsBeforeAllowingLinkAction(); });
  }
  Connection::OnLogout() | Subscribe(Lifetime(), [this] { InitInputs(""); });
}

void LinkAccountPopup::Init(bool switchToMagnate, const std::string& email) {
  _switchToMagnate = switchToMagnate;
  InitLabels();
  InitInputs(email);
  SetActionLabel1(Translation("Popup/LinkAccountPopup/Link"));
  SetActionLabel2(Translation("BaseTranslation/Cancel"));
  SetAction1([this] { LinkAccountAndConnect(); });
  SetAction2(Action(this, &ConfirmationPopup::Close));
}

void LinkAccountPopup::InitLabels() {
  const auto named = [this](const char* key) {
    return Wording::Sentence(key, {{"#MODE", NameOfMode(_switchToMagnate)}});
  };
  _otherAccountMailLabel->SetText(named("Popup/LinkAccountPopup/MailOtherAccount"));
  _otherAccountPasswordLabel->SetText(named("Popup/LinkAccountPopup/PasswordOtherAccount"));
}

void LinkAccountPopup::InitInputs(const std::string& currentMail) {
  _currentEmailUIInput->SetText(currentMail);
  _otherEmailUIInput->SetText("");
  _otherPasswordUIInput->SetText("");
  CheckInputsBeforeAllowingLinkAction();
}

bool LinkAccountPopup::IsComplete() const {
  return !IsBlank(_otherEmailUIInput->Text()) && !_otherPasswordUIInput->Text().empty();
}

void LinkAccountPopup::CheckInputsBeforeAllowingLinkAction() {
  _errorLabel->Object()->SetActive(!IsComplete());
  _action1ButtonToggler->Enable(IsComplete());
}

void LinkAccountPopup::LinkAccountAndConnect() {
  const std::string email = Trim(_otherEmailUIInput->Text());
  const std::string password = _otherPasswordUIInput->Text();
  OtherAccount::LogIn(email, password, *_loginStep) |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] { OnLoginSuccess(); });
}

void LinkAccountPopup::OnLoginSuccess() {
  Close();
  _loadingManager->LogoutThenLogin() | WithLoading() |
      SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), &RightOverlayPanelManager::StaticCloseIfOpened);
}

// ---------------------------------------------------------------- Handing them out

void SwitchModePopupManager::OnCreated() {
  if (!SceneSingle<SwitchModePopupManager>::Register(this, Wins::First)) Object()->Destroy();
}

SwitchModePopup* SwitchModePopupManager::SwitchModePopup() {
  return Instance()._switchModeFactory.PopupInstance(*Instance().Object());
}
LinkAccountPopup* SwitchModePopupManager::LinkAccountPopup() {
  return Instance()._linkAccountFactory.PopupInstance(*Instance().Object());
}
