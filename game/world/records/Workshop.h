/*
 * Holds a shop bonus as its fields bring it and answers small questions from them. The kind of
 * offer follows from effectType, being a gift from amount, and being on promotion from rawAmount
 * and isAvailable.
 */
#pragma once

#include <string>

#include "game/world/records/Envelope.h"

// Bonuses of the older shop.
namespace APIJSON::OLD_SHOP::WORKSHOP {

enum class EffectType {
  Aircraft,
  DollarsBonus,
  DailyDollarsBonus,
  ResearchDollarBonus,
  DailyResearchDollarBonus,
  TicketBonus,
  Other
};
// Repeats the values of the enum above; a new effect has to be added in both, and to the table of
// texts in WorkshopBonus::EffectType.
ENUM_NAMES(EffectType, Aircraft, DollarsBonus, DailyDollarsBonus, ResearchDollarBonus, DailyResearchDollarBonus,
           TicketBonus, Other)

enum class WorkshopBonusGiftType { NotGift = 0, Event = 2, NewPlayerGift = 3 };

struct AircraftDetails {
  int range = 0;
  int category = 0;
  double consumption = 0;
  int seatsNbr = 0;
  double wearSpeed = 0;

  FIELDS_DECLARED(AircraftDetails)
};

struct WorkshopBonus {
  int id = 0;
  bool isSpecialBonus = false;  // for new players
  std::string effectType;
  int amount = 0;  // its price; below 1 it is a gift
  int rawAmount = 0;
  GLOBAL::DateTime promoEndDate;
  bool isAvailable = false;
  std::string label;
  GLOBAL::PicturePath picturesPath;
  WORKSHOP::AircraftDetails aircraftDetails;
  GLOBAL::DateTime startDate;
  GLOBAL::DateTime endDate;
  std::string tooltip;
  bool isBestValue = false;
  bool isMostPopular = false;

  WORKSHOP::EffectType EffectType() const;
  bool IsAircraftOffer() const { return EffectType() == WORKSHOP::EffectType::Aircraft; }
  bool IsGift() const { return amount < 1; }
  WorkshopBonusGiftType GiftType() const;
  // The two amounts aren't compared: a rawAmount of 0 means no promotion, whatever amount is.
  bool IsInPromo() const { return rawAmount >= 1 && isAvailable; }
  // The end of the promotion while there is one.
  DateTime CountdownEndDate() const;
  // Leaves promoEndDate out, so it can differ from what CountdownEndDate counts down to.
  TimeSpan Duration() const { return endDate.GetDateTime() - startDate.GetDateTime(); }

  FIELDS_DECLARED(WorkshopBonus)
};

}  // namespace APIJSON::OLD_SHOP::WORKSHOP
