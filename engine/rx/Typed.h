/*
 * Bridges typed callables and the untyped core, where values travel as void pointers. Each
 * template is instantiated for an operator's types and then used as a plain function: it casts the
 * value back, calls the unpacked callable and tells the stage what to pass. The types must match
 * those the stream was built with, since the casts check nothing. What is passed is often a local,
 * so its pointer is good only during the call.
 */
#pragma once

#include <cstddef>
#include <exception>
#include <limits>
#include <optional>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/rx/Core.h"
#include "engine/rx/Observable.h"

// The small functions that know the types of an operator. See Operators.h for what they do.
namespace Engine::Rx {

constexpr std::size_t NoLimit = std::numeric_limits<std::size_t>::max();

// Has no body because it is used only inside decltype; deduction also accepts classes derived from
// Observable.
template <class T>
T ElementOfAny(const Observable<T>&);
template <class O>  // an observable, or what derives from one
using ElementOf = decltype(ElementOfAny(std::declval<const O&>()));

template <class T, class Result, class F>
void MapValue(void* callable, const void* value, Stage& stage) {
  const Result result = Call(Unpack<F>(callable), *static_cast<const T*>(value));
  stage.Pass(&result);
}

template <class T, class F>
void PassIf(void* callable, const void* value, Stage& stage) {
  if (Call(Unpack<F>(callable), *static_cast<const T*>(value))) stage.Pass(value);
}

// The first value that fails the test isn't passed; it finishes the stream.
template <class T, class F>
void PassWhile(void* callable, const void* value, Stage& stage) {
  if (Call(Unpack<F>(callable), *static_cast<const T*>(value))) {
    stage.Pass(value);
  } else {
    stage.Finish();
  }
}

// The callable runs first, so if it throws, the value doesn't go on.
template <class T, class F>
void DoWithValue(void* callable, const void* value, Stage& stage) {
  Call(Unpack<F>(callable), *static_cast<const T*>(value));
  stage.Pass(value);
}

// Tells PassIfThere what to send on: a pointer-like value as it is, an optional as its content, so
// the stages below see T.
template <class T>
struct Unwrapped {
  using Type = T;
  static const T& Get(const T& value) { return value; }
};
template <class T>
struct Unwrapped<std::optional<T>> {
  using Type = T;
  static const T& Get(const std::optional<T>& value) { return *value; }
};
template <class T>
void PassIfThere(void*, const void* value, Stage& stage) {
  // A plain number would be tested for zero, and 0 would get lost. An optional number is fine: one
  // that holds 0 passes, because the test asks whether it holds something.
  static_assert(!std::is_arithmetic_v<T>, "numbers are never null");
  const T& reference = *static_cast<const T*>(value);
  if (reference) stage.Pass(&Unwrapped<T>::Get(reference));
}

template <class U, class T>
Ptr<U> ToType(const Ptr<T>& record) {
  return Cast<U>(record);
}
template <class U, class T>
Ref<U> ToType(const Ref<T>& reference) {
  return dynamic_cast<U*>(reference.Get());
}
// Drops null references as well as those to other types, since both make the cast give null.
template <class From, class To, class U>
void PassIfOfType(void*, const void* value, Stage& stage) {
  const To reference = ToType<U>(*static_cast<const From*>(value));
  if (reference) stage.Pass(&reference);
}

// Passes a value when its key differs from the one before: keys 1, 1, 2, 1 let the first, third
// and fourth through. The first key is compared with the starting state, which therefore must not
// equal a real key.
template <class T, class State, class F>
void PassNewKey(void* callable, const void* value, Stage& stage) {
  auto& previous = *static_cast<State*>(stage.State());
  State key = Call(Unpack<F>(callable), *static_cast<const T*>(value));
  if (previous == key) return;
  // Stored before Pass, so a value that arrives from inside the delivery is compared with this
  // key.
  previous = std::move(key);
  stage.Pass(value);
}

template <class T, class State, class F>
void ScanValue(void* callable, const void* value, Stage& stage) {
  auto& state = *static_cast<State*>(stage.State());
  // The result is a separate copy: if the callable throws, the state is unchanged, and a nested
  // value that changes the state can't alter what is being passed. Adding up from 0, the values 2
  // and 3 give 2 and 5; the starting 0 itself isn't passed.
  const State next = Unpack<F>(callable)(std::as_const(state), *static_cast<const T*>(value));
  state = next;
  stage.Pass(&next);
}

// Values 1, 2, 3 give the pairs (1, 2) and (2, 3); the first value is only remembered.
template <class T>
void PairValue(void*, const void* value, Stage& stage) {
  auto& previous = *static_cast<std::optional<T>*>(stage.State());
  const T& current = *static_cast<const T*>(value);
  const std::optional<T> before = std::exchange(previous, current);
  if (!before) return;
  const std::pair<T, T> both(*before, current);
  stage.Pass(&both);
}

template <class T>
void PassOne(void* value, Stage& below) {
  below.Next(value);
}
template <class T>
void PassEach(void* values, Stage& below) {
  for (const T& value : *static_cast<const std::vector<T>*>(values)) {
    // Asked before each value, because the delivery of the one before may have closed the stage.
    if (below.Closed()) return;
    below.Next(&value);
  }
}

template <class T, class F>
void CallCreator(void* callable, Held<Stage> observer, Lifetime& lifetime) {
  Unpack<F>(callable)(Observer<T>(std::move(observer)), lifetime);
}

template <class F>
Box* WorkResult(void* callable) {
  return Box::Make(Unpack<F>(callable)());
}

// The observable that a callable has made is only needed until it is subscribed to: its source goes on alone.
template <class O>
Source* TakeSource(const O& observable) {
  Source* source = observable.Source();
  // Taken while the observable still lives. The callers pass a temporary, and without this hold
  // its end could take the source with it. The hold goes to whoever receives the pointer.
  Source::Hold(source);
  return source;
}
template <class T, class F>
Source* ChooseSource(void* callable, const void* value) {
  return TakeSource(Call(Unpack<F>(callable), *static_cast<const T*>(value)));
}
// With exception_ptr as E the callable gets whatever error came. Otherwise the error is thrown
// again to find its type: E and what derives from it choose a source, and other errors leave this
// function as exceptions.
template <class T, class E, class F>
Source* ChooseAfter(void* callable, const void* value) {
  const auto& error = *static_cast<const std::exception_ptr*>(value);
  if constexpr (std::is_same_v<E, std::exception_ptr>) {
    return TakeSource<Observable<T>>(Call(Unpack<F>(callable), error));
  } else {
    try {
      std::rethrow_exception(error);
    } catch (const E& caught) {
      return TakeSource<Observable<T>>(Call(Unpack<F>(callable), caught));
    }
  }
}

inline constexpr auto Itself = [](const auto& value) { return value; };

// Takes no hold, unlike TakeSource: the observable must outlive the use of the pointer.
template <class T>
Source* SourceOf(const Observable<T>& observable) {
  return observable.Source();
}
template <class T>
Sources SourcesOf(const std::vector<Observable<T>>& observables) {
  Sources sources;
  for (const Observable<T>& observable : observables) sources.push_back(observable.Source());
  return sources;
}

// One shared constant per type, or null when the type has no default constructor, so callers must
// expect null.
template <class T>
const void* EmptyValue() {
  if constexpr (std::is_default_constructible_v<T>) {
    static const T empty{};
    return &empty;
  } else {
    return nullptr;
  }
}
template <class T>
Part PartOf(const Observable<T>& observable) {
  return {observable.Source(), &ValueTypeOf<T>, &EmptyValue<T>};
}
template <class T>
Parts PartsOf(const std::vector<Observable<T>>& observables) {
  Parts parts;
  for (const Observable<T>& observable : observables) parts.push_back(PartOf(observable));
  return parts;
}

// The pointers must stand in the order of the tuple's types. The lambda is called on the spot,
// just to number them: values[0] becomes the first element, values[1] the second.
template <class... T>
void BuildTuple(const void* const* values, std::size_t, Stage& stage) {
  const auto all = [&]<std::size_t... I>(std::index_sequence<I...>) {
    return std::tuple<T...>(*static_cast<const T*>(values[I])...);
  }
  (std::index_sequence_for<T...>());
  stage.Pass(&all);
}
template <class T>
void BuildList(const void* const* values, std::size_t count, Stage& stage) {
  std::vector<T> all;
  all.reserve(count);
  for (std::size_t i = 0; i < count; ++i) all.push_back(*static_cast<const T*>(values[i]));
  stage.Pass(&all);
}

// This and AddToList have the signatures that Batch asks for; both must be instantiated with the
// same T.
template <class T>
Box* MakeList() {
  return Box::Make(std::vector<T>());
}
template <class T>
void AddToList(void* list, const void* value) {
  static_cast<std::vector<T>*>(list)->push_back(*static_cast<const T*>(value));
}

// An operator that only needs to know what its callable is given.
template <auto Make, class Given, class F>
auto Beside(F&& f) {
  // Keeps its own copy of the callable, so one operator can be applied to several observables, and
  // T is known only then.
  return [f = std::forward<F>(f)]<class T>(const Observable<T>& source) {
    return Observable<T>(Make(source.Source(), HandlerOf<Given>(f)));
  };
}

}  // namespace Engine::Rx
