/*
 * Draws one aircraft's planned week as a grid of blocks and keeps it in step with the planning,
 * the routes' remaining demand and the server. Init takes the shared records, measures the grid
 * into snap lists and then makes a block for each flight; a reloaded week overwrites those records
 * in place and makes the blocks anew. Snap lists turn a place on the grid into seconds of the week
 * and help to place blocks. The flags for a drag, an added flight and a running operation are
 * shared by the demand tables, the cancelling of moves and the reloads.
 */
#include "game/planning/week/PlanningWeeklyFlights.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/scene/Rest.h"
#include "engine/ui/Button.h"
#include "engine/ui/Display.h"
#include "game/api/ConsumeCalls.h"
#include "game/api/PlanningCalls.h"
#include "game/foundation/text/DomainFormatter.h"
#include "game/foundation/text/Texts.h"
#include "game/ui/controls/SpriteStyles.h"
#include "game/ui/popups/Footer.h"
#include "game/world/ApiExtensions.h"

using Engine::Rect;

COMPONENT(PlanningWeeklyFlights)
FIELDS_DEFINED(PlanningWeeklyFlights, Component, _aircraftNameLabel, _lineAndHubLabel, _lineLabelBackground,
               _aircraftSeatsLabel, _aircraftCargoLabel, _aircraftCargoContainer, _remainingDemandLabel,
               _noDaySelectedContainer, _demandTable, _newDemandTable, _dayGrids, _daysNameGrid, _hoursGrid,
               _flightsStartTimePanel, _flightsStartTimeOutlineSprites, _flightParentObject, _flightTemplate,
               _addFlightArea, _deleteFlightPanel, leftArrowTween, rightArrowTween, _postAutoPlanningInfoPopup,
               _deletePlanningPopup, (_onFlightAddedEvent, "onFlightAdded"))

namespace {

constexpr int QuartersOfAnHour = 4;
constexpr int QuarterOfAnHour = OneHour / QuartersOfAnHour;

// By the largest of 45, 30 and 15 minutes that divides the time; any other time is drawn at its full hour.
int QuarterOf(int secondsIntoHour) {
  for (int quarter = QuartersOfAnHour - 1; quarter > 0; --quarter) {
    if (secondsIntoHour % (quarter * QuarterOfAnHour) == 0) return quarter;
  }
  return 0;
}

}  // namespace

// ---------------------------------------------------------------- Coming and going

void PlanningWeeklyFlights::OnCreated() {
  Single<Engine::Rest>().NotWhile(Lifetime(), "the week fills itself", [this] { return _run.Running(); });
  InitDayButtons();
}

void PlanningWeeklyFlights::Init(Ptr<SimpleAircraftProfile> aircraft, ::Planning::Lines allLines,
                                 Ptr<::Planning> planning, bool isFrozen) {
  // This comes before the new records are stored, so that a drag from the previous week ends on
  // its own block and route. It also sets the two flags that the next line resets.
  Clean();
  _isCleaned = _isOutdated = false;
  _aircraft = std::move(aircraft);
  _allLines = std::move(allLines);
  _planning = std::move(planning);
  _isFrozen = isFrozen;
  _deleteFlightPanel->Object()->SetActive(false);
  _flightsStartTimeLabel = &_flightsStartTimePanel->Object()->RequireDownward<Engine::Label>(true);
  _flightsStartTimePanel->Object()->SetActive(false);
  _selectedLine = _planning->FirstLineToPlan(_allLines);

  InitPlaneInfo();
  UpdateLineAndHubLabel();
  UpdateDayDemand();
  SetDaysButtonsColor();
  // The snap lists have to be filled before InitFlights, because a block that starts off the full
  // hour looks up its x there. With an empty list it would land at the largest float.
  FillSnapLists();
  InitFlights();
}

void PlanningWeeklyFlights::Clean() {
  _isCleaned = true;
  _disposable.Clear();
  _run.Stop();
  // The subscriptions are gone by now, so an operation under way can no longer report its end. The
  // week then counts as outdated, and OnStartAfterReset asks for it again.
  if (std::exchange(_operationInProgress, false)) _isOutdated = true;
  CancelMove();
}

