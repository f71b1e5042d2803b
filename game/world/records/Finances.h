/*
 * Holds the finance replies as nested plain records: an outer struct that derives from the
 * envelope, and inner ones for its content. Related figures are stored side by side and nothing
 * here ties them together, so changing one, such as a repaid amount, leaves the remaining amount
 * and the totals as they were. Number types differ by area: loans, statements and cash flow use
 * 64-bit integers, the summary and taxes use double, and the limits of a bank use int.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/world/records/Events.h"

// The cash account, the account book, taxes, banks and loans. Amounts are in dollars, rates in percent.
namespace APIJSON::FINANCES {

// Its limits are plain int while the amounts of a Loan are 64-bit; do sums that mix them in
// std::int64_t.
struct Bank {
  int id = 0;
  std::string name;
  std::string logoPath;
  bool isUnlocked = false;
  bool isClient = false;  // the airline has a loan there
  std::string description;
  float progressCurrentRate = 0;
  float currentRate = 0;
  float minRate = 0;
  float maxRate = 0;
  int expressLoanMaxAmountAvailable = 0;  // by the bank
  int expressLoanMaxAmountReal = 0;       // by the airline, now
  int expressLoanMinAmountAllowed = 0;
  bool appointmentUnlocked = false;
  int maxStockMarketLoan = 0;
  int currentAppointmentLoan = 0;
  int expressLoansRepaidAmount = 0;
  int minNumberOfWeek = 0;
  int maxNumberOfWeek = 0;

  FIELDS_DECLARED(Bank)
};

// The two bounds are text like the score itself, so comparing them orders them by characters and
// not by rank; percent is the number.
struct ScoreStep {
  float percent = 0;
  std::string minStep;
  std::string maxStep;

  FIELDS_DECLARED(ScoreStep)
};

struct AirlineScoresInStockMarket {
  std::string score;
  float scorePercent = 0;
  ScoreStep scoreStep;

  FIELDS_DECLARED(AirlineScoresInStockMarket)
};

struct BankResponse : GLOBAL::BaseMessage {
  std::vector<Bank> list;
  AirlineScoresInStockMarket airlineScoresInStockMarket;
  bool isStructuralProfitCalculated = false;  // no stock-market loan without it

  FIELDS_DECLARED(BankResponse)
};

// The short form that a Loan carries. Rates and limits are only in Bank.
struct BankInfos {
  int id = 0;
  std::string name;

  FIELDS_DECLARED(BankInfos)
};

// id starts at -1, so a Loan that was never filled can be told from one with id 0.
struct Loan {
  std::int64_t id = -1;
  std::int64_t amount = 0;
  std::int64_t interest = 0;
  float rate = 0;
  std::int64_t repaidAmount = 0;
  std::int64_t toRepayAmount = 0;
  int nbRemainingWeeks = 0;
  std::int64_t weeklyAmount = 0;
  GLOBAL::DateTime issuedDate;
  GLOBAL::DateTime endDate;
  bool canBeRepaid = false;
  GLOBAL::DateTime limitRepayDate;
  BankInfos bank;

  FIELDS_DECLARED(Loan)
};

// One that rests on the structural profit that the airline promises.
struct StockMarketLoan {
  GLOBAL::DateTime createdAt;
  std::int64_t amount = 0;
  std::int64_t estimatedStructuralProfit = 0;
  std::int64_t reachedStructuralProfit = 0;
  bool isValidated = false;
  // A point in time despite the name; the time left is its distance from the current date.
  GLOBAL::DateTime remainingTime;  // until when the promise can be kept
  GLOBAL::DateTime endDate;

  FIELDS_DECLARED(StockMarketLoan)
};

// Two lists because the kinds share few fields: a stock-market loan has no id, rate, bank or
// weekly amount here.
struct LoanData {
  std::vector<Loan> loanList;
  std::vector<StockMarketLoan> stockMarketLoanList;

  FIELDS_DECLARED(LoanData)
};

// list is an object and not a vector, so the ordinary loans are at list.loanList.
struct LoanList : GLOBAL::BaseMessage {
  LoanData list;
  Nested<EVENT::Event> incomingEvent;  // that of a new loan

  FIELDS_DECLARED(LoanList)
};

// Brings the full Bank and not just BankInfos, so its limits and rates come along with the loan.
struct Repay : GLOBAL::BaseMessage {
  Bank bank;
  Loan loan;

  FIELDS_DECLARED(Repay)
};

struct ExpressLoanEstimationLoan {
  float loanRate = 0;

  FIELDS_DECLARED(ExpressLoanEstimationLoan)
};

struct ExpressLoanEstimation : GLOBAL::BaseMessage {
  ExpressLoanEstimationLoan loan;

  FIELDS_DECLARED(ExpressLoanEstimation)
};

struct Rate {
  float total = 0;

  FIELDS_DECLARED(Rate)
};

// rate is a record of its own; the percentage is at rate.total.
struct StockMarketLoanData {
  Rate rate;
  std::int64_t requestedAmount = 0;
  std::int64_t financialCharges = 0;
  std::int64_t loanTotalCost = 0;
  std::int64_t weeklyAmount = 0;

  FIELDS_DECLARED(StockMarketLoanData)
};

struct StockMarketLoanRequest : GLOBAL::BaseMessage {
  StockMarketLoanData data;

  FIELDS_DECLARED(StockMarketLoanRequest)
};

// date is bare text and not a GLOBAL::DateTime, so it has neither the test for emptiness nor the
// conversion of that type.
struct Statement {
  std::int64_t id = 0;
  std::int64_t amount = 0;
  std::string date;
  std::string name;
  std::string categoryname;
  std::string categorytype;
  std::int64_t categoryid = 0;

  FIELDS_DECLARED(Statement)
};

struct Category {
  std::int64_t id = 0;
  std::string name;

  FIELDS_DECLARED(Category)
};

struct StatementPeriode : GLOBAL::BaseMessage {
  std::vector<Statement> statements;
  std::vector<Category> categories;

  FIELDS_DECLARED(StatementPeriode)
};

struct SummaryData {
  GLOBAL::DateTime date;
  double amount = 0;

  FIELDS_DECLARED(SummaryData)
};

// total is stored apart from the days and isn't checked against their sum.
struct SummaryDataWithTotal {
  double total = 0;
  std::vector<SummaryData> daily;

  FIELDS_DECLARED(SummaryDataWithTotal)
};

struct SummaryBank {
  int id = 0;
  std::string name;

  FIELDS_DECLARED(SummaryBank)
};

struct SummaryLoanList {
  double weeklyAmount = 0;
  SummaryBank bank;

  FIELDS_DECLARED(SummaryLoanList)
};

// weeklyAmount appears on two levels: here for the loans as a whole, in list for each entry with
// its bank.
struct SummaryLoan {
  double weeklyAmount = 0;
  std::vector<SummaryLoanList> list;

  FIELDS_DECLARED(SummaryLoan)
};

struct TaxeResearch {
  bool isUnlocked = false;
  bool taxeWeekPayment = false;

  FIELDS_DECLARED(TaxeResearch)
};

// The items come in different shapes. flights has a total and its days, loan has a total and its
// entries, while structuralProfit, salary and maintenanceCosts are only dated amounts, which a
// caller has to add up to get one figure.
struct Summary {
  double allianceTax = 0;
  SummaryDataWithTotal flights;
  double incomeTax = 0;
  SummaryLoan loan;
  double rental = 0;
  std::vector<SummaryData> structuralProfit;
  double valorization = 0;
  std::vector<SummaryData> salary;
  std::vector<SummaryData> maintenanceCosts;
  TaxeResearch taxeResearch;

  FIELDS_DECLARED(Summary)
};

struct SummaryRequest : GLOBAL::BaseMessage {
  Summary summary;

  FIELDS_DECLARED(SummaryRequest)
};

struct NextIncomeTaxDetails {
  double max = 0;
  double percentage = 0;
  double min = 0;
  double airlineTax = 0;

  FIELDS_DECLARED(NextIncomeTaxDetails)
};

struct SummaryTaxes {
  double creditTax = 0;
  double cargoBonus = 0;
  double nextIncomeTax = 0;
  std::vector<NextIncomeTaxDetails> nextIncomeTaxDetails;

  FIELDS_DECLARED(SummaryTaxes)
};

struct TaxesRequest : GLOBAL::BaseMessage {
  SummaryTaxes summaryTaxes;

  FIELDS_DECLARED(TaxesRequest)
};

// Carries the same flag as TaxeResearch, but without isUnlocked.
struct PaymentType : GLOBAL::BaseMessage {
  bool taxeWeekPayment = false;

  FIELDS_DECLARED(PaymentType)
};

// total is a field like the others and doesn't follow when one of them is changed.
struct CashFlowDay {
  std::int64_t ca = 0;  // income of flights
  std::int64_t flightCost = 0;
  std::int64_t marketing = 0;
  std::int64_t loan = 0;
  std::int64_t sellBuy = 0;
  std::int64_t other = 0;
  std::int64_t total = 0;

  FIELDS_DECLARED(CashFlowDay)
};

struct CashFlowDays {
  CashFlowDay yesterday;
  CashFlowDay today;
  CashFlowDay tomorrow;

  FIELDS_DECLARED(CashFlowDays)
};

struct CashFlowResult : GLOBAL::BaseMessage {
  CashFlowDays cashFlow;

  FIELDS_DECLARED(CashFlowResult)
};

// Carries a key like AccountingTranslation does. Both come as lists and not as maps, so finding an
// entry by key takes a search.
struct AccountingOverPeriod {
  std::string key;
  std::vector<std::int64_t> values;  // one for each part of the period
  std::int64_t amount = 0;

  FIELDS_DECLARED(AccountingOverPeriod)
};

struct AccountingTranslation {
  std::string key;
  std::string translation;

  FIELDS_DECLARED(AccountingTranslation)
};

struct AccountingBookResult : GLOBAL::BaseMessage {
  std::vector<AccountingOverPeriod> accounting;
  std::vector<AccountingTranslation> translation;

  FIELDS_DECLARED(AccountingBookResult)
};

// Adds nothing to the envelope, whose ressources member already holds the balances.
struct ResourcesRequest : GLOBAL::BaseMessage {};

}  // namespace APIJSON::FINANCES
