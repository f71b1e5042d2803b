#pragma once

#include <utility>
#include <vector>

#include "game/planning/week/GridParts.h"
#include "game/planning/week/Planning.h"
#include "game/planning/week/PlanningFlight.h"
#include "game/ui/micro/ConfirmationPopup.h"
#include "game/world/records/Fleet.h"

// The week of one aircraft as seven rows of 24 hours, on which the player adds, moves and deletes flights: the layout
// "planning/week/grid". A change is seen at once, then confirmed or taken back by the server's answer, one at a time.
//
// The routes and the planning are its owner's too: it changes them in place. Changes by hand stand in
// FlightEditing.cpp, automatic ones in AutomaticPlanning.cpp.
class PlanningWeeklyFlights : public Component {
 public:
  using SimpleAircraftProfile = APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile;
  using SnapList = std::vector<std::pair<float, int>>;  // places, and the seconds that they stand for

  static constexpr float DelayBetweenFlightCreationWhenAutoPlanning = 0.02f;
  static constexpr int EndOfSunday = OneWeek;
  static constexpr float SpaceBetweenHourCells = 2;
  static constexpr float HourGridXOffset = 5;

  static constexpr Color GridSelectedColor = Color::FromRgba(0x2A6CAAFF);
  static constexpr Color GridNotSelectedColor = Color::FromRgba(0x1E3F5EFF);
  static constexpr Color ButtonUnselectedTop = Color::FromRgba(0x3681A9FF);
  static constexpr Color ButtonUnselectedBottom = Color::FromRgba(0x28455BFF);
  static constexpr Color ButtonSelectedTop = Color::FromRgba(0x13293DFF);
  static constexpr Color ButtonSelectedBottom = Color::FromRgba(0x13293DFF);

  // ---- For its owner
  void Init(Ptr<SimpleAircraftProfile> aircraft, ::Planning::Lines allLines, Ptr<::Planning> planning, bool isFrozen);
  void Clean();              // no reply is heard any more, and a drag ends
  void OnStartAfterReset();  // after Clean; asks for the week again when it may have missed something
  void CancelMove();         // a flight that is dragged is back at once, a new one gone
  void SetOutdated() { _isOutdated = true; }

  const Ptr<SimpleAircraftProfile>& Aircraft() const { return _aircraft; }
  const ::Planning::Lines& AllLines() const { return _allLines; }
  const Ptr<::Planning>& Planning() const { return _planning; }
  // One of AllLines, whose flights are added; none when there is no route.
  const Ptr<LineInfoAgenda>& SelectedLine() const { return _selectedLine; }
  void SetSelectedLine(Ptr<LineInfoAgenda> line) { _selectedLine = std::move(line); }
  void UpdateLineAndHubLabel();
  void UpdateDayDemand();
  void SelectDayGrid(int flightDay);  // Planning::None for no day
  bool OperationInProgress() const { return _operationInProgress; }

  Signal<int>& OnLineDemandChanged() { return _onLineDemandChanged; }  // the route's id
  Signal<>& OnAutoPlanning() { return _onAutoPlanning; }
  Signal<>& OnFlightAddedEvent() { return _onFlightAddedEvent; }

  void MoveToAddFlightMode();
  void TryToAddFlight();
  void DeleteAllFlights();
  // The class: 0 economy, 1 business, 2 first, 3 cargo. No flight takes off before that hour of its day.
  void LaunchAutoPlanning(int className, int autoPlanningBaseTakeOffTime);

  // ---- For its blocks
  static int FingerCount();
  Vector2 PointerPosition();  // of the first finger on the screen, or where it was last
  bool MayStartMove() const { return !_moveInProgress && !_isCleaned && FingerCount() <= 1; }
  bool MoveInProgress() const { return _moveInProgress; }
  void SetMoveInProgress(bool inProgress) { _moveInProgress = inProgress; }
  bool AddingFlight() const { return _addingFlight; }
  PlanningFlight* CurrentlyBeingModifiedFlight() const { return _currentlyBeingModifiedFlight.Get(); }
  void SetCurrentlyBeingModifiedFlight(PlanningFlight* block) { _currentlyBeingModifiedFlight = block; }
  const std::vector<Ref<PlanningFlight>>& WeeklyFlights() const { return _weeklyFlights; }

