// Beside the map of the alliance's routes: the airports to start from, those that are reached, and the footer.
#include <algorithm>
#include <iterator>

#include "game/alliances/map/Panels.h"
#include "game/alliances/routes/RouteSelection.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/EmojiConstants.h"
#include "game/foundation/utils/Strings.h"
#include "game/ui/lists/ListFilterGroup.h"

namespace {

using AlliancesPanels::ShowFlag;
using Engine::Label;
using RidiridoRV::ViewHolder;

// ---------------------------------------------------------------- Filters

enum class RoutesOnMapTerritoryFilterValue { Default, Country, Region };
enum class RoutesOnMapRoutesTypeFilterValue { All, Unique, Common };

namespace AlliancesMainRoutesOnMapFiltersStaticMethods {

// An airport counts as in a region when its territory has parents. One without any territory
// therefore passes Country and fails Region, while Default lets both kinds through.
bool GetTerritoryFilterResult(const Ptr<AirportAndRoutes>& item, RoutesOnMapTerritoryFilterValue filterValue) {
  const auto territory = item->Airport->Territory();
  const bool isInARegion = territory && territory->HaveParents();
  if (filterValue == RoutesOnMapTerritoryFilterValue::Country) return !isInARegion;
  return filterValue != RoutesOnMapTerritoryFilterValue::Region || isInARegion;
}

// Unique and Common are exact opposites, so an entry passes one of the two and never both. All
// lets it through whatever its routes are.
bool GetRoutesTypeFilterResult(const Ptr<AirportAndRoutes>& item, RoutesOnMapRoutesTypeFilterValue filterValue) {
  if (filterValue == RoutesOnMapRoutesTypeFilterValue::Unique) return item->IsRoutesAreMajorityUnique();
  return filterValue != RoutesOnMapRoutesTypeFilterValue::Common || !item->IsRoutesAreMajorityUnique();
}

}  // namespace AlliancesMainRoutesOnMapFiltersStaticMethods

// Both panels use this dropdown type for their territory filter, each through its own reference,
// so a change to the items here shows in both.
class AlliancesMainRoutesOnMapFirstAirportFilterDropdown : public FilterDropdown<RoutesOnMapTerritoryFilterValue> {
  using enum RoutesOnMapTerritoryFilterValue;
  RoutesOnMapTerritoryFilterValue DefaultValue() const override { return Default; }
  std::vector<Item> GetOrderedItemList() const override {
    return {{Default, "Filters/Default"}, {Country, "BaseTranslation/Country"}, {Region, "BaseTranslation/Region"}};
  }
};
COMPONENT(AlliancesMainRoutesOnMapFirstAirportFilterDropdown)

class AlliancesMainRoutesOnMapSecondAirportRoutesFilterDropdown
    : public FilterDropdown<RoutesOnMapRoutesTypeFilterValue> {
  RoutesOnMapRoutesTypeFilterValue DefaultValue() const override { return RoutesOnMapRoutesTypeFilterValue::All; }
  std::vector<Item> GetOrderedItemList() const override {
    return {{RoutesOnMapRoutesTypeFilterValue::All, "Filters/AllRoutes"},
            {RoutesOnMapRoutesTypeFilterValue::Unique, "Filters/UniqueRoutes"},
            {RoutesOnMapRoutesTypeFilterValue::Common, "Filters/CommonRoutes"}};
  }
};
COMPONENT(AlliancesMainRoutesOnMapSecondAirportRoutesFilterDropdown)

// The part of a panel's airports that passes its filters.
class AirportsFilterGroupController : public Component {
 public:
  // What the adapters show. They read this filtered list and not the stores, so that rows,
  // positions and the notice for no result agree.
  const ReadOnlyProperty<AirportsAndRoutes>& ViewList() const { return _airportsAndRoutesListFilterGroup.ViewList(); }

  FIELDS(AirportsFilterGroupController, Component, _noResult)

 protected:
  // Both subclasses call this last in OnStart, after adding their search and filters to the group,
  // so the first airports to arrive already meet the full set of conditions.
  void StartWithAirports(const Observable<AirportsAndRoutes>& airports) {
    _airportsAndRoutesListFilterGroup.Start(Lifetime(), airports);
    // The notice depends on the filtered list alone: it appears both when the filters let nothing
    // through and when there were no airports to begin with.
    ViewList().Changes() |
        Subscribe(Lifetime(), [this](const AirportsAndRoutes& shown) { _noResult->SetActive(shown.empty()); });
  }

