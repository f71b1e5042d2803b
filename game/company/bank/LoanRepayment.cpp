// "Bank Loan Repay": an express loan is paid back early, by an amount or by so many weeks of it.
#include <algorithm>

#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/bank/BankSummary.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/AmountSlider.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/rewards/RewardPopupManager.h"
#include "game/world/ResourcesContainer.h"

namespace Bank::RepayLoan {
namespace {

namespace FINANCES = APIJSON::FINANCES;

// The loan ends so many weeks sooner for that amount.
class ReduceLoanDurationEntry : public Component {
 public:
  // Meant to be called once for each new row: the tap handler is added to the button, so a second
  // call would add another one.
  void Set(int duration, std::int64_t value, Action onTap) {
    _duration = duration;
    _value = value;
    _durationLabel->SetText(Wording::Weeks(duration));
    _priceLabel->SetText(Wording::Dollars(value));
    Object()->Require<Engine::Button>().Clicked().Add(std::move(onTap));
  }

  int Duration() const { return _duration; }
  std::int64_t Value() const { return _value; }
  bool IsMarked() const { return _mark->Active(); }
  void Mark(bool marked) { _mark->SetActive(marked); }

  FIELDS(ReduceLoanDurationEntry, Component, _durationLabel, _priceLabel, _mark)

 private:
  Ref<Engine::Label> _durationLabel;
  Ref<Engine::Label> _priceLabel;
  Ref<Engine::Object> _mark;
  int _duration = 0;
  std::int64_t _value = 0;
};
COMPONENT(ReduceLoanDurationEntry)

class RepayLoanMenu : public CVPopupStandard {
  using Entry = ReduceLoanDurationEntry;

 public:
  static constexpr std::int64_t PRECISE_AMOUNT_VARIATION = 100'000;
  static constexpr std::int64_t MinToRepayAmount = 1;

  void InitWithParams(const Parameters& table) override {
    _loan = table.GetOr<FINANCES::Loan>("loan", {});
    HeaderInfo().HeaderMainCategoryTranslationKey = table.Get<std::string>("bankName");
    CVPopupStandard::InitWithParams(table);
    _summary->Init(table.Get<std::string>("bankName"), table.Get<std::string>("logoPicturePath"));
    _loanedAmountLabel->SetText(Wording::Dollars(_loan.amount));
    _toRepayLabel->SetText(Wording::Dollars(_loan.toRepayAmount));
    // With nothing left to pay, the maximum is 0, below the minimum of 1, and the button is off.
    _repayButton->SetInteractable(MaxToRepayAmount() >= MinToRepayAmount);

    // The rows of an earlier loan must go before an amount is chosen, or Choose would pick and
    // mark one of them. With no rows, the selection by amount does nothing until SetDurationList
    // has made the new ones.
    _loanDurationEntries.clear();
    _slider->SetBounds(MinToRepayAmount, MaxToRepayAmount());
    ChooseAndWrite(_slider->Amount());
    SetDurationList();
  }

  // Steps may overshoot, since Choose clamps them: with 250,000 due, 200,000 goes up to 250,000
  // and not 300,000, while 50,000 goes down to 0.
  void IncreaseAmount() { ChooseAndWrite(_chosenAmountToRepay + PRECISE_AMOUNT_VARIATION); }
  void DecreaseAmount() { ChooseAndWrite(_chosenAmountToRepay - PRECISE_AMOUNT_VARIATION); }

  void RepayDirectlyWithDollar() {
    // The field may be empty or at 0 when the button is pressed, so the minimum is enforced before
    // the amount is compared and sent.
    ForceMinValue();
    // A repayment of the whole debt is sent as "all" with amount 0. With 250,000 due, choosing
    // 250,000 sends "all" and 0, and choosing 100,000 sends "amount" and 100,000. The flag is kept
    // for the reply, so that the message fits what was asked.
    const bool isFullRepay = _chosenAmountToRepay == _loan.toRepayAmount;
    Api::FinanceCalls::ExpressLoanRepay(WriteNumber(_loan.bank.id), WriteNumber(_loan.id),
                                        isFullRepay ? "all" : "amount", isFullRepay ? 0 : _chosenAmountToRepay, 0) |
        SubscribeWithDefaultErrorAndRetryPopup(Disposable(), [this, isFullRepay](const FINANCES::Repay& reply) {
          LoanRepaid(isFullRepay, reply.loan.toRepayAmount);
        });
  }

