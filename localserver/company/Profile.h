#pragma once

#include "game/world/records/Airline.h"
#include "localserver/accounts/Accounts.h"

// The airline as a whole.
namespace Local {

struct Aircraft;
Money WorthOf(const Aircraft& aircraft);  // a worn-out one is worth half its price

// Its cash, what it has paid for hubs and routes, its aircraft less their wear.
Money Valuation(const State& state, const Airline& airline);
inline constinit Hook<const State&, const Airline&, Money&> Valuing;
// By valuation, among the rivals and the players of its game.
int Rank(const State& state, const Airline& airline);

void AddToFleet(APIJSON::AIRLINE::Fleet& fleet, int model, int count);
Ptr<APIJSON::AIRLINE::Profile> Describe(const State& state, const Airline& airline);
inline constinit Hook<const State&, const Airline&, APIJSON::AIRLINE::Profile&> DescribingAirline;

}  // namespace Local
