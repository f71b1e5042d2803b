#pragma once

#include <string>

#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/micro/MicroPopup.h"

// One of the two answers.
class AppLovinConsentButtonView : public Component {
 public:
  void Select(bool select);
  const ReadOnlyProperty<bool>& SelectedProperty() const { return _selectedProperty; }

  FIELDS(AppLovinConsentButtonView, Component, _selectedObject, _button, _otherButton)

 protected:
  void OnCreated() override;

 private:
  Ref<Engine::Object> _selectedObject;
  Ref<Engine::Button> _button;
  Ref<AppLovinConsentButtonView> _otherButton;
  Property<bool> _selectedProperty;
};

// Asks whether adverts may be chosen for the player. He picks an answer, then confirms it.
class AppLovinConsentPopup : public MicroPopup {
 public:
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;
  bool Consent() const { return _acceptButton->SelectedProperty().Value(); }

  FIELDS(AppLovinConsentPopup, MicroPopup, _validationButtonToggler, _validateButton, _acceptButton, _refuseButton)

 protected:
  void OnCreated() override;

 private:
  void RefreshToggler();

  Ref<UIElementToggler> _validationButtonToggler;
  Ref<Engine::Button> _validateButton;
  Ref<AppLovinConsentButtonView> _acceptButton;
  Ref<AppLovinConsentButtonView> _refuseButton;
};

namespace AdsConsentHelper {

// The player's answer, once. He is asked when that is due, or forced.
Observable<bool> AskConsentIsNeededObservable(bool forceAsk);

}  // namespace AdsConsentHelper
