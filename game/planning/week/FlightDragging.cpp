// A flight under the finger, from the press to the drop.
#include "engine/ui/Motion.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/text/Colors.h"
#include "game/foundation/text/LocalizationHelper.h"
#include "game/planning/week/PlanningFlight.h"
#include "game/planning/week/PlanningWeeklyFlights.h"

namespace {

// Within one step it returns the target itself, which avoids overshooting and a division by zero
// when both points are the same. From (0, 0) to (30, 40) with a step of 10, the distance is 50 and
// the result (6, 8).
Vector2 StepTowards(Vector2 from, Vector2 to, float longestStep) {
  const float distance = Distance(from, to);
  return distance <= longestStep ? to : from + (to - from) * (longestStep / distance);
}

}  // namespace

// ---------------------------------------------------------------- The press

void PlanningFlight::MoveToMoveState(int index) {
  if (!_grid->MayStartMove()) return;
  // A block that is being added was not gripped at a point of its own, so no offset is measured
  // for it.
  if (!IsBeingAdded()) ComputeTouchDelta(index);
  DisplayMoveMode(true);
  Object()->SetAsLastSibling();
  // Must be read before the block jumps to the finger two lines on, because DiscardPosition glides
  // back to it.
  _originalPosition = Place();
  _grid->SelectDayGrid(_flight->flightDay);
  SetPositionOnTouchPosition();
  // Comes before the take-off time, which is worked out from the position of the item chosen here.
  UpdateItemToConsider();
  UpdateTempTakeOffTime();
  _grid->UpdateDayDemand();
  PutStartTimePanelOnItem();
}

// The item's middle comes under the finger: the block itself may lie some rows away.
void PlanningFlight::ComputeTouchDelta(int index) {
  _currentlyBeingDraggedItem = index;
  // Sideways the grip stays where it was: a block at 100 pressed at 130 gets -30. Vertically the
  // offset undoes the item's own place: an item at -80 within the block gets 80, so the block lies
  // 80 above the finger and the item right at it.
  _touchDelta = {Place().x - GetCurrentTouchPosition().x, -Item(index).LocalPosition().y};
}

// Serves both the start and the end of a move. Both panels of an item stay in place and only trade
// their opacity.
void PlanningFlight::DisplayMoveMode(bool display) {
  _grid->SetCurrentlyBeingModifiedFlight(this);
  _grid->FlightsStartTimePanel().Object()->SetActive(display);
  _grid->ShowDeleteFlightPanel(display);
  for (const Ref<FlightItem>& item : _items) {
    item->normalPanel->SetAlpha(display ? 0 : 1);
    item->movingPanel->SetAlpha(display ? 1 : 0);
  }
  // The exchange makes sure the delete animation is stopped only if it had been started, and that
  // the next move begins with the flag down.
  if (std::exchange(_isOverDeletePanel, false)) _grid->StartOrStopDeleteAnimation(false);
  SetIsMoving(display);
}

void PlanningFlight::SetIsMoving(bool display) {
  _moving = display;
  _grid->SetMoveInProgress(display);
}

// ---------------------------------------------------------------- Following the finger

Vector2 PlanningFlight::GetCurrentTouchPosition() const {
  // Converted to the parent's coordinates, in which the block's own place is given, so that the
  // two can be subtracted.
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
  // The drop is noticed by asking each frame whether a finger is left, so it doesn't depend on a
  // release event reaching this block.
  if (::PlanningWeeklyFlights::FingerCount() == 0) return MoveToNormalState();
  Move();
  // Over the delete panel the last take-off time stays as it was.
  if (!OverDeletePanelManagement()) UpdateTempTakeOffTime();
}

void PlanningFlight::Move() {
  // Valid for one frame: after a change of items the block goes straight to its target, where a
  // glide would show the swap.
  const bool jumps = std::exchange(_needTeleportToFinger, false);
  // Scaled by the time since the last frame, so the block follows at the same speed at any frame
  // rate.
  const float step = MoveSpeed * static_cast<float>(Game::Current().Clock().Delta());
  SetPlace(jumps ? GetTargetPosition() : StepTowards(Place(), GetTargetPosition(), step));
  KeepAnItemAtTheTakeOff();
  // Has to be asked before the next line stores the new item. When the item changes, the time
  // panel jumps to it instead of gliding across the grid.
  const bool hasOtherItem = GetItemToConsider() != _itemToConsider;
  UpdateItemToConsider();
  KeepItemsInTheWeek();
  Engine::Rect& panel = _grid->FlightsStartTimePanel();
  const Vector2 item = GetCurrentItemWorldPosition();
  panel.SetLocalPosition(jumps || hasOtherItem ? item : StepTowards(panel.LocalPosition().XY(), item, step));
}

// Whether it is over it.
bool PlanningFlight::OverDeletePanelManagement() {
  const bool isOver = _grid->FlightIsOverDeletePanel();
  // The exchange returns the state of the frame before, so the day selection and the animation
  // change only when the border is crossed.
  if (std::exchange(_isOverDeletePanel, isOver) == isOver) return isOver;
  // Leaving the panel needs no counterpart here: the result is then false, and OnUpdate goes on to
  // UpdateTempTakeOffTime, which selects the day again.
  if (isOver) _grid->SelectDayGrid(Planning::None);
  _grid->StartOrStopDeleteAnimation(isOver);
  return isOver;
}

