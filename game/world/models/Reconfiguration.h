#pragma once

#include "game/world/models/Seats.h"

inline constexpr int StaticReconfigurationCost = 100'000;

// In dollars; nothing for the same cabin.
int ComputeReconfigurationPrice(const SeatsModel& before, const SeatsModel& after);
