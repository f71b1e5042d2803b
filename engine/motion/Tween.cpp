/*
 * Drives tweens through shared Run objects, which the scheduler's frame subscription keeps alive
 * when the handle is dropped. Each frame turns the time since the start into a loop and a part of
 * it, eases that and calls the step; on arrival the run kills itself, which ends its subscriptions
 * and tells listeners. A sequence is one linear tween whose step shows its parts, each at its own
 * time. Parts lose their own frames, and are rewound and killed with the whole.
 */
#include "engine/motion/Tween.h"

#include <algorithm>
#include <optional>
#include <vector>

#include "engine/rx/Scheduler.h"
#include "engine/scene/Game.h"
#include "engine/scene/Guard.h"
#include "engine/scene/Rest.h"

namespace Engine {
namespace {

// Frames add up to a little less than the seconds that they make.
constexpr double Tolerance = 1e-6;
// Nobody waits for a longer one before he taps.
constexpr double LongestStir = 2;

void Call(const std::function<void()>& callback) {
  if (callback) Guard(nullptr, callback, "In a tween");
}

}  // namespace

class Tween::Run : public std::enable_shared_from_this<Run> {
 public:
  Run(double seconds, std::function<void(float)> step) : seconds(std::max(0., seconds)), _step(std::move(step)) {}

  // Apart from the constructor, because shared_from_this needs an owner first. The lifetime holds
  // the run weakly; the frame subscription owns it until Kill.
  void Begin(Lifetime& lifetime) {
    const std::weak_ptr<Run> self = weak_from_this();
    _life = Subscription([self] {
      if (const std::shared_ptr<Run> run = self.lock()) run->Kill();
    });
    _frame = Scheduler::Current().EveryFrame([run = shared_from_this()] { run->OnFrame(); });
    _startedAt = Now();
    lifetime.Add(_life);
  }
  // From now on a sequence drives it.
  void BelongToSequence() { _frame.End(); }

  // Puts it where it is after so many seconds.
  void Show(double elapsed) {
    if (_over) return;
    double time = elapsed - delay;
    if (!_begun) {
      if (time < -Tolerance) return;
      _begun = true;
      Call(onStart);
    }
    time = std::max(0., time);
    // Three loops of 0.5 seconds, 1.2 seconds in: 2.4 loops are done, so this is loop 2 at part
    // 0.4.
    const double loopsDone = seconds > 0 ? (time + Tolerance) / seconds : loops < 0 ? 0 : loops;
    const bool arrived = loops >= 0 && loopsDone >= loops;
    const int loop = arrived ? loops - 1 : static_cast<int>(loopsDone);
    // One long frame may pass several loops, and each still gets its last value and its call. Any
    // callback may kill the run, so _over is asked again.
    while (_loop < loop && !_over) {
      StepTo(_loop, 1);
      ++_loop;
      // Parts begin each loop afresh, OnStart and OnEnd included. When swinging they stay as they
      // are and are merely shown backwards.
      if (onRewind && !swings) onRewind();
      Call(onLoop);
    }
    if (_over) return;
    // The clamp is needed because the tolerance can put the loop slightly ahead of the time.
    StepTo(loop, arrived ? 1 : std::clamp(time / seconds - loop, 0., 1.));
    // A sequence goes on showing parts that have arrived, but OnEnd comes once.
    if (arrived && !_arrived && !_over) {
      _arrived = true;
      Call(onEnd);
    }
  }

  void Rewind() {
    _begun = false;
    _arrived = false;
    _loop = 0;
    _startedAt = Now();
    if (onRewind) onRewind();
  }
  void Kill() {
    // Marked first, since what follows can lead back here.
    if (std::exchange(_over, true)) return;
    _life.End();
    Subscription(std::move(_frame)).End();  // lets go of this
    if (onOver) onOver();
    Call(onKill);
    if (_finished) Tell(*_finished);
  }
  void Complete() {
    // The delay counts as past, so OnStart, the remaining loops and OnEnd all come now, before
    // OnKill.
    if (loops >= 0) Show(Duration());
    Kill();
  }
  void Pause() {
    if (!_pausedAt) _pausedAt = Now();
  }
  void Resume() {
    // Paused at 2 and resumed at 5, a start of 1 becomes 4: one second has elapsed either way.
    if (_pausedAt) _startedAt += Now() - *_pausedAt;
    _pausedAt.reset();
  }

  // An endless one counts as a single loop.
  double Duration() const { return delay + seconds * std::max(1, loops); }
  bool Over() const { return _over; }
  bool Paused() const { return _pausedAt.has_value(); }

  Observable<Unit> Finished() {
    if (!_finished) {
      // Replays, so that whoever subscribes after the end still hears of it.
      _finished = ReplaySubject<Unit>(1);
      if (_over) Tell(*_finished);
    }
    return *_finished;
  }

  double seconds;
  Ease ease = Ease::OutQuad;
  std::optional<Curve> curve;
  double delay = 0;
  int loops = 1;
  bool swings = false;
  bool realTime = false;
  std::function<void()> onStart;
  std::function<void()> onLoop;
  std::function<void()> onEnd;
  std::function<void()> onKill;
  std::function<void()> onRewind;  // of sequences: for their parts
  std::function<void()> onOver;

 private:
  double Now() const { return realTime ? Scheduler::Current().RealTime() : Scheduler::Current().Time(); }

