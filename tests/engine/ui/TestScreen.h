/*
 * Gives UI tests a running game with a canvas, and a finger that acts through the display's input.
 * Objects are added to the canvas unless a parent is named. The touch helpers queue a touch and
 * then run a frame, so a test sees its effect as soon as the helper returns.
 */
#pragma once

#include "engine/device/Device.h"
#include "engine/ui/Display.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UICanvas.h"
#include "tests/engine/scene/TestGame.h"

namespace Engine {

// A game with an empty canvas, of 1920 x 1080 dots unless the test says otherwise, and a finger.
struct TestScreen : testing::Test {
  Object* Add(std::string name, Vector2 size, Vector2 place = {}, Object* parent = nullptr) {
    Object* object = Object::New(std::move(name), parent ? parent : canvas);
    Rect& rect = Rect::Of(*object);
    rect.SetSize(size);
    rect.SetAnchoredPosition(place);
    return object;
  }
  template <class T>
  T* Add(std::string name, Vector2 size, Vector2 place = {}, Object* parent = nullptr) {
    return Add(std::move(name), size, place, parent)->template Add<T>();
  }

  void SetScreen(Vector2 size, const Rectangle& safeArea) {
    DeviceScreen& screen = game->Platform().device.screen;
    screen.size = size;
    screen.safeArea = safeArea;
    game.Frames();
  }

  Input& Hand() { return Single<Display>().Input(); }
  void Press(Vector2 place, int finger = 0) {
    Hand().Add(Touch{finger, TouchPhase::Began, place, {}});
    game.Frames();
  }
  void Move(Vector2 place, int finger = 0) {
    Hand().Add(Touch{finger, TouchPhase::Moved, place, {}});
    game.Frames();
  }
  void Release(Vector2 place, int finger = 0) {
    Hand().Add(Touch{finger, TouchPhase::Ended, place, {}});
    game.Frames();
  }
  void Tap(Vector2 place) {
    Press(place);
    Release(place);
  }
  void Tap(const Component& component) { Tap(Rect::Of(component).Bounds().Center()); }
  // Leaves the finger down at the end, so that a test can look at the drag before it calls
  // Release. With 5 frames the moves go to 0.2, 0.4 and so on up to exactly 1 of the way.
  void Drag(Vector2 from, Vector2 to, int frames = 5) {
    Press(from);
    for (int i = 1; i <= frames; ++i) Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
  }

  std::vector<std::string> events;  // outlives the game, whose end may be one
  BareGame game;
  // Made by an initialiser that needs the game to be running, so it has to stay declared after it.
  Object* canvas = Object::New("Canvas");
  UICanvas* canvasItself = canvas->Add<UICanvas>();
};

}  // namespace Engine
