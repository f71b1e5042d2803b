#pragma once

#include "engine/device/Device.h"
#include "game/foundation/Engine.h"

inline bool IsDeviceLowInMemory() { return Game::Current().Platform().device.facts.memoryMegabytes < 1025; }
