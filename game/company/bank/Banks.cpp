// "Bank", the list of the banks, and "Bank Detail", what one of them offers.
#include "engine/assets/Asset.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/FixedRows.h"
#include "game/company/bank/BankSummary.h"
#include "game/foundation/text/Wording.h"
#include "game/foundation/utils/ListElement.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"

namespace Bank::BankList {
namespace {

namespace FINANCES = APIJSON::FINANCES;

// Which research opens which bank.
class BankResearchCodeData : public Engine::Asset {
 public:
  // One row of the table. The quoted names are the keys under which the asset's data holds the two
  // numbers.
  struct Element {
    int Id = 0;
    int ResearchCode = 0;
    FIELDS(Element, void, (Id, "id"), (ResearchCode, "researchCode"))
  };

  // Searches the rows in order, so the first one counts if an id stands there twice. A bank
  // without a row gives -1, which is no position in the table but the answer for "not listed".
  int GetResearchCode(int id) const {
    const auto found = std::ranges::find(_elements, id, &Element::Id);
    return found == _elements.end() ? -1 : found->ResearchCode;
  }

  FIELDS(BankResearchCodeData, Engine::Asset, _elements)

 private:
  std::vector<Element> _elements;
};
ASSET(BankResearchCodeData)

// ---------------------------------------------------------------- The list

class BankEntry : public ListElement {
 public:
  // The row keeps copies of all three, because a tap comes long after the reply has been handled.
  // The score and the flag belong to the airline and are the same for each row; only the bank
  // differs.
  void SetBank(const FINANCES::Bank& bank, const FINANCES::AirlineScoresInStockMarket& marketScore,
               bool isStructuralProfitCalculated) {
    _bank = bank;
    _scoreInMarket = marketScore;
    _isStructuralProfitCalculated = isStructuralProfitCalculated;
    _summary->Init(bank);
    _expressLoanLabel->SetText(Wording::Dollars(bank.expressLoanMaxAmountAvailable));
    _marketLoanLabel->SetText(Wording::Dollars(bank.maxStockMarketLoan));
    _stateSwitcher->SetState(bank.isUnlocked ? UIStateSwitcher::State::Normal : UIStateSwitcher::State::Locked);
  }

  void OpenBankDetail() {
    // BankDetail::InitWithParams reads these three keys with the same types, so a change of name
    // or type here has to be made there too. The popup gets the bank as the list knew it and asks
    // the server for nothing when it opens.
    PopupOpener::HashOpenBankDetail(
        {{"bank", _bank}, {"score", _scoreInMarket}, {"isStructuralProfitCalculated", _isStructuralProfitCalculated}});
  }
  void GoToRD() {
    PopupOpener::HashOpenResearchCenter({{"researchCode", _bankResearchData->GetResearchCode(_bank.id)}});
  }

  FIELDS(BankEntry, ListElement, _bankResearchData, _summary, _expressLoanLabel, _marketLoanLabel, _stateSwitcher)
  OPERATIONS(BankEntry, OpenBankDetail, GoToRD)

 private:
  Ref<BankResearchCodeData> _bankResearchData;
  Ref<BankSummaryView> _summary;
  Ref<Engine::Label> _expressLoanLabel;
  Ref<Engine::Label> _marketLoanLabel;
  Ref<UIStateSwitcher> _stateSwitcher;

  FINANCES::Bank _bank;
  FINANCES::AirlineScoresInStockMarket _scoreInMarket;
  bool _isStructuralProfitCalculated = false;
};
COMPONENT(BankEntry)

class BankUpdater : public CVPopupStandard {
  FIELDS(BankUpdater, CVPopupStandard, _bankGrid, _row, _noBank)

  void Init() override {
    CVPopupStandard::Init();
    // The subscription hangs on Disposable(), since the handler holds a bare pointer to this
    // popup. Rows appear when the reply arrives, through Show.
    Api::FinanceCalls::Bank() | SubscribeWithDefaultErrorAndRetryPopup(
                                    Disposable(), [this](const FINANCES::BankResponse& reply) { Show(reply); });
  }

  // Rows are added when there are too few and are not removed. After a reply of 5 banks, one of 3
  // reuses the first three rows and hides the other two; one of 7 adds two more.
  void Show(const FINANCES::BankResponse& reply) {
    while (_banks.size() < reply.list.size()) _banks.emplace_back(_bankGrid.AddSceneObject<BankEntry>(*_row));
    // The lambda runs just for indexes below the size of the list, so reply.list[i] is in range
    // even when there are more rows than banks.
    FillFixedRows(_banks, reply.list.size(), [&](BankEntry& row, std::size_t i) {
      row.Object()->SetName(WriteNumber(i));
      row.SetBank(reply.list[i], reply.airlineScoresInStockMarket, reply.isStructuralProfitCalculated);
      row.EndLoading();
    });
    _noBank->SetActive(reply.list.empty());
    // Comes last, when it is settled which rows are visible.
    _bankGrid.ResetPosition();
  }

