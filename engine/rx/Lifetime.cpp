/*
 * Ends things once, and those of a lifetime in the order they were added. State changes before
 * foreign code runs, so calls that come back from inside find it consistent. A lifetime keeps its
 * list in a counted object that can outlast it.
 */
#include "engine/rx/Lifetime.h"

#include <algorithm>
#include <vector>

#include "engine/base/Log.h"

namespace Engine {
namespace Rx {

namespace {

class EndAction : public Endable {
 public:
  explicit EndAction(Callback action) : _action(std::move(action)) {}

 private:
  void OnEnd() override {
    // Taken out first, so that what the action captured is released now and not with the last
    // handle.
    const Callback action = std::exchange(_action, [] {});
    try {
      action();
    } catch (...) {
      LogException(std::current_exception(), "At the end of a subscription");
    }
  }

  Callback _action;
};

}  // namespace
}  // namespace Rx

Subscription::Subscription(OnEnd onEnd) : _thing(Rx::New<Rx::EndAction>(std::move(onEnd.callback))) {}

void Subscription::End() {
  if (const Rx::Held<Rx::Endable> thing = _thing) thing->End();
}

// Outlives its lifetime while it ends things: one of them may destroy that lifetime.
class Lifetime::Things : public Rx::Counted {
 public:
  void Add(Subscription subscription) {
    // EndAll works with indexes into the list, so nothing is removed while it runs.
    if (_all.size() == _all.capacity() && !_ending) DropEnded();
    _all.push_back(std::move(subscription));
  }

  // Ends what is held now. Called again from inside, it takes over the rest, so that all has ended when it returns.
  void EndAll() {
    const Rx::Held<Things> alive(this);
    ++_ending;
    // Say it holds a, b and c, and ending a calls Clear. The inner loop ends b and c and leaves
    // _next at 3, so the outer one stops. What is added after that lies past `last` and stays.
    for (const std::size_t last = _all.size(); _next < last;) {
      // Moved out, since an Add from inside may reallocate the list.
      Subscription subscription = std::move(_all[_next++]);
      subscription.End();
    }
    if (--_ending > 0) return;
    _all.erase(_all.begin(), _all.begin() + static_cast<std::ptrdiff_t>(_next));
    _next = 0;
  }

  std::size_t Count() const {
    return static_cast<std::size_t>(
        std::count_if(_all.begin(), _all.end(), [](const Subscription& s) { return !s.Ended(); }));
  }

 private:
  // A long life sees many short subscriptions: they are forgotten before more room is taken.
  void DropEnded() {
    std::vector<Subscription> alive;
    // Room for twice the living spaces out the sweeps: with 10 alive, the next comes after 10 more
    // were added.
    alive.reserve(std::max<std::size_t>(4, Count() * 2));
    for (Subscription& subscription : _all) {
      if (!subscription.Ended()) alive.push_back(std::move(subscription));
    }
    _all.swap(alive);
  }

  std::vector<Subscription> _all;
  std::size_t _next = 0;  // the first that hasn't been ended yet
  int _ending = 0;
};

Lifetime::~Lifetime() {
  End();
  Things::Release(_things);
}

void Lifetime::Add(Subscription subscription) {
  if (_ended) return subscription.End();
  if (subscription.Ended()) return;
  if (!_things) {
    _things = new Things;
    Things::Hold(_things);
  }
  _things->Add(std::move(subscription));
}

void Lifetime::Clear() {
  if (_things) _things->EndAll();
}

void Lifetime::End() {
  // Set first, so what is added while ending is ended at once and not kept.
  _ended = true;
  Clear();
}

std::size_t Lifetime::Count() const { return _things ? _things->Count() : 0; }

void LifetimeSlot::Set(Subscription tenant) {
  if (_ended) return tenant.End();
  // The newcomer is in place before the old tenant ends. Setting the same thing again must not end
  // it.
  std::swap(_tenant, tenant);
  if (!(tenant == _tenant)) tenant.End();
}

void LifetimeSlot::Clear() { std::exchange(_tenant, {}).End(); }

void LifetimeSlot::End() {
  _ended = true;
  Clear();
}

class SharedSubscription::Users : public Rx::Endable {
 public:
  explicit Users(Subscription shared) : _shared(std::move(shared)) {}
  void Enter() { ++_count; }
  void Leave() {
    // With two users the count goes 2, 1, 0, and after that Use gives out ended subscriptions.
    if (--_count == 0) End();
  }

 private:
  void OnEnd() override { _shared.End(); }

  Subscription _shared;
  int _count = 0;
};

class SharedSubscription::User : public Rx::Endable {
 public:
  explicit User(Rx::Held<Users> users) : _users(std::move(users)) { _users->Enter(); }

 private:
  void OnEnd() override { std::exchange(_users, {})->Leave(); }

  Rx::Held<Users> _users;
};

SharedSubscription::SharedSubscription(Subscription shared) : _users(new Users(std::move(shared))) {}

Subscription SharedSubscription::Use() {
  if (Ended()) return {};
  return Subscription(Rx::Held<Rx::Endable>(new User(Rx::Held<Users>(static_cast<Users*>(_users.Get())))));
}

}  // namespace Engine
