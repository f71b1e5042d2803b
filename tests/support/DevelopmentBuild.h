#pragma once

#include <algorithm>

#include "engine/assets/Layout.h"
#include "game/foundation/platform/DevelopmentBuild.h"

// For a GameTest that has just begun: its residents have come without the developers' tools, so they come anew.
inline void BecomeDevelopmentBuild() {
  const auto residents = Engine::FindAll<Engine::Component>();
  (*std::ranges::find(residents, "Residents", [](const auto* one) { return one->Object()->Name(); }))
      ->Object()
      ->DestroyNow();
  MakeDevelopmentBuild();
  Engine::StartResidents();
}
