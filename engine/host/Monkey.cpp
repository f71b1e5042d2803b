/*
 * Plays a game by chance: picks gestures, keys and texts with the road's dice, writes each as a
 * line of text and has the Road play it. Play alternates pauses and acts, and after every 40 to
 * 160 of them, as after the last one, walks home. Each act looks afresh at the controls on the
 * screen, and the counts in _taps, kept for the whole run, turn the choice towards what has been
 * tapped less. Every step goes through Do, so the console shows it before it happens.
 */
#include "engine/host/Monkey.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>

#include "engine/base/Text.h"
#include "engine/scene/Game.h"
#include "engine/scene/Rest.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Reading.h"
#include "engine/ui/UITree.h"

namespace Engine {
namespace {

constexpr const char* WaitForRest = "rest 60";  // longer than any time-out
// Rounds, not steps: a round of GoHome waits for rest and then plays one or two steps more.
constexpr int MostStepsHome = 40;

constexpr const char* Typed[] = {
    "a", "paris ", "cdg",  "0",          "7",   "-1",         "1.5",         "99999999999999999999",
    " ", "Bâle ✈", "中文", "<b>{0}</b>", "%s%", "'; \"\\ --", "a@b.example", "Wwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwwww",
};

// What a tap reaches.
struct Control {
  // Not unique: the rows of a list may share it, so Tap counts it together with the text as well.
  std::string name;
  std::string text;
  // The middle of the part that can be seen, not of the whole control.
  Vector2 place;  // in the design
  bool takesText;
};

// Keeps what a tap would really reach. The control is cut to its clip, and whatever the pointers
// find at the middle of the rest must be the control itself or a child of it, so one that is
// covered there drops out.
std::vector<Control> LiveControls() {
  std::vector<Control> controls;
  for (const UITree::Item& item : UITree::Current()->Items()) {
    const Object& object = *item.rect->Object();
    if (!item.touched || !object.Get<TouchHandler>()) continue;
    const auto* selectable = object.Get<Selectable>();
    const auto* label = object.Get<Label>();
    // A label without a Selectable counts only when it has links. An object with neither still
    // counts, for its TouchHandler.
    if (selectable ? !selectable->CanInteract() : label && !label->HasLinks()) continue;
    const Rectangle seen = item.place.Around(item.rect->Local()).Intersection(item.clip);
    const Object* hit = seen.Empty() ? nullptr : Single<Pointers>().At(seen.Center());
    if (!hit || !hit->IsChildOf(&object)) continue;
    controls.push_back({object.Name(), selectable ? ReadText(object) : "", Player::InDesign(seen.Center()),
                        object.Get<InputField>() != nullptr});
  }
  return controls;
}

std::string Numbers(Vector2 both) { return Format("{0} {1}", std::lround(both.x), std::lround(both.y)); }

// All that he does is a step of a road, so it can be played again.
class Monkey {
 public:
  // The guard keeps a reference to the rules, as _rules does, so they must outlive this object.
  Monkey(Road& road, const MonkeyRules& rules) : _road(road), _rules(rules) {
    // The question may come while his finger is on its way.
    Single<Pointers>().AddTapGuard(_lifetime, [&rules](Object&) { return rules.asksWhatCannotBeUndone(); });
  }

  // With no steps nothing is played, not even the way home.
  void Play(int steps) {
    for (int untilHome = 0; steps > 0; --steps) {
      if (untilHome == 0) untilHome = Draw(40, 160);
      Pause();
      Act();
      if (--untilHome == 0 || steps == 1) GoHome();
    }
  }

  // Where he has been before, he tries the next way.
  void GoHome() {
    // A screen is known by the names of its live controls in their order, so two screens with
    // equal names share one count.
    std::map<std::string, std::size_t> visits;
    for (int i = 0; i < MostStepsHome; ++i) {
      Do(WaitForRest);
      if (!_rules.mustFindHome() || _rules.isHome()) return;
      std::string screen;
      for (const Control& control : LiveControls()) screen += control.name + '\n';
      const std::vector<Target> ways = WaysOut();
      // With two ways out, visits to the same screen give 0, 1, 2, 0: the back key, the first way,
      // the second, the back key again.
      const std::size_t way = visits[screen]++ % (ways.size() + 1);
      if (way > 0) {
        Do("touch " + Numbers(Player::InDesign(ways[way - 1].place)) + "  # " + ways[way - 1].object->Name());
        continue;
      }
      if (!Single<Rest>().WhyBackKeyIsDeaf().empty()) Do("frames 45");
      Do("back now");
    }
    throw PlayerStuck("Neither the back key nor a cross leads home");
  }

