/*
 * Lists the fields of the service records, finds the bonus that a research unlocks, and joins
 * values with their texts. A bonus has only names and values, while the texts stand once in the
 * caracList of the full tree, so GetCaracFull matches them by name. The dashboard's records have
 * both already and are just converted.
 */
#include "game/world/records/Services.h"

namespace APIJSON::SERVICES {

FIELDS_DEFINED(Carac, void, name, label, value, description, image)
FIELDS_DEFINED(TotalBonuses, void, caracList)
FIELDS_DEFINED(ServiceCategory, void, id, caracList)
FIELDS_DEFINED(ServicesDashboard, void, totalBonuses, serviceCategoryList)
FIELDS_DEFINED(ServicesDashboardResult, GLOBAL::BaseMessage, servicesDashboard)
FIELDS_DEFINED(SendServiceResult, GLOBAL::BaseMessage, airlineStats)

}  // namespace APIJSON::SERVICES

namespace APIJSON::SERVICES_3_0 {

// This Carac has no value and puts image before description, unlike the one in SERVICES. The
// conversion therefore goes member by member.
FIELDS_DEFINED(CaracLight, void, name, value)
FIELDS_DEFINED(Bonus, void, id, unlocked, label, picture, description, caracList, researchCode)
FIELDS_DEFINED(Service, void, id, isDisable, timeRemaining, label, isBonusId, bonusList)
FIELDS_DEFINED(ServiceCategory, void, id, serviceList)
FIELDS_DEFINED(Carac, void, name, label, image, description)
FIELDS_DEFINED(ServicesFullTreeResult, GLOBAL::BaseMessage, serviceCategory, caracList)
FIELDS_DEFINED(CaracFull, Carac, value)

CaracFull::CaracFull(const SERVICES::Carac& carac)
    : Carac{carac.name, carac.label, carac.image, carac.description}, value(carac.value) {}

namespace Utils {

std::optional<Bonus> GetBonus(const ServicesFullTreeResult& servicesFullTree, int researchCode) {
  for (const ServiceCategory& category : servicesFullTree.serviceCategory) {
    for (const Service& service : category.serviceList) {
      for (const Bonus& bonus : service.bonusList) {
        // Gives a copy, so changes to it don't reach the tree. Bonuses start with the code 0, so a
        // search for 0 finds the first that has none set.
        if (bonus.researchCode == researchCode) return bonus;
      }
    }
  }
  return std::nullopt;
}

std::optional<CaracFull> GetCaracFull(const CaracLight& caracLight, const std::vector<Carac>& caracList) {
  for (const Carac& carac : caracList) {
    // The names must be equal to the letter, and the value comes from the light record.
    if (carac.name == caracLight.name) return CaracFull(carac, caracLight.value);
  }
  return std::nullopt;
}

std::vector<std::optional<CaracFull>> GetCaracFull(const std::vector<CaracLight>& caracLightList,
                                                   const std::vector<Carac>& caracList) {
  std::vector<std::optional<CaracFull>> found;
  // A missing text leaves an empty entry, so indexes stay the same as in the input: for two names
  // of which only the second is known, the result is none, then the second.
  for (const CaracLight& caracLight : caracLightList) found.push_back(GetCaracFull(caracLight, caracList));
  return found;
}

std::vector<CaracFull> GetCaracFull(const std::vector<SERVICES::Carac>& caracList) {
  // The range constructor makes each element through CaracFull's explicit constructor; order and
  // count stay, and an empty list stays empty.
  return {caracList.begin(), caracList.end()};
}

}  // namespace Utils

}  // namespace APIJSON::SERVICES_3_0
