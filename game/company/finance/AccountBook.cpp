// The ledger as a table: seven periods, three at a time.
#include <map>

#include "engine/ui/ScrollView.h"
#include "game/api/Analytics.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/FinanceCalls.h"
#include "game/company/finance/AccountBookData.h"
#include "game/company/finance/Amounts.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/footers/FooterLists.h"
#include "game/ui/micro/ErrorPopup.h"
#include "game/ui/micro/HomePopupManager.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/world/ResourcesContainer.h"

namespace Finance {
namespace {

// The period that each column shows, from the left, by its distance from the present one.
constexpr int NoPeriod = -1;
using BookPage = std::array<int, 3>;

class AccountBookLeftElement : public Component {
 public:
  void Init(std::string_view value, bool showBackground) {
    label->SetText(value);
    background->SetActive(showBackground);
  }
  void Show(bool show) { Object()->SetActive(show); }

  FIELDS(AccountBookLeftElement, Component, label, background)

 private:
  Ref<Engine::Label> label;
  Ref<Engine::Object> background;
};
COMPONENT(AccountBookLeftElement)

class AccountBookMiddleElement : public Component {
 public:
  // Each column looks up its own distance in the page: with {5, 4, 3} the cells show values[5],
  // values[4] and values[3] from left to right. The smaller of the two sizes limits the loop, so a
  // scene with fewer labels is never overrun.
  void Init(const AccountBookData::Amounts& values, const BookPage& page, bool showBackground) {
    for (std::size_t column = 0; column < std::min(Items.size(), page.size()); ++column) {
      const int offset = page[column];
      // NoPeriod has to be caught before the cast below, which would turn -1 into a huge index. A
      // list shorter than the page's distances, even an empty one, just leaves cells blank.
      if (offset == NoPeriod || offset >= std::ssize(values)) {
        Items[column]->SetText("");
      } else {
        ShowAmount(*Items[column], values[static_cast<std::size_t>(offset)], CVColors::BaseColor);
      }
    }
    background->SetActive(showBackground);
  }
  void Show(bool show) { Object()->SetActive(show); }

  FIELDS(AccountBookMiddleElement, Component, (Items, "items"), background)

 private:
  std::vector<Ref<Engine::Label>> Items;
  Ref<Engine::Object> background;
};
COMPONENT(AccountBookMiddleElement)

// Rows are made as they are needed, and hidden when they aren't.
template <class Element, class Fill>
void ShowRows(std::vector<Ref<Element>>& rows, std::size_t count, const Element& model, Object& grid, Fill fill) {
  while (rows.size() < count) rows.emplace_back(Engine::Copy(model, &grid));
  // Goes over the rows already made, not just the first `count`: if ten exist and seven are
  // needed, rows 7 to 9 must be hidden or they would keep showing an earlier period's lines.
  for (std::size_t k = 0; k < rows.size(); ++k) {
    rows[k]->Show(k < count);
    // Rows 0, 2, 4 and so on get the background. Titles and values use the same rule, so the
    // stripes run through both grids.
    if (k < count) fill(*rows[k], k, k % 2 == 0);
  }
}

// The popup itself. A choice in the footer sets _parameters and _page, LoadAccounting then takes
// the data from the cache or asks the server, and ProcessData draws the table from them. Turning a
// page takes the same path, only without changing the parameters.
class AccountBook : public CVPopupStandard {
 public:
  void Init() override {
    CVPopupStandard::Init();
    // Has to come before LoadAccounting, so that a newly opened popup asks the server again and
    // doesn't show amounts worked out from an older balance.
    _accountDataCache.clear();
    CV::SendEvent("OpenAccounting");
    RefreshNavigationButtons();
    LoadAccounting();
  }
  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    ListenToFooter();
  }

  void NextPage() { TurnTo(_page + 1); }
  void PreviousPage() { TurnTo(_page - 1); }

  FIELDS(AccountBook, CVPopupStandard, _scrollView, _leftRow, _leftGrid, _middleRow, _middleGrid, _dates,
         _dateSpriteLabels, _dateParents, _nextButtonObject, _prevButtonObject, _balanceLeft, _balance, _product,
         _costs)
  OPERATIONS(AccountBook, NextPage, PreviousPage)

 private:
  using RequestParameters = AccountBookData::RequestParameters;

