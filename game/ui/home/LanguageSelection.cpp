/*
 * Changes the game's language and runs the popup that offers the choice. The selectors are linked
 * at start, the current language is selected at each opening, and OK applies the selected one.
 */
#include "game/ui/home/LanguageSelection.h"

#include "engine/ui/Display.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"

COMPONENT(LanguagePopup)

void ChangeGameLanguage(LanguageEnum::Language language) {
  LocalizationHelper::ChangeLanguage(language);
  CVTools::ClearLocalizationValues();
}

void LinkLanguageSelectors(const std::vector<LanguageSelector>& selectors) {
  std::vector<Ref<Selector>> all;
  for (const LanguageSelector& entry : selectors) all.push_back(entry.Selector);
  // Every selector gets the whole list, itself included.
  for (const LanguageSelector& entry : selectors) entry.Selector->SetOtherSelectors(all);
}

void SelectCurrentLanguage(const std::vector<LanguageSelector>& selectors) {
  Single<Engine::Display>().Refresh();  // the marker goes where the languages are
  for (const LanguageSelector& entry : selectors) {
    // Compared as text, since Texts gives its language that way. Without a match no selector is
    // touched.
    if (LanguageEnum::ToString(entry.Language) == Single<Texts>().Language()) entry.Selector->Select();
  }
}

void LanguagePopup::OnStart() {
  MicroPopup::OnStart();
  LinkLanguageSelectors(_languageSelectors);
  _okButton->Clicked().Add(Lifetime(), [this] { OkButtonAction(); });
}

void LanguagePopup::Open(const std::string& overrideTitleTranslationKey, const std::string&) {
  MicroPopup::Open(overrideTitleTranslationKey);
  SelectCurrentLanguage(_languageSelectors);
}

void LanguagePopup::OkButtonAction() {
  for (const LanguageSelector& entry : _languageSelectors) {
    // With nothing selected the language stays and the popup just closes.
    if (entry.Selector->Selected()) ChangeGameLanguage(entry.Language);
  }
  Close();
}