void PlanningWeeklyFlights::OnStartAfterReset() {
  _isCleaned = false;
  if (_isOutdated) ReloadWeek();
}

void PlanningWeeklyFlights::ReloadWeek(bool silently) {
  // The week stays outdated until OnWeekReloaded has the reply in hand. A failed or dropped
  // request therefore leaves the mark for the next attempt.
  _operationInProgress = _isOutdated = true;
  Observable<APIJSON::PLANNING::AircraftPlanning> week = Api::PlanningCalls::Lines(WriteNumber(_aircraft->id));
  if (!silently) week = week | RetryWithDefaultPopup();
  week | Finally([this] { _operationInProgress = false; }) |
      Subscribe(
          _disposable, [this](const APIJSON::PLANNING::AircraftPlanning& reply) { OnWeekReloaded(reply); },
          silently ? &LogSilentError : &Api::WebRequest::HandleDefaultError);
}

// The server may have made the change all the same.
void PlanningWeeklyFlights::NoteIfReplyWasLost(const std::exception_ptr& error) {
  if (IsTimeout(error)) _isOutdated = true;
}

// The player has read of the failure. If this fails, too, the week is asked for when the page is shown again.
void PlanningWeeklyFlights::ReloadOnceIdle() {
  constexpr bool Silently = true;
  // Another operation under way holds the reload back. Send calls this after its failure handler,
  // which has had the chance to end the operation by then.
  if (_isOutdated && !_operationInProgress) ReloadWeek(Silently);
}

void PlanningWeeklyFlights::OnWeekReloaded(const APIJSON::PLANNING::AircraftPlanning& reply) {
  _isOutdated = false;
  // The routes are overwritten through their existing pointers, so _selectedLine and the owner see
  // the new figures without being told of new objects. This goes before the planning is rebuilt,
  // which takes the same routes. Routes that are not in _allLines are skipped.
  for (const auto& told : reply.lines) {
    const Ptr<LineInfoAgenda> line = ::Planning::FindLine(_allLines, told.id);
    if (!line) continue;
    *line = LineInfoAgenda(told);
    _onLineDemandChanged(line->id);
  }
  *_planning = ::Planning(reply.aircraft.plannings, _allLines, _planning->LineInfos());
  // The blocks still point to the flights of the old planning, so all of them are made anew. A
  // drag of one of them ends with its removal.
  InitFlights();
  UpdateDayDemand();
}

// ---------------------------------------------------------------- The aircraft and its route

void PlanningWeeklyFlights::InitPlaneInfo() {
  constexpr int MaxNameLength = 31;
  const SimpleAircraftProfile& aircraft = *_aircraft;
  _aircraftNameLabel->SetText(ModelUtils::ShortenAircraftNameIfNeeded(aircraft, MaxNameLength, true));
  _aircraftSeatsLabel->SetText(
      DomainFormatter::FormatSeats(aircraft.se, aircraft.sb, aircraft.sf, "{0} ({1}, {2}, {3})"));
  DayDemandView::UpdateCargoInfo(*_aircraftCargoLabel, aircraft.sp, *_aircraftCargoContainer, false);
  // Demand is counted in both directions: an aircraft with 100 economy seats takes 200 from the
  // economy demand of its day.
  _aircraftRoundtripDemand = 2 * Demand(aircraft.se, aircraft.sb, aircraft.sf, aircraft.sp);
}

void PlanningWeeklyFlights::UpdateLineAndHubLabel() {
  _lineAndHubLabel->SetText(_selectedLine ? _selectedLine->name : "-");
  if (_selectedLine) _lineLabelBackground->SetColor(_selectedLine->lineColor.WithAlpha(1));
}

// ---------------------------------------------------------------- The selected day

