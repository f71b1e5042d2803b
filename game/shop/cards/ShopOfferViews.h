#pragma once

#include <string>

#include "game/shop/cards/ShopOfferViewTypes.h"
#include "game/shop/catalogue/ShopOffer.h"
#include "game/ui/recycler/ListItems.h"

// The models of the shop's rows and tabs. A card is a snapshot of its offer: views read its entries by name, the list
// by EntryOf. It has ViewType, StableId, Title, PriceText, ImagePath, BackgroundImagePath, DisplaySubCategory and
// SubCategoryTitle; the rest depends on its kind.

// Of the kind that fits the offer; none for an offer of no known kind. May throw: ShopOfferExtensions::ToViewModel
// doesn't.
AnyModel BindCard(const Ptr<IShopOffer>& offer, bool isFirst);

namespace ShopOfferViewExtensions {
// One of those that the list shows in pairs.
bool IsSmallOffer(const AnyModel& card);
}  // namespace ShopOfferViewExtensions

// Two small cards in one row. Without a second one the lower half stays empty.
struct ShopDoubleViewModel : ViewModels::DoubleViewModel {
  Vudide::LocalizedString SubCategoryTitle;
  bool DisplaySubCategory = false;

  bool operator==(const ShopDoubleViewModel&) const = default;
  ENTRIES(ShopDoubleViewModel, ViewModels::DoubleViewModel, SubCategoryTitle, DisplaySubCategory)
};

// In place of a card that can't be shown: a space.
struct EmptyShopOfferViewModel {
  std::uint32_t ViewType() const { return static_cast<std::uint32_t>(ShopOfferViewTypes::SpaceBetweenOffer); }
  std::string StableId() const { return RidiridoRV::NewStableId(); }  // never the same as another
  std::string ImagePath;
  std::string BackgroundImagePath;
  Vudide::LocalizedString Title;
  Vudide::LocalizedString PriceText;

  ENTRIES(EmptyShopOfferViewModel, void, ViewType, StableId, ImagePath, BackgroundImagePath, Title, PriceText)

 private:
  using ShopOfferViewTypes = Shop::Constants::ShopOfferViewTypes;
};

// A tab at the foot of the shop.
struct CategoryViewModel {
  static AnyModel Bind(const Ptr<ShopCategory>& category, bool hasGift, bool isLast);

  Vudide::LocalizedString Title;
  Color TextColor;
  bool DisplaySelectEffect = false;
  bool DisplayNotification = false;  // a gift waits there
  Action SelectAction;
  bool DisplaySeparator = false;
  int TextSize = 0;
  std::string AnimationTrigger;

  FIELDS(CategoryViewModel, void, Title, TextColor, DisplaySelectEffect, DisplayNotification, SelectAction,
         DisplaySeparator, TextSize, AnimationTrigger)
};
