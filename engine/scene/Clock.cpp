#include "engine/scene/Clock.h"

#include <algorithm>
#include <chrono>

namespace Engine {
namespace {

double SteadySeconds() {
  return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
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
  _frameBegan = SteadySeconds();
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