  static constexpr const char* HistoryType = "history";
  static constexpr const char* DailyParameter = "daily";
  static constexpr const char* WeeklyParameter = "weekly";
  static constexpr const char* MonthlyParameter = "monthly";
  static constexpr const char* DefaultType = HistoryType;
  static constexpr const char* DefaultParameter = DailyParameter;
  static constexpr const char* HistoryTitleKey = "Popup/PopupAccountBook/Historique";
  static constexpr const char* ForecastTitleKey = "Popup/PopupAccountBook/Prevision";
  static constexpr int LastPageIndex = 2;
  // Time runs from left to right, so the present (0) is the last cell of the last page. Seven
  // periods don't fill nine cells, and the two blanks fall before the oldest one.
  static constexpr BookPage HistoryDateOffsetsPerPage[] = {{NoPeriod, NoPeriod, 6}, {5, 4, 3}, {2, 1, 0}};
  // The mirror image: the present comes first, and the blanks follow the farthest period.
  static constexpr BookPage ForecastDateOffsetsPerPage[] = {{0, 1, 2}, {3, 4, 5}, {6, NoPeriod, NoPeriod}};

  bool IsHistory() const { return _parameters.IsHistory(); }
  // _page is used as an index without a check here; TurnTo keeps it between 0 and LastPageIndex.
  // The tables are static, so the reference stays valid.
  const BookPage& CurrentDateOffsets() const {
    return (IsHistory() ? HistoryDateOffsetsPerPage : ForecastDateOffsetsPerPage)[_page];
  }

  // ---------------------------------------------------------------- What is asked for

  void SetFooter() override {
    CVPopupStandard::SetFooter();
    ListenToFooter();
  }
  void Clean() override {
    CVPopupStandard::Clean();
    // The listener captures `this`, so it is dropped here; SetFooter and StartAfterReset set it
    // again.
    _footerListener.Clear();
  }
  void ListenToFooter() {
    _footerListener.Set(FooterSelectAccountBookParametersButton::OnAccountBookParametersChanged().Add(
        [this](const std::string& type, const std::string& period) {
          OnAccountBookParametersChanged({type, period});
        }));
  }

  void OnAccountBookParametersChanged(RequestParameters parameters) {
    // Must come before _parameters changes: a reply is filed under the parameters in force when it
    // arrives, so a late daily reply would otherwise be cached as the weekly one.
    _request.Clear();
    _parameters = std::move(parameters);
    HeaderInfo().HeaderTitleTranslationKey = IsHistory() ? HistoryTitleKey : ForecastTitleKey;
    SetHeader();
    // Starts on the page that holds the present period: the last of a history, the first of a
    // forecast.
    TurnTo(IsHistory() ? LastPageIndex : 0);
  }

  // Page numbers beyond either end are clamped, so the callers needn't check. A reply covers all
  // the pages, and once it is cached a turn only redraws.
  void TurnTo(int page) {
    _page = std::clamp(page, 0, LastPageIndex);
    RefreshNavigationButtons();
    LoadAccounting();
  }
  void RefreshNavigationButtons() {
    _nextButtonObject->SetActive(_page < LastPageIndex);
    _prevButtonObject->SetActive(_page > 0);
  }

  void LoadAccounting() {
    const auto cached = _accountDataCache.find(_parameters);
    // The key is the pair of kind and period, so a daily history and a daily forecast are cached
    // apart.
    cached == _accountDataCache.end() ? StartAccountingRequest() : ProcessData(cached->second);
  }
  void StartAccountingRequest() {
    // Nothing is cached for these parameters at this point, so after a timeout the popup closes
    // along with the error message.
    Api::FinanceCalls::Accounting(_parameters.typeAccounting, _parameters.periodAccounting) | HandleTimeout([] {
      ErrorPopup::DisplayConnectionError({});
      HomePopupManager::ErrorPopup()->AddActionOnClose([] { CVPopupManager::ClosePopup(); });
    }) | SubscribeWithDefaultError(_request, [this](const APIJSON::FINANCES::AccountingBookResult& reply) {
      OnAccountingRequestFinished(reply);
    });
  }
  void OnAccountingRequestFinished(const APIJSON::FINANCES::AccountingBookResult& reply) {
    // Makes the entry if there is none. A map doesn't move its entries, so the reference holds
    // until the end of the method.
    AccountBookData& data = _accountDataCache[_parameters];
    // Init reads the kind from Parameters to tell which way the periods run, so they must be set
    // first.
    data.Parameters = _parameters;
    data.Init(reply, Single<ResourcesContainer>().Dollars.Value());
    Single<ResourcesContainer>().ActualizeResources();  // the header above shows the same balance
    ProcessData(data);
  }

