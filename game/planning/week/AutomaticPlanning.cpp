// The week fills itself with flights of the selected route, one after the other, as long as a class has demand left.
#include <algorithm>
#include <cmath>

#include "game/api/PlanningCalls.h"
#include "game/foundation/text/Texts.h"
#include "game/planning/week/PlanningWeeklyFlights.h"
#include "game/ui/popups/MainRouter.h"

namespace {

// The place in this list is the class number: 0 is eco, 1 business, 2 first and 3 cargo. A new
// order here would change what every passed class number means.
constexpr int Demand::*PlannedClasses[] = {&Demand::eco, &Demand::business, &Demand::first, &Demand::cargo};
// Numbers outside 0 to 3, such as -1, mean that no class is preferred; the planning then goes by
// time alone and ignores demand.
bool IsAClass(int className) { return className >= 0 && className < std::ssize(PlannedClasses); }

std::string GetDaysStringLineFromList(const std::vector<std::string>& days, const std::string& contentName) {
  if (days.empty()) return "";
  return ReplaceAll(Translation("Popup/PlanningWeeklyFlightsPopup/PostAutoPlanningInfoPopup/" + contentName), "#DAYS#",
                    Join(days, " / "));
}

}  // namespace

void PlanningWeeklyFlights::LaunchAutoPlanning(int className, int autoPlanningBaseTakeOffTime) {
  // A duration of zero or less must not get through: the next flight is sought from the landing of
  // the last, so the time would never advance.
  if (_operationInProgress || _isCleaned || !_selectedLine || _selectedLine->duration <= 0) return;
  _onAutoPlanning();
  _lastPreferredClass = className;
  // Comes in as an hour of the day and is kept in the unit of the take-off times, so 6 becomes six
  // times OneHour.
  _autoPlanningBaseTakeOffTime = autoPlanningBaseTakeOffTime * OneHour;
  _automaticFlights.clear();
  // The run holds on to its own route. It pauses between flights, and the player may select
  // another route before it ends or before the reply comes.
  _automaticLine = _selectedLine;
  _run = Start(AutoPlanningRoutine());
}

Routine PlanningWeeklyFlights::AutoPlanningRoutine() {
  // Stays up while the flights appear and while the server is asked. The success handler lowers it
  // at once, the failure handler only after the last block has been taken away.
  _operationInProgress = true;
  co_await CreateAutomaticFlights();
  SaveAutoPlanning();
}

// ---------------------------------------------------------------- Flight after flight

Routine PlanningWeeklyFlights::CreateAutomaticFlights() {
  for (int time = _autoPlanningBaseTakeOffTime; time < EndOfSunday && _automaticLine->duration <= OneWeek;) {
    // Monday is only a start value; ScheduleAutomaticFlight gives the record its real take-off.
    const Ptr<FlightInfo> flight = NewFlightOf(*_automaticLine, ::Planning::Monday);
    PlanningFlight& block = CreateBlock(flight);
    // The block has to exist before a time is known, because the overlap test takes a block. When
    // the week is full, this spare one is removed and the run ends.
    if (!ScheduleAutomaticFlight(block, time)) {
      RemoveBlock(block);
      co_return;
    }
    PutAtRest(block);
    // Taken at once, not after the reply, so that the next round's demand check counts this flight
    // too.
    UpdateRouteDemand(*flight, flight->flightDay, Seats::Taken);
    _automaticFlights.emplace_back(&block);
    _weeklyFlights.emplace_back(&block);
    _planning->AddFlight(flight->flightDay, flight);
    time = flight->takeOffTime + flight->duration;
    co_await Seconds(DelayBetweenFlightCreationWhenAutoPlanning);
  }
}

