#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/ui/Graphic.h"
#include "game/planning/week/Planning.h"

class PlanningWeeklyFlights;

// One of the three bars of a flight: "planning/week/item". Its caption stands in the part of it that the grid doesn't
// cut off, so that each piece of a flight tells its name.
class FlightItem : public Component {
 public:
  Ref<Engine::Label> nameLabel;
  Ref<Engine::Graphic> background;
  Ref<Engine::Graphic> normalPanel;  // seen at rest
  Ref<Engine::Graphic> movingPanel;  // the outline, seen while it moves
  Ref<Engine::RawImage> hubFlag;
  Ref<Engine::RawImage> lineFlag;

  FIELDS(FlightItem, Component, nameLabel, background, normalPanel, movingPanel, hubFlag, lineFlag, _caption, _flags,
         _left, _right)

 private:
  void OnLateUpdate() override;

  Ref<Engine::Rect> _caption;
  Ref<Engine::Object> _flags;
  float _left = 0;  // of what is seen, in the flight layer
  float _right = 0;
  std::optional<Vector2> _seen;  // from and to, along the bar
};

// One flight on the grid. It is three equal bars, its items, each a row below and a day to the left of the one before:
// the grid cuts off what lies beside the 24 hours, so what one row lacks is seen on the next. Usually the main item
// stands at the take-off; the previous-day item does for a flight that needs all three.
//
// Places are in the units of the grid's flight layer, y upwards. The finger's part stands in FlightDragging.cpp.
class PlanningFlight : public Component {
 public:
  static constexpr int NoItemIsBeingDragged = -1;
  static constexpr int PreviousDayItemIndex = 0;
  static constexpr int MainItemIndex = 1;
  static constexpr int NextDayItemIndex = 2;

  static constexpr double MinDurationToShowFlags = 14400;
  static constexpr float MoveSpeed = 5400;  // units a second
  static constexpr float DiscardDuration = 0.1f;
  static constexpr Color MovingBackgroundOutlineColor = Color::FromBytes(255, 212, 0);

  // "planning/week/grid" agrees with these.
  static constexpr float PlanningLeftBorderX = -810;
  static constexpr float PlanningOneHourX = -730;
  static constexpr float PlanningRightBorderX = 881;
  static constexpr float PlanningTopBorderY = 330;  // a finger above it cancels the drag
  static constexpr float PlanningMondayBottomBorderY = 187;
  static constexpr float PlanningSaturdayTopBorderY = -153;
  static constexpr float PlanningSundayTopBorderY = -238;
  static constexpr float PlanningBottomBorderY = -325;

  void Init(::PlanningWeeklyFlights& grid, Ptr<FlightInfo> flight);
  const Ptr<FlightInfo>& Flight() const { return _flight; }

  Ptr<FlightInfo> PreviousFlightInfo;  // as it was before the last change that was sent
  int TempTakeOffHour = 0;             // seconds of the week: where it is tried, by the finger or by automatic planning

  // ---- Its look
  void SetName(std::string_view flightName);
  void SetBackgroundColor(const Color& color);
  void SetVisible(bool visible);  // an invisible one takes no touches
  void DeactivateColliders();
  const std::vector<Ref<Engine::Rect>>& ItemWidgets() const { return _itemWidgets; }

  // ---- Its items
  void SetPosition(Vector2 position);  // of the take-off
  Vector2 GetItemPosition(int index) const;
  int GetItemToConsider() const;  // the one that stands at the take-off, by where the block is
  void UpdateItemToConsider() { _itemToConsider = GetItemToConsider(); }
  Vector2 GetItemToConsiderPosition() const { return GetItemPosition(_itemToConsider); }

  bool FlightEndsTomorrow() const { return EndsAfterMidnights(1); }
  bool FlightEndsAtLeastTwoDaysAfterTakeOff() const { return EndsAfterMidnights(2); }
  bool FlightIsALongFlight() const { return _flight->duration > OneDay; }
  bool WeNeedToConsiderPreviousFlightAsStartPosition() const { return FlightEndsAtLeastTwoDaysAfterTakeOff(); }

