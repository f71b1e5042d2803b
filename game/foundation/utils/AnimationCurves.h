#pragma once

#include "engine/motion/Curve.h"

namespace AnimationCurves {

// From the curve's values back to their times: sampled at nPoints, or at its keys when that is 0. A curve that takes a
// value twice has no reverse and throws std::invalid_argument.
Engine::Curve GetReverse(const Engine::Curve& animationCurve, int nPoints);

}  // namespace AnimationCurves
