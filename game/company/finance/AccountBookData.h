#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Finances.h"

// The account book of one kind and period, as its table shows it. Amounts are listed by their distance from the
// present period: back in a history, ahead in a forecast.
struct AccountBookData {
  static constexpr std::string_view ChargesKey = "outcomeTotal";
  static constexpr std::string_view ProductsKey = "incomingTotal";
  static constexpr std::string_view BalanceKey = "finances.dailyCumul";
  static constexpr std::string_view DebitSumKey = "finances.debitSum";
  static constexpr std::string_view CreditSumKey = "finances.creditSum";

  using Amounts = std::vector<std::int64_t>;

  struct RequestParameters {
    std::string typeAccounting;    // "history", "forecast"
    std::string periodAccounting;  // "daily", "weekly", "monthly"

    bool IsHistory() const { return typeAccounting == "history"; }
    auto operator<=>(const RequestParameters&) const = default;
  };

  RequestParameters Parameters;
  DateTime Today;  // of the reply: that of the login may be days old
  std::string Charges;
  std::string Products;
  std::vector<std::string> Translations;  // the titles of the rows
  Amounts Balances;
  std::vector<Amounts> Values;

  // Without a balance row the balances follow from `dollars`, the airline's now.
  void Init(const APIJSON::FINANCES::AccountingBookResult& reply, std::int64_t dollars);
};
