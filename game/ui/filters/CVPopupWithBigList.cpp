/*
 * Runs the coming and going of a popup that shows one filtered list as a strip of cards or a table
 * of lines. SetParameters opens the loader, finds the parts and restores the saved display mode;
 * the rows wait for a filter pass, whose listener stores the result and calls OnListChanged. That
 * shows or hides the two messages, hands the current grid to _rows and closes the loader. Footer
 * listeners are tied to StartAfterReset and Clean, and both display modes share the one filtered
 * result.
 */
#include "game/ui/filters/CVPopupWithBigList.h"

#include "engine/ui/Arrange.h"
#include "game/ui/footers/FooterSwitches.h"

namespace {

// Beside the grid of a strip: it has as many rows as there is room for, two on a phone and three on a tablet.
class GridRowsFitter : public Component {
  float _margins = 0;
  FIELDS(GridRowsFitter, Component, _margins)

  void OnStart() override { OnSizeChanged(); }
  void OnSizeChanged() override {
    auto& grid = Object()->Require<Engine::GridLayout>();
    // n rows need n cells but only n - 1 gaps, so one gap is added before dividing by cell plus
    // gap. With height 620, margins 20, cells of 190 and gaps of 10, room is 610 and 610 / 200
    // gives 3 rows.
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
  // Drops the click listener of an earlier call, or one click would reset the filters twice.
  _partListeners.Clear();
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
  ShowAllRows();  // those that were on their way when it was covered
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
  // Reset only sets the values, so the pass has to be asked for. The footer comes last: a button
  // that then reports a value the filter already holds starts no second pass.
  Filter().Reset();
  ApplyFilter();
  Footer::ResetFooterButtons();
}

// ---------------------------------------------------------------- Cards or lines

void CVPopupWithBigListBase::SwitchDisplayMode(bool horizontal) {
  _rows.Stop();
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
  // Before the first records there is nothing to rebuild, and OnListChanged would close the loader
  // too early.
  if (_hasRecords) OnListChanged();
}

// ---------------------------------------------------------------- Pages

void CVPopupWithBigListBase::OnListChanged() {
  _hasRecords = true;
  // With no records at all, _noRecordsPopup takes precedence over the other message; where it is
  // missing, an empty list shows _noElementEditFiltersPopup instead. With 40 records and none
  // passing, only the latter shows.
  const bool hasNothing = _noRecordsPopup && !HasAnyRecord();
  if (_noRecordsPopup) _noRecordsPopup->SetActive(hasNothing);
  if (_noElementEditFiltersPopup) _noElementEditFiltersPopup->SetActive(FilteredCount() == 0 && !hasNothing);
  _rows.Show(CurrentListData(), FilteredCount(), _rowsPerPage, [this](Engine::Object& row, int index) {
    InitRow(row, index);
    row.Require<ListElement>().EndLoading();
  });
  _loaderScreen.Close();
}

void CVPopupWithBigListBase::ClearRows() {
  _rows.Stop();
  CurrentListData().Grid.Clear();
}

void CVPopupWithBigListBase::ShowAllRows() {
  for (const Engine::Object* row : CurrentListData().Grid.SceneObject().Children())
    row->Require<ListElement>().EndLoading();
}
