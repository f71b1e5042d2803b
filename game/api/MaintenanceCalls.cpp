/*
 * Asks for one page of the incident history, narrowed by route, aircraft and day; the day goes out
 * as year, month and day, or as empty text without a date.
 */
#include "game/api/MaintenanceCalls.h"

namespace Api::MaintenanceCalls {

Observable<MAINTENANCE::IncidentHistoryResult> Incidents(int page, int lineId,
                                                         const std::optional<DateTime>& dateHistory, int aircraftId) {
  static constexpr ServerCall<MAINTENANCE::IncidentHistoryResult(int page, int lineId, int aircraftId, std::string day)>
      call{"MAINTENANCE_MaintenanceIncidents", "GET /maintenance/incidents/{0}?lineId={1+}&aircraftId={2+}&day={3|}&"};
  return call(page, lineId, aircraftId, dateHistory ? dateHistory->ToString("yyyy-MM-dd") : "");
}

}  // namespace Api::MaintenanceCalls
