#pragma once

#include <string_view>

#include "engine/scene/Door.h"

class CustomException;

namespace Doors {

using Engine::Door;

// To the crash reporter.
inline Door<void(const CustomException& exception)> ReportException;
inline Door<void(std::string_view key, std::string_view value)> SetCrashKey;
// To the analytics.
inline Door<void(std::string_view eventName, std::string_view value)> TrackEvent;

// How many times faster than real time the logged-in player's game runs.
inline Door<int()> TimeMultiplier{1};

}  // namespace Doors
