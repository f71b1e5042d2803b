// The four lists of the mass tools: their rows, a few at a time, their headers, and the boxes that select all.
#include "game/planning/masstools/MassToolsLists.h"

#include "engine/ui/Arrange.h"
#include "engine/ui/ScrollView.h"
#include "game/foundation/text/Wording.h"
#include "game/ui/controls/ButtonLooks.h"

namespace {

// ---------------------------------------------------------------- Rows, a few at a time

// What the lists have in common, whatever their rows hold.
class MassToolsListViewBase : public Component {
 public:
  // Rows made at once by a refresh. MassToolsListInstantiator adds the rest one by one, which
  // spreads the cost of a long list over many frames.
  static constexpr int NumberOfInitialElements = 10;

  const Engine::GridLayout& Grid() const { return *_grid; }
  // The grid's children are the count, so the grid may hold nothing but rows: the next item to
  // show is the one at this index.
  int RowCount() const { return _grid->Object()->ChildCount(); }
  bool HasMoreRows() const { return RowCount() < std::ssize(_items); }

  // The grid places it before anything is drawn.
  void InstantiateNextItem() {
    // To be called while HasMoreRows() holds; past the end, at() throws.
    const AnyModel item = _items.at(static_cast<std::size_t>(RowCount()));
    _itemModel->Copy(_grid->Object())->Require<ModelHolder>().SetModel(item);
  }

  FIELDS(MassToolsListViewBase, Component, _itemModel, _grid, _noResult)

 protected:
  void OnCreated() override {
    // Several requests in one frame, such as new contents and a filter run, end in one rebuild.
    _refresh | LastOfFrame() | Subscribe(Lifetime(), [this] { RefreshItemList(); });
  }
  void OnEnabled() override {
    if (_isStale) RefreshLater();
  }

  void RefreshLater() {
    _isStale = true;
    _refresh.Next();
  }

  virtual std::vector<AnyModel> ShownItems() const = 0;
  virtual bool HasItems() const = 0;  // shown or not

 private:
  // A row can only be filled while it is active: a hidden list waits until it is shown.
  void RefreshItemList() {
    // Returns with _isStale still set, which is what makes OnEnabled ask again.
    if (!Object()->ActiveInHierarchy()) return;
    // The old rows are destroyed at once, from the last to the first. RowCount() reads the
    // children, so a destruction put off to later would keep the loop from ending.
    _isStale = false;
    while (RowCount() > 0) _grid->Object()->Child(RowCount() - 1)->DestroyNow();
    _items = ShownItems();
    // With 12 rows and none shown the text appears; with no rows at all it stays hidden, as
    // filters aren't the reason then.
    _noResult->SetActive(_items.empty() && HasItems());
    while (HasMoreRows() && RowCount() < NumberOfInitialElements) InstantiateNextItem();
    if (!_items.empty()) Start(ResetScrollLater());
  }

  Routine ResetScrollLater() {
    // Waits a frame so that the grid can place the new rows. A scroll still under way is stopped
    // first, or it would move the list off its place again.
    co_await Frames(1);
    auto& scrollView = Object()->RequireDownward<Engine::ScrollView>();
    scrollView.Stop();
    scrollView.SetPlace({0, 1});
  }

  Ref<Engine::Object> _itemModel;
  Ref<Engine::GridLayout> _grid;
  Ref<Engine::Object> _noResult;  // says that the filters leave nothing
  std::vector<AnyModel> _items;   // those that have a row come first
  Subject<Unit> _refresh;
  bool _isStale = false;
};

// Puts typed rows under the base: contents become rows, rows become a new model in the holder, and
// each filter run on that model asks for a refresh. Subclasses choose the rows in SelectedData.
template <class T>
class MassToolsListView : public MassToolsListViewBase {
 public:
  using Rows = std::vector<Ptr<T>>;
  FIELDS(MassToolsListView, MassToolsListViewBase)

 protected:
  void OnCreated() override {
    // The base subscribes to _refresh here; without this call no RefreshLater would lead to a
    // rebuild.
    MassToolsListViewBase::OnCreated();
    FilteredLists<T>(*this) | Subscribe(Lifetime(), [this] { RefreshLater(); });
    Data().Contents() | Subscribe(Lifetime(), [this](const Ptr<MassTools::MassToolResponse>& content) {
      // Without a value the model stays as it is. That differs from an empty vector, which sets an
      // empty list.
      if (std::optional<Rows> rows = SelectedData(content->hub)) SetModelList(*std::move(rows));
    });
  }

