/*
 * Connects a source to the stage at the bottom of its chain, which either calls handlers or
 * forwards to an observer. Both ways of subscribing meet in Begin, which ties the subscription to
 * a lifetime and then starts the source. The bottom stages have nothing below them, so they call
 * End themselves after an error or a completion.
 */
#include "engine/base/Log.h"
#include "engine/rx/Observable.h"
#include "engine/rx/Piped.h"

namespace Engine::Rx {
namespace {

// The end of a chain: the handlers of the game.
class Last : public Stage {
 public:
  Last(Function next, Function error, Function completed)
      : Stage(nullptr), _next(next), _error(error), _completed(completed) {}

  const void* Handler() const { return _next.Content(); }

 private:
  void OnNext(const void* value) override { Handle(_next, value); }
  void OnFail(const std::exception_ptr& error) override {
    if (_error) {
      Handle(_error, &error);
    } else {
      LogException(error, "An error that nobody handles");
    }
    End();
  }
  void OnComplete() override {
    // Completion has no value, but a Callee takes a pointer to one, so it gets a Unit.
    const Unit unit;
    Handle(_completed, &unit);
    End();
  }
  void OnAbandoned() override { End(); }
  void OnEnd() override {
    Stage::OnEnd();
    _next = _error = _completed = {};
  }

  // What a handler throws is logged here and doesn't end the stream: the next value calls the
  // handler again.
  void Handle(const Callee& handler, const void* value) {
    try {
      if (handler) handler(value, *this);
    } catch (...) {
      LogException(std::current_exception(), "In the handler of a stream");
    }
  }

  Callee _next;
  Callee _error;
  Callee _completed;
};

// The end of a chain whose values go on to an observer.
class Relay : public Stage {
 public:
  explicit Relay(Held<Stage> observer) : Stage(nullptr), _observer(std::move(observer)) {}

 private:
  void OnNext(const void* value) override { _observer->Next(value); }
  void OnFail(const std::exception_ptr& error) override {
    _observer->Fail(error);
    End();
  }
  void OnComplete() override {
    _observer->Complete();
    End();
  }
  void OnAbandoned() override { End(); }

  const Held<Stage> _observer;
};

Subscription Begin(Source* source, Lifetime* lifetime, const Held<Stage>& last) {
  Subscription subscription(last);
  const bool tooLate = lifetime && lifetime->Ended();
  // Must come before Start: a source may deliver at once, and a handler may then end the lifetime.
  if (lifetime && !tooLate) lifetime->Add(subscription);
  Start(source, last);
  // Even with an ended lifetime the source is started first; the subscription ends right after.
  if (tooLate) subscription.End();
  return subscription;
}

}  // namespace

Subscription Subscribe(Source* source, Lifetime* lifetime, Function next, Function error, Function completed) noexcept {
  return Begin(source, lifetime, New<Last>(next, error, completed));
}

// Null when the chain ends in a Relay, which has no handler of its own.
const void* RunningHandler(const Subscription& subscription) {
  const auto* last = dynamic_cast<const Last*>(subscription.Thing().Get());
  return last ? last->Handler() : nullptr;
}

Subscription Subscribe(Source* source, Lifetime* lifetime, Held<Stage> observer) noexcept {
  return Begin(source, lifetime, New<Relay>(std::move(observer)));
}

}  // namespace Engine::Rx
