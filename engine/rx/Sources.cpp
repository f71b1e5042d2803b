/*
 * Makes the streams that others build on: from fixed values, an error, a callable, a clock, the
 * frames or a worker. Each factory packs its settings into a Source, and where a Start needs a
 * stage it makes a new one for that subscriber, so two subscribers to one timer wait separately.
 * Some sources speak before Start returns; the others leave a stage or a job with the current
 * Scheduler, whose later call sends the values down.
 */
#include "engine/rx/Operators.h"
#include "engine/rx/Piped.h"

// Where values come from.
namespace Engine {
namespace Rx {
namespace {

class StartWithSource : public Source {
 public:
  StartWithSource(Source* source, Held<Box> values, void (*pass)(void* values, Stage& below))
      : _source(source), _values(std::move(values)), _pass(pass) {}

  void Start(const Held<Stage>& below) override {
    // If these values close the subscriber, Rx::Start returns without touching the source. A null
    // source completes right after them, which is how Merge makes a stream of a plain list.
    _pass(_values->Content(), *below);
    Rx::Start(_source.Get(), below);
  }

 private:
  const Held<Source> _source;
  const Held<Box> _values;
  void (*const _pass)(void* values, Stage& below);
};

class NeverSource : public Source {
 public:
  void Start(const Held<Stage>& below) override { New<Rooted>(below); }
};

class FailSource : public Source {
 public:
  explicit FailSource(std::exception_ptr error) : _error(std::move(error)) {}
  void Start(const Held<Stage>& below) override { below->Fail(_error); }

 private:
  const std::exception_ptr _error;
};

class DeferSource : public Source {
 public:
  explicit DeferSource(Chooser chooser) : _choose(chooser.choose), _callable(Held<Box>::Adopt(chooser.callable)) {}

  // Asks the callable anew for each subscriber. What it throws is caught by Rx::Start and becomes
  // that subscriber's error.
  void Start(const Held<Stage>& below) override {
    const Unit nothing;
    const auto source = Held<Source>::Adopt(_choose(ContentOf(_callable), &nothing));
    Rx::Start(source.Get(), below);
  }

 private:
  Source* (*const _choose)(void* callable, const void* value);
  const Held<Box> _callable;
};

class CreateSource : public Source {
 public:
  using Call = void (*)(void* callable, Held<Stage> observer, Lifetime& lifetime);

  CreateSource(Held<Box> callable, Call call) : _callable(std::move(callable)), _call(call) {}

  void Start(const Held<Stage>& below) override {
    // The lifetime is a part of the stage, so what the callable ties to it ends together with this
    // one subscription.
    const auto observer = New<Observed>(below);
    _call(ContentOf(_callable), observer, observer->lifetime);
  }

 private:
  class Observed : public Rooted {
   public:
    using Rooted::Rooted;
    Lifetime lifetime;

   private:
    void OnEnd() override {
      lifetime.End();
      Rooted::OnEnd();
    }
  };

  const Held<Box> _callable;
  const Call _call;
};

class TimerStage : public PassingStage {
 public:
  using PassingStage::PassingStage;

  void Run() override {
    const Unit now;
    Next(&now);
    Complete();
  }
};

// True for 0 or -1 seconds: such a wait runs inside Start. In another unit even a zero wait goes
// through the scheduler.
bool OverAlready(Wait wait) {
  return wait.amount <= 0 && (wait.unit == Wait::Unit::Seconds || wait.unit == Wait::Unit::RealSeconds);
}

class TimerSource : public Source {
 public:
  explicit TimerSource(Wait wait) : _wait(wait) {}

  void Start(const Held<Stage>& below) override {
    const auto timer = New<TimerStage>(below);
    if (OverAlready(_wait)) return timer->Run();
    Scheduler& scheduler = Scheduler::Current();
    scheduler.Add(scheduler.MomentAfter(_wait), timer);
  }

 private:
  const Wait _wait;
};

class IntervalStage : public PassingStage {
 public:
  IntervalStage(Held<Stage> below, Wait first, Wait period)
      : PassingStage(std::move(below)), _next(Scheduler::Current().MomentAfter(first)), _period(period) {}

  // All beats that a slow frame has missed come together, but not those of a night's sleep.
  void Run() override {
    constexpr double longestCatchUp = 1;
    Scheduler& scheduler = Scheduler::Current();
    // Example: due at 100, woken at 28900, with a period of 0.3. The due time moves to 28899, so
    // four beats come (28899, .3, .6 and .9) instead of some 96000.
    if (_next.unit == Wait::Unit::RealSeconds) _next.at = std::max(_next.at, scheduler.RealTime() - longestCatchUp);
    // Example: due at 10 with a period of 0.25 and the clock at 10.6. Beats 10, 10.25 and 10.5 are
    // passed on and 10.75 is waited for. A subscriber may end the stream during a beat, hence the
    // look at Closed. A period of zero would never leave the loop, so it gets one beat for each
    // Run.
    do {
      const std::int64_t count = _count++;
      Next(&count);
      // The first wait and the period may have different units, which can't be added: the period
      // then counts from the present moment in its own unit.
      if (_next.unit != _period.unit) _next = scheduler.Now(_period.unit);
      _next.at += _period.amount;
    } while (!Closed() && _period.amount > 0 && scheduler.Reached(_next));
    if (!Closed()) WaitForNext();
  }
  void WaitForNext() { Scheduler::Current().Add(_next, Held<Stage>(this)); }

