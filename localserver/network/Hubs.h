#pragma once

#include "game/world/records/Hubs.h"
#include "localserver/Answers.h"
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
  // It runs as a subsidiary, which it does until it has been taken back.
  bool IsFrozen() const { return status == HubStatus::Frozen || status == HubStatus::BeingUnfrozen; }

  FIELDS_DECLARED(Hub)
};

// Those that aren't subsidiaries, nor on their way to or from it.
Rows<Hub> NormalHubs(const State& state, const Row& airline);
const Hub* HubAt(const State& state, const Airline& airline, const Place& place);
// These refuse a subsidiary, and a hub on its way to or from being one.
void RefuseSubsidiary(const Hub& hub);
const Hub& OwnNormalHub(const Visit& visit, int id);
// The one that a state names, or all when it names none.
Rows<Hub> HubsOfRecipe(const State& state, const Airline& airline, std::string_view iata);
// Refuses an airport that is closed or a hub already. Who calls it pays.
const Hub& OpenHub(State& state, const Airline& airline, const Place& place, Money price);
inline constinit Hook<const State&, const Airline&, const Place&, int& /*percent off*/> ReducingHubPrice;
inline constinit Hook<State&, const Airline&> BuyingHub;

// In the tutorial a player buys one of each kind. He asks again when the reply was lost: this is the one that he has.
template <class T>
const T* BoughtInTutorial(const Visit& visit) {
  const Rows<T> bought = visit.state.AllOf<T>(visit.Airline());
  return visit.Airline().isInTutorial && !bought.empty() ? &bought.front().get() : nullptr;
}

Ptr<APIJSON::DUV_HUBS::Hub> Describe(const State& state, const Hub& hub);
inline constinit Hook<const State&, const Hub&, APIJSON::DUV_HUBS::Hub&> DescribingHub;

}  // namespace Local
