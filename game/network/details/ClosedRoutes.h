#pragma once

#include <functional>

#include "game/world/records/Routes.h"

// After an order that has closed routes, and whose reply doesn't tell what is left: they leave the maps at once, and
// the kilometres of the hubs and of the airline follow when the server has been asked for them.
void ForgetClosedRoutes(const std::function<bool(const ALL_ROUTES::MinimalRoute&)>& isClosed);
