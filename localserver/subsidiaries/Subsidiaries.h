#pragma once

#include "game/world/records/Subsidiaries.h"
#include "localserver/network/Routes.h"

// A frozen hub flies on by itself, and earns its airline the same every day.
namespace Local {

// About a hub, from the order to freeze it until it is taken back.
struct Subsidiary : Row {
  Money income = 0;  // a day
  std::string description;
  APIJSON::HUBS::Caracs bonuses;  // as they were when it was frozen
  Time frozenAt = 0;              // in the game; 0: not yet

  FIELDS_DECLARED(Subsidiary)
};

// Those that it has now, in whole points. Only services and staff bring any.
APIJSON::HUBS::Caracs BonusesOf(const State& state, const Hub& hub);
// Who works there. The characteristics of the total are the whole company's: those are what a subsidiary keeps.
APIJSON::HUBS::Iata StaffOfSubsidiary(const State& state, const Hub& hub);

}  // namespace Local
