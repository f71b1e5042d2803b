// "Bank Loan List", the loans of one kind at one bank, and "Bank Made Loan Detail", one express loan.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/bank/BankSummary.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/popups/PopupOpener.h"

namespace Bank::LoanListNamespace {
namespace {

namespace FINANCES = APIJSON::FINANCES;

std::string DateAndTime(const APIJSON::GLOBAL::DateTime& date) {
  return CVTools::GetStringFormatedFromDateWithFormat("g", date.GetDateTime());
}

// Turns the two amounts into one whole percentage, used for both the gauge's fill and its text.
// The cast to int drops the fraction: 199 repaid with 1 still to repay gives 99.5 and shows 99, so
// the gauge doesn't read full while a little is owed.
void ShowRepaidShare(UIGauge& gauge, const FINANCES::Loan& loan) {
  // Both amounts become doubles before they are added, which keeps the sum and the division below
  // out of integer arithmetic.
  const double total = static_cast<double>(loan.repaidAmount) + static_cast<double>(loan.toRepayAmount);
  // A total of zero gives 0 rather than a division by zero. The clamp matters if an amount is
  // negative: 250 repaid with -50 to repay would be 125 and becomes 100.
  const auto percent =
      static_cast<int>(total > 0 ? std::clamp(100 * static_cast<double>(loan.repaidAmount) / total, 0.0, 100.0) : 0);
  gauge.SetGaugeFill(static_cast<float>(percent), Wording::Rate(static_cast<float>(percent)));
}

// ---------------------------------------------------------------- Rows

class ExpressLoanEntry : public Component {
 public:
  // Fills the row and keeps what its detail popup will need. The three keys in _details are those
  // LoanDetailMenu reads, so a key renamed here must be renamed there as well.
  void SetLoan(const FINANCES::Loan& loan, const std::string& logoPath, const std::string& bankName) {
    _details = {{"loan", loan}, {"logoPicturePath", logoPath}, {"bankName", bankName}};
    _loanNameLabel->SetText(
        Wording::Sentence("Popup/PopupBankLoanList/ItemLoan/Name", {{"#LOAN_ID#", WriteNumber(loan.id)}}));
    _repayAmountLabel->SetText(Wording::Dollars(loan.toRepayAmount));
    _amountLabel->SetText(Wording::Dollars(loan.amount));
    _weeklyLabel->SetText(Wording::Dollars(loan.weeklyAmount));
    _endLabel->SetText(DateAndTime(loan.endDate));
    _interestRateLabel->SetText(Wording::Labelled("BaseTranslation/Bank/InterestRate", Wording::Rate(loan.rate)));
    _dueDateLabel->SetText(DateAndTime(loan.issuedDate));
    ShowRepaidShare(*_repaidGauge, loan);
  }

  // Needs an earlier SetLoan, which fills _details; the popup then works from that copy of the
  // loan and makes no request for it here.
  void DisplayDetails() { PopupOpener::HashOpenBankMadeLoanDetail(_details); }

  FIELDS(ExpressLoanEntry, Component, _loanNameLabel, _repayAmountLabel, _interestRateLabel, _dueDateLabel,
         _amountLabel, _weeklyLabel, _endLabel, _repaidGauge)
  OPERATIONS(ExpressLoanEntry, DisplayDetails)

