/*
 * Runs the account page: it shows who is playing, takes coupons, and lets the player reset or
 * delete the account. Showing the page asks for the sponsorship and fills the labels from data
 * already loaded. Reset and deletion each compare a typed text first, then call the server, and
 * turn to the login or the local data after it has agreed. Requests that matter only to the
 * visible page hang on _whileShown, the others on the component's own lifetime, because the
 * overlay is closed before they are sent.
 */
#include "engine/ui/InputField.h"
#include "game/api/AccountCalls.h"
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/platform/ApplicationVersion.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/settings/Connection.h"
#include "game/foundation/storage/DatabaseHandler.h"
#include "game/foundation/storage/StoredPreferences.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Wording.h"
#include "game/services/TrackingTools.h"
#include "game/startup/LoginStep.h"
#include "game/startup/account/AccountPopups.h"
#include "game/startup/account/SponsorshipPanel.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/home/PlayerPages.h"
#include "game/ui/home/SideOverlay.h"
#include "game/ui/popups/MainRouter.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/AirlineInfo.h"
#include "game/world/LoadingContainer.h"

// The account's page of the options.

namespace {

using Vudide::LocalizedString;

class AccountManagement : public SideOverlayCat {
 public:
  static constexpr const char* PrivacyPolicyURL = "privacy-policy.php?locale=#LANGUAGE";
  static constexpr const char* ResetInputChecker = "reset";
  static constexpr const char* AccountDeletedTag = "AccountDeleted";

  void Toggle(bool isActive) override {
    SideOverlayCat::Toggle(isActive);
    // Done on hiding and on showing alike: a sponsorship answer from an earlier showing can no
    // longer change the page or open a reward popup.
    _whileShown.Clear();
    if (!isActive) return;
    RequestSponsorship();
    UpdatePanels();
  }

  void OpenResetPanel() {
    // A wrong word empties the field, so the player has to type it anew. Case doesn't matter:
    // "RESET" passes as well as "reset".
    if (!StringComparisonChecker(_reset->Text(), ResetInputChecker)) return _reset->SetText("");
    // The typed word merely leads to this question. Reset() is handed over as the action of its
    // answer.
    HomePopupManager::AskGravely("MenuRoot/Overlay/SidePanel/AccountManagement/Reset/Title",
                                 Translation("MenuRoot/Overlay/SidePanel/AccountManagement/Reset/Popup"),
                                 Action(this, &AccountManagement::Reset));
  }

  // Called by the button class at the end. Unlike the reset it asks no further question: once the
  // sentence matches, the request goes out.
  void DeleteOnceAndForAll() {
    if (!StringComparisonChecker(_deletion->Text(), DeletionSentence())) return _deletion->SetText("");
    RightOverlayPanelManager::StaticCloseIfOpened();
    RequestDeleteAccount();
  }

  void ValidateCoupon() {
    Api::AccountCalls::ValidatePromotionalCode(couponCode->Text(), true) |
        Subscribe(
            Lifetime(),
            [this] {
              // Emptied on success alone. After a refusal the code stays in the field, where a
              // slip can be corrected.
              couponCode->SetText("");
              MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::COUPON);
              Single<ResourcesContainer>().ActualizeResources();
            },
            OnRefusal([](const Api::WebRequest::ApiException&) {
              MainRouter::InGameNotifHandler().NotifyFailed(InGameNotifHandler::Type::COUPON);
            }));
  }

  void OpenPrivacyPolicy() {
    // The placeholder gives way to the web's name for the current language: with "fr" the address
    // ends in "privacy-policy.php?locale=fr".
    OpenInBrowser(PlayerPages::Instance().gameSite +
                  ReplaceAll(PrivacyPolicyURL, "#LANGUAGE", LocalizationHelper::GetWebLocaleFromLocalLanguage()));
  }

  FIELDS(AccountManagement, SideOverlayCat, _loadingManager, _loginStep, companyName, userID, versionNumber,
         (GuestAccountContainer, "guestAccountContainer"), (VerifiedAccountContainer, "verifiedAccountContainer"),
         (RegisterLabel, "registerLabel"), (RegisterWithMail, "registerWithMail"), (EmailLabel, "emailLabel"),
         _sponsorshipPanel, couponCode, _reset, _deletion, _errorPopup)
  OPERATIONS(AccountManagement, OpenResetPanel, ValidateCoupon, OpenPrivacyPolicy)

