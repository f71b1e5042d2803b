#pragma once

#include <string>

#include "game/world/records/FleetMaintenance.h"
#include "localserver/flying/Flights.h"

// What flying and time do to an aircraft, and the checks that undo it. Its wear is Aircraft::wear.
namespace Local {

inline constexpr int NewestMark = 1;
inline constexpr int OldestMark = 5;

inline const Category Checks{"maintenance.check", "buy_aircraft", "Checks"};

// To one decimal. It grows with the time since the aircraft was built, or had its last check D.
double MarkOf(const State& state, const Aircraft& aircraft);
std::string MarkText(double mark);                                      // "3.4/5"
Time AgeAtMark(double mark);                                            // of an aircraft that has had no check D
Time AgeAtMark(const State& state, const Airline& owner, double mark);  // with what its owner has researched

// Null while it is on the ground. `now` is in the game.
const Flight* FlightUnderWay(const State& state, const Aircraft& aircraft, Time now);
bool IsInHangar(const State& state, const Aircraft& aircraft, Time now);
// A check has been ordered, and its delivery not collected.
bool AwaitsCheck(const State& state, const Aircraft& aircraft);
// All but those of subsidiaries and those that await a check.
Rows<Aircraft> AircraftToCareFor(const State& state, const Airline& airline);

APIJSON::MAINTENANCE::MaintenanceCost CheckPrices(const State& state, const Aircraft& aircraft);
// Takes so many points off its wear, at once and for nothing.
void Repair(State& state, const Aircraft& aircraft, double wear);
Money CostOfLastRepair(const State& state, const Airline& airline);

}  // namespace Local
