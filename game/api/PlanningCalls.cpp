/*
 * Notes in API_CV_Info which aircraft's planning arrived last; the reply itself isn't used.
 */
#include "game/api/PlanningCalls.h"

#include "game/foundation/settings/API_CV_Info.h"

namespace Api::PlanningCalls {

void RememberPlannedAircraft(const PLANNING::AircraftPlanning&, const std::string& aircraftID) {
  Single<API_CV_Info>().currentPlaneDisplayedInPlanning = aircraftID;
}

}  // namespace Api::PlanningCalls
