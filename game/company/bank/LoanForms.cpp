// "Bank Emprunt": the form of an express loan, and that of a stock-market loan.
#include <cmath>

#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/bank/BankSummary.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/pickers/UIPopupListCustom.h"
#include "game/ui/popups/CVPopupWithCat.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/AirlineInfo.h"
#include "game/world/models/LoanTerms.h"

namespace Bank::Loan {
namespace {

namespace FINANCES = APIJSON::FINANCES;

class MakeALoanMenu : public CVPopupWithCat {
  FIELDS(MakeALoanMenu, CVPopupWithCat)

  void InitWithParams(const Parameters& hash) override {
    CVPopupWithCat::InitWithParams(hash);
    // The same parameters choose the form, by "catName", and feed it with the bank and the rest.
    SwitchCat(hash);
  }
};
COMPONENT(MakeALoanMenu)

// ---------------------------------------------------------------- What both ask for

class LoanCat : public CVPopupCat {
 public:
  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override {
    // Read before the base call, because SetData works from _bank.
    _bank = catParams.Get<FINANCES::Bank>("bank");
    HeaderInfo().HeaderMainCategoryTranslationKey = _bank.name;
    // The listeners and requests of an earlier display hang on Disposable(). They go before the
    // form is shown again, or a change would be handled twice.
    Disposable().Clear();
    return CVPopupCat::Display(parent, catParams, withLoading);
  }

  // Asks the server about the chosen loan and opens the contract with the answer. Nothing is
  // signed yet: that happens in the contract's own popup.
  virtual void EstimateLoan() = 0;

  FIELDS(LoanCat, CVPopupCat, _summary, _minimumLoanLabel, _maximumLoanLabel, _neededAmountSlider, _neededAmountInput,
         _selectedDurationLabel, _durationList)

 protected:
  // Overriding ones set the bounds, then call this.
  virtual void SetData() {
    _summary->Init(_bank);
    _minimumLoanLabel->SetText(Wording::Dollars(_minLoanAmount));
    _maximumLoanLabel->SetText(Wording::Dollars(_maxLoanAmount));
    // The bounds come before the amount, so that the starting amount is set within the range of
    // this bank. The field is then written from the slider, and the durations follow once the
    // amount stands.
    _neededAmountSlider->SetBounds(_minLoanAmount, _maxLoanAmount);
    _neededAmountSlider->SetAmount(BaseAmount());
    ShowChosenAmount();
    SetDurations();
  }

  // Where the slider starts. The minimum, unless a kind of loan has a better proposal.
  virtual std::int64_t BaseAmount() const { return _minLoanAmount; }

  virtual void OnLoanDurationChange() {
    // The number of weeks travels as the data of each item, so the label's wording never has to be
    // read back.
    _weekDuration = _durationList->Data<int>();
    _selectedDurationLabel->SetText(_durationList->Value().value_or(""));
  }

  void AddListeners() override {
    _neededAmountSlider->AmountChanged().Add(Disposable(), [this] { ShowChosenAmount(); });
    _neededAmountInput->Changed().Add(Disposable(),
                                      [this](const std::string& text) { OnNeededAmountInputChanged(text); });
    // When typing ends, the field is written from the slider again, which replaces an amount that
    // was out of bounds.
    _neededAmountInput->Ended().Add(Disposable(), [this] { ShowChosenAmount(); });
    _durationList->onChange.Add(Disposable(), [this] { OnLoanDurationChange(); });
  }

  // The slider alone holds the chosen amount; the field just mirrors it or feeds it.
  std::int64_t ChosenLoanAmount() const { return _neededAmountSlider->Amount(); }

  // All that the contract needs of any loan.
  Parameters ContractOf(const char* loanType, std::int64_t amount, float rate, const LoanTerms& terms) const {
    // MakeLoanDetailMenu reads these keys by the same spelling, "choosedAmount" included, and as
    // the same types: the amount as std::int64_t, the rate as float, the weeks as int.
    return {{"bank", _bank},
            {"choosedAmount", amount},
            {"interestRate", rate},
            {"durationWeek", _weekDuration},
            {"loanCharges", terms.charges},
            {"totalCost", terms.totalCost},
            {"weeklyPayments", terms.weeklyPayments},
            {"loanType", loanType}};
  }

  FINANCES::Bank _bank;
  std::int64_t _minLoanAmount = 0;
  std::int64_t _maxLoanAmount = 0;
  int _weekDuration = 0;

 private:
  // Final, so that the kinds of loan override SetData and its order of steps instead.
  void SetParams() final { SetData(); }

  void SetDurations() {
    constexpr int mostChoices = 1000;  // whatever a reply says
    const int shortest = _bank.minNumberOfWeek;
    // Both ends count: 4 to 12 weeks gives 12 - 4 + 1 = 9 choices. A maximum below the minimum,
    // such as 4 with 10, gives -5 and is raised to 1, so the list is never empty. The subtraction
    // is done in 64 bits, so extreme values can't overflow.
    const auto choices = std::clamp<std::int64_t>(std::int64_t{_bank.maxNumberOfWeek} - shortest + 1, 1, mostChoices);
    _durationList->Clear();
    for (int more = 0; more < choices; ++more) _durationList->AddItem(Wording::Weeks(shortest + more), shortest + more);
    _durationList->Set(Wording::Weeks(shortest), false);
    // Run by hand, so that the weeks, and for an express loan the rate, are set before the player
    // touches the list.
    OnLoanDurationChange();
  }

