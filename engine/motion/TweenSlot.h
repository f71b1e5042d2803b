#pragma once

#include "engine/motion/Tween.h"

namespace Engine {

// The tween of one value: a new one takes the place of the one that runs, so that two never pull at it.
//
//   _climbing.Replace(Animate(Lifetime(), _shown, altitude, 1, show)).With(Ease::Linear);
class TweenSlot {
 public:
  Tween& Replace(Tween tween) {
    std::exchange(_tween, std::move(tween)).Kill();
    return _tween;
  }
  void Kill() { _tween.Kill(); }
  bool Running() const { return _tween.Running(); }

 private:
  Tween _tween;
};

}  // namespace Engine