  Helper::GridWithScrollView _bankGrid;
  Ref<Engine::Object> _row;
  Ref<Engine::Object> _noBank;
  // The rows made so far, hidden ones included, so its size may exceed the number of banks in the
  // latest reply.
  std::vector<Ref<BankEntry>> _banks;
};
COMPONENT(BankUpdater)

// ---------------------------------------------------------------- One bank

class BankDetail : public CVPopupStandard {
 public:
  void InitWithParams(const Parameters& hash) override {
    _bank = hash.Get<FINANCES::Bank>("bank");
    _stockMarketScore = hash.Get<FINANCES::AirlineScoresInStockMarket>("score");
    _isStructuralProfitCalculated = hash.Get<bool>("isStructuralProfitCalculated");
    // The name itself goes in here, not a translation key.
    HeaderInfo().HeaderMainCategoryTranslationKey = _bank.name;
    CVPopupStandard::InitWithParams(hash);

    _summary->Init(_bank);
    _expressLoanAvailableLabel->SetText(Wording::Dollars(_bank.expressLoanMaxAmountAvailable));
    _marketLoanAvailableLabel->SetText(Wording::Dollars(_bank.maxStockMarketLoan));

    // At least one whole dollar must be on offer. With 0 the button is off and the lock is shown.
    const bool lendsExpress = _bank.expressLoanMaxAmountAvailable >= 1;
    _makeExpressLoanButton->SetInteractable(lendsExpress);
    _lockedExpressLoan->SetActive(!lendsExpress);
    // The market loan needs both the unlocking and an amount. Locked: button off, lock shown.
    // Unlocked with 0 left: button off, with both the lock and _maxMarketLoan shown. Unlocked with
    // 50,000: button on, both hidden.
    const bool lendsOnMarket = _bank.appointmentUnlocked && _bank.maxStockMarketLoan >= 1;
    _makeMarketLoanButton->SetInteractable(lendsOnMarket);
    _lockedMarketLoan->SetActive(!lendsOnMarket);
    // Tells an exhausted limit from a bank that is still locked, as the lock alone looks the same
    // for both.
    _maxMarketLoan->SetActive(_bank.appointmentUnlocked && !lendsOnMarket);
    // Depends on the unlocking alone, so that running loans can still be looked at when no more
    // can be borrowed.
    _marketLoanListButton->SetInteractable(_bank.appointmentUnlocked);
    _lockedMarketLoanList->SetActive(!_bank.appointmentUnlocked);
  }

  void MakeExpressLoan() { PopupOpener::HashOpenBankEmprunt({{"catName", LoanType::Express}, {"bank", _bank}}); }
  void MakeMFLoan() {
    // "catName" says which form to open. The market form also reads the score and the flag when it
    // is displayed, which the express form does without.
    PopupOpener::HashOpenBankEmprunt({{"catName", LoanType::Market},
                                      {"bank", _bank},
                                      {"stockMarketScore", _stockMarketScore},
                                      {"isStructuralProfitCalculated", _isStructuralProfitCalculated}});
  }
  void DisplayExpressLoans() { DisplayLoans(LoanType::Express); }
  void DisplayMFLoans() { DisplayLoans(LoanType::Market); }

  FIELDS(BankDetail, CVPopupStandard, _summary, _expressLoanAvailableLabel, _marketLoanAvailableLabel,
         _makeExpressLoanButton, _makeMarketLoanButton, _marketLoanListButton, _lockedExpressLoan, _lockedMarketLoan,
         _lockedMarketLoanList, _maxMarketLoan)
  OPERATIONS(BankDetail, MakeExpressLoan, MakeMFLoan, DisplayExpressLoans, DisplayMFLoans)

 private:
  // Both lists share this popup and differ by "loanType". It gets the id, name and logo of the
  // bank instead of the whole record.
  void DisplayLoans(const char* loanType) const {
    PopupOpener::HashOpenBankLoanList(
        {{"loanType", loanType}, {"bankID", _bank.id}, {"bankName", _bank.name}, {"logoPicturePath", _bank.logoPath}});
  }

  Ref<BankSummaryView> _summary;
  Ref<Engine::Label> _expressLoanAvailableLabel;
  Ref<Engine::Label> _marketLoanAvailableLabel;
  Ref<Engine::Button> _makeExpressLoanButton;
  Ref<Engine::Button> _makeMarketLoanButton;
  Ref<Engine::Button> _marketLoanListButton;
  Ref<Engine::Object> _lockedExpressLoan;
  Ref<Engine::Object> _lockedMarketLoan;
  Ref<Engine::Object> _lockedMarketLoanList;
  Ref<Engine::Object> _maxMarketLoan;

  FINANCES::Bank _bank;
  FINANCES::AirlineScoresInStockMarket _stockMarketScore;
  bool _isStructuralProfitCalculated = false;
};
COMPONENT(BankDetail)

}  // namespace
}  // namespace Bank::BankList
