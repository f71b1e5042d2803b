/*
 * Adds up what the ledger holds under one category, by game day, from six days ago to the end of
 * today.
 */
#include "localserver/accounts/Outlook.h"

#include <map>

namespace Local {

std::vector<APIJSON::FINANCES::SummaryData> SpentLastWeek(const State& state, const Airline& airline,
                                                          const Category& category) {
  const Time tomorrow = state.Today(airline) + Day;
  std::map<Time, Money, std::greater<>> days;
  for (const Line& line : LinesOf(state, airline, tomorrow - Week, tomorrow)) {
    // Debits are negative: lines of -300 and -200 on one day become 500 spent.
    if (line.category == category.key) days[Midnight(line.date)] -= line.amount;
  }
  std::vector<APIJSON::FINANCES::SummaryData> spent;
  for (const auto& [midnight, amount] : days) spent.push_back({Date(midnight), static_cast<double>(amount)});
  return spent;
}

}  // namespace Local
