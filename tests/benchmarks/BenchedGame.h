#pragma once

#include "tests/support/TestPlatform.h"

namespace Engine {

// A game for as long as a benchmark runs: without a screen, network or sound.
class BenchedGame {
 public:
  Game* operator->() { return &_game; }
  ScriptedWebClient& Server() { return _platform.web; }

 private:
  TestPlatform _platform;
  Game _game{_platform};
};

}  // namespace Engine
