#pragma once

#include <memory>
#include <optional>
#include <utility>

#include "game/foundation/Engine.h"

namespace Zeduzoda {

// To a scene object, a component or an asset. Destroyed ones count as gone.
template <class T>
using VezududWeakReference = Ref<T>;

template <class T>
T* GetTargetOrDefault(const Ref<T>& weakReference, T* defaultValue = nullptr) {
  return weakReference ? weakReference.Get() : defaultValue;
}
template <class T>
Ptr<T> GetTargetOrDefault(const std::weak_ptr<T>& weakReference, Ptr<T> defaultValue = nullptr) {
  std::shared_ptr<T> target = weakReference.lock();
  return target ? Ptr<T>(std::move(target)) : defaultValue;
}

}  // namespace Zeduzoda

// A property that forgets its value when nobody needs it any more: neither its owner, who says so by ending
// RefCountDisposable(), nor any who subscribed. It lives in a Ptr.
template <class T>
class WeakRefReactiveProperty : public Property<T>, public std::enable_shared_from_this<WeakRefReactiveProperty<T>> {
 public:
  using Property<T>::Property;

  Subscription RefCountDisposable() {
    Users();
    return _owner;
  }
  void SetResetExtraAction(Action action) { _resetExtraAction = std::move(action); }

  template <class... Handlers>
  Subscription Subscribe(Lifetime& lifetime, Handlers&&... handlers) {
    Subscription counted = Subscribe(std::forward<Handlers>(handlers)...);
    lifetime.Add(counted);
    return counted;
  }
  template <class... Handlers>
  Subscription Subscribe(Handlers&&... handlers) {
    Subscription subscription = Property<T>::Subscribe(std::forward<Handlers>(handlers)...);
    return Subscription([subscription, use = Users().Use()]() mutable {
      subscription.End();
      use.End();
    });
  }

 private:
  Engine::SharedSubscription& Users() {
    if (!_users) {
      _users.emplace(Subscription([weak = this->weak_from_this()] {
        if (const auto self = weak.lock()) self->Reset();
      }));
      _owner = _users->Use();
    }
    return *_users;
  }
  void Reset() {
    _users.reset();
    this->SetValue(T());
    const Action extra = _resetExtraAction;  // it may destroy this
    extra();
  }

  std::optional<Engine::SharedSubscription> _users;
  Subscription _owner;
  Action _resetExtraAction;
};

template <class Key, class T>
class WeakRefReactivePropertyStorage {
 public:
  // None when there is none.
  Ptr<WeakRefReactiveProperty<T>> operator[](const Key& key) const {
    const auto* found = _properties->Find(key);
    return found ? *found : nullptr;
  }
  // It goes away with its last user.
  Ptr<WeakRefReactiveProperty<T>> GetOrAdd(const Key& key) {
    if (auto found = (*this)[key]) return found;
    auto added = Make<WeakRefReactiveProperty<T>>();
    added->SetResetExtraAction([store = std::weak_ptr(_properties), key] {
      if (const auto properties = store.lock()) properties->Remove(key);
    });
    _properties->Set(key, added);
    return added;
  }

 private:
  using Properties = OrderedMap<Key, Ptr<WeakRefReactiveProperty<T>>>;
  std::shared_ptr<Properties> _properties = std::make_shared<Properties>();  // those in use may outlive the store
};
