// The paged lists of the join screen: all alliances, those of a country, and those that have invited the player.
#include "game/alliances/dashboard/ProfileLists.h"
#include "game/alliances/join/Filters.h"
#include "game/alliances/join/ShownAlliance.h"
#include "game/alliances/map/Panels.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/api/AlliancesCalls.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/utils/PlayerPref.h"
#include "game/ui/lists/PaginatedData.h"
#include "game/ui/navigation/BaseControls.h"

namespace {

using CV_JSON_Alliance::AllianceListBase;
using CV_JSON_Alliance::AllianceProfileRaw;
using Models::Alliance::AllianceProfile;

// ---------------------------------------------------------------- Pages

class JoinListData : public PaginatedDataList<AllianceProfileRaw, AllianceListBase> {
 public:
  // The server has answered, and nothing is left of what it said.
  Observable<bool> IsEmpty() const {
    // A list that has just been cleared is empty too, so emptiness counts only together with an
    // answer; otherwise the message would show while a request is still under way.
    return CombineLatest(_hasAnswer, ObserveCollectionChanges(_dataList->Collection())) |
           Map([](bool hasAnswer, const auto& list) { return hasAnswer && list.Empty(); });
  }
  void Clear() override {
    // The flag falls first. If the rows went before it, IsEmpty() would be true for a moment.
    _hasAnswer.SetValue(false);
    PaginatedDataList::Clear();
  }

 protected:
  void OnCreated() override {
    PaginatedDataList::OnCreated();
    ObserveAddPage() | Subscribe(Lifetime(), [this] { _hasAnswer.SetValue(true); });
  }
  void OnDisabled() override { Clear(); }
  std::vector<AllianceProfileRaw> SelectDataListFromBaseMessage(const AllianceListBase& reply) const override {
    return reply.alliances;
  }

  // A screen that has just come has set its filters by then.
  template <class Result>
  static Observable<Result> Settled(const JoinFilterGroupController<Result>& filters) {
    // NotNull() passes over the time before the first record. The debounce keeps just the last of
    // several records made in quick succession, so footer, country and order set together cost one
    // request, not three.
    return filters.FilterResultProperty() | NotNull() | Debounce(Frames(1)) | Engine::DelaySubscription(Frames(1));
  }

 private:
  Property<bool> _hasAnswer;
};

// Unfiltered it begins on any page and goes round, so that not everybody finds the same alliances first.
class AlliancesPaginatedJoinSearchListData : public JoinListData {
  using Filter = AlliancesJoinAllianceListFilterResult;

  void OnEnabled() override {
    JoinListData::OnEnabled();
    Settled(Object()->RequireUpward<AlliancesJoinAllianceListFilterGroupController>(true)) |
        Subscribe(EnabledLifetime(), [this](const Filter& filter) { Refresh(filter); });
  }

  void Refresh(const Filter& filter) {
    // Kept before the request goes out, since GetCallForPage() reads it, for later pages too.
    _filter = filter;
    Clear();
    // Compared with a default record of the same order, so the order alone is no filter: with just
    // Ascending changed the list still begins on a random page, while a record with a country in
    // it is searched from page 1.
    if (filter == Filter{.Ascending = filter.Ascending}) {
      // An earlier filtered search may have left a plain paging system here.
      PagingSystem = ConstructPagingSystem();
      return RequestInitialData();
    }
    PagingSystem = std::make_unique<::PagingSystem>();
    RequestData(1, PagePosition::End);
  }

  std::unique_ptr<IPagingSystem> ConstructPagingSystem() const override {
    return std::make_unique<CyclicPagingSystem>();
  }
  Observable<AllianceListBase> GetInitialCall() override { return Api::AlliancesCalls::AllianceListRandomPage(); }
  Observable<AllianceListBase> GetCallForPage(int pageIndex, PagePosition) override {
    return Api::AlliancesCalls::AlliancesSearch(pageIndex, _filter);
  }

  Filter _filter;
};
COMPONENT(AlliancesPaginatedJoinSearchListData)

class AlliancesPaginatedPropositionListData : public JoinListData {
  using Filter = AlliancesJoinAlliancePropositionListFilterResult;

  void OnEnabled() override {
    JoinListData::OnEnabled();
    Settled(Object()->RequireUpward<AlliancesJoinAlliancePropositionListFilterGroupController>(true)) |
        Subscribe(EnabledLifetime(), [this](const Filter& filter) {
          // Unlike the search above, invitations begin at page 1 whatever the filter holds.
          _filter = filter;
          Clear();
          RequestData(1, PagePosition::End);
        });
  }

