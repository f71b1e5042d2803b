// The ranking of all alliances. It opens on the page of the player's own, and pages from there in both directions.
#include "game/alliances/dashboard/ProfileLists.h"
#include "game/alliances/state/AlliancesExtensions.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/api/AlliancesCalls.h"
#include "game/ui/lists/ListFilterGroup.h"
#include "game/ui/lists/PaginatedData.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"

namespace {

using CV_JSON_Alliance::AllianceListBase;
using CV_JSON_Alliance::AllianceProfileRaw;
using LeaderboardFilter = FilterResult<LeaderboardSortValue>;

// The flag beside a sort value means ascending. The pair in DefaultValue is repeated in
// ResetInputFiedOnDefaultLeaderboardSort and in Refresh, so the three have to change together.
class AlliancesLeaderboardSortDropdown : public SortDropdown<LeaderboardSortValue> {
  static constexpr const char* RankingKey = "Alliances/Leaderboard/Filters/Ranking";
  static constexpr const char* RoutesKey = "Alliances/Leaderboard/Filters/Routes";
  static constexpr const char* UniqueRoutesKey = "Filters/UniqueRoutes";

  std::pair<LeaderboardSortValue, bool> DefaultValue() const override { return {LeaderboardSortValue::Ranking, false}; }
  std::vector<Item> GetOrderedItemList() const override {
    using enum LeaderboardSortValue;
    // Both directions of a sort share one key and differ in the arrow, so the order of this list
    // is the order of the choices offered.
    return {SortItem(Ranking, false, RankingKey, ArrowDown),
            SortItem(Ranking, true, RankingKey, ArrowUp),
            SortItem(Lines, false, RoutesKey, ArrowDown),
            SortItem(Lines, true, RoutesKey, ArrowUp),
            SortItem(UniqueLines, false, UniqueRoutesKey, ArrowDown),
            SortItem(UniqueLines, true, UniqueRoutesKey, ArrowUp)};
  }
};
COMPONENT(AlliancesLeaderboardSortDropdown)

class AlliancesLeaderboardFilterGroupController : public FilterGroupController<LeaderboardSortValue> {};
// Adds nothing to the template. It gives this instance a name under which it can be registered and
// referred to by the list data.
COMPONENT(AlliancesLeaderboardFilterGroupController)

// The order that this list begins with is not the one called Default.
class ResetInputFiedOnDefaultLeaderboardSort : public ResetInputFieldOnDefaultSortValue<LeaderboardSortValue> {
  void OnStart() override {
    Object()->RequireDownward<AlliancesLeaderboardSortDropdown>(true).Filter() |
        Subscribe(Lifetime(), [this](const std::pair<LeaderboardSortValue, bool>& sort) {
          // Only the descending ranking resets the field. Ranking in ascending order, or a sort by
          // routes, leaves the typed text in place.
          if (sort == std::pair(LeaderboardSortValue::Ranking, false)) ResetInputField();
        });
  }
};
COMPONENT(ResetInputFiedOnDefaultLeaderboardSort)

class AlliancesPaginatedLeaderboardListData : public PaginatedDataList<AllianceProfileRaw, AllianceListBase> {
 public:
  // A request for focus is an event without a value. The adapter below the list data answers it,
  // since it owns the rows and can find the player's own among them.
  Observable<Unit> FocusAirlineAlliance() const { return _focus; }
  void SetFocusOnPlayerAlliance() { _focus.Next(); }

  FIELDS(AlliancesPaginatedLeaderboardListData, PaginatedDataList, _filterGroupController, _rankingScreenElement,
         _noResult)

 private:
  void OnStart() override {
    PaginatedDataList::OnStart();
    // Visibility of the ranking's screen switches the callbacks, apart from enabling, which
    // governs the data itself.
    _rankingScreenElement->IsVisible() |
        Subscribe(Lifetime(), [this](bool isVisible) { isVisible ? ActivateCallbacks() : DeactivateCallbacks(); });
    // Whether there is a result can be told only once a page has arrived, so the notice is decided
    // here and merely hidden in Refresh.
    ObserveAddPage() | Subscribe(Lifetime(), [this] { _noResult->SetActive(_dataList->Count() == 0); });
  }
  // It is emptied while it is hidden. Before the controls have spoken, the sort is Default, which none of them offers.
  void OnEnabled() override {
    PaginatedDataList::OnEnabled();
    _filterGroupController->FilterResultProperty() |
        Where([](const LeaderboardFilter& filter) { return filter.SortValue != LeaderboardSortValue::Default; }) |
        Subscribe(EnabledLifetime(), [this](const LeaderboardFilter& filter) { Refresh(filter); });
  }
  void OnDisabled() override { Clear(); }

