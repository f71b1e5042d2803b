/*
 * Holds the limits, fees and star pools of the aircraft auctions as plain data, zero or false
 * until filled. Two of the limits can hold a sentinel instead of a count, and the two query
 * methods test for it.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "game/foundation/Engine.h"

// The rules of the second-hand aircraft market.
namespace APIJSON::LOADING {

// Airlines bid among their like, by stars.
struct AuctionPool {
  int key = 0;
  int minStars = 0;
  int maxStars = 0;

  FIELDS_DECLARED(AuctionPool)
};

struct AuctionRules {
  // A plain test such as count < countMaxAuction fails for every count from 0 up when the limit is
  // -1, so ask the methods below first.
  static constexpr int Unlimited = -1;

  int minRaise = 0;
  int maxRaise = 0;
  int minAuctionHourDuration = 0;
  int maxAuctionHourDuration = 0;
  int minAuctionPricePercentAllowed = 0;
  int maxAuctionPricePercentAllowed = 0;
  int putUpFeePercent = 0;
  int purchaseFeePercent = 0;
  int countMaxAuction = 0;
  std::uint64_t maxSpentInBidSince = 0;
  int maxBidByDay = 0;
  bool isAuctionEnabled = false;
  bool isAuctionUnlocked = false;
  int countStarsToUnlock = 0;
  int refreshMinTime = 0;  // seconds
  std::vector<AuctionPool> pools;
  AuctionPool airlinePool;

  // Just the exact value -1 counts as unlimited; the default 0 does not.
  bool IsAuctionUnlimited() const { return countMaxAuction == Unlimited; }
  bool IsBiddingUnlimited() const { return maxBidByDay == Unlimited; }

  FIELDS_DECLARED(AuctionRules)
};

}  // namespace APIJSON::LOADING