void PlanningWeeklyFlights::InitDayButtons() {
  // The buttons stand in reverse order of the days, so the count runs down: of seven buttons the
  // first child gets day 6 and the last one day 0.
  for (int day = _daysNameGrid->ChildCount(); const Engine::Object* button : _daysNameGrid->Children()) {
    --day;
    button->Require<Engine::Button>().Clicked().Add(Lifetime(), [this, day] { SelectDayGrid(day); });
  }
}

void PlanningWeeklyFlights::SelectDayGrid(int flightDay) {
  // Planning::None passes as a valid choice that clears the selection. The day already selected
  // and days without a row are ignored.
  if (flightDay == _selectedDay || flightDay < ::Planning::None || flightDay >= std::ssize(_dayGrids)) return;
  const auto paintSelectedRow = [this](const Color& color) {
    if (_selectedDay != ::Planning::None) _dayGrids[static_cast<std::size_t>(_selectedDay)]->SetColor(color);
  };
  // The old row loses its colour before _selectedDay changes, since the lambda paints whichever
  // row is selected at the time of the call.
  paintSelectedRow(GridNotSelectedColor);
  _selectedDay = flightDay;
  paintSelectedRow(GridSelectedColor);
  if (flightDay != ::Planning::None) UpdateDayDemand();
  SetDaysButtonsColor();
}

void PlanningWeeklyFlights::SetDaysButtonsColor() {
  using State = UIStateSwitcher::State;
  for (int day = _daysNameGrid->ChildCount(); const Engine::Object* button : _daysNameGrid->Children()) {
    const bool selected = --day == _selectedDay;
    button->Require<UIStateSwitcher>().SetState(selected ? State::Active : State::Normal);
    button->Require<Engine::Image>().SetGradient(selected ? ButtonSelectedTop : ButtonUnselectedTop,
                                                 selected ? ButtonSelectedBottom : ButtonUnselectedBottom);
  }
}

// ---------------------------------------------------------------- Demand

const Demand& PlanningWeeklyFlights::RemainingDemandOn(int day) const {
  // This needs a selected route and a real day: without a route the pointer is null, and a day out
  // of range makes at() throw.
  return _selectedLine->remainingDemand.at(static_cast<std::size_t>(day));
}

void PlanningWeeklyFlights::UpdateDemandTable() {
  const bool hasDay = _selectedDay != ::Planning::None;
  // Adding counts as dragging too, so both swap the label for the table that includes the flight.
  const bool isDragging = _addingFlight || _moveInProgress;
  _noDaySelectedContainer->SetActive(!hasDay && !isDragging);
  _demandTable->Object()->SetActive(hasDay && _selectedLine);
  _newDemandTable->Object()->SetActive(isDragging && _selectedLine);
  _remainingDemandLabel->Object()->SetActive(!isDragging);
}

void PlanningWeeklyFlights::UpdateDayDemand() {
  UpdateDemandTable();
  const std::string& title = Translation("Popup/PlanningWeeklyFlightsPopup/RemainingDemand");
  if (_selectedDay == ::Planning::None) return _remainingDemandLabel->SetText(title);
  _remainingDemandLabel->SetText(title + " " +
                                 LocalizedDay::GetLocalizedDayName(::Planning::DaysToDayOfWeek(_selectedDay)));
  if (!_selectedLine) return;

  const FlightInfo* dragged = _moveInProgress ? _currentlyBeingModifiedFlight->Flight().Get() : nullptr;
  // A flight that already belongs to the selected day is already taken off its remaining demand,
  // so it must not be subtracted twice. With 300 remaining and 200 per round trip, a flight
  // dragged from another day shows 300 and 100, one from this day 300 in both tables.
  const bool comesToThisDay = dragged && IsOfSelectedLine(*dragged) && dragged->flightDay != _selectedDay;
  const Demand& remaining = RemainingDemandOn(_selectedDay);
  _demandTable->Show(remaining);
  _newDemandTable->Show(comesToThisDay ? remaining - _aircraftRoundtripDemand : remaining);
}