 private:
  Ref<Engine::Label> _loanNameLabel;
  Ref<Engine::Label> _repayAmountLabel;
  Ref<Engine::Label> _interestRateLabel;
  Ref<Engine::Label> _dueDateLabel;
  Ref<Engine::Label> _amountLabel;
  Ref<Engine::Label> _weeklyLabel;
  Ref<Engine::Label> _endLabel;
  Ref<UIGauge> _repaidGauge;
  // The loan, the logo's path and the bank's name, as SetLoan last received them.
  Parameters _details;
};
COMPONENT(ExpressLoanEntry)

class MFLoanEntry : public Component {
 public:
  // Fills the row, but holds back the reached profit and the verdict on it until the loan's
  // measuring date has passed on the server's clock.
  void SetLoan(const FINANCES::StockMarketLoan& loan, const DateTime& serverDateTime) {
    constexpr Color green{0, 1, 0, 1};
    constexpr Color red{1, 0, 0, 1};
    constexpr Color yellow{1, 0.92156863f, 0.015686275f, 1};
    const std::int64_t estimated = loan.estimatedStructuralProfit;
    const std::int64_t reached = loan.reachedStructuralProfit;
    // remainingTime is used as a point in time, not a duration. The comparison is strict, so at
    // that very moment the result still counts as unmeasured.
    const bool isMeasured = serverDateTime > loan.remainingTime.GetDateTime();

    _startDateLabel->SetText(CVTools::GetStringFormatedFromDate(loan.createdAt.GetDateTime()));
    _endDateLabel->SetText(CVTools::GetStringFormatedFromDate(loan.endDate.GetDateTime()));
    _loanAmountLabel->SetText(Wording::Dollars(loan.amount));
    _estimatedSPLabel->SetText(Translation("Popup/PopupBankLoanList/MF/EstimatedSP") + "\n" +
                               Wording::Dollars(estimated));
    // Before the measurement a dash stands in for the number, so that a provisional value isn't
    // read as the result.
    _reachedSPLabel->SetText(Translation("Popup/PopupBankLoanList/MF/ReachedSP") + "\n" +
                             (isMeasured ? Wording::Dollars(reached) : "-"));
    // With 1000 estimated, 1200 reached is green and better, 800 is red and worse, and exactly
    // 1000 is yellow and as promised. std::pair turns the literals into plain pointers, which
    // gives the three branches one type although the texts differ in length.
    const auto [quality, words] = reached > estimated   ? std::pair(green, "Popup/PopupBankLoanList/MF/Better")
                                  : reached < estimated ? std::pair(red, "Popup/PopupBankLoanList/MF/Worse")
                                                        : std::pair(yellow, "Popup/PopupBankLoanList/MF/AsPromised");
    // The verdict is worked out even when it isn't due yet; zero alpha then hides the sprite, and
    // the label below stays blank.
    _estimationQualitySprite->SetColor(quality.WithAlpha(isMeasured ? 1 : 0));
    _estimationQualityLabel->SetText(isMeasured ? Translation(words) : "");
  }

  FIELDS(MFLoanEntry, Component, _startDateLabel, _loanAmountLabel, _estimatedSPLabel, _reachedSPLabel, _endDateLabel,
         _estimationQualitySprite, _estimationQualityLabel)

 private:
  Ref<Engine::Label> _startDateLabel;
  Ref<Engine::Label> _loanAmountLabel;
  Ref<Engine::Label> _estimatedSPLabel;
  Ref<Engine::Label> _reachedSPLabel;
  Ref<Engine::Label> _endDateLabel;
  Ref<Engine::Graphic> _estimationQualitySprite;
  Ref<Engine::Label> _estimationQualityLabel;
};
COMPONENT(MFLoanEntry)

// ---------------------------------------------------------------- The list

class LoanListCat : public CVPopupCat {
 public:
  // Rebuilds the whole list from the table, then lets the base class display the category. The
  // subclass supplies the rows through AddRows, and the rest is common to both kinds of loan.
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& table, bool withLoading) override {
    const auto& bankName = table.Get<std::string>("bankName");
    // Without this, displaying the category again would add the new rows below the old ones.
    _grid.Clear();
    AddRows(table);
    _grid.ResetPosition();
    // Must follow AddRows, because the notice depends on whether any row was added.
    _noLoans->SetActive(_grid.IsEmpty());
    SetTextOf(*_noLoans, Wording::Sentence("Popup/PopupBankLoanList/Empty", {{"#BANK", bankName}}));
    HeaderInfo().HeaderMainCategoryTranslationKey = bankName;
    return CVPopupCat::Display(parent, table, withLoading);
  }

