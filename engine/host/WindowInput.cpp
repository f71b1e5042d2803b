/*
 * Drains SDL's event queue and passes what matters on to the game or to its display's input.
 * Places are turned over on the way, because SDL counts y from the top and the game from the
 * bottom. Mouse and fingers become the same kind of touch, told apart by number. Between events
 * only the state of the left button is kept, and it decides whether mouse motion counts.
 */
#include "engine/host/WindowInput.h"

#include <SDL.h>

#include <optional>

#include "engine/draw/Window.h"
#include "engine/scene/Game.h"
#include "engine/ui/Display.h"

namespace Engine {
namespace {

struct KeyName {
  SDL_Keycode code;
  Key key;
};

constexpr KeyName Keys[] = {
    {SDLK_ESCAPE, Key::Back},
    {SDLK_AC_BACK, Key::Back},
    {SDLK_RETURN, Key::Enter},
    {SDLK_KP_ENTER, Key::Enter},
    {SDLK_TAB, Key::Tab},
    {SDLK_BACKSPACE, Key::Backspace},
    {SDLK_DELETE, Key::Delete},
    {SDLK_LEFT, Key::Left},
    {SDLK_RIGHT, Key::Right},
    {SDLK_UP, Key::Up},
    {SDLK_DOWN, Key::Down},
    {SDLK_HOME, Key::Home},
    {SDLK_END, Key::End},
    {SDLK_PAGEUP, Key::PageUp},
    {SDLK_PAGEDOWN, Key::PageDown},
    {SDLK_F1, Key::F1},
    {SDLK_F2, Key::F2},
    {SDLK_a, Key::A},
    {SDLK_c, Key::C},
    {SDLK_v, Key::V},
    {SDLK_x, Key::X},
    {SDLK_z, Key::Z},
};

std::optional<KeyPress> PressOf(const SDL_Keysym& pressed) {
  // GUI is the Command key on a Mac, where shortcuts use it in place of Ctrl.
  const bool control = pressed.mod & (KMOD_CTRL | KMOD_GUI);
  for (const KeyName& name : Keys) {
    if (name.code != pressed.sym) continue;
    // The comparison needs the letters to stand last in Key, behind all the keys that work without
    // control.
    if (name.key >= Key::A && !control) return {};  // a letter: it comes as text
    return KeyPress{name.key, (pressed.mod & KMOD_SHIFT) != 0, control};
  }
  return {};
}

TouchPhase PhaseOf(Uint32 type) {
  switch (type) {
    case SDL_FINGERDOWN:
    case SDL_MOUSEBUTTONDOWN: return TouchPhase::Began;
    case SDL_FINGERUP:
    case SDL_MOUSEBUTTONUP: return TouchPhase::Ended;
    default: return TouchPhase::Moved;
  }
}

}  // namespace

void WindowInput::Serve() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) Take(event);
}

// With a height of 600, a place 100 below the top gets y 500.
Vector2 WindowInput::FromTop(float x, float y) const {
  const Vector2 place = _window.FromWindow({x, y});
  return {place.x, _window.Size().y - place.y};
}

void WindowInput::Take(const SDL_Event& event) {
  Game& game = Game::Current();
  Display& display = Single<Display>();
  Input& input = display.Input();
  switch (event.type) {
    case SDL_QUIT: return game.Quit();
    case SDL_KEYDOWN:
      if (const auto press = PressOf(event.key.keysym)) {
        // Held a moment too long, it would go back twice.
        if (press->key != Key::Back || event.key.repeat == 0) input.Add(*press);
      }
      return;
    case SDL_TEXTINPUT: return input.AddText(event.text.text);
    case SDL_MOUSEMOTION:
      // SDL may report a finger as a mouse, too, under this id. It is skipped here and for the
      // buttons, or one touch would arrive twice. A mouse that only hovers is no touch.
      if (!_pressed || event.motion.which == SDL_TOUCH_MOUSEID) return;
      return input.Add(Touch{0, TouchPhase::Moved, FromTop(event.motion.x, event.motion.y), {}});
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) return;
      _pressed = event.type == SDL_MOUSEBUTTONDOWN;
      return input.Add(Touch{0, PhaseOf(event.type), FromTop(event.button.x, event.button.y), {}});
    case SDL_MOUSEWHEEL: {
      int x = 0;
      int y = 0;
      // The place comes from the pointer, as the event is used only for how far the wheel turned.
      SDL_GetMouseState(&x, &y);
      return input.AddWheel(FromTop(x, y), {event.wheel.preciseX, event.wheel.preciseY});
    }
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: {
      const Vector2 size = _window.Size();
      // One is added because 0 is the mouse. SDL gives a finger's place as a share of the window:
      // 0.25 from the top of 800 becomes y 600.
      return input.Add(Touch{static_cast<int>(event.tfinger.fingerId) + 1,
                             PhaseOf(event.type),
                             {event.tfinger.x * size.x, (1 - event.tfinger.y) * size.y},
                             {}});
    }
    case SDL_WINDOWEVENT:
      switch (event.window.event) {
        case SDL_WINDOWEVENT_FOCUS_LOST: return game.SetFocus(false);
        case SDL_WINDOWEVENT_FOCUS_GAINED: return game.SetFocus(true);
        case SDL_WINDOWEVENT_MINIMIZED: return game.SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED: return game.SetPaused(false);
        case SDL_WINDOWEVENT_EXPOSED: return display.SetNeedsDrawing();
        default: return;
      }
    default: return;
  }
}

}  // namespace Engine
