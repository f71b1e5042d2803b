#pragma once

#include "game/world/records/Hubs.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/world/World.h"

namespace Local {

using APIJSON::DUV_HUBS::HubStatus;

struct Hub : Row {
  int airport = 0;
  Time boughtAt = 0;  // real
  Money price = 0;
  bool isFavorite = true;
  HubStatus status = HubStatus::Normal;

  const Local::Place& Place() const { return TheWorld().At(airport); }

  FIELDS_DECLARED(Hub)
};

const Hub* HubAt(const State& state, const Airline& airline, const Place& place);
// The one that a state names, or all when it names none.
Rows<Hub> HubsOfRecipe(const State& state, const Airline& airline, std::string_view iata);
// Refuses an airport that is closed or a hub already. Who calls it pays.
const Hub& OpenHub(State& state, const Airline& airline, const Place& place, Money price);
inline constinit Hook<const State&, const Airline&, const Place&, int& /*percent off*/> ReducingHubPrice;
inline constinit Hook<State&, const Airline&> BuyingHub;

Ptr<APIJSON::DUV_HUBS::Hub> Describe(const State& state, const Hub& hub);
inline constinit Hook<const State&, const Hub&, APIJSON::DUV_HUBS::Hub&> DescribingHub;

}  // namespace Local