// Gives the block's record the first take-off from `startTime` on that has room and demand. False when none is left.
bool PlanningWeeklyFlights::ScheduleAutomaticFlight(PlanningFlight& block, int startTime) const {
  FlightInfo& flight = *block.Flight();
  bool isFirstTry = true;
  for (int time = startTime; time < EndOfSunday; isFirstTry = false) {
    const int day = time / OneDay;
    // No flight leaves before the day's first take-off: with a base of 6:00, a search that arrives
    // at Tuesday 2:00 goes on at Tuesday 6:00.
    time = std::max(time, day * OneDay + _autoPlanningBaseTakeOffTime);
    if (time >= EndOfSunday) return false;
    block.TempTakeOffHour = time;
    flight.SetTakeOff(time);

    if (const PlanningFlight* other = FlightIntersectAnotherFlight(block)) {
      // A flight that collides here and would also run past the week's end can't be helped by a
      // later take-off, so the search stops.
      if (time + flight.duration > EndOfSunday) return false;
      // Sunday's last flight may hold up Monday's first.
      const int landing = other->Flight()->takeOffTime + other->Flight()->duration;
      // With a week of 168 hours, a Sunday flight that lands at hour 171 blocks Monday until hour
      // 3, and 171 % 168 gives that 3. Only the first try wraps like this. Later ones must move
      // forward, and the check below ends the search when they don't, which keeps the loop from
      // going round for ever.
      const int next = isFirstTry ? landing % EndOfSunday : landing;
      if (!isFirstTry && next <= time) return false;
      time = next;
    } else if (LacksDemand(day) ||
               (IsAClass(_lastPreferredClass) && WeNeedToGoToNextDay(flight, time + flight.duration - 1))) {
      // Reached without a collision, when the class has too little demand that day or the flight
      // would land too late the next morning.
      time = (day + 1) * OneDay + _autoPlanningBaseTakeOffTime;
    } else {
      return true;
    }
  }
  return false;
}

bool PlanningWeeklyFlights::LacksDemand(int day) const {
  if (!IsAClass(_lastPreferredClass)) return false;
  // Counts as if one more round trip were flown. With 120 seats a trip, 120 left gives 0 and is
  // enough, while 100 left gives -20 and is not. Only the preferred class decides; the others may
  // fall below zero.
  const Demand left = _automaticLine->remainingDemand.at(static_cast<std::size_t>(day)) - _aircraftRoundtripDemand;
  return left.*PlannedClasses[_lastPreferredClass] < 0;
}

// A flight may go on past midnight if it has landed by the next day's first take-off. A long one has a day more.
bool PlanningWeeklyFlights::WeNeedToGoToNextDay(const FlightInfo& flight, int endTime) const {
  // With a base of 6:00, a ten-hour flight from Monday 18:00 lands at 4:00 and may stay, but one
  // from 22:00 lands at 8:00 and has to wait. The caller passes the last moment before landing, so
  // a landing exactly at midnight still belongs to the day before, and one exactly at the base
  // time is early enough.
  const int lastDay = flight.flightDay + (flight.duration > OneDay ? 1 : 0);
  return endTime / OneDay > lastDay && endTime % OneDay > _autoPlanningBaseTakeOffTime;
}

// ---------------------------------------------------------------- The server's answer

void PlanningWeeklyFlights::SaveAutoPlanning() {
  std::vector<int> takeOffs;
  // The take-off times are all that describes the flights in the request, and UpdateFlightsIds
  // later finds the blocks by them. The request goes out even if no flight found room.
  for (const Ref<PlanningFlight>& block : _automaticFlights) takeOffs.push_back(block->Flight()->takeOffTime);
  Send(
      Api::PlanningCalls::PlanningAuto(PlannedAircraftId(), takeOffs, _automaticLine->id, false),
      [this](const APIJSON::PLANNING::PlanningAddAuto& reply) { OnAircraftAutoPlanningSaved(reply); },
      [this](const std::exception_ptr&) { OnAutoPlanningSaveFailed(); });
}

