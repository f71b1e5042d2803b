/*
 * Carries a loan from the request to its last instalment. Estimating and signing go through the
 * same functions, so both get the same checks and terms. Signing adds the loan and sends its money
 * as a delivery; when that is collected, the payout is booked and the first weekly due is set. A
 * due books one instalment and sets the next, until nothing is left and the loan is removed. A
 * nextInstalment of 0 marks a loan that is signed but not collected, which standing orders,
 * summaries and valuations leave out.
 */
#include "localserver/bank/Loans.h"

#include <cmath>

#include "game/world/models/LoanTerms.h"
#include "localserver/Recipes.h"
#include "localserver/accounts/Outlook.h"
#include "localserver/bank/Banks.h"
#include "localserver/company/Profile.h"
#include "localserver/deliveries/Deliveries.h"
#include "localserver/ground/Dues.h"

namespace Local {

namespace FINANCES = APIJSON::FINANCES;

FIELDS_DEFINED(Loan, Row, bank, isMarket, amount, interest, rate, weekly, weeks, repaid, issuedAt, nextInstalment,
               promisedProfit, reachedProfit)

int Loan::WeeksLeft() const {
  // Rounds the division up, but never beyond the agreed weeks: 1,050 left at 100 a week would take
  // 11, yet with 10 weeks to go it stays 10, and the last instalment takes 150. A weekly payment
  // of 0 would divide by zero, so weeks is used as it is.
  return static_cast<int>(std::min<Money>(weeks, weekly > 0 ? (Left() + weekly - 1) / weekly : weeks));
}

// ---------------------------------------------------------------- Its life

namespace {

// All in the game.
constexpr Time ExpressLoanWait = Hour;
constexpr Time MarketLoanWait = 4 * Hour;
constexpr Time EarliestRepayment = Day;
// Has to stay a whole number of weeks: PayInstalment looks for a due date exactly this long after
// issuedAt, and the dues come a week apart.
constexpr Time TimeToKeepPromise = Week;

void PayInstalment(State& state, const Due& due);
const DueKind LoanWeeks{"instalment", &PayInstalment};

Booking BookingOf(const Loan& loan) { return {.label = BankName(loan.bank), .subject = loan.id}; }

void Reduce(State& state, const Loan& loan, Money paid) {
  state.Change(loan, [paid](Loan& rest) { rest.repaid += paid; });
  if (loan.Left() > 0) return;
  // The due has to go along with the loan, or PayInstalment would later look up a loan that is
  // gone.
  LoanWeeks.Cancel(state, loan.id);
  state.Remove(loan);
}

void PayInstalment(State& state, const Due& due) {
  const Loan& loan = state.Get<Loan>(due.subject);
  const Airline& airline = state.Get<Airline>(loan.airline);
  // Read before weeks is lowered below, because Instalment() depends on it. With 2 weeks and 230
  // left at 100 a week this is 100; after the change it would be the whole 230.
  const Money instalment = loan.Instalment();
  Book(state, airline, LoanInstalments, -instalment, BookingOf(loan));
  state.Change(loan, [&](Loan& running) {
    // With the promise lasting one week, this is true at the first instalment only, and
    // reachedProfit keeps that one reading.
    if (loan.isMarket && due.date == loan.issuedAt + TimeToKeepPromise) {
      running.reachedProfit = StructuralProfit(state, airline);
    }
    --running.weeks;
    // Counted from the date of the due and not from the clock, so that a due handled late doesn't
    // push back the ones after it.
    running.nextInstalment = due.date + Week;
  });
  // Set before Reduce, which cancels it again if this was the last instalment. The other way
  // round, a due would be left for a removed loan.
  LoanWeeks.AtGameTime(state, airline, loan.id, loan.nextInstalment);
  Reduce(state, loan, instalment);
}

// The date set here is what marks the loan as collected. The weeks run from this moment and not
// from the signature, so the wait for the delivery costs the airline no time.
void BeginLoan(State& state, const Loan& loan) {
  const Airline& airline = state.Get<Airline>(loan.airline);
  state.Change(loan, [&](Loan& running) {
    running.issuedAt = state.GameNow(airline);
    running.nextInstalment = running.issuedAt + Week;
  });
  LoanWeeks.AtGameTime(state, airline, loan.id, loan.nextInstalment);
}

void PayOutLoan(State& state, const Delivery& delivery, Collected&) {
  const Loan& loan = state.Get<Loan>(delivery.subject);
  Book(state, state.Get<Airline>(loan.airline), LoanPayouts, loan.amount, BookingOf(loan));
  BeginLoan(state, loan);
}
const DeliveryKind LoanDeliveries{"loan", &PayOutLoan};

// ---------------------------------------------------------------- In the books

Time EndOf(const Loan& loan) { return loan.nextInstalment + (loan.WeeksLeft() - 1) * Week; }  // its last instalment

// Forecasts a loan as two orders, since the last instalment may differ from the others. With 1,050
// left, 100 a week and 10 weeks, the first covers nine payments of 100 and stops at the last date;
// the second is a single payment of 150 on that date. With one week left, the first starts where
// it ends.
void ExpectInstalments(const State& state, const Airline& airline, std::vector<StandingOrder>& orders) {
  for (const Loan& loan : state.AllOf<Loan>(airline)) {
    if (loan.nextInstalment == 0) continue;
    const Money last = loan.Left() - loan.weekly * (loan.WeeksLeft() - 1);
    orders.push_back({&LoanInstalments, -loan.weekly, loan.nextInstalment, Week, EndOf(loan)});
    orders.push_back({&LoanInstalments, -last, EndOf(loan), Week, EndOf(loan) + 1});
  }
}
HOOK(ListingStandingOrders, ExpectInstalments)

void SummarizeLoans(const State& state, const Airline& airline, FINANCES::Summary& summary) {
  for (const Loan& loan : state.AllOf<Loan>(airline)) {
    if (loan.nextInstalment == 0) continue;
    const auto instalment = static_cast<double>(loan.Instalment());
    summary.loan.weeklyAmount += instalment;
    summary.loan.list.push_back({instalment, {loan.bank, BankName(loan.bank)}});
  }
}
HOOK(Summarizing, SummarizeLoans)

void SubtractDebts(const State& state, const Airline& airline, Money& value) {
  // The money of an uncollected loan hasn't been booked yet, so its debt doesn't lower the value
  // either. Once it is collected, the interest counts as debt in full.
  for (const Loan& loan : state.AllOf<Loan>(airline)) value -= loan.nextInstalment != 0 ? loan.Left() : 0;
}
HOOK(Valuing, SubtractDebts)

// ---------------------------------------------------------------- Those that are held

// One that isn't collected yet has the dates that it would have if it were now.
Loan AsIfCollected(const Visit& visit, Loan loan) {
  if (loan.nextInstalment != 0) return loan;
  loan.issuedAt = visit.state.GameNow(visit.Airline());
  loan.nextInstalment = loan.issuedAt + Week;
  return loan;
}

// An uncollected loan is given an issue date of now, so canBeRepaid is false for it: now is never
// a day later than now. RepayLoan relies on this to refuse such loans.
FINANCES::Loan DescribeExpressLoan(const Visit& visit, const Loan& held) {
  const Loan loan = AsIfCollected(visit, held);
  return {.id = loan.id,
          .amount = loan.amount,
          .interest = loan.interest,
          .rate = loan.rate,
          .repaidAmount = loan.repaid,
          .toRepayAmount = loan.Left(),
          .nbRemainingWeeks = loan.WeeksLeft(),
          .weeklyAmount = loan.weekly,
          .issuedDate = Date(loan.issuedAt),
          .endDate = Date(EndOf(loan)),
          .canBeRepaid = visit.state.GameNow(visit.Airline()) >= loan.issuedAt + EarliestRepayment,
          .limitRepayDate = Date(loan.issuedAt + EarliestRepayment),
          .bank = {loan.bank, BankName(loan.bank)}};
}

// Whether it is validated is read from the held loan, because the copy has a next instalment in
// either case.
FINANCES::StockMarketLoan DescribeMarketLoan(const Visit& visit, const Loan& held) {
  const Loan loan = AsIfCollected(visit, held);
  return {.createdAt = Date(loan.issuedAt),
          .amount = loan.amount,
          .estimatedStructuralProfit = loan.promisedProfit,
          .reachedStructuralProfit = loan.reachedProfit,
          .isValidated = held.nextInstalment != 0,
          .remainingTime = Date(loan.issuedAt + TimeToKeepPromise),
          .endDate = Date(EndOf(loan))};
}

FINANCES::LoanList LoansAt(const Visit& visit, int bank) {
  FINANCES::LoanList reply;
  for (const Loan& loan : visit.state.AllOf<Loan>(visit.Airline())) {
    if (loan.bank != bank) continue;
    loan.isMarket ? reply.list.stockMarketLoanList.push_back(DescribeMarketLoan(visit, loan))
                  : reply.list.loanList.push_back(DescribeExpressLoan(visit, loan));
  }
  return reply;
}

FINANCES::LoanList ListLoans(Visit& visit) { return LoansAt(visit, visit.Number(0)); }
ANSWER("GET /finance/bank/*/loan", ListLoans)

FINANCES::Repay RepayLoan(Visit& visit) {
  const Loan& loan = visit.Own<Loan>(visit.Number("loanId"));
  if (loan.isMarket || loan.bank != visit.Number("bankId") || !DescribeExpressLoan(visit, loan).canBeRepaid) {
    throw Refusal("This loan can't be repaid now");
  }
  const Money amount = visit.Text("paymentType") == "all" ? loan.Left() : visit.Number("amount", {.min = 1});
  // Checked before Pay, so that a refused repayment costs nothing.
  if (amount > loan.Left()) throw Refusal("That is more than you owe");
  Pay(visit.state, visit.Airline(), LoanRepayments, amount, BookingOf(loan));
  // So that the odd dollars don't get a week of their own.
  const Money weeksLeft = std::max<Money>(loan.WeeksLeft() - amount / std::max<Money>(loan.weekly, 1), 1);
  // Weeks fall by the full instalments that the amount covers, but not below 1. With 1,050 left,
  // 100 a week and 10 weeks, paying 200 leaves 8 weeks: seven of 100 and one of 150. Left at 10,
  // the 850 would take nine, the last for just 50. This comes before Reduce, which may remove the
  // loan.
  visit.state.Change(loan, [weeksLeft](Loan& shorter) { shorter.weeks = static_cast<int>(weeksLeft); });
  Reduce(visit.state, loan, amount);

  FINANCES::Repay reply;
  reply.loan = DescribeExpressLoan(visit, loan);
  reply.bank = DescribeBank(visit.state, visit.Airline(), loan.bank);
  return reply;
}
ANSWER("POST /finance/bank/expressLoan/repay", RepayLoan)

// ---------------------------------------------------------------- New ones

Loan Contract(const FINANCES::Bank& bank, Money amount, int weeks, float rate) {
  const LoanTerms terms(amount, rate, weeks);
  return {.bank = bank.id,
          .amount = amount,
          .interest = terms.charges,
          .rate = rate,
          .weekly = terms.weeklyPayments,
          .weeks = weeks};
}

// Cheaper than an express loan, the more so the better the airline's grade.
float MarketLoanRate(const FINANCES::Bank& bank, int weeks, float scorePercent) {
  // A score of 0 gives 90 per cent of the express rate, and 100 would give 65. The product is in
  // hundredths, so rounding it keeps two decimals: a rate of 4 at a score of 40 is 4 * 80 = 320,
  // so 3.2.
  return std::round(ExpressLoanRate(bank, weeks) * (90 - scorePercent / 4)) / 100;
}

FINANCES::Bank OpenBank(const Visit& visit, int bankId) {
  FINANCES::Bank bank = DescribeBank(visit.state, visit.Airline(), bankId);
  if (!bank.isUnlocked) throw Refusal("This bank has to be researched first");
  return bank;
}

int AskedWeeks(const Visit& visit, const FINANCES::Bank& bank) {
  return visit.Number("duration", {bank.minNumberOfWeek, bank.maxNumberOfWeek});
}

Money AskedAmount(const Visit& visit, int least, int most) {
  const int amount = visit.Number("amount");
  // The most is what the airline's debts leave over. When that is 0 and the least is above it, no
  // amount passes.
  if (amount < least || amount > most) throw Refusal("The bank doesn't lend you this amount");
  return amount;
}

Loan AskedExpressLoan(const Visit& visit, int bankId) {
  const FINANCES::Bank bank = OpenBank(visit, bankId);
  const int weeks = AskedWeeks(visit, bank);
  return Contract(bank, AskedAmount(visit, bank.expressLoanMinAmountAllowed, bank.expressLoanMaxAmountAvailable), weeks,
                  ExpressLoanRate(bank, weeks));
}

Loan AskedMarketLoan(const Visit& visit, int bankId) {
  constexpr double boldestPromise = 1e15;
  const FINANCES::Bank bank = OpenBank(visit, bankId);
  if (StructuralProfit(visit.state, visit.Airline()) == 0) throw Refusal("Your structural profit isn't known yet");
  const auto promise = Engine::ParseDouble(visit.Text("estimatedStructuralProfit"));
  // Written as a negated comparison so that NaN, which compares false, is refused as well. The
  // bound also keeps the later cast to Money in range.
  if (!promise || !(std::abs(*promise) < boldestPromise)) throw Refusal("The bank doesn't believe this estimate");

  const int weeks = AskedWeeks(visit, bank);
  Loan loan = Contract(bank, AskedAmount(visit, 1, bank.maxStockMarketLoan), weeks,
                       MarketLoanRate(bank, weeks, StockMarketScore(visit.state, visit.Airline()).scorePercent));
  loan.isMarket = true;
  loan.promisedProfit = static_cast<Money>(*promise);
  return loan;
}

FINANCES::ExpressLoanEstimation EstimateExpressLoan(Visit& visit) {
  FINANCES::ExpressLoanEstimation reply;
  reply.loan.loanRate = AskedExpressLoan(visit, visit.Number(0)).rate;
  return reply;
}
ANSWER("POST /finance/bank/*/expressLoan", EstimateExpressLoan)

FINANCES::StockMarketLoanRequest EstimateMarketLoan(Visit& visit) {
  const Loan loan = AskedMarketLoan(visit, visit.Number(0));
  FINANCES::StockMarketLoanRequest reply;
  reply.data = {{loan.rate}, loan.amount, loan.interest, loan.Left(), loan.weekly};
  return reply;
}
ANSWER("POST /finance/bank/*/stockMarketLoan", EstimateMarketLoan)

// One at a time at a bank: so a signature that is sent again makes no second loan.
FINANCES::LoanList Sign(const Visit& visit, const Loan& contract) {
  State& state = visit.state;
  for (const Loan& held : state.AllOf<Loan>(visit.Airline())) {
    // Loans of both kinds block each other here, but one waiting at another bank doesn't matter.
    if (held.bank == contract.bank && held.nextInstalment == 0) {
      throw Refusal("Collect your last loan from this bank first");
    }
  }
  // Added before the delivery is sent, because the delivery carries the row's id, by which
  // PayOutLoan finds the loan again.
  const Loan& loan = state.Add(visit.Airline(), contract);
  const Delivery& payout = LoanDeliveries.Send(state, visit.Airline(), loan.isMarket ? MarketLoanWait : ExpressLoanWait,
                                               {.subject = loan.id, .label = "Loan from " + BankName(loan.bank)});
  FINANCES::LoanList reply = LoansAt(visit, loan.bank);
  reply.incomingEvent.Make() = Describe(state, payout);
  return reply;
}

FINANCES::LoanList SignExpressLoan(Visit& visit) {
  return Sign(visit, AskedExpressLoan(visit, visit.Number("bankId")));
}
ANSWER("POST /finance/bank/expressLoan", SignExpressLoan)

FINANCES::LoanList SignMarketLoan(Visit& visit) { return Sign(visit, AskedMarketLoan(visit, visit.Number("bankId"))); }
ANSWER("POST /finance/bank/stockMarketLoan", SignMarketLoan)

// ---------------------------------------------------------------- In states

// Collected before the state's history begins: its money is in the starting capital.
struct LoanRecipe {
  int bank = 1;
  Money amount = 0;
  int weeks = 0;
  Money promisedProfit = 0;  // with one, it is a stock-market loan

  FIELDS(LoanRecipe, void, bank, amount, weeks, promisedProfit)
};

// Takes amounts and weeks as they are given, without the limits or the research that a request is
// held to. A market loan gets the rate of score 0, whatever the airline's grade. BeginLoan is
// called directly, so no payout is booked.
void AddLoans(State& state, const Airline& airline, const std::vector<LoanRecipe>& recipes) {
  for (const LoanRecipe& recipe : recipes) {
    const FINANCES::Bank bank = DescribeBank(state, airline, recipe.bank);
    const bool isMarket = recipe.promisedProfit != 0;
    Loan loan = Contract(bank, recipe.amount, recipe.weeks,
                         isMarket ? MarketLoanRate(bank, recipe.weeks, 0) : ExpressLoanRate(bank, recipe.weeks));
    loan.isMarket = isMarket;
    loan.promisedProfit = recipe.promisedProfit;
    BeginLoan(state, state.Add(airline, loan));
  }
}
RECIPE("loans", Stage::Company, AddLoans)

}  // namespace
}  // namespace Local
