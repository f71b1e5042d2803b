/*
 * Shows the popups for a new e-mail, a new password and a guest's sign-up, and decides which of
 * them appears after the tutorial. The buttons call AccountPopupManager's static getters, which go
 * through the one registered manager to a factory for the popup. An edit popup prepares its view
 * when it opens and closes itself, with the overlays, once the view reports an update.
 */
#include "game/startup/account/AccountPopups.h"

#include "game/ui/Doors.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/OverlayPanelManager.h"
#include "game/ui/loading/LoadingPipeline.h"
#include "game/world/AirlineInfo.h"

// ---------------------------------------------------------------- A new e-mail, a new password

COMPONENT(EditEmailPopup)
COMPONENT(EditPasswordPopup)

FIELDS_DEFINED(EditAccountInfoPopup, MicroPopup, _view)

void EditAccountInfoPopup::Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  MicroPopup::Open(overrideTitleTranslationKey, spriteName);
  _view->ResetValue();
  _view->InitView();
  // Added anew at every Open, so the listener of an earlier opening has to end with its
  // Disposable(), or one update would run OnSuccessfullyChanged twice.
  _view->OnInfoUpdated().Add(Disposable(), [this] { OnSuccessfullyChanged(); });
}

void EditAccountInfoPopup::OnSuccessfullyChanged() {
  _view->ResetValue();
  OverlayPanelManager::CloseAllOverlays();
  Close();
  Doors::StoreTestCredential();
}

namespace {

class OpenEditEmailPopupButtonView : public RazezurudButton {
  void ClickAction() override { AccountPopupManager::EditEmailPopup()->Open(); }
};
COMPONENT(OpenEditEmailPopupButtonView)

class OpenEditPasswordPopupButtonView : public RazezurudButton {
  void ClickAction() override { AccountPopupManager::EditPasswordPopup()->Open(); }
};
COMPONENT(OpenEditPasswordPopupButtonView)

}  // namespace

// ---------------------------------------------------------------- Handing them out

COMPONENT(AccountPopupManager)

void AccountPopupManager::OnCreated() {
  // A later manager fails to register and destroys its own object, so the getters go on answering
  // from the first one's factories.
  if (!SceneSingle<AccountPopupManager>::Register(this, Wins::First)) Object()->Destroy();
}

// The getters need a manager that has already run OnCreated.
AccountPopupManager& AccountPopupManager::Instance() { return *Ref(SceneSingle<AccountPopupManager>::Get()); }

SubscriptionPopup* AccountPopupManager::SubscriptionPopup() {
  return Instance()._subscriptionFactory.PopupInstance(*Instance().Object());
}
EditEmailPopup* AccountPopupManager::EditEmailPopup() {
  return Instance()._editEmailFactory.PopupInstance(*Instance().Object());
}
EditPasswordPopup* AccountPopupManager::EditPasswordPopup() {
  return Instance()._editPasswordFactory.PopupInstance(*Instance().Object());
}

// ---------------------------------------------------------------- After the tutorial

namespace {

// A guest who has just finished it is offered an account of his own. Who began anew has one, and had the gift.
class DisplayRegisterEmailView : public Component {
  Ref<LoadingManager> _loadingManager;
  FIELDS(DisplayRegisterEmailView, Component, _loadingManager)

  void OnCreated() override {
    _loadingManager->IsLoadingFinished() | Subscribe(Lifetime(), [](bool isFinished) {
      if (!isFinished || !Doors::ComesFromTutorialEnd()) return;
      // No tour starts here for a guest: SubscriptionPopup::ClosePopup starts the same one when
      // the sign-up closes, whether he signed up or declined.
      if (!AirlineInfo::IsGuest().second) return Doors::StartGuidedTour("tuto_end", true);
      AccountPopupManager::SubscriptionPopup()->Open();
    });
  }
};
COMPONENT(DisplayRegisterEmailView)

}  // namespace
