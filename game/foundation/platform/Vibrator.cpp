/*
 * Passes vibrations to the device only after asking whether it can vibrate; a curve is first
 * sampled into steps of equal length and then takes the same path as explicit timings.
 */
#include "game/foundation/platform/Vibrator.h"

#include "engine/device/Device.h"

using Rozuzeri::VibrationCurve;
using Rozuzeri::Vibrator;

ASSET(VibrationCurve)

namespace {

Engine::Device& TheDevice() { return Game::Current().Platform().device; }

}  // namespace

void Vibrator::VibratePop() const {
  if (TheDevice().CanVibrate()) TheDevice().VibrateOnce(50);
}

void Vibrator::Vibrate(const std::vector<std::int64_t>& timings, const std::vector<std::int32_t>& amplitudes) const {
  if (TheDevice().CanVibrate()) TheDevice().Vibrate(timings, amplitudes);
}

void Vibrator::Vibrate(const VibrationCurve& vibrationCurve) const {
  constexpr int Samples = 100;
  const Engine::Curve& curve = vibrationCurve.Curve();
  // Cut to whole milliseconds: 2 s give steps of 20, while 0.05 s gives 0.
  const auto step = static_cast<std::int64_t>(curve.Duration() * 1000 / Samples);
  if (step == 0) return;  // devices refuse steps without a length

  std::vector<std::int32_t> amplitudes;
  for (int i = 0; i < Samples; ++i) {
    // Asked at the start of each step, so the curve's very end isn't sampled.
    const float strength = Engine::Clamp01(curve.At(curve.Duration() * static_cast<float>(i) / Samples));
    amplitudes.push_back(static_cast<std::int32_t>(strength * 255));
  }
  Vibrate(std::vector(Samples, step), amplitudes);
}
