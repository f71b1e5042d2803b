/*
 * Turns an airline's ten figures into what others use: the scales of a profile and a daily Appeal.
 * PointsOf starts from zero and lets the AddingPoints hook sum the shares of other rooms. StatsOf
 * shows the result, while ReckonAppeal stores a digest of it when a day begins. The arrays are
 * reached through CharacteristicIndex, so its numbers and the order of the list must agree.
 */
#include "localserver/company/Characteristics.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "game/world/models/AirlineServices.h"
#include "localserver/flying/Flights.h"
#include "localserver/world/Tables.h"

namespace Local {

// The place of an entry matters: CharacteristicIndex takes its number from
// ServicesConstants::Caract and doesn't search here.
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

// For "long:2 frais:-3" this gives two shares, of 2 and -3 points, in the order of the text. An
// unknown key throws.
std::vector<CaracShare> ReadCaracShares(const std::string& text) {
  std::vector<CaracShare> shares;
  for (const std::string& word : Engine::SplitWords(text)) {
    const std::size_t colon = word.find(':');
    shares.push_back({CharacteristicIndex(word.substr(0, colon)), Whole(word.substr(colon + 1))});
  }
  return shares;
}

CaracPoints PointsOf(const State& state, const Airline& airline) {
  CaracPoints points{};
  AddingPoints(state, airline, points);
  return points;
}

APIJSON::EVENT::AirlineStats StatsOf(const State& state, const Airline& airline) {
  const CaracPoints points = PointsOf(state, airline);
  const auto pointsOf = [&](const char* key) { return points[CharacteristicIndex(key)]; };
  // No points show as 50 and each point adds 10: 2.57 points give 75.7, cut to 75. At -5 points
  // the scale ends at 0, at 95 points at 1000.
  const auto rating = [&](const char* key) { return static_cast<int>(std::clamp(50 + 10 * pointsOf(key), 0., 1000.)); };
  APIJSON::EVENT::AirlineStats stats;
  // Expenses have no middle at 50: -3 points show as -15, and points above zero show as 0. The
  // passengers' demand has an upper limit but no lower one.
  stats.passengerStats.Make() = {.fun = rating("long"),
                                 .attractivity = rating("short"),
                                 .punctuality = rating("eco"),
                                 .security = rating("first"),
                                 .comfort = rating("luxe"),
                                 .auxiliary = rating("rvnAux"),
                                 .fee = static_cast<int>(std::clamp(5 * pointsOf("frais"), -500., 0.)),
                                 .paxDemand = static_cast<float>(std::min(pointsOf("paxDemand"), 5.))};
  stats.cargoStats.Make() = {.delivery = rating("deliverySpeed"), .attractivity = rating("attractivity")};
  return stats;
}

// ---------------------------------------------------------------- What they change

namespace {

void ReckonAppeal(State& state, const Airline& airline, Time) {
  CaracPoints points = PointsOf(state, airline);
  Appeal appeal = state.About<Appeal>(airline);
  // Taken out before the cut below, so demand keeps its fraction. The zero left behind keeps it
  // out of the sum for pleasing.
  appeal.demand = std::exchange(points[CharacteristicIndex("paxDemand")], 0);
  for (double& point : points) point = std::trunc(point);  // as players see them
  // Expenses are taken after the cut, so -2.7 counts as -2. What is left to sum is the other eight
  // figures: 1.9 and 2.5 among them add 3, not 4.4.
  appeal.expenses = std::exchange(points[CharacteristicIndex("frais")], 0);
  appeal.pleasing = std::reduce(points.begin(), points.end());
  state.Put(appeal);
}
HOOK(DayBegins, ReckonAppeal)

void AttractPassengers(const State& state, const Route& route, Classes& demand) {
  // Demand is in percent: 3 makes the growth 1.03, and 150 seats become 154, as the half is
  // dropped. Each class is cut on its own.
  const double growth = 1 + AppealOf(state, route).demand / 100;
  for (int* const seats : {&demand.eco, &demand.bus, &demand.first}) *seats = static_cast<int>(*seats * growth);
}
HOOK(AdjustingDemand, AttractPassengers)

}  // namespace

}  // namespace Local
