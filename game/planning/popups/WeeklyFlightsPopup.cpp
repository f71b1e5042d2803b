// The screen around the week's grid: its routes in a side panel, and what the footer does with the whole week.
#include "game/planning/popups/WeeklyFlightsPopup.h"

#include <numeric>

#include "engine/ui/Motion.h"
#include "game/api/AgendaCalls.h"
#include "game/api/ConsumeCalls.h"
#include "game/foundation/text/Colors.h"
#include "game/planning/popups/AutoPlanningPopup.h"
#include "game/planning/popups/LinePlanningFilter.h"
#include "game/planning/popups/NextFlightPopup.h"
#include "game/ui/Doors.h"
#include "game/ui/dialogs/FiniteLoader.h"
#include "game/ui/filters/PagedRows.h"
#include "game/ui/network/SubsidiaryDisplay.h"
#include "game/ui/popups/CVPopupManager.h"
#include "game/ui/popups/CVPopupStandard.h"
#include "game/ui/popups/PopupOpener.h"

using APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;

// The keys and the types must match those that InitWithParams reads back from the hash.
void OpenWeeklyFlights(const Ptr<SimpleAircraftProfile>& aircraft, const Planning::Lines& lines,
                       const Planning::Nodes& plannings, const Ptr<LineInfoAgenda>& currentLine) {
  PopupOpener::HashOpenPlanningWeeklyFlights(
      {{"aircraft", aircraft}, {"lines", lines}, {"planning", Make<Planning>(plannings, lines, currentLine)}});
}

namespace {

// For the screens of lower floors. They come with a reply that has just set the game's clock.
class WeeklyPlanningDoor : public Component {
  void OnCreated() override {
    Doors::OpenWeeklyPlanning.Open(Lifetime(), [](const auto&... week) {
      // The countdown behind the finish button runs on this clock, so it is set now, while the
      // game's time is fresh.
      NextFlightPopupManager::NextFlightPopup()->SetLastServerDateTime(Single<GameTime>().Time());
      OpenWeeklyFlights(week...);
    });
  }
};
COMPONENT(WeeklyPlanningDoor)

}  // namespace

// Takes "aircraft", "lines" and "planning".
class PlanningWeeklyFlightsPopup : public CVPopupStandard {
 public:
  const Ptr<LineInfoAgenda>& SelectedLine() const { return _planningWeeklyFlights->SelectedLine(); }

  // Moves the selection to this row. The grid gets the route before its labels and its day demand
  // are updated, since those two calls are given no route. The row's own mark is not set here, so
  // callers go through SelectLine of the row.
  void SelectNewLine(PlanningWeeklyFlightLineElement& row, bool closeLineSelection) {
    if (_selectedRow) _selectedRow->UnselectLine();
    _selectedRow = &row;
    _planningWeeklyFlights->SetSelectedLine(row.Line());
    _planningWeeklyFlights->UpdateLineAndHubLabel();
    _planningWeeklyFlights->UpdateDayDemand();
    if (closeLineSelection) CloseLinesSelectionPanel();
  }

  FIELDS(PlanningWeeklyFlightsPopup, CVPopupStandard, _planningWeeklyFlights, _linesSelectionPanel, _closeLeftPanelArea,
         _lineGrid, _addFlightArea, _autoPlanningPopup, _deletePlanningPopup, _subsidiaryDisplay)
  OPERATIONS(PlanningWeeklyFlightsPopup, OpenLinesSelectionPanel, CloseLinesSelectionPanel)

 private:
  // ---------------------------------------------------------------- Coming and going

