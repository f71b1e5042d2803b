#pragma once

#include <cstdint>
#include <exception>
#include <functional>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/rx/Counted.h"
#include "engine/rx/Scheduler.h"

// The untyped core. A Source is what an observable points at; subscribing to it makes a chain of Stages, one for each
// operator, through which values travel as pointers. Both have their subclasses in source files only: an operator with
// a callable brings one small function that knows the types.
namespace Engine::Rx {

// One operator at work for one subscription. Whatever is above holds what is below it; what is below knows what is
// above only to end it. Whoever calls a stage holds it meanwhile.
class Stage : public Task {
 public:
  explicit Stage(Held<Stage> below);
  ~Stage() override;

  // From above. Nothing comes through after an error, a completion or the end. None of them throws.
  void Next(const void* value);
  void Fail(const std::exception_ptr& error);
  void Complete();
  bool Closed() const { return _closed || Ended(); }

  // For the function of an operator.
  void Pass(const void* value) { _below->Next(value); }
  void Finish();  // completes everything below although more might come from above
  virtual void* State() { return nullptr; }

  void Run() override {}

 protected:
  virtual void OnNext(const void* value) = 0;
  virtual void OnFail(const std::exception_ptr& error) { _below->Fail(error); }
  virtual void OnComplete() { _below->Complete(); }
  virtual void OnAbandoned() {}                            // what was above has gone without a word
  virtual void OnThrown(const std::exception_ptr& error);  // by OnFail or OnComplete
  void OnEnd() override;                                   // from below: nothing is wanted any more
  const Held<Stage>& Below() const { return _below; }
  bool ClosedFromAbove() const { return _closed; }

 private:
  const Held<Stage> _below;  // none for the last one
  Stage* _above = nullptr;
  bool _closed = false;
};

class Source : public Counted {
 public:
  // Makes the chain above `below` and sets it going. Values may come before this returns.
  virtual void Start(const Held<Stage>& below) = 0;
};

// An empty source completes at once; an exception becomes the error of this subscription.
void Start(Source* source, const Held<Stage>& below);

// The function of an operator or a handler, and its packed callable, whose hold goes with it.
struct Function {
  using Call = void (*)(void* callable, const void* value, Stage& stage);

  Call call = nullptr;
  Box* callable = nullptr;
};

using Equality = bool (*)(const void* a, const void* b);

template <class T>
bool AreEqual(const void* a, const void* b) {
  return *static_cast<const T*>(a) == *static_cast<const T*>(b);
}

// An operator that doesn't look into values: one untyped function makes it.
struct Operation {
  Source* (*make)(Source* source, const Operation& operation, const ValueType& type);
  Wait wait = Frames(0);
  std::int64_t count = 0;
};

template <class T>
inline constexpr bool IsTuple = false;
template <class... Elements>
inline constexpr bool IsTuple<std::tuple<Elements...>> = true;
template <class A, class B>
inline constexpr bool IsTuple<std::pair<A, B>> = true;

// Calls with the value, with the elements of a tuple one by one, or with nothing: whichever the callable takes.
template <class F, class T>
decltype(auto) Call(F&& callable, const T& value) {
  if constexpr (std::is_member_pointer_v<std::remove_cvref_t<F>>) {
    return std::invoke(callable, value);
  } else if constexpr (requires { callable(value); }) {
    return callable(value);
  } else if constexpr (IsTuple<T> && !requires { callable(); }) {
    return std::apply(callable, value);
  } else {
    return callable();
  }
}

template <class F, class T>
using ResultOf = std::remove_cvref_t<decltype(Call(std::declval<F&>(), std::declval<const T&>()))>;

}  // namespace Engine::Rx
