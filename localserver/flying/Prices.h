#pragma once

#include "game/world/records/Lines.h"
#include "localserver/flying/Weeks.h"

// Setting the ticket prices of a route, and the analyses that help with it.
namespace Local {

inline constexpr int HighestTicketPrice = 999'999;
inline constexpr int SuperSimulationCoins = 5;
inline constexpr Time PriceLock = Day;  // after each change

struct SuperSimulated {
  Classes prices;
  Classes demand;
  Classes carried;  // on the day that it was made for

  FIELDS_DECLARED(SuperSimulated)
};

// About a route. Its times are real, and 0 for never.
struct Pricing : Row {
  Time lockedUntil = 0;
  Time auditedAt = 0;
  Time superSimulatedAt = 0;
  SuperSimulated superSimulation;

  FIELDS_DECLARED(Pricing)
};

// About an airline. Only the pricing of a whole hub offers them.
struct FreeSimulations : Row {
  int left = 3;

  FIELDS_DECLARED(FreeSimulations)
};

// Refuses a route whose hub is a subsidiary, or on its way to or from being one.
void CheckPriceable(const State& state, const Route& route);
// The route as it would be at these prices. Without cargo its cargo price stays.
Route AtPrices(const State& state, Route route, const Classes& prices);
// Locks them for a day, and refuses while they are locked.
void SetPrices(State& state, const Route& route, const Classes& prices);

// Who calls these three pays.
void MakeAudit(State& state, const Route& route);
Classes Simulate(const State& state, const Route& route, const Classes& prices);
// The prices that earn most with the seats of that weekday, and leave no demand over. Without seats, the audit's.
SuperSimulated SuperSimulate(State& state, const Route& route, int weekday);

int SimulationPrice(const State& state, const Route& route);
void PaySimulation(State& state, const Route& route);
void PaySuperSimulationCoins(State& state, const Route& route);

// Its reliability is its age in whole days. One that was never made has no prices.
APIJSON::AUDIT::AuditWithInt LastAudit(const State& state, const Route& route);

APIJSON::LINE::LineProfile ProfileOf(const State& state, const Route& route);
inline constinit Hook<const State&, const Route&, APIJSON::LINE::LineProfile&> DescribingRoute;

}  // namespace Local
