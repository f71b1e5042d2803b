#pragma once

#include <algorithm>

#include "localserver/accounts/Accounts.h"

// A loan is signed, collected as a delivery, and paid back week by week from then on.
namespace Local {

inline const Category LoanPayouts{"loan.payout", "bank", "Loans"};
inline const Category LoanInstalments{"loan.instalment", "bank", "Loan instalments"};
inline const Category LoanRepayments{"loan.repayment", "bank", "Early repayments"};

// It is gone once it is paid back.
struct Loan : Row {
  int bank = 0;
  bool isMarket = false;
  Money amount = 0;
  Money interest = 0;
  float rate = 0;
  Money weekly = 0;
  int weeks = 0;  // that are left at most; the last instalment takes the odd dollars
  Money repaid = 0;
  Time issuedAt = 0;        // in the game
  Time nextInstalment = 0;  // in the game; 0 until it is collected
  Money promisedProfit = 0;
  Money reachedProfit = 0;

  Money Left() const { return amount + interest - repaid; }
  Money Instalment() const { return weeks > 1 ? std::min(weekly, Left()) : Left(); }  // the next one
  int WeeksLeft() const;

  FIELDS_DECLARED(Loan)
};

}  // namespace Local
