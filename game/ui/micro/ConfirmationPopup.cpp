/*
 * Fills and runs the popups that ask for a yes or a no. The first button closes the popup and goes
 * on with the caller's action; the second closes it unless it was given something else to do. The
 * variants add their own pictures and texts, and those that override Open or Close call the base
 * as well. What belongs to one question, such as a warning or an image address, is reset at
 * closing.
 */
#include "game/ui/micro/ConfirmationPopup.h"

#include "game/foundation/assets/SpriteHelpers.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Texts.h"

COMPONENT(ConfirmationPopup)
COMPONENT(BonusConfirmationPopup)
COMPONENT(ConfirmationPopupWithTable)
COMPONENT(ConfirmationPopupWithTexture)

void ConfirmationPopup::OnCreated() {
  TwoChoicesMicroPopup::OnCreated();
  // This writes yes and no again, also over labels that a caller has chosen.
  LocalizationManagerExtensions::OnLanguageChanged() |
      Subscribe(Lifetime(), [this] { UpdatePopupButtonLabelsWithKeys(YesKey, NoKey); });
  CloseAtLogout();
}

void ConfirmationPopup::InitializePopup(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  // An action that the caller has set before this point stays.
  if (!HasAction2()) SetAction2([this] { Close(); });
  TwoChoicesMicroPopup::InitializePopup(overrideTitleTranslationKey, spriteName);
}

void ConfirmationPopup::Ask(const std::string& titleKey, Action goOn) {
  WhenConfirmed(std::move(goOn));
  Open(titleKey);
}
void ConfirmationPopup::WhenConfirmed(Action goOn) {
  SetAction1([this, goOn = std::move(goOn)] {
    // Closing comes first, so that goOn may open this popup again without having it closed under
    // it.
    Close();
    goOn();
  });
}

void ConfirmationPopup::UpdatePopupLabelsWithKeys(std::string_view titleKey, std::string_view contentKey) {
  TitleLabel->SetText(Translation(titleKey));
  UpdatePopupContentLabelWithKey(contentKey);
}
void ConfirmationPopup::UpdatePopupButtonLabelsWithKeys(std::string_view button1Key, std::string_view button2Key) {
  SetActionLabel1(Translation(button1Key));
  SetActionLabel2(Translation(button2Key));
}

// ---------------------------------------------------------------- With something more

void BonusConfirmationPopup::SetBonusIcons(std::string_view smallSpriteName, std::string_view largeSpriteName) {
  CVTools::ApplySprite(*_smallIcon, smallSpriteName);
  CVTools::ApplySprite(*_largeIcon, largeSpriteName);
}
void BonusConfirmationPopup::SetBonusQuantity(int count) { _quantityLabel->SetText(Format("x{0}", count)); }

void ConfirmationPopupWithTable::UpdateWarningWithKey(std::string_view key) {
  // With an empty key the old text stays in the label, merely hidden.
  _text2Label->Object()->SetActive(!key.empty());
  if (!key.empty()) _text2Label->SetText(Translation(key));
}
void ConfirmationPopupWithTable::SetIcon(std::string_view spriteName) { CVTools::ApplySprite(*icon, spriteName); }

// The sprite name is dropped: the picture here comes from SetIcon.
void ConfirmationPopupWithTable::Open(const std::string& overrideTitleTranslationKey, const std::string&) {
  ConfirmationPopup::Open(overrideTitleTranslationKey);
}
void ConfirmationPopupWithTable::Close() {
  ConfirmationPopup::Close();
  // Otherwise the next question would show this warning too, unless it set its own.
  _text2Label->Object()->SetActive(false);
}

void ConfirmationPopupWithTexture::SetTextureWithCustomSize(Ptr<Engine::Texture> texture, float width, float height) {
  _uiTexture->Rect().SetSize({width, height});
  SetTexture(std::move(texture));
}
void ConfirmationPopupWithTexture::SetTextureWithCustomSize(const std::string& textureUrl, float width, float height) {
  _uiTexture->Rect().SetSize({width, height});
  // Only remembered here; Open does the loading. The close action forgets it, so that a later
  // question doesn't bring the old picture back.
  _savedImageUrl = textureUrl;
  AddCloseAction([this] { _savedImageUrl.clear(); });
}

void ConfirmationPopupWithTexture::Open(const std::string& overrideTitleTranslationKey, const std::string& spriteName) {
  ConfirmationPopup::Open(overrideTitleTranslationKey, spriteName);
  // Empty when a ready texture was set, which then stays as it is.
  if (!_savedImageUrl.empty()) ImageStorageExtensions::DisplayImageFromUrl(_savedImageUrl, *_uiTexture);
}
