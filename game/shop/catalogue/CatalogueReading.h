#pragma once

#include "game/shop/catalogue/ShopOffer.h"

// From the server's words to offers. The categories must be there before.
namespace ShopOfferApiExtensions {

// The empty offer when something is missing that its card could not do without.
Ptr<IShopOffer> ToShopOffer(const APIJSON::Shop::OfferRaw& raw);

}  // namespace ShopOfferApiExtensions

namespace OfferContentApiExtensions {

bool IsRelatedToAircraft(std::string_view effectType);
bool IsRelatedToCurrency(std::string_view effectType);

}  // namespace OfferContentApiExtensions

namespace SpecialOfferContents {

// As many as fit on the big card.
void ProcessOfferRawContents(std::vector<APIJSON::Shop::ContentRaw>& contents);

}  // namespace SpecialOfferContents
