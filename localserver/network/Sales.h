#pragma once

#include "localserver/network/Routes.h"

// Routes and hubs go back for a part of what they cost.
namespace Local {

Money SalePrice(const Route& route);
Money SalePrice(const State& state, const Hub& hub);  // with its routes

// Closes it and books its price. Refuses one of a subsidiary.
void SellRoute(State& state, const Route& route);
// Likewise, with all its routes. The receiver is another hub of the airline, and takes over what stays.
void SellHub(State& state, const Hub& hub, const Hub& receiver);
// Its routes are closed by then.
inline constinit Hook<State&, const Hub& /*sold*/, const Hub& /*receiver*/> SellingHub;

}  // namespace Local