  void Refresh(const LeaderboardFilter& filter) {
    // The filter is stored before anything is requested, because GetCallForPage reads it. Clearing
    // comes next, so that rows of the former order do not mix with the new ones.
    _filter = filter;
    Clear();
    _noResult->SetActive(false);
    // Any other order starts at page 1, as the page of the player's alliance is fetched for the
    // default ranking alone.
    if (filter != LeaderboardFilter{LeaderboardSortValue::Ranking, false}) return RequestData(1, PagePosition::End);
    RequestInitialData();
    // If the reply is not in yet, the adapter finds no rows and ignores this request.
    // GetInitialCall asks once more after the reply.
    SetFocusOnPlayerAlliance();
  }

  std::vector<AllianceProfileRaw> SelectDataListFromBaseMessage(const AllianceListBase& reply) const override {
    return reply.alliances;
  }
  Observable<AllianceListBase> GetInitialCall() override {
    // The request for focus waits for the completed call and then for the recycler to update its
    // views, since scrolling needs the new rows in place. A failed call does not complete, so it
    // asks for no focus.
    return Api::AlliancesCalls::AllianceListFromPlayerAlliancePage() | Engine::DoOnCompleted([this] {
             RecyclerView->AddPostUpdateViewsCall(
                 Action(this, &AlliancesPaginatedLeaderboardListData::SetFocusOnPlayerAlliance));
           });
  }
  // The direction is left unnamed because the index already says which page is wanted. Order and
  // typed text come from _filter, so all pages of one list belong to the same query.
  Observable<AllianceListBase> GetCallForPage(int pageIndex, PagePosition) override {
    return Api::AlliancesCalls::AlliancesRanking(pageIndex, _filter.SortValue, _filter.Ascending,
                                                 _filter.InputFieldValue);
  }

  Ref<AlliancesLeaderboardFilterGroupController> _filterGroupController;
  Ref<ScreenElement> _rankingScreenElement;
  Ref<Engine::Object> _noResult;
  Subject<Unit> _focus;
  LeaderboardFilter _filter{LeaderboardSortValue::Default, true};
};
COMPONENT(AlliancesPaginatedLeaderboardListData)

class AlliancesLeaderboardListAdapter : public AllianceProfileAdapter {
  int _rowsAbovePlayerAlliance = 1;
  FIELDS(AlliancesLeaderboardListAdapter, AllianceProfileAdapter, _rowsAbovePlayerAlliance)

  std::int64_t PlayerAllianceId() const override { return TheStore<AlliancesMyAllianceDataScriptable>().AllianceId(); }

  void OnCreated() override {
    AllianceProfileAdapter::OnCreated();
    // The adapter has to lie under the list data in the layout, since it looks upward for it.
    Object()->RequireUpward<AlliancesPaginatedLeaderboardListData>().FocusAirlineAlliance() |
        Subscribe(Lifetime(), [this] { SetFocusOnPlayerAlliance(); });
  }

  void SetFocusOnPlayerAlliance() {
    if (!RecyclerView() || _items.Empty()) return;
    const auto own = std::ranges::find_if(_items, [this](const auto& row) { return row->Id == PlayerAllianceId(); });
    const int index = own == _items.end() ? -1 : static_cast<int>(own - _items.begin());
    // With the own alliance at index 25 and one row above, the list scrolls to 24. At index 0 the
    // result would be -1, and for an alliance not among the rows -2; both become 0, the top.
    RecyclerView()->ScrollToPosition(std::max(index - _rowsAbovePlayerAlliance, 0));
  }
};
COMPONENT(AlliancesLeaderboardListAdapter)

class TrackCloseRankingScreenButton : public BaseButton {
  void OnClick() override { AllianceTracking::TrackCloseRankingPanelFromCrossButton(); }
};
COMPONENT(TrackCloseRankingScreenButton)

}  // namespace
