#pragma once

#include <concepts>
#include <vector>

#include "game/foundation/utils/ListElement.h"
#include "game/ui/controls/Lists.h"
#include "game/ui/filters/FilterHandler.h"
#include "game/ui/filters/PagedRows.h"
#include "game/ui/popups/CVPopupStandard.h"

// What big lists have in common, whatever their rows are.
class CVPopupWithBigListBase : public CVPopupStandard {
 public:
  static constexpr int NumberOfLinesDisplayedPerPage = 14;

  void SetParameters() override;  // the loader stays until the first rows are there
  void StartAfterReset() override;

  bool HorizontalListDisplayed() const { return _isHorizontal; }
  virtual void SwitchDisplayMode(bool horizontal);  // remembered for all popups of its class
  virtual void ResetFilters();

  FIELDS(CVPopupWithBigListBase, CVPopupStandard, (HorizontalListData, "horizontal"), (VerticalListData, "vertical"),
         _verticalHeader, _noElementEditFiltersPopup, _noRecordsPopup, _rowsPerPage)

 protected:
  void Clean() override;

  void InitFooterListeners();
  void OnListChanged();
  // For a popup whose records won't come.
  void StopWaiting() { _loaderScreen.CloseAll(); }
  void ClearRows();  // until the next records come

  // What they don't name is what "ui/filters/biglist" has.
  ListData HorizontalListData;
  ListData VerticalListData;

 private:
  virtual FilterHandlerBase& Filter() = 0;
  virtual void ApplyFilter() = 0;
  virtual int FilteredCount() const = 0;
  virtual bool HasAnyRecord() = 0;
  virtual void InitRow(Engine::Object& row, int index) = 0;

  void FindParts();
  ListData& CurrentListData() { return _isHorizontal ? HorizontalListData : VerticalListData; }
  void OnDisplayModeChanged(bool horizontal);
  void ShowAllRows();

  Ref<Engine::Object> _verticalHeader;
  Ref<Engine::Object> _noElementEditFiltersPopup;  // may be missing; a button in it resets the filters
  Ref<Engine::Object> _noRecordsPopup;             // may be missing; in its place when there is nothing to filter
  int _rowsPerPage = NumberOfLinesDisplayedPerPage;

  bool _isHorizontal = true;
  bool _hasRecords = false;
  PagedRows _rows{*this};
  LoaderScreen _loaderScreen;
  Engine::Lifetime _partListeners;
  LifetimeSlot _displaySwitch;
};

// A full-screen popup with hundreds of rows, as a strip of cards or as a table, which the footer filters and sorts.
// Rows are built a page at a time, as the player comes near their end.
//
//   class NetworkRouteList : public CVPopupWithBigList<RouteRow, Ptr<Route>, SortableRoute> {
//     FilterHandler<SortableRoute>& GetFilter() override { return _filter; }
//     void InitNewFilteredItem(RouteRow& row, const Ptr<SortableRoute>& route) override { row.Show(route->Route); }
//     void OnRoutes(const RouteListResult& reply) { InitializeFilterData(reply.routeList); }
//
//   <object template="ui/filters/biglist">
//     <NetworkRouteList footerStyle="network_route_list"><horizontal item="routecard"/><vertical item="routeline"/>
template <std::derived_from<ListElement> TElement, class TApiObject, class TSortableElement>
class CVPopupWithBigList : public CVPopupWithBigListBase {
 public:
  using Sortable = Ptr<TSortableElement>;

  virtual void InitializeFilterData(const std::vector<TApiObject>& apiObjects) {
    FilterHandler<TSortableElement>& filter = GetFilter();
    filter.savedContent.clear();
    for (const TApiObject& record : apiObjects) filter.savedContent.push_back(NewSortableElement(record));
    _filterListener.Set(filter.OnFilterChanged().Add([this](const std::vector<Sortable>& result) {
      _filteredLineItems = result;
      OnListChanged();
    }));
    ApplyFilter();
  }

  const std::vector<Sortable>& FilteredLineItems() const { return _filteredLineItems; }
  // The rows that have been built, from the first on.
  std::vector<TElement*> Items() const {
    const ListData& list = HorizontalListDisplayed() ? HorizontalListData : VerticalListData;
    return list.Grid.SceneObject().template GetAllDownward<TElement>(true);
  }

  FIELDS(CVPopupWithBigList, CVPopupWithBigListBase)

 protected:
  virtual FilterHandler<TSortableElement>& GetFilter() = 0;
  virtual void InitNewFilteredItem(TElement& row, const Sortable& sortableElement) = 0;
  virtual Sortable NewSortableElement(const TApiObject& apiObject) const { return Make<TSortableElement>(apiObject); }

 private:
  FilterHandlerBase& Filter() final { return GetFilter(); }
  void ApplyFilter() final { GetFilter().ApplyFilter(); }
  int FilteredCount() const final { return static_cast<int>(_filteredLineItems.size()); }
  bool HasAnyRecord() final { return !GetFilter().savedContent.empty(); }
  void InitRow(Engine::Object& row, int index) final {
    InitNewFilteredItem(row.Require<TElement>(), _filteredLineItems[static_cast<std::size_t>(index)]);
  }

  std::vector<Sortable> _filteredLineItems;
  LifetimeSlot _filterListener;
};
