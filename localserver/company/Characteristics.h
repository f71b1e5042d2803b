#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "game/world/records/Events.h"
#include "localserver/accounts/Accounts.h"

// The ten figures of an airline that its services and its staff move.
namespace Local {

struct Characteristic {
  std::string key;  // as clients know it
  std::string label;
  std::string description;
};
const std::array<Characteristic, 10>& Characteristics();
std::size_t CharacteristicIndex(std::string_view key);  // throws for an unknown one

// In the order of Characteristics(). The passengers' demand is in percent.
using CaracPoints = std::array<double, 10>;

// What an airline has got beyond what it began with. Each room adds its own.
CaracPoints PointsOf(const State& state, const Airline& airline);
inline constinit Hook<const State&, const Airline&, CaracPoints&> AddingPoints;
// On the scales of a profile: to 1000, -500 for the expenses, 5 percent for the passengers' demand.
APIJSON::EVENT::AirlineStats StatsOf(const State& state, const Airline& airline);

// What a table writes as "long:2 frais:-3".
struct CaracShare {
  std::size_t index = 0;
  int points = 0;
};
std::vector<CaracShare> ReadCaracShares(const std::string& text);

}  // namespace Local
