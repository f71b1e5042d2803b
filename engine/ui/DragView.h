#pragma once

#include "engine/ui/Pointer.h"
#include "engine/ui/Rect.h"

namespace Engine {

// Moves `content` with one finger along both axes and lets it glide on. It hears of the touches of its object and of
// everything below it, so a drag may start on a button.
class DragView final : public Component, public TouchHandler {
 public:
  Engine::Rect& Content() const { return *_content; }
  void SetContent(Engine::Rect* content) { _content = content; }

  // Where the player may bring the content's local position. Code may put it anywhere; it comes back after a drag.
  const Rectangle& Limits() const { return _limits; }
  void SetLimits(const Rectangle& limits) { _limits = limits; }
  // It glides as far as the finger would have gone in that many seconds.
  float Glide() const { return _glide; }
  void SetGlide(float seconds) { _glide = seconds; }

  // Until the lifetime ends the player can't drag. A drag or a glide that is under way stops, with its signals.
  void Hold(Engine::Lifetime& lifetime);
  bool CanDrag() const { return _holds == 0; }
  bool Moving() const { return _motion != Motion::Still; }

  // Whoever moves the content as a finger would raises them too.
  Signal<>& DragStarted() { return _dragStarted; }
  Signal<>& DragFinished() { return _dragFinished; }    // the finger left
  Signal<>& StoppedMoving() { return _stoppedMoving; }  // after the glide
  Signal<>& Moved() { return _moved; }

  void OnTouch(PointerEvent& event) override;
  bool OnDragStart(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;

  FIELDS(DragView, Component, _content, _limits, _glide)

 protected:
  void OnDisabled() override { Stop(); }

 private:
  enum class Motion : std::uint8_t { Still, Dragged, Gliding };

  void OnUpdate() override;
  void GlideOn(float seconds);
  void Stop();
  Vector2 Place() const { return _content->LocalPosition().XY(); }
  void MoveTo(Vector2 place);

  Ref<Engine::Rect> _content;
  Rectangle _limits;
  float _glide = 0.3f;

  Motion _motion = Motion::Still;
  int _holds = 0;
  int _finger = 0;
  Vector2 _fingerPlace;  // on the screen, when it last moved the content
  Vector2 _lastPlace;    // of the content, a frame ago
  Vector2 _velocity;     // in its parent's units a second
  Signal<> _dragStarted;
  Signal<> _dragFinished;
  Signal<> _stoppedMoving;
  Signal<> _moved;
};

}  // namespace Engine
