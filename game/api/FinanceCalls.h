#pragma once

#include <cstdint>
#include <string>

#include "game/api/ServerCall.h"
#include "game/world/records/Finances.h"

// The airline's money. Amounts are in dollars, durations in weeks; banks and loans are named by their ids as texts.
namespace Api::FinanceCalls {

namespace FINANCES = APIJSON::FINANCES;

// clang-format off
inline constexpr ServerCall<FINANCES::BankResponse()>
    Bank{"FINANCE_Bank", "GET /finance/bank"};
inline constexpr ServerCall<FINANCES::LoanList(std::string id)>
    Loans{"FINANCE_Loans", "GET /finance/bank/{0}/loan"};

inline constexpr ServerCall<FINANCES::ExpressLoanEstimation(std::string id, std::int64_t amount, int duration)>
    ExpressLoanEstimation{"FINANCE_ExpressLoanEstimation", "POST /finance/bank/{0}/expressLoan",
        "amount={1}&duration={2}"};
inline constexpr ServerCall<FINANCES::LoanList(std::string id, std::int64_t amount, int duration)>
    ExpressLoan{"FINANCE_ExpressLoan", "POST /finance/bank/expressLoan", "bankId={0}&amount={1}&duration={2}"};
// The type is "all", with an amount of 0, or "amount".
inline constexpr ServerCall<FINANCES::Repay(std::string bankId, std::string loanId, std::string type,
                                            std::int64_t amount, int duration)>
    ExpressLoanRepay{"FINANCE_RepayExpressLoan", "POST /finance/bank/expressLoan/repay",
        "bankId={0}&loanId={1}&paymentType={2}&amount={3}&duration={4}"};

// The airline promises a structural profit, which grows by so many percent.
inline constexpr ServerCall<FINANCES::StockMarketLoanRequest(std::string id, std::int64_t amount, int duration,
                                                             float growthRate, double structuralProfit)>
    MarketLoanEstimation{"FINANCE_MarketLoanEstimation", "POST /finance/bank/{0}/stockMarketLoan",
        "amount={1}&duration={2}&growthRate={3}&estimatedStructuralProfit={4}"};
inline constexpr ServerCall<FINANCES::LoanList(std::string id, std::int64_t amount, int duration, float growthRate,
                                               double structuralProfit)>
    MarketLoan{"FINANCE_MarketLoan", "POST /finance/bank/stockMarketLoan",
        "bankId={0}&amount={1}&duration={2}&growthRate={3}&estimatedStructuralProfit={4}"};

inline constexpr ServerCall<FINANCES::SummaryRequest()>
    Summary{"FINANCE_GlobalAccounting", "GET /finance/summary"};
inline constexpr ServerCall<FINANCES::TaxesRequest()>
    Taxes{"FINANCE_Taxes", "GET /finance/summary/taxes"};
inline constexpr ServerCall<FINANCES::PaymentType(bool taxeWeekPayment)>
    SetPaymentType{"FINANCE_SetPaymentType", "POST /finance/setPaymentType", "taxeWeekPayment={0:1}"};
inline constexpr ServerCall<FINANCES::CashFlowResult()>
    CashFlow{"FINANCE_CashFlow", "GET /finance/cashFlow"};
inline constexpr ServerCall<FINANCES::AccountingBookResult(std::string type, std::string period)>
    Accounting{"FINANCE_Accounting", "GET /finance/accounting/{0}?period={1}"};
// The period is "today", "yesterday" or "all"; with "true" the flights of a day are one entry.
inline constexpr ServerCall<FINANCES::StatementPeriode(std::string period, std::string areFlightsGrouped, int page)>
    Statement{"FINANCE_FinanceStatement", "GET /finance/statements/{0}/{1}/{2}"};
// clang-format on

}  // namespace Api::FinanceCalls
