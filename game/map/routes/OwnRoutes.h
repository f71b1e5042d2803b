#pragma once

#include "game/world/DUVContainer.h"

// What the map asks about the player's routes. A route has a direction: from its hub.
namespace OwnRoutes {

Ptr<DUVContainer::MinimalRoute> Find(const DUVContainer::Airport& departure, const DUVContainer::Airport& arrival);
DUVContainer::List<DUVContainer::MinimalRoute> From(const DUVContainer::Airport& departure);

// Frozen, or being unfrozen. One that is only being frozen still flies.
bool IsSubsidiary(const DUVContainer::Airport& airport);

void OpenListOf(const DUVContainer::Hub& hub);  // of a subsidiary: its details

}  // namespace OwnRoutes
