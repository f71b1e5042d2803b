/*
 * Sends purchases to the shop, and hands received offers and categories on to the screens through
 * Doors. ShowOffers, ShowCategories and CountPurchase are the last entry of their rows in the
 * header, so they run on a successful reply before the caller hears of it.
 */
#include "game/api/ShopCalls.h"

#include "game/api/Analytics.h"
#include "game/api/Doors.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/services/Records.h"

namespace Api::ShopCalls {

// The unused bool is the call's own argument, which a row passes on after the reply.
void ShowOffers(const APIJSON::Shop::OffersRaw& reply, bool) { Doors::ShopOffersReceived(reply); }
void ShowCategories(const APIJSON::Shop::CategoriesRaw& reply, bool) { Doors::ShopCategoriesReceived(reply); }

Observable<OLD_SHOP::OFFERS::Purchase> ShopOfferPurchase(const ShopOfferPurchaseParameters& parameters) {
  using Row = ServerCall<OLD_SHOP::OFFERS::Purchase(std::string id)>;
  static constexpr std::string_view LoadingText = "Popup/PopupShop/ValidationOngoing";
  static constexpr Row once{
      "SHOP2023_Purchase", "POST /shop2023/store/purchase/item", "offerId={0}", {.loadingText = LoadingText}};
  // Differs from the row above only in unique, so a second purchase may start while the first is
  // running.
  static constexpr Row often{"SHOP2023_Purchase",
                             "POST /shop2023/store/purchase/item",
                             "offerId={0}",
                             {.unique = false, .loadingText = LoadingText}};
  // Logged and reported, and no request is even prepared.
  if (Single<API_CV_Info>().IsInTuto) {
    constexpr const char* Message = "Shop called during tutorial !";
    Logs::Error.Error().Write(Message);
    Single<CrashReporter>().LogException(Message);
    return {};
  }
  // The event is sent on subscription, so an observable that nobody subscribes to counts as no
  // purchase request.
  return (parameters.AllowDoubleCall ? often : once)(parameters.Id) |
         Engine::DoOnSubscribe([] { CV::SendEvent("iap_send_purchase_request"); });
}

Observable<OLD_SHOP::WORKSHOP::WorkshopEnabled> WorkshopOfferPurchase(
    const WorkshopOfferPurchaseParameters& parameters) {
  static constexpr ServerCall<OLD_SHOP::WORKSHOP::WorkshopEnabled(std::string id, std::string hubId)> call{
      "WorkshopPurchase",
      "POST /shop2023/in-game/purchase/item",
      "offerId={0}&hubId={1|}",
      {.loadingText = "Popup/PopupShop/TransactionOngoing"}};
  return call(parameters.Id, parameters.HubId);
}

}  // namespace Api::ShopCalls

void Api::OldShopCalls::CountPurchase(const OLD_SHOP::CARDHOLDER::CardHolderBuy&, int, bool) {
  CV::SendEvent("Buy CardHolder");
}
