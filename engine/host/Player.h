#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"

namespace Engine {

// What a player couldn't do, in a sentence.
class PlayerStuck : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A person in front of the screen: reads texts, taps what can be tapped, and waits a while for what isn't there yet.
// Everything goes through the same input as a finger's touch. Things are named by the text that can be read on them or
// by their object's name.
class Player {
 public:
  // `frame` lets the game go on by one frame.
  explicit Player(std::function<void()> frame) : _frame(std::move(frame)) {}

  void Tap(std::string_view what);
  void Type(std::string_view field, std::string_view text);  // in place of what stood there
  void Drag(std::string_view what, Vector2 distance);        // in units of the design, y upwards
  void Back();

  void WaitFor(std::string_view what, double seconds = Patience);
  void WaitUntilGone(std::string_view what, double seconds = Patience);
  void Expect(std::string_view name, std::string_view text);
  void Frames(int count);

  static constexpr double Patience = 10;

 private:
  void WaitUntil(double seconds, const std::function<bool()>& condition, const std::function<std::string()>& complaint);
  Vector2 PlaceOf(std::string_view what);

  std::function<void()> _frame;
};

}  // namespace Engine
