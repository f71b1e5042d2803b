#include "game/ui/micro/HomePopupManager.h"

#include "game/ui/Doors.h"
#include "game/ui/home/OverlayPanelManager.h"

COMPONENT(HomePopupManager)

void HomePopupManager::OnCreated() {
  if (!SceneSingle<HomePopupManager>::Register(this, Engine::Wins::First)) return Object()->Destroy();

  Doors::ShowInformation.Open(Lifetime(), [](const std::string& titleKey, const std::string& content) {
    InformationPopup()->SetContent(content);
    InformationPopup()->Open(titleKey.empty() ? "MicroPopup/InformationPopup/Title" : titleKey);
  });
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
ErrorPopup* HomePopupManager::ErrorPopup() { return Instance()._errorPopupFactory.PopupInstance(*Instance().Object()); }
OneChoiceMicroPopup* HomePopupManager::InformationWithCustomActionPopup() {
  return Instance()._informationWithCustomActionFactory.PopupInstance(*Instance().Object());
}
AppLovinConsentPopup* HomePopupManager::GDPRConfirmationPopup() {
  return Instance()._appLovinGDPRPopupFactory.PopupInstance(*Instance().Object());
}