void PlanningFlight::UpdateTempTakeOffTime() {
  TempTakeOffHour = _grid->GetTempTakeOffTime(GetItemToConsiderPosition());
  // Despite the field's name the value goes in as seconds since the start of Monday: 93600 gives
  // day 1 and 2:00, which is Tuesday at two.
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
  // Pulling the finger above the top edge of the grid cancels the move without waiting for the
  // drop.
  if (GetCurrentTouchPosition().y > PlanningTopBorderY) return DiscardPosition();
  const int day = TempTakeOffHour / OneDay;
  FlightEndsAtLeastTwoDaysAfterTakeOff() ? SwitchBackToDefaultLongFlightsPositionsAtRuntimeIfNeeded(day)
                                         : SwitchToMainItemIfNeeded();
  SundayMondayManagement(day);
}

// ---------------------------------------------------------------- The finger changes items

// A day later in the week is a row lower and a day's width to the left: the same picture, made of other items.
void PlanningFlight::ShiftItems(int days) {
  // The offset from the first item to the next day's is the step between days. Place and grip move
  // by the same amount, so the target moves along and the block doesn't glide back. With an offset
  // of (-200, -40), one day puts both 200 further left and 40 lower, and minus one day undoes it.
  const Vector2 shift = _originalItemsPosition[NextDayItemIndex] * static_cast<float>(days);
  SetPlace(Place() + shift);
  _touchDelta = _touchDelta + shift;
}

// A long flight that is held far from its start can be led further than its three items reach.
void PlanningFlight::KeepAnItemAtTheTakeOff() {
  // The first item's column has slipped out on the left, so the block goes back a day, which is a
  // day's width to the right and a row up.
  if (Place().x + DayWidth() <= PlanningLeftBorderX) {
    ShiftItems(-1);
  } else if (ItemIsOnTheExtremeRight() && FlightEndsAtLeastTwoDaysAfterTakeOff()) {
    ShiftItems(1);
  }
}

// The piece after midnight has become the whole flight.
void PlanningFlight::SwitchToMainItemIfNeeded() {
  if (_currentlyBeingDraggedItem != NextDayItemIndex) return;
  const float x = GetItemPosition(NextDayItemIndex).x;
  // As long as the piece after midnight begins at the left border, the flight still takes off the
  // day before. Once it begins inside the grid, the take-off itself lies after midnight.
  if (x > PlanningLeftBorderX && x < PlanningRightBorderX) SwitchToMainItem();
}

void PlanningFlight::SwitchToMainItem() {
  // Lays the first item where the next day's piece was, so the finger holds the same picture
  // before and after the change.
  ShiftItems(1);
  _currentlyBeingDraggedItem = MainItemIndex;
  _needTeleportToFinger = true;
  SetAllItemsInDefaultConfiguration();
  UpdateItemToConsider();
}

void PlanningFlight::SwitchBackToDefaultLongFlightsPositionsAtRuntimeIfNeeded(int day) {
  if (_currentlyBeingDraggedItem < MainItemIndex || day != Planning::Saturday || _itemToConsider != MainItemIndex)
    return;
  BackToLongFlightsDefaultPositions();
}

// ---------------------------------------------------------------- The drop

void PlanningFlight::MoveToNormalState() {
  // A drop can be reported twice, by OnUpdate and by the grid's TryToAddFlight. The second call
  // finds the move already over.
  if (!_moving) return;
  const int fingers = ::PlanningWeeklyFlights::FingerCount();
  if (fingers == 0) return SaveOrDiscardPosition();
  Logs::Error.Error().Write(Format("You called MoveToNormalState when {0} fingers were still on screen", fingers));
}

void PlanningFlight::SaveOrDiscardPosition() {
  if (_grid->OperationInProgress()) return DiscardPosition();
  if (_grid->FlightIsOverDeletePanel()) {
    // The server doesn't know a flight that still has the temporary id, so there is nothing to ask
    // it to delete.
    return _flight->flightID == FlightInfo::TemporaryFlightId ? DiscardPosition() : DeleteFlight();
  }
  const bool wasNeverPulledOut = IsBeingAdded() && !_grid->FlightIsPulledOut();
  PositionIsCorrect() && !wasNeverPulledOut ? SavePosition() : DiscardPosition();
}

void PlanningFlight::SavePosition() {
  const int takeOff = TempTakeOffHour;  // the one that was shown, and found free
  // Resets TempTakeOffHour to 0, so the time must have been copied by now.
  StopMoving();
  _grid->SaveNewFlightPosition(*this, takeOff);
  _grid->PutAtRest(*this);
  _grid->ForceUpdateDemandOnSelectedDayAfterAddOrMove(*this);
}

void PlanningFlight::DeleteFlight() {
  _grid->DeleteFlight(*this);
  StopMoving();
  _grid->UpdateDayDemand();
}

void PlanningFlight::DiscardPosition() {
  // A new block has no earlier place to return to, so it is removed. Nothing may touch the block
  // after this call.
  if (IsBeingAdded()) return _grid->RemoveBlock(*this);
  // Ends the following of the finger at once. The grid is told that the move is over only by
  // StopMoving, after the glide has ended.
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
  // The field is emptied before the motion is killed. This also runs from the glide's own end,
  // through OnGlidedBack.
  std::exchange(_glide, {}).Kill();
  DisplayMoveMode(false);
  TempTakeOffHour = 0;
  _currentlyBeingDraggedItem = NoItemIsBeingDragged;
}
