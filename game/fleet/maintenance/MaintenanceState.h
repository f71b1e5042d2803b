#pragma once

#include "game/foundation/Engine.h"

// What the maintenance's screens tell those who teach it.

class IMaintenanceBook {
 public:
  virtual ~IMaintenanceBook() = default;
  virtual const ReadOnlyProperty<bool>& HasAircraftToRepair() const = 0;  // false until the book has come
};

class IMaintenanceRecap {
 public:
  virtual ~IMaintenanceRecap() = default;
  virtual bool IsCheckA() const = 0;
};
