/*
 * Declares the vocabulary for what can change an airline's characteristics, and the alliance
 * bonuses expressed in it. Server keys are turned into enum values when a bonus is built, so code
 * that reads bonuses compares enumerators instead of strings. The bonuses are plain values that
 * can be compared whole.
 */
#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "game/world/records/Alliances.h"

// What services, staff, research and alliances change about an airline, and what the server calls it.
namespace ServicesConstants {

enum class ServiceLevel { Cheap, Neutral, Expensive };
ENUM_NAMES(ServiceLevel, Cheap, Neutral, Expensive)

namespace CategoryId {
// These ids have gaps, from 4 to 18, so they can't serve as array indexes.
inline constexpr int OnBoardServices = 1;
inline constexpr int Infrastructure = 2;
inline constexpr int AirportServices = 3;
inline constexpr int Partnership = 4;
inline constexpr int InternalManagement = 18;
inline constexpr int CommercialSupport = 19;
}  // namespace CategoryId

namespace Caract {

// The values are row numbers of the table behind the functions below. A new enumerator needs its
// row at the same position, or the keys, pictures and texts after it shift.
enum class ServicesCharacteristics {
  Entertainment,
  PriceAttractiveness,
  Punctuality,
  Safety,
  Comfort,
  ANCRevenue,
  Expenses,
  CargoDelivery,
  CargoOffer,
  PAXDemand
};
// Has to list the same names as the enum, so a new enumerator is added here as well.
ENUM_NAMES(ServicesCharacteristics, Entertainment, PriceAttractiveness, Punctuality, Safety, Comfort, ANCRevenue,
           Expenses, CargoDelivery, CargoOffer, PAXDemand)

std::optional<ServicesCharacteristics> GetServicesFromKey(std::string_view key);
std::string_view GetServicesKeyFrom(ServicesCharacteristics characteristic);
std::string_view GetPictoFromCaract(std::string_view key);  // empty for an unknown key
std::string_view GetTranslationKey(std::string_view key);   // likewise
bool IsInPourcentage(std::string_view key);

}  // namespace Caract

// -1 where less is better.
int GetSignCarac(std::string_view key);

}  // namespace ServicesConstants

namespace Models {

using ServicesConstants::Caract::ServicesCharacteristics;

// One bonus of an alliance.
struct Service {
  int Weeks = 0;
  int Value = 0;
  int Max = 0;
  // Empty when the server's label is unknown.
  std::optional<ServicesCharacteristics> Characteristics;

  explicit Service(const APIJSON::ALLIANCE::CV_JSON_Alliance::BonusStatistics& statistics);
  bool operator==(const Service&) const = default;
};

struct Services {
  std::vector<Service> ServiceList;

  Services() = default;
  // The range constructor builds each Service directly from its record, which is why it works
  // although that constructor is explicit.
  explicit Services(const std::vector<APIJSON::ALLIANCE::CV_JSON_Alliance::BonusStatistics>& statistics)
      : ServiceList(statistics.begin(), statistics.end()) {}
  // Order counts: the same bonuses in another order compare unequal.
  bool operator==(const Services&) const = default;
};

}  // namespace Models
