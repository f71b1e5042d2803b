#pragma once

#include "localserver/fleet/Aircraft.h"

namespace Local {

// About an aircraft that is leased: state.Find<Lease>(aircraft.id). The rent is paid a week ahead; the deposit comes
// back when the aircraft leaves.
struct Lease : Row {
  Money rentPerWeek = 0;
  Money deposit = 0;
  bool isPermanent = false;
  Time endsAt = 0;  // in the game

  FIELDS_DECLARED(Lease)
};

// Whole ones, from today's midnight. An extension names their new number.
int DaysLeft(const State& state, const Lease& lease);

// At each end: a permanent one, and any of a subsidiary, which pays what its aircraft earned and so keeps them.
bool RenewsItself(const State& state, const Lease& lease);

inline const Category LeaseRents{"aircraft.rent", "buy_aircraft", "Aircraft leases"};

}  // namespace Local
