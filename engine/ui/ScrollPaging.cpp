#include "engine/ui/ScrollPaging.h"

#include "engine/scene/Game.h"
#include "engine/ui/ScrollView.h"

namespace Engine {

COMPONENT(ScrollPaging)

namespace {

bool HasReachedEnd(const ScrollView& view) {
  constexpr float nearly = 0.0001f;
  return view.Scrolls(Axis::Vertical) ? view.Place().y <= nearly : view.Place().x >= 1 - nearly;
}

}  // namespace

void ScrollPaging::OnEnabled() {
  auto& view = Object()->Require<ScrollView>();
  _isAtEnd = HasReachedEnd(view);
  view.Pulled().Add(EnabledLifetime(),
                    [this, &view](Vector2 beyond) { OnPulled(view.Scrolls(Axis::Vertical) ? beyond.y : -beyond.x); });
  view.Changed().Add(EnabledLifetime(), [this] { OnMoved(); });
}

void ScrollPaging::OnPulled(float pastEnd) {
  const bool byFinger = Single<Pointers>().Current() != nullptr;  // a wheel runs into the start all the time
  if (byFinger && pastEnd < -_startDistance) _pulledBeforeStart();
  if (pastEnd <= 0) return;
  _isAtEnd = true;
  _endReached();
}

// Under the finger nothing is decided yet, and a content that shrinks hasn't been scrolled.
void ScrollPaging::OnMoved() {
  const auto& view = Object()->Require<ScrollView>();
  const bool wasAtEnd = std::exchange(_isAtEnd, HasReachedEnd(view));
  if (_isAtEnd && !wasAtEnd && view.Moving() && !view.Dragging()) _endReached();
}

}  // namespace Engine
