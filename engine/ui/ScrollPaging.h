#pragma once

#include "engine/rx/Signal.h"
#include "engine/scene/Component.h"

namespace Engine {

// Beside a scroll view whose content comes in pages: tells when the player wants more. While a page is on its way its
// owner disables it.
//
//   <scroll><ScrollPaging onEnd="#Flights.LoadNextPage" onStart="#Flights.Reload"/> ...
class ScrollPaging : public Component {
 public:
  // Pulled past the end, also of a content that is shorter than the view; or wheel or glide have reached it.
  Signal<>& EndReached() { return _endReached; }
  // Let go well before the start.
  Signal<>& PulledBeforeStart() { return _pulledBeforeStart; }

  FIELDS(ScrollPaging, Component, _startDistance, (_endReached, "onEnd"), (_pulledBeforeStart, "onStart"))

 protected:
  void OnEnabled() override;

 private:
  void OnPulled(float pastEnd);
  void OnMoved();

  float _startDistance = 100;
  bool _isAtEnd = false;
  Signal<> _endReached;
  Signal<> _pulledBeforeStart;
};

}  // namespace Engine
