/*
 * Moves through three states: a drag follows one finger and measures its speed, a glide spends
 * that speed, and then it is still. Every way to a standstill goes through Stop, which raises the
 * closing signals.
 */
#include "engine/ui/DragView.h"

#include "engine/scene/Game.h"
#include "engine/scene/Rest.h"

namespace Engine {

COMPONENT(DragView)

namespace {

constexpr float SlowestGlide = 20;       // dots a second
constexpr float VelocityMemory = 0.05f;  // seconds: a finger that rested before it left leaves no glide
constexpr float ReturnTime = 0.08f;      // from beyond the limits, until a third of the way is left

Vector2 Inside(Vector2 place, const Rectangle& limits) { return Max(limits.Min(), Min(limits.Max(), place)); }

}  // namespace

void DragView::Hold(Engine::Lifetime& lifetime) {
  // Counted, so holds may overlap and dragging returns with the last one's end.
  ++_holds;
  lifetime.OnEnd([view = Ref<DragView>(this)] {
    if (view) --view->_holds;
  });
  Stop();
}

// A touch halts a glide, but content beyond its limits still returns.
void DragView::OnTouch(PointerEvent&) { _velocity = {}; }

// Also while it is held: the finger means the content, not the button on which it landed.
bool DragView::OnDragStart(PointerEvent& event) {
  if (!CanDrag() || _motion == Motion::Dragged) return true;
  _motion = Motion::Dragged;
  _finger = event.id;
  // From where the finger landed, so the way before the drag was recognised isn't lost.
  _fingerPlace = event.start;
  _lastPlace = Place();
  _dragStarted();
  return true;
}

void DragView::OnDrag(PointerEvent& event) {
  if (_motion != Motion::Dragged || event.id != _finger) return;
  const Engine::Rect& frame = *_content->Parent();
  const Vector2 from = Place();
  const Vector2 to = from + frame.ToLocal(event.place) - frame.ToLocal(std::exchange(_fingerPlace, event.place));
  // Content already beyond the limits may be moved back but no farther out: with limits 0 to 100
  // and a place of 130, it can go from 0 to 130.
  MoveTo(Inside(to, _limits.Union({from.x, from.y, 0, 0})));
}

void DragView::OnDragEnd(PointerEvent& event) {
  if (_motion != Motion::Dragged || event.id != _finger) return;
  _motion = Motion::Gliding;
  _dragFinished();
}

void DragView::OnUpdate() {
  const auto seconds = static_cast<float>(Game::Current().Clock().UnscaledDelta());
  if (_motion == Motion::Still || seconds <= 0) return;
  if (_motion == Motion::Gliding) return GlideOn(seconds);
  const Vector2 moved = Place() - std::exchange(_lastPlace, Place());
  // A running average that doesn't depend on the frame rate; at 60 frames a second about 72% of
  // the old value stays.
  _velocity = Lerp(moved / seconds, _velocity, std::exp(-seconds / VelocityMemory));
}

void DragView::GlideOn(float seconds) {
  // Speed decays exponentially, so the whole glide covers velocity times _glide: 1000 a second and
  // 0.3 make 300.
  const float left = _glide > 0 ? std::exp(-seconds / _glide) : 0;
  const Vector2 from = Place();
  const Vector2 inside = Inside(from, _limits);
  const Vector2 excess = (from - inside) * std::exp(-seconds / ReturnTime);
  const Vector2 to = Inside(inside + _velocity * (_glide * (1 - left)), _limits);
  _velocity *= left;
  if (Distance(from, to + excess) * _content->Parent()->ScreenScale() < SlowestGlide * seconds) {
    MoveTo(to);
    return Stop();
  }
  MoveTo(to + excess);
  Single<Rest>().Stir();
}

void DragView::Stop() {
  _velocity = {};
  // Still is set before the signals, so a handler that stops it again raises nothing twice.
  const Motion was = std::exchange(_motion, Motion::Still);
  if (was == Motion::Dragged) _dragFinished();
  if (was != Motion::Still) _stoppedMoving();
}

void DragView::MoveTo(Vector2 place) {
  if (place == Place()) return;
  _content->SetLocalPosition(place);
  _moved();
}

}  // namespace Engine
