#pragma once

#include <ctime>

#include "engine/draw/Window.h"
#include "engine/ui/Display.h"
#include "tests/benchmarks/BenchedGame.h"

namespace Engine {

// What this thread has worked, in milliseconds.
inline double WorkedSoFar() {
  std::timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return 1e3 * static_cast<double>(time.tv_sec) + 1e-6 * static_cast<double>(time.tv_nsec);
}

// A game that is drawn.
class BenchedScreen {
 public:
  // The game's own work, in milliseconds: without that of the graphics processor.
  double Frame() {
    Server().Poll();
    double start = WorkedSoFar();
    _game->Frame(1.0 / 30);
    double work = _undrawn = WorkedSoFar() - start;
    _window.Draw(1, [&](Canvas& canvas) {
      start = WorkedSoFar();
      Single<Display>().Draw(canvas);
      work += WorkedSoFar() - start;
    });
    return work;
  }

  // Of the last frame's work, what wasn't drawing. A driver without a graphics processor counts as drawing: it places
  // each corner of a line in the caller's thread.
  double Undrawn() const { return _undrawn; }

  void FrameUndrawn(double seconds) {
    Server().Poll();
    _game->Frame(seconds);
  }

  // Without a screen the driver keeps many frames waiting, with every texture that they use.
  void FinishDrawing() {
    _window.Capture(1, [](Canvas&) {});
  }

  ScriptedWebClient& Server() { return _game.Server(); }

 private:
  BenchedGame _game;
  double _undrawn = 0;
  Window _window{{.width = 1920, .height = 1080, .onScreen = false}};
};

}  // namespace Engine