  void InitWithParams(const Parameters& hash) override {
    // Ends the subscriptions of an earlier opening. Listen adds them all again, and without this
    // each change would be handled twice.
    Disposable().Clear();
    CVPopupStandard::InitWithParams(hash);
    const auto& aircraft = hash.Get<Ptr<SimpleAircraftProfile>>("aircraft");
    const auto& lines = hash.Get<Planning::Lines>("lines");
    // Any hub status but Normal freezes the week. An aircraft without a hub counts as Normal.
    _isFrozen = HubStatusOf(*aircraft) != APIJSON::DUV_HUBS::HubStatus::Normal;
    _planningWeeklyFlights->Init(aircraft, lines, hash.Get<Ptr<Planning>>("planning"), _isFrozen);
    _subsidiaryDisplay->Init(HubStatusOf(*aircraft));
    // Comes after Init of the grid, because it asks the grid for the selected route.
    ShowAddFlightArea();
    // Has to come before ApplyFilter: the routes reach the panel only through the OnFilterChanged
    // listener that is added here.
    Listen();
    FiniteLoader::StaticBeginLoading();
    _filter.SetContent(lines);
    _filter.ApplyFilter();
    FiniteLoader::StaticEndLoading(0);
  }

  void StartAfterReset() override {
    CVPopupStandard::StartAfterReset();
    Listen();
    _planningWeeklyFlights->OnStartAfterReset();
  }

  // Shared by the opening and the restart after a reset. The subscriptions made here hang on
  // Disposable, so that clearing it ends them together.
  void Listen() {
    _filter.Init();
    _filter.OnFilterChanged().Add(Disposable(),
                                  [this](const LinePlanningFilterHandler::List& lines) { ShowLines(lines); });
    _planningWeeklyFlights->OnLineDemandChanged().Add(Disposable(), [this](int id) { OnLineDemandChangedHandler(id); });
    RegisterFooterButtonsActions();
  }

  void Clean() override {
    CVPopupStandard::Clean();
    _filter.Clean();
    // When the scene is torn down the grid or this object may be gone already, and then nothing
    // below can be reached. The filter is cleaned in either case.
    if (!_planningWeeklyFlights || Object()->Destroyed()) return;
    // Both may have hidden the footer, which the next popup needs.
    _planningWeeklyFlights->Clean();
    CloseLinesSelectionPanel();
    for (MicroPopup* popup : std::initializer_list<MicroPopup*>{_autoPlanningPopup.Get(), _deletePlanningPopup.Get()}) {
      if (popup->IsOpenProperty().Value()) popup->Close();
    }
  }

  void ReturnButtonUse() override {
    _planningWeeklyFlights->CancelMove();  // the grid would slide away under the finger
    // With the panel open, the first press only closes the panel; the next one leaves the screen.
    _isPanelOpen ? CloseLinesSelectionPanel() : CVPopupStandard::ReturnButtonUse();
  }

  // ---------------------------------------------------------------- The routes

  void ShowLines(const LinePlanningFilterHandler::List& lines) {
    // The row builder captures the list by value, so it does not depend on the caller's list once
    // this method has returned. The index counts within the filtered list, not within all routes.
    _rows.Show(
        _lineGrid, static_cast<int>(lines.size()), PlanningPageSize, [this, lines](Engine::Object& row, int index) {
          row.Require<PlanningWeeklyFlightLineElement>().Init(*this, lines[static_cast<std::size_t>(index)]->LineInfo);
        });
  }

  // Refreshes the row of one route after its remaining demand has changed. A route that has no row
  // in the grid, for instance because the filter leaves it out, needs nothing here: Init reads the
  // demand when the row is built. Each child of the grid must be a row that already has its route.
  void OnLineDemandChangedHandler(int lineId) const {
    for (const Engine::Object* object : _lineGrid.Grid.SceneObject().Children()) {
      auto& row = object->Require<PlanningWeeklyFlightLineElement>();
      if (row.Line()->id == lineId) return row.UpdateDemandInfo();
    }
  }

  // Ignored while a flight is being moved in the grid. Closing has no such condition, so Clean and
  // the return button can rely on it.
  void OpenLinesSelectionPanel() {
    if (!_planningWeeklyFlights->MoveInProgress()) ShowPanel(true);
  }
  void CloseLinesSelectionPanel() { ShowPanel(false); }

