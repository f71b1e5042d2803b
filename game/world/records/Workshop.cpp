/*
 * Works out from the plain fields of a shop bonus what kind of effect it has, what kind of gift it
 * is and which date to count down to. Nothing is stored; each call reads the fields anew.
 */
#include "game/world/records/Workshop.h"

#include <utility>

namespace APIJSON::OLD_SHOP::WORKSHOP {

FIELDS_DEFINED(AircraftDetails, void, range, category, consumption, seatsNbr, wearSpeed)
FIELDS_DEFINED(WorkshopBonus, void, id, isSpecialBonus, effectType, amount, rawAmount, promoEndDate, isAvailable, label,
               picturesPath, aircraftDetails, startDate, endDate, tooltip, isBestValue, isMostPopular)

EffectType WorkshopBonus::EffectType() const {
  using Type = WORKSHOP::EffectType;
  static constexpr std::pair<std::string_view, Type> Types[] = {
      {"aircraft", Type::Aircraft},
      {"dollarBonus", Type::DollarsBonus},
      {"dailyDollarBonus", Type::DailyDollarsBonus},
      {"researchDollarBonus", Type::ResearchDollarBonus},
      {"dailyResearchDollarBonus", Type::DailyResearchDollarBonus},
      {"ticketBonus", Type::TicketBonus},
  };
  // The comparison is exact, so an empty text or "Aircraft" with a capital ends up as Other.
  for (const auto& [name, type] : Types) {
    if (name == effectType) return type;
  }
  return Type::Other;
}

WorkshopBonusGiftType WorkshopBonus::GiftType() const {
  if (!IsGift()) return WorkshopBonusGiftType::NotGift;
  return isSpecialBonus ? WorkshopBonusGiftType::NewPlayerGift : WorkshopBonusGiftType::Event;
}

DateTime WorkshopBonus::CountdownEndDate() const {
  // The condition joins both tests: a bonus on promotion without a promoEndDate falls back to
  // endDate.
  return IsInPromo() && promoEndDate ? promoEndDate.GetDateTime() : endDate.GetDateTime();
}

}  // namespace APIJSON::OLD_SHOP::WORKSHOP
