/*
 * Lays out the three bars of one flight so that what runs past midnight, or past the end of the
 * week, shows on the right row. Init hands over the grid and the flight and must come before
 * OnStart. SundayMondayManagement then picks a configuration by the take-off day, and each
 * configuration moves bars by whole rows relative to the block. KeepItemsInTheWeek corrects the
 * result by folding stray bars back into the seven rows. The choices hang on shared state: whether
 * the flight moves, which bar is dragged and which one stands at the take-off.
 */
#include "game/planning/week/PlanningFlight.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Group.h"
#include "engine/ui/Pointer.h"
#include "game/planning/week/PlanningWeeklyFlights.h"
#include "game/ui/network/AirportViews.h"

COMPONENT(PlanningFlight)

void PlanningFlight::OnCreated() {
  // Needs three items in the order previous, main, next. Their places are noted before anything
  // moves them, because RowHeight and DayWidth are read from them.
  for (std::size_t i = 0; i < _originalItemsPosition.size(); ++i) {
    _originalItemsPosition[i] = _itemWidgets.emplace_back(&Engine::Rect::Of(*_items.at(i)))->LocalPosition().XY();
  }
}

void PlanningFlight::Init(::PlanningWeeklyFlights& grid, Ptr<FlightInfo> flight) {
  _grid = &grid;
  _flight = std::move(flight);
}

void PlanningFlight::OnStart() {
  // Without a flight the block stays inert: its items get no touch handlers.
  if (!_flight) return;
  for (int index = 0; const Ref<FlightItem>& item : _items) {
    item->Object()->Require<Engine::TouchTrigger>().Pressed().Add(
        Lifetime(), [this, index](bool down) { down ? MoveToMoveState(index) : MoveToNormalState(); });
    ++index;
  }
  if (_flight->duration > MinDurationToShowFlags) ShowFlags();
}

// ---------------------------------------------------------------- Its look

void PlanningFlight::ShowFlags() {
  const auto show = [](Engine::RawImage& flag, const std::string& path) {
    flag.Object()->SetActive(true);
    ShowFlag(path, flag);
  };
  const auto hub = _grid->Aircraft()->Hub();
  const auto line = Planning::FindLine(_grid->AllLines(), _flight->lineID);
  for (const Ref<FlightItem>& item : _items) {
    if (hub && hub->Airport()) show(*item->hubFlag, FlagPathOf(*hub->Airport()));
    if (line) show(*item->lineFlag, line->CountryFlagPath());
  }
}

void PlanningFlight::SetName(std::string_view flightName) {
  for (const Ref<FlightItem>& item : _items) item->nameLabel->SetText(flightName);
}

void PlanningFlight::SetBackgroundColor(const Color& color) {
  constexpr float Opacity = 0.7f;
  for (const Ref<FlightItem>& item : _items) item->background->SetColor(color.WithAlpha(color.a * Opacity));
}

void PlanningFlight::SetVisible(bool visible) { Object()->GetOrAdd<Engine::Group>()->SetShown(visible); }

void PlanningFlight::DeactivateColliders() {
  for (const Ref<FlightItem>& item : _items) item->Object()->Require<Engine::TouchArea>().SetCatchesTouches(false);
}

// ---------------------------------------------------------------- Which item is which

bool PlanningFlight::EndsAfterMidnights(int count) const {
  // In motion the start counts from Monday, at rest from midnight; rounding it down to its own
  // midnight makes both work. A take-off at 79200 (22h) lasting 14400 ends at 93600, past one
  // midnight (86400) but not two. Landing exactly at midnight doesn't count as past it.
  const std::int64_t start = _moving ? TempTakeOffHour : _flight->dailyTakeOffTime;
  return start + _flight->duration > (start / OneDay + count) * OneDay;
}

bool PlanningFlight::IsBeingAdded() const {
  return _grid->AddingFlight() && _grid->CurrentlyBeingModifiedFlight() == this;
}

Vector2 PlanningFlight::GetItemPosition(int index) const { return Place() + Item(index).LocalPosition().XY(); }

// The previous-day item lies a day to the right of the main one and the next-day item a day to the
// left, so a block beyond one border has the opposite piece inside the grid.
int PlanningFlight::GetItemToConsider() const {
  if (Place().x <= PlanningLeftBorderX) return PreviousDayItemIndex;
  return Place().x >= PlanningRightBorderX ? NextDayItemIndex : MainItemIndex;
}

void PlanningFlight::SetPosition(Vector2 position) {
  // A flight over three rows starts with its previous-day item, so the block is set back by that
  // item's offset to bring it to the take-off.
  const int anchor = WeNeedToConsiderPreviousFlightAsStartPosition() ? PreviousDayItemIndex : MainItemIndex;
  SetPlace(position - Item(anchor).LocalPosition().XY());
}

