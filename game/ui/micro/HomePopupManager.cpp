/*
 * Hands out the small popups shared by the main scene. Each accessor finds the registered manager
 * and asks the matching factory, which copies the popup below the manager's object when it has
 * none and otherwise returns the one it keeps. Tell, Ask and AskGravely also fill the popup in.
 * While the manager lives, its Doors let other code reach the information and error popups.
 */
#include "game/ui/micro/HomePopupManager.h"

#include "game/ui/Doors.h"
#include "game/ui/home/OverlayPanelManager.h"

COMPONENT(HomePopupManager)

namespace {

// The labels are set again for each question, since the popup is kept and may still bear those of
// its last user.
ConfirmationPopup& AskIn(ConfirmationPopup& popup, const std::string& titleKey, std::string_view question,
                         Action goOn) {
  popup.SetContent(question);
  popup.UpdatePopupButtonLabelsWithKeys(ConfirmationPopup::YesKey, ConfirmationPopup::NoKey);
  popup.Ask(titleKey, std::move(goOn));
  return popup;
}

}  // namespace

void HomePopupManager::OnCreated() {
  // A second manager destroys itself and returns here, before it could open the doors a second
  // time.
  if (!SceneSingle<HomePopupManager>::Register(this, Engine::Wins::First)) return Object()->Destroy();

  Doors::ShowInformation.Open(Lifetime(), &Tell);
  // Inside this class the plain name ErrorPopup is the accessor, so the class needs the leading
  // colons.
  Doors::ShowConnectionError.Open(Lifetime(), [](const Action& retry) { ::ErrorPopup::DisplayConnectionError(retry); });
  Doors::ShowStandardError.Open(Lifetime(), [](bool withSupport) { ::ErrorPopup::DisplayStandardError(withSupport); });
  Doors::CloseSidePanelsAfterErrorPopup.Open(
      Lifetime(), [] { ErrorPopup()->AddActionOnClose(&OverlayPanelManager::CloseAllOverlays); });
}

HomePopupManager& HomePopupManager::Instance() { return *Ref(SceneSingle<HomePopupManager>::Get()); }

MicroPopup* HomePopupManager::InformationPopup() {
  return Instance()._informationFactory.PopupInstance(*Instance().Object());
}
MicroPopup* HomePopupManager::BigInformationPopup() {
  return Instance()._bigInformationFactory.PopupInstance(*Instance().Object());
}
ConfirmationPopup* HomePopupManager::ConfirmationPopup() {
  return Instance()._confirmationFactory.PopupInstance(*Instance().Object());
}
ConfirmationPopup* HomePopupManager::GraveConfirmationPopup() {
  return Instance()._graveConfirmationFactory.PopupInstance(*Instance().Object());
}
// An empty key gets the general title, because Open would otherwise keep the title of the previous
// message.
void HomePopupManager::Tell(const std::string& titleKey, std::string_view text) {
  InformationPopup()->SetContent(text);
  InformationPopup()->Open(titleKey.empty() ? "MicroPopup/InformationPopup/Title" : titleKey);
}
ConfirmationPopup& HomePopupManager::Ask(const std::string& titleKey, std::string_view question, Action goOn) {
  return AskIn(*ConfirmationPopup(), titleKey, question, std::move(goOn));
}
ConfirmationPopup& HomePopupManager::AskGravely(const std::string& titleKey, std::string_view question, Action goOn) {
  return AskIn(*GraveConfirmationPopup(), titleKey, question, std::move(goOn));
}
ErrorPopup* HomePopupManager::ErrorPopup() { return Instance()._errorPopupFactory.PopupInstance(*Instance().Object()); }
OneChoiceMicroPopup* HomePopupManager::InformationWithCustomActionPopup() {
  return Instance()._informationWithCustomActionFactory.PopupInstance(*Instance().Object());
}
AppLovinConsentPopup* HomePopupManager::GDPRConfirmationPopup() {
  return Instance()._appLovinGDPRPopupFactory.PopupInstance(*Instance().Object());
}