  void ShowChosenAmount() const { AmountField::Write(*_neededAmountInput, ChosenLoanAmount()); }

  // What is out of bounds stays in the field while the player types.
  void OnNeededAmountInputChanged(const std::string& text) const {
    // An empty field counts as 0, and text that can't be read as the minimum.
    const std::int64_t typed = text.empty() ? 0 : AmountField::Read(text).value_or(_minLoanAmount);
    AmountField::Write(*_neededAmountInput, typed);
    _neededAmountSlider->SetAmount(typed);
  }

  Ref<BankSummaryView> _summary;
  Ref<Engine::Label> _minimumLoanLabel;
  Ref<Engine::Label> _maximumLoanLabel;
  Ref<AmountSlider> _neededAmountSlider;
  Ref<Engine::InputField> _neededAmountInput;
  Ref<Engine::Label> _selectedDurationLabel;
  Ref<UIPopupListCustom> _durationList;
};

// ---------------------------------------------------------------- Express

class ExpressLoanCat : public LoanCat {
 public:
  void EstimateLoan() override {
    // Kept by value for the reply, so that the contract is about the amount the server was asked
    // for, even if the slider has moved since.
    const std::int64_t amount = ChosenLoanAmount();
    Api::FinanceCalls::ExpressLoanEstimation(WriteNumber(_bank.id), amount, _weekDuration) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this,
                                                              amount](const FINANCES::ExpressLoanEstimation& reply) {
          const LoanTerms terms(amount, _interestRate, _weekDuration);
          PopupOpener::HashOpenBankMakeLoanDetail(ContractOf(LoanType::Express, amount, reply.loan.loanRate, terms));
        });
  }

  FIELDS(ExpressLoanCat, LoanCat, _newInterestRateLabel)
  OPERATIONS(ExpressLoanCat, EstimateLoan)

 private:
  void SetData() override {
    _minLoanAmount = _bank.expressLoanMinAmountAllowed;
    _maxLoanAmount = _bank.expressLoanMaxAmountAvailable;
    LoanCat::SetData();
  }

  void OnLoanDurationChange() override {
    // The base comes first: it stores the new _weekDuration, from which the rate is then worked
    // out.
    LoanCat::OnLoanDurationChange();
    _interestRate = ExpressLoanRate(_bank, _weekDuration);
    _newInterestRateLabel->SetText(Wording::Rate(_interestRate));
  }

  Ref<Engine::Label> _newInterestRateLabel;
  float _interestRate = 0;
};
COMPONENT(ExpressLoanCat)

// ---------------------------------------------------------------- Stock market

class MFLoanCat : public LoanCat {
 public:
  static constexpr std::int64_t OneMillion = 1'000'000;
  static constexpr std::int64_t MIN_MF_LOAN = 1;

  CVPopupCat* Display(CVPopupWithCat* parent, const Parameters& catParams, bool withLoading) override {
    // Both are read before the base call, as SetData and the check of the estimate depend on them.
    _stockMarketScore = catParams.Get<FINANCES::AirlineScoresInStockMarket>("stockMarketScore");
    _isStructuralProfitCalculated = catParams.Get<bool>("isStructuralProfitCalculated");
    return LoanCat::Display(parent, catParams, withLoading);
  }

  void EstimateLoan() override {
    // The button can still be pressed in its inactive style, so the check is made again here. An
    // estimate out of proportion is named first, even if the profit hasn't been calculated either.
    // No request is sent in both cases.
    if (!IsLoanPossible()) {
      const char* why = IsEstimationIncoherent() ? "Popup/PopupBankDetail/MFLoan/WarningIncoheranteValue"
                                                 : "Popup/PopupBankDetail/MFLoan/WarningNoTsAvailable";
      return HomePopupManager::Tell("", Translation(why));
    }
    const std::int64_t profit = StructuralProfit();
    const auto growthRate = profit == 0 ? 0 : static_cast<float>(_choosedSPAmount / profit * 100 - 100);
    Api::FinanceCalls::MarketLoanEstimation(WriteNumber(_bank.id), ChosenLoanAmount(), _weekDuration, growthRate,
                                            static_cast<double>(_choosedSPAmount)) |
        SubscribeWithDefaultErrorAndRetryPopup(
            Disposable(), [this](const FINANCES::StockMarketLoanRequest& reply) { OpenContract(reply.data); });
  }

  FIELDS(MFLoanCat, LoanCat, _scoreGauge, _scoreIndicator, _currentSPLabel, _estimatedSPInput, _validateButtonStyle,
         _inactiveStyle, _activeStyle)
  OPERATIONS(MFLoanCat, EstimateLoan)