  virtual std::optional<Rows> SelectedData(const MassTools::HubContent& content) = 0;  // none: it sets its list itself
  void SetModelList(Rows rows) { GetModelHolder(this).SetModel(Make<MassToolsList<T>>(std::move(rows))); }
  MassToolsData& Data() const { return MassToolsDataAbove(*this); }

 private:
  // There is a list by the time a refresh runs, because the first request comes from
  // FilteredLists, which passes on no null model.
  Ptr<MassToolsList<T>> List() const { return ModelAs<MassToolsList<T>>(GetModelHolder(this).Model()); }
  std::vector<AnyModel> ShownItems() const override {
    const Rows& shown = List()->ViewDataList();
    return {shown.begin(), shown.end()};
  }
  bool HasItems() const override { return !List()->ModelList().empty(); }
};

// On the scroll view of a list: a row a frame, while the player scrolls towards the last one.
class MassToolsListInstantiator : public Component {
  // Rows kept ready beyond the first visible one. With rows 100 high and a scroll of 350 that one
  // has index 3, and rows are added until index 12 exists, so 13 rows.
  static constexpr int RowsAhead = 9;

  Ref<MassToolsListViewBase> _listView;
  float _scrolled = 0;

  void OnCreated() override { _listView = &Object()->RequireUpward<MassToolsListViewBase>(true); }
  void OnUpdate() override { CheckAndInstantiateItemIfNeeded(); }

  void CheckAndInstantiateItemIfNeeded() {
    const auto& scrollView = Object()->Require<Engine::ScrollView>();
    const float scrolled = std::abs(scrollView.Content()->AnchoredPosition().y);
    // The exchange stands left of the || so that it runs even during a drag, and before the return
    // below. That way _scrolled holds the offset of the frame before.
    const bool isScrolling = std::exchange(_scrolled, scrolled) != scrolled || scrollView.Dragging();
    const Engine::GridLayout& grid = _listView->Grid();
    const float rowHeight = grid.CellSize().y + grid.Spacing().y;
    if (!_listView->HasMoreRows() || rowHeight <= 0) return;
    const int rows = _listView->RowCount();
    const bool comesNear = isScrolling && rows - 1 < static_cast<int>(scrolled / rowHeight) + RowsAhead;
    // Fills a tall viewport without any scrolling: 10 rows of 100 in a height of 1200 grow to 13,
    // as 12 rows end exactly at the edge and still count as leaving room.
    const bool leavesRoom = static_cast<float>(rows) * rowHeight <= scrolled + scrollView.Viewport()->Height();
    if (comesNear || leavesRoom) _listView->InstantiateNextItem();
  }
};
COMPONENT(MassToolsListInstantiator)

// ---------------------------------------------------------------- The four

class MassToolsActiveRoutesListView : public MassToolsListView<ActiveRouteData> {
  std::optional<Rows> SelectedData(const MassTools::HubContent& content) override {
    Rows rows;
    for (const MassTools::Route& route : content.activeLines) {
      rows.push_back(Make<ActiveRouteData>(ActiveRouteData{Make<MassTools::Route>(route)}));
    }
    return rows;
  }
};
COMPONENT(MassToolsActiveRoutesListView)

// Each route keeps its rows, and so its marks, from one visit to the next.
class MassToolsSelectedRouteListView : public MassToolsListView<SelectedRouteData> {
  // Keyed by route id. The lists that are shown share these row objects, so a mark set in one
  // showing is there in the next.
  std::map<std::int64_t, Rows> _routeDataMap;

  std::optional<Rows> SelectedData(const MassTools::HubContent& content) override {
    // New contents start from new rows, so the marks held by the old ones go with them.
    _routeDataMap.clear();
    for (const MassTools::Route& route : content.activeLines) {
      Rows rows;
      for (const auto& aircraft : route.aircraftList) rows.push_back(Make<SelectedRouteData>(Data(), aircraft));
      _routeDataMap[route.id] = std::move(rows);
    }
    // Which route to show isn't settled here; OnEnabled picks it.
    return std::nullopt;
  }

