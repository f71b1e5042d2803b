#pragma once

#include <cstddef>
#include <exception>
#include <limits>
#include <type_traits>
#include <utility>

#include "engine/rx/Hub.h"
#include "engine/rx/Lifetime.h"
#include "engine/rx/Stage.h"

namespace Engine {

// The value of a stream that only says when.
struct Unit {
  bool operator==(const Unit&) const = default;
};

// Where values can be pushed to. Copies push to the same place; what comes after the end is dropped.
template <class T>
class Observer {
 public:
  explicit Observer(Rx::Held<Rx::Stage> stage) : _stage(std::move(stage)) {}

  void Next(const T& value) const { Stage()->Next(&value); }
  void Next() const requires std::is_same_v<T, Unit> { Next(Unit()); }
  void Fail(const std::exception_ptr& error) const { Stage()->Fail(error); }
  void Complete() const { Stage()->Complete(); }
  bool Closed() const { return _stage->Closed(); }

  Rx::Held<Rx::Stage> Stage() const { return _stage; }

 private:
  Rx::Held<Rx::Stage> _stage;
};

namespace Rx {

template <class T, class F>
void CallHandler(void* callable, const void* value, Stage&) {
  Call(Unpack<F>(callable), *static_cast<const T*>(value));
}
template <class T, class F>
Function HandlerOf(F&& callable) {
  return {&CallHandler<T, std::decay_t<F>>, Pack(std::forward<F>(callable))};
}

Subscription Subscribe(Source* source, Lifetime* lifetime, Function next = {}, Function error = {},
                       Function completed = {}) noexcept;
Subscription Subscribe(Source* source, Lifetime* lifetime, Held<Stage> observer) noexcept;
// The value handler of such a subscription, as it was packed. None once it has ended.
const void* RunningHandler(const Subscription& subscription);

template <class T>
Subscription SubscribeWith(Source* source, Lifetime* lifetime) {
  return Subscribe(source, lifetime);
}
template <class T, class Next>
Subscription SubscribeWith(Source* source, Lifetime* lifetime, Next&& next) {
  return Subscribe(source, lifetime, HandlerOf<T>(std::forward<Next>(next)));
}
template <class T, class Next, class Error>
Subscription SubscribeWith(Source* source, Lifetime* lifetime, Next&& next, Error&& error) {
  return Subscribe(source, lifetime, HandlerOf<T>(std::forward<Next>(next)),
                   HandlerOf<std::exception_ptr>(std::forward<Error>(error)));
}
template <class T, class Next, class Error, class Completed>
Subscription SubscribeWith(Source* source, Lifetime* lifetime, Next&& next, Error&& error, Completed&& completed) {
  return Subscribe(source, lifetime, HandlerOf<T>(std::forward<Next>(next)),
                   HandlerOf<std::exception_ptr>(std::forward<Error>(error)),
                   HandlerOf<Unit>(std::forward<Completed>(completed)));
}

}  // namespace Rx

// Values over time, then perhaps one completion or one error. Cheap to copy; nothing happens until it is subscribed to.
//
//   _search.Texts() | Debounce(Frames(1)) | Map(ToLowerCase) |
//       Subscribe(Lifetime(), [this](const std::string& text) { ... });
//
// Handlers are for values, errors (a std::exception_ptr) and the completion, in this order; the later ones may be left
// out. Any of them may take no argument, and one for tuples may take the elements one by one. An error without a
// handler is logged. So is what a handler throws, and then the subscription lives on.
template <class T>
class Observable {
 public:
  Observable() = default;  // completes at once
  explicit Observable(Rx::Source* made) : _source(Rx::Held<Rx::Source>::Adopt(made)) {}

  // An ended lifetime still hears what the source says at subscription, such as the current value, and no more.
  template <class... Handlers>
  Subscription Subscribe(Lifetime& lifetime, Handlers&&... handlers) const {
    return Rx::SubscribeWith<T>(Source(), &lifetime, std::forward<Handlers>(handlers)...);
  }
  Subscription Subscribe(Lifetime& lifetime, Observer<T> observer) const {
    return Rx::Subscribe(Source(), &lifetime, observer.Stage());
  }
  // Without a lifetime it goes on until the source has gone, or the returned subscription is ended.
  template <class... Handlers>
  Subscription Subscribe(Handlers&&... handlers) const {
    return Rx::SubscribeWith<T>(Source(), nullptr, std::forward<Handlers>(handlers)...);
  }
  Subscription Subscribe(Observer<T> observer) const { return Rx::Subscribe(Source(), nullptr, observer.Stage()); }

  Rx::Source* Source() const { return _source.Get(); }

 private:
  Rx::Held<Rx::Source> _source;
};

// An operator is anything that takes an observable: `source | WithLoading()` calls what WithLoading() returned.
template <class T, class Operator>
auto operator|(const Observable<T>& source, Operator&& apply) -> decltype(apply(source)) {
  return apply(source);
}
template <class T>
Observable<T> operator|(const Observable<T>& source, const Rx::Operation& operation) {
  return Observable<T>(operation.make(source.Source(), operation, Rx::ValueTypeOf<T>));
}

// source | Subscribe(...) is source.Subscribe(...), to end a sentence with.
template <class... Handlers>
auto Subscribe(Lifetime& lifetime, Handlers&&... handlers) {
  return [&lifetime, ... handlers = std::forward<Handlers>(handlers)]<class T>(const Observable<T>& source) {
    return source.Subscribe(lifetime, handlers...);
  };
}
template <class... Handlers>
auto Subscribe(Handlers&&... handlers) {
  return [... handlers = std::forward<Handlers>(handlers)]<class T>(const Observable<T>& source) {
    return source.Subscribe(handlers...);
  };
}

// An observable that is told what to say. Copies share it.
template <class T>
class Subject : public Observable<T> {
 public:
  Subject() : Subject(Rx::Hub::Make()) {}

  void Next(const T& value) const { Hub()->Next(&value); }
  void Next() const requires std::is_same_v<T, Unit> { Next(Unit()); }
  void Fail(const std::exception_ptr& error) const { Hub()->Fail(error); }
  void Complete() const { Hub()->Complete(); }
  bool Closed() const { return Hub()->Closed(); }
  bool Listened() const { return Hub()->Listened(); }

 protected:
  explicit Subject(Rx::Hub* made) : Observable<T>(made) {}

 private:
  Rx::Held<Rx::Hub> Hub() const { return Rx::Held<Rx::Hub>(static_cast<Rx::Hub*>(this->Source())); }
};

// Tells newcomers the latest values first: at most `count`, and none older than `window`.
template <class T>
class ReplaySubject : public Subject<T> {
 public:
  explicit ReplaySubject(std::size_t count = std::numeric_limits<std::size_t>::max(), std::optional<Wait> window = {})
      : Subject<T>(Rx::Hub::MakeReplay(Rx::ValueTypeOf<T>, count, window)) {}
};

}  // namespace Engine