  FIELDS(RepayLoanMenu, CVPopupStandard, _summary, _loanedAmountLabel, _toRepayLabel, _input, _slider, _repayButton,
         _durations, _durationRow)
  OPERATIONS(RepayLoanMenu, IncreaseAmount, DecreaseAmount, RepayDirectlyWithDollar)

 private:
  void OnCreated() override {
    // Connected once for the life of the popup. In InitWithParams they would be added again with
    // each loan shown.
    _slider->AmountChanged().Add(Lifetime(), [this](std::int64_t amount) { ChooseAndWrite(amount); });
    _input->Changed().Add(Lifetime(), [this] { OnRepayAmountInputChanged(); });
    _input->Ended().Add(Lifetime(), [this] { ForceMinValue(); });
  }

  // ---------------------------------------------------------------- The amount

  std::int64_t MaxToRepayAmount() const { return std::max<std::int64_t>(_loan.toRepayAmount, 0); }

  void Choose(std::int64_t amount) {
    // The lower end is 0 and not MinToRepayAmount, so that the field can be cleared while typing;
    // ForceMinValue raises it afterwards. Slider and marked row both follow the clamped amount.
    _chosenAmountToRepay = std::clamp<std::int64_t>(amount, 0, MaxToRepayAmount());
    _slider->SetAmount(_chosenAmountToRepay);
    SelectDurationByAmount(_chosenAmountToRepay);
  }

  void ChooseAndWrite(std::int64_t amount) {
    Choose(amount);
    AmountField::Write(*_input, _chosenAmountToRepay);
  }

  // More than is due stays in the field as it was typed.
  void OnRepayAmountInputChanged() {
    // Text that can't be read counts as 0. With 250,000 due and 300,000 typed, the field keeps
    // 300,000 while the chosen amount is 250,000, which then counts as a full repayment.
    const std::int64_t typed = AmountField::Read(_input->Text()).value_or(0);
    AmountField::Write(*_input, typed);
    Choose(typed);
  }

  void ForceMinValue() {
    // Goes through the field, because the next call reads the amount back from there: a chosen 0
    // writes 1, which is then read and chosen.
    if (_chosenAmountToRepay < MinToRepayAmount) AmountField::Write(*_input, MinToRepayAmount);
    OnRepayAmountInputChanged();
  }

  // ---------------------------------------------------------------- The weeks

  // All of them end the loan: with the odd dollars that its rounded instalments leave.
  std::int64_t PriceOfWeeks(int weeks) const {
    // With 1,000 due in 3 weeks at 333 each, the rows cost 333, 666 and 1,000, not 999. The
    // minimum below keeps the earlier weeks from costing more than is due.
    if (weeks == _loan.nbRemainingWeeks) return MaxToRepayAmount();
    return std::min(_loan.weeklyAmount * weeks, MaxToRepayAmount());
  }

  void SetDurationList() {
    constexpr int mostRows = 1000;  // whatever a reply says
    _durations.Clear();
    for (int weeks = 1; weeks <= std::min(_loan.nbRemainingWeeks, mostRows); ++weeks) {
      // The reference is to the row itself, not to its place in the vector, so the tap handler can
      // keep it while the vector grows.
      Entry& row = *_loanDurationEntries.emplace_back(_durations.AddSceneObject<Entry>(*_durationRow));
      row.Set(weeks, PriceOfWeeks(weeks), [this, &row] { OnEntryTapped(row); });
    }
    _durations.ResetPosition();
    // Starts with the first week chosen, which replaces the slider's amount set in InitWithParams.
    // A loan with no weeks left has no rows and keeps that amount.
    if (!_loanDurationEntries.empty()) OnEntryTapped(*_loanDurationEntries.front());
  }

