/*
 * Builds the filter for the alliance search in stages, each a controller that publishes its result
 * for the next. The footer group combines alliance type, language and search text; the cluster
 * group adds the selected country; the list's own controller adds the sort order. A stage waits
 * until the one before it has published, so the first complete filter appears once all the
 * controls have a value. The list of invitations stands apart from this chain and takes nothing
 * but a sort order.
 */
#include "game/alliances/join/Filters.h"

#include "game/alliances/state/MyAlliance.h"
#include "game/alliances/state/ScreenStores.h"
#include "game/foundation/reactive/Operators.h"
#include "game/foundation/utils/InputFields.h"
#include "game/ui/lists/FilterDropdowns.h"
#include "game/ui/navigation/BaseControls.h"
#include "game/ui/navigation/ScreenStack.h"

namespace {

constexpr int PreferredLanguageValue = -1;  // any
// Takes the place of a territory id when no country is selected, so the filter can carry a plain
// int.
constexpr int NoCountryId = -1;
using JoinSort = std::pair<JoinSearchListSortValue, bool>;

// ---------------------------------------------------------------- The controls

class AlliancesJoinAllianceTypeFilterDropdown : public FilterDropdown<JoinAllianceListFilterValue> {
  using enum JoinAllianceListFilterValue;
  // Has to match AvailablePlaces in AlliancesJoinFooterFilterResult::IsInitialState(). If it
  // differed, the untouched dropdown would count as a set filter and open the search list by
  // itself.
  JoinAllianceListFilterValue DefaultValue() const override { return AvailablePlaces; }
  std::vector<Item> GetOrderedItemList() const override {
    return {{AvailablePlaces, "Alliances/Filters/AvailablePlaces"},
            {AllAlliances, "Alliances/Filters/AllAlliances"},
            {ApplyingAlliances, "Alliances/Filters/ApplyingAlliances"}};
  }
};
COMPONENT(AlliancesJoinAllianceTypeFilterDropdown)

class AlliancesJoinLanguageFilterDropdown : public FilterDropdown<int> {
  void OnCreated() override {
    // Until the configuration arrives, _languages is empty and the preferred language is the one
    // choice.
    FilterDropdown::OnCreated();
    TheStore<AlliancesConfigDataScriptable>().ConfigProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AlliancesConfigDataScriptable::Config>& config) {
          // Stored before ResetItems(), so that the items built anew can include the languages.
          _languages = config->languages;
          ResetItems();
        });
  }
  int DefaultValue() const override { return PreferredLanguageValue; }
  std::vector<Item> GetOrderedItemList() const override {
    std::vector<Item> items{{PreferredLanguageValue, "Alliances/Filters/PreferredLanguage"}};
    // The names come from the configuration and are shown as they are, while the first item is a
    // key to be translated.
    for (const auto& [id, name] : _languages) items.emplace_back(id, Vudide::LocalizedString::FromText(name));
    return items;
  }

  std::vector<CV_JSON_Alliance::Language> _languages;
};
COMPONENT(AlliancesJoinLanguageFilterDropdown)

class AlliancesJoinSearchListSortDropdown : public SortDropdown<JoinSearchListSortValue> {
 protected:
  JoinSort DefaultValue() const override { return {JoinSearchListSortValue::Default, true}; }
  std::vector<Item> GetOrderedItemList() const override {
    using enum JoinSearchListSortValue;
    // The order matters to the subclass below: position 0 is the default, 1 is ranking with false
    // and the down arrow, 2 is ranking with true and the up arrow. The other values follow in the
    // same pairs, which makes seven items.
    std::vector<Item> items{SortItem(Default, true, "Filters/Default")};
    for (const auto& [value, key] :
         {std::pair(Ranking, "Alliances/Leaderboard/Filters/Ranking"),
          std::pair(Lines, "Alliances/Leaderboard/Filters/Routes"), std::pair(UniqueLines, "Filters/UniqueRoutes")}) {
      items.push_back(SortItem(value, false, key, ArrowDown));
      items.push_back(SortItem(value, true, key, ArrowUp));
    }
    return items;
  }
};
COMPONENT(AlliancesJoinSearchListSortDropdown)

