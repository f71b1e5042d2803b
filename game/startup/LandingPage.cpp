/*
 * Fills the explaining texts of the landing page, checks the servers and offers the choice of
 * language and the terms of service. The components don't know each other. What depends on the
 * language subscribes to OnLanguageChanged() and sets itself anew. So the selector only passes the
 * new language to Texts, and touches neither the labels nor its own flag at that point.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "game/foundation/logging/Logs.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Numbers.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/startup/Maintenance.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/home/LanguageSelection.h"

// What stands around the login form on the landing page.

namespace {

// ---------------------------------------------------------------- The two games

// How long a flight takes there, by an example that everybody knows.
class GameServerExplanationTextView : public Component {
 public:
  FIELDS(GameServerExplanationTextView, Component, _multiplier)

 protected:
  void OnCreated() override {
    // Whole hours, cut off and not rounded: 7 hours at a multiplier of 2 are 3.5 and are written
    // as 3. The multiplier must be above zero, and one above 7 would show 0.
    const std::string duration = WriteNumber(static_cast<int>(ParisNewYorkDuratioHour / _multiplier));
    // The label gets its text nowhere else, so the first text comes through this subscription too.
    // The duration is worked out once and captured, as only the sentence around it changes.
    LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(Lifetime(), [this, duration] {
      const std::string& text = Translation("Popup/Tuto/ChooseGameMode/ExampleText");
      Object()->Require<Engine::Label>().SetText(ReplaceAll(text, "#VALUE", duration));
    });
  }

 private:
  static constexpr float ParisNewYorkDuratioHour = 7;

  float _multiplier = 1;  // how much faster than real time the game runs
};
COMPONENT(GameServerExplanationTextView)

class MagnateServerDescriptionTextView : public Component {
 public:
  FIELDS(MagnateServerDescriptionTextView, Component)

 protected:
  void OnCreated() override {
    LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(Lifetime(), [this] {
      // Written inside the subscription, so the number is formed anew with the sentence at each
      // change of language.
      const std::string multiplier = WriteNumber(Tools::Constants::ApiConstants::MagnateMultiplier);
      Object()->Require<Engine::Label>().SetText(
          Wording::Sentence("Landing/MagnateExplanation", {{"#VALUE", multiplier}}));
    });
  }
};
COMPONENT(MagnateServerDescriptionTextView)

class LandingPageCheckServerIsInMaintenance : public Component {
 public:
  FIELDS(LandingPageCheckServerIsInMaintenance, Component, _maintenanceChecker)

 protected:
  void OnCreated() override {
    // Only sets the check going. Its completion needs no reaction here, and a failure is logged
    // without disturbing the page.
    _maintenanceChecker->RefreshServersAvailabilities() |
        Subscribe(
            Lifetime(), [] {}, [](const std::exception_ptr& error) { Logs::Web.Exception(error).Write(); });
  }

 private:
  Ref<MaintenanceCheckerScriptable> _maintenanceChecker;
};
COMPONENT(LandingPageCheckServerIsInMaintenance)

// ---------------------------------------------------------------- Languages

// One flag a language. Each object bears the name of its language and has the flag on it.
class StartLanguageSelector : public Component {
 public:
  // Opens and closes in turn. SetLanguage() uses it to close the list after a choice, which works
  // because a flag can be clicked only while the list is open.
  void SwitchLanguageSelector() {
    isSelectorOpened = !isSelectorOpened;
    languageSelector->SetActive(isSelectorOpened);
  }

  FIELDS(StartLanguageSelector, Component, countries, flagUITexture, languageSelector)
  OPERATIONS(StartLanguageSelector, SwitchLanguageSelector)

 protected:
  void OnStart() override {
    for (const Ref<Engine::Object>& country : countries) {
      // The reference is captured by value, as the loop's variable is gone by the time of the
      // click.
      country->Require<Engine::Button>().Clicked().Add(Lifetime(), [this, country] { SetLanguage(*country); });
    }
    LocalizationManagerExtensions::OnLanguageChanged() | Subscribe(Lifetime(), [this] { UpdateLanguageSprite(); });
  }

 private:
  void SetLanguage(const Engine::Object& country) {
    // The object's name goes to Texts unchanged and is later compared with Texts::Language().
    // Renaming an object in the scene therefore breaks both the choice and the flag.
    Single<Texts>().SetLanguage(country.Name());
    CVTools::ClearLocalizationValues();
    SwitchLanguageSelector();
  }

  void UpdateLanguageSprite() {
    const auto current = std::find_if(countries.begin(), countries.end(), [](const Ref<Engine::Object>& country) {
      return country->Name() == Single<Texts>().Language();
    });
    // Takes the picture from the flag object of the current language. If no object bears that
    // language's name, the flag shown before stays.
    if (current != countries.end()) flagUITexture->SetSprite((*current)->RequireDownward<Engine::Image>(true).Sprite());
  }

  std::vector<Ref<Engine::Object>> countries;
  Ref<Engine::Image> flagUITexture;
  Ref<Engine::Object> languageSelector;
  // Has to agree with languageSelector: the list is expected to be hidden at the start, or the
  // first click would seem to do nothing.
  bool isSelectorOpened = false;
};
COMPONENT(StartLanguageSelector)

class OpenLanguageSelectionPopupButton : public RazezurudButton {
 public:
  FIELDS(OpenLanguageSelectionPopupButton, RazezurudButton, _languagePopup)

 protected:
  void ClickAction() override { _languagePopup->Open(); }

 private:
  Ref<LanguagePopup> _languagePopup;
};
COMPONENT(OpenLanguageSelectionPopupButton)

// ---------------------------------------------------------------- Terms of service

class TermAndServicesRedirectionButton : public BasicButton {
 public:
  FIELDS(TermAndServicesRedirectionButton, BasicButton, _generalConditionsUrl)

 protected:
  void OnButtonClicked() override {
    // Put together at the click, so the page opens in the language that is set at that moment.
    const std::string url =
        ReplaceAll(_generalConditionsUrl, "#LANGUAGE", LocalizationHelper::GetWebLocaleFromLocalLanguage());
    OpenInBrowser(url);
  }

 private:
  // A pattern with #LANGUAGE in it; the field itself is never changed.
  std::string _generalConditionsUrl;
};
COMPONENT(TermAndServicesRedirectionButton)

}  // namespace