  ListFilterGroup<Ptr<AirportAndRoutes>> _airportsAndRoutesListFilterGroup;

 private:
  Ref<Engine::Object> _noResult;
};

class AlliancesMainRoutesOnMapFirstAirportFilterGroupController : public AirportsFilterGroupController {
  Ref<AlliancesMainTerritoriesAirportsRoutesScriptable> _territoriesAirportsRoutesScriptable;
  Ref<AlliancesMainRoutesOnMapFirstAirportFilterDropdown> filterDropdown;
  Ref<InputFieldDataHolder> _inputFieldData;
  FIELDS(AlliancesMainRoutesOnMapFirstAirportFilterGroupController, AirportsFilterGroupController,
         _territoriesAirportsRoutesScriptable, filterDropdown, _inputFieldData)

  static bool Matches(const Ptr<AirportAndRoutes>& entry, const std::string& text) {
    // A hit in any one of the three is enough, at any position and in any case. Typing "par" finds
    // an airport with the code CDG because its city is Paris.
    const auto has = [&](const std::string& name) { return Zeduzoda::CaseInsensitiveContains(name, text); };
    return has(entry->Airport->IATA()) || has(entry->Airport->Name()) || has(entry->Airport->City());
  }

  void OnStart() override {
    _airportsAndRoutesListFilterGroup.Search(*_inputFieldData, &Matches)
        .Filter(*filterDropdown, &AlliancesMainRoutesOnMapFiltersStaticMethods::GetTerritoryFilterResult);
    // The source has one entry per airport id, already sorted by territory name, so nothing here
    // needs to remove duplicates or sort.
    StartWithAirports(_territoriesAirportsRoutesScriptable->UniqueAirportAndRoutesProperty());
  }
};
COMPONENT(AlliancesMainRoutesOnMapFirstAirportFilterGroupController)

class AlliancesMainRoutesOnMapSecondAirportFilterGroupController : public AirportsFilterGroupController {
  Ref<SecondAirportsSelection> _secondAirportSelectedData;
  Ref<AlliancesMainRoutesOnMapFirstAirportFilterDropdown> filterTerritoryDropdown;
  Ref<AlliancesMainRoutesOnMapSecondAirportRoutesFilterDropdown> filterRouteTypeDropdown;
  FIELDS(AlliancesMainRoutesOnMapSecondAirportFilterGroupController, AirportsFilterGroupController,
         _secondAirportSelectedData, filterTerritoryDropdown, filterRouteTypeDropdown)

  void OnStart() override {
    using namespace AlliancesMainRoutesOnMapFiltersStaticMethods;
    // The two filters look at different things, the place of the airport and the kind of its
    // routes, and each has its own dropdown.
    _airportsAndRoutesListFilterGroup.Filter(*filterTerritoryDropdown, &GetTerritoryFilterResult)
        .Filter(*filterRouteTypeDropdown, &GetRoutesTypeFilterResult);
    // A cleared selection is null and stops at NotNull, so the group keeps the last airports until
    // another list is selected. Map then copies the list out of its pointer, since the group takes
    // the airports by value type and the selection itself must stay unchanged.
    StartWithAirports(_secondAirportSelectedData->SelectedClusterProperty() | NotNull() |
                      Map([](const SecondAirportsSelection::Selection& list) { return *list; }));
  }
};
COMPONENT(AlliancesMainRoutesOnMapSecondAirportFilterGroupController)

// ---------------------------------------------------------------- The first airport

class AlliancesMainRoutesOnMapFirstAirportAdapter : public RidiridoRV::Adapter {
  Ref<ViewHolder> _firstAirportItemModel;
  Ref<AlliancesMainRoutesOnMapFirstAirportFilterGroupController> _filterGroupController;
  FIELDS(AlliancesMainRoutesOnMapFirstAirportAdapter, Adapter, _firstAirportItemModel, _filterGroupController)

