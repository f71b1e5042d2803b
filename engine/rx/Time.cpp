/*
 * Delays, thins out, groups or times out the values of a stream. The stages that wait give
 * themselves to the current Scheduler as tasks and do the due work in Run, while
 * FirstThenIgnoreStage just compares moments when a value comes. The functions at the end return
 * an Operation that carries the wait next to a make function without captures, which builds the
 * source later. Batch stands apart because it also needs functions that know the type of the list.
 */
#include <deque>

#include "engine/rx/Operators.h"
#include "engine/rx/Piped.h"

// Streams that wait.
namespace Engine {
namespace Rx {
namespace {

// Each value, and the completion, is one entry in the queue and one task. The wait is constant, so
// tasks fall due in the order of the entries and Run can take the front one. With a wait of 2,
// values at 0 and 0.5 go out at 2 and 2.5.
class DelayStage : public Stage {
 public:
  DelayStage(Held<Stage> below, Wait wait, const ValueType* type)
      : Stage(std::move(below)), _wait(wait), _type(*type) {}

  void Run() override {
    // Taken out before Pass, which may queue more or end this stage and clear the queue; the local
    // reference keeps the box alive meanwhile.
    const Held<Box> value = std::move(_waiting.front());
    _waiting.pop_front();
    if (value) {
      Pass(value->Content());
    } else {
      // Goes straight to the stage below, since this stage's own OnComplete would queue another
      // empty entry.
      Below()->Complete();
    }
  }

 private:
  void OnNext(const void* value) override { Queue(Held<Box>::Adopt(Box::MakeCopy(_type, value))); }
  void OnComplete() override { Queue(nullptr); }
  void OnEnd() override {
    _waiting.clear();
    Stage::OnEnd();
  }

  void Queue(Held<Box> value) {
    Scheduler& scheduler = Scheduler::Current();
    scheduler.Add(scheduler.MomentAfter(_wait), Held<Stage>(this));
    _waiting.push_back(std::move(value));
  }

  const Wait _wait;
  const ValueType& _type;
  std::deque<Held<Box>> _waiting;  // an empty one is the completion
};

class DelayedSubscriptionStage : public PassingStage {
 public:
  using PassingStage::PassingStage;

  void Begin(Source* source, Wait wait) {
    _source = Held<Source>(source);
    Scheduler& scheduler = Scheduler::Current();
    scheduler.Add(scheduler.MomentAfter(wait), Held<Stage>(this));
  }
  // The temporary keeps the source alive until Start returns, though _source is already empty.
  void Run() override { Start(std::exchange(_source, nullptr).Get(), Held<Stage>(this)); }

 private:
  // When the stream ends during the wait, the source is let go without having been started.
  void OnEnd() override {
    _source = nullptr;
    Stage::OnEnd();
  }

  Held<Source> _source;
};

class DelayedSubscription : public Source {
 public:
  DelayedSubscription(Source* source, Wait wait) : _source(source), _wait(wait) {}
  // A new stage for each start, so each subscriber has a wait of its own.
  void Start(const Held<Stage>& below) override { New<DelayedSubscriptionStage>(below)->Begin(_source.Get(), _wait); }

 private:
  const Held<Source> _source;
  const Wait _wait;
};

// Keeps the latest value until it may pass.
class HoldingStage : public Stage {
 public:
  HoldingStage(Held<Stage> below, const ValueType* type) : Stage(std::move(below)), _type(*type) {}

 protected:
  void Keep(const void* value) {
    Store(_latest, _type, value);
    _full = true;
  }
  // The box stays in _latest after its value has gone out, so _full tells whether there is
  // something new. It is cleared before Pass, so a value kept from inside Pass counts as new.
  void LetOut() {
    const Held<Box> value = _latest;
    if (std::exchange(_full, false)) Pass(value->Content());
  }
  // One task at a time, however many values come.
  void WaitUntil(Scheduler::Moment moment) {
    if (!std::exchange(_waiting, true)) Scheduler::Current().Add(moment, Held<Stage>(this));
  }
  void StopWaiting() { _waiting = false; }
  // A value that is still held goes out before the completion and isn't lost.
  void OnComplete() override {
    LetOut();
    Stage::OnComplete();
  }

 private:
  const ValueType& _type;
  Held<Box> _latest;
  bool _full = false;
  bool _waiting = false;
};

// Passes a value once no newer one has come for the length of the wait. A newer value moves _until
// but adds no second task. With a wait of 3 and values at 0 and 2, the task runs at 3, finds
// _until at 5, waits again and passes the second value at 5.
class DebounceStage : public HoldingStage {
 public:
  DebounceStage(Held<Stage> below, Wait wait, const ValueType* type)
      : HoldingStage(std::move(below), type), _wait(wait), _until(Scheduler::Current().MomentAfter(wait)) {}

  void Run() override {
    // Must come first, or WaitUntil below would take the finished task for a pending one and add
    // none.
    StopWaiting();
    if (Scheduler::Current().Reached(_until)) {
      LetOut();
    } else {
      WaitUntil(_until);  // a newer value has come meanwhile
    }
  }

 private:
  void OnNext(const void* value) override {
    Keep(value);
    _until = Scheduler::Current().MomentAfter(_wait);
    WaitUntil(_until);
  }

  const Wait _wait;
  Scheduler::Moment _until;
};

// Passes the latest value at the ticks of a fixed period, counted from when the stage was made.
// Without a new value there is no task, so a quiet stream costs nothing.
class SampleStage : public HoldingStage {
 public:
  SampleStage(Held<Stage> below, Wait period, const ValueType* type)
      : HoldingStage(std::move(below), type), _period(period), _next(Scheduler::Current().MomentAfter(period)) {}

