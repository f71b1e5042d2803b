// The week in figures, and the income tax that follows from it.
#include <algorithm>
#include <cmath>

#include "localserver/Answers.h"
#include "localserver/company/Profile.h"
#include "localserver/finance/Books.h"
#include "localserver/research/Research.h"

namespace Local {
namespace {

namespace FINANCES = APIJSON::FINANCES;

const Category IncomeTaxes{"tax", "finance", "Income tax"};

// About an airline.
struct TaxAccount : Row {
  // Spreads the tax over three payments instead of taking it all on Monday.
  bool paysThrice = false;
  Money lastTax = 0;
  Money unpaid = 0;  // of that

  FIELDS(TaxAccount, Row, paysThrice, lastTax, unpaid)
};

double SumOf(const std::vector<FINANCES::SummaryData>& days) {
  double sum = 0;
  for (const auto& day : days) sum += day.amount;
  return sum;
}

// Of the seven whole days before today.
FINANCES::Summary WeekInFigures(const State& state, const Airline& airline) {
  FINANCES::Summary summary;
  // The handlers of this hook have to run first, because the costs below are read from what they
  // put into the summary.
  Summarizing(state, airline, summary);
  const double maintenance = SumOf(summary.maintenanceCosts);
  // The divisor is 7 even for an airline that is younger than a week.
  const double costsADay = std::round((SumOf(summary.salary) + summary.rental + maintenance) / 7);
  // Noted before the loop, which itself fills an empty list with a zero for each day.
  const bool hasMaintenance = !summary.maintenanceCosts.empty();

  // Only booked amounts may be read here. ExpectTaxes gets here while standing orders are being
  // listed, and asking for expected sums would start that listing again without end.
  const Books books(state, airline);
  const Time today = state.Today(airline);
  const Time founded = Midnight(state.GameTime(airline, airline.foundedAt));
  // Runs from yesterday backwards, so the newest day comes first, as TellStructuralProfit needs.
  // An airline founded today gets no days at all.
  for (Time day = today - Day; day >= std::max(today - Week, founded); day -= Day) {
    const auto result = static_cast<double>(Total(books.Booked(day, day + Day), "flight"));
    summary.flights.total += result;
    summary.flights.daily.push_back({Date(day), result});
    summary.structuralProfit.push_back({Date(day), result - costsADay});
    if (!hasMaintenance) summary.maintenanceCosts.push_back({Date(day), 0});
  }
  return summary;
}

void TellStructuralProfit(const State& state, const Airline& airline, APIJSON::AIRLINE::Profile& profile) {
  // The first entry is yesterday. Without any day the profile's field is left alone.
  const auto days = WeekInFigures(state, airline).structuralProfit;
  if (!days.empty()) profile.structuralProfit = std::llround(days[0].amount);
}
HOOK(DescribingAirline, TellStructuralProfit)

// ---------------------------------------------------------------- The tax

FINANCES::SummaryTaxes AssessTax(const State& state, const Airline& airline) {
  // Each percentage applies only to the part of the profit between the previous max and its own.
  // Profit beyond the last max isn't taxed.
  constexpr struct { double max, percentage; } brackets[] = {{1e6, 0}, {1e7, 5}, {1e8, 10}, {1e9, 15}, {1e12, 20}};
  constexpr double creditOnResearch = 0.1, bonusForCargo = 0.02;

  const FINANCES::Summary week = WeekInFigures(state, airline);
  const double profit = week.flights.total - week.rental - SumOf(week.salary) - SumOf(week.maintenanceCosts);
  FINANCES::SummaryTaxes taxes;
  double tax = 0, min = 0;
  for (const auto& [max, percentage] : brackets) {
    // A profit of 25 million pays nothing on the first million, 450,000 on the next nine and
    // 1,500,000 on the other 15, together 1,950,000. A loss is clamped to the lower limit and
    // gives 0 in every bracket.
    const double part = std::round((std::clamp(profit, min, max) - min) * percentage / 100);
    // std::exchange hands out this bracket's lower limit and moves min up to the next one, so
    // `part` has to be worked out before.
    taxes.nextIncomeTaxDetails.push_back(
        {.max = max, .percentage = percentage, .min = std::exchange(min, max), .airlineTax = part});
    tax += part;
  }
  const Time today = state.Today(airline);
  // Costs are booked as negative amounts; the minus makes the spending positive.
  const auto research = static_cast<double>(-Total(Books(state, airline).Booked(today - Week, today), "research"));
  taxes.cargoBonus = airline.hasCargo ? std::round(tax * bonusForCargo) : 0;
  // The credit can't exceed the tax that the cargo bonus leaves, so the airline never gets money
  // back.
  taxes.creditTax = std::clamp(std::round(research * creditOnResearch), 0.0, tax - taxes.cargoBonus);
  // Zero or negative, as a cost; callers turn the sign around. A tax of 1,950,000 with a bonus of
  // 39,000 and a credit of 500,000 gives -1,411,000.
  taxes.nextIncomeTax = taxes.cargoBonus + taxes.creditTax - tax;
  return taxes;
}

// On Monday, Wednesday and Friday; 0 on other days.
int PaymentsLeft(const TaxAccount& account, Time midnight) {
  const int weekday = Weekday(midnight);
  if (weekday % 2 != 0 || weekday > 4) return 0;
  // Counts this day's payment too: 3 on Monday, 2 on Wednesday, 1 on Friday.
  return account.paysThrice ? 3 - weekday / 2 : 1;
}

void CollectTax(State& state, const Airline& airline, Time midnight) {
  TaxAccount account = state.About<TaxAccount>(airline);
  const int payments = PaymentsLeft(account, midnight);
  if (payments == 0) return;
  // Only Monday sets a new tax. Later payments share out what is left of it, even if the profit
  // has changed since.
  if (Weekday(midnight) == 0) account.unpaid = account.lastTax = std::llround(-AssessTax(state, airline).nextIncomeTax);
  // Dividing the rest by the payments left loses nothing to rounding: 1,000 is paid as 333, 333
  // and 334. Someone who gives up the three payments midweek pays the whole rest on the next
  // payment day.
  const Money payment = account.unpaid / payments;
  account.unpaid -= payment;
  Book(state, airline, IncomeTaxes, -payment, {.label = "Tax on last week's profit", .date = midnight});
  state.Put(account);
}
HOOK(DayHasBegun, CollectTax)  // the estimate counts this midnight's salaries

void ExpectTaxes(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  const TaxAccount account = state.About<TaxAccount>(airline);
  const Time now = state.GameNow(airline);
  const Time monday = now - SinceMonday(now) + Week;
  Money unpaid = account.unpaid;
  // Next Monday's tax isn't known yet, so it is estimated from the seven days before today.
  Money coming = std::llround(-AssessTax(state, airline).nextIncomeTax);
  // From tomorrow to the end of next week, which takes in the rest of this week's payments and one
  // full round of the next.
  for (Time day = Midnight(now) + Day; day < monday + Week; day += Day) {
    const int payments = PaymentsLeft(account, day);
    if (payments == 0) continue;
    // A reference, so each payment lowers the right rest: what is still owed before Monday, the
    // estimate from Monday on.
    Money& left = day < monday ? unpaid : coming;
    const Money payment = left / payments;
    left -= payment;
    orders.push_back({&IncomeTaxes, -payment, day, Week});
    // What is left of this week's tax is paid once, so its weekly repetition ends on Monday. Next
    // week's payments go on repeating as the estimate for later weeks.
    if (day < monday) orders.back().end = monday;
  }
}
HOOK(ListingStandingOrders, ExpectTaxes)

// ---------------------------------------------------------------- Answers

FINANCES::SummaryRequest ShowSummary(Visit& visit) {
  const Airline& airline = visit.Airline();
  const TaxAccount account = visit.state.About<TaxAccount>(airline);
  FINANCES::SummaryRequest reply;
  reply.summary = WeekInFigures(visit.state, airline);
  // The tax set last Monday, not the estimate for the next one.
  reply.summary.incomeTax = static_cast<double>(account.lastTax);
  reply.summary.valorization = static_cast<double>(Valuation(visit.state, airline));
  reply.summary.taxeResearch = {IsResearched(visit.state, airline, TaxScheduleResearch), account.paysThrice};
  return reply;
}
ANSWER("GET /finance/summary", ShowSummary)

FINANCES::TaxesRequest ShowNextTax(Visit& visit) {
  FINANCES::TaxesRequest reply;
  reply.summaryTaxes = AssessTax(visit.state, visit.Airline());
  return reply;
}
ANSWER("GET /finance/summary/taxes", ShowNextTax)

FINANCES::PaymentType ChooseTaxSchedule(Visit& visit) {
  if (!IsResearched(visit.state, visit.Airline(), TaxScheduleResearch))
    throw Refusal("Your airline hasn't researched that yet");
  TaxAccount account = visit.state.About<TaxAccount>(visit.Airline());
  // PaymentsLeft reads this choice on each payment day, so it also applies to a tax that is
  // already partly paid.
  account.paysThrice = visit.Number("taxeWeekPayment", {0, 1}) == 1;
  FINANCES::PaymentType reply;
  reply.taxeWeekPayment = visit.state.Put(account).paysThrice;
  return reply;
}
ANSWER("POST /finance/setPaymentType", ChooseTaxSchedule)

}  // namespace
}  // namespace Local
