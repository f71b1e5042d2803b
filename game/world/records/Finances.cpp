/*
 * Names the fields of the finance records, which follow one another by subject: banks and loans,
 * statements, the summary, taxes, cash flow and the account book. Whole replies give
 * GLOBAL::BaseMessage as their base and the parts nested in them give void. Nothing is calculated
 * here, so totals, rates and remaining weeks are plain fields like the others. ResourcesRequest
 * has no entry, as it adds no field to the envelope.
 */
#include "game/world/records/Finances.h"

namespace APIJSON::FINANCES {

// The entries stand in the order of the structs in the header, and the names within each follow
// the order of its members, which makes the two easy to compare. Keep odd spellings such as
// taxeWeekPayment, categoryname and nbRemainingWeeks as the header has them. A member added to a
// struct there needs its name here, and a record that starts or stops deriving from BaseMessage
// needs its second argument changed.
FIELDS_DEFINED(Bank, void, id, name, logoPath, isUnlocked, isClient, description, progressCurrentRate, currentRate,
               minRate, maxRate, expressLoanMaxAmountAvailable, expressLoanMaxAmountReal, expressLoanMinAmountAllowed,
               appointmentUnlocked, maxStockMarketLoan, currentAppointmentLoan, expressLoansRepaidAmount,
               minNumberOfWeek, maxNumberOfWeek)
FIELDS_DEFINED(ScoreStep, void, percent, minStep, maxStep)
FIELDS_DEFINED(AirlineScoresInStockMarket, void, score, scorePercent, scoreStep)
FIELDS_DEFINED(BankResponse, GLOBAL::BaseMessage, list, airlineScoresInStockMarket, isStructuralProfitCalculated)
FIELDS_DEFINED(BankInfos, void, id, name)
FIELDS_DEFINED(Loan, void, id, amount, interest, rate, repaidAmount, toRepayAmount, nbRemainingWeeks, weeklyAmount,
               issuedDate, endDate, canBeRepaid, limitRepayDate, bank)
FIELDS_DEFINED(StockMarketLoan, void, createdAt, amount, estimatedStructuralProfit, reachedStructuralProfit,
               isValidated, remainingTime, endDate)
FIELDS_DEFINED(LoanData, void, loanList, stockMarketLoanList)
FIELDS_DEFINED(LoanList, GLOBAL::BaseMessage, list, incomingEvent)
FIELDS_DEFINED(Repay, GLOBAL::BaseMessage, bank, loan)
FIELDS_DEFINED(ExpressLoanEstimationLoan, void, loanRate)
FIELDS_DEFINED(ExpressLoanEstimation, GLOBAL::BaseMessage, loan)
FIELDS_DEFINED(Rate, void, total)
FIELDS_DEFINED(StockMarketLoanData, void, rate, requestedAmount, financialCharges, loanTotalCost, weeklyAmount)
FIELDS_DEFINED(StockMarketLoanRequest, GLOBAL::BaseMessage, data)
FIELDS_DEFINED(Statement, void, id, amount, date, name, categoryname, categorytype, categoryid)
FIELDS_DEFINED(Category, void, id, name)
FIELDS_DEFINED(StatementPeriode, GLOBAL::BaseMessage, statements, categories)
FIELDS_DEFINED(SummaryData, void, date, amount)
FIELDS_DEFINED(SummaryDataWithTotal, void, total, daily)
FIELDS_DEFINED(SummaryBank, void, id, name)
FIELDS_DEFINED(SummaryLoanList, void, weeklyAmount, bank)
FIELDS_DEFINED(SummaryLoan, void, weeklyAmount, list)
FIELDS_DEFINED(TaxeResearch, void, isUnlocked, taxeWeekPayment)
FIELDS_DEFINED(Summary, void, allianceTax, flights, incomeTax, loan, rental, structuralProfit, valorization, salary,
               maintenanceCosts, taxeResearch)
FIELDS_DEFINED(SummaryRequest, GLOBAL::BaseMessage, summary)
FIELDS_DEFINED(NextIncomeTaxDetails, void, max, percentage, min, airlineTax)
FIELDS_DEFINED(SummaryTaxes, void, creditTax, cargoBonus, nextIncomeTax, nextIncomeTaxDetails)
FIELDS_DEFINED(TaxesRequest, GLOBAL::BaseMessage, summaryTaxes)
FIELDS_DEFINED(PaymentType, GLOBAL::BaseMessage, taxeWeekPayment)
FIELDS_DEFINED(CashFlowDay, void, ca, flightCost, marketing, loan, sellBuy, other, total)
FIELDS_DEFINED(CashFlowDays, void, yesterday, today, tomorrow)
FIELDS_DEFINED(CashFlowResult, GLOBAL::BaseMessage, cashFlow)
FIELDS_DEFINED(AccountingOverPeriod, void, key, values, amount)
FIELDS_DEFINED(AccountingTranslation, void, key, translation)
FIELDS_DEFINED(AccountingBookResult, GLOBAL::BaseMessage, accounting, translation)

}  // namespace APIJSON::FINANCES
