// A flight under the finger, from the press to the drop.
#include "engine/ui/Motion.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/planning/week/PlanningFlight.h"
#include "game/planning/week/PlanningWeeklyFlights.h"

namespace {

Vector2 StepTowards(Vector2 from, Vector2 to, float longestStep) {
  const float distance = Distance(from, to);
  return distance <= longestStep ? to : from + (to - from) * (longestStep / distance);
}

}  // namespace

// ---------------------------------------------------------------- The press

void PlanningFlight::MoveToMoveState(int index) {
  if (!_grid->MayStartMove()) return;
  if (!IsBeingAdded()) ComputeTouchDelta(index);
  DisplayMoveMode(true);
  Object()->SetAsLastSibling();
  _originalPosition = Place();
  _grid->SelectDayGrid(_flight->flightDay);
  SetPositionOnTouchPosition();
  UpdateItemToConsider();
  UpdateTempTakeOffTime();
  _grid->UpdateDayDemand();
  PutStartTimePanelOnItem();
}

// The row of the finger is that of the item: the block itself may lie some rows away.
void PlanningFlight::ComputeTouchDelta(int index) {
  const bool takesThreeRows = FlightEndsAtLeastTwoDaysAfterTakeOff();
  const bool onSunday = _flight->flightDay == Planning::Sunday;
  float heights = 0;
  if (index == MainItemIndex) {
    heights = onSunday && takesThreeRows ? -7.5f : 0;
  } else if (index == PreviousDayItemIndex) {
    const bool mainIsHigher = GetItemPosition(MainItemIndex).y > GetItemPosition(PreviousDayItemIndex).y;
    heights = takesThreeRows && mainIsHigher && !onSunday ? 2 : -1;
  } else {
    const bool liesOnTop =
        (onSunday && FlightEndsTomorrow()) || (_flight->flightDay >= Planning::Saturday && takesThreeRows);
    heights = liesOnTop ? -6.5f : 1;
  }
  const float fingerX = GetCurrentTouchPosition().x;
  _currentlyBeingDraggedItem = index;
  _touchDelta = {Place().x - fingerX, heights * Item(MainItemIndex).Height()};
  _touchLocalXDelta = GetItemPosition(NextDayItemIndex).x - fingerX;
}

void PlanningFlight::DisplayMoveMode(bool display) {
  _grid->SetCurrentlyBeingModifiedFlight(this);
  _grid->FlightsStartTimePanel().Object()->SetActive(display);
  _grid->ShowDeleteFlightPanel(display);
  for (const Ref<FlightItem>& item : _items) {
    item->normalPanel->SetAlpha(display ? 0 : 1);
    item->movingPanel->SetAlpha(display ? 1 : 0);
  }
  if (std::exchange(_isOverDeletePanel, false)) _grid->StartOrStopDeleteAnimation(false);
  SetIsMoving(display);
}

void PlanningFlight::SetIsMoving(bool display) {
  _moving = display;
  _grid->SetMoveInProgress(display);
}

// ---------------------------------------------------------------- Following the finger

Vector2 PlanningFlight::GetCurrentTouchPosition() const {
  return Engine::Rect::Of(*Object()->Parent()).ToLocal(_grid->PointerPosition());
}

Vector2 PlanningFlight::GetTargetPosition() const { return GetCurrentTouchPosition() + _touchDelta; }

Vector2 PlanningFlight::GetCurrentItemWorldPosition() const {
  return GetItemToConsiderPosition() + Vector2{0, Item(MainItemIndex).Height() / 2};
}

void PlanningFlight::PutStartTimePanelOnItem() const {
  _grid->FlightsStartTimePanel().SetLocalPosition(GetCurrentItemWorldPosition());
}

void PlanningFlight::OnUpdate() {
  if (!_moving) return;
  if (::PlanningWeeklyFlights::FingerCount() == 0) return MoveToNormalState();
  Move();
  if (!OverDeletePanelManagement()) UpdateTempTakeOffTime();
}

void PlanningFlight::Move() {
  const bool jumps = std::exchange(_needTeleportToFinger, false);
  const float step = MoveSpeed * static_cast<float>(Game::Current().Clock().Delta());
  SetPlace(jumps ? GetTargetPosition() : StepTowards(Place(), GetTargetPosition(), step));
  KeepItemsInTheWeek();
  Engine::Rect& panel = _grid->FlightsStartTimePanel();
  const Vector2 item = GetCurrentItemWorldPosition();
  panel.SetLocalPosition(jumps ? item : StepTowards(panel.LocalPosition().XY(), item, step));
}

// Whether it is over it.
bool PlanningFlight::OverDeletePanelManagement() {
  const bool isOver = _grid->FlightIsOverDeletePanel();
  if (std::exchange(_isOverDeletePanel, isOver) == isOver) return isOver;
  if (isOver) _grid->SelectDayGrid(Planning::None);
  _grid->StartOrStopDeleteAnimation(isOver);
  return isOver;
}

