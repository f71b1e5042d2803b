#pragma once

#include <string>

#include "game/foundation/Engine.h"

// Where one of the day's news leads.
struct NewsRedirection {
  const char* buttonKey = nullptr;  // none without a link
  Action go = {};                   // once the greeting has closed; empty for a button that only closes it
  bool isRedirection = false;       // the player leaves the greeting for something else
  bool isOurStorePage = false;
};

// The coupon is for the caller to redeem.
NewsRedirection FindNewsRedirection(const std::string& link, const ActionOf<std::string>& redeemCoupon);