class AlliancesJoinSearchListFromClusterSortDropDown : public AlliancesJoinSearchListSortDropdown {
  // Its default is its second option: the caption must say so, and the first must be there to pick.
  void OnCreated() override {
    AlliancesJoinSearchListSortDropdown::OnCreated();
    // Without the first item, position 0 is ranking with false and position 1 is ranking with
    // true, which is what DefaultValue() returns. Reordering the items means changing this number
    // too.
    Object()->Require<CustomDropdown>().SetValue(1);
  }
  JoinSort DefaultValue() const override { return {JoinSearchListSortValue::Ranking, true}; }
  std::vector<Item> GetOrderedItemList() const override {
    std::vector<Item> items = AlliancesJoinSearchListSortDropdown::GetOrderedItemList();
    // Removes the default order by its position, so the base list must keep it at the front.
    items.erase(items.begin());
    return items;
  }
};
COMPONENT(AlliancesJoinSearchListFromClusterSortDropDown)

class AlliancesJoinClearSearchInputFieldButton : public BaseButton {
  Ref<Engine::InputField> _inputField;
  FIELDS(AlliancesJoinClearSearchInputFieldButton, BaseButton, _inputField)

  void OnClick() override { _inputField->SetText(""); }
};
COMPONENT(AlliancesJoinClearSearchInputFieldButton)

// ---------------------------------------------------------------- The chain

struct AlliancesJoinFooterFilterResult {
  JoinAllianceListFilterValue FilterValue = JoinAllianceListFilterValue::AvailablePlaces;
  int LanguageValue = PreferredLanguageValue;
  std::string InputFieldValue;

  // Tells whether the player has set anything. Text that is blank counts as none, so clearing the
  // field brings the filter back to its initial state.
  bool IsInitialState() const {
    return FilterValue == JoinAllianceListFilterValue::AvailablePlaces && LanguageValue == PreferredLanguageValue &&
           IsBlank(InputFieldValue);
  }
  bool operator==(const AlliancesJoinFooterFilterResult&) const = default;
};

struct AlliancesJoinClusterFilterResult : AlliancesJoinFooterFilterResult {
  int CountryId = NoCountryId;

  // The defaulted comparison includes the base part, so two results are equal when the footer's
  // values and the country all match.
  bool operator==(const AlliancesJoinClusterFilterResult&) const = default;
};

// A filter that is set opens the search list, unless another list is open.
class AlliancesJoinFooterFilterGroupController : public JoinFilterGroupController<AlliancesJoinFooterFilterResult> {
  Ref<ScreenElement> _blockingScreenElement;
  Ref<ScreenElement> _allianceListPanelFromFooter;
  FIELDS(AlliancesJoinFooterFilterGroupController, Component, _blockingScreenElement, _allianceListPanelFromFooter)

  void OnStart() override {
    // Needs a value from each of the three controls; from then on a change in one sends all three
    // again.
    CombineLatest(Object()->RequireDownward<AlliancesJoinAllianceTypeFilterDropdown>(true).Filter(),
                  Object()->RequireDownward<AlliancesJoinLanguageFilterDropdown>(true).Filter(),
                  Object()->RequireDownward<InputFieldDataHolder>(true).Data()) |
        Subscribe(Lifetime(), [this](JoinAllianceListFilterValue filter, int language, const std::string& text) {
          OnFilterResultChanges({filter, language, text});
        });
  }

  void OnFilterResultChanges(const AlliancesJoinFooterFilterResult& result) override {
    // Either panel in the stack counts, because each already shows a list that the filter applies
    // to.
    const bool isAListOpen =
        _blockingScreenElement->IsInStack().Value() || _allianceListPanelFromFooter->IsInStack().Value();
    // Picking a language with no list open brings up the search list; doing so with a country's
    // list open leaves that one in place. Setting everything back to the initial state does not
    // close a panel. The result is passed on in each of these cases.
    if (!result.IsInitialState() && !isAListOpen) _allianceListPanelFromFooter->Replace(ScreenLayer::LeftPanel);
    JoinFilterGroupController::OnFilterResultChanges(result);
  }
};
COMPONENT(AlliancesJoinFooterFilterGroupController)