// Until the reply, the figures are ahead of the route's record.
void PlanningWeeklyFlights::ForceUpdateDemandOnSelectedDayAfterAddOrMove(const PlanningFlight& block) {
  UpdateDemandTable();
  if (_selectedDay == ::Planning::None || !IsOfSelectedLine(*block.Flight())) return;
  // A move within the selected day leaves its demand as it was.
  if (_selectedDay == block.PreviousFlightInfo->flightDay) return;
  _demandTable->Show(RemainingDemandOn(_selectedDay) - _aircraftRoundtripDemand);
}

// The route is found by the flight's own id, as it need not be the selected one. A flight without
// a day or with an unknown route changes nothing. With 300 remaining and 200 per round trip, Taken
// leaves 100 and GivenBack makes it 300 again.
void PlanningWeeklyFlights::UpdateRouteDemand(const FlightInfo& flight, int day, Seats seats, bool notify) {
  const Ptr<LineInfoAgenda> line = ::Planning::FindLine(_allLines, flight.lineID);
  if (day == ::Planning::None || !line) return;
  Demand& remaining = line->remainingDemand.at(static_cast<std::size_t>(day));
  remaining = remaining + _aircraftRoundtripDemand * (seats == Seats::GivenBack ? 1 : -1);
  if (notify) _onLineDemandChanged(line->id);
}

// ---------------------------------------------------------------- Places and times

void PlanningWeeklyFlights::FillSnapLists() {
  const auto add = [](SnapList& list, float place, int seconds) {
    // Each place is listed once; if two entries share it, the later time replaces the earlier.
    const auto known = std::ranges::find(list, place, &SnapList::value_type::first);
    (known == list.end() ? list.emplace_back() : *known) = {place, seconds};
  };
  _daySnapList.clear();
  for (int day = 0; const Ref<HourCells>& row : _dayGrids) {
    add(_daySnapList, Rect::Of(*row).LocalPosition().y, day++ * OneDay);
  }
  _hourSnapList.clear();
  // The quarters are counted on across the cells, which are taken as consecutive hours from
  // midnight. The third quarter of cell 5 is number 22, which stands for 19800 seconds or 5:30.
  for (int quarters = 0; Engine::Object * cell : _hoursGrid->Cells()) {
    float x = Rect::Of(*cell).LocalPosition().x;
    for (int quarter = 0; quarter < QuartersOfAnHour; ++quarter) {
      add(_hourSnapList, x, quarters++ * QuarterOfAnHour);
      x += Rect::Of(*cell).Width() / QuartersOfAnHour;
    }
  }
}

auto PlanningWeeklyFlights::FindClosestSnapPoint(const SnapList& list, float position) -> SnapList::value_type {
  if (list.empty()) return {std::numeric_limits<float>::max(), 0};
  // Of two points equally near, the one listed first wins.
  return std::ranges::min(list, {}, [position](const auto& point) { return std::abs(point.first - position); });
}

int PlanningWeeklyFlights::GetTempTakeOffTime(Vector2 position) const {
  // The row gives the start of the day and the column the time within it. The third row at 5:30
  // gives 172800 + 19800 = 192600 seconds from the start of the week.
  return FindClosestSnapPoint(_daySnapList, position.y).second + FindClosestSnapPoint(_hourSnapList, position.x).second;
}

void PlanningWeeklyFlights::SetFlightObjectPosition(const FlightInfo& flight, PlanningFlight& block) const {
  const std::vector<Engine::Object*>& cells = _hoursGrid->Cells();
  const auto hour = static_cast<std::size_t>(flight.dailyTakeOffTime / OneHour);
  float x = 0;
  // An hour without a cell leaves the block at x = 0.
  if (hour < cells.size()) {
    const Rect& cell = Rect::Of(*cells[hour]);
    x = cell.LocalPosition().x + HourGridXOffset;
    if (const int rest = flight.dailyTakeOffTime % OneHour; rest != 0) {
      // This is only roughly the right place; the snap on the next line makes it exact. In a cell
      // 40 wide, 45 minutes give 3 * (10 - 1) = 27, with the offset 32, which snaps to 30 and ends
      // at 35 from the cell's left edge.
      const float intoHour = static_cast<float>(QuarterOf(rest)) * (cell.Width() / QuartersOfAnHour - 1);
      x = FindHourClosestSnapPosition(x + intoHour) + HourGridXOffset;
    }
  }
  block.SetPosition({x, Rect::Of(*_dayGrids.at(static_cast<std::size_t>(flight.flightDay))).LocalPosition().y});
}

