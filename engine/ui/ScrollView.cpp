/*
 * Moves a content rectangle behind a viewport by finger, wheel, scroll bar or animation, and lets
 * it glide on or spring back when released. Handlers change the content's anchored position
 * through MoveContent, and Excess says how far it must go back to leave no gap. Once a frame
 * OnLateUpdate measures the finger's speed or lets Glide use it up, and then Tell passes a changed
 * place to the bars and listeners. Places run from 0 to 1 starting at the lower left, so a
 * vertical list begins at 1 and ends at 0. Bars report back through their Changed signal, which
 * Tell leaves silent when it sets them, so the two don't chase each other.
 */
#include "engine/ui/ScrollView.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Game.h"
#include "engine/scene/Rest.h"
#include "engine/ui/Arrange.h"

namespace Engine {

COMPONENT(ScrollView)
COMPONENT(ScrollBar)

namespace {

constexpr float WheelStep = 120;
constexpr float SlowestSpeed = 1;  // units a second

// Pulled beyond its end the content follows the finger less and less.
float Stretched(float beyond, float viewport) {
  if (beyond == 0 || viewport <= 0) return 0;
  // The result nears the viewport's size but never gets there. With a viewport of 1000, a pull of
  // 100 shows as about 52 and one of 1000 as about 355.
  return std::copysign((1 - 1 / (std::abs(beyond) * 0.55f / viewport + 1)) * viewport, beyond);
}

// One step of a spring without swing that arrives after about `seconds`.
float Spring(float from, float to, float& speed, float seconds, float step) {
  // The lower limit avoids a division by zero. `decay` is close to e^-x but stays stable for long
  // steps. From 0 to 10 at rest, with 0.1 seconds and a step of 0.05, x is 1 and decay 0.368, so
  // it moves to about 2.6 and leaves with a speed of about 74.
  const float omega = 2 / std::max(0.0001f, seconds);
  const float x = omega * step;
  const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
  const float change = from - to;
  const float pull = (speed + omega * change) * step;
  speed = (speed - omega * pull) * decay;
  return to + (change + pull) * decay;
}

float& Along(Axis axis, Vector2& vector) { return axis == Axis::Horizontal ? vector.x : vector.y; }

// From a place of the view to the value of its bar, and from that back to the place.
float ThroughBar(const ScrollBar& bar, float part) {
  // The same flip serves both ways, since 1 - (1 - part) is part again. For a bar from top to
  // bottom, the place 1 at the top becomes the value 0.
  const bool isBackwards = bar.Direction() == Direction::RightToLeft || bar.Direction() == Direction::TopToBottom;
  return isBackwards ? 1 - part : part;
}

}  // namespace

Rect* ScrollView::Viewport() const { return _viewport ? &Engine::Rect::Of(*_viewport) : &Rect(); }

Rect* ScrollView::Content() const {
  if (_content) return &Engine::Rect::Of(*_content);
  // Without a set content the first child that isn't a scroll bar is taken, so the order of the
  // children matters.
  for (Engine::Object* child : Viewport()->Object()->Children()) {
    if (!child->Get<ScrollBar>()) return &Engine::Rect::Of(*child);
  }
  return nullptr;
}

// A content that a layout gives no place hangs from the beginning of the view and is as long as what is in it.
void ScrollView::OnFieldsSet() {
  Engine::Rect* content = Content();
  // Setting the anchors below makes Placed true, so a second call leaves the content alone. With
  // both axes or none there is no single direction to grow in.
  if (!content || content->Placed() || _horizontal == _vertical) return;
  const Axis axis = _horizontal ? Axis::Horizontal : Axis::Vertical;
  content->SetPivot({0, 1});
  // A vertical content spans the top edge of the view and a horizontal one the left edge, so each
  // follows the view's size across its direction.
  content->SetAnchors({0, _horizontal ? 0.f : 1.f}, {_horizontal ? 0.f : 1.f, 1});
  content->SetSizeDelta(_horizontal ? Vector2{100, 0} : Vector2{0, 100});
  content->Object()->GetOrAdd<SizeFitter>()->SetFit(axis, Fit::Preferred);
}

void ScrollView::SetContent(Engine::Rect* content) { _content = content ? content->Object() : nullptr; }

void ScrollView::SetScrolls(Axis axis, bool scrolls) { (axis == Axis::Horizontal ? _horizontal : _vertical) = scrolls; }

ScrollBar* ScrollView::Bar(Axis axis) const {
  return axis == Axis::Horizontal ? _horizontalBar.Get() : _verticalBar.Get();
}

Rectangle ScrollView::ContentPlace() const {
  const Engine::Rect* content = Content();
  const Rectangle viewport = Viewport()->Local();
  if (!content) return viewport;
  const Vector2 scale = content->Scale().XY();
  const Rectangle local = content->Local();
  const Vector2 size = local.Size() * scale;
  // A content smaller than the view counts as filling it, with the missing space shared out by its
  // pivot. At 100 high in a view of 300 with the pivot at the top, all 200 are added below, so
  // hanging at the top leaves no gap. The place is only comparable with the viewport's rectangle
  // if the content lies directly in the viewport.
  const Vector2 missing = Max(viewport.Size() - size, {0, 0});
  const Vector2 min = content->LocalPosition().XY() + local.Min() * scale - missing * content->Pivot();
  return {min.x, min.y, size.x + missing.x, size.y + missing.y};
}

Vector2 ScrollView::Excess(Vector2 movement) const {
  const Rectangle viewport = Viewport()->Local();
  const Rectangle content = ContentPlace().Moved(movement);
  constexpr float nothing = 0.001f;
  Vector2 back;
  if (_mode == ScrollMode::Unlimited) return back;
  if (_horizontal) {
    // ContentPlace is never smaller than the viewport, so at most one side of an axis can have a
    // gap. A left edge 20 inside the view gives -20.
    if (content.x - viewport.x > nothing) {
      back.x = viewport.x - content.x;
    } else if (viewport.Right() - content.Right() > nothing) {
      back.x = viewport.Right() - content.Right();
    }
  }
  if (_vertical) {
    if (viewport.Bottom() - content.Bottom() > nothing) {
      back.y = viewport.Bottom() - content.Bottom();
    } else if (content.y - viewport.y > nothing) {
      back.y = viewport.y - content.y;
    }
  }
  return back;
}

Vector2 ScrollView::Place() const {
  const Rectangle viewport = Viewport()->Local();
  const Rectangle content = ContentPlace();
  const Vector2 hidden = content.Size() - viewport.Size();
  // Where nothing is hidden the place is the beginning, which is 0 across but 1 upwards. With 700
  // hidden, a content that starts 700 below the view's lower edge is at 1, its top.
  return {hidden.x > 0 ? (viewport.x - content.x) / hidden.x : 0,
          hidden.y > 0 ? (viewport.y - content.y) / hidden.y : 1};
}

void ScrollView::SetPlace(Vector2 place) {
  const Rectangle viewport = Viewport()->Local();
  const Rectangle content = ContentPlace();
  // Place solved for the content's corner. Told at once below, so bars and listeners needn't wait
  // for the next late update.
  const Vector2 wanted = viewport.Min() - (content.Size() - viewport.Size()) * place;
  MoveContent(wanted - content.Min());
  Tell();
}

void ScrollView::MoveContent(Vector2 by) {
  Engine::Rect* content = Content();
  if (!content) return;
  if (!_horizontal) by.x = 0;
  if (!_vertical) by.y = 0;
  content->SetAnchoredPosition(content->AnchoredPosition() + by);
}

void ScrollView::ShiftContent(Vector2 by) {
  MoveContent(by);
  // The remembered positions go along. Otherwise the next OnDrag would take the shift back, and
  // OnLateUpdate would count it as speed.
  _contentStart += by;
  _lastContent += by;
}

Tween ScrollView::ScrollTo(Vector2 place, double seconds) {
  // Ends an earlier animation and any glide, which would otherwise pull against the new one.
  Stop();
  if (seconds <= 0) {
    SetPlace(place);
    return {};
  }
  _way = Animate(EnabledLifetime(), Place(), place, seconds, [this](Vector2 now) { SetPlace(now); });
  return _way.With(Ease::InOutSine);
}

Tween ScrollView::Reveal(const Engine::Rect& object, double seconds, float margin) {
  const Engine::Rect& viewport = *Viewport();
  const Rectangle seen = viewport.Local();
  const Rectangle content = ContentPlace();
  const Rectangle bounds = object.Bounds();
  const Rectangle wanted =
      Rectangle::Between(viewport.ToLocal(bounds.Min()), viewport.ToLocal(bounds.Max())).Inset(-margin);
  Vector2 by;
  // The left side is checked after the right and the top after the bottom, so of an object larger
  // than the view its beginning is shown.
  if (wanted.Right() > seen.Right()) by.x = seen.Right() - wanted.Right();
  if (wanted.x + by.x < seen.x) by.x = seen.x - wanted.x;
  if (wanted.y < seen.y) by.y = seen.y - wanted.y;
  if (wanted.Bottom() + by.y > seen.Bottom()) by.y = seen.Bottom() - wanted.Bottom();
  // At least 1, so that a content that fits doesn't lead to a division by zero.
  const Vector2 hidden = Max(content.Size() - seen.Size(), {1, 1});
  // Moving the content up lowers the place, hence the minus: with 700 hidden, a movement of 70
  // takes 0.1 off.
  const Vector2 place = Place() - by / hidden;
  return ScrollTo({Clamp01(place.x), Clamp01(place.y)}, seconds);
}

void ScrollView::Stop() {
  _way.Kill();
  _velocity = {};
}

bool ScrollView::Moving() const { return _dragging || _velocity != Vector2() || _way.Running(); }

void ScrollView::OnTouch(PointerEvent&) { Stop(); }

bool ScrollView::OnDragStart(PointerEvent& event) {
  const Engine::Rect* content = Content();
  if (!content || !Scrolls(GoesAlong(event, Axis::Horizontal) ? Axis::Horizontal : Axis::Vertical)) return false;
  _dragging = true;
  _dragStart = Viewport()->ToLocal(event.place);  // not from where it landed: the content would jump
  _contentStart = _lastContent = content->AnchoredPosition();
  _dragChanged(true);
  return true;
}

void ScrollView::OnDrag(PointerEvent& event) {
  Engine::Rect* content = Content();
  if (!_dragging || !content) return;
  // Reckoned from the start of the drag and not from the last event, so the stretching below is
  // applied to the whole pull and doesn't pile up.
  const Vector2 wanted = _contentStart + Viewport()->ToLocal(event.place) - _dragStart;
  Vector2 by = wanted - content->AnchoredPosition();
  if (!_horizontal) by.x = 0;
  if (!_vertical) by.y = 0;
  // First the content is brought back to the edge, then in elastic mode a part of the pull is
  // given again. Pulled 100 past the left edge of a view of 1000, `back.x` is -100 and the content
  // ends up about 52 past it.
  const Vector2 back = Excess(by);
  by += back;
  if (_mode == ScrollMode::Elastic) {
    const Vector2 viewport = Viewport()->Size();
    by -= {Stretched(back.x, viewport.x), Stretched(back.y, viewport.y)};
  }
  MoveContent(by);
}

void ScrollView::OnDragEnd(PointerEvent&) {
  if (!std::exchange(_dragging, false)) return;
  // Measured before listeners hear that the drag is over, so one that moves the content doesn't
  // alter what is reported as pulled.
  const Vector2 back = Excess();
  _dragChanged(false);
  if (back != Vector2()) _pulled(back * -1.f);
}

bool ScrollView::OnWheel(PointerEvent&, Vector2 steps) {
  // A view that only scrolls sideways is moved by the ordinary wheel. The sign turns because
  // onwards is down in one case and to the right in the other.
  if (!_vertical) steps = {-steps.y, 0};
  Stop();
  const Vector2 by = steps * -WheelStep;
  const Vector2 back = Excess(by);
  // The wheel never stretches the content beyond an edge, not even in elastic mode. What was cut
  // off is reported as pulled.
  MoveContent(by + back);
  if (back != Vector2()) _pulled(back * -1.f);
  return true;
}

void ScrollView::OnEnabled() {
  Element::OnEnabled();
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    ScrollBar* bar = Bar(axis);
    if (!bar) continue;
    bar->Changed().Add(EnabledLifetime(), [this, axis, bar](float value) {
      // Starting from the current place keeps the other axis where it is.
      Vector2 place = Place();
      Along(axis, place) = ThroughBar(*bar, value);
      Stop();
      SetPlace(place);
    });
  }
}

