#pragma once

#include <vector>

#include "game/foundation/text/LanguageEnum.h"
#include "game/ui/controls/Checkboxes.h"
#include "game/ui/micro/MicroPopup.h"

// One language to choose.
struct LanguageSelector {
  Ref<::Selector> Selector;
  LanguageEnum::Language Language = LanguageEnum::Language::English;

  FIELDS(LanguageSelector, void, (Selector, "selector"), (Language, "language"))
};

// On this device, from the next text on.
void ChangeGameLanguage(LanguageEnum::Language language);
void LinkLanguageSelectors(const std::vector<LanguageSelector>& selectors);  // choosing one leaves the others
void SelectCurrentLanguage(const std::vector<LanguageSelector>& selectors);

// Before the login: nothing is sent to a server. A choice that isn't confirmed is forgotten.
class LanguagePopup : public MicroPopup {
 public:
  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;
  void OpenFromButton() { Open(); }

  FIELDS(LanguagePopup, MicroPopup, _languageSelectors, _okButton)
  OPERATIONS(LanguagePopup, OpenFromButton, Close)

 protected:
  void OnStart() override;

 private:
  void OkButtonAction();

  std::vector<LanguageSelector> _languageSelectors;
  Ref<Engine::Button> _okButton;
};
