#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/world/records/OldShop.h"

// Packs of cards, each of which may hold a bonus.
namespace APIJSON::OLD_SHOP::CARDHOLDER {

enum class CardRarity { Common, Bronze, Silver, Gold };

// So many cards of one rarity at least.
struct CardByRarity {
  int rarity = 0;
  int nbCard = 0;

  FIELDS_DECLARED(CardByRarity)
};

struct CardHolderBonus {
  int id = 0;
  CardRarity rarity = CardRarity::Common;
  std::string slug;
  std::string label;
  std::string aircraftPath;
  std::string imagePath;

  FIELDS_DECLARED(CardHolderBonus)
};

struct CardHolder {
  int id = 0;
  int typeId = 0;
  std::string title;
  std::string image;
  bool canBeFree = false;  // after a wait
  bool isFree = false;
  GLOBAL::DateTime freeAfterDate;
  int waitingTimeForFree = 0;  // seconds
  int amount = 0;              // its price
  int rawAmount = 0;
  GLOBAL::DateTime promoEndDate;
  GLOBAL::DateTime promoStartDate;
  bool isAvailable = false;
  GLOBAL::DateTime availableAfterDate;
  int waitingTime = 0;  // seconds
  std::vector<CardByRarity> minCardNbByRarity;
  std::vector<CardHolderBonus> bonusList;
  int pointsGift20 = 0;

  bool IsInPromo() const { return rawAmount >= 1 && isAvailable; }
  bool IsInTimedPromo() const { return IsInPromo() && promoEndDate; }
  bool IsInCooldownForFree() const { return canBeFree && !isFree; }
  bool IsInCooldown() const { return !isAvailable && !isFree; }
  bool PromoIsFinished() const { return promoEndDate && EndDateIsPriorThanNow(); }
  bool EndDateIsPriorThanNow() const;  // of the promotion, by the server's clock

  // The span of its countdown: of the wait, else of the promotion.
  bool HasEndDate() const { return IsInCooldownForFree() || IsInCooldown() || IsInTimedPromo(); }
  DateTime GetEndDateTime() const;
  std::optional<DateTime> GetStartDate() const;

  // One kind has a look of its own while the server counts the days to Christmas.
  bool ShouldDisplayChristmasSkin() const;

  FIELDS_DECLARED(CardHolder)
};

struct ImageByRarity {
  int rarity = 0;
  std::string imageFront;
  std::string imageBack;

  FIELDS_DECLARED(ImageByRarity)
};

struct CardHolderList : GLOBAL::BaseMessage {
  std::vector<CardHolder> cardHolderList;
  std::vector<CurrentBonus> currentBonuses;
  std::vector<CurrentBonus> currentWorkshopBonuses;
  int currentPointsGift = 0;
  std::vector<ImageByRarity> imagesByRarity;

  FIELDS_DECLARED(CardHolderList)
};

struct BonusesActivated {
  CardRarity rarity = CardRarity::Common;
  std::string effectType;
  std::string label;
  std::string aircraftPath;
  std::string imagePath;
  DUV_SKINS::Skin skin;
  std::string slug;
  OLD_SHOP::Fleet fleet;

  FIELDS_DECLARED(BonusesActivated)
};

struct CardHolderBuy : GLOBAL::BaseMessage {
  std::vector<BonusesActivated> bonusesActivated;
  std::vector<BonusesActivated> gift20BonusesActivated;
  std::vector<ImageByRarity> imagesByRarity;

  FIELDS_DECLARED(CardHolderBuy)
};

}  // namespace APIJSON::OLD_SHOP::CARDHOLDER