 protected:
  void OnCreated() override {
    RegisterWithMail->Clicked().Add(Lifetime(), [] {
      // The overlay goes first, so the subscription popup doesn't open with this page still over
      // the screen.
      RightOverlayPanelManager::StaticCloseIfOpened();
      AccountPopupManager::SubscriptionPopup()->OpenWithEmail(false);
    });
    Connection::OnLogout() | Subscribe(Lifetime(), [this] {
      // What one player has typed, the confirming words above all, must not await the next one who
      // logs in.
      for (const Ref<Engine::InputField>& field : {couponCode, _reset, _deletion}) field->SetText("");
    });
  }

 private:
  // ---------------------------------------------------------------- What it shows

  void RequestSponsorship() {
    // Asked anew at each showing. An error hides the panel, and the next good answer brings it
    // back.
    Api::AccountCalls::SponsorshipInfo() |
        Subscribe(
            _whileShown, [this](const SponsorshipPanelDisplay::Sponsorship& reply) { ShowSponsorship(reply); },
            [this](const std::exception_ptr& error) {
              Api::WebRequest::HandleDefaultError(error);
              _sponsorshipPanel->Object()->SetActive(false);
            });
  }

  void ShowSponsorship(const SponsorshipPanelDisplay::Sponsorship& reply) {
    _sponsorshipPanel->Object()->SetActive(true);
    _sponsorshipPanel->Init(reply);
    const auto& news = reply.sponsorshipProfile.sponsorshipStatus.news;
    // The reward popup needs at least one new sponsee; an answer without any just fills the panel.
    if (news.countNewSponsees > 0) RewardPopupManager::ShowSponsorshipNewsRewardPopup(news);
    Api::AgendaCalls::RouteIfNeeded("sponsorship_dashboard") | SubscribeSilently(_whileShown);
  }

  void UpdatePanels() {
    SetUserAndCompanyInfo();
    SetAccountTypeInfo();
    _reset->SetPlaceholder(Translation("MenuRoot/Overlay/SidePanel/AccountManagement/Reset/Input"));
    // Shows the very sentence that DeleteOnceAndForAll() compares with. Both take it from
    // DeletionSentence(), so a change of wording or server reaches the two together.
    _deletion->SetPlaceholder(Wording::Sentence("AccountManagment/DeleteOneAndForAll/InputPlaceHolder",
                                                {{"#SENTENCE", "'" + DeletionSentence() + "'"}}));
  }

  void SetUserAndCompanyInfo() {
    const auto& payload = Single<LoadingContainer>().Loading1();
    // The mark and the number stand together without a space: player 42 reads "#T42" in the speed
    // mode and "#P42" otherwise.
    userID->SetText(Format("{0} {1}{2}", Translation("MenuRoot/Overlay/SidePanel/AccountManagement/UserID"),
                           API_CV_Info::IsSpeed() ? "#T" : "#P", Single<AirlineInfo>().Id()));
    // The loading data or the profile in it may be absent; the name is then left blank and nothing
    // is dereferenced.
    companyName->SetText(Format("{0} {1}", Translation("MenuRoot/Overlay/SidePanel/AccountManagement/CompanyName"),
                                payload && payload->profile ? payload->profile->name : ""));
    versionNumber->SetText(Wording::Sentence("MenuRoot/Overlay/SidePanel/Settings/AccountManagement/Version",
                                             {{"#CODE", ApplicationVersion}}));
  }

  void SetAccountTypeInfo() {
    // One call gives both the login and whether it is a guest's, and exactly one of the two
    // containers is shown.
    const auto [login, isGuest] = AirlineInfo::IsGuest();
    GuestAccountContainer->SetActive(isGuest);
    VerifiedAccountContainer->SetActive(!isGuest);
    // A registered player needs just the address. The gift and the invitation to register are
    // worked out for guests alone.
    if (!isGuest) return EmailLabel->SetText(login);
    const std::string gift = Wording::Dollars(Single<AirlineInfo>().RegisterMailGift());
    RegisterLabel->SetText(EmojiConstants::FormatOldEmojisToNews(
        Wording::Sentence("MenuRoot/Overlay/SidePanel/AccountManagement/Subscribe", {{"#AMOUNT#", gift}})));
  }

