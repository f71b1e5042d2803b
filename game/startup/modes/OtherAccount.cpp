#include "game/startup/modes/OtherAccount.h"

#include "game/api/ConsumeCalls.h"
#include "game/api/Doors.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/startup/LoginStep.h"
#include "game/startup/Logout.h"
#include "game/startup/modes/ModePopups.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/world/AirlineInfo.h"

namespace {

struct Guest {
  std::string login;
  std::string password;
  bool isSpeed = false;
};

void StayGuest(const Guest& guest, LoginLoadingStep& loginStep) {
  DatabaseHandler::SaveCredentialsIntoLocalDB(guest.login, guest.password);
  SettingsPlayerPrefs::SetGuestKey("GUEST");
  loginStep.ChangeCredentials(guest.login, guest.password);
  // The logout that follows closes all dialogs.
  Connection::OnLogout() | First() | Delay(Frames(2)) | Subscribe([] {
    Doors::ShowRequestDialog({.title = Vudide::LocalizedString::FromKey("BaseTranslation/Problem"),
                              .message = Vudide::LocalizedString::FromKey("Popup/LinkAccountPopup/SameMode"),
                              .button = Vudide::LocalizedString::FromKey("BaseTranslation/Ok")});
  });
}

}  // namespace

Observable<Unit> OtherAccount::LogIn(const std::string& email, const std::string& password,
                                     LoginLoadingStep& loginStep) {
  const API_CV_Info& info = Single<API_CV_Info>();
  Connection::SaveAccountDetails(Single<AirlineInfo>().Id(), info.BASE_URL(), info._access_token);
  std::optional<Guest> guest;
  if (AirlineInfo::IsGuest().second) {
    guest = {DatabaseHandler::GetCurrentLogin(), DatabaseHandler::GetCurrentPassword(), API_CV_Info::IsSpeed()};
  }
  return Api::AuthenticationCalls::Authenticate(email, password, true) |
         Map([=, step = Ref(&loginStep)](const APIJSON::USER::AuthenticatedUser& user) {
           if (guest && guest->isSpeed == (user.multiplier > 1)) {
             StayGuest(*guest, *step);
           } else {
             const auto& [login, accepted] = Api::AuthenticationCalls::AcceptedCredentials();
             step->ChangeCredentials(login, accepted);
           }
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
