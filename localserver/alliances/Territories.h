#pragma once

#include "localserver/alliances/Alliances.h"

namespace Local {

// What headquarters in an undivided country or in a region cost and bring, without the count of those that are there.
// Refuses a territory without airports.
const CV_JSON_Alliance::AllianceCountryClusterRaw& FiguresOfTerritory(int territoryId);

}  // namespace Local