  Engine::Rect& FlightsStartTimePanel() const { return *_flightsStartTimePanel; }
  Engine::Label& FlightsStartTimeLabel() const { return *_flightsStartTimeLabel; }
  const std::vector<Ref<Engine::Graphic>>& FlightsStartTimeOutlineSprites() const {
    return _flightsStartTimeOutlineSprites;
  }
  void ShowDeleteFlightPanel(bool show);  // in the place of the footer
  void StartOrStopDeleteAnimation(bool isOverPanel);
  bool FlightIsOverDeletePanel() { return _deleteFlightPanel->ObjectIsInDeletionArea(PointerPosition()); }
  bool FlightIsPulledOut();  // of the add area, upwards

  int GetTempTakeOffTime(Vector2 position) const;
  float FindHourClosestSnapPosition(float x) const { return FindClosestSnapPoint(_hourSnapList, x).first; }
  float FindDayClosestSnapPosition(float y) const { return FindClosestSnapPoint(_daySnapList, y).first; }
  static SnapList::value_type FindClosestSnapPoint(const SnapList& list, float position);
  void SetFlightObjectPosition(const FlightInfo& flight, PlanningFlight& block) const;
  static void SetFlightObjectSize(const FlightInfo& flight, PlanningFlight& block);
  void PutAtRest(PlanningFlight& block) const;  // where its record says, with all its pieces
  void SundayMondayManagement(int flightDay);   // of the block that moves

  // The first one is where it is tried, the second where its record says. Those that only touch don't.
  static bool AreFlightsIntersecting(const PlanningFlight& flight1, const PlanningFlight& flight2);
  PlanningFlight* FlightIntersectAnotherFlight(const PlanningFlight& planningFlight) const;

  void SaveNewFlightPosition(PlanningFlight& block, int takeOff);
  void ForceUpdateDemandOnSelectedDayAfterAddOrMove(const PlanningFlight& block);
  void DeleteFlight(PlanningFlight& block);
  void RemoveBlock(PlanningFlight& block);  // from the grid, not from the planning; it ends a drag of that block

  FIELDS_DECLARED(PlanningWeeklyFlights)
  OPERATIONS(PlanningWeeklyFlights, MoveToAddFlightMode, TryToAddFlight)

 private:
  enum class Seats { Taken, GivenBack };

  void OnCreated() override;

  void InitPlaneInfo();
  void InitDayButtons();
  void FillSnapLists();
  void InitFlights();
  PlanningFlight& CreateBlock(const Ptr<FlightInfo>& flight);
  static Ptr<FlightInfo> NewFlightOf(const LineInfoAgenda& line, int day);
  void RemoveAllBlocks();
  void EndMove();
  void ReloadWeek(bool silently = false);
  void NoteIfReplyWasLost(const std::exception_ptr& error);
  void ReloadOnceIdle();
  void OnWeekReloaded(const APIJSON::PLANNING::AircraftPlanning& reply);

  void SetDaysButtonsColor();
  void UpdateDemandTable();
  const Demand& RemainingDemandOn(int day) const;
  bool IsOfSelectedLine(const FlightInfo& flight) const { return _selectedLine && flight.lineID == _selectedLine->id; }
  void UpdateRouteDemand(const FlightInfo& flight, int day, Seats seats, bool notify = true);

  // Whatever becomes of it, one of the two is called, unless the grid was cleaned.
  template <class Reply, class OnReply>
  void Send(const Observable<Reply>& call, OnReply onReply, std::function<void(const std::exception_ptr&)> onFailure) {
    const auto isAnswered = Make<bool>(false);
    call.Subscribe(
        _disposable,
        [isAnswered, onReply](const Reply& reply) {
          *isAnswered = true;
          onReply(reply);
        },
        [this, onFailure](const std::exception_ptr& error) {
          NoteIfReplyWasLost(error);
          onFailure(error);
          ReloadOnceIdle();
        },
        [isAnswered, onFailure] {
          if (!*isAnswered) onFailure(nullptr);
        });
  }
  static const std::string& PlannedAircraftId();
  void SnapAddedOrMoveInfo(PlanningFlight& block, int takeOff);
  void SaveAddInfo(PlanningFlight& block);
  void SaveMoveInfo(PlanningFlight& block);
  PlanningFlight* EndOperationOn(const FlightInfo& sent);
  void OnFlightAdded(const APIJSON::PLANNING::PlanningAdd& reply, const FlightInfo& sent);
  void OnFlightAddedFailed(const FlightInfo& sent);
  void OnFlightMoved(const FlightInfo& sent);
  void OnFlightMovedFailed(const FlightInfo& sent);
  void OnFlightDeleted(const FlightInfo& sent);
  void OnFlightDeletedFailed(const std::exception_ptr& error, const FlightInfo& sent);
  void OnPlanningDeleted();
  void OnPlanningDeletedFailed();

