#pragma once

#include "game/foundation/Engine.h"

// Takes the language that the player had last, else the device's, and remembers each change for the next run:
// Single<StartLanguage>() as soon as anything is to be read.
class StartLanguage {
 public:
  StartLanguage();

 private:
  Lifetime _lifetime;
};
