#pragma once

#include <cstddef>
#include <exception>

#include "game/foundation/Engine.h"

// Runs jobs in the order in which they come, at most so many at once.
template <class T>
class ReactiveObservableQueue {
 public:
  explicit ReactiveObservableQueue(std::size_t maxConcurrent) {
    _jobs | Delay(Frames(0)) | Engine::Flatten(maxConcurrent) | Subscribe(_lifetime);
  }

  // The first result of `observable`, or its error. It waits for its turn from the moment of subscription, and runs
  // even if nobody waits for it any more.
  Observable<T> Enqueue(const Observable<T>& observable) const {
    return Create<T>([jobs = _jobs, observable](Observer<T> caller, Lifetime&) {
      jobs.Next(Create<Unit>([=](Observer<Unit> job, Lifetime& lifetime) {
        observable | First() | Finally([=] { job.Complete(); }) |
            Subscribe(
                lifetime, [=](const T& result) { caller.Next(result); },
                [=](const std::exception_ptr& error) { caller.Fail(error); }, [=] { caller.Complete(); });
      }));
    });
  }

 private:
  Subject<Observable<Unit>> _jobs;
  Lifetime _lifetime;
};

// Of a queue that outlives the sentence.
template <class T>
auto WaitInQueue(const ReactiveObservableQueue<T>& queue) {
  return [&queue](const Observable<T>& observable) { return queue.Enqueue(observable); };
}
