#pragma once

#include <cstdint>
#include <vector>

#include "engine/motion/Curve.h"
#include "game/foundation/Engine.h"

// The phone ticks at each section that passes the pointer.
class WheelVibrations : public Component {
 public:
  static constexpr std::int64_t VibrationLength = 10;  // milliseconds

  // The curve leads from a part of the way to the part of the time at which the wheel is there.
  void Init(int sectionsCrossedCount, float duration, const Engine::Curve& curve);
  void Play() const;

  const std::vector<std::int64_t>& Timings() const { return _timings; }
  const std::vector<std::int32_t>& Amplitudes() const { return _amplitudes; }

  FIELDS(WheelVibrations, Component)

 private:
  std::vector<std::int64_t> _timings;  // milliseconds
  std::vector<std::int32_t> _amplitudes;
};
