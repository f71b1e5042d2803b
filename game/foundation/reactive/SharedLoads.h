#pragma once

#include <memory>
#include <string>

#include "game/foundation/Engine.h"

// Whoever asks for a key that is on its way shares that load. One that has ended, in whatever way, is forgotten.
template <class T>
class SharedLoads {
 public:
  // `begin()` gives the load. It is called when somebody subscribes and none is running.
  template <class Begin>
  Observable<T> Get(const std::string& key, Begin begin) const {
    return Defer([running = _running, key, begin]() -> Observable<T> {
      if (const Observable<T>* shared = running->Find(key)) return *shared;
      // Before the listeners hear of the end: who tries again from there needs a new load.
      const auto forget = [all = std::weak_ptr(running), key] {
        if (const auto loads = all.lock()) loads->Remove(key);
      };
      const Observable<T> load =
          begin() | Engine::DoOnError(forget) | Engine::DoOnCompleted(forget) | Engine::DoOnCancel(forget) | Share();
      running->Set(key, load);
      return load;
    });
  }

 private:
  std::shared_ptr<OrderedMap<std::string, Observable<T>>> _running =
      std::make_shared<OrderedMap<std::string, Observable<T>>>();
};
