#pragma once

#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/CardHolders.h"
#include "game/world/records/OldShop.h"
#include "game/world/records/Shop.h"

namespace API_CV::Utilities {

// An offer that is paid with the game's own money.
struct ShopOfferPurchaseParameters {
  std::string Id;
  std::string Price;
  ::DateTime DateTime;
  // Of the platform's store, when it was paid there.
  std::string TransactionId;
  std::string Currency;
  std::string Json;
  bool IsSwap = false;  // for the game's money: the server is told the id alone
  bool AllowDoubleCall = false;

  bool operator==(const ShopOfferPurchaseParameters&) const = default;
};

// A bonus, or an aircraft with the hub that it comes to.
struct WorkshopOfferPurchaseParameters {
  std::string Id;
  std::string HubId;

  bool operator==(const WorkshopOfferPurchaseParameters&) const = default;
};

}  // namespace API_CV::Utilities

// The shop. It gets what it shows before the caller does.
namespace Api::ShopCalls {

using API_CV::Utilities::ShopOfferPurchaseParameters;
using API_CV::Utilities::WorkshopOfferPurchaseParameters;
namespace OLD_SHOP = APIJSON::OLD_SHOP;

void ShowOffers(const APIJSON::Shop::OffersRaw& reply, bool shouldDisplayLoading);
void ShowCategories(const APIJSON::Shop::CategoriesRaw& reply, bool shouldDisplayLoading);

// clang-format off
inline constexpr ServerCall<APIJSON::Shop::OffersRaw(bool shouldDisplayLoading)>
    Offers{"SHOP2023_Offers", "GET /shop2023/offers", "", {.loaderWhen = 0}, &ShowOffers};
inline constexpr ServerCall<APIJSON::Shop::CategoriesRaw(bool shouldDisplayLoading)>
    Categories{"SHOP2023_Categories", "GET /shop2023/categories", "", {.loaderWhen = 0}, &ShowCategories};
// clang-format on

// During the first-run tutorial nothing is bought, and no reply comes.
Observable<OLD_SHOP::OFFERS::Purchase> ShopOfferPurchase(const ShopOfferPurchaseParameters& parameters);
Observable<OLD_SHOP::WORKSHOP::WorkshopEnabled> WorkshopOfferPurchase(
    const WorkshopOfferPurchaseParameters& parameters);

}  // namespace Api::ShopCalls

// What the older shop still sells.
namespace Api::OldShopCalls {

namespace OLD_SHOP = APIJSON::OLD_SHOP;

void CountPurchase(const OLD_SHOP::CARDHOLDER::CardHolderBuy& reply, int cardHolderId, bool hasWatchedAd);

// clang-format off
// The gift of a new player. The hub receives it when it is an aircraft, else there is none.
inline constexpr ServerCall<OLD_SHOP::WORKSHOP::WorkshopEnabled(std::string id, std::string hubId)>
    GiftRequest{"SHOP_WorkshopOfferPurchase", "POST /shop/workshop/enable",
        "bonusId={0}&isSpecialBonus=false&isGiftBonus=true&hubId={1|}",
        {.loadingText = "Popup/PopupShop/TransactionOngoing"}};
inline constexpr ServerCall<OLD_SHOP::CARDHOLDER::CardHolderBuy(int cardHolderId, bool hasWatchedAd)>
    BuyCardHolder{"SHOP_CardHolderBuy", "POST /shop/cardHolder/buy", "cardHolderId={0}&isAdWatched={1}",
        {.loadingText = "Popup/PopupShop/TransactionOngoing"}, &CountPurchase};
inline constexpr ServerCall<OLD_SHOP::FeaturedOfferMessage(bool shouldDisplayLoading)>
    FeaturedOffers{"SHOP_FeaturedOffers", "GET /shop/featured-offers", "", {.loaderWhen = 0}};
inline constexpr ServerCall<OLD_SHOP::CARDHOLDER::CardHolderList()>
    CardWalletOffers{"SHOP_CardHolder", "GET /shop/cardHolder"};
// clang-format on

}  // namespace Api::OldShopCalls
