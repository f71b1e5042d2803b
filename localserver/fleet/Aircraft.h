#pragma once

#include <string>

#include "localserver/deliveries/Deliveries.h"
#include "localserver/network/Routes.h"

namespace Local {

struct Aircraft : Row {
  int model = 0;
  std::string name;
  Classes cabin;
  int livery = 0;
  int hub = 0;
  double wear = 0;   // percent
  Time builtAt = 0;  // in the game
  Time timeFlown = 0;
  Time busyUntil = 0;     // in the game: in the air or in the hangar, it misses its take-offs before that
  Time overhauledAt = 0;  // in the game: its last check D
  int flights = 0;
  // Of its present owner.
  Time boughtAt = 0;  // in the game; 0: when it was built
  Money price = 0;    // 0: its model's
  Money earned = 0;
  Money repairCosts = 0;

  const AircraftModel& Model() const { return TheWorld().Model(model); }

  FIELDS_DECLARED(Aircraft)
};

Money ModelPrice(const AircraftModel& model);
// Mostly economy, with as much cargo as it can lift besides.
Classes DefaultCabin(const AircraftModel& model, bool hasCargo);
// Refuses what doesn't fit, and cargo for an airline that carries none.
void CheckCabin(const Airline& airline, const AircraftModel& model, const Classes& cabin);
// It has the range, and both airports have the runway.
bool CanFly(const AircraftModel& model, const Route& route);

// As it leaves the works, not yet in the fleet.
Aircraft NewAircraft(const State& state, const Hub& hub, const AircraftModel& model);
// Both check its cabin; who calls them pays. One that is ordered joins the fleet when its delivery is collected.
const Aircraft& AddAircraft(State& state, Aircraft aircraft);
const Delivery& OrderAircraft(State& state, Aircraft aircraft, Time wait, bool isRental = false);
void RemoveAircraft(State& state, const Aircraft& aircraft);
inline constinit Hook<State&, const Aircraft&> RemovingAircraft;

}  // namespace Local
