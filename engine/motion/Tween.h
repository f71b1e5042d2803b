#pragma once

#include <functional>
#include <memory>
#include <type_traits>
#include <utility>

#include "engine/base/Geometry.h"
#include "engine/motion/Curve.h"
#include "engine/motion/Easing.h"
#include "engine/rx/Lifetime.h"
#include "engine/rx/Observable.h"
#include "engine/scene/Routine.h"

namespace Engine {

class TweenOver;

// A value on its way from one place to another. It starts by itself, ends with the lifetime it was given, and the
// handle may be dropped; engine/ui/Motion.h has those of rectangles, groups and pictures.
//
//   Animate(Lifetime(), 0.f, 100.f, 0.3, [this](float value) { _gauge->SetFill(value); }).With(Ease::OutBack);
//   co_await FadeTo(*_group, 0, 0.2).UntilOver();
//
// The first value comes on the first frame after its delay, the last one is exactly `to`.
class Tween {
 public:
  Tween() = default;  // one that has ended

  // What it is like. To be said in the frame that makes it.
  Tween& With(Ease ease);    // OutQuad when nothing is said
  Tween& With(Curve curve);  // over its whole duration, 0 is the start and 1 the end
  Tween& After(double seconds);
  Tween& Loops(int count);   // in all; -1 goes on until it is killed
  Tween& Swings(int count);  // likewise, every other one backwards
  Tween& InRealTime();       // goes on while the game's time stands still
  Tween& OnStart(std::function<void()> call);
  Tween& OnLoop(std::function<void()> call);  // at the end of each loop but the last
  Tween& OnEnd(std::function<void()> call);   // when it has arrived, or was completed; not when it is killed
  Tween& OnKill(std::function<void()> call);  // whenever it is over, after OnEnd

  void Kill();      // stays where it is
  void Complete();  // jumps to the end; one that goes on for ever is killed
  void Pause();
  void Resume();
  void Restart();  // from the beginning, its delay included; only while it is running

  bool Running() const;  // paused and delayed ones, too
  bool Paused() const;
  explicit operator bool() const { return Running(); }
  bool operator==(const Tween&) const = default;

  // In a routine: waits until it has arrived or was killed.
  TweenOver UntilOver() const;
  // One value when it has arrived, then the end; a killed one only ends. At once when it is over already.
  Observable<Unit> Finished() const;

  // For those who make new kinds: `step` gets 0 to 1, eased, and beyond with some eases.
  static Tween Make(Lifetime& lifetime, double seconds, std::function<void(float)> step);

 private:
  friend class Sequence;
  class Run;
  explicit Tween(std::shared_ptr<Run> run) : _run(std::move(run)) {}
  std::shared_ptr<Run> _run;
};

class TweenOver final : public Waited {
 public:
  explicit TweenOver(Tween tween) : _tween(std::move(tween)) {}
  bool OverAtOnce() const { return !_tween.Running(); }
  bool Over() override { return OverAtOnce(); }
  void Result() const {}

 private:
  Tween _tween;
};
inline TweenOver Tween::UntilOver() const { return TweenOver(*this); }

// Any value with LerpUnclamped: numbers, vectors, colours.
template <class T, class F>
Tween Animate(Lifetime& lifetime, T from, std::type_identity_t<T> to, double seconds, F&& set) {
  return Tween::Make(lifetime, seconds, [from, to, set = std::forward<F>(set)](float t) mutable {
    set(t == 1 ? to : LerpUnclamped(from, to, t));
  });
}

// A call that comes later, in scaled time; kill it and it never comes.
Tween CallAfter(Lifetime& lifetime, double seconds, std::function<void()> call);

// Tweens one after another, or side by side, driven as one.
//
//   Sequence(Lifetime()).Then(FadeTo(*_group, 1, 0.2)).Wait(1.5).Then(FadeTo(*_group, 0, 0.2)).Play().Loops(-1);
class Sequence {
 public:
  explicit Sequence(Lifetime& lifetime);

  // A tween added here belongs to the sequence and starts where the sequence has it.
  Sequence& Then(Tween tween);
  Sequence& Together(Tween tween);  // starts with the one added last
  Sequence& At(double seconds, Tween tween);
  Sequence& Wait(double seconds);
  Sequence& Call(std::function<void()> call);

  double Duration() const;
  Tween Play();

 private:
  class Parts;
  Lifetime& _lifetime;
  std::shared_ptr<Parts> _parts;
};

}  // namespace Engine
