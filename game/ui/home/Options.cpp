/*
 * The options page with its tabs, the logout, the settings category and some separate buttons. A
 * call through Doors::OpenOptions selects tab 0 and then opens the panel; a click on a tab lights
 * it and shows the category of the same index. The settings category reads the audio state and the
 * language anew whenever it is shown. A new language is applied on the device first and then sent
 * to the server. SoundButton follows the audio state by subscription instead.
 */
#include "game/api/AccountCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/platform/Browser.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Texts.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/controls/ButtonLooks.h"
#include "game/ui/controls/OlderButtons.h"
#include "game/ui/dialogs/Popup.h"
#include "game/ui/home/LanguageSelection.h"
#include "game/ui/home/PlayerPages.h"
#include "game/ui/home/SideOverlay.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/shared/VibrationsSettings.h"
#include "game/world/AirlineInfo.h"

// The options: a page of the right side panel with its own categories, of which settings come first.

ASSET(PlayerPages)

namespace {

using Vudide::LocalizedString;

// ---------------------------------------------------------------- The panel's page

class Options : public SideOverlayWithCat {
 public:
  static constexpr const char* ProTranslationKey = "Popup/SwitchModePopup/Mode/Pro";
  static constexpr const char* MagnateTranslationKey = "Popup/SwitchModePopup/Mode/Magnate";

  FIELDS(Options, SideOverlayWithCat, _buttons, _logoutButton, _switchAccountLabel)

  void Display() override {
    SideOverlayWithCat::Display();
    // The label is put together in code, so it is written at each display and again when the
    // language changes.
    NameOtherMode();
  }

 protected:
  void OnCreated() override {
    SideOverlayWithCat::OnCreated();
    // Other code can open the options through this door without knowing the class, for as long as
    // the component lives.
    Doors::OpenOptions.Open(Lifetime(), [this] { OpenOptions(); });
    Single<Texts>().LanguageChanges() | Subscribe(Lifetime(), [this] { NameOtherMode(); });
  }

  void OnStart() override {
    for (int index = 0; const Ref<ButtonSelector>& button : _buttons) {
      // The index is captured by value, so each tab keeps its own number: the third button calls
      // SelectAndDisplayCat(2).
      button->Button().Clicked().Add(Lifetime(), [this, index] { SelectAndDisplayCat(index); });
      ++index;
    }
    _logoutButton->Clicked().Add(Lifetime(), [this] { OpenLogoutPanel(); });
  }

 private:
  void NameOtherMode() {
    // Names the mode to go to, not the present one: a speed game offers Pro, the other offers
    // Magnate.
    const char* otherMode = API_CV_Info::IsSpeed() ? ProTranslationKey : MagnateTranslationKey;
    _switchAccountLabel->SetText(
        ReplaceAll(Translation("Popup/Options/SwitchModeButton"), "#GOING_MODE#", Translation(otherMode)));
  }

  void OpenOptions() {
    // The page is chosen before the panel opens, so the panel slides in with its content.
    SelectAndDisplayCat(0);
    Panel().Open(true);
  }

  void SelectAndDisplayCat(int index) {
    // The comparison uses i before it is raised. With index 1, three buttons get false, true,
    // false.
    for (int i = 0; const Ref<ButtonSelector>& button : _buttons) button->ChangeButtonState(i++ == index);
    DisplayCat(index);
  }

  void OpenLogoutPanel() {
    const bool isGuest = AirlineInfo::IsGuest().second;  // whose airline is lost then
    // These popups are shared, so content, labels and action are all set again before each
    // opening. A guest gets the graver popup and a text of its own.
    ConfirmationPopup& popup =
        *(isGuest ? HomePopupManager::GraveConfirmationPopup() : HomePopupManager::ConfirmationPopup());
    popup.SetMicroPopupSpecificScreenKey("Logout");
    popup.UpdatePopupContentLabelWithKey(isGuest ? "MenuRoot/Overlay/SidePanel/Settings/Logout/Desc2"
                                                 : "MenuRoot/Overlay/SidePanel/Settings/Logout/Desc");
    popup.UpdatePopupButtonLabelsWithKeys(ConfirmationPopup::YesKey, ConfirmationPopup::NoKey);
    // The popup is captured by reference and has to outlive the click that starts the routine.
    popup.SetAction1([this, &popup] { Start(LogoutRoutine(popup)); });
    popup.Open("MenuRoot/Overlay/SidePanel/Settings/Logout/Title");
  }

  // What closes is gone before everything behind it changes.
  static Routine LogoutRoutine(ConfirmationPopup& confirmationPopup) {
    confirmationPopup.Close();
    RightOverlayPanelManager::StaticCloseIfOpened();
    // Longer than the panel's slide of 0.25 s, so the panel is out of sight before the logout
    // begins.
    co_await Seconds(0.4);
    // Read after the wait, so the logout gets the id, address and token as they are then.
    const API_CV_Info& info = Single<API_CV_Info>();
    Doors::Logout({.airlineId = Single<AirlineInfo>().Id(),
                   .baseUrl = info.BASE_URL(),
                   .token = info._access_token,
                   .deleteLoginAndPassword = true,
                   .unregisterPushToken = true});
  }

  std::vector<Ref<ButtonSelector>> _buttons;  // the tabs, in the order of the categories
  Ref<Engine::Button> _logoutButton;
  Ref<Engine::Label> _switchAccountLabel;
};
COMPONENT(Options)

// ---------------------------------------------------------------- Settings

class GameSettings : public SideOverlayCat {
 public:
  void OpenWordOfTheDayReconnectionPopup() {
    RightOverlayPanelManager::StaticCloseIfOpened();
    Doors::OpenReconnectionSummary();
  }

