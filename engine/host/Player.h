#pragma once

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/base/Geometry.h"
#include "engine/ui/Input.h"

namespace Engine {

struct Target;

// What a player couldn't do, in a sentence.
class PlayerStuck : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// A person in front of the screen: reads texts, taps what can be tapped, and waits a while for what isn't there yet.
// Everything goes through the same input as a finger's touch. Things are named as engine/ui/Reading.h finds them; `row`
// is something in the same row. Places and distances are in units of the design, y upwards, with 960, 540 in the middle
// of any screen.
class Player {
 public:
  // `frame` lets the game go on by one frame.
  explicit Player(std::function<void()> frame) : _frame(std::move(frame)) {}

  // These wait until the screen is at rest. Tap, Type and Back are stuck when nothing takes them.
  void Tap(std::string_view what, std::string_view row = {});
  void DoubleTap(std::string_view what, std::string_view row = {});
  void Touch(Vector2 place);
  void Type(std::string_view field, std::string_view text);  // in place of what stood there
  void Drag(std::string_view what, Vector2 distance);        // and lets go while the finger moves
  void Swipe(Vector2 from, Vector2 distance);
  void Pinch(float factor);  // around the middle; above 1 the fingers part
  void Hold(std::string_view what, double seconds);
  void Press(std::string_view what);
  void ScrollTo(std::string_view what);
  void Back();

  // These don't.
  void TapNow(std::string_view what, std::string_view row = {});
  void TouchNow(Vector2 place);
  void SwipeNow(Vector2 from, Vector2 distance);
  void BackNow();
  void PressKey(Key key);
  void TypeText(std::string_view text);  // into whatever has the keyboard
  // The finger of Press.
  void MoveTo(std::string_view what, Vector2 beside = {});
  void Release();
  void LetGo();  // if it is down
  bool IsTouching() const { return _finger.has_value(); }

  // Without seconds, as long as his patience lasts.
  void WaitForRest(std::optional<double> seconds = {});
  void WaitFor(std::string_view what, std::optional<double> seconds = {});
  void WaitUntilGone(std::string_view what, std::optional<double> seconds = {});
  void Expect(std::string_view name, std::string_view pattern, std::string_view row = {});
  void WaitUntil(const std::function<bool()>& condition, const std::function<std::string()>& complaint,
                 std::optional<double> seconds = {});
  void Frames(int count);

  void SetPatience(double seconds) { _patience = seconds; }
  // What the game has as a whole text is never taken for a part of another one: "Buy" isn't found in "Buy a hub".
  void SetWholeTexts(std::function<bool(std::string_view)> isWholeText) { _isWholeText = std::move(isWholeText); }

  static Vector2 OnScreen(Vector2 place);  // in dots
  static Vector2 InDesign(Vector2 dots);

 private:
  Target Find(std::string_view what, std::string_view row = {}) const;
  void WaitToTap();
  // The rest is in dots.
  Vector2 Reach(std::string_view what, std::string_view row = {});
  Vector2 ReachAtRest(std::string_view what, std::string_view row = {});
  void TapAt(Vector2 place);
  void PutDown(Vector2 place);
  void Slide(Vector2 to);
  void Fling(Vector2 from, Vector2 distance);
  void Pull(Vector2 from, Vector2 distance);

  std::function<void()> _frame;
  std::function<bool(std::string_view)> _isWholeText;
  double _patience = 10;
  std::optional<Vector2> _finger;  // while it is down
  std::optional<double> _lastTap;
};

}  // namespace Engine
