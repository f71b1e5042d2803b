/*
 * Shows errors in one popup that the whole game shares. The display methods set text, buttons and
 * support button first, then play the error sound and open it through DisplayError. They work on
 * Instance(), so a new error overwrites the text of one still on screen. Retry and support
 * callbacks gather in signals until the player taps or the popup closes.
 */
#include "game/ui/micro/ErrorPopup.h"

#include "game/api/RequestErrors.h"
#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Texts.h"
#include "game/services/AudioManager.h"
#include "game/ui/Doors.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/shared/IsThere.h"

COMPONENT(ErrorPopup)

ErrorPopup& ErrorPopup::Instance() { return *HomePopupManager::ErrorPopup(); }

void ErrorPopup::OnCreated() {
  MicroPopup::OnCreated();
  errorButton->Clicked().Add(Lifetime(), [this] { OnErrorButton(); });
  contactSupportButton->Clicked().Add(Lifetime(), [this] {
    // A callback of the caller's takes the place of the usual way to support.
    _contactSupportCallbacks.Count() > 0 ? _contactSupportCallbacks() : Doors::ContactSupport();
  });
}

void ErrorPopup::Close() {
  // Otherwise the next error would send the player to the support action of this one.
  _contactSupportCallbacks.Clear();
  MicroPopup::Close();
}

// ---------------------------------------------------------------- What happened

void ErrorPopup::DisplayStandardError(bool showContactSupport) {
  DisplayErrorWithContent(GenericErrorMessageKey, showContactSupport);
}

ErrorPopup& ErrorPopup::DisplayErrorWithContent(const std::string& content, bool showContactSupport,
                                                const std::string& titleKey) {
  PrepareContents(content, "", "");
  SetButtonLabel(OKKey);
  ShowContactSupportButton(showContactSupport);
  DisplayError(titleKey);
  return Instance();
}

void ErrorPopup::DisplayErrorFromServer(const APIJSON::GLOBAL::BaseMessage& serverMessage) {
  if (serverMessage.errorCode != ServerConstants::AuthMaintenanceCode) {
    DisplayErrorWithContent(ApiExtensions::GetErrorMessage(serverMessage));
    return;
  }
  // Maintenance leaves nothing to go on with, so closing the message quits the game.
  DisplayErrorWithContent("Popup/Error/Maintenance/Body").AddActionOnClose([] { Game::Current().Quit(); });
}

void ErrorPopup::DisplayConnectionError(const Action& retryCallback) {
  DisplayRetryErrorWithContent(retryCallback, LostConnectionKey);
}

ErrorPopup& ErrorPopup::DisplayRetryErrorWithContent(const Action& retryCallback, const std::string& content,
                                                     const std::string& title, bool showContactSupport) {
  PrepareContents(content, title, "");
  // Added, not replaced: if two requests fail while the popup is up, one tap on the button repeats
  // both.
  if (retryCallback) Instance()._retryCallbacks.Add(retryCallback);
  SetButtonLabel(retryCallback ? "BaseTranslation/Retry" : OKKey);
  // With something to retry, the button is the way out, so that the waiting request isn't dropped
  // by a stray tap. Without a callback it is a plain message with OK.
  Instance().EnableOrDisableManualClose(!retryCallback);
  ShowContactSupportButton(showContactSupport);
  DisplayError("");
  return Instance();
}

void ErrorPopup::DisplayAdError(std::string_view errorCode) {
  // The text is translated before the code goes in: "Error #VALUE" with code 3 would become "Error
  // 3".
  DisplayErrorWithContent(ReplaceAll(Translation("MenuRoot/ErrorPopup/AdError"), "#VALUE", errorCode));
}

// ---------------------------------------------------------------- How it is said

void ErrorPopup::PrepareContents(const std::string& content, const std::string& title, const std::string& spriteName) {
  // Empty content and the generic key count alike: the player gets the generic message and the log
  // an entry. DisplayStandardError takes this path too.
  const bool isSpecific = !content.empty() && content != GenericErrorMessageKey;
  if (!isSpecific) Logs::Error.Error().Write("Please set a specific content for this error!");
  ErrorPopup& popup = Instance();
  popup.UpdatePopupContentLabel(TranslateStringIfPossible(isSpecific ? content : GenericErrorMessageKey));
  popup.UpdateTitleTranslationKey(title.empty() ? "BaseTranslation/Problem" : title);
  CVTools::ApplySprite(*popup.errorSprite, spriteName.empty() ? "Picto_Erreur" : spriteName);
}

void ErrorPopup::DisplayError(const std::string& titleKey) {
  AudioManager::Instance().PlayErrorSound();
  Instance().Open(titleKey);
}

void ErrorPopup::SetButtonLabel(std::string_view translationKey) {
  SetTextOf(*Instance().errorButton->Object(), Translation(translationKey));
}

// As long as somebody can be reached by it.
void ErrorPopup::ShowContactSupportButton(bool show) {
  Instance().contactSupportButton->Object()->SetActive(show && IsThere(Doors::ContactSupport));
}

// Call it after the display method, which sets the button's visibility itself and could hide it
// again. The button shows here even if Doors::ContactSupport isn't there, since the callback takes
// its place.
void ErrorPopup::SetContactSupportCallback(Action callback) {
  _contactSupportCallbacks.Add(std::move(callback));
  contactSupportButton->Object()->SetActive(true);
}

// ---------------------------------------------------------------- What the player does

// Closed first: what fails again at once opens it anew.
void ErrorPopup::OnErrorButton() {
  // Taken out of the member before anything runs, so that a retry that fails at once adds itself
  // to a fresh list and not to the one being called. With no callbacks the tap simply closes the
  // popup.
  const Signal<> retryCallbacks = std::exchange(_retryCallbacks, {});
  Close();
  retryCallbacks();
}
