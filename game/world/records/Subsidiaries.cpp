/*
 * Lists the members of the records for freezing hubs and does the small arithmetic on their
 * bonuses. Add pairs two bonus lists by name and leaves each sum to CaracCategory's operator+=,
 * which refuses unlike names. IataCarac's second constructor searches by name too, but to borrow
 * the texts and limit of a known entry. Both searches are linear and take the first match.
 */
#include "game/world/records/Subsidiaries.h"

#include <algorithm>
#include <stdexcept>

namespace APIJSON::HUBS {

FIELDS_DEFINED(CaracCategory, void, name, label, value)
FIELDS_DEFINED(Caracs, void, services, iata, research, achievement)
FIELDS_DEFINED(Worker, void, workers)
FIELDS_DEFINED(IataCarac, void, name, label, image, value, description, max)
FIELDS_DEFINED(IataCaracLight, void, name, label, value)
FIELDS_DEFINED(TotalIata, void, workers, carac)
FIELDS_DEFINED(CourseData, void, label, workers, carac)
FIELDS_DEFINED(Level, void, label, courses)
FIELDS_DEFINED(Staff, void, label, picture, workers, levels, carac)
FIELDS_DEFINED(Iata, void, agencyWorker, recruits, staff, total)
FIELDS_DEFINED(FrozenHub, void, id, income, lineDistance, countAircrafts, description, unfreezeprice, lines, caracs,
               iata)
FIELDS_DEFINED(FrozenHubResult, GLOBAL::BaseMessage, frozenhub)
FIELDS_DEFINED(FreezeCondition, void, isValid)
FIELDS_DEFINED(FreezeConditionInt, void, isValid, detail)
FIELDS_DEFINED(FreezeConditionLong, void, isValid, detail)
FIELDS_DEFINED(RouteDetail, void, name)
FIELDS_DEFINED(FreezeConditionRoute, void, isValid, detail)
FIELDS_DEFINED(EligibilityDetailsFreeze, void, hasMoreThanOneNormalHub, playerActive60Days, income, freezePrice,
               bonusNotModified60Days, hubNotModified60Days, hasOnGoingLiveryOrTraining, lines, hubIsShared)
FIELDS_DEFINED(FreezeDetails, void, eligible, freezeCost, frozenIncome, computationStartDay, computationEndDay,
               rawIncome, feePercent, fee, rawFreezeCost, subventionPercent, subvention, unmodifiedDays,
               eligibilityDetail)
FIELDS_DEFINED(FreezePictos, void, pin, worker)
FIELDS_DEFINED(FreezeDetailsRequest, GLOBAL::BaseMessage, freezeDetails, picto, iata)
FIELDS_DEFINED(LineDistances, void, before, after, limit)
FIELDS_DEFINED(Workers, void, before, after)
FIELDS_DEFINED(CaracHaveChanged, void, services, iata, research, achievement)
FIELDS_DEFINED(ViewUnfreezeDetails, void, hasNoUnfrozenHubRecently, hasNoUnfreezeEvent, KmLessThanLimit, unfreezePrice)
FIELDS_DEFINED(UnfreezeDetails, void, eligible, cost, lineDistances, workers, caracHaveChanged, eligibilityDetail)
FIELDS_DEFINED(UnfreezeDetailResult, GLOBAL::BaseMessage, unfreezeDetails)
FIELDS_DEFINED(FreezeHubResult, GLOBAL::BaseMessage, incomingEvent)
FIELDS_DEFINED(UnFreezeHubResult, GLOBAL::BaseMessage, incomingEvent)
FIELDS_DEFINED(FreezeDescriptionRequest, GLOBAL::BaseMessage, description)

CaracCategory& CaracCategory::operator+=(const CaracCategory& other) {
  // Checked before the sum, so a refused addition leaves value as it was. Only the names have to
  // agree: labels may differ, and the left one stays.
  if (name != other.name) throw std::invalid_argument("Two different bonuses can't be added");
  value += other.value;
  return *this;
}

std::vector<CaracCategory> Add(std::vector<CaracCategory>& a, const std::vector<CaracCategory>& b) {
  // Walks a, so a bonus that only b has is left out: {x 2, y 3} with {x 5, z 1} gives {x 7, y 3}.
  // If b holds a name twice, just its first entry counts.
  for (CaracCategory& bonus : a) {
    const auto partner = std::find_if(b.begin(), b.end(), [&](const auto& other) { return other.name == bonus.name; });
    // The partner was found by this very name, so the throw in operator+= can't happen here.
    if (partner != b.end()) bonus += *partner;
  }
  // By now a itself holds the sums, and the caller gets a copy of it. A second call with the same
  // lists would add b once more.
  return a;
}

IataCarac::IataCarac(const std::string& caracName, float caracValue, const std::vector<IataCarac>& allCarac) {
  const auto known =
      std::find_if(allCarac.begin(), allCarac.end(), [&](const auto& carac) { return carac.name == caracName; });
  // Copies the whole entry, its value included, so the caller's value must be set afterwards or it
  // would be lost. Without a match the texts stay empty and max stays 0.
  if (known != allCarac.end()) *this = *known;
  name = caracName;
  // If the known entry has value 4 and max 10, a caracValue of 2.5 gives value 2.5 and max 10. The
  // value isn't held to max.
  value = caracValue;
}

}  // namespace APIJSON::HUBS
