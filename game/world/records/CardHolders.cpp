/*
 * Defines the field lists of the card packs, works out the countdown of a pack and decides whether
 * it wears its Christmas look. GetEndDateTime and GetStartDate test the same states in the same
 * order, so that both ends belong to one span; a change to one needs the same change in the other.
 * The expiry of a promotion is judged by the server's clock, and Christmas by the events in the
 * loading payload.
 */
#include "game/world/records/CardHolders.h"

#include <algorithm>

#include "game/foundation/settings/API_CV_Info.h"
#include "game/foundation/text/Clocks.h"
#include "game/world/LoadingContainer.h"

namespace APIJSON::OLD_SHOP::CARDHOLDER {

FIELDS_DEFINED(CardByRarity, void, rarity, nbCard)
FIELDS_DEFINED(CardHolderBonus, void, id, rarity, slug, label, aircraftPath, imagePath)
FIELDS_DEFINED(CardHolder, void, id, typeId, title, image, canBeFree, isFree, freeAfterDate, waitingTimeForFree, amount,
               rawAmount, promoEndDate, promoStartDate, isAvailable, availableAfterDate, waitingTime, minCardNbByRarity,
               bonusList, pointsGift20)
FIELDS_DEFINED(ImageByRarity, void, rarity, imageFront, imageBack)
FIELDS_DEFINED(CardHolderList, GLOBAL::BaseMessage, cardHolderList, currentBonuses, currentWorkshopBonuses,
               currentPointsGift, imagesByRarity)
FIELDS_DEFINED(BonusesActivated, void, rarity, effectType, label, aircraftPath, imagePath, skin, slug, fleet)
FIELDS_DEFINED(CardHolderBuy, GLOBAL::BaseMessage, bonusesActivated, gift20BonusesActivated, imagesByRarity)

bool CardHolder::EndDateIsPriorThanNow() const { return promoEndDate.GetDateTime() < Single<ServerTime>().Time(); }

DateTime CardHolder::GetEndDateTime() const {
  // The wait for a free pack wins: with canBeFree true and isFree false this date is returned even
  // if the pack is also unavailable or in promotion.
  if (IsInCooldownForFree()) return freeAfterDate.GetDateTime();
  if (IsInCooldown()) return availableAfterDate.GetDateTime();
  // The default DateTime means that no countdown runs. HasEndDate() is false in just that case, so
  // ask it first.
  return IsInTimedPromo() ? promoEndDate.GetDateTime() : DateTime();
}

std::optional<DateTime> CardHolder::GetStartDate() const {
  // A wait has no start date of its own, so it is counted back from the end: an end at 12:00 with
  // a wait of 3600 seconds started at 11:00.
  if (IsInCooldownForFree()) return freeAfterDate.GetDateTime().AddSeconds(-waitingTimeForFree);
  if (IsInCooldown()) return availableAfterDate.GetDateTime().AddSeconds(-waitingTime);
  // A promotion may have an end but no start, so nullopt can come back while HasEndDate() is true.
  if (IsInTimedPromo() && promoStartDate) return promoStartDate.GetDateTime();
  return std::nullopt;
}

bool CardHolder::ShouldDisplayChristmasSkin() const {
  constexpr int ChristmasType = 6;
  const auto& payload = Single<LoadingContainer>().Loading1();
  // Leaves before specialEvents is read through a null payload; other pack types never get the
  // look, whatever events run.
  if (typeId != ChristmasType || !payload) return false;
  const auto isChristmas = [](const LOADING::SpecialEvents& event) {
    return event.label == Tools::Constants::ApiConstants::ChristmasEventName;
  };
  return std::any_of(payload->specialEvents.begin(), payload->specialEvents.end(), isChristmas);
}

}  // namespace APIJSON::OLD_SHOP::CARDHOLDER