  // One that is marked loses its mark, and stays the chosen one.
  void SelectDuration(Entry& chosen) {
    // Just the chosen row can end up marked. Its old mark is read before it is changed, so a
    // second tap turns it off.
    for (const Ref<Entry>& row : _loanDurationEntries) row->Mark(row.Get() == &chosen && !row->IsMarked());
    _chosenDurationReduction = chosen.Duration();
  }

  void OnEntryTapped(Entry& row) {
    // Done before the amount is set: the selection by amount then finds this week already chosen
    // and leaves its mark alone. If a shorter row has the same price, the selection moves on to
    // that one.
    SelectDuration(row);
    ChooseAndWrite(row.Value());
    ForceMinValue();
  }

  // The shortest of those that cost most within that amount.
  void SelectDurationByAmount(std::int64_t amount) {
    if (_loanDurationEntries.empty()) return;
    // The first row is the fallback even if it costs more than the amount. With rows of 333, 666
    // and 1,000, an amount of 700 gives week 2, and 100 still gives week 1.
    Entry* candidate = _loanDurationEntries.front().Get();
    for (const Ref<Entry>& row : _loanDurationEntries) {
      // Strictly greater, so that of several rows with the same price the shortest stays.
      if (row->Value() <= amount && row->Value() > candidate->Value()) candidate = row.Get();
    }
    // Without this, choosing the same week again would turn its mark off, as SelectDuration
    // toggles it.
    if (candidate->Duration() == _chosenDurationReduction) return;
    SelectDuration(*candidate);
    ScrollToTop(*candidate);
  }

  void ScrollToTop(const Entry& row) {
    Engine::ScrollView& view = _durations.ScrollView();
    const float height = view.Content()->Height();
    const float way = height - view.Viewport()->Height();
    // Everything fits in the view, so there is nothing to scroll, and the division by way below is
    // avoided.
    if (way <= 0) return;
    // Rows stand in order of their weeks, so Duration() - 1 of them lie above this one. With 10
    // rows in a height of 1,000 and a view of 400, week 4 has 300 above it and way is 600, which
    // gives position 1 - 0.5 = 0.5.
    const float above =
        height * static_cast<float>(row.Duration() - 1) / static_cast<float>(_loanDurationEntries.size());
    // 1 is the top and 0 the bottom. The last rows can't reach the top of the view: week 9 would
    // need 800 of 600, so the share is capped at 1.
    view.ScrollTo({0, 1 - std::min(above / way, 1.f)});
  }

  // ---------------------------------------------------------------- Done

  void LoanRepaid(bool isFullRepay, std::int64_t leftToPay) const {
    // All texts are made before the popups close, as they read _loan, a member of this popup. The
    // reward shown afterwards depends on no member any more.
    const Reward reward{
        .title = Translation("Popup/PopupBankDetail/ExpressLoan/Name"),
        .description = Wording::Sentence(isFullRepay ? "MicroPopup/RewardPopup/RepaidLoan/Description"
                                                     : "MicroPopup/RewardPopup/PartialRepaidLoan/Description",
                                         {{"#AMOUNT", Wording::Count(_loan.amount)},
                                          {"#TOPAY", Wording::Count(leftToPay)},
                                          {"#BANK", _loan.bank.name}}),
        .buttonArrowVisible = true};
    Single<ResourcesContainer>().ActualizeResources();
    CVPopupManager::CloseAllPopup(true);
    RewardPopupManager::ShowRewardPopupWithDelay(RewardType::RepaidLoan, reward);
  }

  Ref<BankSummaryView> _summary;
  Ref<Engine::Label> _loanedAmountLabel;
  Ref<Engine::Label> _toRepayLabel;
  Ref<Engine::InputField> _input;
  Ref<AmountSlider> _slider;
  Ref<Engine::Button> _repayButton;
  Helper::TableWithScrollView _durations;
  Ref<Engine::Object> _durationRow;

  FINANCES::Loan _loan;
  std::vector<Ref<Entry>> _loanDurationEntries;
  std::int64_t _chosenAmountToRepay = 0;
  int _chosenDurationReduction = 0;
};
COMPONENT(RepayLoanMenu)

}  // namespace
}  // namespace Bank::RepayLoan
