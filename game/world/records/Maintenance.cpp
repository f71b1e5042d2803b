/*
 * Lists the fields of the incident records, the held types before those that hold them. None of
 * them derives from a message, so void stands in the place of the base throughout.
 */
#include "game/world/records/Maintenance.h"

namespace APIJSON::MAINTENANCE {

FIELDS_DEFINED(IncidentCategory, void, picture)
FIELDS_DEFINED(IncidentModel, void, id, label, lvl, category)
FIELDS_DEFINED(Model, void, name)
FIELDS_DEFINED(Skins, void, image)
FIELDS_DEFINED(Aircraft, void, id, name, wear, model, skins, isSold, hubId)
FIELDS_DEFINED(Airport, void, iata)
FIELDS_DEFINED(Line, void, airportOne, airportTwo)
FIELDS_DEFINED(Flight, void, aircraft, line, takeOffTime)
FIELDS_DEFINED(Incident, void, id, cost, incidentModel, flight)

}  // namespace APIJSON::MAINTENANCE
