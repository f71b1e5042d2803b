#pragma once

#include <cstddef>
#include <cstdint>
#include <exception>
#include <limits>
#include <optional>
#include <stdexcept>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/rx/Core.h"
#include "engine/rx/Observable.h"
#include "engine/rx/Typed.h"

namespace Engine {

// ---------------------------------------------------------------------------------------------------------- sources

template <class T>
auto Just(T&& value) {
  using Value = std::decay_t<T>;
  return Observable<Value>(Rx::StartWith(nullptr, Rx::Box::Make(std::forward<T>(value)), &Rx::PassOne<Value>));
}

// The values one by one, then the completion.
template <class T>
Observable<T> Each(std::vector<T> values) {
  return Observable<T>(Rx::StartWith(nullptr, Rx::Box::Make(std::move(values)), &Rx::PassEach<T>));
}

template <class T = Unit>
Observable<T> Empty() {
  return {};
}

template <class T = Unit>
Observable<T> Never() {
  return Observable<T>(Rx::Never());
}

template <class T = Unit>
Observable<T> Fail(std::exception_ptr error) {
  return Observable<T>(Rx::Fail(std::move(error)));
}
template <class T = Unit, class E>
requires std::is_base_of_v<std::exception, E> Observable<T> Fail(E error) {
  return Fail<T>(std::make_exception_ptr(std::move(error)));
}

// Calls `subscribe(Observer<T>, Lifetime&)` for each subscription. That lifetime ends with the subscription, in
// whatever way it ends.
template <class T, class F>
Observable<T> Create(F&& subscribe) {
  return Observable<T>(Rx::Create(Rx::Pack(std::forward<F>(subscribe)), &Rx::CallCreator<T, std::decay_t<F>>));
}

// Asks for the observable anew at each subscription.
template <class F>
auto Defer(F&& make) {
  using T = Rx::ElementOf<decltype(make())>;
  return Observable<T>(Rx::Defer({&Rx::ChooseSource<Unit, std::decay_t<F>>, Rx::Pack(std::forward<F>(make))}));
}

// Runs the function beside the frame loop, from the moment of subscription, and brings its result or its error back on
// a later frame. It may only touch what it holds itself, and ending the subscription doesn't stop it.
template <class F>
auto OnWorker(F&& work) {
  using T = std::decay_t<decltype(work())>;
  return Observable<T>(Rx::OnWorker(Rx::Pack(std::forward<F>(work)), &Rx::WorkResult<std::decay_t<F>>));
}

// Once; at once when no time is left.
Observable<Unit> Timer(Wait wait);
// 0, 1, 2 ... the first after one period. A slow frame brings all that it has missed.
Observable<std::int64_t> Interval(Wait period);
Observable<std::int64_t> Interval(Wait first, Wait period);
Observable<Unit> EveryFrame();  // with the frame timers
Observable<Unit> EveryFixedStep();

// ------------------------------------------------------------------------------------------------------- each value

template <class F>
auto Map(F&& f) {
  return [f = std::forward<F>(f)]<class T>(const Observable<T>& source) {
    using Function = std::decay_t<F>;
    using Result = Rx::ResultOf<Function, T>;
    return Observable<Result>(Rx::Through(source.Source(), {&Rx::MapValue<T, Result, Function>, Rx::Pack(f)}));
  };
}

template <class F>
auto Where(F&& condition) {
  return [condition = std::forward<F>(condition)]<class T>(const Observable<T>& source) {
    return Observable<T>(Rx::Through(source.Source(), {&Rx::PassIf<T, std::decay_t<F>>, Rx::Pack(condition)}));
  };
}

// Drops empty references, records and optionals; an optional is unwrapped.
inline auto NotNull() {
  return []<class T>(const Observable<T>& source) {
    using Result = typename Rx::Unwrapped<T>::Type;
    return Observable<Result>(Rx::Through(source.Source(), {&Rx::PassIfThere<T>}));
  };
}

// Those references or records that are of class U, as such.
template <class U>
auto OfType() {
  return []<template <class> class Reference, class T>(const Observable<Reference<T>>& source) {
    return Observable<Reference<U>>(Rx::Through(source.Source(), {&Rx::PassIfOfType<Reference<T>, Reference<U>, U>}));
  };
}

// Drops what equals the value before.
inline auto Distinct() {
  return []<class T>(const Observable<T>& source) {
    return Observable<T>(Rx::Distinct(source.Source(), Rx::ValueTypeOf<T>, &Rx::AreEqual<T>));
  };
}
// Drops what has the same key as the value before.
template <class F>
auto DistinctBy(F&& key) {
  return [key = std::forward<F>(key)]<class T>(const Observable<T>& source) {
    using State = std::optional<Rx::ResultOf<std::decay_t<F>, T>>;
    return Observable<T>(Rx::ThroughWithState(source.Source(),
                                              {&Rx::PassNewKey<T, State, std::decay_t<F>>, Rx::Pack(key)},
                                              Rx::ValueTypeOf<State>, Rx::Box::Make(State())));
  };
}

// Each result of f(result before, value), beginning with f(seed, first value).
template <class S, class F>
auto Scan(S&& seed, F&& f) {
  return [seed = std::forward<S>(seed), f = std::forward<F>(f)]<class T>(const Observable<T>& source) {
    using State = std::decay_t<S>;
    return Observable<State>(Rx::ThroughWithState(source.Source(),
                                                  {&Rx::ScanValue<T, State, std::decay_t<F>>, Rx::Pack(f)},
                                                  Rx::ValueTypeOf<State>, Rx::Box::Make(seed)));
  };
}

// Each value with the one before it, from the second on: [](const T& previous, const T& current).
inline auto Pairs() {
  return []<class T>(const Observable<T>& source) {
    using State = std::optional<T>;
    return Observable<std::pair<T, T>>(
        Rx::ThroughWithState(source.Source(), {&Rx::PairValue<T>}, Rx::ValueTypeOf<State>, Rx::Box::Make(State())));
  };
}

template <class V>
auto StartWith(V&& value) {
  return [value = std::forward<V>(value)]<class T>(const Observable<T>& source) {
    return Observable<T>(Rx::StartWith(source.Source(), Rx::Box::Make(T(value)), &Rx::PassOne<T>));
  };
}

Rx::Operation Take(int count);
Rx::Operation Skip(int count);
inline Rx::Operation First() { return Take(1); }  // of an empty stream: nothing but the completion
Rx::Operation Last();

template <class F>
auto TakeWhile(F&& condition) {  // the first value that fails it is dropped, and completes the stream
  return [condition = std::forward<F>(condition)]<class T>(const Observable<T>& source) {
    return Observable<T>(Rx::Through(source.Source(), {&Rx::PassWhile<T, std::decay_t<F>>, Rx::Pack(condition)}));
  };
}
template <class U>
auto TakeUntil(Observable<U> end) {  // completes with the first value of `end`
  return [end = std::move(end)]<class T>(const Observable<T>& source) {
    return Observable<T>(Rx::TakeUntil(source.Source(), end.Source()));
  };
}

// -------------------------------------------------------------------------------------------------- several streams

// Each value becomes a stream, and all of them are heard. With a limit, the others wait in order, and each is made when
// its turn comes: FlatMap(f, 1) runs one after the other.
template <class F>
auto FlatMap(F&& f, std::size_t limit = Rx::NoLimit) {
  return [f = std::forward<F>(f), limit]<class T>(const Observable<T>& source) {
    using Function = std::decay_t<F>;
    using Result = Rx::ElementOf<Rx::ResultOf<Function, T>>;
    return Observable<Result>(
        Rx::Flatten(source.Source(), {&Rx::ChooseSource<T, Function>, Rx::Pack(f)}, Rx::ValueTypeOf<T>, limit));
  };
}

// Each value becomes a stream, which takes the place of the one before.
template <class F>
auto SwitchMap(F&& f) {
  return [f = std::forward<F>(f)]<class T>(const Observable<T>& source) {
    using Function = std::decay_t<F>;
    using Result = Rx::ElementOf<Rx::ResultOf<Function, T>>;
    return Observable<Result>(Rx::Switch(source.Source(), {&Rx::ChooseSource<T, Function>, Rx::Pack(f)}));
  };
}

// The same for streams of streams.
inline auto Flatten(std::size_t limit = Rx::NoLimit) { return FlatMap(Rx::Itself, limit); }
inline auto Switch() { return SwitchMap(Rx::Itself); }

template <class T, class... Others>
Observable<T> Merge(const Observable<T>& first, const Others&... others) {
  return Observable<T>(Rx::Merge({first.Source(), Rx::SourceOf<T>(others)...}, Rx::NoLimit));
}
template <class T>
Observable<T> Merge(const std::vector<Observable<T>>& streams, std::size_t limit = Rx::NoLimit) {
  return Observable<T>(Rx::Merge(Rx::SourcesOf(streams), limit));
}

// Each is subscribed to when the one before has completed.
template <class T, class... Others>
Observable<T> Concat(const Observable<T>& first, const Others&... others) {
  return Observable<T>(Rx::Merge({first.Source(), Rx::SourceOf<T>(others)...}, 1));
}
template <class T>
Observable<T> Concat(const std::vector<Observable<T>>& streams) {
  return Merge(streams, 1);
}

// The latest value of each, whenever one of them has a new one and all have had one: [](const A& a, const B& b).
template <class... T>
requires(sizeof...(T) >= 2 &&
         sizeof...(T) <= 7) Observable<std::tuple<T...>> CombineLatest(const Observable<T>&... streams) {
  return Observable<std::tuple<T...>>(Rx::CombineLatest({Rx::PartOf(streams)...}, &Rx::BuildTuple<T...>));
}
template <class T>
Observable<std::vector<T>> CombineLatest(const std::vector<Observable<T>>& streams) {
  return Observable<std::vector<T>>(Rx::CombineLatest(Rx::PartsOf(streams), &Rx::BuildList<T>));
}

// The last value of each when all have completed. A stream that had none counts with the value of an empty T.
template <class... T>
requires(sizeof...(T) >= 2) Observable<std::tuple<T...>> WhenAll(const Observable<T>&... streams) {
  return Observable<std::tuple<T...>>(Rx::WhenAll({Rx::PartOf(streams)...}, &Rx::BuildTuple<T...>));
}
template <class T>
Observable<std::vector<T>> WhenAll(const std::vector<Observable<T>>& streams) {
  return Observable<std::vector<T>>(Rx::WhenAll(Rx::PartsOf(streams), &Rx::BuildList<T>));
}

// Whichever speaks first; the others are ended.
template <class T, class... Others>
Observable<T> FirstOf(const Observable<T>& first, const Others&... others) {
  return Observable<T>(Rx::FirstOf({first.Source(), Rx::SourceOf<T>(others)...}));
}
template <class T>
Observable<T> FirstOf(const std::vector<Observable<T>>& streams) {
  return Observable<T>(Rx::FirstOf(Rx::SourcesOf(streams)));
}

// One subscription to the source for all who listen, from the first to the last of them.
Rx::Operation Share();
// The same, and newcomers hear the latest `count` values first, also after the source has completed.
Rx::Operation Replay(int count);

// ----------------------------------------------------------------------------------------------------------- errors

// After an error of class E goes on with f(const E&). Others pass.
template <class E, class F>
auto Catch(F&& f) {
  return [f = std::forward<F>(f)]<class T>(const Observable<T>& source) {
    return Observable<T>(Rx::Catch(source.Source(), {&Rx::ChooseAfter<T, E, std::decay_t<F>>, Rx::Pack(f)}));
  };
}
// After any error goes on with f(std::exception_ptr).
template <class F>
auto Catch(F&& f) {
  return Catch<std::exception_ptr>(std::forward<F>(f));
}

Rx::Operation Retry(int attempts);  // in all, the first included

// What Timeout ends a stream with, and the base of every error that means "no answer in time".
class TimeoutException : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
  TimeoutException() : std::runtime_error("The operation has timed out.") {}
};
// The error comes when nothing has come for so long since the subscription or the last value.
Rx::Operation Timeout(Wait wait);

