/*
 * Declares two singleton assets that turn a reward type or a missing currency into a popup
 * builder. The reward one only chooses the frame and leaves the content to the caller. The other
 * returns a builder with title, message, picture and shop button already set. Its static lookups
 * need the currency alone, not the asset.
 */
#pragma once

#include <string>
#include <string_view>

#include "game/ui/dialogs/Popup.h"

// Popup::CreateReward
class RewardPopupBuilderScriptable : public DataAssetSingleton<RewardPopupBuilderScriptable> {
 public:
  static constexpr const char* AssetPath = "ui/dialogs/rewards";

  Popups::RewardPopupBuilder CreateBuilder(Popups::RewardPopupType type) const {
    return Popups::RewardPopupBuilder(GetModel(type));
  }
  PopupModel& GetModel(Popups::RewardPopupType type) const;

  FIELDS(RewardPopupBuilderScriptable, Engine::Asset, _smallRewardModel, _bigRewardModel, _bigAircraftRewardModel,
         _bigRewardWithRedirectionModel)

 private:
  Ref<PopupModel> _smallRewardModel;
  Ref<PopupModel> _bigRewardModel;
  Ref<PopupModel> _bigAircraftRewardModel;
  Ref<PopupModel> _bigRewardWithRedirectionModel;
};

// Popup::CreateMissingResource: how much is missing, and the way to the shop.
class MissingResourcePopupBuilderScriptable : public DataAssetSingleton<MissingResourcePopupBuilderScriptable> {
 public:
  static constexpr const char* AssetPath = "ui/dialogs/missingresources";

  // Passed on as the shop's origin both from the dialog's button and from RedirectToShop.
  static constexpr std::string_view ShopTrackingOriginName = "missingResource";

  // The switcher may be null; the button then opens the shop through Doors.
  Popups::MissingResourcePopupBuilder CreateBuilder(std::int64_t missingAmount, CurrencyType resourceType,
                                                    VezududUIToRazezurudScreenSwitcher* switcher) const;
  // Null for a currency without a sprite, whereas the static lookups fall back to a default entry.
  Ref<Engine::Sprite> GetTexture(CurrencyType type) const;
  void RedirectToShop(CurrencyType type) const;

  // The views point at constants, so they may be kept after the call.
  static std::string_view GetTitleKeyFromResource(CurrencyType type);
  static std::string_view GetCategoryName(CurrencyType type);
  static std::string_view GetEmojiNameFromResource(CurrencyType type);
  static Vudide::LocalizedString GetMessageFromResource(std::int64_t amount, CurrencyType type);

  FIELDS(MissingResourcePopupBuilderScriptable, Engine::Asset, _missingResourcePopup, _dollarsTexture, _cvcTexture,
         _researchDollarsTexture, _travelCardsTexture, _allianceDollarsTexture)

 private:
  Ref<PopupModel> _missingResourcePopup;
  Ref<Engine::Sprite> _dollarsTexture;
  Ref<Engine::Sprite> _cvcTexture;
  Ref<Engine::Sprite> _researchDollarsTexture;
  Ref<Engine::Sprite> _travelCardsTexture;
  Ref<Engine::Sprite> _allianceDollarsTexture;
};
