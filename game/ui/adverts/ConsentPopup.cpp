/*
 * Puts the consent question on the screen and hands the answer to AdsManager. Two linked buttons
 * exclude each other, and their states decide whether the confirm button can be used. Closing the
 * popup is what reads the choice, stores it and passes it to the subscriber. When no question is
 * due, the stored answer is delivered without a popup.
 */
#include "game/ui/adverts/ConsentPopup.h"

#include "game/services/TrackingTools.h"
#include "game/services/providers/AdsManager.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/navigation/BaseControls.h"

namespace AdsManager = Rurodoru::AdsManager;

COMPONENT(AppLovinConsentButtonView)
COMPONENT(AppLovinConsentPopup)

void AppLovinConsentButtonView::OnCreated() {
  _button->Clicked().Add(Lifetime(), [this] { Select(true); });
}

void AppLovinConsentButtonView::Select(bool select) {
  _selectedProperty.SetValue(select);
  _selectedObject->SetActive(select);
  // Only a selection reaches the other button; a deselection stops here, so the two never call
  // each other in a circle.
  if (select) _otherButton->Select(false);
}

void AppLovinConsentPopup::OnCreated() {
  MicroPopup::OnCreated();
  Merge<bool>(_acceptButton->SelectedProperty(), _refuseButton->SelectedProperty()) |
      Subscribe(Lifetime(), [this] { RefreshToggler(); });
  // Whatever was attached before, by the base class too, is dropped, so a tap does only what
  // follows.
  _validateButton->Clicked().Clear();
  _validateButton->Clicked().Add(Lifetime(), [this] {
    if (IsOpenProperty().Value()) Close();
  });
}

void AppLovinConsentPopup::Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  MicroPopup::Open(overrideTitleTranslationKey, spriteName);
  // Each opening starts with neither answer picked, so an earlier choice isn't carried over.
  _acceptButton->Select(false);
  _refuseButton->Select(false);
}

void AppLovinConsentPopup::RefreshToggler() {
  _validationButtonToggler->Enable(Consent() || _refuseButton->SelectedProperty().Value());
}

Observable<bool> AdsConsentHelper::AskConsentIsNeededObservable(bool forceAsk) {
  return Create<bool>([forceAsk](const Observer<bool>& observer, Lifetime&) {
    const auto answer = [observer](bool consent) {
      observer.Next(consent);
      observer.Complete();
    };
    if (!forceAsk && !AdsManager::ShouldAskConsent()) return answer(AdsManager::HasUserGivenHisConsent());

    const Ref popup(HomePopupManager::GDPRConfirmationPopup());
    // Consent() looks at the accept button alone, so a close with nothing picked would be stored
    // as a refusal.
    popup->DisableManualClose();
    popup->AddCloseAction([popup, answer] {
      const bool consent = popup->Consent();
      // Stored before the answer goes out, so a subscriber that asks AdsManager at once meets the
      // new choice.
      AdsManager::SetUserConsent(consent);
      answer(consent);
      TrackingTools::TrackEvent("gdpr_applovin", "accepted", consent);
    });
    popup->Open();
  });
}

// ---------------------------------------------------------------- Buttons

namespace {

class AppLovinEditConsentButtonView : public RazezurudButton {
  void ClickAction() override {
    // The native prompt is tried only without manual consent; our own popup opens if it reports
    // false.
    if (AdsManager::HasManualConsent() || !AdsManager::ShowConsentNativePrompt()) {
      AdsConsentHelper::AskConsentIsNeededObservable(true) | Subscribe(Lifetime());
    }
  }
};
COMPONENT(AppLovinEditConsentButtonView)

// For developers, as the next one.
class OpenAdsConsentNativePromptButton : public BaseButton {
  void OnClick() override { AdsManager::ShowConsentNativePrompt(); }
};
COMPONENT(OpenAdsConsentNativePromptButton)

class AdDebuggerDisplayButton : public BaseButton {
  void OnClick() override { AdsManager::ShowDebugger(); }
};
COMPONENT(AdDebuggerDisplayButton)

}  // namespace
