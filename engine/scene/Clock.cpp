#include "engine/scene/Clock.h"

#include <algorithm>

namespace Engine {

Clock::Clock() = default;

double Clock::RealTime() const {
  if (_utcAtStart) return _unscaledTime;
  return _unscaledTime + std::chrono::duration<double>(Steady::now() - _frameBegan).count();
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
  _frameBegan = Steady::now();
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