 private:
  int Draw(int least, int most) { return _road.Dice().Range(least, most + 1); }
  template <class List>
  const auto& AnyOf(const List& list) {
    return list[static_cast<std::size_t>(Draw(1, static_cast<int>(std::size(list))) - 1)];
  }
  Vector2 AnyPlace() { return {static_cast<float>(Draw(0, 1919)), static_cast<float>(Draw(0, 1079))}; }

  // Told first: a sanitizer's report leaves no time afterwards.
  void Do(const std::string& step) {
    std::printf("> %s\n", step.c_str());
    std::fflush(stdout);
    _road.Play(step);
    // Without this the remaining steps would go to a game that is closing.
    if (Game::Current().Quitting()) throw PlayerStuck("The game has ended by itself");
  }

  void Pause() {
    // Half of the pauses wait for rest. The others last 0 to 8 frames, so that acts also fall into
    // running animations.
    if (Draw(0, 1) == 0) return Do(WaitForRest);
    if (const int frames = Draw(0, 8)) Do(Format("frames {0}", frames));
  }

  void Act() {
    if (_rules.asksWhatCannotBeUndone()) return Do("back now");
    // Of 100 draws 60 are taps, 12 double taps, 6 touches anywhere, 8 swipes, 2 pinches, 9 back
    // keys and 3 a loss of focus.
    const int luck = Draw(0, 99);
    if (luck < 60) return Tap(1);
    if (luck < 72) return Tap(2);
    if (luck < 78) return Do("touch now " + Numbers(AnyPlace()));
    if (luck < 86) return Swipe();
    if (luck < 88) return Do(Draw(0, 1) ? "pinch 2" : "pinch 0.5");
    if (luck < 97) return Do("back now");
    constexpr int SecondsAway[] = {1, 30, 700, 9000};
    Do("focus lost");
    Do("frames 2");
    Do(Format("focus gained after {0}", AnyOf(SecondsAway)));
  }

  void Tap(int times) {
    const std::vector<Control> controls = LiveControls();
    if (controls.empty()) return Do("touch now " + Numbers(AnyPlace()));
    // A name tapped 3 times, once with this text, weighs 3 + 4 = 7; the same name with a new text
    // weighs 3 and wins.
    const auto wear = [this](const Control* one) { return _taps[one->name] + 4 * _taps[one->name + '/' + one->text]; };
    // The least worn of three draws, which may coincide, rather than of all controls: this leaves
    // room for chance.
    const Control& control = *std::ranges::min({&AnyOf(controls), &AnyOf(controls), &AnyOf(controls)}, {}, wear);
    ++_taps[control.name];
    ++_taps[control.name + '/' + control.text];
    for (int i = 0; i < times; ++i) Do("touch now " + Numbers(control.place) + "  # " + control.name);
    if (!control.takesText) return;
    for (int i = Draw(0, 4); i > 0; --i) Do("key Backspace");
    if (Draw(0, 3) > 0) Do("type now " + AsWord(AnyOf(Typed)));
    if (Draw(0, 2) == 0) Do("key Enter");
  }

  void Swipe() {
    const Vector2 from = AnyPlace();
    // From 100 200 towards 1100 200 the swipe is "700 0": seven tenths of the way.
    Do("swipe now " + Numbers(from) + " " + Numbers((AnyPlace() - from) * 0.7f));
  }

  std::vector<Target> WaysOut() const {
    std::vector<Target> ways;
    // With no ways, GoHome's remainder is by 1 and always 0, which leaves the back key alone.
    if (_rules.asksWhatCannotBeUndone()) return ways;
    for (const std::string& way : _rules.waysOut()) {
      const Target target = FindTarget(way, {.wholeOnly = true});
      if (target.object && target.problem.empty()) ways.push_back(target);
    }
    return ways;
  }

  Road& _road;
  const MonkeyRules& _rules;
  std::map<std::string, int> _taps;
  Lifetime _lifetime;
};

}  // namespace

void LetMonkeyPlay(Road& road, int steps, const MonkeyRules& rules) {
  // Binds the road as the first argument, so what Allow gets takes only the error.
  if (rules.isRefusal) road.Allow(std::bind_front(rules.isRefusal, std::cref(road)));
  Monkey(road, rules).Play(steps);
}
void GoHome(Road& road, const MonkeyRules& rules) { Monkey(road, rules).GoHome(); }

}  // namespace Engine
