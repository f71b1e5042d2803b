#pragma once

#include "game/shop/catalogue/ShopOffer.h"
#include "game/world/records/Workshop.h"

namespace WorkshopBonusExtensions {

using APIJSON::OLD_SHOP::WORKSHOP::WorkshopBonusGiftType;
WorkshopBonusGiftType GiftType(const OfferContent& content, bool isSpecialBonus);

}  // namespace WorkshopBonusExtensions

// What analytics hears of a purchase.
namespace ShopOfferPurchaseTracking {

void TrackOfferPurchasedEvent(const IShopOffer& offer, bool isFromShopLight);
void TrackWorkshopSuccess(const IShopOffer& offer, bool isSpecialOffer);  // each of its contents

}  // namespace ShopOfferPurchaseTracking
