#pragma once

#include <exception>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/rx/Operators.h"
#include "engine/scene/Game.h"

// Observables in routines, and routines as observables:
//
//   const HubBuy reply = co_await First(RequestBuyHub(iata));   // the first value; an error is thrown here
//   co_await Finished(popup->Closing());                        // the completion
//
// What has happened already doesn't wait. Else the routine goes on in the next step of all routines.
namespace Engine {
namespace Waiting {

class OnStream : public Waited {
 public:
  bool Over() final { return _over; }

 protected:
  OnStream() = default;
  OnStream(OnStream&&) noexcept {}  // only before it listens
  ~OnStream() { _subscription.End(); }

  bool Listen(Subscription subscription) {
    _subscription = std::move(subscription);
    if (_over) _subscription.End();
    return _over;
  }
  void SetOver(std::exception_ptr failure = nullptr) {
    if (std::exchange(_over, true)) return;
    error = std::move(failure);
    _subscription.End();
  }

 private:
  Subscription _subscription;
  bool _over = false;
};

template <class T>
class FirstValue final : public OnStream {
 public:
  explicit FirstValue(Observable<T> source) : _source(std::move(source)) {}

  bool OverAtOnce() {
    return Listen(_source.Subscribe(
        [this](const T& value) {
          if (!_value) _value = value;
          SetOver();
        },
        [this](const std::exception_ptr& failure) { SetOver(failure); }, [this] { SetOver(); }));
  }
  T Result() {
    if (!_value) throw std::runtime_error("The stream has completed without a value");
    return std::move(*_value);
  }

 private:
  Observable<T> _source;
  std::optional<T> _value;
};

template <class T>
class Completion final : public OnStream {
 public:
  explicit Completion(Observable<T> source) : _source(std::move(source)) {}

  bool OverAtOnce() {
    return Listen(_source.Subscribe([] {}, [this](const std::exception_ptr& failure) { SetOver(failure); },
                                    [this] { SetOver(); }));
  }
  void Result() const {}

 private:
  Observable<T> _source;
};

}  // namespace Waiting

template <class T>
Waiting::FirstValue<T> First(const Observable<T>& source) {
  return Waiting::FirstValue<T>(source);
}
template <class T>
Waiting::Completion<T> Finished(const Observable<T>& source) {
  return Waiting::Completion<T>(source);
}

// Each subscription starts make(observer) anew, and stops it when it ends. The stream completes when the routine does.
template <class T, class F>
Observable<T> FromRoutine(F make) {
  return Create<T>([make = std::move(make)](const Observer<T>& observer, Lifetime& lifetime) {
    const auto run = [](F make, Observer<T> observer) -> Routine {
      std::exception_ptr error;
      try {
        co_await make(observer);
      } catch (...) {
        error = std::current_exception();
      }
      error ? observer.Fail(error) : observer.Complete();
    };
    lifetime.Add(Game::Current().Start(run(make, observer)));
  });
}
// Says that make() has ended.
template <class F>
Observable<Unit> FromRoutine(F make) {
  return FromRoutine<Unit>([make = std::move(make)](Observer<Unit> observer) -> Routine {
    co_await make();
    observer.Next();
  });
}

}  // namespace Engine
