#pragma once

#include "game/foundation/Engine.h"

// How long ago it was made, by the clock that counts sleep and that nobody can set.
class Age {
 public:
  bool IsWithin(TimeSpan span) const { return Now() - _madeAt <= span.TotalSeconds(); }

 private:
  static double Now() { return Game::Current().Clock().RealTime(); }

  double _madeAt = Now();
};