void PlanningFlight::UpdateTempTakeOffTime() {
  TempTakeOffHour = _grid->GetTempTakeOffTime(GetItemToConsiderPosition());
  const TimeSpan time(0, 0, TempTakeOffHour);
  _grid->FlightsStartTimeLabel().SetText(LocalizationHelper::GetLocalizedHour(time.Hours(), time.Minutes(), true));
  _grid->SelectDayGrid(time.Days());
  const Color outline = PositionIsCorrect() ? MovingBackgroundOutlineColor : CVColors::NegativeRedColor;
  for (const Ref<FlightItem>& item : _items) item->movingPanel->SetColor(outline);
  for (const Ref<Engine::Graphic>& sprite : _grid->FlightsStartTimeOutlineSprites()) sprite->SetColor(outline);
}

bool PlanningFlight::PositionIsCorrect() const { return !_grid->FlightIntersectAnotherFlight(*this); }

void PlanningFlight::OnFixedStep() {
  if (!_moving || _isOverDeletePanel) return;
  if (Place().y > PlanningTopBorderY) return DiscardPosition();
  if (const int item = GetItemToConsider(); std::exchange(_itemToConsider, item) != item) {
    KeepItemsInTheWeek();
    PutStartTimePanelOnItem();
  }
  const int day = TempTakeOffHour / OneDay;
  FlightEndsAtLeastTwoDaysAfterTakeOff() ? SwitchBackToDefaultLongFlightsPositionsAtRuntimeIfNeeded(day)
                                         : SwitchToMainItemIfNeeded();
  SundayMondayManagement(day);
}

// ---------------------------------------------------------------- The finger changes items

// The piece after midnight has become the whole flight.
void PlanningFlight::SwitchToMainItemIfNeeded() {
  if (_currentlyBeingDraggedItem != NextDayItemIndex) return;
  const float x = GetItemPosition(NextDayItemIndex).x;
  if (x > PlanningLeftBorderX && x < PlanningRightBorderX) SwitchToMainItem();
}

void PlanningFlight::SwitchToMainItem() {
  _touchDelta = {_touchLocalXDelta, 0};
  _touchLocalXDelta -= DayWidth();
  _currentlyBeingDraggedItem = MainItemIndex;
  _needTeleportToFinger = true;
  SetPositionOnTouchPosition();
  SetAllItemsInDefaultConfiguration();
  UpdateItemToConsider();
}

void PlanningFlight::SwitchBackToDefaultLongFlightsPositionsAtRuntimeIfNeeded(int day) {
  if (_currentlyBeingDraggedItem < MainItemIndex || day != Planning::Saturday || _itemToConsider != MainItemIndex)
    return;
  _touchDelta = {_touchLocalXDelta, _currentlyBeingDraggedItem == NextDayItemIndex ? 0 : -RowHeight()};
  BackToLongFlightsDefaultPositions();
}

// ---------------------------------------------------------------- The drop

void PlanningFlight::MoveToNormalState() {
  if (!_moving) return;
  const int fingers = ::PlanningWeeklyFlights::FingerCount();
  if (fingers == 0) return SaveOrDiscardPosition();
  Logs::Error.Error().Write(Format("You called MoveToNormalState when {0} fingers were still on screen", fingers));
}

void PlanningFlight::SaveOrDiscardPosition() {
  if (_grid->OperationInProgress()) return DiscardPosition();
  if (_grid->FlightIsOverDeletePanel()) {
    return _flight->flightID == FlightInfo::TemporaryFlightId ? DiscardPosition() : DeleteFlight();
  }
  const bool wasNeverPulledOut = IsBeingAdded() && _grid->FlightIsOverAddArea();
  PositionIsCorrect() && !wasNeverPulledOut ? SavePosition() : DiscardPosition();
}

void PlanningFlight::SavePosition() {
  StopMoving();
  _grid->SaveNewFlightPosition(*this);
  _grid->PutAtRest(*this);
  _grid->ForceUpdateDemandOnSelectedDayAfterAddOrMove(*this);
}

void PlanningFlight::DeleteFlight() {
  _grid->DeleteFlight(*this);
  StopMoving();
  _grid->UpdateDayDemand();
}

void PlanningFlight::DiscardPosition() {
  if (IsBeingAdded()) return _grid->RemoveBlock(*this);
  _moving = false;
  TempTakeOffHour = 0;
  _currentlyBeingDraggedItem = NoItemIsBeingDragged;
  _grid->FlightsStartTimePanel().Object()->SetActive(false);
  _glide = Engine::MoveTo(Engine::Rect::Of(*this), _originalPosition, DiscardDuration);
  _glide.With(Engine::Ease::Linear).OnEnd([this] { OnGlidedBack(); });
}

void PlanningFlight::OnGlidedBack() {
  StopMoving();
  _grid->SelectDayGrid(_flight->flightDay);
  _grid->PutAtRest(*this);
  _grid->UpdateDayDemand();
}

void PlanningFlight::StopMoving() {
  std::exchange(_glide, {}).Kill();
  DisplayMoveMode(false);
  TempTakeOffHour = 0;
  _currentlyBeingDraggedItem = NoItemIsBeingDragged;
}
