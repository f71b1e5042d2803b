#pragma once

#include <string_view>

#include "game/world/records/Aircrafts.h"
#include "localserver/fleet/Aircraft.h"

// The models as they are sold and leased.
namespace Local {

inline constexpr std::size_t LongestAircraftName = 20;

enum class Haul { Short, Middle, Long };
Haul HaulOf(const AircraftModel& model);  // by its range, of a freighter too
constexpr const char* KeyOfHaul(Haul haul) {
  return haul == Haul::Short ? "short" : haul == Haul::Middle ? "medium" : "long";
}
std::string_view TypeOfModel(const AircraftModel& model);  // "cc", "mc", "lc" or "cargo"

bool IsUnlocked(const State& state, const Airline& airline, const AircraftModel& model);

// In percent, for a while.
struct AircraftReductions {
  int price = 0;
  int deposit = 0;  // of a lease
};
inline constinit Hook<const State&, const Airline&, AircraftReductions&> ReducingAircraftPrice;

// With its prices, its lock and its terms of lease. The id of a lease offer is that of its model.
APIJSON::AIRCRAFTS::AircraftBuy Describe(const State& state, const Airline& airline, const AircraftModel& model);
APIJSON::AIRCRAFTS::Data DiscountsOfAircraft(const State& state, const Airline& airline);

// For a purchase or a lease, named and at that hub. Refuses a locked model, a hub that isn't the caller's or doesn't
// work, and a name that is too long.
Aircraft NewAircraftFor(const Visit& visit, const AircraftModel& model, int hubId, std::string_view name);
Time DeliveryTimeOf(const AircraftModel& model);  // in the game

}  // namespace Local