class AlliancesJoinClusterFilterGroupController : public JoinFilterGroupController<AlliancesJoinClusterFilterResult> {
  Ref<AlliancesJoinFooterFilterGroupController> _footerFilterGroup;
  Ref<AlliancesClusterCountryScriptable> _alliancesClusterCountryScriptable;
  Ref<ScreenElement> _screenElement;
  FIELDS(AlliancesJoinClusterFilterGroupController, Component, _footerFilterGroup, _alliancesClusterCountryScriptable,
         _screenElement)

  void OnStart() override {
    using Country = AlliancesClusterCountryScriptable::Cluster;
    CombineLatest(_footerFilterGroup->FilterResultProperty() | NotNull(),
                  _alliancesClusterCountryScriptable->CountryCluster() | Debounce(Frames(1))) |
        Subscribe(Lifetime(), [this](const AlliancesJoinFooterFilterResult& footer, const Country& country) {
          // The footer's values fill the base part and the id follows, so the order in the braces
          // must stay as it is.
          OnFilterResultChanges({footer, country ? country->TerritoryId : NoCountryId});
        });
    // A screen that leaves the stack and returns within a frame keeps its country, since the last
    // value is then true.
    _screenElement->IsInStack().Changes() | Debounce(Frames(1)) | WhereFalse() |
        Subscribe(Lifetime(), [this] { ClearCountryId(); });
  }

  void ClearCountryId() {
    _alliancesClusterCountryScriptable->ClearCountry();
    // Publishes the result without the country at once, not waiting for the debounced selection
    // above. If nothing has been published yet, there is no result to correct.
    if (const auto last = FilterResultProperty().Value()) {
      OnFilterResultChanges({static_cast<const AlliancesJoinFooterFilterResult&>(*last), NoCountryId});
    }
  }
};
COMPONENT(AlliancesJoinClusterFilterGroupController)

class CloseRightPanelOnFilterJoinAllianceListChange : public Component {
  Ref<ScreenElement> _allianceDetailScreen;
  FIELDS(CloseRightPanelOnFilterJoinAllianceListChange, Component, _allianceDetailScreen)

  void OnCreated() override {
    // The details might belong to an alliance that the new filter leaves out, so they close. The
    // subscription lasts beyond disabling, hence the check: a list that is not active must not
    // close the details opened from another.
    Object()->Require<AlliancesJoinAllianceListFilterGroupController>().FilterResultProperty() | NotNull() |
        Where([this] { return ActiveAndEnabled(); }) |
        Subscribe(Lifetime(), [this] { _allianceDetailScreen->Close(); });
  }
};
COMPONENT(CloseRightPanelOnFilterJoinAllianceListChange)

}  // namespace

COMPONENT(AlliancesJoinAllianceListFilterGroupController)
COMPONENT(AlliancesJoinAlliancePropositionListFilterGroupController)

void AlliancesJoinAllianceListFilterGroupController::OnStart() {
  // The cluster group must be above this object and the sort dropdown below it.
  const auto& cluster = Object()->RequireUpward<AlliancesJoinClusterFilterGroupController>(true);
  CombineLatest(cluster.FilterResultProperty() | NotNull(),
                Object()->RequireDownward<AlliancesJoinSearchListSortDropdown>(true).Filter()) |
      Subscribe(Lifetime(), [this](const AlliancesJoinClusterFilterResult& filter, const JoinSort& sort) {
        // Filled by position: type, language, sort value, sort direction, text, country. Two of
        // these are plain ints, so a swap of language and country would still compile.
        OnFilterResultChanges({filter.FilterValue, filter.LanguageValue, sort.first, sort.second,
                               filter.InputFieldValue, filter.CountryId});
      });
}

// Looks for no group above it, so the footer's filters and the selected country have no effect on
// the invitations.
void AlliancesJoinAlliancePropositionListFilterGroupController::OnStart() {
  Object()->RequireDownward<AlliancesJoinSearchListSortDropdown>(true).Filter() |
      Subscribe(Lifetime(), [this](const JoinSort& sort) {
        OnFilterResultChanges({sort.first, sort.second});
      });
}