// The template is two hours wide.
void PlanningWeeklyFlights::SetFlightObjectSize(const FlightInfo& flight, PlanningFlight& block) {
  // Each item is scaled from its present width, so this may run only once on a fresh copy; a
  // second call would stretch it again. For five hours an item 80 wide becomes 80 * 2.5 + 4 * 2 =
  // 208. Below one hour the gap term is -2, hence the lower limit of zero.
  const float twoHours = static_cast<float>(flight.duration) / (2 * OneHour);
  const float gaps = static_cast<float>(flight.duration / OneHour - 1) * SpaceBetweenHourCells;
  for (const Ref<Rect>& item : block.ItemWidgets()) {
    item->SetWidth(std::max(0.f, std::trunc(item->Width() * twoHours + gaps)));
  }
}

// Everything is read from the record, so a block whose drag was cancelled goes back to its old
// place. The flight must have a real day, or at() throws.
void PlanningWeeklyFlights::PutAtRest(PlanningFlight& block) const {
  const FlightInfo& flight = *block.Flight();
  const std::string& day = _dayGrids.at(static_cast<std::size_t>(flight.flightDay))->Object()->Name();
  block.Object()->SetName(Format("Flight {0} {1}h", day, flight.dailyTakeOffTime / OneHour));
  block.SetAllItemsInDefaultConfiguration();
  SetFlightObjectPosition(flight, block);
  block.UpdateItemToConsider();
  block.SundayMondayManagement(flight.flightDay);
}

void PlanningWeeklyFlights::SundayMondayManagement(int flightDay) {
  if (_currentlyBeingModifiedFlight && (_moveInProgress || _addingFlight)) {
    _currentlyBeingModifiedFlight->SundayMondayManagement(flightDay);
  }
}

bool PlanningWeeklyFlights::AreFlightsIntersecting(const PlanningFlight& flight1, const PlanningFlight& flight2) {
  const std::int64_t start1 = flight1.TempTakeOffHour;
  const std::int64_t end1 = start1 + flight1.Flight()->duration;
  const std::int64_t start2 = flight2.Flight()->takeOffTime;
  const std::int64_t end2 = start2 + flight2.Flight()->duration;
  const auto liesInSecond = [&](std::int64_t time) { return start2 < time && time < end2; };
  const auto wrapsOnto = [](std::int64_t end, std::int64_t start) {
    // A flight past the end of Sunday goes on at the start of the same week. One that leaves on
    // Sunday at 22:00 for five hours ends at 3:00 on Monday, so it hits a flight at 2:00 but not
    // one at 3:00. Both directions are tested below.
    return end > EndOfSunday && start < end % EndOfSunday;
  };
  return liesInSecond(start1) || liesInSecond(end1) || (start1 <= start2 && end1 >= end2) || wrapsOnto(end2, start1) ||
         wrapsOnto(end1, start2);
}

PlanningFlight* PlanningWeeklyFlights::FlightIntersectAnotherFlight(const PlanningFlight& planningFlight) const {
  for (const Ref<PlanningFlight>& other : _weeklyFlights) {
    // The flight's own record is left out, or a block could not be moved by less than its own
    // length.
    if (other->Flight() != planningFlight.Flight() && AreFlightsIntersecting(planningFlight, *other))
      return other.Get();
  }
  return nullptr;
}

// ---------------------------------------------------------------- The blocks

