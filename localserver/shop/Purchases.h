#pragma once

#include <optional>
#include <string>

#include "game/world/records/OldShop.h"
#include "localserver/Answers.h"
#include "localserver/shop/Catalogue.h"

namespace Local {

// Why something is given: for the ledger, and for the lists of bonuses.
struct GiftReason {
  std::string label;
  int subject = 0;
  bool isCard = false;
};
// Exactly what the content shows. An aircraft is described.
std::optional<APIJSON::OLD_SHOP::Fleet> GiveContent(Visit& visit, const ShopContent& content, const GiftReason& reason);

}  // namespace Local