  FIELDS(LoanListCat, CVPopupCat, _row, _noLoans, _grid)

 protected:
  // Each subclass takes "loans" out of the table as a vector of its own loan type, so the table
  // built in LoanListMenu::Show has to hold that same type.
  virtual void AddRows(const Parameters& table) = 0;  // the newest first
  template <class Entry>
  Entry& AddRow() {
    // Returns the new row's component by reference, ready for SetLoan. The object in _row has to
    // suit the Entry asked for.
    return *_grid.AddSceneObject<Entry>(*_row);
  }

 private:
  Ref<Engine::Object> _row;
  Ref<Engine::Object> _noLoans;
  Helper::GridWithScrollView _grid;
};

class ExpressLoanListCat : public LoanListCat {
  FIELDS(ExpressLoanListCat, LoanListCat)

  void AddRows(const Parameters& table) override {
    // A copy, since the sort below reorders it and the table is const.
    auto loans = table.Get<std::vector<FINANCES::Loan>>("loans");
    // The id stands for age here: ids 3, 9 and 5 are listed as 9, 5, 3.
    std::ranges::stable_sort(loans, std::greater(), &FINANCES::Loan::id);
    for (const FINANCES::Loan& loan : loans) {
      AddRow<ExpressLoanEntry>().SetLoan(loan, table.Get<std::string>("logoPicturePath"),
                                         table.Get<std::string>("bankName"));
    }
  }
};
COMPONENT(ExpressLoanListCat)

class MFLoanListCat : public LoanListCat {
  FIELDS(MFLoanListCat, LoanListCat)

  void AddRows(const Parameters& table) override {
    auto loans = table.Get<std::vector<FINANCES::StockMarketLoan>>("loans");
    // Sorts by creation date, latest first; the stable sort leaves loans created at the same
    // moment in the order of the reply.
    std::ranges::stable_sort(loans, std::greater(), [](const auto& loan) { return loan.createdAt.GetDateTime(); });
    for (const FINANCES::StockMarketLoan& loan : loans) {
      AddRow<MFLoanEntry>().SetLoan(loan, table.Get<DateTime>("serverDateTime"));
    }
  }
};
COMPONENT(MFLoanListCat)

class LoanListMenu : public CVPopupWithCat {
  FIELDS(LoanListMenu, CVPopupWithCat, _summary)

  void InitWithParams(const Parameters& table) override {
    // Keeps what the reply will need later, shows the bank's summary at once, and then asks for
    // the loans. The category is chosen in Show, when the reply arrives.
    CVPopupWithCat::InitWithParams(table);
    // A two-way choice: a loanType other than Express leads to the stock market list.
    _isExpress = table.Get<std::string>("loanType") == LoanType::Express;
    _bankName = table.Get<std::string>("bankName");
    _logoPicturePath = table.Get<std::string>("logoPicturePath");
    _summary->Init(_bankName, _logoPicturePath);
    // Openers may pass the id as a number or as text. An int 42 becomes "42", while a string is
    // handed on as it is.
    const int* number = table.Find<int>("bankID");
    Api::FinanceCalls::Loans(number ? WriteNumber(*number) : table.Get<std::string>("bankID")) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this](const FINANCES::LoanList& reply) { Show(reply); });
  }

  // The reply carries both lists, and the flag set in InitWithParams picks one. The keys given
  // here are the ones the chosen category and its AddRows read.
  void Show(const FINANCES::LoanList& reply) {
    if (_isExpress) {
      SwitchCatExplicit(
          "ExpressLoanList", true,
          {{"bankName", _bankName}, {"loans", reply.list.loanList}, {"logoPicturePath", _logoPicturePath}});
    } else {
      // The in-game time travels with the list because MFLoanEntry compares it with each loan's
      // measuring date.
      SwitchCatExplicit("MFLoanList", true,
                        {{"bankName", _bankName},
                         {"loans", reply.list.stockMarketLoanList},
                         {"serverDateTime", reply.GetInGameDateTime()}});
    }
  }

  Ref<BankSummaryView> _summary;
  bool _isExpress = false;
  std::string _bankName;
  std::string _logoPicturePath;
};
COMPONENT(LoanListMenu)

