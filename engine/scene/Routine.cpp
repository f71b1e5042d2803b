/*
 * Runs a started coroutine, and the ones it awaits inside it, one frame at a time. MayGoOn asks
 * the current wait, and Step then resumes the innermost coroutine until something waits again or
 * the outermost one has finished.
 */
#include "engine/scene/Routine.h"

namespace Engine {

void Routine::Nested::await_suspend(Handle outer) {
  Handle inner = routine._handle;
  inner.promise().outer = outer;
  // Nothing is resumed here: with _waited still null, the loop in Step goes round and resumes the
  // inner one.
  outer.promise().running->Enter(inner);
}

void Routine::Nested::await_resume() {
  if (const std::exception_ptr error = routine._handle.promise().error) std::rethrow_exception(error);
}

RunningRoutine::RunningRoutine(Routine routine) : _routine(std::move(routine)) { Enter(_routine._handle); }

void RunningRoutine::Enter(Routine::Handle inner) {
  inner.promise().running = this;
  _innermost = inner;
}

void RunningRoutine::Step() {
  const Rx::Held<RunningRoutine> alive(this);
  std::exception_ptr error;
  _waited = nullptr;
  _stepping = true;
  while (!_waited && !Ended()) {
    _innermost.resume();
    if (!_innermost.done()) continue;
    const Routine::promise_type& finished = _innermost.promise();
    if (finished.outer) {
      _innermost = finished.outer;
    } else {
      error = finished.error;
      End();
    }
  }
  _stepping = false;
  // OnEnd leaves the coroutine alone during a step, since one that is executing can't be
  // destroyed; this makes up for it.
  if (Ended()) _routine.Drop();
  if (error) std::rethrow_exception(error);
}

bool RunningRoutine::MayGoOn(bool atEndOfFrame) {
  if (Ended() || _waited->atEndOfFrame != atEndOfFrame) return false;
  try {
    return _waited->Over();
  } catch (...) {
    // The answer is true so that Step resumes the routine and await_resume throws this inside it.
    _waited->error = std::current_exception();
    return true;
  }
}

// One that is ended from inside finishes its step first.
void RunningRoutine::OnEnd() {
  if (!_stepping) _routine.Drop();
}

void RoutineHandle::Stop() const {
  if (_routine) Rx::Held<RunningRoutine>(_routine)->End();
}

bool RoutineHandle::Running() const { return _routine && !_routine->Ended(); }

RoutineHandle::operator Subscription() const { return Subscription(Rx::Held<Rx::Endable>(_routine)); }

}  // namespace Engine
