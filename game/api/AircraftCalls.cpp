/*
 * Makes the two aircraft calls that pick between two rows at run time. CurrentFlight picks the
 * query parameter that carries the id, while ExtendRent picks only the name of the call.
 */
#include "game/api/AircraftCalls.h"

namespace Api::AircraftCalls {

Observable<AIRCRAFTS::CurrentFlightInfo> CurrentFlight(const std::string& aircraftId, const std::string& flightId,
                                                       bool isPlanningId) {
  using Row = ServerCall<AIRCRAFTS::CurrentFlightInfo(std::string aircraftId, std::string id)>;
  static constexpr Row byPlanning{"AIRCRAFTS_CurrentFlight", "GET /aircraft/{0}/currentFlight?planningId={1}"};
  static constexpr Row byFlight{"AIRCRAFTS_CurrentFlight", "GET /aircraft/{0}/currentFlight?flightId={1}"};
  return isPlanningId ? byPlanning(aircraftId, flightId) : byFlight(aircraftId, flightId);
}

Observable<AIRCRAFTS::ExtendRental> ExtendRent(const std::string& aircraftID, int days, const std::string& name,
                                               bool isQuick) {
  using Row = ServerCall<AIRCRAFTS::ExtendRental(std::string aircraftID, int days, std::string name)>;
  // Address and form are the same in both rows; the separate names are what keeps a quick and a
  // full extension from counting as one call.
  static constexpr Row quick{"AIRCRAFTS_QuickExtendLeasing", "POST /aircraft/{0}/extendRent", "days={1}&name={2}"};
  static constexpr Row full{"AIRCRAFTS_ExtendLeasing", "POST /aircraft/{0}/extendRent", "days={1}&name={2}"};
  return isQuick ? quick(aircraftID, days, name) : full(aircraftID, days, name);
}

}  // namespace Api::AircraftCalls