  void OnFrame() {
    if (_pausedAt) return;
    // The delay and all loops count: three loops of 0.8 seconds are too long to stir.
    if (loops >= 0 && Duration() <= LongestStir && Game::Running()) Single<Rest>().Stir();
    // Kill drops the subscription that holds this run, so another reference must last until the
    // method returns.
    const std::shared_ptr<Run> alive = shared_from_this();
    Show(Now() - _startedAt);
    if (_arrived) Kill();
  }
  void StepTo(int loop, double part) {
    // Time is turned back, not the value, so the easing is mirrored as well.
    const auto t = static_cast<float>(swings && loop % 2 == 1 ? 1 - part : part);
    Guard(
        nullptr, [&] { _step(curve ? curve->At(t * curve->Duration()) : Eased(ease, t)); }, "In a tween");
  }
  void Tell(const ReplaySubject<Unit>& finished) const {
    if (_arrived) finished.Next();
    finished.Complete();
  }

  std::function<void(float)> _step;
  Subscription _frame;
  Subscription _life;
  double _startedAt = 0;
  std::optional<double> _pausedAt;
  int _loop = 0;
  bool _begun = false;
  bool _arrived = false;
  bool _over = false;
  std::optional<ReplaySubject<Unit>> _finished;
};

Tween Tween::Make(Lifetime& lifetime, double seconds, std::function<void(float)> step) {
  auto run = std::make_shared<Run>(seconds, std::move(step));
  run->Begin(lifetime);
  return Tween(std::move(run));
}

Tween& Tween::With(Ease ease) {
  if (_run) _run->ease = ease;
  return *this;
}
Tween& Tween::With(Curve curve) {
  if (_run) _run->curve = std::move(curve);
  return *this;
}
Tween& Tween::After(double seconds) {
  if (_run) _run->delay = seconds;
  return *this;
}
Tween& Tween::Loops(int count) {
  if (_run) _run->loops = count;
  return *this;
}
Tween& Tween::Swings(int count) {
  if (_run) _run->swings = true;
  return Loops(count);
}
Tween& Tween::InRealTime() {
  if (_run) {
    _run->realTime = true;
    // The start was read from the other clock and must be taken anew.
    _run->Rewind();
  }
  return *this;
}
Tween& Tween::OnStart(std::function<void()> call) {
  if (_run) _run->onStart = std::move(call);
  return *this;
}
Tween& Tween::OnLoop(std::function<void()> call) {
  if (_run) _run->onLoop = std::move(call);
  return *this;
}
Tween& Tween::OnEnd(std::function<void()> call) {
  if (_run) _run->onEnd = std::move(call);
  return *this;
}
Tween& Tween::OnKill(std::function<void()> call) {
  if (_run) _run->onKill = std::move(call);
  return *this;
}

void Tween::Kill() {
  // A callback may reassign or destroy this handle; the copy keeps the run until Kill is through.
  if (const std::shared_ptr<Run> run = _run) run->Kill();
}
void Tween::Complete() {
  if (const std::shared_ptr<Run> run = _run) run->Complete();
}
void Tween::Pause() {
  if (Running()) _run->Pause();
}
void Tween::Resume() {
  if (Running()) _run->Resume();
}
void Tween::Restart() {
  if (Running()) _run->Rewind();
}

bool Tween::Running() const { return _run && !_run->Over(); }
bool Tween::Paused() const { return Running() && _run->Paused(); }

Observable<Unit> Tween::Finished() const { return _run ? _run->Finished() : Observable<Unit>(); }

Tween CallAfter(Lifetime& lifetime, double seconds, std::function<void()> call) {
  // Even with 0 seconds the call waits for a frame.
  return Tween::Make(lifetime, seconds, [](float) {}).OnEnd(std::move(call));
}

class Sequence::Parts {
 public:
  struct Part {
    double start;
    std::shared_ptr<Tween::Run> run;
  };

  void Add(double start, const Tween& tween) {
    if (!tween._run) return;
    tween._run->BelongToSequence();
    parts.push_back({start, tween._run});
    last = start;
    // The length is read here, so a delay or loops must be set before the tween is added.
    duration = std::max(duration, start + tween._run->Duration());
  }
  void Show(double time) {
    // Before its start a part gets a negative time and ignores it, unless it had begun: on the way
    // back it then stays at its first value.
    for (const Part& part : parts) part.run->Show(time - part.start);
  }

  std::vector<Part> parts;
  double last = 0;  // where the latest part starts
  double duration = 0;
};

Sequence::Sequence(Lifetime& lifetime) : _lifetime(lifetime), _parts(std::make_shared<Parts>()) {}

Sequence& Sequence::Then(Tween tween) { return At(_parts->duration, std::move(tween)); }
Sequence& Sequence::Together(Tween tween) { return At(_parts->last, std::move(tween)); }
Sequence& Sequence::At(double seconds, Tween tween) {
  _parts->Add(seconds, tween);
  return *this;
}
Sequence& Sequence::Wait(double seconds) {
  // Only moves the end, where Then adds: after 0.2 seconds and a wait of 1.5, the next starts at
  // 1.7.
  _parts->duration += seconds;
  return *this;
}
Sequence& Sequence::Call(std::function<void()> call) { return Then(CallAfter(_lifetime, 0, std::move(call))); }

double Sequence::Duration() const { return _parts->duration; }

Tween Sequence::Play() {
  const std::shared_ptr<Parts> parts = _parts;
  Tween tween = Tween::Make(_lifetime, parts->duration,
                            [parts](float t) { parts->Show(t == 1 ? parts->duration : t * parts->duration); });
  // The parts have their own easing; the default OutQuad would distort their times.
  tween.With(Ease::Linear);
  tween._run->onRewind = [parts] {
    for (const Parts::Part& part : parts->parts) part.run->Rewind();
  };
  // Without frames of their own, parts that have arrived can't end themselves.
  tween._run->onOver = [parts] {
    for (const Parts::Part& part : parts->parts) part.run->Kill();
  };
  return tween;
}

}  // namespace Engine
