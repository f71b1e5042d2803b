#include "game/startup/modes/OtherAccount.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/startup/GuestWarning.h"
#include "game/startup/LoginStep.h"
#include "game/startup/Logout.h"
#include "game/startup/modes/ModePopups.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/world/AirlineInfo.h"

namespace {

// A guest who has named an account of the game that he is in stays: he has no way back.
Observable<Unit> AskToLeaveOtherGuest(bool isSpeed) {
  if (isSpeed != API_CV_Info::IsSpeed()) return AskToLeaveGuest(isSpeed);
  Doors::ShowRequestDialog({.title = Vudide::LocalizedString::FromKey("BaseTranslation/Problem"),
                            .message = Vudide::LocalizedString::FromKey("Popup/LinkAccountPopup/SameMode"),
                            .button = Vudide::LocalizedString::FromKey("BaseTranslation/Ok")});
  return {};
}

}  // namespace

Observable<Unit> OtherAccount::LogIn(const std::string& email, const std::string& password,
                                     LoginLoadingStep& loginStep) {
  const API_CV_Info& info = Single<API_CV_Info>();
  Connection::SaveAccountDetails(Single<AirlineInfo>().Id(), info.BASE_URL(), info._access_token);
  return Api::AuthenticationCalls::Authenticate(email, password, true, &AskToLeaveOtherGuest) |
         Map([step = Ref(&loginStep)] {
           const auto& [login, accepted] = Api::AuthenticationCalls::AcceptedCredentials();
           step->ChangeCredentials(login, accepted);
           return Unit();
         });
}

// ---------------------------------------------------------------- The switch

namespace {

// Of the options: to the airline in the other mode at once, when the device knows its login.
class AccountPlayModeSwitcher : public Component {
 public:
  void SwitchAccount() {
    DatabaseHandler::ProAndMagnateAccountExist() ? AuthenticateOnOtherAccount() : OpenSwitchModePopup();
  }
  void OpenLinkAccountPopup() {
    LinkAccountPopup& popup = *SwitchModePopupManager::LinkAccountPopup();
    popup.Init(TargetIsMagnate(), DatabaseHandler::GetCurrentLogin());
    popup.Open();
  }

  FIELDS(AccountPlayModeSwitcher, Component, _loadingManager, _loginStep)
  OPERATIONS(AccountPlayModeSwitcher, SwitchAccount, OpenLinkAccountPopup)

 private:
  static bool TargetIsMagnate() { return !API_CV_Info::IsSpeed(); }

  static void OpenSwitchModePopup() {
    SwitchModePopup& popup = *SwitchModePopupManager::SwitchModePopup();
    popup.Open();
    popup.Init(TargetIsMagnate());
  }

  void AuthenticateOnOtherAccount() {
    const auto [login, password] =
        TargetIsMagnate() ? DatabaseHandler::GetSpeedCredentials() : DatabaseHandler::GetProCredentials();
    RightOverlayPanelManager::StaticCloseIfOpened();
    OtherAccount::LogIn(Trim(login), password, *_loginStep) |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] {
          _loadingManager->LogoutThenLogin() | WithLoading() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime());
        });
  }

  Ref<LoadingManager> _loadingManager;
  Ref<LoginLoadingStep> _loginStep;
};
COMPONENT(AccountPlayModeSwitcher)

}  // namespace
