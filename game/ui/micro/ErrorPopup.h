#pragma once

#include <string>
#include <string_view>

#include "game/ui/micro/MicroPopup.h"
#include "game/world/records/Envelope.h"

// The one dialog by which the older layer says that something failed. Contents and titles may be keys or ready texts.
class ErrorPopup : public MicroPopup {
 public:
  static constexpr const char* LostConnectionKey = "BaseTranslation/LostConnection";
  static constexpr const char* OKKey = "BaseTranslation/Ok";
  static constexpr const char* GenericErrorMessageKey = "BaseTranslation/GenericErrorMessage";

  static ErrorPopup& Instance();

  static void DisplayStandardError(bool showContactSupport);
  static ErrorPopup& DisplayErrorWithContent(const std::string& content, bool showContactSupport = false,
                                             const std::string& titleKey = "");
  // During a maintenance it ends the game when it is closed.
  static void DisplayErrorFromServer(const APIJSON::GLOBAL::BaseMessage& serverMessage);
  static void DisplayConnectionError(const Action& retryCallback);
  // With something to retry the player can't close it otherwise.
  static ErrorPopup& DisplayRetryErrorWithContent(const Action& retryCallback, const std::string& content,
                                                  const std::string& title = "", bool showContactSupport = false);
  static void DisplayAdError(std::string_view errorCode);  // its name

  static void PrepareContents(const std::string& content, const std::string& title, const std::string& spriteName);
  static void DisplayError(const std::string& titleKey);
  static void SetButtonLabel(std::string_view translationKey);
  static void ShowContactSupportButton(bool show);

  void AddActionOnClose(Action callback) { AddCloseAction(std::move(callback)); }
  // In place of the game's own way to the support, until it closes.
  void SetContactSupportCallback(Action callback);
  void Close() override;

  FIELDS(ErrorPopup, MicroPopup, errorSprite, errorButton, contactSupportButton)

 protected:
  void OnCreated() override;

 private:
  void OnErrorButton();

  Ref<Engine::Image> errorSprite;
  Ref<Engine::Button> errorButton;
  Ref<Engine::Button> contactSupportButton;
  Signal<> _retryCallbacks;  // until the button is pressed
  Signal<> _contactSupportCallbacks;
};