  void ShowPanel(bool open) {
    constexpr double FadeDuration = 0.15;
    // Stores the new state and leaves if it is the old one. A second closing, such as the one in
    // Clean, therefore neither restarts the fade nor touches the footer.
    if (std::exchange(_isPanelOpen, open) == open) return;
    // Touches follow the new state at once, without waiting for the fade to end.
    _linesSelectionPanel->SetCatchesTouches(open);
    // A fade that still runs the other way is stopped first; otherwise two of them would pull at
    // the same opacity.
    _fade.Kill();
    _fade = Engine::FadeTo(*_linesSelectionPanel, open ? 1.f : 0.f, FadeDuration);
    _closeLeftPanelArea->SetActive(open);
    ShowAddFlightArea();
    Footer::ShowFooter(!open);
  }

  // Depends on three states, so it runs again after each opening and whenever the panel opens or
  // closes. A route that is tapped in the panel reaches it through the closing of the panel, by
  // which time the grid knows the new selection.
  void ShowAddFlightArea() const { _addFlightArea->SetActive(!_isPanelOpen && !_isFrozen && SelectedLine()); }

  // ---------------------------------------------------------------- The footer

  void RegisterFooterButtonsActions() {
    // Ties a footer button to an action that runs only while the grid has no operation under way.
    // A press during an operation is dropped, not kept for later.
    const auto whenIdle = [this](Signal<>& button, void (PlanningWeeklyFlightsPopup::*action)()) {
      button.Add(Disposable(), [this, action] {
        if (!_planningWeeklyFlights->OperationInProgress()) (this->*action)();
      });
    };
    whenIdle(AutoPlanningButton::OnPopupDisplay(), &PlanningWeeklyFlightsPopup::DisplayAutoPlanningPopup);
    whenIdle(PlanningDeleteButton::OnPlanningDeleteAction(), &PlanningWeeklyFlightsPopup::DisplayDeletePlanningPopup);
    whenIdle(CopyPlanningButton::OnGoingToCopyPlanningPopup(), &PlanningWeeklyFlightsPopup::GoToCopyPlanningPopup);
    whenIdle(PlanningFinishButton::OnPlanningFinishPressed(), &PlanningWeeklyFlightsPopup::CloseAllAndShowNextFlight);
    // The way back stays enabled, so that a frozen week can still be left. This sits here so that
    // it applies after a reset as well.
    if (_isFrozen) Footer::Enable(false, {.keepBack = true});
  }

  void DisplayAutoPlanningPopup() {
    _autoPlanningPopup->Open();
    // Without a selected route, the remaining demand of a default LineInfoAgenda is passed, so the
    // popup is given availabilities in both cases.
    _autoPlanningPopup->SetAvailabilities((SelectedLine() ? *SelectedLine() : LineInfoAgenda()).remainingDemand);
  }

  void DisplayDeletePlanningPopup() {
    // Handed over before the popup opens, so that the action is in place when the player confirms.
    _deletePlanningPopup->SetAction1([this] { _planningWeeklyFlights->DeleteAllFlights(); });
    _deletePlanningPopup->Open();
  }

  // The copies take seats of the same routes.
  void GoToCopyPlanningPopup() {
    const Ref grid = _planningWeeklyFlights;
    // The copy popup calls onCopy to mark the grid as outdated, since its copies change the
    // remaining demand that the grid works with. The callback holds the grid itself and does not
    // go through this popup.
    PopupOpener::HashOpenPlanningCopy({{"planning", grid->Planning()},
                                       {"aircraft", grid->Aircraft()},
                                       {"lines", grid->AllLines()},
                                       {"onCopy", Action([grid] { grid->SetOutdated(); })}});
  }

  void CloseAllAndShowNextFlight() {
    // Asked before anything else: if the popup may not close now, the countdown must not appear
    // either.
    if (!CVPopupManager::PopupIsClosable()) return;
    // Held in a pointer of its own, because the popups, this one among them, are closed before the
    // countdown reads the planning.
    const Ptr<Planning> planning = _planningWeeklyFlights->Planning();
    CVPopupManager::CloseAllPopup(false);
    NextFlightPopupManager::NextFlightPopup()->Open(*planning);
  }

