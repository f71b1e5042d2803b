#pragma once

#include "game/ui/controls/MaintenanceColors.h"

// A level that the client doesn't know leaves the sprite as it is.
inline void ShowIncidentLevel(Engine::Image& sprite, int level) {
  using Helper::MaintenanceColors::IncidentState;
  if (level < 0 || level > static_cast<int>(IncidentState::Fatal)) return;
  Helper::MaintenanceColors::SetIncidentLevelOnSprite(sprite, static_cast<IncidentState>(std::max(level, 1)));
}