  // ---------------------------------------------------------------- The table

  void ProcessData(const AccountBookData& data) {
    const BookPage& page = CurrentDateOffsets();
    _costs->SetText(data.Charges);
    _product->SetText(data.Products);
    RefreshDates(data.Today);
    // The balance has its own title and row outside the two grids; both are hidden when there are
    // no balances.
    _balanceLeft->SetActive(!data.Balances.empty());
    _balance->Show(!data.Balances.empty());
    _balance->Init(data.Balances, page, false);
    // Titles and values are matched by index alone. AccountBookData::Init adds one of each per
    // row, which keeps the two grids level.
    ShowRows(_leftElements, data.Translations.size(), *_leftRow, *_leftGrid,
             [&](auto& row, std::size_t k, bool isShaded) { row.Init(data.Translations[k], isShaded); });
    ShowRows(_middleElements, data.Values.size(), *_middleRow, *_middleGrid,
             [&](auto& row, std::size_t k, bool isShaded) { row.Init(data.Values[k], page, isShaded); });
    _scrollView->SetPlace({0, 1});
  }

  void RefreshDates(const DateTime& today) {
    for (std::size_t column = 0; column < _dateParents.size(); ++column) {
      // With more columns in the scene than a page has cells, at() throws instead of reading past
      // the array.
      const int offset = CurrentDateOffsets().at(column);
      _dateParents[column]->SetActive(offset != NoPeriod);
      _dates.at(column)->SetText(offset == NoPeriod ? "" : DateOf(offset, today));
      if (offset != NoPeriod) _dateSpriteLabels.at(column)->SetText(PeriodLabelOf(offset));
    }
  }
  // A distance becomes a step back in a history and ahead in a forecast. From 20 March, distance 2
  // in a weekly history gives -14 days, 6 March; in a monthly forecast it gives 20 May. Months are
  // added as such because their lengths differ.
  std::string DateOf(int offset, const DateTime& today) const {
    const int steps = IsHistory() ? -offset : offset;
    const std::string& period = _parameters.periodAccounting;
    const DateTime date = period == MonthlyParameter ? today.AddMonths(steps)
                                                     : today.AddDays(period == WeeklyParameter ? 7 * steps : steps);
    return date.ToString(LocalizationHelper::IsEnglish() ? "MM/dd/yyyy" : "dd/MM/yyyy");
  }
  std::string PeriodLabelOf(int offset) const {
    const std::string& period = _parameters.periodAccounting;
    const char* key = period == MonthlyParameter  ? "Popup/PopupAccountBook/Entete/Monthly2"
                      : period == WeeklyParameter ? "Popup/PopupAccountBook/Entete/Weekly2"
                                                  : "Popup/PopupAccountBook/Entete/Daily2";
    // Distance 3 ends in "-3" in a history and "+3" in a forecast; the present ends in a plain
    // "0".
    return Format("{0}{1}{2}", Translation(key), offset == 0 ? "" : IsHistory() ? "-" : "+", offset);
  }

  Ref<Engine::ScrollView> _scrollView;  // of titles and values
  Ref<AccountBookLeftElement> _leftRow;
  Ref<Engine::Object> _leftGrid;
  Ref<AccountBookMiddleElement> _middleRow;
  Ref<Engine::Object> _middleGrid;
  // These three lists run in parallel: the same index is the same column, and RefreshDates relies
  // on it.
  std::vector<Ref<Engine::Label>> _dates;
  std::vector<Ref<Engine::Label>> _dateSpriteLabels;
  std::vector<Ref<Engine::Object>> _dateParents;
  Ref<Engine::Object> _nextButtonObject;
  Ref<Engine::Object> _prevButtonObject;
  Ref<Engine::Object> _balanceLeft;
  Ref<AccountBookMiddleElement> _balance;
  Ref<Engine::Label> _product;
  Ref<Engine::Label> _costs;

  // Fits the default parameters below: a history opens on its last page, where the present is.
  int _page = LastPageIndex;
  RequestParameters _parameters{DefaultType, DefaultParameter};
  std::map<RequestParameters, AccountBookData> _accountDataCache;
  // These only grow; ShowRows hides what a shorter table doesn't need.
  std::vector<Ref<AccountBookLeftElement>> _leftElements;
  std::vector<Ref<AccountBookMiddleElement>> _middleElements;
  Engine::Lifetime _request;
  LifetimeSlot _footerListener;
};
COMPONENT(AccountBook)

}  // namespace
}  // namespace Finance
