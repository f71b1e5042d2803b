/*
 * Puts together the reward and missing resource dialogs. A reward type picks a frame; a currency
 * picks a title, an emoji and a shop category from one table read through Find, and a sprite from
 * the asset's own fields. The dialog's button and RedirectToShop both end in LeadToShop, which
 * sets the origin and then opens the category.
 */
#include "game/ui/dialogs/ReadyMadePopups.h"

#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/text/Numbers.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/GameScreens.h"

using Vudide::LocalizedString;

ASSET(RewardPopupBuilderScriptable)
ASSET(MissingResourcePopupBuilderScriptable)

PopupModel& RewardPopupBuilderScriptable::GetModel(Popups::RewardPopupType type) const {
  switch (type) {
    case Popups::RewardPopupType::BigReward: return *_bigRewardModel;
    case Popups::RewardPopupType::BigAircraftReward: return *_bigAircraftRewardModel;
    case Popups::RewardPopupType::BigRewardWithRedirection: return *_bigRewardWithRedirectionModel;
    // Any type without a case of its own gets the small frame, including one added to the enum
    // later.
    default: return *_smallRewardModel;
  }
}

namespace {

struct MissingResource {
  CurrencyType type;
  const char* titleKey;
  std::string_view emoji;
  const char* shopCategory;
};
// A new currency needs a row here and a case in GetTexture. Without them it gets the texts of
// AnyOther and no sprite.
constexpr MissingResource MissingResources[] = {
    {CurrencyType::ZURedod, "MenuRoot/HomePage/MissingResourcesOverlay/Title/CVC", EmojiConstants::ZURedod, "ZuRedod"},
    {CurrencyType::Dollars, "MenuRoot/HomePage/MissingResourcesOverlay/Title/Dollars", EmojiConstants::Dollars,
     "Workshop"},
    {CurrencyType::ResearchDollars, "MenuRoot/HomePage/MissingResourcesOverlay/Title/RDollars",
     EmojiConstants::ResearchDollars, "Workshop"},
    {CurrencyType::TravelCards, "MenuRoot/HomePage/MissingResourcesOverlay/Title/TC", EmojiConstants::TravelCards,
     "TravelCards"},
    {CurrencyType::AllianceDollars, "MenuRoot/HomePage/MissingResourcesOverlay/Title/ADollars",
     EmojiConstants::AllianceDollars, "Workshop"},
};
// Shares the title and emoji of ZURedod but leads to the Workshop. The title is taken by index, so
// another first row would change it while the emoji stayed.
constexpr MissingResource AnyOther{CurrencyType::None, MissingResources[0].titleKey, EmojiConstants::ZURedod,
                                   "Workshop"};

// The result refers to a constant that lives as long as the program, so views and pointers taken
// from it stay valid.
const MissingResource& Find(CurrencyType type) {
  for (const MissingResource& resource : MissingResources) {
    if (resource.type == type) return resource;
  }
  return AnyOther;
}

void LeadToShop(CurrencyType type, VezududUIToRazezurudScreenSwitcher* switcher = nullptr) {
  // Set ahead of the branch, so the origin is in place whichever way the shop opens.
  Doors::SetShopOrigin(MissingResourcePopupBuilderScriptable::ShopTrackingOriginName);
  const char* category = Find(type).shopCategory;
  switcher ? switcher->SwitchToShop(category) : Doors::OpenShop(category, -1, false);
}

}  // namespace

std::string_view MissingResourcePopupBuilderScriptable::GetTitleKeyFromResource(CurrencyType type) {
  return Find(type).titleKey;
}
std::string_view MissingResourcePopupBuilderScriptable::GetCategoryName(CurrencyType type) {
  return Find(type).shopCategory;
}
std::string_view MissingResourcePopupBuilderScriptable::GetEmojiNameFromResource(CurrencyType type) {
  return Find(type).emoji;
}

// The pattern for the resource includes the space before it: "#AMOUNT #RESOURCE." ends as the
// amount followed directly by the full stop. The emoji passed to the formatter already tells the
// currency. The cast to double is exact up to 2 to the 53rd.
LocalizedString MissingResourcePopupBuilderScriptable::GetMessageFromResource(std::int64_t amount, CurrencyType type) {
  return LocalizedString::FromKey("MenuRoot/HomePage/MissingResourcesOverlay/MissingAmount")
      .Replace("#AMOUNT", CVTools::AddCurrencyAndFormat(static_cast<double>(amount), GetEmojiNameFromResource(type)))
      .Replace(" #RESOURCE", "");
}

Ref<Engine::Sprite> MissingResourcePopupBuilderScriptable::GetTexture(CurrencyType type) const {
  switch (type) {
    case CurrencyType::Dollars: return _dollarsTexture;
    case CurrencyType::ResearchDollars: return _researchDollarsTexture;
    case CurrencyType::ZURedod: return _cvcTexture;
    case CurrencyType::TravelCards: return _travelCardsTexture;
    case CurrencyType::AllianceDollars: return _allianceDollarsTexture;
    default: return nullptr;
  }
}

Popups::MissingResourcePopupBuilder MissingResourcePopupBuilderScriptable::CreateBuilder(
    std::int64_t missingAmount, CurrencyType resourceType, VezududUIToRazezurudScreenSwitcher* switcher) const {
  // The button is pressed after this method has returned, so the type is copied and the switcher
  // held in a Ref instead of a bare pointer.
  const auto openShop = [resourceType, switcher = Ref(switcher)] { LeadToShop(resourceType, switcher.Get()); };
  return Popups::MissingResourcePopupBuilder(*_missingResourcePopup)
      .SetTitle(LocalizedString::FromKey(Find(resourceType).titleKey))
      .SetMessage(GetMessageFromResource(missingAmount, resourceType))
      .SetImage(GetTexture(resourceType))
      .SetPositiveButton(LocalizedString::FromKey("MenuRoot/HomePage/MissingResourcesOverlay/GetMore"), openShop);
}

void MissingResourcePopupBuilderScriptable::RedirectToShop(CurrencyType type) const {
  // During a guided tour the player only gets the confirmation: the delivery popup stays as it is,
  // no origin is set, and the shop isn't opened from here afterwards.
  if (Doors::GuidedTourInProgress()) return Doors::ConfirmEndOfGuidedTour();
  Doors::CloseDeliveryPopup();
  LeadToShop(type);
}