void PlanningWeeklyFlights::InitFlights() {
  RemoveAllBlocks();
  for (const Ptr<FlightInfo>& flight : _planning->WeekFlights.All()) {
    PlanningFlight& block = CreateBlock(flight);
    PutAtRest(block);
    _weeklyFlights.emplace_back(&block);
    if (_isFrozen) block.DeactivateColliders();
  }
}

// The new block has neither a place nor an entry in _weeklyFlights; the caller sees to both. Until
// it is listed, no other flight is tested against it.
PlanningFlight& PlanningWeeklyFlights::CreateBlock(const Ptr<FlightInfo>& flight) {
  PlanningFlight& block = *Engine::Copy(*_flightTemplate, _flightParentObject.Get());
  block.Init(*this, flight);
  SetFlightObjectSize(*flight, block);
  block.SetName(flight->name);
  block.SetBackgroundColor(flight->color);
  return block;
}

Ptr<FlightInfo> PlanningWeeklyFlights::NewFlightOf(const LineInfoAgenda& line, int day) {
  return Make<FlightInfo>(line.id, line.name, 0, 0, line.duration, line.lineColor, FlightInfo::TemporaryFlightId, day,
                          line.distance);
}

void PlanningWeeklyFlights::RemoveBlock(PlanningFlight& block) {
  // The drag has to end while the block still exists, because EndMove calls it.
  if (_moveInProgress && CurrentlyBeingModifiedFlight() == &block) EndMove();
  std::erase(_weeklyFlights, Ref(&block));
  block.Object()->DestroyNow();
}

void PlanningWeeklyFlights::RemoveAllBlocks() {
  // The list is emptied first, since RemoveBlock erases from _weeklyFlights and would otherwise
  // change the list being walked.
  for (const Ref<PlanningFlight>& block : std::exchange(_weeklyFlights, {})) {
    if (block) RemoveBlock(*block);
  }
}

// ---------------------------------------------------------------- The finger

int PlanningWeeklyFlights::FingerCount() {
  using enum Engine::TouchPhase;
  return static_cast<int>(std::ranges::count_if(Single<Engine::Display>().Input().Touches(), [](const auto& touch) {
    // A finger just lifted may still be listed with its last phase. It must not count, or it could
    // keep the next drag from starting.
    return touch.phase != Ended && touch.phase != Cancelled;
  }));
}

Vector2 PlanningWeeklyFlights::PointerPosition() {
  const std::vector<Engine::Touch>& touches = Single<Engine::Display>().Input().Touches();
  // The last place is kept for questions that come when no touch is left, such as where a flight
  // was dropped.
  if (!touches.empty()) _pointerPosition = touches.front().place;
  return _pointerPosition;
}

bool PlanningWeeklyFlights::FlightIsPulledOut() {
  const Rect& area = *_addFlightArea;
  // Only the upper edge counts; leaving the area sideways or downwards does not pull the flight
  // out.
  return area.ToLocal(PointerPosition()).y > area.Local().Max().y;
}

void PlanningWeeklyFlights::CancelMove() {
  PlanningFlight* block = _moveInProgress ? CurrentlyBeingModifiedFlight() : nullptr;
  if (!block) return;
  // This is asked before EndMove, which clears the flag. A new flight has no earlier place to
  // return to, so its block goes, and RemoveBlock ends the move itself.
  if (_addingFlight) return RemoveBlock(*block);
  EndMove();
  PutAtRest(*block);
}

void PlanningWeeklyFlights::EndMove() {
  _addingFlight = false;
  _currentlyBeingModifiedFlight->StopMoving();
  // The demand comes last because its tables depend on the drag flags; drawn earlier, they could
  // still show the flight as being dragged.
  UpdateDayDemand();
}

void PlanningWeeklyFlights::ShowDeleteFlightPanel(bool show) {
  _deleteFlightPanel->Object()->SetActive(show);
  Footer::ShowFooter(!show);
}

void PlanningWeeklyFlights::StartOrStopDeleteAnimation(bool isOverPanel) {
  leftArrowTween->SetEnabled(isOverPanel);
  rightArrowTween->SetEnabled(isOverPanel);
}