 private:
  Scheduler::Moment _next;
  const Wait _period;
  std::int64_t _count = 0;
};

class IntervalSource : public Source {
 public:
  IntervalSource(Wait first, Wait period) : _first(first), _period(period) {}

  void Start(const Held<Stage>& below) override {
    const auto interval = New<IntervalStage>(below, _first, _period);
    // Beat 0 then reaches the subscriber before Start returns.
    if (OverAlready(_first)) {
      interval->Run();
    } else {
      interval->WaitForNext();
    }
  }

 private:
  const Wait _first;
  const Wait _period;
};

// Never completes by itself: it passes a Unit at each Run until it is closed.
class BeatStage : public PassingStage {
 public:
  using PassingStage::PassingStage;

  void Run() override {
    const Unit now;
    Next(&now);
  }
};

class BeatSource : public Source {
 public:
  // The member function chooses the list of the scheduler, so one class serves both frames and
  // fixed steps.
  explicit BeatSource(void (Scheduler::*add)(Held<Task>)) : _add(add) {}
  void Start(const Held<Stage>& below) override { (Scheduler::Current().*_add)(New<BeatStage>(below)); }

 private:
  void (Scheduler::*const _add)(Held<Task>);
};

// The stage waits on the main thread: only the callable and its result ever meet the worker.
class WorkerJob : public Scheduler::Job {
 public:
  using Call = Box* (*)(void* callable);

  WorkerJob(Held<Box> callable, Call work, Held<Stage> stage)
      : _callable(std::move(callable)), _work(work), _stage(std::move(stage)) {}

  void Work() override { _result = _work(ContentOf(_callable)); }
  void Done(const std::exception_ptr& error) override {
    // After an error there may be no result, so this has to come before the look into the box.
    if (error) return _stage->Fail(error);
    _stage->Next(_result->Content());
    _stage->Complete();
  }

 private:
  // The job owns the result until here, so the pointer given to Next stays good throughout that
  // call.
  ~WorkerJob() override { Box::Release(_result); }

  const Held<Box> _callable;
  const Call _work;
  const Held<Stage> _stage;
  Box* _result = nullptr;
};

class WorkerSource : public Source {
 public:
  WorkerSource(Held<Box> callable, WorkerJob::Call work) : _callable(std::move(callable)), _work(work) {}

  void Start(const Held<Stage>& below) override {
    // The job is made here and not in the factory, so the work is done once for each subscription.
    Scheduler::Current().RunBesideFrames(New<WorkerJob>(_callable, _work, New<PassingStage>(below)));
  }

 private:
  const Held<Box> _callable;
  const WorkerJob::Call _work;
};

}  // namespace

// Takes over the hold on the values and hands its caller the hold on the new source, as the
// factories below do with theirs.
Source* StartWith(Source* source, Box* values, void (*pass)(void* values, Stage& below)) noexcept {
  return New<StartWithSource>(source, Held<Box>::Adopt(values), pass).HandOver();
}

Source* Never() noexcept { return New<NeverSource>().HandOver(); }

Source* Fail(std::exception_ptr error) noexcept { return New<FailSource>(std::move(error)).HandOver(); }

Source* Defer(Chooser chooser) noexcept { return New<DeferSource>(chooser).HandOver(); }

Source* Create(Box* callable, void (*call)(void* callable, Held<Stage> observer, Lifetime& lifetime)) noexcept {
  return New<CreateSource>(Held<Box>::Adopt(callable), call).HandOver();
}

Source* OnWorker(Box* callable, Box* (*work)(void* callable)) noexcept {
  return New<WorkerSource>(Held<Box>::Adopt(callable), work).HandOver();
}

}  // namespace Rx

Observable<Unit> Timer(Wait wait) { return Observable<Unit>(Rx::New<Rx::TimerSource>(wait).HandOver()); }

// The first beat comes after one whole period, not at once.
Observable<std::int64_t> Interval(Wait period) { return Interval(period, period); }

Observable<std::int64_t> Interval(Wait first, Wait period) {
  return Observable<std::int64_t>(Rx::New<Rx::IntervalSource>(first, period).HandOver());
}

Observable<Unit> EveryFrame() {
  return Observable<Unit>(Rx::New<Rx::BeatSource>(&Scheduler::AddEveryFrame).HandOver());
}

Observable<Unit> EveryFixedStep() {
  return Observable<Unit>(Rx::New<Rx::BeatSource>(&Scheduler::AddEveryFixedStep).HandOver());
}

}  // namespace Engine
