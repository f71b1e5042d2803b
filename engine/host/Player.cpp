/*
 * Acts on the game as a user's hands would: looks up a target by its text, feeds touches and keys
 * into the display's Input and runs frames so that they take effect. Most gestures first wait
 * until the screen rests, while the variants with Now skip that. Waits are measured on the game's
 * unscaled clock and end in PlayerStuck. A finger goes through PutDown, Slide and Release or
 * LetGo, sharing _finger, its last place while it is down; _lastTap keeps separate taps from
 * becoming a double one.
 */
#include "engine/host/Player.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/Game.h"
#include "engine/scene/Rest.h"
#include "engine/ui/Display.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Reading.h"
#include "engine/ui/ScrollView.h"

namespace Engine {
namespace {

constexpr Vector2 MiddleOfDesign{960, 540};
constexpr int SlideFrames = 8;
constexpr double LongestStir = 3;    // what moves for longer is taken to move for ever
constexpr double BetweenTaps = 0.4;  // sooner, two would be a double one
constexpr float PinchRadius = 300;   // the larger of the two, at its beginning or its end

std::string Quoted(std::string_view text) { return "\"" + std::string(text) + "\""; }

std::string Named(std::string_view what, std::string_view row) {
  return row.empty() ? Quoted(what) : Quoted(what) + " in " + Quoted(row);
}

double Now() { return Game::Current().Clock().UnscaledTime(); }

// Whatever the player does may set something going.
Input& Hands() {
  Single<Rest>().Stir();
  return Single<Display>().Input();
}

void MoveFinger(TouchPhase phase, Vector2 place, int finger = 0) { Hands().Add(Touch{finger, phase, place, {}}); }

// A target can be found and still have a problem, which Reach then puts into its complaint.
bool IsReachable(const Target& target) { return target.object && target.problem.empty(); }

Rectangle PlaceOf(const ScrollView& list) {
  const Rect& viewport = *list.Viewport();
  return Rectangle::Between(viewport.ToScreen(viewport.Local().Min()), viewport.ToScreen(viewport.Local().Max()));
}

// A list counts when the middle of its viewport hits something inside it, so one covered there is
// left out. They are held as Ref because scrolling runs frames, in which a list may go.
std::vector<Ref<ScrollView>> ListsInReach() {
  std::vector<Ref<ScrollView>> lists;
  for (ScrollView* list : FindAll<ScrollView>()) {
    const Object* hit = Single<Pointers>().At(PlaceOf(*list).Center());
    if (hit && hit->IsChildOf(list->Object())) lists.emplace_back(list);
  }
  return lists;
}

// How the finger moves to see the next things of a list.
Vector2 Onward(const ScrollView& list) { return list.Scrolls(Axis::Vertical) ? Vector2{0, 1} : Vector2{-1, 0}; }

}  // namespace

// The middle of the design stays in the middle of the screen. At 3840x2160 and scale 2, the
// design's 1060,540 becomes 1920 + 100 * 2 = 2120 and 1080.
Vector2 Player::OnScreen(Vector2 place) {
  const Display& display = Single<Display>();
  return display.Size() / 2 + (place - MiddleOfDesign) * display.Scale();
}

// The inverse of OnScreen: 2120,1080 on that screen gives 1060,540 again.
Vector2 Player::InDesign(Vector2 dots) {
  const Display& display = Single<Display>();
  return MiddleOfDesign + (dots - display.Size() / 2) / display.Scale();
}

// ---------------------------------------------------------------- Waiting

void Player::Frames(int count) {
  for (int i = 0; i < count; ++i) _frame();
}

// The condition is asked before the time, so one that already holds costs no frame and one that
// comes true in the last frame still counts. The complaint is a function so that it tells how
// things stand at the end.
void Player::WaitUntil(const std::function<bool()>& condition, const std::function<std::string()>& complaint,
                       std::optional<double> seconds) {
  const double end = Now() + seconds.value_or(_patience);
  while (!condition()) {
    if (Now() >= end) throw PlayerStuck(complaint());
    _frame();
  }
}

// Two things count as rest: nothing is stirred any more, or no disturbance has been reported for
// LongestStir though something still moves. Each disturbance starts those 3 seconds anew.
void Player::WaitForRest(std::optional<double> seconds) {
  Rest& rest = Single<Rest>();
  double undisturbedSince = Now();
  std::string disturbance;
  WaitUntil(
      [&] {
        if (std::string now = rest.Disturbance(); !now.empty()) {
          disturbance = std::move(now);
          undisturbedSince = Now();
          rest.Stir();
        }
        return !rest.Stirred() || Now() - undisturbedSince >= LongestStir;
      },
      [&] { return "The screen doesn't come to rest: " + disturbance; }, seconds.value_or(_patience) + LongestStir);
}

void Player::WaitToTap() {
  WaitForRest();
  while (_lastTap && Now() - *_lastTap < BetweenTaps) _frame();
}

// Without an _isWholeText function, no text is held to whole matches.
Target Player::Find(std::string_view what, std::string_view row) const {
  return FindTarget(what, {.row = row, .wholeOnly = _isWholeText && _isWholeText(what)});
}

void Player::WaitFor(std::string_view what, std::optional<double> seconds) {
  WaitUntil([&] { return static_cast<bool>(Find(what).object); }, [&] { return Quoted(what) + " didn't appear"; },
            seconds);
}

void Player::WaitUntilGone(std::string_view what, std::optional<double> seconds) {
  WaitUntil([&] { return !Find(what).object; }, [&] { return Quoted(what) + " is still there"; }, seconds);
}

void Player::Expect(std::string_view name, std::string_view pattern, std::string_view row) {
  // Outlives the condition, so the complaint can tell a wrong text from a missing object.
  Ref<Object> found;
  WaitUntil([&] { return (found = Find(name, row).object) && FitsPattern(ReadText(*found), pattern); },
            [&] {
              return Named(name, row) + (found ? " says " + Quoted(ReadText(*found)) + ", not " + Quoted(pattern)
                                               : std::string(" isn't on the screen"));
            });
}

Vector2 Player::Reach(std::string_view what, std::string_view row) {
  Target target;
  WaitUntil([&] { return IsReachable(target = Find(what, row)); },
            [&] { return Named(what, row) + (target.object ? " is " + target.problem : " isn't on the screen"); });
  return target.place;
}

// What has only just appeared is still on its way.
Vector2 Player::ReachAtRest(std::string_view what, std::string_view row) {
  WaitToTap();
  if (const Target target = Find(what, row); IsReachable(target)) return target.place;
  // Waits until it can be reached, lets the screen settle and then asks again, as the first place
  // may be out of date by then.
  Reach(what, row);
  WaitForRest();
  return Reach(what, row);
}

// ---------------------------------------------------------------- One finger

void Player::PutDown(Vector2 place) {
  if (_finger) throw PlayerStuck("The finger is still down");
  MoveFinger(TouchPhase::Began, *(_finger = place));
  Frames(2);
}

void Player::Slide(Vector2 to) {
  if (!_finger) throw PlayerStuck("No finger is down");
  const Vector2 from = *_finger;
  // Eight equal moves, one a frame: over 80 dots the finger goes 10 at a time, and the last lands
  // exactly on `to`. _finger follows each move, so letting go happens where the finger is.
  for (int i = 1; i <= SlideFrames; ++i) {
    MoveFinger(TouchPhase::Moved, *(_finger = Lerp(from, to, static_cast<float>(i) / SlideFrames)));
    _frame();
  }
}

void Player::Release() {
  if (!_finger) throw PlayerStuck("No finger is down");
  LetGo();
  Frames(2);
}

// Does nothing when no finger is down and runs no frame, unlike Release. The caller has to run one
// for the end of the touch to be seen.
void Player::LetGo() {
  if (_finger) MoveFinger(TouchPhase::Ended, *std::exchange(_finger, std::nullopt));
}

void Player::TapAt(Vector2 place) {
  PutDown(place);
  Release();
  _lastTap = Now();
}

void Player::Tap(std::string_view what, std::string_view row) {
  const Vector2 place = ReachAtRest(what, row);
  Pointers& pointers = Single<Pointers>();
  bool isTaken = false;
  Lifetime listening;
  // Must be listening before the tap. It writes to locals of this call, and `listening` is one of
  // them, so that it ends with them.
  pointers.Tapped().Add(listening, [&] { isTaken = static_cast<bool>(pointers.Current()->pressed); });
  TapAt(place);
  if (!isTaken) throw PlayerStuck("Nothing took the tap on " + Named(what, row));
}

void Player::TapNow(std::string_view what, std::string_view row) { TapAt(Reach(what, row)); }

// Waits only before the first tap. Each tap takes four frames, so at 1/30 s a frame the second
// follows well within BetweenTaps.
void Player::DoubleTap(std::string_view what, std::string_view row) {
  const Vector2 place = ReachAtRest(what, row);
  TapAt(place);
  TapAt(place);
}

void Player::Touch(Vector2 place) {
  WaitToTap();
  TouchNow(place);
}

void Player::TouchNow(Vector2 place) { TapAt(OnScreen(place)); }

void Player::Press(std::string_view what) { PutDown(ReachAtRest(what)); }

// Needs a finger that is already down, as Press leaves it. `beside` is in units of the design.
void Player::MoveTo(std::string_view what, Vector2 beside) {
  WaitFor(what);  // what the finger carries may cover it
  Slide(Find(what).place + beside * Single<Display>().Scale());
}

// The time starts after the two frames of the press.
void Player::Hold(std::string_view what, double seconds) {
  Press(what);
  for (const double end = Now() + seconds; Now() < end;) _frame();
  Release();
}

// ---------------------------------------------------------------- Drags

void Player::Fling(Vector2 from, Vector2 distance) {
  PutDown(from);
  Slide(from + distance);
  LetGo();
  _frame();
}

// The finger stops before it lets go, so nothing glides on.
void Player::Pull(Vector2 from, Vector2 distance) {
  PutDown(from);
  Slide(from + distance);
  // Sixteen frames with the finger still.
  Frames(2 * SlideFrames);
  Release();
  WaitForRest();
}

void Player::Drag(std::string_view what, Vector2 distance) {
  Fling(ReachAtRest(what), distance * Single<Display>().Scale());
}

void Player::Swipe(Vector2 from, Vector2 distance) {
  WaitForRest();
  SwipeNow(from, distance);
}

void Player::SwipeNow(Vector2 from, Vector2 distance) { Fling(OnScreen(from), distance * Single<Display>().Scale()); }

void Player::Pinch(float factor) {
  // Written this way round, it also refuses a factor that isn't a number.
  if (!(factor > 0)) throw PlayerStuck("A pinch needs a factor above 0");
  WaitForRest();
  // The larger radius is always 300: factor 2 goes from 150 to 300, factor 0.5 from 300 to 150.
  const float from = factor > 1 ? PinchRadius / factor : PinchRadius;
  // Both fingers are given before the frame runs, so the game sees them move together.
  const auto putFingers = [this](TouchPhase phase, float radius) {
    MoveFinger(phase, OnScreen(MiddleOfDesign - Vector2{radius, 0}), 0);
    MoveFinger(phase, OnScreen(MiddleOfDesign + Vector2{radius, 0}), 1);
    _frame();
  };
  putFingers(TouchPhase::Began, from);
  for (int i = 1; i <= SlideFrames; ++i) {
    // Grows by the same ratio each frame, not the same distance: for factor 2 the radius is about
    // 212 after four of the eight moves.
    putFingers(TouchPhase::Moved, from * std::pow(factor, static_cast<float>(i) / SlideFrames));
  }
  putFingers(TouchPhase::Ended, from * factor);
}

// Each list to its end and back to its beginning, most of a page at a time. What is found is brought to the middle.
void Player::ScrollTo(std::string_view what) {
  constexpr float ShareOfPage = 0.7f;
  WaitForRest();
  for (const Ref<ScrollView>& list : ListsInReach()) {
    for (const float direction : {1.f, -1.f}) {
      // A pull runs frames, so the list is checked again before each round.
      for (bool moved = true; moved && list;) {
        const Rectangle page = PlaceOf(*list);
        const Vector2 onward = Onward(*list);
        if (const Target target = Find(what); target.object) {
          // Multiplying twice by onward, whose parts are 0, 1 or -1, keeps the list's axis and
          // drops the other without turning the sign: 30,200 becomes 0,200 in a vertical list.
          const Vector2 toMiddle = (page.Center() - target.place) * onward * onward;
          const bool isInList = target.object->IsChildOf(list->Object());
          // What lies outside this list, or within three drag thresholds of the middle, stays
          // where it is.
          if (isInList && Distance({}, toMiddle) > 3 * Single<Pointers>().DragThreshold())
            Pull(page.Center(), toMiddle);
          return;
        }
        const Vector2 before = list->Place();
        const Vector2 distance = page.Size() * onward * (direction * ShareOfPage);
        // Starts half the distance before the middle: on a page 1000 high the finger goes 700,
        // from 350 on one side to 350 on the other, and stays within the page.
        Pull(page.Center() - distance / 2, distance);
        // A list that has not moved is at its end, so the other direction or the next list
        // follows.
        moved = list && Distance(before, list->Place()) > 1e-4f;
      }
    }
  }
  // Also decides when no list was in reach and the loop never looked.
  if (!Find(what).object) throw PlayerStuck("No list leads to " + Quoted(what));
}

// ---------------------------------------------------------------- Keys

void Player::PressKey(Key key) {
  Hands().Add(KeyPress{key});
  Frames(2);
}

void Player::TypeText(std::string_view text) {
  Hands().AddText(text);
  Frames(2);
}

void Player::Type(std::string_view field, std::string_view text) {
  Tap(field);
  const Object* selected = Single<Pointers>().Selected();
  if (!selected || !selected->Get<InputField>()) throw PlayerStuck(Quoted(field) + " takes no text");
  // The keys that clear the field and the new text are all added before a frame runs, in this
  // order, so the old text is gone when the new one arrives.
  Hands().Add(KeyPress{Key::A, false, true});
  Hands().Add(KeyPress{Key::Delete});
  TypeText(text);
}

void Player::BackNow() { PressKey(Key::Back); }

void Player::Back() {
  const Rest& rest = Single<Rest>();
  WaitForRest();
  WaitUntil([&] { return rest.WhyBackKeyIsDeaf().empty(); },
            [&] { return "The back key doesn't listen: " + rest.WhyBackKeyIsDeaf(); });
  Pointers& pointers = Single<Pointers>();
  // Counted before this method adds its own listener, which would otherwise make the count
  // positive every time.
  const bool hasListener = pointers.Back().Count() > 0;
  bool isPassedOn = false;  // no control has wanted it
  Lifetime listening;
  pointers.Back().Add(listening, [&] { isPassedOn = true; });
  BackNow();
  // When a control takes the key, isPassedOn stays false; when it is passed on, a listener of the
  // game must have been there.
  if (isPassedOn && !hasListener) throw PlayerStuck("Nothing took the back key");
}

}  // namespace Engine