  // Doesn't call the base: setting the list makes FilteredLists report it, and that asks for the
  // refresh. A route id that isn't in the map gets an empty list.
  void OnEnabled() override {
    if (const auto& route = Data().CurrentSelectedRoute().Value()) SetModelList(_routeDataMap[route->id]);
  }
};
COMPONENT(MassToolsSelectedRouteListView)

class MassToolsInactiveRoutesListView : public MassToolsListView<InactiveRouteData> {
  std::optional<Rows> SelectedData(const MassTools::HubContent& content) override {
    Rows rows;
    for (const MassTools::Route& route : content.inactiveLines) rows.push_back(Make<InactiveRouteData>(Data(), route));
    return rows;
  }
};
COMPONENT(MassToolsInactiveRoutesListView)

class MassToolsInactiveAircraftListView : public MassToolsListView<InactiveAircraftData> {
  std::optional<Rows> SelectedData(const MassTools::HubContent& content) override {
    const std::string hubName = content.GetHubName();
    MassToolsData& data = Data();
    Rows rows;
    for (const MassTools::Aircraft& aircraft : content.inactiveAircrafts.aircraft) {
      rows.push_back(Make<InactiveAircraftData>(data, content.hubList, hubName, aircraft));
    }
    return rows;
  }
};
COMPONENT(MassToolsInactiveAircraftListView)

// ---------------------------------------------------------------- Selecting all that are shown

using Checkboxes = std::vector<Ptr<IReactiveCheckboxData>>;

// Beside the box that selects all, after it.
template <class T>
class CheckboxesMasterLinker : public Component {
 protected:
  virtual Checkboxes MarksOf(const std::vector<Ptr<T>>& rows) const = 0;

 private:
  void OnCreated() override {
    // Linked anew after each filter run, so that selecting all reaches the rows in view and leaves
    // the filtered ones alone.
    FilteredLists<T>(*this) | Subscribe(Lifetime(), [this](const Ptr<MassToolsList<T>>& list) {
      Object()->template Require<GroupedCheckboxesMaster>().LinkAllCheckboxes(MarksOf(list->ViewDataList()));
    });
  }
};

template <class T>
class SaleCheckboxesMasterLinker : public CheckboxesMasterLinker<T> {
  Checkboxes MarksOf(const std::vector<Ptr<T>>& rows) const override { return {rows.begin(), rows.end()}; }
};
class InactiveRouteCheckboxesMasterLinker : public SaleCheckboxesMasterLinker<InactiveRouteData> {};
COMPONENT(InactiveRouteCheckboxesMasterLinker)
class InactiveAircraftCheckboxesMasterLinker : public SaleCheckboxesMasterLinker<InactiveAircraftData> {};
COMPONENT(InactiveAircraftCheckboxesMasterLinker)

class SelectedRouteDeleteAllPlanningCheckboxesMaster : public CheckboxesMasterLinker<SelectedRouteData> {
  Checkboxes MarksOf(const std::vector<Ptr<SelectedRouteData>>& rows) const override {
    Checkboxes marks;
    for (const auto& row : rows) marks.push_back(row->PlanningData);
    return marks;
  }
};
COMPONENT(SelectedRouteDeleteAllPlanningCheckboxesMaster)

// An aircraft that flies nothing else loses its whole planning with them.
class SelectedRouteDeleteAllRouteFlightCheckboxesMasterLinker : public CheckboxesMasterLinker<SelectedRouteData> {
  Checkboxes MarksOf(const std::vector<Ptr<SelectedRouteData>>& rows) const override {
    Checkboxes marks;
    // Three rows, one of them with IsMonoRoute, give four marks: three for flights and one for
    // that aircraft's planning.
    for (const auto& row : rows) marks.push_back(row->FlightData);
    for (const auto& row : rows) {
      if (row->PlanningData->IsMonoRoute) marks.push_back(row->PlanningData);
    }
    return marks;
  }
};
COMPONENT(SelectedRouteDeleteAllRouteFlightCheckboxesMasterLinker)

// Off while all plannings are marked. It stands after their box in the layout, so that that one is linked first.
class DeleteAllRouteFlightCheckboxesMaster : public GroupedCheckboxesMaster {
 public:
  void LinkAllCheckboxes(Checkboxes checkboxesData) override {
    // Read here because the vector is moved from below.
    const bool hasAny = !checkboxesData.empty();
    // Cut before linking, so that the old subscription can't switch the toggler while the boxes
    // change. With no boxes it stays cut, and the base alone decides the state.
    _following.Clear();
    GroupedCheckboxesMaster::LinkAllCheckboxes(std::move(checkboxesData));
    if (!hasAny) return;
    _following.Set(_planningGroupedCheckboxesMaster->ToggleProperty() |
                   Subscribe(Lifetime(), [this](bool areAllMarked) {
                     Object()->Require<UIElementToggler>().Enable(!areAllMarked);
                   }));
  }
  FIELDS(DeleteAllRouteFlightCheckboxesMaster, GroupedCheckboxesMaster, _planningGroupedCheckboxesMaster)

