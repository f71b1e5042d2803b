/*
 * Fills in a bank's logo and name, and from a whole bank record its rate and loans too, where the
 * layout has labels for them.
 */
#include "game/company/bank/BankSummary.h"

#include "game/company/ServerPicture.h"
#include "game/foundation/text/Wording.h"

COMPONENT(BankSummaryView)

void BankSummaryView::Init(const std::string& name, const std::string& logoPath) {
  _name->SetText(name);
  ShowServerPicture(logoPath, *_logo);
}

void BankSummaryView::Init(const APIJSON::FINANCES::Bank& bank) {
  Init(bank.name, bank.logoPath);
  if (_interestRate) _interestRate->SetText(Wording::Rate(bank.currentRate));
  if (_currentLoans) {
    // Widened first, so that the sum is made in 64 bits.
    _currentLoans->SetText(Wording::Dollars(std::int64_t{bank.currentAppointmentLoan} + bank.expressLoansRepaidAmount));
  }
}
