/*
 * Shows values along a line and lets a finger change them. PartAt turns a touch into a part of the
 * track, MoveTo takes off the grip, Fitted limits the value, and Show stretches the fill and the
 * handle to it by their anchors. A gauge has no touches: it eases from what it shows to its new
 * value.
 */
#include "engine/ui/Slider.h"

#include <cmath>

namespace Engine {

COMPONENT(Slider)
COMPONENT(Gauge)

namespace {

constexpr Axis AxisOf(Direction direction) {
  return direction == Direction::LeftToRight || direction == Direction::RightToLeft ? Axis::Horizontal : Axis::Vertical;
}
constexpr bool Backwards(Direction direction) {
  return direction == Direction::RightToLeft || direction == Direction::TopToBottom;
}

}  // namespace

void Stretch(Rect& rect, Direction direction, float from, float to) {
  // Anchors count from the left and from below, so a backward direction is mirrored: 0 to 0.3 from
  // the top becomes 0.7 to 1.
  if (Backwards(direction)) {
    const float turned = 1 - from;
    from = 1 - to;
    to = turned;
  }
  Vector2 min = rect.AnchorMin();
  Vector2 max = rect.AnchorMax();
  if (AxisOf(direction) == Axis::Horizontal) {
    min.x = from;
    max.x = to;
  } else {
    min.y = from;
    max.y = to;
  }
  rect.SetAnchors(min, max);
}

float PartAt(const Rect& area, Direction direction, Vector2 onScreen) {
  const Rectangle local = area.Local();
  // At least one unit of size, so that an empty area doesn't divide by zero. The part isn't
  // limited: beyond the ends it is below 0 or above 1.
  const Vector2 place = (area.ToLocal(onScreen) - local.Min()) / Max(local.Size(), {1, 1});
  const float part = On(AxisOf(direction), place);
  return Backwards(direction) ? 1 - part : part;
}

bool GoesAlong(const PointerEvent& event, Axis axis) {
  const Vector2 way = event.place - event.start;
  // A way that is equally long on both axes counts as vertical.
  const bool horizontal = std::abs(way.x) > std::abs(way.y);
  return horizontal == (axis == Axis::Horizontal);
}

float Slider::Fitted(float value) const {
  value = std::clamp(value, std::min(_minimum, _maximum), std::max(_minimum, _maximum));
  // With 5 steps from 0 to 10, 3.4 is 1.36 of 4 gaps, which rounds to 1 and gives 2.5. A single
  // step would divide by zero. Whole numbers are rounded last, so that 2.5 ends as 3, off the
  // step.
  if (_steps > 1) {
    const float last = static_cast<float>(_steps - 1);
    value = Lerp(_minimum, _maximum, std::round(InverseLerp(_minimum, _maximum, value) * last) / last);
  }
  return _wholeNumbers ? std::round(value) : value;
}

void Slider::SetValue(float value, bool notify) {
  value = Fitted(value);
  if (value == _value) return;
  _value = value;
  Show();
  if (notify) _changed(_value);
}

void Slider::SetRange(float minimum, float maximum, bool notify) {
  _minimum = minimum;
  _maximum = maximum;
  SetValue(_value, notify);
  // Needed even if the value stays: 5 stands at the end of 0 to 5 but in the middle of 0 to 10.
  Show();
}

void Slider::SetSteps(int steps) {
  _steps = steps;
  SetValue(_value);
}

void Slider::SetWholeNumbers(bool whole) {
  _wholeNumbers = whole;
  SetValue(_value);
}

void Slider::SetDirection(Engine::Direction direction) {
  _direction = direction;
  Show();
}

void Slider::SetParts(Engine::Object* fill, Engine::Object* handle) {
  _fill = fill;
  _handle = handle;
  Show();
}

void Slider::OnEnabled() {
  Selectable::OnEnabled();
  // Fits the value its fields were given, without telling listeners.
  _value = Fitted(_value);
  Show();
}

void Slider::Show() {
  const float part = NormalizedValue();
  if (_fill) Stretch(Engine::Rect::Of(*_fill), _direction, 0, part);
  if (_handle) Stretch(Engine::Rect::Of(*_handle), _direction, part, part);
}

bool Slider::OnPress(PointerEvent& event) {
  Selectable::OnPress(event);
  if (!CanInteract()) return true;
  // Held by its handle, it doesn't jump: pressed at 0.53 with the handle at 0.5, the grip is 0.03,
  // and a finger at 0.73 sets 0.7. Pressed elsewhere, the handle goes to the finger.
  const bool onHandle = _handle && Engine::Rect::Of(*_handle).Contains(event.place);
  _grip = onHandle ? PartAt(Track(), _direction, event.place) - NormalizedValue() : 0;
  return true;
}

void Slider::OnTap(PointerEvent& event) { MoveTo(event); }

bool Slider::OnDragStart(PointerEvent& event) { return CanInteract() && GoesAlong(event, AxisOf(_direction)); }

void Slider::OnDrag(PointerEvent& event) { MoveTo(event); }

void Slider::OnRelease(PointerEvent& event) {
  Selectable::OnRelease(event);
  if (event.dragging) _released();
}

const Engine::Rect& Slider::Track() const {
  const Engine::Rect* around = _handle ? Engine::Rect::Of(*_handle).Parent() : nullptr;
  return around ? *around : Rect();
}

void Slider::MoveTo(const PointerEvent& event) {
  if (CanInteract()) SetNormalizedValue(PartAt(Track(), _direction, event.place) - _grip);
}

void Gauge::SetValue(float value) {
  value = Clamp01(value);
  if (value == _value) return;
  _value = value;
  _move.Kill();
  // It starts from what is shown, which may be halfway to the last value. While it isn't enabled
  // the value is only kept, and OnEnabled shows it.
  if (ActiveAndEnabled()) _move = Animate(Lifetime(), _shown, value, _seconds, [this](float part) { Show(part); });
}

void Gauge::SetValueAtOnce(float value) {
  _value = Clamp01(value);
  _move.Kill();
  Show(_value);
}

void Gauge::OnEnabled() { SetValueAtOnce(_value); }

void Gauge::Show(float value) {
  _shown = value;
  if (!_fill) return;
  auto* image = _fill->Get<Image>();
  if (image && image->Mode() == SpriteMode::Simple) {
    image->SetFill(value);
  } else {
    Stretch(Engine::Rect::Of(*_fill), _direction, 0, value);
  }
}

}  // namespace Engine