 private:
  // Asked afresh at each use instead of being kept, so the checks follow the airline's current
  // figure.
  static std::int64_t StructuralProfit() { return Single<AirlineInfo>().StructuralProfit(); }

  // Horizontal place of the indicator for a grade, rising from C to AAA. The whole text must
  // match, so "A" doesn't find "AA". An unlisted grade gives 0, which lies between BB and BBB.
  static float OffsetOfGrade(std::string_view grade) {
    static constexpr std::pair<std::string_view, float> offsets[] = {{"C", -469}, {"CC", -394}, {"CCC", -289},
                                                                     {"B", -167}, {"BB", -82},  {"BBB", 13},
                                                                     {"A", 135},  {"AA", 246},  {"AAA", 360}};
    const auto* found = std::ranges::find(offsets, grade, &std::pair<std::string_view, float>::first);
    return found == std::end(offsets) ? 0 : found->second;
  }

  void SetData() override {
    _minLoanAmount = MIN_MF_LOAN;
    _maxLoanAmount = _bank.maxStockMarketLoan;
    LoanCat::SetData();

    _scoreGauge->SetGaugeFill(_stockMarketScore.scorePercent);
    Engine::Rect::Of(*_scoreIndicator).SetAnchoredPosition({OffsetOfGrade(_stockMarketScore.score), 0});
    SetTextOf(*_scoreIndicator, _stockMarketScore.score);
    _currentSPLabel->SetText(
        Wording::Sentence("Popup/PopupBankEmprunt/CurrentSP", {{"#SP_AMOUNT#", Wording::Dollars(StructuralProfit())}}));
    // The estimate starts at the present profit, which is in proportion to itself, so at first the
    // button's style depends just on whether the profit has been calculated.
    _choosedSPAmount = StructuralProfit();
    OnEstimatedSPSubmitted();
  }

  // Proposes half the maximum, cut to whole millions when it is above one: 7,500,000 gives
  // 3,750,000 and then 3,000,000. For 1,500,000 the half, 750,000, stays as it is, as cutting it
  // would leave 0.
  std::int64_t BaseAmount() const override {
    const std::int64_t half = _maxLoanAmount / 2;
    return half > OneMillion ? half / OneMillion * OneMillion : half;
  }

  void AddListeners() override {
    LoanCat::AddListeners();
    _estimatedSPInput->Changed().Add(Disposable(), [this](const std::string& text) {
      // While the player types just the value is taken over, signed because a profit can be a
      // loss. Text that can't be read falls back to the present profit. The field and the button's
      // style wait until typing ends.
      _choosedSPAmount = AmountField::ReadSigned(text).value_or(StructuralProfit());
    });
    _estimatedSPInput->Ended().Add(Disposable(), [this] { OnEstimatedSPSubmitted(); });
  }

  void OnEstimatedSPSubmitted() const {
    AmountField::Write(*_estimatedSPInput, _choosedSPAmount);
    _validateButtonStyle->SetStyle(IsLoanPossible() ? _activeStyle : _inactiveStyle);
  }

  bool IsEstimationIncoherent() const {
    // Compares sizes without their signs. With a profit of 2,000,000, an estimate up to 20,000,000
    // passes and 20,000,001 doesn't; with a profit of 0, just 0 passes. In doubles, because ten
    // times a large 64-bit amount could overflow.
    return std::abs(static_cast<double>(_choosedSPAmount)) > 10 * std::abs(static_cast<double>(StructuralProfit()));
  }
  bool IsLoanPossible() const { return _isStructuralProfitCalculated && !IsEstimationIncoherent(); }

  void OpenContract(const FINANCES::StockMarketLoanData& offer) const {
    // The terms are copied from the server's offer instead of being calculated as for an express
    // loan. Amount and rate come from the offer too, not from the form.
    LoanTerms terms;
    terms.charges = offer.financialCharges;
    terms.totalCost = offer.loanTotalCost;
    terms.weeklyPayments = offer.weeklyAmount;
    Parameters contract = ContractOf(LoanType::Market, offer.requestedAmount, offer.rate.total, terms);
    // The contract asks for this key just for a market loan, so it is added here and not in
    // ContractOf.
    contract.Set("choosedSPAmount", _choosedSPAmount);
    PopupOpener::HashOpenBankMakeLoanDetail(contract);
  }

  Ref<UIGauge> _scoreGauge;
  Ref<Engine::Object> _scoreIndicator;
  Ref<Engine::Label> _currentSPLabel;
  Ref<Engine::InputField> _estimatedSPInput;
  Ref<UISpriteStyleApplier> _validateButtonStyle;
  Ref<UISpriteStyleData> _inactiveStyle;
  Ref<UISpriteStyleData> _activeStyle;

  FINANCES::AirlineScoresInStockMarket _stockMarketScore;
  std::int64_t _choosedSPAmount = 0;
  bool _isStructuralProfitCalculated = false;
};
COMPONENT(MFLoanCat)

}  // namespace
}  // namespace Bank::Loan
