// "Bank Make Loan Detail": the figures of a loan, and its signing.
#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/bank/BankSummary.h"
#include "game/company/deliveries/WaitingList.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/DataContainer.h"
#include "game/world/ResourcesContainer.h"

namespace {

// Takes its figures from the parameters that the loan forms put together in ContractOf, and
// calculates none of them again. What signing needs is kept in members; the rest goes straight
// into labels.
class MakeLoanDetailMenu : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override {
    // Amounts are read as 64-bit integers, the type under which the forms store the chosen ones.
    const auto amountOf = [&](const char* key) { return hash.Get<std::int64_t>(key); };
    _bank = hash.Get<APIJSON::FINANCES::Bank>("bank");
    // Read as a std::string, so that the text is compared and not two pointers. Whatever is not
    // "market" is handled as an express loan.
    _isMarket = hash.Get<std::string>("loanType") == LoanType::Market;
    _chosenAmount = amountOf("choosedAmount");
    // Just the market form adds this key, so it is not asked for on an express loan, which keeps
    // 0.
    _chosenSPAmount = _isMarket ? amountOf("choosedSPAmount") : 0;
    _durationWeek = hash.Get<int>("durationWeek");
    _interestRate = hash.Get<float>("interestRate");
    HeaderInfo().HeaderMainCategoryTranslationKey = _bank.name;
    HeaderInfo().HeaderTitleTranslationKey =
        _isMarket ? "Popup/PopupLoanDetail/Loan/MF/Title" : "Popup/PopupLoanDetail/Loan/Express/Title";
    CVPopupStandard::InitWithParams(hash);

    // Written once for the sentence and the label, so that both show the same figure. The decimal
    // sign is that of the device here, not the player's as by default.
    const std::string rate = Wording::Rate(_interestRate, Culture::OfDevice());
    _summary->Init(_bank.name, _bank.logoPath);
    _descriptionLabel->SetText(Wording::Sentence("Popup/PopupLoanDetail/Loan/Description", {{"#RATE#", rate}}));
    _askedAmountLabel->SetText(Wording::Dollars(_chosenAmount));
    _interestRateLabel->SetText(rate);
    _durationLabel->SetText(Wording::Weeks(_durationWeek));
    _chargesLabel->SetText(Wording::Dollars(amountOf("loanCharges")));
    _totalCostLabel->SetText(Wording::Dollars(amountOf("totalCost")));
    _weeklyPaymentsLabel->SetText(Wording::Dollars(amountOf("weeklyPayments")));
    // An express loan has no such figure: the label is hidden, and the 0 written into it below is
    // not seen.
    _structuralFundsLabel->Object()->SetActive(_isMarket);
    _structuralFundsLabel->SetText(Wording::Dollars(_chosenSPAmount));
  }

  // Both calls answer with a LoanList, so one handler serves the two kinds. It is tied to
  // Disposable() because it uses this popup.
  void Sign() {
    const auto onSigned = [this](const APIJSON::FINANCES::LoanList& reply) { OnSigned(reply); };
    (_isMarket ? SendMFLoan() : DoExpressLoan()) | SubscribeWithDefaultErrorAndRetryPopup(Disposable(), onSigned);
  }

  FIELDS(MakeLoanDetailMenu, CVPopupStandard, _summary, _descriptionLabel, _askedAmountLabel, _interestRateLabel,
         _durationLabel, _chargesLabel, _totalCostLabel, _weeklyPaymentsLabel, _structuralFundsLabel)
  OPERATIONS(MakeLoanDetailMenu, Sign)

 private:
  Observable<APIJSON::FINANCES::LoanList> DoExpressLoan() const {
    // Sends no rate, unlike the market loan: the bank, the amount and the weeks are all that goes
    // out.
    return Api::FinanceCalls::ExpressLoan(WriteNumber(_bank.id), _chosenAmount, _durationWeek);
  }

  // In the field of the growth rate, the server gets the rate of interest here.
  Observable<APIJSON::FINANCES::LoanList> SendMFLoan() const {
    return Api::FinanceCalls::MarketLoan(WriteNumber(_bank.id), _chosenAmount, _durationWeek, _interestRate,
                                         static_cast<double>(_chosenSPAmount));
  }

  // A copy: closing the popups ends the request that holds the reply.
  void OnSigned(APIJSON::FINANCES::LoanList reply) const {
    // Made before the popups close, as it still reads a member of this one.
    const std::string title =
        Translation(_isMarket ? "Popup/PopupBankDetail/MFLoan/Name" : "Popup/PopupBankDetail/ExpressLoan/Name");
    Single<ResourcesContainer>().ActualizeResources();
    // From here on just the local title and the copied reply are used, since this popup may be
    // going away.
    CVPopupManager::CloseAllPopup();
    // Without an event there is nothing to deliver. The resources are refreshed and the popups
    // closed all the same.
    if (!reply.incomingEvent) return;
    // The event joins the list first, and then the overlay opens on it.
    Single<DataContainer>().AddEventToDeliveryList(*reply.incomingEvent);
    WaitingList::OpenDeliveryOverlayWithEvent(*reply.incomingEvent, reply.GetIrlDateTime(), title);
  }

  Ref<BankSummaryView> _summary;
  Ref<Engine::Label> _descriptionLabel;
  Ref<Engine::Label> _askedAmountLabel;
  Ref<Engine::Label> _interestRateLabel;
  Ref<Engine::Label> _durationLabel;
  Ref<Engine::Label> _chargesLabel;
  Ref<Engine::Label> _totalCostLabel;
  Ref<Engine::Label> _weeklyPaymentsLabel;
  Ref<Engine::Label> _structuralFundsLabel;  // with its caption below it

  APIJSON::FINANCES::Bank _bank;
  bool _isMarket = false;
  // What Sign sends, as InitWithParams found it. The structural amount stays 0 for an express
  // loan.
  std::int64_t _chosenAmount = 0;
  std::int64_t _chosenSPAmount = 0;
  int _durationWeek = 0;
  float _interestRate = 0;
};
COMPONENT(MakeLoanDetailMenu)

}  // namespace
