/*
 * Queues touches, keys, typed text and wheel steps as they come and deals them out once a frame.
 * Adding only appends to _waiting; BeginFrame empties the last frame's lists, then passes events
 * from the front to Take until one has to wait. No event overtakes another, so the order of input
 * holds across frames.
 */
#include "engine/ui/Input.h"

#include <algorithm>

namespace Engine {

void Input::Add(const Touch& touch) { _waiting.push_back({Event::Kind::Touch, touch, {}, {}, {}}); }
void Input::Add(const KeyPress& key) { _waiting.push_back({Event::Kind::Key, {}, key, {}, {}}); }
void Input::AddText(std::string_view text) { _waiting.push_back({Event::Kind::Text, {}, {}, std::string(text), {}}); }
void Input::AddWheel(Vector2 place, Vector2 steps) {
  _waiting.push_back({Event::Kind::Wheel, {}, {}, {}, {place, steps}});
}

bool Input::Pressed(Key key) const {
  return std::any_of(_keys.begin(), _keys.end(), [key](const KeyPress& press) { return press.key == key; });
}

void Input::BeginFrame() {
  // An ended touch stays in the list for the one frame that reports it and goes here.
  std::erase_if(_touches, [](const Engine::Touch& touch) {
    return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
  });
  for (Engine::Touch& touch : _touches) {
    touch.phase = TouchPhase::Stationary;
    touch.movement = {};
  }
  _keys.clear();
  _wheels.clear();
  _text.clear();
  std::size_t taken = 0;
  while (taken < _waiting.size() && Take(_waiting[taken])) ++taken;
  _waiting.erase(_waiting.begin(), _waiting.begin() + static_cast<std::ptrdiff_t>(taken));
}

// False: it has to wait for the next frame, and all that came after it, too.
bool Input::Take(const Event& event) {
  switch (event.kind) {
    case Event::Kind::Key:
      // Keys and text lie in separate lists that don't tell which came first, so a frame takes
      // only one of the two: "a" and then Backspace need two frames.
      if (!_text.empty()) return false;
      _keys.push_back(event.key);
      return true;
    case Event::Kind::Text:
      if (!_keys.empty()) return false;
      _text += event.text;
      return true;
    case Event::Kind::Wheel: _wheels.push_back(event.wheel); return true;
    case Event::Kind::Touch: break;
  }
  const Engine::Touch& touch = event.touch;
  const auto known =
      std::find_if(_touches.begin(), _touches.end(), [&](const Engine::Touch& one) { return one.id == touch.id; });
  if (known == _touches.end()) {
    if (touch.phase == TouchPhase::Began) _touches.push_back(touch);
    return true;  // one that was cancelled goes on in vain
  }
  const bool isNews = known->phase != TouchPhase::Stationary;
  // A touch reports one phase a frame; only moves are merged, with their movements summed.
  if (isNews && !(known->phase == TouchPhase::Moved && touch.phase == TouchPhase::Moved)) return false;
  known->movement += touch.place - known->place;
  known->place = touch.place;
  known->phase = touch.phase;
  return true;
}

void Input::Clear() {
  _waiting.clear();
  // The cancellations are queued, so Touches() stays as it is until the next BeginFrame.
  for (const Engine::Touch& touch : _touches) {
    Engine::Touch cancelled = touch;
    cancelled.phase = TouchPhase::Cancelled;
    Add(cancelled);
  }
}

}  // namespace Engine
