#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Liveries.h"
#include "game/world/records/Workshop.h"

// What the older shop sells, and the bonuses that are active on the airline.
namespace APIJSON::OLD_SHOP {

struct Promo {
  double price = 0;
  GLOBAL::DateTime startDate;
  GLOBAL::DateTime endDate;

  bool IsInfinitePromo() const { return !startDate && !endDate; }
  // Offers without a promotion come with one that costs nothing.
  bool IsInPromo(const DateTime& now) const;

  FIELDS_DECLARED(Promo)
};

// An offer that can be bought several times.
struct MultiOffer {
  int max = 0;
  int current = 0;

  FIELDS_DECLARED(MultiOffer)
};

struct AircraftOffer {
  int id = 0;
  std::string label;
  std::string image;

  FIELDS_DECLARED(AircraftOffer)
};

struct SkinOffer {
  int id = 0;
  std::string label;
  std::string image;

  FIELDS_DECLARED(SkinOffer)
};

// What an offer gives. The discount amounts hold during its promotion.
struct Content {
  double dollarAmount = 0;
  double discountDollarAmount = 0;
  double researchDollarAmount = 0;
  double zuRedodAmount = 0;
  double zuRedodDiscountAmount = 0;
  double travelCardsAmount = 0;
  double travelCardsDiscountAmount = 0;
  double ticketsAmount = 0;
  double ticketsDiscountAmount = 0;
  std::vector<AircraftOffer> aircraftList;
  std::vector<SkinOffer> skins;

  bool IsTCOnly() const { return travelCardsAmount > 0 && zuRedodAmount == 0 && HasOnlyCoinsOrCards(); }
  bool ISCVCOnly() const { return zuRedodAmount > 0 && travelCardsAmount == 0 && HasOnlyCoinsOrCards(); }

  FIELDS_DECLARED(Content)

 private:
  bool HasOnlyCoinsOrCards() const {
    return dollarAmount == 0 && ticketsAmount == 0 && aircraftList.empty() && skins.empty();
  }
};

struct Offer {
  int id = -1;
  std::string offerType;
  std::string name;
  double price = 0;
  std::string picturePath;
  std::string description;
  OLD_SHOP::Promo promo;
  std::string sku;  // of the platform's store
  OLD_SHOP::Content content;
  OLD_SHOP::MultiOffer multiOffer;

  bool IsSwitch() const { return offerType == "inapp.shop.tc.switch"; }
  bool IsMultiOffer() const { return multiOffer.max > 0; }
  double GetPrice(const DateTime& now) const { return promo.IsInPromo(now) ? promo.price : price; }
  double GetTcAmount(const DateTime& now) const;
  double GetCVCAmount(const DateTime& now) const;
  double GetTicketAmount(const DateTime& now) const;

  FIELDS_DECLARED(Offer)
};

struct FeaturedOffer {
  std::int64_t offerId = 0;
  std::string offerType;
  std::string picturePath;
  GLOBAL::DateTime endDate;
  OLD_SHOP::MultiOffer multiOffer;

  FIELDS_DECLARED(FeaturedOffer)
};

struct FeaturedOfferMessage : GLOBAL::BaseMessage {
  std::vector<FeaturedOffer> offers;

  FIELDS_DECLARED(FeaturedOfferMessage)
};

// An aircraft that came with a bonus.
struct Fleet {
  int id = 0;
  int skinId = 0;
  std::string model;
  int category = 0;
  std::string filePath;
  int count = 0;

  FIELDS_DECLARED(Fleet)
};

struct CurrentBonus {
  std::string label;
  std::string picturePath;
  bool isRealTime = false;  // it ends by the real clock, not by that of the game
  GLOBAL::DateTime endDate;
  int remainingCount = 0;
  std::string bonusEffectType;
  DUV_SKINS::Skin skin;
  OLD_SHOP::Fleet fleet;

  FIELDS_DECLARED(CurrentBonus)
};

}  // namespace APIJSON::OLD_SHOP

namespace APIJSON::OLD_SHOP::OFFERS {

struct Purchase : GLOBAL::BaseMessage {
  std::vector<Ptr<DUV_SKINS::Skin>> aircraftSkinList;
  std::vector<Fleet> fleet;

  FIELDS_DECLARED(Purchase)
};

}  // namespace APIJSON::OLD_SHOP::OFFERS

namespace APIJSON::OLD_SHOP::CVCTC {

struct CVCTC : GLOBAL::BaseMessage {
  std::vector<Offer> list;
  Offer newSpecialOffer;

  FIELDS_DECLARED(CVCTC)
};

}  // namespace APIJSON::OLD_SHOP::CVCTC

namespace APIJSON::OLD_SHOP::WORKSHOP {

struct FreeSpecialBonus {
  bool hasFreeBonusForTomorrow = false;
  GLOBAL::DateTime nextFreeBonusStartDate;

  FIELDS_DECLARED(FreeSpecialBonus)
};

struct WorkshopOffers {
  std::vector<WorkshopBonus> bonusList;
  std::vector<CurrentBonus> currentBonuses;
  std::vector<CurrentBonus> currentCardHolderBonuses;
  WORKSHOP::FreeSpecialBonus freeSpecialBonus;

  FIELDS_DECLARED(WorkshopOffers)
};

struct Workshop : GLOBAL::BaseMessage {
  WorkshopOffers list;

  FIELDS_DECLARED(Workshop)
};

// After a purchase or a gift: the bonus that is active now.
struct WorkshopEnabled : GLOBAL::BaseMessage {
  CurrentBonus bonus;

  FIELDS_DECLARED(WorkshopEnabled)
};

}  // namespace APIJSON::OLD_SHOP::WORKSHOP