// ------------------------------------------------------------------------------------------------------------- time

Rx::Operation Delay(Wait wait);  // values and the completion; an error comes at once
Rx::Operation DelaySubscription(Wait wait);
Rx::Operation Debounce(Wait wait);  // passes once so long went by without a newer value; the completion lets it out
inline Rx::Operation LastOfFrame() { return Debounce(EndOfFrame()); }
Rx::Operation Sample(Wait period);         // one every so often: the latest, if there is a new one
Rx::Operation FirstThenIgnore(Wait wait);  // the first, then deaf for so long

// Lists of values: the first of a list starts the wait, and what comes until its end is in it. Batch(Frames(1)) hands
// over on the next frame whatever one frame has brought.
inline auto Batch(Wait wait) {
  return [wait]<class T>(const Observable<T>& source) {
    return Observable<std::vector<T>>(Rx::Batch(source.Source(), wait, &Rx::MakeList<T>, &Rx::AddToList<T>));
  };
}

// ----------------------------------------------------------------------------------------------------- beside values

template <class F>
auto Do(F&& f) {  // with each value, before it goes on
  return [f = std::forward<F>(f)]<class T>(const Observable<T>& source) {
    return Observable<T>(Rx::Through(source.Source(), {&Rx::DoWithValue<T, std::decay_t<F>>, Rx::Pack(f)}));
  };
}
template <class F>
auto DoOnSubscribe(F&& f) {  // before the source is asked
  return Rx::Beside<&Rx::DoOnSubscribe, Unit>(std::forward<F>(f));
}
template <class F>
auto DoOnError(F&& f) {  // with the std::exception_ptr, which goes on
  return Rx::Beside<&Rx::DoOnError, std::exception_ptr>(std::forward<F>(f));
}
template <class F>
auto DoOnCompleted(F&& f) {
  return Rx::Beside<&Rx::DoOnCompleted, Unit>(std::forward<F>(f));
}
template <class F>
auto DoOnCancel(F&& f) {  // when it is ended before it completed or failed
  return Rx::Beside<&Rx::DoOnCancel, Unit>(std::forward<F>(f));
}
template <class F>
auto Finally(F&& f) {  // exactly once, after the completion, the error or the end
  return Rx::Beside<&Rx::Finally, Unit>(std::forward<F>(f));
}

}  // namespace Engine
