#pragma once

#include <string>
#include <utility>

#include "game/shop/catalogue/ShopOffer.h"
#include "game/world/ResourcesContainer.h"

// What the cards and the list ask of an offer and of its contents.
namespace ShopOfferExtensions {

// The card that shows it: a new one each time, for a card never changes. One that can't be made is reported, and an
// empty one takes its place. The first card below the header of its sub-category carries the header's title.
AnyModel ToViewModel(const Ptr<IShopOffer>& shopOffer, bool firstItemOfSubCategory);
std::string GetViewModelBindExceptionMessage(const IShopOffer& shopOffer, const std::exception_ptr& exception);

bool HasPromo(const IShopOffer& shopOffer);
bool HasPromoBasedOnPrice(const IShopOffer& shopOffer);
Models::Currency GetPurchasePrice(const IShopOffer& shopOffer);  // what is paid
Vudide::LocalizedString GetPriceText(const Models::Currency& price);

std::string GetPriceAnimationTrigger(const IShopOffer& shopOffer);
std::string GetCategoryAnimationTrigger(const Ptr<ShopCategory>& category);
Vudide::LocalizedString GetSwapSubtitle(const SwapShopOffer& shopOffer);
std::pair<int, int> GetContentSize(const std::string& contentSize);  // in slots of a card
CurrencyType GetCurrencyType(const OfferContent& content);

// The badge in the card's corner, or none: ISticker's entries.
AnyModel ExtractStickerView(const IShopOffer& shopOffer);

}  // namespace ShopOfferExtensions