  Observable<AllianceListBase> GetInitialCall() override { return GetCallForPage(1, PagePosition::End); }
  Observable<AllianceListBase> GetCallForPage(int pageIndex, PagePosition) override {
    return Api::AlliancesCalls::AlliancesProposition(pageIndex, _filter);
  }

  Filter _filter;
};
COMPONENT(AlliancesPaginatedPropositionListData)

class AlliancesJoinSearchAndPropositionListAdapter : public AllianceProfileAdapter {
  std::int64_t PlayerAllianceId() const override { return -1; }

  void OnStart() override {
    AllianceProfileAdapter::OnStart();
    TheStore<SelectedAlliance>().LinkToReactiveCollection(Lifetime(), Items());
  }
};
COMPONENT(AlliancesJoinSearchAndPropositionListAdapter)

class AlliancesNoAllianceInListMessageView : public Component {
 public:
  FIELDS(AlliancesNoAllianceInListMessageView, Component, _list)

 private:
  void OnCreated() override {
    // Lifetime() and not EnabledLifetime(): the view switches its own object off, and a
    // subscription that ended with that could not switch it on again.
    _list->IsEmpty() | Subscribe(Lifetime(), [this](bool isEmpty) { Object()->SetActive(isEmpty); });
  }

  Ref<JoinListData> _list;
};
COMPONENT(AlliancesNoAllianceInListMessageView)

class AlliancesNoPropositionMessageView : public AlliancesNoAllianceInListMessageView {};
COMPONENT(AlliancesNoPropositionMessageView)

// ---------------------------------------------------------------- Invitations

class AlliancesJoinPropositionDetailsToggle : public BaseToggle {
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesJoinPropositionDetailsToggle, BaseToggle, _screenElement)

  void OnCreated() override {
    BaseToggle::OnCreated();
    // The details can also be closed without a tap on this toggle. It then goes off by itself, or
    // the row would still look opened.
    _screenElement->IsInStack().Changes() | WhereFalse() | Subscribe(Lifetime(), [this] { SetOn(false, false); });
  }
  void OnValueChanged(bool isOn) override {
    // Switching on puts this row's alliance into the shared store, where the chip below sees it;
    // switching off empties the store.
    TheStore<AlliancesProfileDataScriptables>().SetAlliance(isOn ? GetModelHolder(this).Cast<AllianceProfile>().Model()
                                                                 : nullptr);
  }
};
COMPONENT(AlliancesJoinPropositionDetailsToggle)

// Marks an invitation until its details have been opened once.
class AlliancesJoinPropositionItemChipView : public Component {
  void OnCreated() override {
    CombineLatest(GetModelObservableNotNull<AllianceProfile>(this),
                  TheStore<AlliancesProfileDataScriptables>().AllianceProfileDataProperty()) |
        Subscribe(Lifetime(), [this](const Ptr<AllianceProfile>& own, const Ptr<AllianceProfile>& shown) {
          // One number is kept for each alliance: id 42 has the key AlliancePropositionChip42,
          // with 0 until it is opened and 1 from then on.
          const PlayerPrefInt wasOpened = PlayerPref::Int(Format("AlliancePropositionChip{0}", own->Id), 0);
          // Written before it is read back, so the chip goes in the same pass in which the details
          // open. With no alliance shown the other side is null and cannot match this row's model.
          if (Same(own, shown)) wasOpened.SetValue(1);
          Object()->SetActive(wasOpened.Value() != 1);
        });
  }
};
COMPONENT(AlliancesJoinPropositionItemChipView)

class AlliancesJoinSearchListInvitationsCountChipView : public Component {
  Ref<AllianceProfileCollectionScriptable> _dataList;
  Ref<Engine::Label> _text;
  FIELDS(AlliancesJoinSearchListInvitationsCountChipView, Component, _dataList, _text)

  void OnCreated() override {
    Show(0);
    TheStore<AlliancesCountDataScriptable>().CountProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const auto& counts) { Show(counts->invitationsCountOfAirline); });
    // A removed row lowers the number at once, from 3 to 2 for instance, without waiting for new
    // counts; the next counts replace whatever was reckoned here.
    _dataList->Collection().ObserveRemove() | Subscribe(Lifetime(), [this] { Show(_count - 1); });
  }

  void Show(int count) {
    _count = count;
    // Zero hides the chip, and so does the -1 that a removal gives before the first counts have
    // come.
    Object()->SetActive(count > 0);
    _text->SetText(AlliancesPanels::ShortCount(count));
  }

  int _count = 0;
};
COMPONENT(AlliancesJoinSearchListInvitationsCountChipView)

}  // namespace