void ScrollView::OnDisabled() {
  Stop();
  // Listeners hear the end of a drag here as well, but nothing is reported as pulled.
  if (std::exchange(_dragging, false)) _dragChanged(false);
  Element::OnDisabled();
}

void ScrollView::OnLateUpdate() {
  const Engine::Rect* content = Content();
  const auto seconds = static_cast<float>(Game::Current().Clock().UnscaledDelta());
  // Without elapsed time the speed below would be a division by zero.
  if (!content || seconds <= 0) return;
  if (_dragging) {
    const Vector2 speed = (content->AnchoredPosition() - _lastContent) / seconds;
    // Smoothed, so one uneven frame doesn't decide the throw: in a frame of 0.02 seconds a fifth
    // of the new speed is taken over. A finger that rests lets the speed die down before it lets
    // go.
    _velocity = _inertia ? Lerp(_velocity, speed, seconds * 10) : Vector2();
  } else if (!_way.Running()) {
    Glide(seconds);
  }
  _lastContent = content->AnchoredPosition();
  Tell();
}

void ScrollView::Glide(float seconds) {
  const Vector2 back = Excess();
  if (back == Vector2() && _velocity == Vector2()) return;
  Single<Rest>().Stir();
  Vector2 by;
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    float& speed = Along(axis, _velocity);
    const float missing = On(axis, back);
    if (missing != 0 && _mode == ScrollMode::Elastic) {
      // The spring starts from the speed of the glide, so a content thrown past its edge swings
      // out and returns without a break.
      Along(axis, by) = Spring(0, missing, speed, _elasticity, seconds);
      if (std::abs(speed) < SlowestSpeed) {
        speed = 0;
        // Covers the rest in one go, as the spring alone would only creep towards the edge.
        Along(axis, by) = missing;
      }
    } else {
      // The power makes the slowing independent of the frame rate: with 0.5, half the speed is
      // left after a second, in however many frames.
      speed *= std::pow(_slowdown, seconds);
      if (std::abs(speed) < SlowestSpeed) speed = 0;
      Along(axis, by) = speed * seconds;
    }
  }
  if (_mode == ScrollMode::Clamped) by += Excess(by);
  MoveContent(by);
}

