#pragma once

#include "engine/ui/Selectable.h"

namespace Engine {

enum class Direction : std::uint8_t { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
ENUM_NAMES(Direction, LeftToRight, RightToLeft, BottomToTop, TopToBottom)

// Helpers of all that is filled or dragged along a line. `from` and `to` are parts of the parent's length.
void Stretch(Rect& rect, Direction direction, float from, float to);
float PartAt(const Rect& area, Direction direction, Vector2 onScreen);
bool GoesAlong(const PointerEvent& event, Axis axis);

// A value between two others, shown by a filled part and a handle that both may be missing.
class Slider : public Selectable {
 public:
  float Value() const { return _value; }
  void SetValue(float value, bool notify = true);  // limited, and moved to the nearest step
  float NormalizedValue() const { return InverseLerp(_minimum, _maximum, _value); }
  void SetNormalizedValue(float value, bool notify = true) { SetValue(Lerp(_minimum, _maximum, value), notify); }
  Signal<float>& Changed() { return _changed; }
  Signal<>& Released() { return _released; }  // the finger has left it

  float Minimum() const { return _minimum; }
  float Maximum() const { return _maximum; }
  void SetRange(float minimum, float maximum, bool notify = true);
  int Steps() const { return _steps; }  // places where it can stand, both ends included; 0: anywhere
  void SetSteps(int steps);
  bool WholeNumbers() const { return _wholeNumbers; }
  void SetWholeNumbers(bool whole);
  Engine::Direction Direction() const { return _direction; }
  void SetDirection(Engine::Direction direction);
  void SetParts(Engine::Object* fill, Engine::Object* handle);

  bool OnPress(PointerEvent& event) override;
  void OnRelease(PointerEvent& event) override;
  void OnTap(PointerEvent& event) override;
  bool OnDragStart(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;

  FIELDS(Slider, Selectable, _value, _minimum, _maximum, _steps, _wholeNumbers, _direction, _fill, _handle,
         (_changed, "onChange"), (_released, "onRelease"))

 protected:
  void OnEnabled() override;

 private:
  const Engine::Rect& Track() const;
  float Fitted(float value) const;
  void MoveTo(const PointerEvent& event);
  void Show();

  float _value = 0;
  float _minimum = 0;
  float _maximum = 1;
  int _steps = 0;
  bool _wholeNumbers = false;
  Engine::Direction _direction = Engine::Direction::LeftToRight;
  Ref<Engine::Object> _fill;    // grows with the value, inside its parent
  Ref<Engine::Object> _handle;  // moves with the value, inside its parent
  float _grip = 0;              // from the handle to the finger, as a part of the track
  Signal<float> _changed;
  Signal<> _released;
};

// How full something is. Nobody drags it.
class Gauge : public Component {
 public:
  float Value() const { return _value; }  // from 0 to 1
  void SetValue(float value);             // moves there within its time
  void SetValueAtOnce(float value);
  void SetFill(Engine::Object* fill) { _fill = fill; }

  FIELDS(Gauge, Component, _value, _fill, _direction, _seconds)

 protected:
  void OnEnabled() override;

 private:
  void Show(float value);

  float _value = 0;
  float _shown = 0;
  Ref<Engine::Object>
      _fill;  // an image of the mode Simple shows a part of itself, anything else grows inside its parent
  Engine::Direction _direction = Engine::Direction::LeftToRight;
  float _seconds = 0.3f;
  Tween _move;
};

}  // namespace Engine
