/*
 * Passes the question of low memory on to HdChecker.
 */
#pragma once

#include "game/foundation/assets/AssetBundleManager.h"

inline bool IsDeviceLowInMemory() { return HdChecker::IsDeviceLowInRam(); }
