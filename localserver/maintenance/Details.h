#pragma once

#include "game/world/records/Aircrafts.h"
#include "localserver/maintenance/Condition.h"

// One aircraft in full, and its way out of the fleet.
namespace Local {

inline constexpr int SoldInFlight = 51201;
inline constexpr int GivenBackInFlight = 51204;

inline const Category AircraftSales{"aircraft.sale", "buy_aircraft", "Sale of aircraft"};

// Also of one that is in no fleet, as long as its airline exists.
APIJSON::AIRCRAFTS::AircraftProfile ProfileOf(const State& state, const Aircraft& aircraft);

// Less than its owner has paid: else he would buy only to sell again.
Money MostForResale(const Aircraft& aircraft);
Money ResalePrice(const State& state, const Aircraft& aircraft);  // of a leased one, its deposit
void SellAircraft(State& state, const Aircraft& aircraft);        // for that

// Refuses one that isn't the caller's, is a subsidiary's, is in the air or awaits a check.
const Aircraft& AircraftToPartWith(const Visit& visit, int id);

}  // namespace Local
