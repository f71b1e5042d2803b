#pragma once

#include <algorithm>
#include <utility>
#include <vector>

#include "game/foundation/Engine.h"

// Operators beside those of the engine, mostly for flags:
//
//   _isOpen | SwitchWhenTrue(_scroll.Positions()) | Subscribe(Lifetime(), ...);

inline auto WhereTrue() {
  return Where([](bool value) { return value; });
}
inline auto WhereFalse() {
  return Where([](bool value) { return !value; });
}
inline auto Not() {
  return Map([](bool value) { return !value; });
}
// Whether at least one is true, once all have spoken.
inline Observable<bool> Any(const std::vector<Observable<bool>>& sources) {
  return CombineLatest(sources) | Map([](const std::vector<bool>& latest) {
           return std::find(latest.begin(), latest.end(), true) != latest.end();
         });
}

template <class OnTrue, class OnFalse>
auto SubscribeWithTwoActions(Lifetime& lifetime, OnTrue onTrue, OnFalse onFalse) {
  return Subscribe(lifetime, [=](bool value) { value ? onTrue() : onFalse(); });
}

// Records that aren't of class U pass as none.
template <class U>
auto CastSafe() {
  return []<class T>(const Observable<Ptr<T>>& source) {
    return source | Map([](const Ptr<T>& record) { return Cast<U>(record); });
  };
}

// Only values that fit are delayed: those after them may overtake them.
template <class Predicate>
auto DelayIf(Predicate predicate, Engine::Wait dueTime) {
  return FlatMap([=](const auto& value) { return predicate(value) ? Just(value) | Delay(dueTime) : Just(value); });
}

// All of them, or none.
inline auto DelayIf(bool condition, Engine::Wait dueTime) {
  return [=]<class T>(const Observable<T>& source) { return condition ? source | Delay(dueTime) : source; };
}

// While the latest value fits, what `select` makes of it; else nothing.
template <class Predicate, class Select>
auto SwitchWhen(Predicate predicate, Select select) {
  return SwitchMap([=](const auto& value) {
    using T = Engine::Rx::ElementOf<decltype(select(value))>;
    return predicate(value) ? Observable<T>(select(value)) : Never<T>();
  });
}
template <class T>
auto SwitchWhenTrue(Observable<T> nextObservable) {
  return SwitchWhen([](bool value) { return value; }, [=](bool) { return nextObservable; });
}
