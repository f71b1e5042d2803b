#pragma once

#include "game/world/records/Finances.h"
#include "localserver/accounts/Accounts.h"

// The banks of data/banks.csv, and what they think of an airline.
namespace Local {

const std::string& BankName(int bankId);
// With what it would lend that airline now. Refuses a bank that there isn't.
APIJSON::FINANCES::Bank DescribeBank(const State& state, const Airline& airline, int bankId);
APIJSON::FINANCES::AirlineScoresInStockMarket StockMarketScore(const State& state, const Airline& airline);
Money StructuralProfit(const State& state, const Airline& airline);

}  // namespace Local