// ---------------------------------------------------------------- Items and rows

void PlanningFlight::SetItemToDefaultConfiguration(int index) {
  Item(index).SetLocalPosition(_originalItemsPosition.at(static_cast<std::size_t>(index)));
}

void PlanningFlight::SetAllItemsInDefaultConfiguration() {
  for (const int index : {PreviousDayItemIndex, MainItemIndex, NextDayItemIndex}) SetItemToDefaultConfiguration(index);
}

void PlanningFlight::PutItemOnRow(int index, int rowsAbove) {
  Item(index).SetLocalPosition({Item(index).LocalPosition().x, static_cast<float>(rowsAbove) * RowHeight()});
}

// It shows the third day then.
void PlanningFlight::PutPreviousItemLast(int rowsAbove) {
  // Two days to the left of the block, where the third day's piece belongs. Callers pass -2, or 5
  // when that row lies past Sunday: -2 + 7.
  Item(PreviousDayItemIndex).SetLocalPosition({-2 * DayWidth(), static_cast<float>(rowsAbove) * RowHeight()});
}

void PlanningFlight::SetItemsInLongFlightConfiguration() {
  // At rest the previous-day item of a three-row flight stands at the take-off and must stay
  // there.
  if (_moving) PutPreviousItemLast(-2);
}

void PlanningFlight::SundayMondayManagement(int day) {
  if (day == Planning::Monday) return SetItemsInMondayConfiguration();
  if (day == Planning::Sunday) return SetItemsInSundayConfiguration();
  if (day == Planning::Saturday) return SetItemsInSaturdayConfiguration();
  const bool needsThirdDay = _moving && _itemToConsider == MainItemIndex && FlightEndsAtLeastTwoDaysAfterTakeOff();
  // With the next-day item at the take-off, the block itself is a day to the right and a row
  // above.
  const bool startsTomorrow = _itemToConsider == NextDayItemIndex && FlightIsALongFlight() && ItemIsOnTheExtremeRight();
  needsThirdDay || startsTomorrow ? SetItemsInLongFlightConfiguration() : SetAllItemsInDefaultConfiguration();
}

void PlanningFlight::SetItemsInSaturdayConfiguration() {
  if (!FlightEndsAtLeastTwoDaysAfterTakeOff()) {
    if (!FlightIsALongFlight() || !ItemIsOnTheExtremeRight()) SetAllItemsInDefaultConfiguration();
    return;
  }
  if (_currentlyBeingDraggedItem != NoItemIsBeingDragged) {
    // This comes first because it may reset all the items, which would undo the wrap of the
    // next-day item.
    SwitchBackToDefaultLongFlightsPositions(Planning::Saturday);
    SetNextDayItemOnTop();
  } else if (!_moving || ItemIsOnSundayLine()) {
    // The main item is on Sunday here, so the third day, Monday, is six rows above it.
    SetNextDayItemOnTop();
  } else {
    // Here the main item is on Saturday itself: Sunday is the row below, Monday five rows above.
    PutPreviousItemLast(5);
    SetItemToDefaultConfiguration(NextDayItemIndex);
  }
  SetItemToDefaultConfiguration(MainItemIndex);
}

void PlanningFlight::SetItemsInSundayConfiguration() {
  const bool isNew = IsBeingAdded();
  if (!FlightEndsAtLeastTwoDaysAfterTakeOff()) {
    if (FlightIsALongFlight() && _currentlyBeingDraggedItem == PreviousDayItemIndex) return PutMainItemOnTop();
    if (!isNew || !ItemIsOnSaturdayLine()) SetNextDayItemOnTop();
    return;
  }
  if ((isNew && ItemIsOnMondayLine()) || _currentlyBeingDraggedItem > PreviousDayItemIndex) return;
  if (!isNew) {
    // With the previous-day item on Sunday, the block's own row is the one under the grid. Seven
    // rows up is Monday for the main item, and six rows up is Tuesday for the next-day item.
    PutMainItemOnTop();
    if (!_moving) {
      _flight->flightDay = Planning::Sunday;
      _grid->SetFlightObjectPosition(*_flight, *this);
    }
  }
  SetNextDayItemOnTop();
  if (isNew) PutPreviousItemLast(5);
}

void PlanningFlight::SetItemsInMondayConfiguration() {
  if (!FlightIsALongFlight()) {
    // The previous-day item would stand above Monday; six rows below the block it lands on Sunday.
    if (!FlightEndsTomorrow()) return PutPreviousItemOnSunday();
    if (_currentlyBeingDraggedItem != NextDayItemIndex) SetItemToDefaultConfiguration(NextDayItemIndex);
    return;
  }
  const bool takesThreeRows = FlightEndsAtLeastTwoDaysAfterTakeOff();
  if (Place().x > PlanningOneHourX) {
    if (takesThreeRows) SetItemsInLongFlightConfiguration();
  } else if (!takesThreeRows) {
    PutPreviousItemOnSunday();
    _needTeleportToFinger = true;
  }
}