  FIELDS(GameSettings, SideOverlayCat, _musicCheckbox, _soundsCheckbox, _languageSelectors, _helpButton)
  OPERATIONS(GameSettings, OpenWordOfTheDayReconnectionPopup)

  void Toggle(bool isActive) override {
    SideOverlayCat::Toggle(isActive);
    if (!isActive) return;
    // Read again at each showing, because SoundButton works on the same audio state and may have
    // changed it meanwhile.
    _musicCheckbox->EnableOrDisable(AudioManager::Instance().MusicActivated().Value());
    _soundsCheckbox->EnableOrDisable(AudioManager::Instance().SoundsActivated().Value());
    SelectCurrentLanguage(_languageSelectors);
  }

 protected:
  void OnStart() override {
    // The call carries no value, so the checkbox has to agree with the manager before the click.
    // Toggle brings them into step.
    _musicCheckbox->AddAction([] { AudioManager::Instance().ChangeMusicState(); });
    _soundsCheckbox->AddAction([] { AudioManager::Instance().ChangeSoundsState(); });
    LinkLanguageSelectors(_languageSelectors);
    for (const LanguageSelector& entry : _languageSelectors) {
      // The language is copied into the handler, which then doesn't depend on the list entry.
      entry.Selector->AddAction([this, language = entry.Language] { ChangeLanguage(language); });
    }
    _helpButton->Clicked().Add(Lifetime(), [] { OpenSettingsHelp(); });
  }

 private:
  // The device follows at once, whatever becomes of the request. A later choice takes the place of one on its way.
  void ChangeLanguage(LanguageEnum::Language newLanguage) {
    ChangeGameLanguage(newLanguage);
    // Must follow the change above, since the locale is derived from the local language now in
    // force.
    const std::string locale(LocalizationHelper::GetWebLocaleFromLocalLanguage());
    // Drops the subscription to an earlier request. After two quick choices only the second one's
    // answer can set the language and show the confirmation.
    _languageRequest.Clear();
    // First() limits this to one answer. A failure is only logged: the device keeps the new
    // language and no confirmation appears.
    Api::AccountCalls::ChangeLanguage(locale) | First() |
        Subscribe(
            _languageRequest,
            [newLanguage] {
              ChangeGameLanguage(newLanguage);  // a token renewed on the way has brought the former one back
              ShowConfirmation();
            },
            &LogSilentError);
  }

  static void ShowConfirmation() {
    Popup::Create(PopupModels::Instance().ConfirmationModel())
        .SetTitle(LocalizedString::FromKey("MicroPopup/InformationPopup/Title"))
        .SetMessage(LocalizedString::FromKey("MenuRoot/Overlay/SidePanel/Settings/LanguageSettings/Confirmation"))
        .SetOk()
        .Show();
  }

  static void OpenSettingsHelp() {
    const Engine::UrlFields query{{"locale", std::string(Single<Texts>().Language())}};
    // The path is joined without a separator, so helpSite has to end with a "/".
    OpenInBrowser(PlayerPages::Instance().helpSite + "help_video/?" + Engine::WriteUrlFields(query));
  }

  Ref<Checkbox> _musicCheckbox;
  Ref<Checkbox> _soundsCheckbox;
  std::vector<LanguageSelector> _languageSelectors;
  Ref<Engine::Button> _helpButton;
  // Kept apart from the component's own lifetime, so that a request can be dropped while the page
  // lives on.
  Engine::Lifetime _languageRequest;
};
COMPONENT(GameSettings)

class VibrationsCheckboxView : public ReactiveCheckbox {
 public:
  FIELDS(VibrationsCheckboxView, ReactiveCheckbox)

  ReadOnlyProperty<bool> ToggleProperty() const override { return Single<VibrationsSettings>().VibrationsEnabled(); }
  // Written to the same settings object that ToggleProperty reads, so no second copy of the state
  // is kept here.
  void SetEnabled(bool isEnabled) override { Single<VibrationsSettings>().SetVibrationsEnabled(isEnabled); }
};
COMPONENT(VibrationsCheckboxView)

class GameSettingsDiscordButton : public BasicButton {
  void OnButtonClicked() override { OpenInBrowser(PlayerPages::Instance().discussion); }
};
COMPONENT(GameSettingsDiscordButton)

class Credits : public SideOverlayCat {
 public:
  // Adds no behaviour of its own: showing, hiding and the header come from SideOverlayCat.
  FIELDS(Credits, SideOverlayCat)
};
COMPONENT(Credits)

// ---------------------------------------------------------------- Everything on or off

class SoundButton : public Component {
  static constexpr const char* AudioOffPicto = "Picto_Sound_OFF";
  static constexpr const char* AudioOnPicto = "Picto_Sound_ON";

  Ref<Engine::Image> _soundSprite;
  FIELDS(SoundButton, Component, _soundSprite)

  void OnCreated() override {
    Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [] { AudioManager::Instance().MuteOrUnmuteGame(); });
    const AudioManager& audio = AudioManager::Instance();
    CombineLatest(audio.MusicActivated(), audio.SoundsActivated()) |
        Subscribe(Lifetime(), [this](bool music, bool sounds) {
          // Off needs both to be off: with music off and sounds on, the picture is still the ON
          // one.
          _soundSprite->SetSprite(music || sounds ? AudioOnPicto : AudioOffPicto);
        });
  }
};
COMPONENT(SoundButton)

}  // namespace
