/*
 * Lists the members of the staff records; all four pass void, as none is a message itself.
 */
#include "game/world/records/Staff.h"

namespace APIJSON::IATA {

FIELDS_DEFINED(IATACarac, void, name, value, points, label, max, isMax)
FIELDS_DEFINED(Workers, void, key, label, count)
FIELDS_DEFINED(RetireInformations, void, workers, sparedSalary, lostCaracs)
FIELDS_DEFINED(IATAIdleWorker, void, idleWorkers, retireInformations)

}  // namespace APIJSON::IATA
