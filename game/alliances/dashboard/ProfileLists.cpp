/*
 * Keeps the rows of an alliance list in step with the records its pages collect, and ties a picked
 * row to the details shown for it. A row's toggle works on SelectedAlliance and passes the result
 * to the profile store, which the rows and the panel of members follow. When the selection becomes
 * null, the profile store is cleared as well. The list of members reads SelectedAlliance itself,
 * at the moment it is enabled.
 */
#include "game/alliances/dashboard/ProfileLists.h"

#include "game/alliances/join/ShownAlliance.h"
#include "game/alliances/members/AirlinesAdapter.h"
#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/alliances/state/SelectingRows.h"

using Models::Alliance::AllianceProfile;
using Models::Alliance::Member;

void AllianceProfileAdapter::OnCreated() {
  SingleViewTypeAdapter::OnCreated();
  // Whether a row is the player's own is settled when it is built, so a change of PlayerAllianceId
  // shows once the record is added or replaced again.
  const auto rowOf = [this](const CV_JSON_Alliance::AllianceProfileRaw& raw) {
    return Make<AllianceProfile>(raw, raw.id == PlayerAllianceId());
  };
  // Take(1) lets one configuration through. A second would subscribe the handlers again, and an
  // added record would then be inserted twice.
  TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull() | Take(1) | Subscribe(Lifetime(), [=, this] {
    const auto& records = _dataList->Collection();
    // Records already present arrive first as additions, so the rows begin complete. The handlers
    // work by index, which holds only while _items mirrors the order of the records.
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

class AlliancesProfileItemDetailsToggle : public SelectingToggle<SelectedAlliance, AllianceProfile> {
  void OnValueChanged(bool isOn) override {
    // The base runs first, so that the selection read next is the one after the change and not the
    // one before it.
    SelectingToggle::OnValueChanged(isOn);
    TheStore<AlliancesProfileDataScriptables>().SetAlliance(TheStore<SelectedAlliance>().Value());
  }
};
COMPONENT(AlliancesProfileItemDetailsToggle)

class AlliancesProfileItemToggleView : public Component {
  void OnCreated() override {
    CombineLatest(TheStore<AlliancesProfileDataScriptables>().AllianceProfileDataProperty(),
                  GetModelObservableNotNull<AllianceProfile>(this)) |
        Subscribe(Lifetime(), [this](const Ptr<AllianceProfile>& shown, const Ptr<AllianceProfile>& own) {
          Object()->Require<Engine::Toggle>().SetOn(Same(shown, own), false);
        });
  }
};
COMPONENT(AlliancesProfileItemToggleView)

// ---------------------------------------------------------------- The details

// No alliance is shown while none is selected.
class AlliancesProfileDetailsCloser : public SelectionPanelCloser<SelectedAlliance> {
  void OnCreated() override {
    SelectionPanelCloser::OnCreated();
    TheStore<SelectedAlliance>().Observable() | Subscribe(Lifetime(), [](const Ptr<AllianceProfile>& selected) {
      if (!selected) TheStore<AlliancesProfileDataScriptables>().ClearAlliance();
    });
  }
};
COMPONENT(AlliancesProfileDetailsCloser)

class AlliancesDetailsMembersAdapter : public AirlinesAdapter<Member> {
  FIELDS(AlliancesDetailsMembersAdapter, AirlinesAdapter<Member>)

  void OnEnabled() override {
    // Take(1) fixes the alliance for as long as the list stays enabled. Another selection is
    // picked up the next time it is enabled.
    Show(TheStore<SelectedAlliance>().Observable() | NotNull() | Take(1) |
         FlatMap([](const Ptr<AllianceProfile>& alliance) {
           return TheStore<MembersContainer>().MembersOf(alliance->Id);
         }));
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
      // With 5 remembered, a repeated 5 leaves the panel open, while 7 closes it. None closes it
      // even when None was remembered.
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
