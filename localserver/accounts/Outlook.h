#pragma once

#include <limits>
#include <vector>

#include "game/world/records/Finances.h"
#include "localserver/accounts/Accounts.h"

// What the books can't read from the ledger, because it is still to come. Each room tells its own.
namespace Local {

// What will be booked again and again, unless the player changes something. Times are in the game.
struct StandingOrder {
  const Category* category = nullptr;
  Money amount = 0;  // debits are negative
  Time next = 0;
  Time every = Day;
  Time end = std::numeric_limits<Time>::max();  // not included
};
inline constinit Hook<const State&, const Airline&, std::vector<StandingOrder>&> ListingStandingOrders;

// The fees of the financial summary: instalments, rents, salaries, maintenance. The tax and the structural profit
// follow from them.
inline constinit Hook<const State&, const Airline&, APIJSON::FINANCES::Summary&> Summarizing;

// What was spent under that category on each of the last seven days, today first; days without are left out.
std::vector<APIJSON::FINANCES::SummaryData> SpentLastWeek(const State& state, const Airline& airline,
                                                          const Category& category);

}  // namespace Local
