#pragma once

#include "engine/ui/Graphic.h"
#include "game/foundation/Engine.h"

// How bad something is, in the same colours everywhere.
namespace Helper::MaintenanceColors {

enum class Severity { Low = 0, Medium = 1, High = 2, Ultra = 3 };
enum class IncidentState { None = 0, Minor = 1, Heavy = 2, Fatal = 3 };

Color GetColorWithSeverity(Severity severity);
void SetIncidentLevelOnSprite(Engine::Image& sprite, IncidentState state);

}  // namespace Helper::MaintenanceColors
