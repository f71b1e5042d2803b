// Changes by hand: each is on the grid at once, and the server's answer confirms it or takes it back.
#include "game/api/PlanningCalls.h"
#include "game/foundation/logging/Logs.h"
#include "game/foundation/settings/API_CV_Info.h"
#include "game/planning/week/PlanningWeeklyFlights.h"
#include "game/ui/popups/MainRouter.h"

namespace {

using Banner = InGameNotifHandler::Type;
constexpr bool WithoutLoader = false;

}  // namespace

const std::string& PlanningWeeklyFlights::PlannedAircraftId() {
  return Single<API_CV_Info>().currentPlaneDisplayedInPlanning;
}

// The block that a reply is about. Null when it is gone.
PlanningFlight* PlanningWeeklyFlights::EndOperationOn(const FlightInfo& sent) {
  // Lowered before the search, so the grid accepts changes again even if the block is gone.
  _operationInProgress = false;
  for (const Ref<PlanningFlight>& block : _weeklyFlights) {
    // The take-off time serves as the key because a new flight has no id of its own before the
    // reply, and flights that may not overlap can't share a take-off. Callers must therefore leave
    // the block's new time in place until this has run.
    if (block->Flight()->takeOffTime == sent.takeOffTime) return block.Get();
  }
  Logs::Error.Error().Write("No block belongs to the reply about " + sent.ToString());
  return nullptr;
}

// ---------------------------------------------------------------- The drop

void PlanningWeeklyFlights::MoveToAddFlightMode() {
  if (!MayStartMove() || !_selectedLine || _isFrozen) return;
  // Tells an add from a move until SaveNewFlightPosition reads and lowers it.
  _addingFlight = true;
  // The flight has no day until it is dropped, and the block joins _weeklyFlights only in
  // SaveAddInfo, so an abandoned one leaves no trace there.
  _currentlyBeingModifiedFlight = &CreateBlock(NewFlightOf(*_selectedLine, ::Planning::None));
  _currentlyBeingModifiedFlight->MoveToMoveState(PlanningFlight::MainItemIndex);
}

void PlanningWeeklyFlights::TryToAddFlight() {
  // The pointer may still name the block of an earlier drop; MoveToNormalState ignores one that
  // isn't moving.
  if (_currentlyBeingModifiedFlight) _currentlyBeingModifiedFlight->MoveToNormalState();
}

void PlanningWeeklyFlights::SaveNewFlightPosition(PlanningFlight& block, int takeOff) {
  if (_operationInProgress) return block.DiscardPosition();
  SnapAddedOrMoveInfo(block, takeOff);
  // Read and lowered in one step, so the next drop counts as a move unless a new add begins.
  std::exchange(_addingFlight, false) ? SaveAddInfo(block) : SaveMoveInfo(block);
}

void PlanningWeeklyFlights::SnapAddedOrMoveInfo(PlanningFlight& block, int takeOff) {
  _operationInProgress = true;
  _currentlyBeingModifiedFlight = &block;
  // The copy must be made before the new time is set. OnFlightMoved takes the day that was left
  // from it, and OnFlightMovedFailed the whole former record.
  block.PreviousFlightInfo = block.Flight()->Clone();
  block.Flight()->SetTakeOff(takeOff);
}

// ---------------------------------------------------------------- A new flight

void PlanningWeeklyFlights::SaveAddInfo(PlanningFlight& block) {
  // Has to be in the list before the answer comes, because EndOperationOn looks for the block
  // there.
  _weeklyFlights.emplace_back(&block);
  // A copy, not a reference: the handlers need the values as they were sent, whatever happens to
  // the block or its record in the meantime.
  const FlightInfo sent = *block.Flight();
  Send(
      Api::PlanningCalls::AddPlanning(PlannedAircraftId(), sent.takeOffTime, sent.lineID, WithoutLoader),
      [this, sent](const APIJSON::PLANNING::PlanningAdd& reply) { OnFlightAdded(reply, sent); },
      [this, sent](const std::exception_ptr&) { OnFlightAddedFailed(sent); });
}

void PlanningWeeklyFlights::OnFlightAdded(const APIJSON::PLANNING::PlanningAdd& reply, const FlightInfo& sent) {
  const PlanningFlight* block = EndOperationOn(sent);
  if (!block) return;
  // Replaces the temporary id, and from then on a move or a deletion can name the flight to the
  // server. The plan and the demand follow only now, so a refused flight has nothing to undo
  // there.
  block->Flight()->flightID = reply.planning.id;
  _planning->AddFlight(sent.flightDay, block->Flight());
  UpdateRouteDemand(sent, sent.flightDay, Seats::Taken);
  UpdateDayDemand();
  MainRouter::InGameNotifHandler().NotifySuccess(Banner::PLANNING_ADD_FLIGHT);
  _onFlightAddedEvent();
}

void PlanningWeeklyFlights::OnFlightAddedFailed(const FlightInfo& sent) {
  Logs::Error.Error().Write(Format("Error when registering flight taking off at: {0}", sent.ToString()));
  // If the block is already gone there is nothing to take back, but the player is told of the
  // failure all the same.
  if (PlanningFlight* block = EndOperationOn(sent)) RemoveBlock(*block);
  UpdateDayDemand();
  MainRouter::InGameNotifHandler().NotifyFailed(Banner::PLANNING_ADD_FLIGHT);
}

// ---------------------------------------------------------------- Another time