void PlanningWeeklyFlights::OnAircraftAutoPlanningSaved(const APIJSON::PLANNING::PlanningAddAuto& reply) {
  _operationInProgress = false;
  const bool knowsAll = UpdateFlightsIds(reply);
  for (const Ref<PlanningFlight>& block : _automaticFlights) {
    // The ids have been handed out by now, so a block that still has the temporary one was not in
    // the reply and gives its demand back.
    if (block->Flight()->flightID == FlightInfo::TemporaryFlightId) Unplan(*block);
  }
  // Unplan leaves empty references in the list. They are dropped after the loop, not during it,
  // and before the report below dereferences each entry.
  std::erase(_automaticFlights, nullptr);

  ReportDaysNotPlanned();
  if (!_automaticFlights.empty()) {
    MainRouter::InGameNotifHandler().NotifySuccess(InGameNotifHandler::Type::PLANNING_AUTOPLANNING);
  }
  _onLineDemandChanged(_automaticLine->id);
  UpdateDayDemand();
  if (!knowsAll) ReloadWeek();
}

// Whether each flight of the reply has a block.
bool PlanningWeeklyFlights::UpdateFlightsIds(const APIJSON::PLANNING::PlanningAddAuto& reply) {
  constexpr double Tolerance = 0.001;
  bool knowsAll = true;
  for (const APIJSON::PLANNING::AddPlanning& saved : reply.planning) {
    const auto block = std::ranges::find_if(_automaticFlights, [&](const Ref<PlanningFlight>& one) {
      // The take-off time is the key, since the blocks all share one temporary id until now. The
      // times are compared with a small tolerance instead of for equality.
      return std::abs(one->Flight()->takeOffTime - saved.takeOffTime) < Tolerance;
    });
    if (block == _automaticFlights.end()) {
      knowsAll = false;
    } else {
      (*block)->Flight()->flightID = saved.id;
    }
  }
  return knowsAll;
}

void PlanningWeeklyFlights::ReportDaysNotPlanned() {
  std::vector<std::string> withoutDemand;
  std::vector<std::string> withoutTime;
  for (int day = ::Planning::Monday; day <= ::Planning::Sunday; ++day) {
    const auto dayOf = [](const Ref<PlanningFlight>& block) { return block->Flight()->flightDay; };
    // Runs after the refused flights are gone, so a day that lost its only flight is reported too.
    // Without a preferred class LacksDemand is always false, and every empty day is put down to
    // time.
    if (std::ranges::count(_automaticFlights, day, dayOf) > 0) continue;
    (LacksDemand(day) ? withoutDemand : withoutTime)
        .push_back(LocalizedDay::GetLocalizedDayName(::Planning::DaysToDayOfWeek(day)));
  }
  std::vector<std::string> paragraphs = {GetDaysStringLineFromList(withoutDemand, "Content1"),
                                         GetDaysStringLineFromList(withoutTime, "Content2")};
  std::erase(paragraphs, "");
  if (paragraphs.empty()) return;
  _postAutoPlanningInfoPopup->UpdatePopupContentLabel(Join(paragraphs, "\n\n"));
  _postAutoPlanningInfoPopup->Open();
}

void PlanningWeeklyFlights::OnAutoPlanningSaveFailed() {
  MainRouter::InGameNotifHandler().NotifyFailed(InGameNotifHandler::Type::PLANNING_AUTOPLANNING);
  _run = Start(DestroyAutoPlanningFlights());
}

Routine PlanningWeeklyFlights::DestroyAutoPlanningFlights() {
  constexpr std::size_t FlightsAFrame = 5;
  for (std::size_t i = 0; i < _automaticFlights.size(); ++i) {
    // Spreads the removal over frames: with 12 flights it waits before numbers 0, 5 and 10. The
    // list is not shortened on the way, so the index stays right, and the operation flag keeps
    // other changes out until the end.
    if (i % FlightsAFrame == 0) co_await Frames(1);
    Unplan(*_automaticFlights[i]);
  }
  UpdateDayDemand();
  _operationInProgress = false;
  ReloadOnceIdle();
}
