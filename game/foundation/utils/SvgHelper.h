#pragma once

#include "engine/draw/VectorShapes.h"
#include "game/foundation/Engine.h"

// Vector scenes as sprites, as fine as a very large screen needs them.
namespace SvgHelper {

struct Tolerances {
  float stepDist;
  float maxCord;
  float maxTangent;
};
Tolerances ComputeTessellationOptions(const Rectangle& bounds);
Engine::TessellationOptions CreateTessellationOptions(const Rectangle& bounds);

inline Engine::VectorSprite BuildSprite(const Engine::VectorScene& scene, const Engine::TessellationOptions& options,
                                        const Rectangle& viewportBounds) {
  return Engine::Tessellate(scene, options, viewportBounds);
}

}  // namespace SvgHelper
