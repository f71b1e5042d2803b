// How often each of the player's liveries was bought, and how far the next reward is.
#include "game/api/ConsumeCalls.h"
#include "game/api/SkinCalls.h"
#include "game/foundation/images/ImageStorageExtensions.h"
#include "game/foundation/text/Dates.h"
#include "game/foundation/text/Texts.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/NumberedLists.h"
#include "game/ui/controls/UIGauge.h"
#include "game/ui/popups/CVPopupStandard.h"

namespace {

// Lists how often each of the player's liveries was sold, loaded page by page, with a gauge for
// the progress to the next reward. Initialising the popup selects the row layout, which empties
// the lists, resets the paging state and asks for the first page. A reply moves the page counter
// on, rewrites the gauge and appends its rows. Scrolling near the end asks for the next page until
// an empty one arrives or _maxPage is reached. The request handle, counter and end flag steer all
// of this, so they are reset together.
class LiverySalesElement : public Component {
 public:
  void Init(const APIJSON::SKINSSHOP::History& history) {
    ImageStorageExtensions::DisplayImageFromUrl(history.picture.GetDefaultResolution(), *skin);
    title->SetText(history.name);
    // A livery without a sale date gets "-", and GetDateTime is called only when there is a date.
    const std::string day =
        history.date ? CVTools::GetStringFormatedFromDateWithFormat("d", history.date.GetDateTime()) : "-";
    date->SetText(ReplaceAll(Translation("Popup/SoldLiveryHistory/LastSale"), "#DATE", day));
    soldCount->SetText(WriteNumber(history.purchaseCount));
  }

  FIELDS(LiverySalesElement, Component, skin, title, date, soldCount)

 private:
  Ref<Engine::RawImage> skin;
  Ref<Engine::Label> title;
  Ref<Engine::Label> date;
  Ref<Engine::Label> soldCount;
};
COMPONENT(LiverySalesElement)

class LiverySalesHistory : public CVPopupStandard {
  Ref<Engine::Label> start;
  Ref<Engine::Label> end;
  Ref<Engine::Label> current;
  Ref<Engine::Label> reward;
  Ref<UIGauge> nextLevelGauge;
  // ScrollChanged tests for equality with _pageIndex: at 1 nothing follows the first page, at 3
  // scrolling can still fetch pages 2 and 3.
  int _maxPage = 1;
  std::string orderBy;
  std::vector<ListData> _listData;
  Ref<Engine::Object> _noSales;

  FIELDS(LiverySalesHistory, CVPopupStandard, start, end, current, reward, nextLevelGauge, _maxPage, orderBy, _listData,
         _noSales)

  std::size_t _currentListData = 0;
  int _pageIndex = 0;  // the last one that has come
  bool _hasEnded = false;
  Subscription _request;
  LifetimeSlot _scrollListener;

  Helper::GridWithScrollView& Rows() { return _listData.at(_currentListData).Grid; }

  void Init() override {
    CVPopupStandard::Init();
    SelectLineModeData(ListDisplayMode::Horizontal);
  }

  void SelectLineModeData(ListDisplayMode displayMode) {
    for (std::size_t i = 0; i < _listData.size(); ++i) {
      if (_listData[i].ListDisplayMode == displayMode) _currentListData = i;
      // The chosen list is cleared as well, because its rows would otherwise stay beside those of
      // the new first page.
      _listData[i].Grid.Clear();
      _listData[i].Grid.SetActive(false);
    }
    Rows().SetActive(true);
    Rows().SetCustomSorting(&NumberedLists::ComesBefore);
    _scrollListener.Set(Rows().ScrollView().Changed().Add([this] { ScrollChanged(); }));
    // The pending request ends before the counter is reset; a late reply would otherwise raise
    // _pageIndex and add its rows to the emptied list.
    _request.End();
    _pageIndex = 0;
    _hasEnded = false;
    RequestHistory();
  }

  void ScrollChanged() {
    if (_request || _hasEnded || _pageIndex == _maxPage || LoaderUtil::AnyLoading()) return;
    if (NumberedLists::ScrollValue(Rows().ScrollView()) >= NumberedLists::NearTheEnd) RequestHistory();
  }

  void RequestHistory() {
    // The counter moves only on success. With _pageIndex at 2 this asks for page 3, and after a
    // failure the next attempt asks for page 3 again.
    _request = Api::SkinCalls::History(_pageIndex + 1, orderBy) |
               SubscribeWithDefaultErrorAndRetryPopup(
                   Disposable(),
                   [this](const APIJSON::SKINSSHOP::HistoryResult& reply) {
                     ++_pageIndex;
                     ShowGate(reply.gate);
                     AddRows(reply.history);
                   },
                   [this](const std::exception_ptr&) { Rows().ScrollView().Stop(); });
  }

  void ShowGate(const APIJSON::SKINSSHOP::Gate& gate) {
    start->SetText(Wording::Count(gate.start));
    end->SetText(Wording::Count(gate.end));
    current->SetText(
        ReplaceAll(Translation("Popup/SoldLiveryHistory/TotalSales"), "#COUNT", Wording::Count(gate.current)));
    reward->SetText(ReplaceAll(Translation("Popup/SoldLiveryHistory/Reward"), "#COUNT", Wording::Coins(gate.reward)));
    // A gate from 100 to 200 with 150 sales gives 50 / 100 = 0.5, shown as 50. Equal bounds give
    // 0, which avoids a division by zero.
    const float part = gate.start == gate.end
                           ? 0
                           : static_cast<float>(gate.current - gate.start) / static_cast<float>(gate.end - gate.start);
    nextLevelGauge->SetGaugeFill(part * 100, Wording::Count(gate.current));
  }

  void AddRows(const std::vector<APIJSON::SKINSSHOP::History>& history) {
    _hasEnded = history.empty();
    for (const auto& sales : history) {
      // The child count before the row is added becomes its number, so numbering runs on across
      // pages: with 20 children present, the next rows get 20 and 21.
      NumberedLists::Add<LiverySalesElement>(Rows(), *_listData[_currentListData].ItemPrefab,
                                             Rows().SceneObject().ChildCount())
          .Init(sales);
    }
    // This looks at the whole list, not the page: an empty later page leaves the notice hidden.
    _noSales->SetActive(Rows().IsEmpty());
    Rows().Sort();
    Engine::Rect::Of(Rows().SceneObject()).RebuildLayout();  // so that the list isn't near its end any more
  }
};
COMPONENT(LiverySalesHistory)

}  // namespace
