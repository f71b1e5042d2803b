#pragma once

#include "game/fleet/catalogue/ModelCard.h"

// The older catalogue shows models to buy or models to lease.
class IAircraftModelChoice {
 public:
  virtual ~IAircraftModelChoice() = default;
  virtual const ReadOnlyProperty<AircraftOwnMode>& OwnMode() const = 0;
};
