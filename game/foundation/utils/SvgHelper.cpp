/*
 * Derives the tolerances for cutting vector shapes into triangles from the larger side of their
 * bounds.
 */
#include "game/foundation/utils/SvgHelper.h"

#include <algorithm>
#include <limits>

namespace SvgHelper {

Tolerances ComputeTessellationOptions(const Rectangle& bounds) {
  constexpr float VectorUnitsPerWorldUnit = 100;
  constexpr float TargetResolution = 4320;
  const float scale = std::max(bounds.width, bounds.height) / VectorUnitsPerWorldUnit / TargetResolution;
  // Both tolerances grow with the bounds but have a floor: a larger side of 864 gives a scale of
  // 0.002, hence 0.15 and 0.2.
  return {std::numeric_limits<float>::max(), std::max(75 * scale, 0.01f), std::max(100 * scale, 0.1f)};
}

Engine::TessellationOptions CreateTessellationOptions(const Rectangle& bounds) {
  const auto [stepDist, maxCord, maxTangent] = ComputeTessellationOptions(bounds);
  return {.stepDistance = stepDist,
          .maxCordDeviation = maxCord,
          .maxTangentAngleDeviation = maxTangent,
          .samplingStepSize = 0.01f};
}

}  // namespace SvgHelper
