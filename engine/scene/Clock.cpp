#include "engine/scene/Clock.h"

#include <time.h>

#include <algorithm>

namespace Engine {
namespace {

// Nobody can set this clock, and unlike the library's steady one it goes on while the device sleeps.
double SteadySeconds() {
  timespec now{};
  ::clock_gettime(CLOCK_BOOTTIME, &now);
  return static_cast<double>(now.tv_sec) + static_cast<double>(now.tv_nsec) / 1e9;
}

}  // namespace

Clock::Clock() : _frameBegan(SteadySeconds()) {}

double Clock::RealTime() const {
  if (_utcAtStart) return _unscaledTime;
  return _unscaledTime + SteadySeconds() - _frameBegan;
}

DateTime Clock::Now() const { return UtcNow().ToLocal(); }

DateTime Clock::UtcNow() const {
  return _utcAtStart ? _utcAtStart->AddSeconds(_unscaledTime) : DateTime::SystemUtcNow();
}

void Clock::SetUtcNow(DateTime now) { _utcAtStart = now.WithKind(DateKind::Utc).AddSeconds(-_unscaledTime); }

void Clock::BeginFrame(double seconds) {
  // After a long pause things go on where they were; they don't leap.
  constexpr double longest = 1.0 / 3;
  ++_frame;
  _frameBegan = std::min(_frameBegan + seconds, SteadySeconds());  // no moment between two frames is lost
  _unscaledDelta = seconds;
  _unscaledTime += seconds;
  _delta = std::min(seconds, longest) * _scale;
  _time += _delta;
}

bool Clock::TakeFixedStep() {
  if (_fixedTime + FixedDelta() > _time) return false;
  _fixedTime += FixedDelta();
  return true;
}

}  // namespace Engine
