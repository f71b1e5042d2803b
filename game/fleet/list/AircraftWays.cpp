/*
 * Opens the planning or the incident history of one aircraft, handing each popup just what it
 * takes: a short profile or the bare id.
 */
#include "game/fleet/list/AircraftWays.h"

#include "game/services/TrackingTools.h"
#include "game/ui/popups/PopupOpener.h"
#include "game/world/DUVContainer.h"
#include "game/world/records/Fleet.h"

void AircraftWays::OpenPlanning(const APIJSON::AIRCRAFTS::AircraftProfile& aircraft, std::string_view origin) {
  // The hub is looked up again in the world data, since the full profile is only asked for its
  // hub's id.
  const auto inShort = Make<APIJSON::DUV_AIRCRAFT::SimpleAircraftProfile>(
      aircraft.id, aircraft.name, aircraft.seats.eco, aircraft.seats.GetBusiness(), aircraft.seats.first,
      aircraft.payload, Single<DUVContainer>().GetHubWithId(aircraft.hub.id), aircraft.model.id);
  TrackingTools::TrackEvent(FirebaseConstants::EventNames::PlanningAccess, std::string(origin));
  PopupOpener::HashOpenPlanningLineSelection({{"aircraft", inShort}});
}

void AircraftWays::OpenIncidents(const APIJSON::AIRCRAFTS::AircraftProfile& aircraft) {
  PopupOpener::HashOpenIncidentsHistoryMyPlane({{"aircraftId", aircraft.id}});
}
