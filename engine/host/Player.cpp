#include "engine/host/Player.h"

#include "engine/scene/Game.h"
#include "engine/ui/Display.h"
#include "engine/ui/Reading.h"

namespace Engine {
namespace {

constexpr int Finger = 0;
constexpr int DragFrames = 8;

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

void MoveFinger(TouchPhase phase, Vector2 place) { Single<Display>().Input().Add(Touch{Finger, phase, place, {}}); }

bool IsVisible(std::string_view what) { return static_cast<bool>(FindTarget(what).object); }

}  // namespace

void Player::Frames(int count) {
  for (int i = 0; i < count; ++i) _frame();
}

void Player::WaitUntil(double seconds, const std::function<bool()>& condition,
                       const std::function<std::string()>& complaint) {
  const Clock& clock = Game::Current().Clock();
  const double end = clock.UnscaledTime() + seconds;
  while (!condition()) {
    if (clock.UnscaledTime() >= end) throw PlayerStuck(complaint());
    _frame();
  }
}

Vector2 Player::PlaceOf(std::string_view what) {
  Target target;
  WaitUntil(
      Patience,
      [&] {
        target = FindTarget(what);
        return target.object && target.problem.empty();
      },
      [&] { return Quoted(what) + (target.object ? " is " + target.problem : std::string(" isn't on the screen")); });
  return target.place;
}

void Player::Tap(std::string_view what) {
  const Vector2 place = PlaceOf(what);
  MoveFinger(TouchPhase::Began, place);
  Frames(2);
  MoveFinger(TouchPhase::Ended, place);
  Frames(2);
}

void Player::Type(std::string_view field, std::string_view text) {
  Tap(field);
  Input& input = Single<Display>().Input();
  input.Add(KeyPress{Key::A, false, true});
  input.Add(KeyPress{Key::Delete});
  input.AddText(text);
  Frames(2);
}

void Player::Drag(std::string_view what, Vector2 distance) {
  const Vector2 start = PlaceOf(what);
  const Vector2 dots = distance * Single<Display>().Scale();
  MoveFinger(TouchPhase::Began, start);
  _frame();
  for (int i = 1; i <= DragFrames; ++i) {
    MoveFinger(TouchPhase::Moved, start + dots * (static_cast<float>(i) / DragFrames));
    _frame();
  }
  MoveFinger(TouchPhase::Ended, start + dots);
  _frame();
}

void Player::Back() {
  Single<Display>().Input().Add(KeyPress{Key::Back});
  Frames(2);
}

void Player::WaitFor(std::string_view what, double seconds) {
  WaitUntil(
      seconds, [&] { return IsVisible(what); }, [&] { return Quoted(what) + " didn't appear"; });
}

void Player::WaitUntilGone(std::string_view what, double seconds) {
  WaitUntil(
      seconds, [&] { return !IsVisible(what); }, [&] { return Quoted(what) + " is still there"; });
}

void Player::Expect(std::string_view name, std::string_view text) {
  WaitUntil(
      Patience, [&] { return IsVisible(name) && ReadText(name) == text; },
      [&] {
        return IsVisible(name) ? Quoted(name) + " says " + Quoted(ReadText(name)) + ", not " + Quoted(text)
                               : Quoted(name) + " isn't on the screen";
      });
}

}  // namespace Engine
