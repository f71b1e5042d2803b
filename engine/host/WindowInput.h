#pragma once

#include "engine/base/Geometry.h"

union SDL_Event;

namespace Engine {

class Window;

// Turns what the window system reports into the game's input: fingers, the mouse as finger 0, keys, typed text, the
// wheel, focus and closing.
class WindowInput {
 public:
  explicit WindowInput(Window& window) : _window(window) {}

  void Serve();
  void Take(const SDL_Event& event);

 private:
  Vector2 FromTop(float x, float y) const;

  Window& _window;
  bool _pressed = false;
};

}  // namespace Engine
