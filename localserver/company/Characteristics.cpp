#include "localserver/company/Characteristics.h"

#include "game/world/models/AirlineServices.h"
#include "localserver/company/Profile.h"
#include "localserver/world/Tables.h"

namespace Local {

const std::array<Characteristic, 10>& Characteristics() {
  static const std::array<Characteristic, 10> all{{
      {"long", "Entertainment", "Counts most on long flights"},
      {"short", "Price appeal", "Counts most on short flights"},
      {"eco", "Punctuality", "What economy passengers look for"},
      {"first", "Safety", "What business passengers look for"},
      {"luxe", "Comfort", "What first-class passengers look for"},
      {"rvnAux", "Ancillary revenue", "What is sold besides the ticket"},
      {"frais", "Expenses", "What a passenger costs: less is better"},
      {"deliverySpeed", "Cargo speed", "How soon freight arrives"},
      {"attractivity", "Cargo offer", "Why shippers choose you"},
      {"paxDemand", "Passenger demand", "How many want to fly with you"},
  }};
  return all;
}

std::size_t CharacteristicIndex(std::string_view key) {
  return static_cast<std::size_t>(ServicesConstants::Caract::GetServicesFromKey(key).value());
}

std::vector<CaracShare> ReadCaracShares(const std::string& text) {
  std::vector<CaracShare> shares;
  for (const std::string& word : Engine::SplitWords(text)) {
    const std::size_t colon = word.find(':');
    shares.push_back({CharacteristicIndex(word.substr(0, colon)), Whole(word.substr(colon + 1))});
  }
  return shares;
}

void AddPoints(APIJSON::AIRLINE::Profile& profile, const CaracPoints& points) {
  auto& passengers = profile.passengerStats;
  auto& cargo = profile.cargoStats;
  int* const figures[] = {&passengers.fun,      &passengers.attractivity, &passengers.punctuality,
                          &passengers.security, &passengers.comfort,      &passengers.auxiliary,
                          &passengers.fee,      &cargo.delivery,          &cargo.attractivity};
  for (std::size_t i = 0; i < std::size(figures); ++i) *figures[i] += static_cast<int>(points[i]);
  passengers.paxDemand += static_cast<float>(points.back() / 100);
}

APIJSON::EVENT::AirlineStats StatsOf(const State& state, const Airline& airline) {
  const auto profile = Describe(state, airline);
  APIJSON::EVENT::AirlineStats stats;
  stats.passengerStats.Make() = profile->passengerStats;
  stats.cargoStats.Make() = profile->cargoStats;
  return stats;
}

}  // namespace Local