  void OnStart() override {
    // The adapter keeps no rows of its own. Count and GetItemAt read the filtered list afresh, so
    // the view has to be told of each change or its positions would belong to the former list.
    _filterGroupController->ViewList() | Subscribe(Lifetime(), [this] { NotifyDataSetChanged(); });
  }
  int Count() const override { return static_cast<int>(Shown().size()); }
  // A position outside the list makes at() throw instead of reading past the end.
  AnyModel GetItemAt(int position) const override { return Shown().at(static_cast<std::size_t>(position)); }
  // There is one kind of row here, so the type is ignored; the adapter of the details further down
  // has two.
  ViewHolder& GetPrefabForType(std::uint32_t) const override { return *_firstAirportItemModel; }

  const AirportsAndRoutes& Shown() const { return _filterGroupController->ViewList().Value(); }
};
COMPONENT(AlliancesMainRoutesOnMapFirstAirportAdapter)

class AlliancesMainRoutesOnMapFirstAirportViewHolder : public ViewHolder {
  Ref<Label> _nameText;
  Ref<Label> _countryText;
  Ref<Label> _uniqueRoutesCountText;
  Ref<Label> _commonRoutesCountText;
  Ref<Engine::RawImage> _flagImage;
  FIELDS(AlliancesMainRoutesOnMapFirstAirportViewHolder, ViewHolder, _nameText, _countryText, _uniqueRoutesCountText,
         _commonRoutesCountText, _flagImage)

  void BindData(const AnyModel& data) override {
    const auto entry = data.As<AirportAndRoutes>();
    // The entry goes into the holder because that is where AlliancesMainFirstAirportChoiceButton
    // looks for the airport to select on a click. A row bound without this step would leave the
    // button with no entry or a former one.
    GetModelHolder(this).SetModel(entry);
    _nameText->SetText(entry->Airport->IATA() + " -\n" + entry->Airport->Name());
    _countryText->SetText(TerritoryNameOf(*entry));
    _uniqueRoutesCountText->SetText(WriteNumber(entry->GetUniquesCount()));
    _commonRoutesCountText->SetText(WriteNumber(entry->GetCommonsCount()));
    AlliancesPanels::ShowFlagInRow(*_flagImage, FlagPathOf(*entry));
  }
};
COMPONENT(AlliancesMainRoutesOnMapFirstAirportViewHolder)

class AlliancesMainRoutesOnMapFirstAirportPanelCloseButtonView : public Component {
  Ref<ScreenElement> _screenElementPotentialParent;
  Ref<Engine::Object> _cross;
  Ref<Engine::Object> _backArrow;
  FIELDS(AlliancesMainRoutesOnMapFirstAirportPanelCloseButtonView, Component, _screenElementPotentialParent, _cross,
         _backArrow)

  void OnCreated() override {
    AlliancesPanels::ShowWayBack(Lifetime(), *_screenElementPotentialParent, _backArrow, _cross);
  }
};
COMPONENT(AlliancesMainRoutesOnMapFirstAirportPanelCloseButtonView)

class AlliancesMainRoutesOnMapFooterView : public Component {
  Ref<FirstAirportSelection> _firstAirportSelectedData;
  Ref<Engine::Object> _buttonAllRoutes;
  Ref<Engine::Object> _airportIcon;
  Ref<Engine::Object> _baseText;
  Ref<Label> _IATANameText;
  Ref<Engine::RawImage> _flagImage;
  Ref<Engine::Image> _circleImage;
  FIELDS(AlliancesMainRoutesOnMapFooterView, Component, _firstAirportSelectedData, _buttonAllRoutes, _airportIcon,
         _baseText, _IATANameText, _flagImage, _circleImage)

