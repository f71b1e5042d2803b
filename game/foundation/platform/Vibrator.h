#pragma once

#include <cstdint>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/motion/Curve.h"
#include "game/foundation/Engine.h"

namespace Rozuzeri {

// How strong a vibration is over time: seconds, and strengths from 0 to 1.
class VibrationCurve : public Engine::Asset {
 public:
  const Engine::Curve& Curve() const { return _curve; }
  FIELDS(VibrationCurve, Engine::Asset, _curve)

 private:
  Engine::Curve _curve;
};

// Single<Rozuzeri::Vibrator>(). A device that can't vibrate stays still.
class Vibrator {
 public:
  void VibratePop() const;  // short and plain
  // Milliseconds and strengths from 0 to 255, step by step.
  void Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) const;
  void Vibrate(const VibrationCurve& vibrationCurve) const;
};

}  // namespace Rozuzeri
