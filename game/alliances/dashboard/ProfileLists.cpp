#include "game/alliances/dashboard/ProfileLists.h"

#include "game/alliances/join/ShownAlliance.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/reactive/Operators.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"

using Models::Alliance::AllianceProfile;
using Models::Alliance::Member;

void AllianceProfileAdapter::OnCreated() {
  SingleViewTypeAdapter::OnCreated();
  const auto rowOf = [this](const CV_JSON_Alliance::AllianceProfileRaw& raw) {
    return Make<AllianceProfile>(raw, raw.id == PlayerAllianceId());
  };
  TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull() | Take(1) | Subscribe(Lifetime(), [=, this] {
    const auto& records = _dataList->Collection();
    ObserveAddStartingWithCurrentItems(records) |
        Subscribe(Lifetime(), [=, this](const auto& added) { _items.Insert(added.index, rowOf(added.value)); });
    records.ObserveReplace() |
        Subscribe(Lifetime(), [=, this](const auto& changed) { _items.Set(changed.index, rowOf(changed.newValue)); });
    records.ObserveRemove() | Subscribe(Lifetime(), [this](const auto& removed) { _items.RemoveAt(removed.index); });
    records.ObserveMove() |
        Subscribe(Lifetime(), [this](const auto& moved) { _items.Move(moved.oldIndex, moved.newIndex); });
    records.ObserveReset() | Subscribe(Lifetime(), [this] { _items.Clear(); });
  });
}

namespace {

// ---------------------------------------------------------------- A row

// Its toggle is on while `shown` holds the alliance of its row.
void MarkWhileShown(Component& row, const Observable<Ptr<AllianceProfile>>& shown) {
  CombineLatest(shown, GetModelObservableNotNull<AllianceProfile>(&row)) |
      Subscribe(row.Lifetime(), [&row](const Ptr<AllianceProfile>& other, const Ptr<AllianceProfile>& own) {
        row.Object()->Require<Engine::Toggle>().SetOn(Same(other, own), false);
      });
}

class AlliancesProfileItemDetailsToggle : public BaseToggle {
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesProfileItemDetailsToggle, BaseToggle, _screenElement)

  void OnCreated() override {
    BaseToggle::OnCreated();
    _screenElement->IsInStack() | WhereFalse() | Subscribe(Lifetime(), [this] { SetOn(false, true); });
    MarkWhileShown(*this, TheStore<SelectedAlliance>().Observable());
  }

  void OnValueChanged(bool isOn) override {
    const Ptr<AllianceProfile> profile = isOn ? GetModelHolder(this).Cast<AllianceProfile>().Model() : nullptr;
    if (!isOn) {
      _screenElement->Close();
    } else if (!_screenElement->IsVisible().Value()) {
      _screenElement->ReplaceInFlow(ScreenLayer::RightPanel, {}, false);
    }
    TheStore<SelectedAlliance>().SetSelection(profile);
    TheStore<AlliancesProfileDataScriptables>().SetAlliance(profile);
  }
};
COMPONENT(AlliancesProfileItemDetailsToggle)

class AlliancesProfileItemToggleView : public Component {
  void OnCreated() override {
    MarkWhileShown(*this, TheStore<AlliancesProfileDataScriptables>().AllianceProfileDataProperty());
  }
};
COMPONENT(AlliancesProfileItemToggleView)

// ---------------------------------------------------------------- The details

// The row that opened them may have left the screen, and can't unselect its alliance then.
class AlliancesProfileDetailsUnselector : public Component {
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesProfileDetailsUnselector, Component, _screenElement)

  void OnCreated() override { _screenElement->IsInStack().Changes() | WhereFalse() | Subscribe(Lifetime(), &Unselect); }
  void OnDestroyed() override { Unselect(); }

  static void Unselect() {
    if (TheStore<SelectedAlliance>().Value()) TheStore<SelectedAlliance>().ClearSelection();
    TheStore<AlliancesProfileDataScriptables>().ClearAlliance();
  }
};
COMPONENT(AlliancesProfileDetailsUnselector)

class AlliancesDetailsMembersAdapter : public RidiridoRV::SingleViewTypeAdapter<Ptr<Member>> {
  FIELDS(AlliancesDetailsMembersAdapter, SingleViewTypeAdapter)

  void OnEnabled() override {
    TheStore<SelectedAlliance>().Observable() | NotNull() | Take(1) |
        Subscribe(EnabledLifetime(), [this](const Ptr<AllianceProfile>& alliance) { Load(alliance->Id); });
  }

  void Load(std::int64_t allianceId) {
    const auto skeletons = [](int shown) {
      return std::vector(static_cast<std::size_t>(std::max(AlliancesConstants::MaxMembers - shown, 0)), Make<Member>());
    };
    const auto takeSkeletonsAway = [this] {
      if (!_items.Empty() && _items[0]->IsLoading) _items.Clear();
    };
    _items.Clear();  // those of another alliance
    Virazaz::SkeletonLoading::ReplaceWithSkeleton(
        _items, skeletons, TheStore<MembersContainer>().MembersOf(allianceId) | RetryWithDefaultPopup()) |
        Finally(takeSkeletonsAway) | SubscribeWithDefaultError(EnabledLifetime(), [] {});
  }
};
COMPONENT(AlliancesDetailsMembersAdapter)

// The panel with those members. It closes when another alliance is shown.
class AlliancesLeaderboardMembersListView : public Component {
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesLeaderboardMembersListView, Component, _screenElement)

  static constexpr std::int64_t None = -1;

  void OnEnabled() override {
    const auto& shown = TheStore<AlliancesProfileDataScriptables>().AllianceProfileDataProperty();
    shown | Subscribe(EnabledLifetime(), [this](const Ptr<AllianceProfile>& alliance) {
      const std::int64_t id = alliance ? alliance->Id : None;
      if (std::exchange(_allianceId, id) != id || id == None) _screenElement->Close();
    });
    CombineLatest(shown | NotNull(), TheStore<AlliancesMyAllianceDataScriptable>().MyAllianceProperty()) |
        Subscribe(EnabledLifetime(), [this](const auto& alliance, const auto& own) {
          const bool isOwn = own && own->Id == alliance->Id;
          Object()->Require<Engine::Image>().SetColor(TheStore<AlliancesMaterialStyleScriptable>().Background(isOwn));
        });
  }

  std::int64_t _allianceId = None;
};
COMPONENT(AlliancesLeaderboardMembersListView)

}  // namespace
