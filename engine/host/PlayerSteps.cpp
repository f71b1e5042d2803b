/*
 * Ties each form in the table at the end to a call on the player, the road or the running game.
 * Building the table registers its forms. When a line fits one, the function beside it gets just
 * the words that stand for capitals, so the first of them has index 0 whatever fixed words came
 * before. A step has no result: it fails by throwing or by an error in the log.
 */
#include <stdexcept>

#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/host/Road.h"
#include "engine/scene/Game.h"
#include "engine/ui/Proofreading.h"

// The steps that any game has.
namespace Engine {
namespace {

// Compares with the enum's own names, upper and lower case alike; an unknown name fails the step.
Key KeyCalled(std::string_view name) {
  for (const EnumName& key : EnumNames(Key())) {
    if (EqualsIgnoringCase(key.name, name)) return static_cast<Key>(key.value);
  }
  throw std::runtime_error("There is no such key");
}

// A mistyped text would be gone from the start.
void WaitUntilGone(Road& road, const Words& words) {
  if (!road.GameHas(words[0])) throw std::runtime_error("The game has no such text or name");
  road.Player().WaitUntilGone(words[0], words.OptionalNumber(1));
}

// Takes the word from `all` because the client wants a std::string; both forms of shot bring
// exactly one.
void Shoot(Road& road, const Words& words) { road.Client().shoot(words.all[0]); }

// The picture comes first, so it is there even when the proofreading finds something. The reports
// are logged as errors, and those fail the step in Road::Do unless the road allows them.
void ShootAtRest(Road& road, const Words& words) {
  road.Player().WaitForRest();
  Shoot(road, words);
  for (const std::string& report : Proofread()) LogError(report);
}

void LoseFocus(Road&, const Words&) {
  Game::Current().SetFocus(false);
  Game::Current().SetPaused(true);
}

void GainFocus(Road& road, const Words& words) {
  // The time passes while the game is still paused and without focus, as for somebody who was
  // away. Plain "focus gained" has no number and skips this.
  if (const auto away = words.OptionalNumber(0)) road.PassTime(*away);
  Game::Current().SetPaused(false);
  Game::Current().SetFocus(true);
}

void Allow(Road& road, const Words& words) {
  // The part is copied into the function, since the road keeps that for its later steps.
  road.Allow([part = words.all[0]](const std::string& error) { return Contains(error, part); });
}

void ExpectHandedOver(Road&, const Words& words) {
  const std::string& last = Game::Current().Platform().device.LastHandedOver();
  if (!Contains(last, words[0])) throw std::runtime_error("What was opened or shared last is \"" + last + "\"");
}

// Without "in ROW" there is no second word and words[1] is empty, just like the default of `row`,
// so one function serves both forms.
void Tap(Road& road, const Words& words) { road.Player().Tap(words[0], words[1]); }
void TapNow(Road& road, const Words& words) { road.Player().TapNow(words[0], words[1]); }
void DoubleTap(Road& road, const Words& words) { road.Player().DoubleTap(words[0], words[1]); }

// Where two forms fit, the one with fewer free words wins: "type now hello" is "type now TEXT". A
// field called now must be quoted, as a quoted word is never a fixed one. Steps with
// outlastsRestart are done again by a client that starts in the middle of the road.
const RoadSteps playerSteps{
    {"tap WHAT", &Tap},
    {"tap WHAT in ROW", &Tap},
    {"tap now WHAT", &TapNow},
    {"tap now WHAT in ROW", &TapNow},
    {"double tap WHAT", &DoubleTap},
    {"double tap WHAT in ROW", &DoubleTap},
    {"touch X Y", [](Road& r, const Words& w) { r.Player().Touch(w.Pair(0)); }},
    {"touch now X Y", [](Road& r, const Words& w) { r.Player().TouchNow(w.Pair(0)); }},
    {"hold WHAT SECONDS", [](Road& r, const Words& w) { r.Player().Hold(w[0], w.Number(1)); }},

    {"drag WHAT DX DY", [](Road& r, const Words& w) { r.Player().Drag(w[0], w.Pair(1)); }},
    {"swipe X Y DX DY", [](Road& r, const Words& w) { r.Player().Swipe(w.Pair(0), w.Pair(2)); }},
    {"swipe now X Y DX DY", [](Road& r, const Words& w) { r.Player().SwipeNow(w.Pair(0), w.Pair(2)); }},
    {"pinch FACTOR", [](Road& r, const Words& w) { r.Player().Pinch(static_cast<float>(w.Number(0))); }},
    {"scroll to WHAT", [](Road& r, const Words& w) { r.Player().ScrollTo(w[0]); }},
    {"press WHAT", [](Road& r, const Words& w) { r.Player().Press(w[0]); }},
    {"move WHAT [DX DY]", [](Road& r, const Words& w) { r.Player().MoveTo(w[0], w.Pair(1)); }},
    {"release", [](Road& r, const Words&) { r.Player().Release(); }},

    {"type FIELD TEXT", [](Road& r, const Words& w) { r.Player().Type(w[0], w[1]); }},
    {"type now TEXT", [](Road& r, const Words& w) { r.Player().TypeText(w[0]); }},
    {"key NAME", [](Road& r, const Words& w) { r.Player().PressKey(KeyCalled(w[0])); }},
    {"back", [](Road& r, const Words&) { r.Player().Back(); }},
    {"back now", [](Road& r, const Words&) { r.Player().BackNow(); }},

    {"wait WHAT [SECONDS]", [](Road& r, const Words& w) { r.Player().WaitFor(w[0], w.OptionalNumber(1)); }},
    {"gone WHAT [SECONDS]", &WaitUntilGone},
    {"expect NAME PATTERN", [](Road& r, const Words& w) { r.Player().Expect(w[0], w[1]); }},
    {"expect NAME in ROW PATTERN", [](Road& r, const Words& w) { r.Player().Expect(w[0], w[2], w[1]); }},
    {"rest [SECONDS]", [](Road& r, const Words& w) { r.Player().WaitForRest(w.OptionalNumber(0)); }},
    {"frames N", [](Road& r, const Words& w) { r.Player().Frames(static_cast<int>(w.Number(0))); }},
    {"shot NAME", &ShootAtRest},
    {"shot now NAME", &Shoot},

    {"focus lost", &LoseFocus},
    {"focus gained", &GainFocus},
    {"focus gained after SECONDS", &GainFocus},
    {"link ADDRESS", [](Road&, const Words& w) { Game::Current().Platform().device.linkFollowed(w.all[0]); }},
    {"opened TEXT", &ExpectHandedOver},
    {"client N", [](Road&, const Words&) {}},  // the road itself sees to it
    {"restart", [](Road& r, const Words&) { r.Restart(); }},
    {"restart with LINK", [](Road& r, const Words& w) { r.Restart(w.all[0]); }},
    {.form = "allow TEXT", .play = &Allow, .outlastsRestart = true},
    {.form = "seed N",
     .play = [](Road& r, const Words& w) { r.Seed(static_cast<std::uint64_t>(ToInt64(w.Number(0)))); },
     .outlastsRestart = true},
};

}  // namespace
}  // namespace Engine
