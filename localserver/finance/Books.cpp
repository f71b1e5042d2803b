/*
 * Sums an airline's dollars by category and builds the cash flow and the account book from these
 * sums. The past comes from ledger lines; the future comes from standing orders, which handlers of
 * the ListingStandingOrders hook supply, among them the one here for flights. A Books object lists
 * those orders once, when a forecast first needs them, and then reuses them for further periods.
 * It is therefore made afresh for each request: later changes to the state wouldn't reach its
 * orders.
 */
#include "localserver/finance/Books.h"

#include <algorithm>
#include <chrono>
#include <numeric>

#include "localserver/Answers.h"
#include "localserver/flying/ExpectedFlights.h"

namespace Local {

namespace FINANCES = APIJSON::FINANCES;

// A binary search, which works only while Categories() is sorted by key.
const Category& CategoryOf(const Line& line) {
  const auto& known = Categories();
  const auto found =
      std::lower_bound(known.begin(), known.end(), line.category,
                       [](const Category* category, std::string_view key) { return category->key < key; });
  // lower_bound gives the first key that isn't smaller, which may be a different one, so the key
  // is compared again.
  return found != known.end() && (*found)->key == line.category ? **found : Miscellaneous;
}

// A category without dollar lines in this time is missing from the result instead of standing at
// 0.
Books::Sums Books::Booked(Time first, Time end) const {
  Sums sums;
  for (const Line& line : LinesOf(_state, _airline, first, end)) {
    if (line.currency == CurrencyType::Dollars) sums[&CategoryOf(line)] += line.amount;
  }
  return sums;
}

Books::Sums Books::BookedAndExpected(Time first, Time end) {
  if (!_orders) ListingStandingOrders(_state, _airline, _orders.emplace());
  Sums sums = Booked(first, end);
  for (const StandingOrder& order : *_orders) {
    // Counts the payments at next, next + every and so on that fall before both `time` and the
    // order's end. The division rounds up: with next at 3 and every 7, time 10 gives 13 / 7 = 1
    // and time 11 gives 14 / 7 = 2, so a payment exactly at `time` isn't counted. The max keeps
    // times before the first payment at 0.
    const auto countBefore = [&](Time time) {
      return std::max<Time>(std::min(time, order.end) - order.next + order.every - 1, 0) / order.every;
    };
    // The difference leaves the payments from `first` up to but without `end`, so neighbouring
    // periods neither share a payment nor lose one.
    const Money amount = order.amount * (countBefore(end) - countBefore(first));
    if (amount != 0) sums[order.category] += amount;
  }
  return sums;
}

Money Total(const Books::Sums& sums) {
  Money total = 0;
  for (const auto& [category, amount] : sums) total += amount;
  return total;
}

Money Total(const Books::Sums& sums, std::string_view categoryType) {
  Money total = 0;
  for (const auto& [category, amount] : sums) total += category->type == categoryType ? amount : 0;
  return total;
}

namespace {

// Each booking of an expected flight becomes an order of its own, repeated every week from that
// flight's take-off.
void ExpectFlights(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  for (const Route& route : state.AllOf<Route>(airline)) {
    for (const Flight& flight : ExpectedFlights(state, route)) {
      for (const auto& [category, amount] : BookingsOf(flight)) {
        orders.push_back({category, amount, flight.takeOff, Week});
      }
    }
  }
}
HOOK(ListingStandingOrders, ExpectFlights)

// ---------------------------------------------------------------- The cash flow

std::int64_t FINANCES::CashFlowDay::*CashFlowLineOf(const Category& category) {
  using Day = FINANCES::CashFlowDay;
  // The first match decides. These two are compared by address and count as income here whatever
  // their type is.
  if (&category == &Tickets || &category == &AncillaryIncome) return &Day::ca;
  if (category.type == "flight") return &Day::flightCost;
  if (category.type == "bank") return &Day::loan;
  for (const char* ending : {".buy", ".purchase", ".sale"}) {
    if (category.key.ends_with(ending)) return &Day::sellBuy;
  }
  return category.key == "audit" || category.key == "simulation" ? &Day::marketing : &Day::other;
}

// Each amount goes into exactly one line besides the total, so the lines add up to the total.
FINANCES::CashFlowDay DescribeCashFlow(const Books::Sums& sums) {
  FINANCES::CashFlowDay day{.total = Total(sums)};
  for (const auto& [category, amount] : sums) day.*CashFlowLineOf(*category) += amount;
  return day;
}

FINANCES::CashFlowResult ShowCashFlow(Visit& visit) {
  Books books(visit.state, visit.Airline());
  const Time today = visit.state.Today(visit.Airline());
  FINANCES::CashFlowResult reply;
  // Yesterday and today hold only what has been booked. Tomorrow is the only day that counts
  // standing orders.
  reply.cashFlow = {DescribeCashFlow(books.Booked(today - Day, today)),
                    DescribeCashFlow(books.Booked(today, today + Day)),
                    DescribeCashFlow(books.BookedAndExpected(today + Day, today + 2 * Day))};
  return reply;
}
ANSWER("GET /finance/cashFlow", ShowCashFlow)

// ---------------------------------------------------------------- The account book

// The first second of the day, week or month so many from the one that holds `now`.
Time PeriodStart(std::string_view period, Time now, int steps) {
  // Negative steps lead into the past.
  if (period == "daily") return Midnight(now) + steps * Day;
  if (period == "weekly") return now - SinceMonday(now) + steps * Week;
  if (period != "monthly") throw Refusal(Format("{0} is no period", period));
  using namespace std::chrono;
  // Months differ in length, so they need calendar dates instead of a fixed number of seconds.
  // Adding months carries over the year: three steps from November lead to the first of February.
  const year_month_day date(sys_days(days(now / Day)));
  return sys_days((date.year() / date.month() + months(steps)) / 1).time_since_epoch().count() * Day;
}

FINANCES::AccountingBookResult ShowAccountBook(Visit& visit) {
  constexpr int periodCount = 7;
  const std::string& kind = visit.words[0];
  if (kind != "history" && kind != "forecast") throw Refusal(Format("There is no book called {0}", kind));
  const bool isHistory = kind == "history";
  const std::string period = visit.Text("period");
  const Time now = visit.state.GameNow(visit.Airline());

  Books books(visit.state, visit.Airline());
  std::map<const Category*, std::vector<Money>, Books::ByKey> rows;
  std::vector<Money> credits(periodCount), debits(periodCount), balances(periodCount);
  Money balance = Balance(visit.state, visit.Airline());
  // The first forecast column counts the whole current period, with what is booked already. That
  // part is taken off the balance first, or it would count twice. The 1 is there because `end` is
  // excluded and a line booked right now must be in.
  if (!isHistory) balance -= Total(books.Booked(PeriodStart(period, now, 0), now + 1));
  for (int k = 0; k < periodCount; ++k) {
    const int step = isHistory ? -k : k;
    const Time first = PeriodStart(period, now, step), end = PeriodStart(period, now, step + 1);
    const Books::Sums sums = isHistory ? books.Booked(first, end) : books.BookedAndExpected(first, end);
    const int column = isHistory ? k : periodCount - 1 - k;  // a forecast begins with its farthest period
    for (const auto& [category, amount] : sums) {
      // A new row starts with seven zeros, so a category keeps 0 in periods where it has no
      // amount.
      rows.try_emplace(category, periodCount).first->second[column] = amount;
      (amount > 0 ? credits : debits)[column] += amount;
    }
    // History notes the balance at the period's end and then steps back before it; a forecast adds
    // the period first and then notes the result. With 100 now and 30 earned in this period,
    // history shows 100 and then 70, while a forecast starts from 70 and reaches 100 again, plus
    // what is expected.
    balances[column] = isHistory ? std::exchange(balance, balance - Total(sums)) : balance += Total(sums);
  }

  FINANCES::AccountingBookResult reply;
  const auto addRow = [&reply](std::string_view key, std::string_view title, const std::vector<Money>& values) {
    reply.accounting.push_back({std::string(key), values});
    reply.translation.push_back({std::string(key), std::string(title)});
  };
  const auto addRows = [&](bool ofIncome) {
    for (const auto& [category, values] : rows) {
      // The sum over all seven columns decides, so a row stands in one group even if its sign
      // changes between periods. A sum of 0 puts it among the costs.
      if ((std::reduce(values.begin(), values.end()) > 0) == ofIncome) addRow(category->key, category->name, values);
    }
  };
  addRows(true);
  addRows(false);
  addRow("finances.creditSum", "All income", credits);
  addRow("finances.debitSum", "All costs", debits);
  addRow("finances.dailyCumul", "Balance", balances);
  return reply;
}
ANSWER("GET /finance/accounting/*", ShowAccountBook)

}  // namespace
}  // namespace Local
