#pragma once

#include <cstdint>

#include "game/world/records/Finances.h"

// What a loan costs. Rates are in percent, for the whole duration.
struct LoanTerms {
  LoanTerms() = default;
  LoanTerms(std::int64_t amount, float rate, int weeks);

  std::int64_t charges = 0;
  std::int64_t totalCost = 0;
  std::int64_t weeklyPayments = 0;
};

// The bank's current rate for its shortest duration, and half of its highest one more for the longest.
float ExpressLoanRate(const APIJSON::FINANCES::Bank& bank, int weeks);
