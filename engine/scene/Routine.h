#pragma once

#include <concepts>
#include <coroutine>
#include <cstdint>
#include <exception>
#include <type_traits>
#include <utility>

#include "engine/rx/Lifetime.h"
#include "engine/rx/Scheduler.h"

namespace Engine {

// What takes frames is a routine: a coroutine that runs at once up to its first wait and then goes on once a frame.
//
//   Routine HubPurchase::Leave() {
//     co_await Frames(2);
//     co_await Until([this] { return !_animating; });
//     co_await _list.Close();      // another routine
//     Object()->Destroy();         // ends this one at its next wait
//   }
//
// Waits: Frames(n), EndOfFrame(), Seconds(s), RealSeconds(s), Until(condition), another Routine or the handle of one
// that runs, and in engine/scene/Waiting.h the first value or the end of an observable.
//
// A routine's parameters are copied into it, references are not what they point at; a lambda's captures are not: Start
// takes the lambda itself.
class Routine;
class RoutineHandle;
class RunningRoutine;

// Something that a routine waits for. It is asked once a frame: in the routine phase, or at the frame's end.
class Waited {
 public:
  virtual bool Over() = 0;
  bool atEndOfFrame = false;
  std::exception_ptr error;  // what asking threw; the routine gets it

 protected:
  ~Waited() = default;
};

class [[nodiscard]] Routine {
 public:
  struct promise_type;
  using Handle = std::coroutine_handle<promise_type>;

  explicit Routine(Handle handle) : _handle(handle) {}
  Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
  Routine& operator=(Routine&&) = delete;
  ~Routine() { Drop(); }

 private:
  friend class RunningRoutine;
  struct Nested;
  void Drop() {
    if (_handle) std::exchange(_handle, nullptr).destroy();
  }

  Handle _handle;
};

// A routine that was started. Copies share it; dropping one stops nothing.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  explicit RoutineHandle(Rx::Held<RunningRoutine> routine) : _routine(std::move(routine)) {}

  // From inside the routine itself: it finishes its step.
  void Stop() const;
  bool Running() const;
  explicit operator bool() const { return Running(); }
  operator Subscription() const;  // for lifetimes

 private:
  Rx::Held<RunningRoutine> _routine;
};

// True at once: it goes on at once.
template <std::predicate F>
class Until {
 public:
  explicit Until(F condition) : condition(std::move(condition)) {}
  F condition;
};

namespace Waiting {

// An awaitable of anything that is asked once a frame.
template <class W>
struct Awaiter {
  W wait;
  bool await_ready() { return wait.OverAtOnce(); }
  void await_suspend(Routine::Handle routine);
  decltype(auto) await_resume() {
    if (wait.error) std::rethrow_exception(wait.error);
    return wait.Result();
  }
};

struct Moment final : Waited {
  explicit Moment(Wait wait) : at(Scheduler::Current().MomentAfter(wait)) {
    atEndOfFrame = wait.unit == Wait::Unit::EndOfFrames;
  }
  bool OverAtOnce() const { return false; }
  bool Over() override { return Scheduler::Current().Reached(at); }
  void Result() const {}
  Scheduler::Moment at;
};

template <class F>
struct Condition final : Waited {
  explicit Condition(F condition) : condition(std::move(condition)) {}
  bool OverAtOnce() { return condition(); }
  bool Over() override { return condition(); }
  void Result() const {}
  F condition;
};

struct Ended {
  RoutineHandle routine;
  bool operator()() const { return !routine.Running(); }
};

}  // namespace Waiting

struct Routine::Nested {
  Routine routine;
  bool await_ready() const { return false; }
  void await_suspend(Handle outer);
  void await_resume();
};

struct Routine::promise_type {
  Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
  std::suspend_always initial_suspend() noexcept { return {}; }
  std::suspend_always final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() { error = std::current_exception(); }

  Waiting::Awaiter<Waiting::Moment> await_transform(Wait wait) { return {Waiting::Moment(wait)}; }
  template <class F>
  Waiting::Awaiter<Waiting::Condition<F>> await_transform(Until<F> until) {
    return {Waiting::Condition<F>(std::move(until.condition))};
  }
  Waiting::Awaiter<Waiting::Condition<Waiting::Ended>> await_transform(RoutineHandle routine) {
    return {Waiting::Condition<Waiting::Ended>({std::move(routine)})};
  }
  Nested await_transform(Routine routine) { return {std::move(routine)}; }
  // What engine/scene/Waiting.h adds.
  template <class W>
  requires std::derived_from<W, Waited> Waiting::Awaiter<W> await_transform(W&& wait) {
    return {std::forward<W>(wait)};
  }

  RunningRoutine* running = nullptr;
  Handle outer;  // that waits for this one
  std::exception_ptr error;
};

// One that was started, with those inside it that it waits for.
class RunningRoutine final : public Rx::Endable {
 public:
  explicit RunningRoutine(Routine routine);

  void Step();  // up to the next wait; what escapes from the routine has ended it
  bool MayGoOn(bool atEndOfFrame);

  void WaitFor(Waited& waited) { _waited = &waited; }
  void Enter(Routine::Handle inner);

 private:
  void OnEnd() override;

  Routine _routine;
  Routine::Handle _innermost;
  Waited* _waited = nullptr;
  bool _stepping = false;
};

template <class W>
void Waiting::Awaiter<W>::await_suspend(Routine::Handle routine) {
  routine.promise().running->WaitFor(wait);
}

// Holds the lambda itself as long as its routine runs.
template <class F>
Routine KeepAlive(F callable) {
  co_await callable();
}

}  // namespace Engine
