#pragma once

#include <optional>

#include "game/world/ResourcesContainer.h"

namespace Particles {

// One burst of a currency's symbols.
struct UIParticlesParameters {
  CurrencyType Type = CurrencyType::None;
  int Amount = 0;
  std::optional<Vector3> StartPosition = {};  // on the screen; the middle of the world when absent
  std::optional<Vector3> EndPosition = {};    // the currency's counter in the header when absent

  bool operator==(const UIParticlesParameters&) const = default;
};

}  // namespace Particles
