#pragma once

#include "game/ui/Doors.h"

// Stands behind the pages that a test opens: shop.Buy() is a purchase that the server has confirmed.
class ScriptedShop {
 public:
  ScriptedShop() {
    Doors::ShopPurchases.Open(_open, [purchases = _purchases] { return purchases; });
  }
  void Buy() { _purchases.Next(); }

 private:
  Subject<Unit> _purchases;
  Lifetime _open;
};
