/*
 * Lists the fields of the shop's records and decides which amounts an offer gives at a certain
 * time. The three amount methods of Offer share one test, Promo::IsInPromo, and choose between the
 * discount amount and the normal one. The caller passes the time, so amounts shown together should
 * be asked for with the same one, or a promo that ends in between would mix them.
 */
#include "game/world/records/OldShop.h"

namespace APIJSON::OLD_SHOP {

FIELDS_DEFINED(Promo, void, price, startDate, endDate)
FIELDS_DEFINED(MultiOffer, void, max, current)
FIELDS_DEFINED(AircraftOffer, void, id, label, image)
FIELDS_DEFINED(SkinOffer, void, id, label, image)
FIELDS_DEFINED(Content, void, dollarAmount, discountDollarAmount, researchDollarAmount, zuRedodAmount,
               zuRedodDiscountAmount, travelCardsAmount, travelCardsDiscountAmount, ticketsAmount,
               ticketsDiscountAmount, aircraftList, skins)
FIELDS_DEFINED(Offer, void, id, offerType, name, price, picturePath, description, promo, sku, content, multiOffer)
FIELDS_DEFINED(FeaturedOffer, void, offerId, offerType, picturePath, endDate, multiOffer)
FIELDS_DEFINED(FeaturedOfferMessage, GLOBAL::BaseMessage, offers)
FIELDS_DEFINED(Fleet, void, id, skinId, model, category, filePath, count)
FIELDS_DEFINED(CurrentBonus, void, label, picturePath, isRealTime, endDate, remainingCount, bonusEffectType, skin,
               fleet)

bool Promo::IsInPromo(const DateTime& now) const {
  // A promo without a price is none, whatever its dates say, so this comes before the test for an
  // endless one.
  if (price <= 0) return false;
  // An endless promo has to be let through here, as the dates below would turn it down if they
  // aren't set.
  if (IsInfinitePromo()) return true;
  // Both limits are left out: at exactly startDate the promo hasn't begun, and at exactly endDate
  // it is over.
  return startDate && endDate && startDate.GetDateTime() < now && now < endDate.GetDateTime();
}

// With 10 cards normally and 15 as the discount amount, a running promo gives 15. The discount
// amount is taken as it is, even when it is 0.
double Offer::GetTcAmount(const DateTime& now) const {
  return promo.IsInPromo(now) ? content.travelCardsDiscountAmount : content.travelCardsAmount;
}
double Offer::GetCVCAmount(const DateTime& now) const {
  return promo.IsInPromo(now) ? content.zuRedodDiscountAmount : content.zuRedodAmount;
}
double Offer::GetTicketAmount(const DateTime& now) const {
  return promo.IsInPromo(now) ? content.ticketsDiscountAmount : content.ticketsAmount;
}

}  // namespace APIJSON::OLD_SHOP

namespace APIJSON::OLD_SHOP::OFFERS {

FIELDS_DEFINED(Purchase, GLOBAL::BaseMessage, aircraftSkinList, fleet)

}  // namespace APIJSON::OLD_SHOP::OFFERS

namespace APIJSON::OLD_SHOP::CVCTC {

FIELDS_DEFINED(CVCTC, GLOBAL::BaseMessage, list, newSpecialOffer)

}  // namespace APIJSON::OLD_SHOP::CVCTC

namespace APIJSON::OLD_SHOP::WORKSHOP {

FIELDS_DEFINED(FreeSpecialBonus, void, hasFreeBonusForTomorrow, nextFreeBonusStartDate)
FIELDS_DEFINED(WorkshopOffers, void, bonusList, currentBonuses, currentCardHolderBonuses, freeSpecialBonus)
FIELDS_DEFINED(Workshop, GLOBAL::BaseMessage, list)
FIELDS_DEFINED(WorkshopEnabled, GLOBAL::BaseMessage, bonus)

}  // namespace APIJSON::OLD_SHOP::WORKSHOP
