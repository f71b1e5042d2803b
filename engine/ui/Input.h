#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/reflect/Fields.h"

namespace Engine {

enum class TouchPhase : std::uint8_t { Began, Moved, Stationary, Ended, Cancelled };

// A finger, or the pressed mouse, which is finger 0.
struct Touch {
  int id = 0;
  TouchPhase phase = TouchPhase::Began;
  Vector2 place;     // on the screen, in dots from the lower left corner
  Vector2 movement;  // since the last frame; filled in by Input
};

enum class Key : std::uint8_t {
  Back,
  Enter,
  Tab,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  PageUp,
  PageDown,
  F1,
  F2,
  A,
  C,
  V,
  X,
  Z,  // with Control, in text fields
};
ENUM_NAMES(Key, Back, Enter, Tab, Backspace, Delete, Left, Right, Up, Down, Home, End, PageUp, PageDown, F1, F2, A, C,
           V, X, Z)

struct KeyPress {
  Engine::Key key = Key::Back;
  bool shift = false;
  bool control = false;
};

// What the player does, in order. The window, the roads and the tests all feed it the same way; it is handed out once a
// frame, at its beginning. A touch that began and ended between two frames takes two frames: nothing gets lost.
class Input {
 public:
  void Add(const Touch& touch);
  void Add(const KeyPress& key);
  void AddText(std::string_view text);  // typed, in UTF-8
  void AddWheel(Vector2 place, Vector2 steps);
  bool Waiting() const { return !_waiting.empty(); }  // something is left for the next frames

  // Of this frame. Fingers that are down, and those that have just left.
  const std::vector<Touch>& Touches() const { return _touches; }
  const std::vector<KeyPress>& Keys() const { return _keys; }
  bool Pressed(Key key) const;
  const std::string& Text() const { return _text; }
  struct Wheel {
    // As a pinch: the dots by which two fingers would have closed.
    static constexpr float Closing(Vector2 steps) { return -40 * steps.y; }
    Vector2 place;
    Vector2 steps;
  };
  const std::vector<Wheel>& Wheels() const { return _wheels; }

  void BeginFrame();  // for the frame loop
  void Clear();       // fingers are lifted, what waits is forgotten: the application lost the focus

 private:
  struct Event {
    enum class Kind : std::uint8_t { Touch, Key, Text, Wheel } kind;
    Engine::Touch touch;
    KeyPress key;
    std::string text;
    Wheel wheel;
  };
  bool Take(const Event& event);

  std::vector<Event> _waiting;
  std::vector<Engine::Touch> _touches;
  std::vector<KeyPress> _keys;
  std::vector<Wheel> _wheels;
  std::string _text;
};

}  // namespace Engine