  void OnCreated() override {
    // Null is let through here, unlike in the panel header, because clearing the selection has to
    // bring back the neutral footer.
    _firstAirportSelectedData->SelectedAirportProperty() |
        Subscribe(Lifetime(), [this](const Ptr<AirportAndRoutes>& first) { Show(first); });
  }
  // Each element is set for both states, so going from a chosen airport back to none leaves
  // nothing of it behind. The icon and base text belong to the state without an airport; the flag
  // and the button for all routes belong to the other.
  void Show(const Ptr<AirportAndRoutes>& first) const {
    const bool isChosen = static_cast<bool>(first);
    _airportIcon->SetActive(!isChosen);
    _baseText->SetActive(!isChosen);
    _buttonAllRoutes->SetActive(isChosen);
    _flagImage->Object()->SetActive(isChosen);
    _circleImage->SetColor(isChosen ? CVColors::GoldColor : Color::White());
    _IATANameText->SetText(isChosen ? first->Airport->IATA() : "");
    // FlagPathOf takes a reference, so it may be reached only with an airport. Without one the old
    // image can stay, as its object was switched off above.
    if (isChosen) ShowFlag(*_flagImage, FlagPathOf(*first));
  }
};
COMPONENT(AlliancesMainRoutesOnMapFooterView)

// ---------------------------------------------------------------- Where its routes lead

// Those whose routes are mostly unique come first.
class AlliancesMainRoutesOnMapDetailsAdapter : public RidiridoRV::Adapter {
  Ref<ViewHolder> _routeModel;
  Ref<ViewHolder> _separatorModel;
  Ref<AlliancesMainRoutesOnMapSecondAirportFilterGroupController> _filterGroupController;
  FIELDS(AlliancesMainRoutesOnMapDetailsAdapter, Adapter, _routeModel, _separatorModel, _filterGroupController)

  void OnStart() override {
    _filterGroupController->ViewList() | Subscribe(Lifetime(), [this](const AirportsAndRoutes& shown) {
      // A copy, because the reordering and the separator below must not reach the list of the
      // filter group.
      _rows = shown;
      // The stable form keeps the incoming order within both groups. The result points at the
      // first entry that is not mostly unique, or at the end if there is none.
      const auto commons = std::stable_partition(_rows.begin(), _rows.end(),
                                                 [](const auto& entry) { return entry->IsRoutesAreMajorityUnique(); });
      // A separator is wanted only between two groups that both have entries. With U for mostly
      // unique and C for the others, C1 U1 C2 U2 becomes U1 U2 C1 C2, and a null entry goes in at
      // index 2, which makes five rows. If all are of one kind, no row is added.
      if (commons != _rows.begin() && commons != _rows.end()) _rows.emplace(commons);
      NotifyDataSetChanged();
    });
  }

  // Includes the separator, so this can be one more than the number of airports shown.
  int Count() const override { return static_cast<int>(_rows.size()); }
  AnyModel GetItemAt(int position) const override { return _rows.at(static_cast<std::size_t>(position)); }
  // Both types are listed even while no separator is among the rows, as the next filter change may
  // bring one.
  std::vector<std::uint32_t> GetItemViewTypes() const override {
    return {_routeModel->ViewType(), _separatorModel->ViewType()};
  }
  std::uint32_t GetItemViewType(int position) const override {
    return (IsSeparatorPosition(position) ? _separatorModel : _routeModel)->ViewType();
  }
  // Any type other than the separator's falls back to the route row.
  ViewHolder& GetPrefabForType(std::uint32_t viewType) const override {
    return viewType == _separatorModel->ViewType() ? *_separatorModel : *_routeModel;
  }
  // A null entry is the sole mark of a separator, so the airports themselves must never be null.
  // The position has to lie within _rows, or at() throws.
  bool IsSeparatorPosition(int position) const { return !_rows.at(static_cast<std::size_t>(position)); }

  AirportsAndRoutes _rows;  // none stands for the separator
};
COMPONENT(AlliancesMainRoutesOnMapDetailsAdapter)

class AlliancesMainRoutesOnMapSecondAirportsRouteViewHolder : public RidiridoRV::ReactiveViewHolder {
  Ref<Engine::RawImage> _flagImage;
  Ref<Label> _nameText;
  Ref<Label> _memberCountText;
  Ref<Label> _pingPositionEmojiText;
  Ref<Label> _memberEmojiText;
  FIELDS(AlliancesMainRoutesOnMapSecondAirportsRouteViewHolder, ReactiveViewHolder, _flagImage, _nameText,
         _memberCountText, _pingPositionEmojiText, _memberEmojiText)