  Routine AutoPlanningRoutine();
  Routine CreateAutomaticFlights();
  bool ScheduleAutomaticFlight(PlanningFlight& block, int startTime) const;
  bool LacksDemand(int day) const;
  bool WeNeedToGoToNextDay(const FlightInfo& flight, int endTime) const;
  void SaveAutoPlanning();
  void OnAircraftAutoPlanningSaved(const APIJSON::PLANNING::PlanningAddAuto& reply);
  bool UpdateFlightsIds(const APIJSON::PLANNING::PlanningAddAuto& reply);
  void ReportDaysNotPlanned();
  void OnAutoPlanningSaveFailed();
  Routine DestroyAutoPlanningFlights();
  void Unplan(PlanningFlight& block);

  Ref<Engine::Label> _aircraftNameLabel;
  Ref<Engine::Label> _lineAndHubLabel;
  Ref<Engine::Graphic> _lineLabelBackground;
  Ref<Engine::Label> _aircraftSeatsLabel;
  Ref<Engine::Label> _aircraftCargoLabel;
  Ref<Engine::Object> _aircraftCargoContainer;
  Ref<Engine::Label> _remainingDemandLabel;
  Ref<Engine::Object> _noDaySelectedContainer;
  Ref<DayDemandView> _demandTable;
  Ref<DayDemandView> _newDemandTable;  // with the dragged flight
  std::vector<Ref<HourCells>> _dayGrids;
  Ref<Engine::Object> _daysNameGrid;  // Sunday's button is its first child
  Ref<HourCells> _hoursGrid;
  Ref<Engine::Rect> _flightsStartTimePanel;
  std::vector<Ref<Engine::Graphic>> _flightsStartTimeOutlineSprites;
  Ref<Engine::Object> _flightParentObject;
  Ref<PlanningFlight> _flightTemplate;
  Ref<Engine::Rect> _addFlightArea;
  Ref<DeleteFlightPanel> _deleteFlightPanel;
  Ref<Component> leftArrowTween;
  Ref<Component> rightArrowTween;
  Ref<MicroPopup> _postAutoPlanningInfoPopup;
  Ref<ConfirmationPopup> _deletePlanningPopup;
  Signal<> _onFlightAddedEvent;

  Ptr<SimpleAircraftProfile> _aircraft;
  Demand _aircraftRoundtripDemand;  // what one flight takes: its seats, both ways
  ::Planning::Lines _allLines;
  Ptr<LineInfoAgenda> _selectedLine;
  Ptr<::Planning> _planning;
  bool _isFrozen = false;

  Ref<Engine::Label> _flightsStartTimeLabel;
  std::vector<Ref<PlanningFlight>> _weeklyFlights;
  SnapList _daySnapList;
  SnapList _hourSnapList;
  int _selectedDay = ::Planning::None;

  Vector2 _pointerPosition;
  Ref<PlanningFlight> _currentlyBeingModifiedFlight;
  bool _operationInProgress = false;
  bool _moveInProgress = false;
  bool _addingFlight = false;
  bool _isCleaned = false;
  bool _isOutdated = false;  // the server may know more

  std::vector<Ref<PlanningFlight>> _automaticFlights;  // of the last run
  Ptr<LineInfoAgenda> _automaticLine;                  // the player may select another one meanwhile
  int _lastPreferredClass = 0;
  int _autoPlanningBaseTakeOffTime = 0;
  RoutineHandle _run;  // that makes them, or takes them back

  Signal<int> _onLineDemandChanged;
  Signal<> _onAutoPlanning;
  Engine::Lifetime _disposable;
};
