/*
 * Turns the moments at which a spinning wheel crosses its sections into a list of durations in
 * milliseconds and a list of strengths of the same length. Init rebuilds both from nothing and
 * Play hands them to the vibrator, so Init has to come first.
 */
#include "game/progression/cavern/WheelVibrations.h"

#include <algorithm>

#include "game/foundation/platform/Vibrator.h"
#include "game/ui/shared/VibrationsSettings.h"

COMPONENT(WheelVibrations)

void WheelVibrations::Init(int sectionsCrossedCount, float duration, const Engine::Curve& curve) {
  constexpr std::int32_t Strength = 100;
  _timings.clear();
  std::int64_t last = 0;
  for (int i = 1; i <= sectionsCrossedCount; ++i) {
    const float part = static_cast<float>(i) / static_cast<float>(sectionsCrossedCount);
    const std::int64_t crossing = Engine::ToInt64(curve.At(part) * duration * 1000);
    if (i == 1) {
      _timings.push_back(crossing);
    } else {
      // With four sections, a duration of 2 and a curve that returns its input, the crossings are
      // 500, 1000, 1500 and 2000, and the timings 500, 10, 490, 10, 490, 10, 490. Crossings less
      // than 10 ms apart get a 0, as a duration can't be negative.
      _timings.insert(_timings.end(), {VibrationLength, std::max<std::int64_t>(0, crossing - last - VibrationLength)});
    }
    last = crossing;
  }
  _amplitudes.assign(_timings.size(), 0);
  for (std::size_t i = 2; i < _amplitudes.size(); i += 2) _amplitudes[i] = Strength;
}

void WheelVibrations::Play() const {
  if (Single<VibrationsSettings>().VibrationsEnabled().Value())
    Single<Rozuzeri::Vibrator>().Vibrate(_timings, _amplitudes);
}