  void BindData(const AnyModel& data) override {
    const auto entry = data.As<AirportAndRoutes>();
    // One colour for both emojis and the count, chosen by the same test that splits the list, so
    // the gold rows are those above the separator. The airport's name keeps its own colour.
    const Color highlight = entry->IsRoutesAreMajorityUnique() ? CVColors::GoldColor : Color::White();
    _pingPositionEmojiText->SetText(EmojiConstants::WithEmojiColor(EmojiConstants::PositionPing, highlight));
    _memberEmojiText->SetText(EmojiConstants::WithEmojiColor(EmojiConstants::People, highlight));
    _memberCountText->SetText(
        DizaduzExtensions::WithDizaduzColor(AlliancesPanels::ShortCount(entry->GetNSum()), highlight));
    _nameText->SetText(entry->Airport->IATA() + " - " + entry->Airport->Name());
    AlliancesPanels::ShowFlagInRow(*_flagImage, FlagPathOf(*entry));
  }
};
COMPONENT(AlliancesMainRoutesOnMapSecondAirportsRouteViewHolder)

class AlliancesMainRoutesOnMapSecondAirportsPanelHeaderView : public Component {
  Ref<FirstAirportSelection> _firstAirportSelectedData;
  Ref<SecondAirportsSelection> _secondAirportsRouteData;
  Ref<Engine::RawImage> _flagImage;
  Ref<Label> _titleText;
  Ref<Label> _countryText;
  Ref<Label> _uniqueRoutesCountText;
  Ref<Label> _commonRoutesCountText;
  Ref<Label> _uniquePingEmojiText;
  FIELDS(AlliancesMainRoutesOnMapSecondAirportsPanelHeaderView, Component, _firstAirportSelectedData,
         _secondAirportsRouteData, _flagImage, _titleText, _countryText, _uniqueRoutesCountText, _commonRoutesCountText,
         _uniquePingEmojiText)

  void OnCreated() override {
    _uniquePingEmojiText->SetText(EmojiConstants::WithEmojiColor(EmojiConstants::PositionPing, CVColors::GoldColor));
    // ShowStart stores the totals that ShowSums writes after the slash, so the airport has to
    // arrive before its list. FirstAirportSelection sees to that: it clears the second selection
    // before it sets a new airport, and the list is chosen afterwards. Null is held back in both
    // cases, so a cleared selection leaves the last texts in place.
    _firstAirportSelectedData->SelectedAirportProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const Ptr<AirportAndRoutes>& first) { ShowStart(*first); });
    _secondAirportsRouteData->SelectedClusterProperty() | NotNull() |
        Subscribe(Lifetime(), [this](const SecondAirportsSelection::Selection& list) { ShowSums(*list); });
  }

  void ShowStart(const AirportAndRoutes& first) {
    // The colon is added after colouring, so only the translated word is dark. For the word Start,
    // the code CDG and the city Paris the title reads "Start : CDG" with "Paris" on the line
    // below.
    const std::string start =
        DizaduzExtensions::WithDizaduzColor(Translation("BaseTranslation/Start"), CVColors::BaseDarkColor) + " :";
    _titleText->SetText(Format("{0} {1}\n{2}", start, first.Airport->IATA(), first.Airport->City()));
    _countryText->SetText(TerritoryNameOf(first));
    // Kept for ShowSums. The count labels are not rewritten here and change with the next list.
    _totalUnique = first.GetUniquesCount();
    _totalCommon = first.GetCommonsCount();
    ShowFlag(*_flagImage, FlagPathOf(first));
  }

  // Sums the whole selected list and not the filtered one, so the dropdowns do not alter these
  // numbers. Entries with 2 and 1 unique routes, under a first airport that has 5, give "3 / 5".
  // An empty list gives 0 before the slash.
  void ShowSums(const AirportsAndRoutes& list) const {
    int unique = 0;
    int common = 0;
    for (const auto& entry : list) {
      unique += entry->GetUniquesCount();
      common += entry->GetCommonsCount();
    }
    _uniqueRoutesCountText->SetText(Format("{0} / {1}", unique, _totalUnique));
    _commonRoutesCountText->SetText(Format("{0} / {1}", common, _totalCommon));
  }

  int _totalUnique = 0;
  int _totalCommon = 0;
};
COMPONENT(AlliancesMainRoutesOnMapSecondAirportsPanelHeaderView)

}  // namespace
