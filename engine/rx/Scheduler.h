#pragma once

#include <cstdint>
#include <exception>
#include <memory>
#include <utility>
#include <vector>

#include "engine/rx/Lifetime.h"

namespace Engine {

// How long to wait. Operators take it, and routines: Debounce(Frames(1)), co_await Seconds(0.5).
struct Wait {
  enum class Unit : std::uint8_t { Frames, EndOfFrames, Seconds, RealSeconds };

  Unit unit;
  double amount;

  bool operator==(const Wait&) const = default;
};

// The frame timers of the n-th frame from now. Frames(0): this frame's if they haven't run yet, else the next ones.
constexpr Wait Frames(int count) { return {Wait::Unit::Frames, static_cast<double>(count)}; }
// The end of the n-th frame from now.
constexpr Wait EndOfFrames(int count) { return {Wait::Unit::EndOfFrames, static_cast<double>(count)}; }
constexpr Wait EndOfFrame() { return EndOfFrames(0); }
// The frame timers of the first frame at which so much time has passed: scaled time, or real time.
constexpr Wait Seconds(double seconds) { return {Wait::Unit::Seconds, seconds}; }
constexpr Wait RealSeconds(double seconds) { return {Wait::Unit::RealSeconds, seconds}; }

namespace Rx {

// What runs when its moment has come, unless it was ended before. It may be scheduled again and again.
class Task : public Endable {
 public:
  virtual void Run() = 0;

 protected:
  void OnEnd() override {}
};

}  // namespace Rx

class Workers;

// Time as operators and routines see it. The frame loop feeds it; whoever waits asks Scheduler::Current().
// Whatever is due together runs in the order in which it was registered; what is registered meanwhile waits its turn.
class Scheduler {
 public:
  // That of the running game: it sets it, and takes it back with nullptr. Reading a missing one throws.
  static Scheduler& Current();
  static void SetCurrent(Scheduler* scheduler);

  Scheduler();
  virtual ~Scheduler();
  Scheduler(const Scheduler&) = delete;
  Scheduler& operator=(const Scheduler&) = delete;

  std::int64_t Frame() const { return _frame; }  // 0 before the first
  double Time() const { return _time; }          // seconds, scaled
  double RealTime() const { return _realTime; }  // seconds
  // The stages, subscriptions and callables that it has seen come and not go: what a screen or a login leaves behind.
  std::int64_t Living() const { return _living; }

  Subscription After(Wait wait, Rx::Callback callback);
  Subscription EveryFrame(Rx::Callback callback);  // with the frame timers, before those that wait
  Subscription EveryFixedStep(Rx::Callback callback);

  // Something that takes too long for a frame. It belongs to the main thread; only Work runs on another.
  class Job : public Rx::Counted {
   public:
    virtual void Work() = 0;
    virtual void Done(const std::exception_ptr& error) = 0;  // with the frame timers, before all others

   private:
    friend class Scheduler;
    bool _finished = false;
    std::exception_ptr _error;
  };
  void RunBesideFrames(Rx::Held<Job> job);
  // Each frame waits for the jobs begun before it, so that every run sees the same frames: for tests and fast clocks.
  void SetWaitsForJobs(bool waits) { _waitsForJobs = waits; }
  bool WaitsForJobs() const { return _waitsForJobs; }

  // For the frame loop, once a frame and in this order. What escapes from a callable is logged and ends only that call.
  void BeginFrame(double time, double realTime);
  void RunFixedStep();    // none, one or several times a frame
  void RunFrameTimers();  // after updates and routines
  void RunEndOfFrame();

  // For operators: the moment at which a wait ends, and a task for that moment.
  struct Moment {
    Wait::Unit unit;
    double at;
    bool operator==(const Moment&) const = default;
  };
  Moment MomentAfter(Wait wait) const;
  Moment Now(Wait::Unit unit) const { return MomentAfter({unit, 0}); }
  bool Reached(Moment moment) const;
  void Add(Moment moment, Rx::Held<Rx::Task> task);
  void AddEveryFrame(Rx::Held<Rx::Task> task);
  void AddEveryFixedStep(Rx::Held<Rx::Task> task);

 private:
  struct Waiting {
    double at;
    std::uint64_t order;
    Rx::Held<Rx::Task> task;
  };
  using Tasks = std::vector<Rx::Held<Rx::Task>>;

  friend class Rx::Counted;
  static void CountLiving(int more) noexcept;  // by the current one, if there is any
  void FinishJobs();
  void RunDue(Wait::Unit unit, std::uint64_t last);
  static void RunAll(Tasks& tasks);

  std::int64_t _frame = 0;
  double _time = 0;
  double _realTime = 0;
  std::int64_t _living = 0;
  std::uint64_t _order = 0;
  std::vector<Waiting> _waiting[4];  // a heap for each unit, the earliest on top
  Tasks _everyFrame;
  Tasks _everyFixedStep;
  std::vector<Rx::Held<Job>> _jobs;
  std::unique_ptr<Workers> _workers;  // made for the first job; ended before the jobs are dropped
  bool _waitsForJobs = false;
};

// For tests: time passes when they say so. It is the current one while it lives.
class ManualScheduler : public Scheduler {
 public:
  ManualScheduler();
  ~ManualScheduler() override;

  void RunFrames(int count, double secondsEach = 1.0 / 30);  // whole frames, their ends included, one fixed step each
};

}  // namespace Engine
