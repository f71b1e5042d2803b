/*
 * Turns the server's accounting reply into what the table shows: two texts with totals, the row
 * titles, their amounts and the balances. Init works on a copy of the lines and first brings a
 * forecast into nearest-first order, since everything after it takes index 0 for the present
 * period. The small helpers find lines by key and treat a missing one as empty. Where the reply
 * has no balance row, the balances are worked out from the current dollars and the sums of credits
 * and debits.
 */
#include "game/company/finance/AccountBookData.h"

#include <algorithm>
#include <numeric>

#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"

namespace {

using APIJSON::FINANCES::AccountingOverPeriod;
using APIJSON::FINANCES::AccountingTranslation;
using Amounts = AccountBookData::Amounts;
using AccountingLines = std::vector<AccountingOverPeriod>;

// The pointer leads into `lines`, so it holds only while that vector is unchanged. Of several
// lines with the same key the first one counts.
const AccountingOverPeriod* FindLine(const AccountingLines& lines, std::string_view key) {
  const auto found = std::find_if(lines.begin(), lines.end(), [&](const auto& line) { return line.key == key; });
  return found == lines.end() ? nullptr : &*found;
}

Amounts ValuesOf(const AccountingLines& lines, std::string_view key) {
  const AccountingOverPeriod* line = FindLine(lines, key);
  return line ? line->values : Amounts();
}

void InitChargeAndProduct(AccountBookData& data, const AccountingLines& lines) {
  const AccountingOverPeriod* charges = FindLine(lines, AccountBookData::ChargesKey);
  const AccountingOverPeriod* products = FindLine(lines, AccountBookData::ProductsKey);
  const auto write = [&](std::string_view textKey, const AccountingOverPeriod* total, std::string_view sumKey,
                         int sign) {
    // Both total lines must be there, or neither is used, so that the two texts come from the same
    // source.
    const bool hasTotals = charges && products;
    const Amounts sums = ValuesOf(lines, sumKey);
    if (!hasTotals && sums.empty()) return std::string();
    // Debits are negative, hence the sign: -300 and -200 are written as charges of 500. The 64-bit
    // start value keeps the whole sum in 64 bits.
    const std::int64_t amount =
        hasTotals ? total->amount : sign * std::accumulate(sums.begin(), sums.end(), std::int64_t{0});
    return Translation(textKey) + " " + Wording::Dollars(amount);
  };
  data.Charges = write("Popup/PopupAccountBook/Resultats/Charges", charges, AccountBookData::DebitSumKey, -1);
  data.Products = write("Popup/PopupAccountBook/Resultats/Produits", products, AccountBookData::CreditSumKey, 1);
}

// Each is the balance at the end of its period.
Amounts GetBalanceFromDebitAndCredit(const Amounts& credits, const Amounts& debits, std::int64_t dollars,
                                     bool isHistory) {
  const std::size_t count = std::min(credits.size(), debits.size());
  Amounts balances;
  for (std::size_t k = 0; k < count; ++k) {
    // Going back, the movements of the later period are undone; going ahead, the period's own are
    // added. With 1000 dollars, credits {200, 50} and debits {-80, -20}, a history gives {1000,
    // 880} and a forecast {1000, 1030}.
    if (k > 0) dollars += isHistory ? -(credits[k - 1] + debits[k - 1]) : credits[k] + debits[k];
    balances.push_back(dollars);
  }
  return balances;
}

}  // namespace

void AccountBookData::Init(const APIJSON::FINANCES::AccountingBookResult& reply, std::int64_t dollars) {
  AccountingLines lines = reply.accounting;
  if (!Parameters.IsHistory()) {  // it comes with the farthest period first
    for (AccountingOverPeriod& line : lines) std::reverse(line.values.begin(), line.values.end());
  }
  Today = reply.GetInGameDateTime();
  InitChargeAndProduct(*this, lines);

  std::vector<AccountingTranslation> titles = reply.translation;
  // The totals already stand in Charges and Products, so they get no rows.
  std::erase_if(titles, [](const auto& title) { return title.key == ChargesKey || title.key == ProductsKey; });
  // One title whose key has a line is enough to pair them all by key; otherwise title i takes line
  // i. Either way a title without a line gets an empty row.
  const bool isPairedByKey =
      std::any_of(titles.begin(), titles.end(), [&](const auto& title) { return FindLine(lines, title.key); });
  Translations.clear();
  Values.clear();
  // Tells a reply without a balance row, where the balances are computed, from one whose row is
  // empty and stays so.
  std::optional<Amounts> balances;
  for (std::size_t i = 0; i < titles.size(); ++i) {
    Amounts values = isPairedByKey ? ValuesOf(lines, titles[i].key) : i < lines.size() ? lines[i].values : Amounts();
    if (titles[i].key == BalanceKey) {
      balances = std::move(values);
    } else {
      Translations.push_back(titles[i].translation);
      Values.push_back(std::move(values));
    }
  }
  Balances = balances ? *balances
                      : GetBalanceFromDebitAndCredit(ValuesOf(lines, CreditSumKey), ValuesOf(lines, DebitSumKey),
                                                     dollars, Parameters.IsHistory());
}
