#pragma once

#include "engine/scene/Game.h"

namespace Engine {

enum class Wins { First, Latest };

// The scene component of which there is one. It registers itself when it is created:
//
//   void PopupManager::OnCreated() { SceneSingle<PopupManager>::Register(this, Wins::First); }
//
// The first holds until it is destroyed; the latest takes the place of whoever is there.
template <class T>
class SceneSingle {
 public:
  // Whether `one` is it now.
  static bool Register(T* one, Wins wins) {
    Ref<T>& current = Current();
    if (wins == Wins::Latest || !current) current = one;
    return current.Get() == one;
  }
  // The registered one; when there is none, the first that is loaded, inactive ones too, becomes it. May be null.
  static T* Get() {
    Ref<T>& current = Current();
    if (!current) current = FindFirst<T>(true);
    return current.Get();
  }
  // Only what has registered.
  static T* Registered() { return Current().Get(); }

 private:
  struct Place {
    Ref<T> one;
  };
  static Ref<T>& Current() { return Single<Place>().one; }
};

}  // namespace Engine