// ---------------------------------------------------------------- One loan

class LoanDetailMenu : public CVPopupStandard {
 public:
  // Fills the popup from the loan in the table, without a request. Missing loan data is tolerated,
  // but bankName and logoPicturePath are read without a fallback.
  void InitWithParams(const Parameters& table) override {
    // Kept whole, as RepayLoan passes the same parameters on to the repayment popup.
    _table = table;
    // A default loan stands in when the table has none, so the header and the repay button can
    // still be set below.
    const auto loan = table.GetOr<FINANCES::Loan>("loan", {});
    HeaderInfo().HeaderMainCategoryTranslationKey = loan.bank.name;
    CVPopupStandard::InitWithParams(table);
    _summary->Init(table.Get<std::string>("bankName"), table.Get<std::string>("logoPicturePath"));
    _repayButton->SetInteractable(loan.canBeRepaid);
    // Without a loan the amounts, dates and gauge are left untouched instead of showing the
    // default loan's values.
    if (!table.Find<FINANCES::Loan>("loan")) return;

    _loanedAmountLabel->SetText(Wording::Dollars(loan.amount));
    _interestRateLabel->SetText(Wording::Rate(loan.rate, Culture::OfDevice()));
    _chargesLabel->SetText(Wording::Dollars(loan.interest));
    // The cost of the whole loan: 100,000 borrowed with 8,000 of interest shows 108,000.
    _totalLoanLabel->SetText(Wording::Dollars(loan.amount + loan.interest));
    _alreadyRepayedLabel->SetText(Wording::Dollars(loan.repaidAmount));
    _toRepayLabel->SetText(Wording::Dollars(loan.toRepayAmount));
    _hebdoRepayLabel->SetText(Wording::Dollars(loan.weeklyAmount));
    _loanEndDateLabel->SetText(DateAndTime(loan.endDate));
    ShowRepaidShare(*_repaidGauge, loan);
    // Set in both directions, so a notice left visible for one loan is hidden for the next that
    // can be repaid.
    _cantRepayLabel->Object()->SetActive(!loan.canBeRepaid);
    if (loan.canBeRepaid) return;
    // Only a loan that can't be repaid yet gets this sentence, with its limitRepayDate filled in.
    _cantRepayLabel->SetText(
        Wording::Sentence("Popup/PopupMadeLoanDetail/CantRepay", {{"#DATE#", DateAndTime(loan.limitRepayDate)}}));
  }

  void RepayLoan() { PopupOpener::HashOpenBankLoanRepay(_table); }

  FIELDS(LoanDetailMenu, CVPopupStandard, _summary, _loanedAmountLabel, _interestRateLabel, _chargesLabel,
         _totalLoanLabel, _alreadyRepayedLabel, _toRepayLabel, _hebdoRepayLabel, _loanEndDateLabel, _repaidGauge,
         _cantRepayLabel, _repayButton)
  OPERATIONS(LoanDetailMenu, RepayLoan)

 private:
  Ref<BankSummaryView> _summary;
  Ref<Engine::Label> _loanedAmountLabel;
  Ref<Engine::Label> _interestRateLabel;
  Ref<Engine::Label> _chargesLabel;
  Ref<Engine::Label> _totalLoanLabel;
  Ref<Engine::Label> _alreadyRepayedLabel;
  Ref<Engine::Label> _toRepayLabel;
  Ref<Engine::Label> _hebdoRepayLabel;
  Ref<Engine::Label> _loanEndDateLabel;
  Ref<UIGauge> _repaidGauge;
  Ref<Engine::Label> _cantRepayLabel;
  Ref<Engine::Button> _repayButton;
  Parameters _table;
};
COMPONENT(LoanDetailMenu)

}  // namespace
}  // namespace Bank::LoanListNamespace
