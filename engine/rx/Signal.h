#pragma once

#include <cstddef>
#include <tuple>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/rx/Lifetime.h"
#include "engine/rx/Observable.h"

namespace Engine {

namespace Rx {

// Scene objects and assets may be destroyed before an action on them is called.
template <class T>
auto Referring(T target) {
  return target;
}
template <class T>
requires std::is_base_of_v<Anchored, T> Ref<T> Referring(T* target) { return target; }

template <class Target, class Method, class... Bound>
struct Operating {
  Target target;
  Method method;
  std::tuple<Bound...> bound;

  template <class... Args>
  void operator()(const Args&... args) const {
    if (!target) return;
    const auto call = [&](const Bound&... first) {
      if constexpr (requires { ((*target).*method)(first..., args...); }) {
        ((*target).*method)(first..., args...);
      } else {
        ((*target).*method)(first...);
      }
    };
    std::apply(call, bound);
  }
  bool operator==(const Operating&) const = default;
};

}  // namespace Rx

// Something to do later: Action(offer, &ShopOffer::Purchase, delay). Two are equal when target, operation and arguments
// are; one made of a lambda equals only its own copies. An empty one does nothing, nor does one whose target is gone.
template <class... Args>
class ActionOf {
 public:
  ActionOf() = default;
  ActionOf(std::nullptr_t) {}
  template <class F>
  requires(!std::is_same_v<std::decay_t<F>, ActionOf> &&
           (std::is_invocable_v<F&, const Args&...> || std::is_invocable_v<F&>)) ActionOf(F&& callable)
      : ActionOf(std::forward<F>(callable), nullptr) {}
  // The arguments given here come first, then those of the call, if the operation takes them.
  template <class Target, class Method, class... Bound>
  requires std::is_member_function_pointer_v<Method> ActionOf(Target target, Method method, Bound... bound)
      : ActionOf(
            Rx::Operating<decltype(Rx::Referring(target)), Method, Bound...>{
                Rx::Referring(target), method, {std::move(bound)...}},
            &Rx::AreEqual<Rx::Operating<decltype(Rx::Referring(target)), Method, Bound...>>) {}

  void operator()(const Args&... args) const {
    if (!_call) return;
    const Rx::Held<Rx::Box> callable = _callable;  // this may be gone before the call returns
    _call(callable->Content(), args...);
  }
  explicit operator bool() const { return _call; }
  friend bool operator==(const ActionOf& a, const ActionOf& b) {
    if (a._callable == b._callable) return true;
    return a._call == b._call && a._equals && a._equals(a._callable->Content(), b._callable->Content());
  }

 private:
  template <class F>
  ActionOf(F&& callable, Rx::Equality equals)
      : _callable(Rx::Held<Rx::Box>::Adopt(Rx::Box::Make(std::forward<F>(callable)))),
        _call(&Call<std::decay_t<F>>),
        _equals(equals) {}

  template <class F>
  static void Call(void* content, const Args&... args) {
    F& callable = *static_cast<F*>(content);
    if constexpr (requires { callable(args...); }) {
      callable(args...);
    } else {
      callable();
    }
  }

  Rx::Held<Rx::Box> _callable;
  void (*_call)(void* content, const Args&... args) = nullptr;
  Rx::Equality _equals = nullptr;
};

using Action = ActionOf<>;

namespace Rx {

// The subscriptions of a signal, in order; those that have ended are forgotten now and then.
class SignalActions {
 public:
  Subscription Add(Subscription subscription);
  void Clear();
  std::size_t Count() const;
  const std::vector<Subscription>& All() const { return _all; }

 private:
  std::vector<Subscription> _all;
};

// What a signal says, as the value of a stream.
template <class... Args>
struct Said {
  using Type = std::tuple<Args...>;
};
template <class T>
struct Said<T> {
  using Type = T;
};
template <>
struct Said<> {
  using Type = Unit;
};

}  // namespace Rx

// An event, a click list, a list of callbacks: calls its actions in the order in which they came. One that joins during
// a call isn't called yet, one that is taken back isn't called any more, and what one throws is logged.
template <class... Args>
class Signal {
 public:
  using Value = typename Rx::Said<Args...>::Type;

  Subscription Add(Lifetime& lifetime, ActionOf<Args...> action) {
    return _actions.Add(Rx::SubscribeWith<Value>(Hub(), &lifetime, std::move(action)));
  }
  Subscription Add(ActionOf<Args...> action) {
    return _actions.Add(Rx::SubscribeWith<Value>(Hub(), nullptr, std::move(action)));
  }
  bool Remove(const ActionOf<Args...>& action) {  // the first that is equal
    for (Subscription subscription : _actions.All()) {
      const void* handler = Rx::RunningHandler(subscription);
      if (!handler || !(*static_cast<const ActionOf<Args...>*>(handler) == action)) continue;
      subscription.End();
      return true;
    }
    return false;
  }
  void Clear() { _actions.Clear(); }
  std::size_t Count() const { return _actions.Count(); }

  void operator()(const Args&... args) const {
    if (!_hub || !_hub->Listened()) return;
    const Value value{args...};
    Rx::Held<Rx::Hub>(_hub)->Next(&value);
  }

  // Its calls as a stream: of nothing, of the argument, or of a tuple of them.
  Observable<Value> Calls() const {
    Rx::Source::Hold(Hub());
    return Observable<Value>(Hub());
  }

 private:
  Rx::Hub* Hub() const {
    if (!_hub) _hub = Rx::Held<Rx::Hub>::Adopt(Rx::Hub::Make());
    return _hub.Get();
  }

  mutable Rx::Held<Rx::Hub> _hub;  // most signals are never listened to
  Rx::SignalActions _actions;
};

}  // namespace Engine
