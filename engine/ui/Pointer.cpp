/*
 * Turns a frame's input into calls on the TouchHandlers of scene objects: touches first, then
 * wheels, then keys and text. A landing finger gets a PointerEvent in Begin, where press and
 * selection are settled; Move updates it and may turn the press into a drag, and End decides
 * whether it was a tap before Serve erases it. Each calls the handlers of one object, Bubble
 * climbs the parents until one answers true. Handlers may change things while they run, so the
 * loops over input and guards go through copies.
 */
#include "engine/ui/Pointer.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "engine/scene/Game.h"
#include "engine/scene/Guard.h"
#include "engine/ui/UITree.h"

namespace Engine {

COMPONENT(Scenery)
COMPONENT(TouchTrigger)

namespace {

constexpr double DoubleTapSeconds = 0.35;
constexpr float DragThresholdInUnits = 10;  // of 1/160 inch

// Calls each handler of the object that is switched on; true when one of them answered so.
template <class F>
bool Each(Object* object, F&& call) {
  bool taken = false;
  if (!object) return false;
  for (TouchHandler* handler : object->GetAll<TouchHandler>()) {
    const auto* component = dynamic_cast<const Component*>(handler);
    if (!component || !component->ActiveAndEnabled()) continue;
    Guard(object, [&] {
      if constexpr (std::is_same_v<decltype(call(*handler)), bool>) {
        // No short cut here: the object's other handlers are still called after one has answered
        // true.
        taken |= call(*handler);
      } else {
        call(*handler);
      }
    });
  }
  return taken;
}

// The first one upward that takes it.
template <class F>
Object* Bubble(Object* from, F&& call) {
  // A handler may destroy the object it runs on. The Ref is then empty, and the climb ends because
  // there is no parent to go on to.
  for (Ref<Object> object = from; object; object = object->Parent()) {
    if (Each(object.Get(), call)) return object.Get();
    if (!object) return nullptr;
  }
  return nullptr;
}

}  // namespace

Object* Pointers::At(Vector2 place) const {
  const UITree::Item* item = UITree::Current()->At(place);
  return item ? item->rect->Object() : nullptr;
}

bool Pointers::IsOnInterface(Vector2 place) const {
  const Object* object = At(place);
  return object && !object->GetUpward<Scenery>();
}

float Pointers::DragThreshold() const {
  return DragThresholdInUnits * Game::Current().Platform().device.screen.density;
}

void Pointers::SetPressHook(Lifetime& lifetime, PressHook hook) {
  // Each hook gets its own holder, and the end of a lifetime empties just that one. A hook set
  // later therefore survives the end of an earlier one's lifetime.
  _pressHook = std::make_shared<PressHook>(std::move(hook));
  lifetime.OnEnd([hook = _pressHook] { *hook = {}; });
}

bool Pointers::LetsThrough(Object& touched, bool pressed) const {
  // Calls a copy, so the hook may be replaced or emptied while it runs.
  return !HasPressHook() || PressHook(*_pressHook)(touched, pressed);
}

void Pointers::AddTapGuard(Lifetime& lifetime, TapGuard guard) {
  const auto added = std::make_shared<const TapGuard>(std::move(guard));
  _guards.push_back(added);
  lifetime.OnEnd([this, added] { std::erase(_guards, added); });
}

void Pointers::Select(Object* object) {
  if (_selected == object) return;
  Object* const before = _selected.Get();
  _selected = object;
  Each(before, [](TouchHandler& handler) { handler.OnBlur(); });
  // OnBlur may have selected something else in the meantime; the focus then belongs to that one,
  // and this object gets no OnFocus.
  if (_selected == object) Each(object, [](TouchHandler& handler) { handler.OnFocus(); });
}

void Pointers::Serve(const Input& input) {
  for (const Touch& touch : std::vector(input.Touches())) {
    const auto pointer =
        std::find_if(_pointers.begin(), _pointers.end(), [&](const PointerEvent& one) { return one.id == touch.id; });
    if (touch.phase == TouchPhase::Began) {
      Begin(touch);
    } else if (pointer != _pointers.end()) {
      _current = &*pointer;
      // The last report moves the pointer too, so End judges the final place, and a quick swipe
      // can still become a drag instead of a tap.
      Move(*pointer, touch);
      if (touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled) {
        End(*pointer, touch.phase == TouchPhase::Cancelled);
        _pointers.erase(pointer);
      }
    }
    _current = nullptr;
  }
  for (const Input::Wheel& wheel : std::vector(input.Wheels())) {
    PointerEvent event{.place = wheel.place, .start = wheel.place, .wheel = true};
    Bubble(At(wheel.place), [&](TouchHandler& handler) { return handler.OnWheel(event, wheel.steps); });
  }
  ServeKeys(input);
}

void Pointers::Begin(const Touch& touch) {
  PointerEvent& pointer = _pointers.emplace_back();
  _current = &pointer;
  pointer.id = touch.id;
  pointer.place = pointer.start = touch.place;
  pointer.touched = pointer.over = At(touch.place);

  const double now = Game::Current().Clock().UnscaledTime();
  // The time runs from the end of the last tap to this landing. _lastTap.time starts at -1, so a
  // first touch at time 0 is 1 second away and counts as tap 1; a third quick one gives 3.
  const bool repeats =
      now - _lastTap.time < DoubleTapSeconds && Distance(_lastTap.place, touch.place) < 3 * DragThreshold();
  pointer.taps = repeats ? _lastTap.count + 1 : 1;

  // A refused press leaves before the signal, the handlers and the selection. With nothing
  // touched, no drag can start from this pointer either.
  if (pointer.touched && !LetsThrough(*pointer.touched, true)) {
    pointer.touched = nullptr;
    return;
  }
  _pressed(pointer.touched.Get(), true);
  if (!pointer.touched) return Select(nullptr);
  Bubble(pointer.touched.Get(), [&](TouchHandler& handler) {
    handler.OnTouch(pointer);
    return false;
  });
  pointer.pressed = Bubble(pointer.touched.Get(), [&](TouchHandler& handler) { return handler.OnPress(pointer); });
  Select(pointer.pressed ? pointer.pressed.Get() : pointer.touched.Get());
}

void Pointers::Move(PointerEvent& pointer, const Touch& touch) {
  pointer.pressedFor += Game::Current().Clock().UnscaledDelta();
  pointer.movement = touch.movement;
  pointer.place = touch.place;
  if (touch.phase == TouchPhase::Stationary) return;
  pointer.over = At(touch.place);
  if (!pointer.dragging) TryDrag(pointer);
  if (pointer.dragging) Each(pointer.dragged.Get(), [&](TouchHandler& handler) { handler.OnDrag(pointer); });
}

void Pointers::TryDrag(PointerEvent& pointer) {
  // Measured from the landing, not from the last frame, so slow movement adds up. When no handler
  // takes the drag, the next move beyond the threshold asks again.
  if (Distance(pointer.start, pointer.place) < DragThreshold()) return;
  pointer.dragged = Bubble(pointer.touched.Get(), [&](TouchHandler& handler) { return handler.OnDragStart(pointer); });
  if (!pointer.dragged) return;
  pointer.dragging = true;
  // When a parent takes the drag, the pressed child is released at once. An object that is both
  // pressed and dragged keeps its press until End.
  if (pointer.pressed != pointer.dragged) ReleasePressed(pointer);
}

void Pointers::ReleasePressed(PointerEvent& pointer) {
  const Ref<Object> pressed = pointer.pressed;
  Each(pressed.Get(), [&](TouchHandler& handler) { handler.OnRelease(pointer); });
  pointer.pressed = nullptr;
}

void Pointers::End(PointerEvent& pointer, bool cancelled) {
  Object* const touched = pointer.touched.Get();
  if (touched && !LetsThrough(*touched, false)) cancelled = true;
  if (pointer.dragging) {
    Each(pointer.dragged.Get(), [&](TouchHandler& handler) { handler.OnDragEnd(pointer); });
    cancelled = true;
  }
  const Ref<Object> pressed = pointer.pressed;
  const bool isOver = pressed && pointer.over && pointer.over->IsChildOf(pressed.Get());
  // Without a pressed control a tap needs the same topmost object at both ends, which on empty
  // ground is null twice. With one, the finger may come up on another part of it.
  bool tapped = !cancelled && (isOver || (!pressed && pointer.over == pointer.touched));
  if (tapped && pointer.over) {
    for (const auto& guard : std::vector(_guards)) {
      if ((*guard)(*pointer.over)) {
        tapped = false;
        break;
      }
    }
  }
  // The release is told in any case, and before the tap. It empties pointer.pressed, which is
  // filled again below for OnTap.
  ReleasePressed(pointer);
  _pressed(touched, false);
  if (!tapped) return;
  // Set for complete taps alone: a drag or a swallowed tap doesn't begin a double one.
  _lastTap = {Game::Current().Clock().UnscaledTime(), pointer.place, pointer.taps};
  pointer.pressed = pressed;
  _tapped(pointer.over.Get());
  Each(pressed.Get(), [&](TouchHandler& handler) { handler.OnTap(pointer); });
}

void Pointers::ServeKeys(const Input& input) {
  for (const KeyPress& key : std::vector(input.Keys())) {
    // The selection is read anew for each key, so a key that moves it sends the next one to the
    // new object.
    const bool taken = Bubble(_selected.Get(), [&](TouchHandler& handler) { return handler.OnKey(key); });
    if (!taken && key.key == Key::Back) _back();
  }
  if (!input.Text().empty()) {
    Each(_selected.Get(), [text = input.Text()](TouchHandler& handler) { handler.OnText(text); });
  }
}

bool TouchTrigger::OnPress(PointerEvent&) {
  _pressed(true);
  return true;
}
void TouchTrigger::OnRelease(PointerEvent&) { _pressed(false); }

void TouchTrigger::OnTap(PointerEvent& event) {
  _tapped();
  // Exactly 2: a double tap gives two _tapped and one _doubleTapped, a third tap in a row just
  // another _tapped.
  if (event.taps == 2) _doubleTapped();
}

bool TouchTrigger::OnDragStart(PointerEvent&) {
  if (_drags) _dragStarted();
  return _drags;
}
void TouchTrigger::OnDrag(PointerEvent& event) { _dragged(event.movement / UITree::Current()->Scale()); }
void TouchTrigger::OnDragEnd(PointerEvent&) { _dragEnded(); }

}  // namespace Engine
