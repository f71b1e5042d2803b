#pragma once

#include <functional>
#include <list>
#include <memory>
#include <vector>

#include "engine/rx/Signal.h"
#include "engine/scene/Object.h"
#include "engine/ui/Input.h"

namespace Engine {

// One finger from its landing to its leaving.
struct PointerEvent {
  int id = 0;
  Vector2 place;     // on the screen
  Vector2 start;     // where it landed
  Vector2 movement;  // since the last frame
  double pressedFor = 0;
  int taps = 1;  // 2 when it is the second tap of a double one
  bool dragging = false;
  bool wheel = false;
  Ref<Object> touched;  // the topmost object where it landed
  Ref<Object> pressed;  // the one whose control took the press; empty it, and no tap comes
  Ref<Object> dragged;
  Ref<Object> over;  // the topmost object under it now
};

// A component that is told of touches. All of them on the topmost object at that place are asked, then those of its
// parents, until one answers true.
class TouchHandler {
 public:
  virtual ~TouchHandler() = default;

  virtual void OnTouch(PointerEvent&) {}                     // a finger landed on it, or on anything above it
  virtual bool OnPress(PointerEvent&) { return false; }      // true: this one is pressed
  virtual void OnRelease(PointerEvent&) {}                   // of the pressed one, wherever the finger is now
  virtual void OnTap(PointerEvent&) {}                       // pressed and released on it, without a drag
  virtual bool OnDragStart(PointerEvent&) { return false; }  // true: this one is dragged, and no tap comes
  virtual void OnDrag(PointerEvent&) {}
  virtual void OnDragEnd(PointerEvent&) {}
  virtual bool OnWheel(PointerEvent&, Vector2) { return false; }
  virtual void OnFocus() {}  // became the selected object, which gets the keys
  virtual void OnBlur() {}
  virtual bool OnKey(const KeyPress&) { return false; }
  virtual void OnText(const std::string&) {}
};

// Takes the input to the objects. One a game: Single<Pointers>().
class Pointers {
 public:
  // The finger that is being served, null outside a handler.
  PointerEvent* Current() { return _current; }
  const std::list<PointerEvent>& All() const { return _pointers; }

  // The selected object, which gets keys and typed text. A press selects what it lands on.
  Object* Selected() const { return _selected.Get(); }
  void Select(Object* object);

  // The topmost object there that catches touches; null over empty ground.
  Object* At(Vector2 place) const;
  // Whether there is one that isn't scenery.
  bool IsOnInterface(Vector2 place) const;

  // One hook for all presses and releases: false drops a press, so that nothing hears of it nor of its tap. The newest
  // one replaces the one before for good, and goes with its lifetime.
  using PressHook = std::function<bool(Object& touched, bool pressed)>;
  void SetPressHook(Lifetime& lifetime, PressHook hook);
  bool HasPressHook() const { return _pressHook && *_pressHook; }
  // Asked when a tap is complete, before its control hears of it: true swallows it. In order of registration.
  using TapGuard = std::function<bool(Object& touched)>;
  void AddTapGuard(Lifetime& lifetime, TapGuard guard);

  // Every press and release, and every tap, also on empty ground (null).
  Signal<Object*, bool>& Pressed() { return _pressed; }
  Signal<Object*>& Tapped() { return _tapped; }
  // The back key, when no focused control wants it.
  Signal<>& Back() { return _back; }

  // In dots: how far a finger moves before it drags.
  float DragThreshold() const;

  void Serve(const Input& input);  // for the frame loop

 private:
  void Begin(const Touch& touch);
  void Move(PointerEvent& pointer, const Touch& touch);
  void End(PointerEvent& pointer, bool cancelled);
  void TryDrag(PointerEvent& pointer);
  void ReleasePressed(PointerEvent& pointer);
  void ServeKeys(const Input& input);
  bool LetsThrough(Object& touched, bool pressed) const;

  std::list<PointerEvent> _pointers;
  PointerEvent* _current = nullptr;
  Ref<Engine::Object> _selected;
  std::shared_ptr<PressHook> _pressHook;
  std::vector<std::shared_ptr<const TapGuard>> _guards;
  struct LastTap {
    double time = -1;
    Vector2 place;
    int count = 0;
  } _lastTap;
  Signal<Object*, bool> _pressed;
  Signal<Object*> _tapped;
  Signal<> _back;
};

// What is below it lies behind the interface, though it may catch touches: a map.
class Scenery final : public Component {};

// Touches of one object as signals, for those who don't write a control.
class TouchTrigger : public Component, public TouchHandler {
 public:
  Signal<bool>& Pressed() { return _pressed; }  // false when released
  Signal<>& Tapped() { return _tapped; }
  Signal<>& DoubleTapped() { return _doubleTapped; }
  Signal<>& DragStarted() { return _dragStarted; }
  Signal<Vector2>& Dragged() { return _dragged; }  // movement on the screen, in units of the canvas
  Signal<>& DragEnded() { return _dragEnded; }
  Signal<bool>& Selected() { return _selected; }

  bool OnPress(PointerEvent& event) override;
  void OnRelease(PointerEvent& event) override;
  void OnTap(PointerEvent& event) override;
  bool OnDragStart(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void OnFocus() override { _selected(true); }
  void OnBlur() override { _selected(false); }

  FIELDS(TouchTrigger, Component, _drags, (_pressed, "onPress"), (_tapped, "onClick"), (_doubleTapped, "onDoubleClick"),
         (_dragStarted, "onDragStart"), (_dragEnded, "onDragEnd"))

 private:
  bool _drags = true;  // false leaves dragging to what is above it, a scroll view for one
  Signal<bool> _pressed;
  Signal<> _tapped;
  Signal<> _doubleTapped;
  Signal<> _dragStarted;
  Signal<Vector2> _dragged;
  Signal<> _dragEnded;
  Signal<bool> _selected;
};

}  // namespace Engine