void PlanningWeeklyFlights::SaveMoveInfo(PlanningFlight& block) {
  const FlightInfo sent = *block.Flight();
  Send(
      Api::PlanningCalls::MoveAircraft(PlannedAircraftId(), sent.takeOffTime, sent.flightID, WithoutLoader),
      [this, sent](const auto&) { OnFlightMoved(sent); },
      [this, sent](const std::exception_ptr&) { OnFlightMovedFailed(sent); });
}

void PlanningWeeklyFlights::OnFlightMoved(const FlightInfo& sent) {
  const PlanningFlight* block = EndOperationOn(sent);
  if (!block) return;
  const int dayLeft = block->PreviousFlightInfo->flightDay;
  // Within the same day the plan already lists this record under the right day, and the record
  // holds the new time.
  if (dayLeft != sent.flightDay) {
    _planning->RemoveFlight(dayLeft, block->Flight());
    _planning->AddFlight(sent.flightDay, block->Flight());
  }
  // Runs for moves within a day as well, where giving back and taking again cancel each other out.
  // The day left comes from the earlier record, since the sent one knows only the new day.
  UpdateRouteDemand(sent, dayLeft, Seats::GivenBack, false);
  UpdateRouteDemand(sent, sent.flightDay, Seats::Taken);
  UpdateDayDemand();
  MainRouter::InGameNotifHandler().NotifySuccess(Banner::PLANNING_MOVE_FLIGHT);
}

void PlanningWeeklyFlights::OnFlightMovedFailed(const FlightInfo& sent) {
  // The block is found by the new time, so the old values may return only after the search. They
  // are copied into the existing record, because the plan refers to that same one.
  if (PlanningFlight* block = EndOperationOn(sent)) {
    *block->Flight() = *block->PreviousFlightInfo;
    if (!block->IsMoving()) PutAtRest(*block);  // else the player holds it again
  }
  UpdateDayDemand();
  MainRouter::InGameNotifHandler().NotifyFailed(Banner::PLANNING_MOVE_FLIGHT);
}

// ---------------------------------------------------------------- Deleting one

void PlanningWeeklyFlights::DeleteFlight(PlanningFlight& block) {
  if (_operationInProgress) return;
  // A flight that is still being added was never sent, so its block simply goes, without a
  // request.
  if (_addingFlight) return RemoveBlock(block);
  _operationInProgress = true;
  _currentlyBeingModifiedFlight = &block;
  // Only hidden until the server agrees: the reply's handler must still find the block, and a
  // refusal shows it again.
  block.SetVisible(false);
  const FlightInfo sent = *block.Flight();
  Send(
      Api::PlanningCalls::DeleteFlight(PlannedAircraftId(), sent.flightID, WithoutLoader),
      [this, sent](const auto&) { OnFlightDeleted(sent); },
      [this, sent](const std::exception_ptr& error) { OnFlightDeletedFailed(error, sent); });
}

void PlanningWeeklyFlights::OnFlightDeleted(const FlightInfo& sent) {
  PlanningFlight* block = EndOperationOn(sent);
  if (!block) return;
  Unplan(*block);
  UpdateDayDemand();
  MainRouter::InGameNotifHandler().NotifySuccess(Banner::PLANNING_DELETE_FLIGHT);
}

void PlanningWeeklyFlights::OnFlightDeletedFailed(const std::exception_ptr& error, const FlightInfo& sent) {
  if (error) Logs::Exception.Exception(error).Write();
  if (PlanningFlight* block = EndOperationOn(sent)) {
    block->SetVisible(true);
    PutAtRest(*block);
  }
  MainRouter::InGameNotifHandler().NotifyFailed(Banner::PLANNING_DELETE_FLIGHT);
}

void PlanningWeeklyFlights::Unplan(PlanningFlight& block) {
  // Keeps the record alive beyond its block. The plan and the demand need its day, and the block
  // goes last, after which the caller must not use it.
  const Ptr<FlightInfo> flight = block.Flight();
  _planning->RemoveFlight(flight->flightDay, flight);
  UpdateRouteDemand(*flight, flight->flightDay, Seats::GivenBack);
  RemoveBlock(block);
}

// ---------------------------------------------------------------- Deleting all

void PlanningWeeklyFlights::DeleteAllFlights() {
  if (_operationInProgress) return;
  _deletePlanningPopup->Close();
  _operationInProgress = true;
  Send(
      Api::PlanningCalls::DeleteAllFlights(WriteNumber(_aircraft->id)), [this](const auto&) { OnPlanningDeleted(); },
      [this](const std::exception_ptr&) { OnPlanningDeletedFailed(); });
}

void PlanningWeeklyFlights::OnPlanningDeleted() {
  _operationInProgress = false;
  RemoveAllBlocks();
  // Walks the plan's records, not the blocks, which are gone by now. It must come before
  // RemoveAllFlights, or there would be no flights left to give demand back for.
  for (const Ptr<FlightInfo>& flight : _planning->WeekFlights.All()) {
    UpdateRouteDemand(*flight, flight->flightDay, Seats::GivenBack);
  }
  _planning->RemoveAllFlights();
  UpdateDayDemand();
  MainRouter::InGameNotifHandler().NotifySuccess(Banner::PLANNING_DELETE_PLANNING);
}

void PlanningWeeklyFlights::OnPlanningDeletedFailed() {
  // Nothing on the grid changes before the server agrees, so a failure has nothing to restore.
  _operationInProgress = false;
  MainRouter::InGameNotifHandler().NotifyFailed(Banner::PLANNING_DELETE_PLANNING);
}
