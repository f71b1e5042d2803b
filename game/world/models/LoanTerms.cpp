#include "game/world/models/LoanTerms.h"

#include <algorithm>
#include <cmath>

LoanTerms::LoanTerms(std::int64_t amount, float rate, int weeks) {
  // A float's 4.1 is a little less than that, which would show in the dollars of a large loan.
  constexpr std::int64_t stepsAPercent = 100'000;
  charges = amount * std::llround(static_cast<double>(rate) * stepsAPercent) / (100 * stepsAPercent);
  totalCost = amount + charges;
  weeklyPayments = totalCost / std::max(weeks, 1);
}

float ExpressLoanRate(const APIJSON::FINANCES::Bank& bank, int weeks) {
  const int span = bank.maxNumberOfWeek - bank.minNumberOfWeek;
  if (span <= 0) return bank.currentRate;
  return static_cast<float>(bank.currentRate + bank.maxRate * 0.5 / span * (weeks - bank.minNumberOfWeek));
}