  void SundayMondayManagement(int day);  // what would leave the week comes in at its other end
  void SetAllItemsInDefaultConfiguration();
  void SetItemsInLongFlightConfiguration();
  void SwitchBackToDefaultLongFlightsPositionsIfNeeded();

  // ---- The finger
  void MoveToMoveState(int index);
  void MoveToNormalState();
  void DiscardPosition();
  void StopMoving();  // at once, wherever it is
  bool IsMoving() const { return _moving; }
  bool PositionIsCorrect() const;

  FIELDS(PlanningFlight, Component, _items)

 private:
  void OnCreated() override;
  void OnStart() override;
  void OnUpdate() override;
  void OnFixedStep() override;

  void ShowFlags();
  Engine::Rect& Item(int index) const { return *_itemWidgets.at(static_cast<std::size_t>(index)); }
  Vector2 Place() const { return Engine::Rect::Of(*this).LocalPosition().XY(); }
  void SetPlace(Vector2 place) { Engine::Rect::Of(*this).SetLocalPosition(place); }
  bool EndsAfterMidnights(int count) const;
  bool IsBeingAdded() const;

  float RowHeight() const { return -_originalItemsPosition[NextDayItemIndex].y; }
  float DayWidth() const { return -_originalItemsPosition[NextDayItemIndex].x; }
  void PutItemOnRow(int index, int rowsAbove);
  void SetItemToDefaultConfiguration(int index);
  void PutMainItemOnTop() { PutItemOnRow(MainItemIndex, 7); }
  void SetNextDayItemOnTop() { PutItemOnRow(NextDayItemIndex, 6); }
  void PutPreviousItemOnSunday() { PutItemOnRow(PreviousDayItemIndex, -6); }
  void PutPreviousItemLast(int rowsAbove);
  void SetItemsInSaturdayConfiguration();
  void SetItemsInSundayConfiguration();
  void SetItemsInMondayConfiguration();
  bool ItemIsOnTheExtremeRight() const { return Place().x > PlanningRightBorderX; }
  bool ItemIsOnMondayLine() const { return Place().y > PlanningMondayBottomBorderY; }
  bool ItemIsOnSaturdayLine() const {
    return Place().y > PlanningSundayTopBorderY && Place().y < PlanningSaturdayTopBorderY;
  }
  bool ItemIsOnSundayLine() const { return Place().y < PlanningSundayTopBorderY; }
  void SwitchBackToDefaultLongFlightsPositions(int day);
  bool MainNextPrevious(int day, float main, float previous, float next) const;
  bool SundayMainMondayNextTuesdayPrevious(float previous, float main, float next) const;
  void BackToLongFlightsDefaultPositions();
  void KeepItemsInTheWeek();

  void ComputeTouchDelta(int index);
  void DisplayMoveMode(bool display);
  void SetIsMoving(bool display);
  Vector2 GetCurrentTouchPosition() const;
  Vector2 GetTargetPosition() const;
  Vector2 GetCurrentItemWorldPosition() const;
  void SetPositionOnTouchPosition() { SetPlace(GetTargetPosition()); }
  void PutStartTimePanelOnItem() const;
  void Move();
  bool OverDeletePanelManagement();
  void UpdateTempTakeOffTime();
  void ShiftItems(int days);
  void KeepAnItemAtTheTakeOff();
  void SwitchToMainItemIfNeeded();
  void SwitchToMainItem();
  void SwitchBackToDefaultLongFlightsPositionsAtRuntimeIfNeeded(int day);
  void SaveOrDiscardPosition();
  void SavePosition();
  void DeleteFlight();
  void OnGlidedBack();

  std::vector<Ref<FlightItem>> _items;

  Ptr<FlightInfo> _flight;
  Ref<::PlanningWeeklyFlights> _grid;
  std::vector<Ref<Engine::Rect>> _itemWidgets;
  std::array<Vector2, 3> _originalItemsPosition;

  int _currentlyBeingDraggedItem = NoItemIsBeingDragged;
  int _itemToConsider = MainItemIndex;
  bool _moving = false;
  bool _isOverDeletePanel = false;
  bool _needTeleportToFinger = true;
  Vector2 _originalPosition;  // where the drag began
  Vector2 _touchDelta;        // from the finger to the block
  Engine::Tween _glide;
};
