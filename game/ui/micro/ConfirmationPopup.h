#pragma once

#include <string>
#include <string_view>

#include "game/ui/micro/MicroPopup.h"

// A question with two answers: yes and no, unless somebody says otherwise. The second one closes it, if it has no
// action of its own. HomePopupManager::Ask is the short way.
class ConfirmationPopup : public TwoChoicesMicroPopup {
 public:
  static constexpr const char* YesKey = "BaseTranslation/Yes";
  static constexpr const char* NoKey = "BaseTranslation/No";

  // Asks, and goes on at a yes, once the question is closed.
  void Ask(const std::string& titleKey, Action goOn);
  void WhenConfirmed(Action goOn);  // the same, for who opens it himself

  void UpdatePopupLabelsWithKeys(std::string_view titleKey, std::string_view contentKey);
  void UpdatePopupTitleLabel(std::string_view titleLabel) { TitleLabel->SetText(titleLabel); }
  void UpdatePopupButtonLabelsWithKeys(std::string_view button1Key, std::string_view button2Key);

  FIELDS(ConfirmationPopup, TwoChoicesMicroPopup, (TitleLabel, "titleLabel"))

 protected:
  void OnCreated() override;
  void InitializePopup(const std::string& overrideTitleTranslationKey, const std::string& spriteName) override;

 private:
  Ref<Engine::Label> TitleLabel;
};

// With a picture and how many of it there are.
class BonusConfirmationPopup : public ConfirmationPopup {
 public:
  void SetBonusIcons(std::string_view smallSpriteName, std::string_view largeSpriteName);
  void SetBonusQuantity(int count);

  FIELDS(BonusConfirmationPopup, ConfirmationPopup, _smallIcon, _largeIcon, _quantityLabel)

 private:
  Ref<Engine::Image> _smallIcon;
  Ref<Engine::Image> _largeIcon;
  Ref<Engine::Label> _quantityLabel;
};

// With an icon and a warning under the text.
class ConfirmationPopupWithTable : public ConfirmationPopup {
 public:
  void UpdateWarningWithKey(std::string_view key);  // an empty one hides it; so does closing
  void SetIcon(std::string_view spriteName);

  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;
  void Close() override;

  FIELDS(ConfirmationPopupWithTable, ConfirmationPopup, _text2Label, icon)

 private:
  Ref<Engine::Label> _text2Label;
  Ref<Engine::Image> icon;
};

// With a picture of the server, or a ready one.
class ConfirmationPopupWithTexture : public ConfirmationPopup {
 public:
  void SetTexture(Ptr<Engine::Texture> texture) { _uiTexture->SetTexture(std::move(texture)); }
  void SetTextureWithCustomSize(Ptr<Engine::Texture> texture, float width, float height);
  void SetTextureWithCustomSize(const std::string& textureUrl, float width, float height);  // for the next opening
  void UpdatePopupButton1Label(std::string_view button1Label) { SetActionLabel1(button1Label); }

  void Open(const std::string& overrideTitleTranslationKey = "", const std::string& spriteName = "") override;

  FIELDS(ConfirmationPopupWithTexture, ConfirmationPopup, _uiTexture)

 private:
  Ref<Engine::RawImage> _uiTexture;
  std::string _savedImageUrl;
};
