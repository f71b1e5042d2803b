#pragma once

#include <functional>

#include "game/world/records/Routes.h"

// After an order that may have closed routes, and whose reply doesn't tell what is left: they leave the maps at once,
// and the hubs' figures and the airline's kilometres follow when the server has been asked for them.
void ForgetClosedRoutes(const std::function<bool(const ALL_ROUTES::MinimalRoute&)>& isClosed);
