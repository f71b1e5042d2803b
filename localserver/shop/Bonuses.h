#pragma once

#include <string>
#include <vector>

#include "game/world/records/OldShop.h"
#include "localserver/accounts/Accounts.h"

// What a purchase leaves behind for a while. Free audits and simulations are counted where they are used.
namespace Local {

struct ShopBonus : Row {
  std::string effect;  // "auditPrice", in percent, "dailyDollarBonus" or "toolBox"
  int amount = 0;
  Time endsAt = 0;  // real
  std::string label;
  std::string picture;
  bool isFromCard = false;

  FIELDS_DECLARED(ShopBonus)
};

// As the client shows them: with their end, or with the uses that are left. Those of won cards are a list of their own.
std::vector<APIJSON::OLD_SHOP::CurrentBonus> ActiveBonuses(const State& state, const Airline& airline);
std::vector<APIJSON::OLD_SHOP::CurrentBonus> ActiveCardBonuses(const State& state, const Airline& airline);

}  // namespace Local
