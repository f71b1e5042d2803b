/*
 * Translates between the server's keys for airline characteristics, the enum used in the game, and
 * the picture and text shown for each. One table holds all three, and its row number is the enum
 * value. Lookups by key search the table, and lookups by enum index it directly. An alliance bonus
 * goes through the same search when it is built.
 */
#include "game/world/models/AirlineServices.h"

#include <algorithm>
#include <iterator>

namespace ServicesConstants {

namespace {

struct Characteristic {
  std::string_view key;
  std::string_view picto;
  std::string_view textKey;
};

// In the order of ServicesCharacteristics.
constexpr Characteristic Characteristics[] = {
    {"long", "Picto_Distraction", "StaffCaract/Distraction"},
    {"short", "Picto_AttractTarifs", "StaffCaract/PricesAttractiveness"},
    {"eco", "Picto_Ponctualite", "StaffCaract/Punctuality"},
    {"first", "Picto_Securite", "StaffCaract/Safety"},
    {"luxe", "Picto_Confort", "StaffCaract/Confort"},
    {"rvnAux", "Picto_Revenus", "StaffCaract/RevenueAnc"},
    {"frais", "Picto_Frais", "StaffCaract/Costs"},
    {"deliverySpeed", "Picto_VitesseLivraison", "StaffCaract/CargoDelivery"},
    {"attractivity", "Picto_OffreCargo", "StaffCaract/CargoOffer"},
    {"paxDemand", "Picto_DemandePassagers", "StaffCaract/PassagerDemand"},
};

}  // namespace

// The position of the row found becomes the enum value: "eco" is in row 2, so it gives
// Punctuality. Keys must match exactly, case included.
std::optional<Caract::ServicesCharacteristics> Caract::GetServicesFromKey(std::string_view key) {
  const auto found = std::find_if(std::begin(Characteristics), std::end(Characteristics),
                                  [&](const Characteristic& characteristic) { return characteristic.key == key; });
  if (found == std::end(Characteristics)) return std::nullopt;
  return static_cast<ServicesCharacteristics>(found - std::begin(Characteristics));
}

// The value indexes the table unchecked, so it must be one of the declared enumerators.
std::string_view Caract::GetServicesKeyFrom(ServicesCharacteristics characteristic) {
  return Characteristics[static_cast<int>(characteristic)].key;
}

std::string_view Caract::GetPictoFromCaract(std::string_view key) {
  const auto characteristic = GetServicesFromKey(key);
  return characteristic ? Characteristics[static_cast<int>(*characteristic)].picto : "";
}

// Going through the enum first means that an unknown key never reaches the table.
std::string_view Caract::GetTranslationKey(std::string_view key) {
  const auto characteristic = GetServicesFromKey(key);
  return characteristic ? Characteristics[static_cast<int>(*characteristic)].textKey : "";
}

bool Caract::IsInPourcentage(std::string_view key) { return key == "paxDemand"; }

// "frais" stands for expenses, where a rise is bad news, so its sign is turned round. Unknown keys
// count as positive.
int GetSignCarac(std::string_view key) { return key == "frais" ? -1 : 1; }

}  // namespace ServicesConstants

// A label that the table doesn't know leaves Characteristics empty, while the numbers are still
// kept.
Models::Service::Service(const APIJSON::ALLIANCE::CV_JSON_Alliance::BonusStatistics& statistics)
    : Weeks(statistics.weeks),
      Value(statistics.value),
      Max(statistics.max),
      Characteristics(ServicesConstants::Caract::GetServicesFromKey(statistics.label)) {}