void ScrollView::Tell() {
  const Rectangle now = ContentPlace();
  const Rectangle viewport = Viewport()->Local();
  const Rectangle relative{now.x - viewport.x, now.y - viewport.y, now.width / std::max(1.f, viewport.width),
                           now.height / std::max(1.f, viewport.height)};
  // Position and relative size are both compared, so a content that grows is told too, even if it
  // stays where it is.
  if (relative == _told) return;
  _told = relative;
  const Vector2 place = Place();
  for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
    ScrollBar* bar = Bar(axis);
    if (!bar) continue;
    // The part of the content that is seen: 300 of 1000 makes a handle of 0.3.
    bar->SetPart(1 / (axis == Axis::Horizontal ? relative.width : relative.height));
    bar->SetValue(ThroughBar(*bar, On(axis, place)), false);
  }
  _changed(place);
}

void ScrollBar::SetValue(float value, bool notify) {
  value = Clamp01(value);
  if (value == _value) return;
  _value = value;
  Show();
  if (notify) _changed(_value);
}

void ScrollBar::SetPart(float part) {
  part = Clamp01(part);
  if (part == _part) return;
  _part = part;
  Show();
}

void ScrollBar::SetDirection(Engine::Direction direction) {
  _direction = direction;
  Show();
}

void ScrollBar::OnEnabled() {
  Selectable::OnEnabled();
  Show();
}

