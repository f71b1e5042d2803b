#include "game/ui/filters/CVPopupWithBigList.h"

#include "engine/ui/Arrange.h"
#include "game/ui/footers/FooterSwitches.h"

namespace {

constexpr float NextPageAt = 0.8f;  // of the way that can be scrolled

// Beside the grid of a strip: it has as many rows as there is room for, two on a phone and three on a tablet.
class GridRowsFitter : public Component {
  float _margins = 0;
  FIELDS(GridRowsFitter, Component, _margins)

  void OnStart() override { OnSizeChanged(); }
  void OnSizeChanged() override {
    auto& grid = Object()->Require<Engine::GridLayout>();
    const float room = Engine::Rect::Of(*this).Height() - _margins + grid.Spacing().y;
    grid.SetRows(std::max(1, static_cast<int>(room / (grid.CellSize().y + grid.Spacing().y))));
  }
};
COMPONENT(GridRowsFitter)

}  // namespace

// ---------------------------------------------------------------- Coming and going

void CVPopupWithBigListBase::SetParameters() {
  CVPopupStandard::SetParameters();
  InitFooterListeners();
  _loaderScreen.CloseAll();
  _loaderScreen.Open();

  FindParts();
  _partListeners.Clear();
  Watch(HorizontalListData.Grid);
  Watch(VerticalListData.Grid);
  if (auto* reset =
          _noElementEditFiltersPopup ? _noElementEditFiltersPopup->GetDownward<Engine::Button>(true) : nullptr) {
    reset->Clicked().Add(_partListeners, [this] { ResetFilters(); });
  }

  const ListDisplayMode mode = SettingsPlayerPrefs::GetPopupDisplayPreference(std::string(Class().name));
  SwitchDisplayMode(mode == ListDisplayMode::Horizontal);
  if (auto* displaySwitch = Footer::Find<FooterSwitchDisplayButton>()) displaySwitch->ForceState(!_isHorizontal);
}

void CVPopupWithBigListBase::FindParts() {
  const auto part = [this](const char* name) { return Ref(Object()->FindBelow(name)); };
  const auto find = [&](ListData& list, const char* view, const char* grid) {
    if (!list.Grid.IsSet()) list.Grid = {*part(grid), part(view)->Require<Engine::ScrollView>()};
  };
  find(HorizontalListData, "Cards", "CardGrid");
  find(VerticalListData, "Lines", "LineGrid");
  if (!_verticalHeader) _verticalHeader = part("Columns");
  if (!_noElementEditFiltersPopup) _noElementEditFiltersPopup = part("NoResult");
}

void CVPopupWithBigListBase::StartAfterReset() {
  InitFooterListeners();
  CVPopupStandard::StartAfterReset();
  ShowRowsFrom(0);  // those that were on their way when it was covered
}

void CVPopupWithBigListBase::InitFooterListeners() {
  Filter().Init();
  _displaySwitch.Set(
      FooterSwitchDisplayButton::OnDisplayChanged().Add([this](bool horizontal) { OnDisplayModeChanged(horizontal); }));
}

void CVPopupWithBigListBase::Clean() {
  Filter().Clean();
  _displaySwitch.Clear();
  CVPopupStandard::Clean();
}

void CVPopupWithBigListBase::ResetFilters() {
  Filter().Reset();
  ApplyFilter();
  Footer::ResetFooterButtons();
}

// ---------------------------------------------------------------- Cards or lines

void CVPopupWithBigListBase::SwitchDisplayMode(bool horizontal) {
  _page.Stop();
  _isHorizontal = horizontal;
  _verticalHeader->SetActive(!horizontal);
  HorizontalListData.Grid.ScrollView().Object()->SetActive(horizontal);
  VerticalListData.Grid.ScrollView().Object()->SetActive(!horizontal);
  (horizontal ? VerticalListData : HorizontalListData).Grid.Clear();
  SettingsPlayerPrefs::SavePopupDisplayPreference(std::string(Class().name),
                                                  horizontal ? ListDisplayMode::Horizontal : ListDisplayMode::Vertical);
}

void CVPopupWithBigListBase::OnDisplayModeChanged(bool horizontal) {
  SwitchDisplayMode(horizontal);
  if (_hasRecords) OnListChanged();
}

// ---------------------------------------------------------------- Pages

void CVPopupWithBigListBase::OnListChanged() {
  _hasRecords = true;
  _page.Stop();
  Helper::GridWithScrollView& grid = CurrentListData().Grid;
  grid.Clear();
  if (_noElementEditFiltersPopup) _noElementEditFiltersPopup->SetActive(FilteredCount() == 0);
  while (RowCount() < std::min(FilteredCount(), NumberOfLinesDisplayedPerPage)) AddRow();
  grid.ScrollView().Stop();
  grid.ResetPosition();
  ShowRowsFrom(0);
  _loaderScreen.Close();
}

void CVPopupWithBigListBase::Watch(const Helper::GridWithScrollView& grid) {
  grid.ScrollView().Changed().Add(_partListeners, [this] { ScrollChanged(); });
  // On a large screen a page may be too short to be scrolled.
  grid.GetSpring().EndReached().Add(_partListeners, [this] { StartNextPage(); });
}

void CVPopupWithBigListBase::ScrollChanged() {
  const Engine::ScrollView& view = CurrentListData().Grid.ScrollView();
  const float scrolled = view.Scrolls(Engine::Axis::Horizontal) ? view.Place().x : 1 - view.Place().y;
  if (scrolled >= NextPageAt) StartNextPage();
}

void CVPopupWithBigListBase::StartNextPage() {
  if (!_page && RowCount() < FilteredCount()) _page = Start(LoadNextPage());
}

// A row a frame, so that scrolling never stalls.
Routine CVPopupWithBigListBase::LoadNextPage() {
  const int first = RowCount();
  const int end =
      std::min(FilteredCount(), (first / NumberOfLinesDisplayedPerPage + 1) * NumberOfLinesDisplayedPerPage);
  while (RowCount() < end) {
    AddRow();
    ShowRowsFrom(RowCount() - 1);
    co_await Frames(1);
  }
  // The player may be waiting at the end already.
  _page = {};
  ScrollChanged();
}

void CVPopupWithBigListBase::AddRow() {
  const int index = RowCount();
  Engine::Object& row = *CurrentListData().Grid.AddSceneObject(*CurrentListData().ItemPrefab);
  row.SetName(WriteNumber(index));
  InitRow(row, index);
}

void CVPopupWithBigListBase::ShowRowsFrom(int first) {
  const Engine::Object& grid = CurrentListData().Grid.SceneObject();
  for (int index = first; index < grid.ChildCount(); ++index) grid.Child(index)->Require<ListElement>().EndLoading();
}