  // ---------------------------------------------------------------- Endings, behind a typed word

  static std::string DeletionSentence() {
    // Contains the server's name, so the sentence that confirms a deletion depends on where the
    // player is.
    return Wording::Sentence("AccountManagment/DeleteOneAndForAll/InputChecker",
                             {{"#SERVER", API_CV_Info::GetCurrentServerName()}});
  }

  // Returns whether the texts agree, and explains a mismatch in a popup itself. The callers just
  // empty their field and stop.
  bool StringComparisonChecker(const std::string& typed, const std::string& expected) {
    if (EqualsIgnoringCase(typed, expected)) return true;
    Popup::Create(*_errorPopup)
        .SetTitle(LocalizedString::FromKey("AccountManagment/Popup/BadInputChecker/Title"))
        .SetMessage(LocalizedString::FromKey("AccountManagment/Popup/BadInputChecker/Body"))
        .SetOk()
        .Show();
    return false;
  }

  // The new airline comes with the new login.
  void Reset() {
    RightOverlayPanelManager::StaticCloseIfOpened();
    // The logout starts once the server has done the reset, since FlatMap waits for the answer. If
    // the call fails, the player stays logged in.
    Api::AccountCalls::Reset() | FlatMap([this] { return _loadingManager->LogoutThenLogin(); }) | WithLoading() |
        SubscribeWithDefaultErrorAndRetryPopup(Lifetime());
  }

  void RequestDeleteAccount() {
    // Nothing on the device is deleted before the server confirms. After an error the login is
    // still there for another try.
    Api::AccountCalls::Delete() | SubscribeWithDefaultErrorAndRetryPopup(Lifetime(), [this] { OnAccountDeleted(); });
  }

  void OnAccountDeleted() {
    // The stored login goes before the logout begins, so what follows the logout can't pick it up
    // again.
    DeleteCurrentAccountData();
    LoadingManager::Logout() | WithLoading() | Subscribe(Lifetime());
  }

  // A guest's login, too, which a logout alone would keep.
  void DeleteCurrentAccountData() {
    // Needs the airline's number, so it has to run while the airline's data is still loaded,
    // before the logout.
    Doors::RemoveTestCredential(Single<AirlineInfo>().Id());
    DatabaseHandler::DeleteLoginAndPassword();
    CVPlayerPrefs::DeleteAllAccountKeys();
    _loginStep->ChangeCredentials("", "");
    TrackingTools::TrackEvent(AccountDeletedTag);
  }

  Ref<LoadingManager> _loadingManager;
  Ref<LoginLoadingStep> _loginStep;
  Ref<Engine::Label> companyName;
  Ref<Engine::Label> userID;
  Ref<Engine::Label> versionNumber;
  Ref<Engine::Object> GuestAccountContainer;
  Ref<Engine::Object> VerifiedAccountContainer;
  Ref<Engine::Label> RegisterLabel;
  Ref<Engine::Button> RegisterWithMail;
  Ref<Engine::Label> EmailLabel;
  Ref<SponsorshipPanelDisplay> _sponsorshipPanel;
  Ref<Engine::InputField> couponCode;
  Ref<Engine::InputField> _reset;
  Ref<Engine::InputField> _deletion;
  Ref<PopupModel> _errorPopup;
  // Holds the subscriptions of the current showing; Toggle() ends them.
  Engine::Lifetime _whileShown;
};
COMPONENT(AccountManagement)

class ValidateDeletionOnceAndForAllAccountButton : public BasicButton {
  // Looks for the page among the objects above the button, so the button has to stay somewhere
  // beneath it in the scene.
  void OnButtonClicked() override { Object()->RequireUpward<AccountManagement>().DeleteOnceAndForAll(); }
};
COMPONENT(ValidateDeletionOnceAndForAllAccountButton)

}  // namespace