 private:
  Ref<GroupedCheckboxesMaster> _planningGroupedCheckboxesMaster;
  LifetimeSlot _following;
};
COMPONENT(DeleteAllRouteFlightCheckboxesMaster)

// ---------------------------------------------------------------- Headers

// On a label: how many rows the filters leave.
template <class T>
class ShownCountHeaderView : public Component {
 protected:
  // The key is kept as a bare pointer, so it must outlive the view; the two subclasses pass string
  // literals.
  explicit ShownCountHeaderView(const char* key) : _key(key) {}

 private:
  void OnCreated() override {
    FilteredLists<T>(*this) | Subscribe(Lifetime(), [this](const Ptr<MassToolsList<T>>& list) {
      // The size of the filtered view, not of ModelList(), written into the text in place of
      // #VALUE.
      const std::string count = WriteNumber(list->ViewDataList().size());
      Object()->template Require<Engine::Label>().SetText(ReplaceAll(Translation(_key), "#VALUE", count));
    });
  }

  const char* _key;
};

struct InactiveAircraftHeaderView : ShownCountHeaderView<InactiveAircraftData> {
  InactiveAircraftHeaderView() : ShownCountHeaderView("Popup/MassTools/InactiveAircraft/InactiveAircraftWithValue") {}
};
COMPONENT(InactiveAircraftHeaderView)

struct InactiveRouteHeaderView : ShownCountHeaderView<InactiveRouteData> {
  InactiveRouteHeaderView() : ShownCountHeaderView("Popup/MassTools/InactiveRoute/InactiveRouteWithValue") {}
};
COMPONENT(InactiveRouteHeaderView)

// Of the whole route, whatever is shown of it.
class SelectedRouteHeaderView : public Component {
  Ref<Engine::Label> _aircraftHeaderLabel;
  Ref<Engine::Label> _flightScheduledHeaderLabel;
  FIELDS(SelectedRouteHeaderView, Component, _aircraftHeaderLabel, _flightScheduledHeaderLabel)

  void OnCreated() override {
    // The list serves as a signal here and its content isn't used. MassToolsSelectedRouteListView
    // sets it when a route is selected, which is what the dereference below relies on.
    FilteredLists<SelectedRouteData>(*this) | Subscribe(Lifetime(), [this] {
      const MassTools::Route& route = *MassToolsDataAbove(*this).CurrentSelectedRoute().Value();
      _aircraftHeaderLabel->SetText(
          Wording::WithCount("Popup/MassTools/SelectedRoute/Header/Aircraft", std::ssize(route.aircraftList)));
      _flightScheduledHeaderLabel->SetText(
          Wording::WithCount("Popup/MassTools/SelectedRoute/Header/PlanedFlight", route.totalFlight));
    });
  }
};
COMPONENT(SelectedRouteHeaderView)

// ---------------------------------------------------------------- When the hub has none

class MassToolsEmptyTextInformation : public Component {
  virtual bool IsEmpty(const MassTools::HubContent& content) const = 0;

  void OnCreated() override {
    // Listens to the hub's contents, not to the filters, so a filter that leaves nothing doesn't
    // bring up this text.
    MassToolsDataAbove(*this).MassToolsHubInfoProperty() |
        Subscribe(Lifetime(), [this](const Ptr<MassTools::MassToolResponse>& content) {
          // Hidden while there are no contents. The object switches itself off, so the
          // subscription is tied to its lifetime and can switch it on again.
          Object()->SetActive(content && IsEmpty(content->hub));
        });
  }
};

class MassToolsActiveRouteEmptyText : public MassToolsEmptyTextInformation {
  bool IsEmpty(const MassTools::HubContent& content) const override { return content.activeLines.empty(); }
};
COMPONENT(MassToolsActiveRouteEmptyText)

class MassToolsInactiveRouteEmptyText : public MassToolsEmptyTextInformation {
  bool IsEmpty(const MassTools::HubContent& content) const override { return content.inactiveLines.empty(); }
};
COMPONENT(MassToolsInactiveRouteEmptyText)

class MassToolsInactiveAircraftEmptyText : public MassToolsEmptyTextInformation {
  bool IsEmpty(const MassTools::HubContent& content) const override {
    return content.inactiveAircrafts.aircraft.empty();
  }
};
COMPONENT(MassToolsInactiveAircraftEmptyText)

}  // namespace