void ScrollBar::Show() {
  if (!_handle) return;
  _handle->SetActive(!_hides || _part < 1);
  // The value runs over the space the handle leaves free. At 0.5 with a part of 0.3 it covers 0.35
  // to 0.65, and at 1 it ends exactly at 1.
  Stretch(Engine::Rect::Of(*_handle), _direction, _value * (1 - _part), _value * (1 - _part) + _part);
}

bool ScrollBar::OnPress(PointerEvent& event) {
  Selectable::OnPress(event);
  const float start = _value * (1 - _part);
  const float at = _handle ? PartAt(*Engine::Rect::Of(*_handle).Parent(), _direction, event.place) : 0;
  // Keeps the point where the handle was gripped under the finger. A press beside the handle takes
  // its middle, so a tap there centres it on that point.
  _grip = at >= start && at <= start + _part ? at - start : _part / 2;
  return true;
}

void ScrollBar::OnTap(PointerEvent& event) { MoveTo(event); }
bool ScrollBar::OnDragStart(PointerEvent&) { return CanInteract(); }
void ScrollBar::OnDrag(PointerEvent& event) { MoveTo(event); }

void ScrollBar::MoveTo(const PointerEvent& event) {
  // A handle that fills the bar has nowhere to go, and 1 - _part would be a division by zero
  // below.
  if (!_handle || _part >= 1 || !CanInteract()) return;
  // The inverse of Show: gripped at 0.05 and held at 0.4 with a part of 0.3, it gives 0.35 / 0.7 =
  // 0.5.
  SetValue((PartAt(*Engine::Rect::Of(*_handle).Parent(), _direction, event.place) - _grip) / (1 - _part));
}

}  // namespace Engine