bool PlanningFlight::MainNextPrevious(int day, float main, float previous, float next) const {
  if (day == Planning::Sunday || _currentlyBeingDraggedItem == PreviousDayItemIndex) return false;
  // The main item above the previous-day one means that the latter was put last. On Saturday it
  // was put five rows up instead, so the test turns round.
  return (day == Planning::Saturday ? main < previous : main > previous) && main > next;
}

bool PlanningFlight::SundayMainMondayNextTuesdayPrevious(float previous, float main, float next) const {
  // In rows above the main item, this is next at 6 and previous at 5: Sunday, Monday, Tuesday.
  return main < previous && _currentlyBeingDraggedItem == NoItemIsBeingDragged && next > main && next > previous;
}

void PlanningFlight::SwitchBackToDefaultLongFlightsPositions(int day) {
  const float previous = Item(PreviousDayItemIndex).LocalPosition().y;
  const float main = Item(MainItemIndex).LocalPosition().y;
  const float next = Item(NextDayItemIndex).LocalPosition().y;
  if (MainNextPrevious(day, main, previous, next) || SundayMainMondayNextTuesdayPrevious(previous, main, next)) {
    BackToLongFlightsDefaultPositions();
  }
}

void PlanningFlight::SwitchBackToDefaultLongFlightsPositionsIfNeeded() {
  if (FlightEndsAtLeastTwoDaysAfterTakeOff()) SwitchBackToDefaultLongFlightsPositions(TempTakeOffHour / OneDay);
}

void PlanningFlight::BackToLongFlightsDefaultPositions() {
  ShiftItems(1);
  SetAllItemsInDefaultConfiguration();
  // From here on the previous-day item counts as the one at the take-off and under the finger, as
  // suits a flight over three rows.
  _itemToConsider = _currentlyBeingDraggedItem = PreviousDayItemIndex;
  _needTeleportToFinger = true;
}

// The days' configurations go by where the take-off was a step ago. A finger can lead a flight over the week's end
// from any side and by any piece: this has the last word, so that what is seen is what would be dropped.
void PlanningFlight::KeepItemsInTheWeek() {
  if (_itemToConsider == PreviousDayItemIndex) {
    SetItemToDefaultConfiguration(PreviousDayItemIndex);
  } else {
    SetItemsInLongFlightConfiguration();  // cut off, unless the flight needs it
  }
  const float week = DaysInAWeek * RowHeight();
  const float top = PlanningMondayBottomBorderY + RowHeight();
  // A finger outside the rows takes the flight along as it lay on the nearest one.
  const float finger = Place().y - _touchDelta.y;
  // How far the finger is beyond the middle of the first or last row; 0 while it is between them.
  const float outside = finger - std::clamp(finger, top - week + RowHeight() / 2, top - RowHeight() / 2);
  for (const Ref<Engine::Rect>& item : _itemWidgets) {
    const Vector2 place = item->LocalPosition().XY();
    // The floor gives 0 inside the week, 1 below it and -1 above it. With rows of 85, top is 272
    // and a week 595: an item at -365 gives 637 / 595, so 1, and moves up to 230, on Monday.
    const float weeksBelow = std::floor((top - (Place().y + place.y - outside)) / week);
    item->SetLocalPosition({place.x, place.y + weeksBelow * week});
  }
}

// ---------------------------------------------------------------- What is written on an item

COMPONENT(FlightItem)

void FlightItem::OnLateUpdate() {
  constexpr float RoomForName = 112;
  constexpr float RoomForFlags = 276;
  const Engine::Rect& bar = Engine::Rect::Of(*this);
  const float start = bar.Parent()->LocalPosition().x + bar.LocalPosition().x;
  // Say 881 is the right limit: a bar 300 wide that starts at 700 is seen from 0 to 181, enough
  // for the name but not for the flags. A bar wholly outside gives an empty stretch and shows
  // neither.
  const Vector2 seen{std::clamp(_left - start, 0.f, bar.Width()), std::clamp(_right - start, 0.f, bar.Width())};
  // Stores the new stretch and skips the layout if it is unchanged. _seen starts empty, so the
  // first pass goes through.
  if (std::exchange(_seen, seen) == seen) return;
  _caption->Fill({.left = seen.x, .right = bar.Width() - seen.y});
  _caption->Object()->SetActive(seen.y - seen.x >= RoomForName);
  _flags->SetActive(seen.y - seen.x >= RoomForFlags);
}
