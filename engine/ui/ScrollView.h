#pragma once

#include "engine/motion/Tween.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Slider.h"

namespace Engine {

enum class ScrollMode : std::uint8_t { Elastic, Clamped, Unlimited };
ENUM_NAMES(ScrollMode, Elastic, Clamped, Unlimited)

// Shows which part is seen, and can be dragged.
class ScrollBar : public Selectable {
 public:
  float Value() const { return _value; }  // 0 at its beginning, 1 at its end
  void SetValue(float value, bool notify = true);
  float Part() const { return _part; }  // the length of the handle
  void SetPart(float part);
  void SetHandle(Engine::Object* handle) { _handle = handle; }
  Signal<float>& Changed() { return _changed; }
  Engine::Direction Direction() const { return _direction; }
  void SetDirection(Engine::Direction direction);

  bool OnPress(PointerEvent& event) override;
  void OnTap(PointerEvent& event) override;
  bool OnDragStart(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;

  FIELDS(ScrollBar, Selectable, _handle, _direction, _value, _part, _hides, (_changed, "onChange"))

 protected:
  void OnEnabled() override;

 private:
  void Show();
  void MoveTo(const PointerEvent& event);

  Ref<Engine::Object> _handle;  // inside the area in which it moves
  Engine::Direction _direction = Engine::Direction::TopToBottom;
  float _value = 0;
  float _part = 0.2f;
  bool _hides = true;  // while everything fits
  float _grip = 0;
  Signal<float> _changed;
};

// Shows a part of something larger: `content`, by itself the first child of the viewport, moves inside `viewport`, by
// itself the object. A Clip on the viewport cuts off the rest.
class ScrollView : public Element, public TouchHandler {
 public:
  ScrollView() : Element(Touched) {}

  Engine::Rect* Content() const;
  Engine::Rect* Viewport() const;
  void SetContent(Engine::Rect* content);

  // Along each axis from 0 to 1: 0, 0 shows the lower left corner of the content, 1 is its right end and its top.
  Vector2 Place() const;
  void SetPlace(Vector2 place);
  Signal<Vector2>& Changed() { return _changed; }

  // Goes there in that time, 0 at once. A finger that lands on it stops the way.
  Tween ScrollTo(Vector2 place, double seconds = 0.3);
  // Moves as little as needed until that object can be seen whole.
  Tween Reveal(const Engine::Rect& object, double seconds = 0.3, float margin = 24);
  void Stop();

  Vector2 Velocity() const { return _velocity; }  // of the content, in units a second
  void SetVelocity(Vector2 velocity) { _velocity = velocity; }
  bool Dragging() const { return _dragging; }
  Signal<bool>& DragChanged() { return _dragChanged; }  // true when one starts
  bool Moving() const;
  // The finger has left it beyond an end, or the wheel has turned against one: how far the content was taken
  // from where it rests. Also when it is shorter than the view.
  Signal<Vector2>& Pulled() { return _pulled; }

  // The content grew or shrank before what is seen: it moves by that much, and a drag goes on without a jump.
  void ShiftContent(Vector2 by);

  ScrollMode Mode() const { return _mode; }
  void SetMode(ScrollMode mode) { _mode = mode; }
  bool Scrolls(Axis axis) const { return axis == Axis::Horizontal ? _horizontal : _vertical; }
  void SetScrolls(Axis axis, bool scrolls);
  ScrollBar* Bar(Axis axis) const;
  void SetBar(Axis axis, ScrollBar* bar) { (axis == Axis::Horizontal ? _horizontalBar : _verticalBar) = bar; }

  void OnTouch(PointerEvent& event) override;
  bool OnDragStart(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  bool OnWheel(PointerEvent& event, Vector2 steps) override;

  FIELDS(ScrollView, Component, _content, _viewport, _horizontal, _vertical, _mode, _elasticity, _inertia, _slowdown,
         _horizontalBar, _verticalBar, (_changed, "onChange"))

 protected:
  void OnEnabled() override;
  void OnDisabled() override;
  void OnFieldsSet() override;

 private:
  void OnLateUpdate() override;
  Rectangle ContentPlace() const;               // in the viewport, at least as large as that
  Vector2 Excess(Vector2 movement = {}) const;  // what brings it back from beyond its ends
  void MoveContent(Vector2 by);
  void Glide(float seconds);
  void Tell();

  Ref<Engine::Object> _content;
  Ref<Engine::Object> _viewport;
  bool _horizontal = false;
  bool _vertical = true;
  ScrollMode _mode = ScrollMode::Elastic;
  float _elasticity = 0.1f;  // seconds that it takes to come back
  bool _inertia = true;
  float _slowdown = 0.135f;  // what is left of the speed after a second
  Ref<ScrollBar> _horizontalBar;
  Ref<ScrollBar> _verticalBar;

  bool _dragging = false;
  Vector2 _dragStart;     // of the finger, in the viewport
  Vector2 _contentStart;  // where the content was then
  Vector2 _velocity;
  Vector2 _lastContent;
  Rectangle _told;  // what was told last: the place of the content
  Tween _way;
  Signal<Vector2> _changed;
  Signal<bool> _dragChanged;
  Signal<Vector2> _pulled;
};

}  // namespace Engine
