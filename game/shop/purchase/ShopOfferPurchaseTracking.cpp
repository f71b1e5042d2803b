/*
 * Tells analytics what was bought, in one way for the offers of the shop and in another for the
 * workshop. TrackWorkshopSuccess takes an offer apart into its contents, and GiftType sorts them
 * into purchases, event gifts and gifts to new players, which have events of their own. GiftType
 * judges by the quantity and the flag passed in, not by the price.
 */
#include "game/shop/purchase/ShopOfferPurchaseTracking.h"

#include "game/foundation/text/Clocks.h"
#include "game/notifications/GameNotificationHandler.h"
#include "game/services/AdjustUtils.h"
#include "game/services/TrackingTools.h"
#include "game/world/AirlineInfo.h"
#include "game/world/UserInfoContainer.h"

using WorkshopBonusExtensions::WorkshopBonusGiftType;

WorkshopBonusGiftType WorkshopBonusExtensions::GiftType(const OfferContent& content, bool isSpecialBonus) {
  // The flag wins over the quantity: a special bonus of quantity 0 is a NewPlayerGift. Without the
  // flag, quantity 0 gives Event and quantity 1 gives NotGift.
  if (isSpecialBonus) return WorkshopBonusGiftType::NewPlayerGift;
  return content.Quantity < 1 ? WorkshopBonusGiftType::Event : WorkshopBonusGiftType::NotGift;
}

namespace {

using Trackings::Adjust::AdjustTokensScriptable;

void RefreshBadges() {
  // The handler may not be there, in which case there are no badges to refresh.
  if (GameNotificationHandler* badges = GameNotificationHandler::Instance()) badges->RefreshBadgeNotification();
}

void TrackBought(const IShopOffer& offer, const OfferContent& content) {
  AdjustUtils::TrackEvent(AdjustTokensScriptable::Instance().WorkshopBoughtToken());
  AdjustUtils::TrackEvent(AdjustTokensScriptable::Instance().SpentTravelCardToken());
  TrackingTools::TrackEvent(FirebaseConstants::EventNames::WorkShopBought,
                            {{FirebaseConstants::Parameters::Type, content.EffectType},
                             {FirebaseConstants::Parameters::Id, offer.ApiId()},
                             FirebaseConstants::Parameters::GetStarParameter(),
                             {FirebaseConstants::Parameters::Amount, content.Quantity}});
}

void TrackEventGift() {
  TrackingTools::TrackEvent("workshop_gift", "type", "Event");
  AdjustUtils::TrackEvent(AdjustTokensScriptable::Instance().WorkshopGiftToken());
  AdjustUtils::TrackEvent(AdjustTokensScriptable::Instance().GiftToken());
}

// Which day of the airline it is.
void TrackNewPlayerGift() {
  const auto& airline = Single<UserInfoContainer>().Airline().Value();
  // Without a creation date there is no number to send, so the event is left out.
  if (!airline || !airline->profile || !airline->profile->createdAt) return;
  // Counted from the start of the server's day and not from the current time, so the number is the
  // same at whatever hour of that day the gift is taken.
  const TimeSpan age = Single<ServerTime>().Time().Date() - airline->profile->createdAt.GetDateTime();
  TrackingTools::TrackEvent("newplayer_gift", "giftNumber", age.Days());
}

void TrackWorkshop(const IShopOffer& offer, const OfferContent& content, bool isSpecialOffer) {
  const WorkshopBonusGiftType type = WorkshopBonusExtensions::GiftType(content, isSpecialOffer);
  if (type == WorkshopBonusGiftType::NotGift) return TrackBought(offer, content);
  // Reached by the two kinds of gift alone, as a purchase has returned above.
  RefreshBadges();
  type == WorkshopBonusGiftType::Event ? TrackEventGift() : TrackNewPlayerGift();
}

}  // namespace

void ShopOfferPurchaseTracking::TrackOfferPurchasedEvent(const IShopOffer& offer, bool isFromShopLight) {
  TrackingTools::TrackEvent("iap_offer_purchase_request_finished");
  TrackingTools::TrackEvent("shop_pack_bought", {{"player_id", Single<AirlineInfo>().Id()},
                                                 {"pack_name", offer.Title.ToString()},
                                                 {"pack_price", offer.Price.Value()},
                                                 {"shopLight", isFromShopLight ? "True" : "False"}});
}

void ShopOfferPurchaseTracking::TrackWorkshopSuccess(const IShopOffer& offer, bool isSpecialOffer) {
  // The cast gives null if the offer doesn't have a single content; the list is tried next, and an
  // offer with neither sends nothing.
  if (const auto* single = dynamic_cast<const IUniqueContentOffer*>(&offer))
    return TrackWorkshop(offer, *single->Content, isSpecialOffer);
  const auto* several = dynamic_cast<const IOfferContents*>(&offer);
  if (!several) return;
  // One round of events per content: quantities 5, 1 and 0 in an offer that isn't special give two
  // purchases and one event gift.
  for (const auto& content : several->Contents) TrackWorkshop(offer, *content, isSpecialOffer);
}
