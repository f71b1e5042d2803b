#pragma once

#include "game/foundation/Engine.h"
#include "game/world/records/Airports.h"

// What the player is looking at, for the next screens of his way: Single<DataFlowManager>().
struct DataFlowManager {
  int SelectedHubId = 0;
  int SelectedRouteId = 0;
  int ReferenceAircraftModelId = 0;
  Ptr<APIJSON::DUV_WORLD::Territory> CountrySelectionTerritory;
};