  void Run() override {
    StopWaiting();
    LetOut();
  }

 private:
  void OnNext(const void* value) override {
    Keep(value);
    // Skipped ticks are passed over in whole periods, so the rhythm holds: with a period of 2 and
    // _next at 12, a value at 15 moves it to 14 and then 16. A period of zero would loop forever,
    // hence the check of the amount.
    const Scheduler& scheduler = Scheduler::Current();
    while (_period.amount > 0 && scheduler.Reached(_next)) _next.at += _period.amount;
    WaitUntil(_next);
  }

  const Wait _period;
  Scheduler::Moment _next;
};

// Ignored values don't prolong the silence. With a wait of 5, a value at 0 passes, one at 3 is
// dropped, and one at 6 passes and starts the next silence, until 11.
class FirstThenIgnoreStage : public Stage {
 public:
  FirstThenIgnoreStage(Held<Stage> below, Wait wait) : Stage(std::move(below)), _wait(wait) {}

 private:
  void OnNext(const void* value) override {
    const Scheduler& scheduler = Scheduler::Current();
    if (_deafUntil && !scheduler.Reached(*_deafUntil)) return;
    // Set before Pass, so that a value sent from inside the delivery falls into the silence too.
    _deafUntil = scheduler.MomentAfter(_wait);
    Pass(value);
  }

  const Wait _wait;
  std::optional<Scheduler::Moment> _deafUntil;
};

// The time runs from the making of the stage, so a source that never delivers fails too. A value
// just moves _until; the one task finds out when it runs. With a wait of 5 and a value at 3, it
// runs at 5, waits again and fails the stream at 8.
class TimeoutStage : public Stage {
 public:
  TimeoutStage(Held<Stage> below, Wait wait)
      : Stage(std::move(below)), _wait(wait), _until(Scheduler::Current().MomentAfter(wait)) {
    Scheduler::Current().Add(_until, Held<Stage>(this));
  }

  void Run() override {
    if (Scheduler::Current().Reached(_until)) {
      Fail(std::make_exception_ptr(TimeoutException()));
    } else if (!Closed()) {
      Scheduler::Current().Add(_until, Held<Stage>(this));
    }
  }

 private:
  void OnNext(const void* value) override {
    _until = Scheduler::Current().MomentAfter(_wait);
    Pass(value);
  }

  const Wait _wait;
  Scheduler::Moment _until;
};

// The first value of a list starts the wait, not the subscription, so no empty lists go out. With
// a wait of 2, values at 1, 2.5 and 4 give a list of two at 3 and a list of one at 6.
class BatchStage : public Stage {
 public:
  using MakeList = Box* (*)();
  using AddToList = void (*)(void* list, const void* value);

  BatchStage(Held<Stage> below, Wait wait, MakeList makeList, AddToList add)
      : Stage(std::move(below)), _wait(wait), _makeList(makeList), _add(add) {}

  void Run() override { LetOut(); }

 private:
  void OnNext(const void* value) override {
    if (!_list) {
      _list = Held<Box>::Adopt(_makeList());
      Scheduler& scheduler = Scheduler::Current();
      scheduler.Add(scheduler.MomentAfter(_wait), Held<Stage>(this));
    }
    _add(_list->Content(), value);
  }
  void OnComplete() override {
    LetOut();
    Stage::OnComplete();
  }
  void LetOut() {
    // Moving the list out first lets a value that comes during Pass begin a new one.
    if (const Held<Box> list = std::move(_list)) Pass(list->Content());
  }

  const Wait _wait;
  const MakeList _makeList;
  const AddToList _add;
  Held<Box> _list;
};

}  // namespace

Source* Batch(Source* source, Wait wait, Box* (*makeList)(), void (*add)(void* list, const void* value)) noexcept {
  return Pipe<BatchStage>(source, wait, makeList, add);
}

}  // namespace Rx

namespace {

// An operation whose stage takes the wait, and the type where it keeps values.
template <class S>
Rx::Operation Waiting(Wait wait) {
  return {.make =
              [](Rx::Source* source, const Rx::Operation& operation, const Rx::ValueType& type) {
                // The constructor of the stage decides: those that keep copies of values take the
                // type, and hold it by reference, so it must outlive them.
                if constexpr (std::is_constructible_v<S, Rx::Held<Rx::Stage>, Wait, const Rx::ValueType*>) {
                  return Rx::Pipe<S>(source, operation.wait, &type);
                } else {
                  return Rx::Pipe<S>(source, operation.wait);
                }
              },
          .wait = wait};
}

}  // namespace

Rx::Operation Delay(Wait wait) { return Waiting<Rx::DelayStage>(wait); }

Rx::Operation DelaySubscription(Wait wait) {
  return {.make =
              [](Rx::Source* source, const Rx::Operation& operation, const Rx::ValueType&) {
                return static_cast<Rx::Source*>(Rx::New<Rx::DelayedSubscription>(source, operation.wait).HandOver());
              },
          .wait = wait};
}

Rx::Operation Debounce(Wait wait) { return Waiting<Rx::DebounceStage>(wait); }

Rx::Operation Sample(Wait period) { return Waiting<Rx::SampleStage>(period); }

Rx::Operation FirstThenIgnore(Wait wait) { return Waiting<Rx::FirstThenIgnoreStage>(wait); }

Rx::Operation Timeout(Wait wait) { return Waiting<Rx::TimeoutStage>(wait); }

}  // namespace Engine
