#pragma once

#include <cstdint>
#include <optional>

#include "engine/base/Date.h"

namespace Engine {

// Every clock of the game.
class Clock {
 public:
  Clock();

  double Time() const { return _time; }  // scaled, since the start
  double UnscaledTime() const { return _unscaledTime; }
  double RealTime() const;                 // goes on inside a frame
  double Delta() const { return _delta; }  // of this frame, scaled; a third of a second at most
  double UnscaledDelta() const { return _unscaledDelta; }
  double FixedDelta() const { return 0.02; }
  std::int64_t Frame() const { return _frame; }

  double Scale() const { return _scale; }
  void SetScale(double scale) { _scale = scale; }

  DateTime Now() const;  // the device's date, local
  DateTime UtcNow() const;

  // From now on the date and the real time, too, pass with the frames alone. Tests do this, and what runs faster than
  // time.
  void SetUtcNow(DateTime now);

  // For the frame loop.
  void BeginFrame(double seconds);
  bool TakeFixedStep();  // false when this frame has no further one

 private:
  double _time = 0;
  double _unscaledTime = 0;
  double _fixedTime = 0;
  double _delta = 0;
  double _unscaledDelta = 0;
  double _scale = 1;
  std::int64_t _frame = 0;
  double _frameBegan;  // on the machine's steady clock
  std::optional<DateTime> _utcAtStart;
};

}  // namespace Engine
