#pragma once

#include "game/foundation/Engine.h"
#include "game/world/records/Routes.h"

// For lists that find none in DUVContainer: an airline without routes is asked for them by each that appears, and
// several may appear at once. The player is told of an error.
Observable<ALL_ROUTES::AllRoutesResult> LoadAllRoutes();