  Ref<PlanningWeeklyFlights> _planningWeeklyFlights;
  Ref<Engine::Group> _linesSelectionPanel;
  Ref<Engine::Object> _closeLeftPanelArea;
  ListData _lineGrid;
  Ref<Engine::Object> _addFlightArea;
  Ref<PlanningAutoPlanningPopup> _autoPlanningPopup;
  Ref<ConfirmationPopup> _deletePlanningPopup;
  Ref<SubsidiaryDisplay> _subsidiaryDisplay;

  // Set in InitWithParams before Listen, which disables the footer by it.
  bool _isFrozen = false;
  // The state that the panel is heading for; the fade may still be on its way there.
  bool _isPanelOpen = false;
  Engine::Tween _fade;
  LinePlanningFilterHandler _filter;
  PagedRows _rows{*this};
  // The row that carries the mark, so that SelectNewLine can take it away again. Empty until a row
  // is selected.
  Ref<PlanningWeeklyFlightLineElement> _selectedRow;
};
COMPONENT(PlanningWeeklyFlightsPopup)

// ---------------------------------------------------------------- A route of the panel

COMPONENT(PlanningWeeklyFlightLineElement)

void PlanningWeeklyFlightLineElement::Init(PlanningWeeklyFlightsPopup& popup, Ptr<LineInfoAgenda> line) {
  _planningWeeklyFlightsPopup = &popup;
  _line = std::move(line);
  _lineView->Show(*_line);
  UpdateDemandInfo();
  // A row that is built again, say after a change of filter, takes its mark back. It passes false,
  // so that the panel stays open and the guided tour does not count this as a tap.
  if (popup.SelectedLine() == _line) SelectLine(false);
  Object()->Require<Engine::Button>().Clicked().Add(Lifetime(), [this] { SelectLine(true); });
}

void PlanningWeeklyFlightLineElement::SelectLine(bool closeLineSelection) {
  _planningWeeklyFlightsPopup->SelectNewLine(*this, closeLineSelection);
  // Set only after SelectNewLine, which clears the mark of the previous row. That may be this very
  // row when the selected route is tapped again.
  _selectionSprite->SetActive(true);
  // Only a tap is reported to the guided tour, not a mark that Init restores.
  if (closeLineSelection && Doors::GuidedTourInProgress()) {
    Api::AgendaCalls::RouteIfNeeded("tuto_3.0_followTheGuide3_planning") | SubscribeSilently();
  }
}

void PlanningWeeklyFlightLineElement::UpdateDemandInfo() {
  ShowServedShare(*_ecoWeaklyDemandLabel, &Demand::eco);
  ShowServedShare(*_businessWeaklyDemandLabel, &Demand::business);
  ShowServedShare(*_firstWeaklyDemandLabel, &Demand::first);
  // Cargo is given as the amount that is left, summed over the days of the week, and not as a
  // share like the three travel classes.
  const Demand left = std::accumulate(_line->remainingDemand.begin(), _line->remainingDemand.end(), Demand());
  DayDemandView::UpdateCargoInfo(*_cargoWeaklyDemandLabel, left.cargo, *_cargoContainer, true);
}

// Above 100 % seats stay empty.
void PlanningWeeklyFlightLineElement::ShowServedShare(Engine::Label& label, int Demand::*travelClass) const {
  // The demand is that of one day, while remainingDemand has an entry for each day. A demand of
  // 100 makes 700 for the week; if 350 are left in all, 350 are served, which is 50 %. If the
  // entries add up to -70, 770 seats are offered, and the label says 110 % in red.
  const double weeksDemand = static_cast<double>(_line->demand.*travelClass) * DaysInAWeek;
  // Without any demand there is no share to work out, and the division below would be by zero.
  if (weeksDemand == 0) {
    label.SetText("-");
    return label.SetColor(CVColors::BaseColor);
  }
  double served = weeksDemand;
  for (const Demand& left : _line->remainingDemand) served -= left.*travelClass;
  const double percent = 100 * served / weeksDemand;
  label.SetText(Engine::WriteFixed(percent, 0, {.groupSeparator = ","}) + " %");
  // The colour goes by the exact value, not by the rounded text: 702 seats for a demand of 700
  // read "100 %" but are red.
  label.SetColor(percent <= 100 ? CVColors::PositiveNumberColor : CVColors::NegativeRedColor);
}
