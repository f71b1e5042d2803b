#pragma once

#include <concepts>
#include <cstddef>
#include <type_traits>
#include <utility>

#include "engine/rx/Counted.h"

namespace Engine {

// A handle on one thing that can be ended: copies share it, dropping a handle ends nothing.
class Subscription {
 public:
  Subscription() = default;  // one that has ended already
  explicit Subscription(Rx::Held<Rx::Endable> thing) : _thing(std::move(thing)) {}
  // Runs `onEnd` when it is ended: Subscription([this] { Stop(); }).
  template <class F>
  requires(std::invocable<std::decay_t<F>&> &&
           !std::same_as<std::decay_t<F>, Subscription>) explicit Subscription(F&& onEnd)
      : Subscription(OnEnd{std::forward<F>(onEnd)}) {}

  void End();
  bool Ended() const { return !_thing || _thing->Ended(); }
  explicit operator bool() const { return !Ended(); }
  bool operator==(const Subscription&) const = default;  // the same thing
  const Rx::Held<Rx::Endable>& Thing() const { return _thing; }

 private:
  struct OnEnd {
    Rx::Callback callback;
  };
  explicit Subscription(OnEnd onEnd);

  Rx::Held<Rx::Endable> _thing;
};

// Ends all that it holds, in the order it was added; its destructor ends it for good.
// Adding, clearing and even destroying it are safe while it ends something.
class Lifetime {
 public:
  Lifetime() = default;
  Lifetime(const Lifetime&) = delete;
  Lifetime& operator=(const Lifetime&) = delete;
  ~Lifetime();

  void Add(Subscription subscription);  // an ended lifetime ends it at once
  template <class F>
  void OnEnd(F&& callable) {  // an ended lifetime runs it at once
    Add(Subscription(std::forward<F>(callable)));
  }

  void Clear();  // ends what it holds and goes on: it can be used again
  void End();    // for good
  bool Ended() const { return _ended; }
  std::size_t Count() const;  // how many it holds that haven't ended by themselves

 private:
  class Things;
  Things* _things = nullptr;  // made with the first thing: most lifetimes stay empty
  bool _ended = false;
};

// Room for one: a new tenant ends the one before.
class LifetimeSlot {
 public:
  LifetimeSlot() = default;
  LifetimeSlot(const LifetimeSlot&) = delete;
  LifetimeSlot& operator=(const LifetimeSlot&) = delete;
  ~LifetimeSlot() { End(); }

  void Set(Subscription tenant);  // an ended slot ends it at once
  void Clear();
  void End();  // for good
  bool Ended() const { return _ended; }
  bool Occupied() const { return !_tenant.Ended(); }

 private:
  Subscription _tenant;
  bool _ended = false;
};

// Several users share one thing: it is ended when the last of them has gone.
class SharedSubscription {
 public:
  explicit SharedSubscription(Subscription shared);

  // One more user, until the returned subscription is ended.
  Subscription Use();
  bool Ended() const { return _users->Ended(); }

 private:
  class User;
  class Users;
  Rx::Held<Rx::Endable> _users;
};

}  // namespace Engine
