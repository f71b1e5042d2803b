#pragma once

#include <vector>

#include "game/world/records/Aircrafts.h"
#include "localserver/Answers.h"

// An aircraft purchase for which the buyer asks his alliance for help.
namespace Local {

extern const Category AircraftPurchases;

struct BoughtLine {
  int livery = 0;
  int quantity = 0;
  Money price = 0;  // of one

  FIELDS(BoughtLine, void, livery, quantity, price)
};

// The buyer has paid all but `share`. Refuses who can't ask now.
inline constinit Hook<Visit&, const std::vector<BoughtLine>&, Money /*share*/> AskingForAssistance;
// Until when he can't.
inline constinit Hook<const State&, const Airline&, APIJSON::AIRCRAFTS::Data&> DescribingDiscounts;

}  // namespace Local
